using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Progression.Careers;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Game.Tasks.Daily;

public enum TaskState
{
    InProgress,
    WaitingReceiveAward,
    CanceledOrCompleted,
}

/// <summary>One task of the day.</summary>
public sealed class TaskButton : Component
{
    private const float Height = 148, SignWidth = 64, BarWidth = 540, RewardWidth = 260, ButtonWidth = 240;

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    private DailyTask task = null!;
    private Label? countdown;
    private int shownSeconds = -1;

    public static TaskState StateOf(DailyTask task) => task switch
    {
        { Claimed: true } or { Reseted: true } => TaskState.CanceledOrCompleted,
        _ when task.Progress >= task.Goal => TaskState.WaitingReceiveAward,
        _ => TaskState.InProgress,
    };

    /// <summary>
    /// When the task's day ends. Then a finished task is replaced, and an unfinished one may be exchanged. A new player's lessons, which alone have no
    /// chance to be drawn, are replaced as soon as they are done.
    /// </summary>
    public static DateTime End(DailyTask task) =>
        DateTime.TryParse(task.Given, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var given)
            ? given + (task.chance > 0 ? Day : TimeSpan.Zero) : DateTime.MaxValue;

    /// <param name="reset">Replaces a task that the player has had for a day.</param>
    /// <param name="explain">Tells how to do it, or leads there.</param>
    public static TaskButton Make(DailyTask task, Func<Task> claim, Func<Task> reset, Action explain)
    {
        var state = StateOf(task);
        var made = Row(28, (32, 20), name: task.Id).OnPanel().Height(Height).Object.Add<TaskButton>();
        made.task = task;
        if (state == TaskState.InProgress) made.Object.Add<Button>().Clicked.Bind(_ => explain());
        made.Holds(
            OrvoSettings.Instance.taskDescriptionMap.ContainsKey(task.Id)
                ? Sign(OrvoSettings.Instance.GetTaskSpriteId(task.Id), Theme.Title, Theme.Accent, "picture").Width(SignWidth) : null,
            Column(12, along: Align.Middle).Grow().Holds(
                Text(TaskTexts.Describe(task), name: "description").Wrapped(),
                Row(18).Holds(
                    Progress(Math.Clamp((task.Progress ?? 0) / task.Goal, 0, 1)).Width(BarWidth),
                    Text(TaskTexts.Count(task, task.Progress ?? 0), Theme.Small, Theme.Muted, name: "progress"))),
            Title(TaskTexts.RewardOf(task), Theme.Caption, align: Align.Middle, name: "reward").Width(RewardWidth),
            state switch
            {
                TaskState.WaitingReceiveAward => MainButton("", claim, "takeReward").Says("takeReward").Width(ButtonWidth),
                TaskState.InProgress when task.chance > 0 && End(task) <= OnlineServices.Now => Button("", reset, "replaceTask").Says("replaceTask").Width(ButtonWidth),
                TaskState.CanceledOrCompleted => made.countdown = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle, name: "countdown")
                    .Width(ButtonWidth),
                _ => Area(ButtonWidth, 0),
            });
        if (state == TaskState.CanceledOrCompleted) made.Object.Add<Group>().Alpha = 0.6f;
        return made;
    }

    protected override void OnFrame()
    {
        if (countdown is null || End(task) - OnlineServices.Now is not { Ticks: > 0 } left || shownSeconds == (int)left.TotalSeconds) return;
        shownSeconds = (int)left.TotalSeconds;
        countdown.Text = $"{LocalizationService.Instance.GetTextByKey("nextTaskIn")} {left:hh\\:mm\\:ss}";
    }
}
