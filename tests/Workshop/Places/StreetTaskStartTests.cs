/*
 * Plays street tasks in a free-roam room, from the lead to a task's place through its start to the
 * loss of the map. The first two tests set the start config, open the room and lend a car before
 * they load the scene, then wait until the task manager or the screen shows the expected state.
 * The last test enters through Begin and runs a task handler by hand, without an offer or an
 * invite.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Modes;
using Orvo.Game.Tasks;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Who is led away to a task of the street and who is not, and what happens if he leaves the map meanwhile.</summary>
public sealed class StreetTaskStartTests : RoomGame
{
    [Fact]
    public void A_player_who_has_come_for_a_speed_camera_is_led_to_it_until_he_has_been_there()
    {
        LocalizationService.Instance.Localization = "English";
        RoomListController.spawnConfig = "Airfield_SpeedCamera_01";
        var player = Enter("player", RoomClient.Current);
        player.CreateRoom("CAMERA", new RoomOptions { MaxPlayers = 4 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Airfield,
        });
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Airfield));
        Until(static () => Eyes.See("Speed camera 2"));
        // The place is kept now, because the wait at the end is for Destination to become null.
        var camera = TaskManager.Instance!.Destination!.Value.Place;
        MatchCarSpawner.Instance!.PlayerCarController!.Respawn(new Transformation(camera, Quaternion.Identity));
        Until(static () => TaskManager.Instance!.Destination is null);
    }

    [Fact]
    public void Nobody_races_alone_or_is_called_away_unasked_and_beginning_a_task_closes_the_chat()
    {
        const string Room = "STREET";
        LocalizationService.Instance.Localization = "English";
        RoomListController.spawnConfig = "Airfield_Drag_00";
        var player = Enter("player", RoomClient.Current);
        player.CreateRoom(Room, new RoomOptions { MaxPlayers = 4 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Airfield,
        });
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Airfield));
        Until(static () => TaskManager.Instance?.TaskSystemUI.CurrentTaskInfoPanel is not null);
        var tasks = TaskManager.Instance!;

        using var rival = Enter("rival", new RoomClient());
        // The rival only has to be counted in the room; he is paused as soon as he joins, and
        // later acts through Run alone.
        rival.RoomJoined += () => rival.Paused = true;
        rival.JoinRoom(Room);
        Until(() => rival.InRoom);
        // No invite has been accepted yet, so this call must leave the player free. The half
        // second gives it time to arrive; without it the check would prove nothing.
        CallAway();
        Play(0.5);
        Assert.True(TaskManager.IsLocalPlayerFree());

        UIObject.instance!.OpenChat();
        // True here means only that the request was taken up: with too few players the task is
        // dropped again and the player stays free.
        Assert.True(tasks.OnTaskPointRequestTaskBeginning());
        Until(static () => Eyes.See("Not enough players"));
        Assert.True(tasks.CurrentTask is null && TaskManager.IsLocalPlayerFree());
        Assert.False(UIObject.instance.chatUI.Active);
        // A friend may have come by the next try.
        Until(() => tasks.TaskSystemUI.CurrentTaskInfoPanel is not null);

        // Accepting an invite with the rival's number is what makes the same call work the second
        // time.
        tasks.Accept(new Invite { photonPlayerId = rival.LocalPlayer.Number });
        CallAway();
        Until(static () => !TaskManager.IsLocalPlayerFree());

        void CallAway() => rival.Run(() =>
        {
            // The copy borrows the id of the task manager's view, so that what the rival calls on
            // it reaches the player's task manager. It is destroyed once the call is sent.
            var copy = new SceneObject("Copy").Add<NetworkView>();
            copy.Id = tasks.View.Id;
            copy.Call(rival.Room!.Players.First(static other => !other.IsLocal), "HoldAllPlayers", 0, 0, 9f);
            copy.Object.Destroy();
        });
    }

    [Theory]
    [InlineData("Detroit_Skills_00")]
    [InlineData("Detroit_DriftRace_00")]
    public void A_player_can_leave_the_map_in_the_middle_of_a_task(string name)
    {
        var ride = Begin<FreeRoam>(Maps.Detroit, GameType.FreeRoam);
        Until(() => ride.localPlayerCar is { IsInitialized: true });
        var manager = TaskManager.Instance!;
        var task = StreetTasks.Instance.Find(name)!;
        var running = task.AddHandler(manager.Object);
        running.Init(task, manager);
        running.StartTask([RoomClient.Current.LocalPlayer], RoomClient.Current.ServerTime);
        Until(() => running.IsTaskActive);
        // The task must be active by now, or the map would go before there is anything to
        // interrupt.
        MatchMap.Instance!.Object.Destroy();
        Play(0.1);
        Assert.Null(TaskManager.Instance);
    }
}
