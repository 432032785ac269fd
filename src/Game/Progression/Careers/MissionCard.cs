using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.Careers;

/// <summary>Shows one of the day's tasks when a match is over: what the match has added to it, and its reward, which can be taken on the spot.</summary>
internal sealed class MissionCard : Component
{
    private const float Width = 330, Height = 236, FillSeconds = 1;

    private Label text = null!, count = null!, reward = null!;
    private Progress bar = null!;
    private Button card = null!;
    private Component take = null!, done = null!, way = null!;
    private Countdown next = null!;
    private TaskDifficulty difficulty;
    private Contract.Tasks.Task? shown;
    // The progress up to which the card has counted.
    private float reached;
    // Whether it has counted at all: the reward of a finished task is offered after that, even if the match has added nothing.
    private bool isCounted;

    public static MissionCard Make()
    {
        var card = CardButton(name: "Task", padding: (22, 18), gap: 10).Size(Width, Height);
        var made = card.Object.Add<MissionCard>();
        made.card = card;
        return made.Holds(
            made.text = Text(size: Theme.Small).Wrapped().Grow(),
            made.done = Column(8, along: Align.Middle, name: "Done").Grow().Hidden().Holds(
                Sign(Icon.Check, Theme.Title, Theme.Good),
                made.next = Countdown(0, size: Theme.Small).With(static left => left.Object.Get<Label>()!.Wrapped().Align = Align.Middle)),
            made.way = Row(12, name: "Progress").Holds(
                made.bar = Progress(0).AtLeast(100).Grow(),
                made.count = Text(size: Theme.Small, color: Theme.Muted, align: Align.End, name: "count")),
            Row(12, name: "Reward").Height(48).Holds(
                made.reward = Title(size: Theme.Caption).Grow(),
                made.take = Row(0, (16, 4), name: "Take").On(Theme.Accent, 6).Holds(Text(size: Theme.Small, color: Theme.Ink).Says("takeReward")).Hidden()));
    }

    /// <param name="before">How far the player was when the match began.</param>
    public void Show(TaskDifficulty difficulty, Contract.Tasks.Task task, float before)
    {
        (this.difficulty, shown, reached, isCounted) = (difficulty, task, before, false);
        text.Text = TaskTexts.Describe(task);
        reward.Text = TaskTexts.RewardOf(task);
        (text.Object.Active, way.Object.Active, done.Object.Active) = (true, true, false);
        (bar.Color, card.Object.Get<Image>()!.Edge) = (Theme.Accent, Theme.Line);
        card.ShowsState = card.Usable = take.Object.Active = false;
        Write(task, before);
        if (task.Claimed == true || task.Reseted == true) ShowDone(task);
    }

    // Counts up what the match has added to the task. If another task has replaced it, the card shows that one.
    protected override void OnFrame()
    {
        if (shown is null || Journal.Now.Tasks.GetValueOrDefault(difficulty) is not { } task) return;
        if (task.Id != shown.Id) Show(difficulty, task, task.Progress ?? 0);
        if (!done.Object.Active && (!isCounted || reached != (task.Progress ?? 0))) Count(task);
    }

    private void Count(Contract.Tasks.Task task)
    {
        var (before, now) = (reached, task.Progress ?? 0);
        (reached, isCounted) = (now, true);
        // What ends at a whole number is counted in whole steps.
        var isWhole = now == (int)now;
        Tween.Run(FillSeconds, t =>
        {
            var value = Maths.Lerp(before, now, t);
            Write(task, isWhole ? (int)value : value);
        }, this).With(Ease.OutCubic).InRealTime().Then(() =>
        {
            if (now >= task.Goal) Offer(task);
        });
    }

    private void Write(Contract.Tasks.Task task, float value)
    {
        bar.Value = task.Goal > 0 ? Math.Clamp(value / task.Goal, 0, 1) : 1;
        count.Text = TaskTexts.Count(task, value);
    }

    private void Offer(Contract.Tasks.Task task)
    {
        (bar.Color, take.Object.Active, card.ShowsState, card.Usable) = (Theme.Good, true, true, true);
        card.Object.Get<Image>()!.Edge = Theme.Accent;
        this.Pulse();
        card.Clicked.Clear();
        card.Clicked.Bind(_ => Claim(task).ByItself());
    }

    // If the server refuses, the player is told why and can try again.
    private async System.Threading.Tasks.Task Claim(Contract.Tasks.Task task)
    {
        card.Usable = false;
        var isTaken = await PlayfabController.ClaimTask(difficulty);
        if (IsDestroyed) return;
        card.Usable = !isTaken;
        if (!isTaken) return;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
        this.Pulse();
        ShowDone(task);
        // A task without a chance is a lesson: the next one replaces it at once, not after a day.
        if (task.chance == 0 && PlayfabController.instance is { } account) await account.Refresh(account.GetTasks);
    }

    private void ShowDone(Contract.Tasks.Task task)
    {
        card.ShowsState = card.Usable = take.Object.Active = text.Object.Active = way.Object.Active = false;
        done.Object.Active = true;
        next.Object.Active = task.chance > 0;
        card.Object.Get<Image>()!.Edge = Theme.Line;
        next.Prefix = LocalizationService.Instance.GetTextByKey("nextTaskIn") + " ";
        next.Start(IsoDate.Read(task.Given) is { } given ? Math.Max(0, (given.AddDays(1) - OnlineServices.Now).TotalSeconds) : 0);
    }
}
