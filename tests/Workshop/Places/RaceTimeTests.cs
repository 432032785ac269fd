using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A race on a computer that does not always keep up.</summary>
public sealed class RaceTimeTests : RoomGame
{
    [Fact]
    public void Who_was_held_up_loses_the_time_in_which_the_others_drove()
    {
        var player = Enter("player", RoomClient.Current);
        player.CreateRoom("TIME", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Race,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Gymkhana,
        });
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Gymkhana));
        Until(static () => GameManager.Instance?.currentGameMode.gameState == GameState.Started);

        var race = GameManager.Instance!.currentGameMode;
        Play(0.2);
        var before = race.gameTime;
        Loop.Advance(1.5);
        // The frame's own steps may count besides.
        Assert.InRange(race.gameTime - before, 1.4, 1.5 + Clock.LongestFrame);
    }
}
