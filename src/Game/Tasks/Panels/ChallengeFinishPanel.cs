/*
 * Builds the whole result panel in Make, then reveals it over time. Make fills the fields and
 * stores two actions: show, which plays the sound and starts the bar and the check mark, and
 * restart, which the button and the key share. OnStart runs the routine Show, which hides four
 * parts, slides the panel in, calls show and fades the parts in one after another. While enabled,
 * the panel has the start key to itself first and the key hints faded out; disabling reverses
 * both.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Challenges;
using Orvo.Game.Tasks.Records;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>The result of a challenge. The panel slides in from the side, shows its lines one by one, and leaves the road in sight.</summary>
public sealed class ChallengeFinishPanel : Component
{
    private const float SecondsBetween = 0.35f, SecondsOfBar = 1.2f;

    private Component result = null!, prize = null!, record = null!, again = null!;
    private MedalElement medalElements = null!;
    private ProgressbarElement bar = null!;
    private Action show = null!, restart = null!;

    /// <param name="best">The player's best result before this one.</param>
    /// <param name="brought">What he has just been paid.</param>
    public static ChallengeFinishPanel Make(ChallengeTaskConfig task, Medal medal, float score, float best, RewardTableElement brought, Action restart)
    {
        // Decides the wording, colour and number of the record line below: the new score if it
        // beats best, otherwise the old best.
        var isRecord = RecordsManager.IsBetter(score, best, task.MoreIsBetter);
        var made = Column(18, (32, 28), across: Align.Middle, name: "Challenge is over").OnPanel().Width(560).Pin(Place.Left, 40, 0).Object.Add<ChallengeFinishPanel>();
        made.medalElements = MedalElement.Make(medal.OrBronze);
        // Without a medal, the panel shows bronze and its reward as missed. What was paid all the same stands below.
        made.medalElements.UpdateElement(medal == Medal.None ? task.rewardTable[0].Today : brought, count: 0, isCompleteMedal: medal != Medal.None);
        made.medalElements.Score = task.FormatScore(task.rewardTable[medal.OrBronze].scoreAmount);
        // Stored rather than run here, because made.bar is assigned only in the return statement
        // below, and because the effects should wait until the panel has slid in.
        made.show = () =>
        {
            Sound.Play(OrvoSettings.Instance.GetFinishMedalSound(medal));
            made.bar.StartAnimation(task.rewardTable, medal, score, SecondsOfBar);
            if (medal != Medal.None) made.medalElements.RunCheckmarkAnimation();
        };
        // A null among the children stands for a line that is left out: the paid text appears only
        // without a medal, the next goal only after bronze or silver.
        return made.Holds(
            Title(task.FullName, Theme.Caption, Theme.Muted, Align.Middle),
            made.result = Column(2, across: Align.Middle, name: "Result").Holds(
                Title(task.FormatScore(score), Theme.Big, align: Align.Middle, name: "Score"),
                Text(task.Measure, Theme.Small, Theme.Muted, Align.Middle)),
            made.bar = ProgressbarElement.Make().Width(480),
            made.prize = Column(8, across: Align.Middle, name: "Prize").Holds(
                made.medalElements, medal == Medal.None ? Text(MedalElement.Tell(brought, "  "), Theme.Normal, align: Align.Middle, name: "Paid") : null),
            made.record = Column(6, across: Align.Middle).Holds(
                Row(12, name: "Record").Holds(
                    Text("", Theme.Small, isRecord ? Theme.Gold : Theme.Muted).Says(isRecord ? "taskNewRecord" : "taskOwnRecord"),
                    Title(task.FormatScore(isRecord ? score : best), Theme.Caption, isRecord ? Theme.Gold : Theme.Text)),
                MedalElement.TellNext(task.rewardTable, medal, task.FormatGoal) is { Length: > 0 } next
                    ? Text(next, Theme.Small, Theme.Muted, Align.Middle, "Next medal")
                    : null),
            made.again = Row(12, name: "Again").Holds(
                KeyCaps.AtHand(InputManager.Game.Actions.StartTask), Button("", made.restart = restart, "Restart the challenge").Says("tryTaskAgain")));
    }

    protected override void OnStart() => StartRoutine(Show());

    protected override void OnEnabled() => TakeKeys(true);

    protected override void OnDisabled() => TakeKeys(false);

    protected override void OnFrame()
    {
        // Without a UIObject the left side is null, not true, so the key does nothing.
        if (UIObject.instance?.Hears(InputManager.Game.Actions.StartTask) == true) restart();
    }

    private static void TakeKeys(bool isShown)
    {
        // OnDisabled has to pass false again, or this action would keep its precedence after the
        // panel is gone.
        InputManager.Game.Actions.StartTask.GoesFirst = isShown;
        // The panel covers the list of driving keys, which fades out meanwhile.
        UIObject.instance.Alive()?.keyHints.Alive()?.GetOrAdd<Group>().FadeTo(isShown ? 0 : 1, Theme.Calm);
    }

    private IEnumerator Show()
    {
        // The order here is the order of appearance. The title and the bar are not in the list, so
        // they are visible during the slide already. Each part gets its Group in the next line,
        // which the Get in the last loop relies on.
        Component[] parts = [result, prize, record, again];
        foreach (var part in parts) part.Object.GetOrAdd<Group>().Alpha = 0;
        var rect = this.RectOf();
        // Read before the tween starts, since its steps overwrite the position. The panel begins
        // 640 to the left of home, is 320 away when t is 0.5, and ends exactly at home.
        var home = rect.Position;
        Tween.Run(Theme.Calm, t => rect.Position = home - new Vector2(640 * (1 - t), 0), this).With(Ease.OutCubic);
        yield return Wait.Seconds(Theme.Calm);
        show();
        foreach (var part in parts)
        {
            part.Object.Get<Group>()!.FadeTo(1, Theme.Calm);
            // The parts start 0, 0.35, 0.7 and 1.05 seconds after show, so the last one begins
            // while the bar, which takes 1.2 seconds, is still filling.
            yield return Wait.Seconds(SecondsBetween);
        }
    }
}
