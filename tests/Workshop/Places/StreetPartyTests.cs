using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Chats;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Tasks;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Who calls others to a task of the street, and whom he takes along, over a poor line.</summary>
public sealed class StreetPartyTests : RoomGame
{
    private const float Outside = 90;

    [Fact]
    public void Only_a_player_in_the_ring_calls_others_and_books_a_task_and_he_takes_along_those_who_are_there_in_the_end()
    {
        LocalizationService.Instance.Localization = "English";
        RoomListController.spawnConfig = "Airfield_Drag_00";
        using var rival = new Rival(Enter("rival", new RoomClient { Line = PoorLine }));
        RoomClient.Current.Line = PoorLine;
        Enter("player", RoomClient.Current);
        Load(GameType.FreeRoam, Maps.Airfield, rival);
        var tasks = TaskManager.Instance!;
        var point = tasks.TaskPoints.First(static point => point.TaskConfigs.Any(static task => task.Name == "Airfield_Drag_00"));
        var (ring, task) = (point.Position, point.TaskConfigs[0]);
        rival.BringCar(ring + new Vector3(Outside, 0, 0));
        Until(() => rival.Car is { IsInitialized: true });
        rival.SayOf(tasks, To.All, "SetTaskIndicesOnClient", tasks.TaskPoints.Select(static _ => 0).ToArray());
        Until(() => tasks.TaskSystemUI.CurrentTaskInfoPanel is not null);

        // The rival calls from afar, which counts for nothing.
        Book();
        Invite();
        Call();
        Play(1.5);
        Assert.True(TaskManager.IsLocalPlayerFree());
        Assert.Empty(Chat.Invites);
        Assert.True(tasks.OnTaskPointRequestTaskBeginning());
        Play(0.2);
        Assert.False(Eyes.See("Others are gathering here already"));

        // From the ring his call counts, but nobody drives off before its time.
        rival.MoveCar(ring);
        Until(() => Vector3.Distance(rival.Car!.Position, ring) < 1);
        Invite();
        Until(() => Chat.Invites.Count == 1);
        Call();
        Until(static () => !TaskManager.IsLocalPlayerFree());
        TakeAlong();
        Play(1);
        Assert.Null(tasks.CurrentTask);
        Play(task.partyGatheringTime - 2.5);
        // The rival's time is up a little sooner, and the countdown lets nobody wait any more.
        Assert.True(Eyes.See("Waiting for others in the ring"));
        TakeAlong();
        Until(() => tasks.CurrentTask is not null);
        Play(0.5);
        Assert.False(Eyes.See("Waiting for others in the ring"));
        tasks.Complete(null);

        // A player who has driven away meanwhile is not taken along.
        Call();
        Until(static () => !TaskManager.IsLocalPlayerFree());
        MatchCarSpawner.Instance!.PlayerCarController!.RigidBody.Place(ring + new Vector3(Outside, 0.5f, 0), Quaternion.Identity);
        Play(task.partyGatheringTime);
        TakeAlong();
        Until(static () => Eyes.See("You were not in the ring in time"));
        Assert.Null(tasks.CurrentTask);

        // Repeated calls keep nobody busy who does not come, and repeated bookings keep nobody out.
        Until(static () => TaskManager.IsLocalPlayerFree());
        Call();
        Book();
        Play(task.partyGatheringTime + 1);
        Assert.True(TaskManager.IsLocalPlayerFree());
        Book();
        MatchCarSpawner.Instance.PlayerCarController.RigidBody.Place(ring + 0.5f * Vector3.UnitY, Quaternion.Identity);
        Until(() => tasks.TaskSystemUI.CurrentTaskInfoPanel is not null);
        Assert.True(tasks.OnTaskPointRequestTaskBeginning());
        Play(0.2);
        Assert.False(Eyes.See("Others are gathering here already"));

        void Book() => rival.SayOf(tasks, To.All, "StartTaskCooldown", point.PointIndex, 60);
        void Invite() => rival.SayOfOwnCar(rival.Player(Own), "OnInviteRecieved", point.PointIndex, 0);
        void Call() => rival.SayOf(tasks, rival.Player(Own), "BeginTask", point.PointIndex, 0, rival.Client.LocalPlayer.Number, Party());
        void TakeAlong() => rival.SayOf(tasks, rival.Player(Own), "StartCurrentTask", Party());
        int[] Party() => [rival.Client.LocalPlayer.Number, Own.Number];
    }

    private static RoomPlayer Own => RoomClient.Current.LocalPlayer;
    private static ChatController Chat => (ChatController)Current<IMatchChat>.It!;
}
