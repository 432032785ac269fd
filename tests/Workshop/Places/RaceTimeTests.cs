using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Against the clock, on a computer that does not always keep up.</summary>
public sealed class RaceTimeTests : RoomGame
{
    /// <summary>Seconds for which the game hangs.</summary>
    private const float Hang = 1.5f;

    private static GameMode Match => GameManager.Instance!.currentGameMode;

    [Theory]
    [InlineData(GameType.Race, Maps.Gymkhana), InlineData(GameType.SkillsTest, Maps.Skilltest), InlineData(GameType.RedLightGreenLight, Maps.Airfield)]
    public void A_player_whose_game_hangs_loses_the_time_in_which_the_others_drove(GameType mode, Maps map)
    {
        using var rival = new Rival(Enter("rival", new RoomClient()));
        Enter("player", RoomClient.Current);
        Begin(mode, map, rival);
        // The physics steps of the frame that hung may count as well.
        Assert.InRange(HangUp(), Hang - 0.1, Hang + Clock.LongestFrame);

        // A player who came in before him has the better time, whichever result arrives first.
        rival.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = Match.gameTime - 0.2f });
        Match.EndGame();
        Until(static () => !Match.waitOthers);
        Assert.Equal((1, 2), (Match.EarnedPlace, Match.EndPlayers.Count));
    }

    [Fact]
    public void A_player_who_drives_alone_loses_no_time_when_his_game_hangs()
    {
        var player = Enter("player", RoomClient.Current);
        player.CreateRoom("TIME", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.SkillsTest,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Skilltest,
        });
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Skilltest));
        Until(static () => GameManager.Instance?.currentGameMode.gameState == GameState.Started);
        Assert.InRange(HangUp(), 0, 2 * Clock.LongestFrame);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Nobody_is_first_before_a_rival_who_was_close_to_the_end_is_heard_again(bool comesIn)
    {
        using var rival = new Rival(Enter("rival", new RoomClient()));
        Enter("player", RoomClient.Current);
        Begin(GameType.Race, Maps.Gymkhana, rival);
        rival.TellWay(0.95f);
        Play(1);
        rival.HidesCar = true;
        Play(1);
        var time = Match.gameTime;
        Play(1);
        Match.EndGame();
        Play(8);
        Assert.True(Match.waitOthers);
        if (comesIn) rival.Say(To.AllKept, "SyncEndData", new PropertyTable { ["time"] = time });
        else rival.HidesCar = false;
        Play(2);
        Assert.Equal((false, comesIn ? 1 : 0), (Match.waitOthers, Match.EarnedPlace));
    }

    /// <summary>Lets the game hang.</summary>
    /// <returns>Seconds by which the match's clock has gone on meanwhile.</returns>
    private static float HangUp()
    {
        Play(0.2);
        var before = Match.gameTime;
        Loop.Advance(Hang);
        return Match.gameTime - before;
    }
}
