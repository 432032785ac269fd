using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Progression.RacePasses;
using Orvo.Game.Shell;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;
using DailyTask = Orvo.Contract.Tasks.Task;
using Task = System.Threading.Tasks.Task;

namespace Orvo.Game.Tasks.Daily;

/// <summary>The tasks of the day: what there is to do, how far the player is, and what he gets for it.</summary>
[OnScreens(ScreenId.Tasks, ScreenId.TasksAtStart)]
public sealed class TasksController : Component, IScreenPart, IDailyTasks
{
    private const float Width = 1240;

    private static readonly Dictionary<TaskTooltipType, int> Screens = new()
    {
        [TaskTooltipType.BattlePass] = ScreenId.RacePass,
        [TaskTooltipType.ChangeNickname] = ScreenId.Settings,
        [TaskTooltipType.Career] = ScreenId.Career,
        [TaskTooltipType.CharacterCustomization] = ScreenId.AvatarShop,
        [TaskTooltipType.Tuning] = ScreenId.Tuning,
        [TaskTooltipType.DailyReward] = ScreenId.DailyReward,
        [TaskTooltipType.Detail] = ScreenId.Details,
        [TaskTooltipType.Service] = ScreenId.Service,
    };

    private const float SecondsOfTooltip = 5;

    /// <summary>Seconds after a reward was taken in which a second click is ignored: it was not meant for the next task, which now stands there.</summary>
    private const double SecondsOfSecondClick = 1;

    private const string TooltipOpened = "TaskTooltipOpened";

    private Component list = null!, hint = null!;
    // The progress of all tasks together when they were last shown.
    private float shownProgress;
    private double claimedAt = double.NegativeInfinity;

    public void Open(ScreenVisit visit) => ShowTasksWithCheck();

    /// <summary>Shows the tasks as soon as they are known.</summary>
    public void ShowTasksWithCheck()
    {
        if (Journal.Now.Tasks.Count == 0) GetTasks().ByItself();
        else ShowCurrentTasks();
    }

    public void ShowCurrentTasks()
    {
        UiController.NoteTasksSeen();
        PlayfabController.CountPastFeats();
        hint.Object.Active = Identity.Now.TutorialStep == PlayfabController.Settled && !Store.Main.GetBool(TooltipOpened);
        list.Object.DestroyChildren();
        shownProgress = Progress();
        foreach (var (difficulty, task) in Journal.Now.Tasks)
            list.Holds(TaskButton.Make(task, () => ClaimReward(difficulty), () => AskToReset(difficulty), () => ShowTakTooltip(task.Id)));
    }

    protected override void OnWake()
    {
        Current<IDailyTasks>.It = this;
        this.Holds(Scroll(Column(16).Holds(
            hint = Row(along: Align.Middle, name: "Hint").Hidden().Holds(
                Row(0, (24, 14)).On(Theme.Ink.WithAlpha(0.7f), Theme.CardRadius).Holds(Text().Says("TapForOpenTooltip"))),
            list = Column(16, name: "Tasks"))).Width(Width).Fill(0, 24));
    }

    protected override void OnEnabled()
    {
        StartRoutine(Follow());
        StartRoutine(ServerDate.Follow(NextTask, ReadTasks));
    }

    /// <summary>Tells how to do a task, or leads to where it is done.</summary>
    private void ShowTakTooltip(string taskId)
    {
        if (Clock.RealTime - claimedAt < SecondsOfSecondClick) return;
        Store.Main.Set(TooltipOpened, true);
        hint.Object.Active = false;
        if (!OrvoSettings.Instance.taskDescriptionMap.ContainsKey(taskId) || Current<IGarageScreens>.It is not { } garage) return;
        var tip = OrvoSettings.Instance.GetTaskTooltip(taskId);
        switch (tip.type)
        {
            case TaskTooltipType.Text: AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(tip.value), SecondsOfTooltip); break;
            case TaskTooltipType.Mode:
                RoomListController.instance?.SetGameType(Enum.Parse<GameType>(tip.value));
                garage.SwitchScreen(ScreenId.RoomList);
                break;
            case TaskTooltipType.BuyChest: MessageBroker.Default.Publish(new OpenShopRequested(ShopTab.Chests)); break;
            case TaskTooltipType.Roulette: garage.SwitchScreen(ScreenId.Main); break;
            case TaskTooltipType.Extension: UiController.instance?.SwitchScreen(ScreenId.Extensions, tip.value); break;
            case TaskTooltipType.Collection: UiController.instance?.SwitchScreen(ScreenId.Collections, tip.value); break;
            default: garage.SwitchScreen(Screens[tip.type]); break;
        }
    }

    /// <summary>When the next task takes the place of one that is over.</summary>
    private static DateTime? NextTask() => Journal.Now.Tasks.Values
        .Where(static task => TaskButton.StateOf(task) == TaskState.CanceledOrCompleted).Min(static task => (DateTime?)TaskButton.End(task));

    private static float Progress() => Journal.Now.Tasks.Values.Sum(static task => task.Progress ?? 0);

    // What the player has done on the road may be counted only now.
    private IEnumerator Follow()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (shownProgress != Progress()) ShowCurrentTasks();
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
        var task = Journal.Now.Tasks[difficulty];
        if (await PlayfabController.ClaimTask(difficulty))
        {
            SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
            if (Journal.IsFirstDrive(task) && LearningController.CurrentStep == LearningStep.TaskDone)
            {
                PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, "GetFirstRareKey", "");
                LearningController.Instance?.SetStep(LearningStep.RareKey);
            }
        }
        await GetTasks();
        claimedAt = Clock.RealTime;
    }

    private async Task AskToReset(TaskDifficulty difficulty)
    {
        if (!await Deal.Agrees(this, "taskResetQ")) return;
        await ServerApi.Tasks.ResetTask(difficulty).Told();
        await GetTasks();
    }
}
