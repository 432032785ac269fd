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

/// <summary>A task of the day after a match: it tells what the match has added, and gives its reward on the spot.</summary>
internal sealed class MissionCard : Component
{
    private const float Width = 330, Height = 236, FillSeconds = 1;

    private Label text = null!, count = null!, reward = null!;
    private Progress bar = null!;
    private Button card = null!;
    private Component take = null!, done = null!, way = null!;
    private Countdown next = null!;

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
        var (goal, now) = (task.Goal, task.Progress ?? 0);
        text.Text = LocalizationService.Instance.GetTextByKey(task.Id + "desc").Replace("#VAL", Number(goal));
        reward.Text = RewardOf(task);
        card.ShowsState = card.Usable = false;
        Write(before);
        if (task.Claimed == true || task.Reseted == true)
        {
            ShowDone(task);
            return;
        }
        Tween.Run(FillSeconds, t => Write(Maths.Lerp(before, now, t)), this).With(Ease.OutCubic).InRealTime().Then(() =>
        {
            if (now >= goal) Offer(difficulty, task);
        });

        void Write(float value)
        {
            bar.Value = goal > 0 ? Math.Clamp(value / goal, 0, 1) : 1;
            count.Text = $"{Number(Math.Min(value, goal))} / {Number(goal)}";
        }
    }

    /// <summary>What a task gives, in words. One that names no reward gives VIP time.</summary>
    internal static string RewardOf(Contract.Tasks.Task task) => task.Rewards.Length == 0
        ? LocalizationService.Instance.GetTextByKey("vipReward")
        : string.Join("  ", task.Rewards.Select(static reward => new Price(reward.currency, reward.amount)));

    private static string Number(float value) => NumberFormatter.NiceNumber((int)value);

    private void Offer(TaskDifficulty difficulty, Contract.Tasks.Task task)
    {
        (bar.Color, take.Object.Active, card.ShowsState, card.Usable) = (Theme.Good, true, true, true);
        card.Object.Get<Image>()!.Edge = Theme.Accent;
        this.Pulse();
        card.Clicked.Clear();
        card.Clicked.Bind(_ => Claim(difficulty, task).ByItself());
    }

    // A refusal is told, and the reward can be taken again.
    private async System.Threading.Tasks.Task Claim(TaskDifficulty difficulty, Contract.Tasks.Task task)
    {
        card.Usable = false;
        var isTaken = await PlayfabController.ClaimTask(difficulty);
        if (IsDestroyed) return;
        card.Usable = !isTaken;
        if (!isTaken) return;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
        this.Pulse();
        ShowDone(task);
    }

    private void ShowDone(Contract.Tasks.Task task)
    {
        card.ShowsState = card.Usable = take.Object.Active = text.Object.Active = way.Object.Active = false;
        done.Object.Active = true;
        card.Object.Get<Image>()!.Edge = Theme.Line;
        next.Prefix = LocalizationService.Instance.GetTextByKey("nextTaskIn") + " ";
        next.Start(IsoDate.Read(task.Given) is { } given ? Math.Max(0, (given.AddDays(1) - OnlineServices.Now).TotalSeconds) : 0);
    }
}
