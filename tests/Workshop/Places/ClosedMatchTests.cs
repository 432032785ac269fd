/*
 * Ends a two-player match in five modes and shuts the game down right behind it, to check that the
 * player's reward still arrives, and only once. The rival joins first and sends his result in
 * advance, Begin starts the match, and the static Paid reads the totals before and after
 * App.Finish.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The player closes the game as soon as he reads "Finish!".</summary>
public sealed class ClosedMatchTests : RoomGame
{
    private static GameMode Match => GameManager.Instance!.currentGameMode;

    [Theory]
    [InlineData(GameType.Race, Maps.Gymkhana), InlineData(GameType.Drift, Maps.Gymkhana), InlineData(GameType.SkillsTest, Maps.Skilltest)]
    [InlineData(GameType.Crown, Maps.ArenaStadium), InlineData(GameType.Bomb, Maps.ArenaStadium)]
    public void A_player_who_closes_the_game_at_the_finish_has_won_all_the_same_and_is_paid_once(GameType mode, Maps map)
    {
        using var rival = new Rival(Enter("rival", new RoomClient()));
        Enter("player", RoomClient.Current);
        Begin(mode, map, rival);
        Passes.Now.Career = new() { totalExperience = 0 };
        // A drift pays when all are in.
        rival.Say(To.AllKept, "SyncEndData", new PropertyTable { ["score"] = 0 });
        Play(1);
        Match.EndGame();
        // Nothing is paid yet when EndGame returns, so the reward has to arrive while App.Finish
        // runs.
        Assert.Equal((0, 0), Paid);
        var last = App.Finish();
        Until(() => last.IsCompleted);
        var paid = Paid;
        Assert.True(paid is { Silver: > 0, Experience: > 0 });
        // Gives a second payment time to show up.
        Play(10);
        Assert.Equal(paid, Paid);
    }

    private static (int Silver, int Experience) Paid => (Earnings.Now[Currency.SL], Earnings.Now.Experience);
}
