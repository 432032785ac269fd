using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Shell;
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

    /// <summary>Shows the tasks; asks for new ones where a done one is a day old.</summary>
    public void ShowTasksWithCheck()
    {
        var tasks = Journal.Now.Tasks.Values;
        if (tasks.Count == 0 || tasks.Any(IsOver)) _ = GetTasks();
        else ShowCurrentTasks();

        static bool IsOver(DailyTask task) => TaskButton.StateOf(task) == TaskState.CanceledOrCompleted && TaskButton.Age(task).Days >= 1;
    }

    public void ShowCurrentTasks()
    {
        UiController.NoteTasks();
        foreach (var (id, isDone) in Judged)
            if (isDone()) PlayfabController.instance?.SetTaskProgress(1, false, id);
        list.Object.DestroyChildren();
        shown = Progress();
        foreach (var (difficulty, task) in Journal.Now.Tasks)
            list.Holds(TaskButton.Make(task, () => _ = ClaimReward(difficulty, task), () => AskToReset(difficulty)));
    }

    protected override void OnWake()
    {
        Current<IDailyTasks>.It = this;
        this.Holds(Scroll(list = Column(16, name: "Tasks")).Width(Width).Fill(0, 24));
    }

    protected override void OnStart() => StartRoutine(Follow());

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

    private async Task GetTasks()
    {
        if (PlayfabController.instance is not { } client) return;
        AnimationManager.instance?.ShowLoadingBar(true);
        await client.Refresh(client.GetTasks);
        AnimationManager.instance?.ShowLoadingBar(false);
        if (this.Alive() is not null) ShowCurrentTasks();
    }

    private async Task ClaimReward(TaskDifficulty difficulty, DailyTask task)
    {
        AnimationManager.instance?.ShowLoadingBar(true);
        var (success, reason) = await ServerApi.Tasks.ClaimReward(difficulty);
        AnimationManager.instance?.ShowLoadingBar(false);
        if (success)
        {
            foreach (var reward in task.Rewards) PlayfabController.AddUserCurrency(reward.currency, reward.amount);
            SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
            PlayfabController.ReportAppMetricaEvent("DailyTask", "claimedTaskId", task.Id);
        }
        else
        {
            AnimationManager.ShowRefusal(reason);
        }
        await GetTasks();
    }

    private void AskToReset(TaskDifficulty difficulty) => StartRoutine(ConfirmationController.instance!.Confrimator(null, async (_, agreed) =>
    {
        if (!agreed) return;
        var (success, reason, _) = await ServerApi.Tasks.ResetTask(difficulty);
        if (!success) AnimationManager.ShowRefusal(reason);
        await GetTasks();
    }, sell: true, message: LocalizationService.Instance.GetTextByKey("taskResetQ")));
}
