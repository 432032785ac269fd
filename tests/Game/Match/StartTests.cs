using Orvo.Contract;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Match;

/// <summary>From the waiting room onto the road.</summary>
public sealed class StartTests : RoomOfMany
{
    /// <summary>The service makes another player the master when the old one's game hangs.</summary>
    [Fact]
    public void A_new_master_starts_the_match_that_was_due()
    {
        var ann = Enter("ann");
        ann.Room!.SetProperty(RoomPropsKey.GAME_TYPE_KEY, (int)GameType.Race);
        ann.Room.MaxPlayers = 2;
        using var ben = Connect("ben");
        As(ben, PhotonConnectManager.Create);
        _ = ben.JoinRoom("ROOM");
        Until(() => ann.Room.PlayerCount == 2);
        PlaySeconds(1);
        Assert.False(ben.LocalPlayer.Properties.ContainsKey("startPlaceSaved"));
        ann.SetMaster(ann.Room.Players[1]);
        Until(() => ben.LocalPlayer.Properties.ContainsKey("startPlaceSaved"));
    }

    /// <summary>The master publishes everyone's car class for the room list whenever one changes, with a question mark for a player without one.</summary>
    [Fact]
    public void An_overlong_car_class_never_reaches_the_room_list()
    {
        var ann = Enter("ann");
        ann.Room!.SetProperty(RoomPropsKey.GAME_TYPE_KEY, (int)GameType.Race);
        As(ann, PhotonConnectManager.Create);
        var eve = Enter("eve");
        eve.LocalPlayer.SetProperties(new() { ["cc"] = new string('S', 30_000) });
        ann.LocalPlayer.SetProperties(new() { ["cc"] = "B" });
        Until(() => eve.Room!.Properties.Get(RoomPropsKey.CAR_CLASS_KEY, "") == "B?");
    }

    [Fact]
    public void Teams_are_even_after_someone_has_left_and_a_late_arrival_starts_too()
    {
        var ann = Enter("ann");
        var early = Enter("early");
        var ben = Enter("ben");
        Leave(early);
        ann.Room!.SetProperties(new() { [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Hunt, [RoomPropsKey.COMMAND_GAME_KEY] = true });
        using var late = Connect("late");
        Until(() => ben.Room!.Properties.ContainsKey(RoomPropsKey.COMMAND_GAME_KEY));
        RoomClient[] players = [ann, ben, late];
        var managers = players.Select(static player => As(player, PhotonConnectManager.Create)).ToArray();

        // Ann has not heard of the newcomer yet when she starts the match.
        ann.Paused = true;
        _ = late.JoinRoom("ROOM");
        Until(() => late.InRoom);
        ann.Run(managers[0].StartNow);
        ann.Paused = false;
        Until(() => players.All(static player => player.LocalPlayer.Properties.ContainsKey("startPlaceSaved")));
        Assert.Equal([(0, RoomTeam.blue), (1, RoomTeam.red), (2, RoomTeam.blue)],
            players.Select(static player => (player.LocalPlayer.Properties.Get<int>("startPlaceSaved"), player.LocalPlayer.GetTeam())));
    }
}
