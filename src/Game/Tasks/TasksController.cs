using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;
using DailyTask = Orvo.Contract.Tasks.Task;
using Task = System.Threading.Tasks.Task;

namespace Orvo.Game.Tasks;

/// <summary>The tasks of the day: what there is to do, how far the player is, and what he gets for it.</summary>
[OnScreens(ScreenId.Tasks, ScreenId.TasksAtStart)]
public sealed class TasksController : Component, IScreenPart, IDailyTasks
{
    private const float Width = 1240;

    // What the player may have done before he was given the task.
    private static readonly (string Id, Func<bool> IsDone)[] Judged =
    [
        ("task_54", static () => PlayfabController.displayName != PlayfabController.playfabId),
        ("task_67", static () => CarPark.Now.Extensions.Contains(GarageExtension.BalancingStand)),
        ("task_88", static () => CarPark.Now.Cars.Count > 0),
    ];

    private Component list = null!;
    private float shown;

    public bool ExistLearningTasks => Journal.Now.Tasks.Values.Any(static task => task.chance == 0);

    public void Open(ScreenVisit visit) => ShowTasksWithCheck();

    /// <summary>Shows the tasks as soon as they are known.</summary>
    public void ShowTasksWithCheck()
    {
        if (Journal.Now.Tasks.Count == 0) GetTasks().ByItself();
        else ShowCurrentTasks();
    }

    public void ShowCurrentTasks()
    {
        UiController.NoteTasks();
        foreach (var (id, isDone) in Judged)
            if (isDone()) PlayfabController.instance?.SetTaskProgress(1, false, id);
        list.Object.DestroyChildren();
        shown = Progress();
        foreach (var (difficulty, task) in Journal.Now.Tasks)
            list.Holds(TaskButton.Make(task, () => ClaimReward(difficulty), () => AskToReset(difficulty)));
    }

    protected override void OnWake()
    {
        Current<IDailyTasks>.It = this;
        this.Holds(Scroll(list = Column(16, name: "Tasks")).Width(Width).Fill(0, 24));
    }

    protected override void OnEnabled()
    {
        StartRoutine(Follow());
        StartRoutine(ServerDate.Follow(NextTask, ReadTasks));
    }

    /// <summary>When the next task takes the place of one that is over.</summary>
    private static DateTime? NextTask() => Journal.Now.Tasks.Values
        .Where(static task => TaskButton.StateOf(task) == TaskState.CanceledOrCompleted).Min(static task => (DateTime?)TaskButton.End(task));

    private static float Progress() => Journal.Now.Tasks.Values.Sum(static task => task.Progress ?? 0);

    // What was done on the way here may be counted a little later.
    private IEnumerator Follow()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (shown != Progress()) ShowCurrentTasks();
        }
    }

    private async Task ReadTasks()
    {
        await PlayfabController.instance!.GetTasks();
        if (!IsDestroyed) ShowCurrentTasks();
    }

    private Task GetTasks() => PlayfabController.instance is null ? Task.CompletedTask : ReadTasks().Told();

    private async Task ClaimReward(TaskDifficulty difficulty)
    {
        var id = Journal.Now.Tasks[difficulty].Id;
        if (await PlayfabController.ClaimTask(difficulty))
        {
            SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
            if (Journal.IsFirstDrive(id) && LearningController.CurrentStep == LearningStep.TaskDone)
            {
                PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, "GetFirstRareKey", "");
                LearningController.Instance?.SetStep(LearningStep.RareKey);
            }
        }
        await GetTasks();
    }

    private async Task AskToReset(TaskDifficulty difficulty)
    {
        if (!await Deal.Agrees(this, "taskResetQ")) return;
        await ServerApi.Tasks.ResetTask(difficulty).Told();
        await GetTasks();
    }
}
