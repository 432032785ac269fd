using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

public sealed class SharedClockTests : RoomGame
{
    [Fact]
    public void A_player_who_comes_from_his_garage_finds_a_map_as_the_others_see_it()
    {
        Assert.InRange(MapClock.Now, 0, 1);
        // In the garage nothing moves by this clock, so nobody asks for it.
        for (var i = 0; i < 60; i++) Loop.Advance(0.25);
        var client = Enter("ANN", RoomClient.Current);
        client.CreateRoom("ANN", new RoomOptions(), []).ByItself();
        Until(() => client.InRoom);
        Assert.Equal(client.ServerTime, MapClock.Now, 0.05);
    }
}
