using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Tasks.Panels;
using Orvo.Game.Tasks.Points;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

/// <summary>
/// What there is to do in the streets of a free ride, and who of the room is busy with it. The room's master deals the tasks out among the places. A
/// player who takes one gathers the others around him, and then each game runs the task for its own player.
/// </summary>
public partial class TaskManager : NetworkComponent
{
    public const string CriticalError = "taskSystem_criticalErrorCheckLogs";

    private const string TaskPointKey = "TaskPoint";
    private const int NoPoint = -1;
    private const float SecondsOfMessage = 3;

    public static TaskManager? Instance { get; private set; }

    /// <summary>The panels that offer tasks and announce what begins.</summary>
    public TaskSystemUI TaskSystemUI { get; private set; } = null!;

    /// <summary>The key of what the player was told when his last task ended.</summary>
    private string ended = "";

    /// <summary>How the last task for several players has ended, as all of them should see it.</summary>
    internal string Results { get; set; } = "";

    private RestartTaskPanel? RestartTaskPanel => TaskSystemUI.RestartTaskPanel.Alive();

    /// <summary>The task that the player drives. There is none yet while a party gathers.</summary>
    public TaskHandler? CurrentTask { get; private set; }

    private static RoomClient Client => RoomClient.Current;
    private static RoomPlayer LocalPlayer => Client.LocalPlayer;
    private static GameManager Game => GameManager.Instance!;
    private static FreeRoam? Ride => GameManager.Instance?.currentGameMode as FreeRoam;
    private static LerpCar? OwnCar => GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true } car ? car : null;

    public static bool IsPlayerFree(RoomPlayer player) => player.GetPlayerTaskState() == PlayerTaskState.Free;
    public static bool IsLocalPlayerFree() => IsPlayerFree(LocalPlayer);

    /// <summary>Tells the room whether the player can be invited. When he becomes free, he no longer gathers anywhere.</summary>
    public static void SetLocalPlayerTaskState(PlayerTaskState state)
    {
        var told = new PropertyTable { [PlayerTaskStates.Key] = state };
        if (state == PlayerTaskState.Free) told[TaskPointKey] = NoPoint;
        LocalPlayer.SetProperties(told);
    }

    /// <summary>The place where a player gathers with those whom the chat has brought together, or -1.</summary>
    public static int GetPlayerTaskPoint(RoomPlayer player) => player.Properties.Get(TaskPointKey, NoPoint);
    public static void SetLocalPlayerTaskPoint(int point) => LocalPlayer.SetProperty(TaskPointKey, point);

    private void Notify(string key, float seconds = SecondsOfMessage) =>
        UIObject.instance?.NotificationPanel.ShowUniqueNotification(Say(key), seconds, Icon.Flag, controller: new Notice(this, Say(key), seconds));

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    protected override void OnWake()
    {
        Instance = this;
        Current<ITaskInvites>.It = this;
        Object.Add<AllMapActive>();
        Object.Add<RecordCleaner>();
        TaskSystemUI = Object.Add<TaskSystemUI>();
        // The player may have left another map in the middle of a task.
        SetLocalPlayerTaskState(PlayerTaskState.Free);
        Probes.Add("task", () => CurrentTask.Alive() is { IsTaskActive: true } running ? running.Config.Name : "");
        Probes.Add("task.state", static () => LocalPlayer.GetPlayerTaskState().ToString());
        Probes.Add("task.medals", () => points.SelectMany(static point => point.TaskConfigs).Sum(static task => RecordsManager.ReadMedalsCountFromPrefs(task.TaskRecordsKey).Sum()));
        Probes.Add("task.end", () => ended);
        Probes.Add("match.party", () => Results);
        Probes.Add("task.offer", () => ownPoint?.CurrentTaskConfig?.Name ?? "");
    }

    protected override void OnStart()
    {
        foreach (var task in points.SelectMany(static point => point.TaskConfigs)) ShowOwnRecord(task);
        StartRoutine(GuideToTasks());
    }

    protected override void OnFrame()
    {
        Deal();
        FollowCar();
        if (gathering is { } party && IsInRing(party.Point)) party.StoodThereAt = Clock.Time;
        if (beginning is { Fault: not null }) Complete(CriticalError);
        // On the way to the garage the room is left already, while the task and the cars are still there.
        if (CurrentTask.Alive() is not { } running || OwnCar is null || Client.Room is null) return;
        try
        {
            running.UpdateTask(Clock.FrameTime);
        }
        catch (Exception fault)
        {
            // An error in a task ends it, so that the player is free again.
            Log.Fault(fault, running);
            Complete(CriticalError);
        }
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    // Adds the player's best result to the room's table, which lists the best of those who are in it.
    private static void ShowOwnRecord(TaskConfig task)
    {
        if (RecordsManager.ReadPlayerRecordFromPrefs(task.TaskRecordsKey) is { RecordValue: > 0 } best)
            RecordsManager.WriteLocalPlayerRecordToRoomProps(task.TaskRecordsKey, best, task.MoreIsBetter).ByItself();
    }

    /// <summary>A message that goes when its time is up, or when a task begins or ends: then the player has other things to read.</summary>
    private sealed class Notice(TaskManager tasks, string words, float seconds) : IExternalNotificationController
    {
        private readonly TaskHandler? before = tasks.CurrentTask;
        private double? end;

        public bool IsNotificationActive() => Clock.Time < (end ??= Clock.Time + seconds) && tasks.CurrentTask == before;

        public string GetText() => words;

        public Wait? CreateAwaiter() => null;
    }
}
