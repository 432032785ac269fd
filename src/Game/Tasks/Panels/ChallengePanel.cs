using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Challenges;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>The result so far and the next medal, while a challenge runs, or a tandem drift, in which both players' points count together.</summary>
public sealed class ChallengePanel : Component
{
    private Label ScorePanel = null!, ScoreToMedalText = null!, medal = null!;
    private int shownScore = -1;
    private Medal target;

    internal static ChallengePanel Make()
    {
        var made = Row(20, (24, 8), name: "Challenge").On(HudLook.Glass, Theme.CardRadius).Object.Add<ChallengePanel>();
        made.Object.Get<Image>()!.Lean = Theme.Lean;
        return made.Holds(
            made.ScorePanel = Title("0", Theme.Title, name: "Score"),
            made.medal = Sign(Icon.Star, Theme.Caption),
            made.ScoreToMedalText = Title("", Theme.Caption, name: "Next medal"));
    }

    public void Show(TaskConfig task, float score)
    {
        if ((int)score != shownScore) ScorePanel.Text = task.FormatScore(shownScore = (int)score);
        // With gold there is nothing left to reach.
        var next = task.rewardTable.MedalFor(score, task.MoreIsBetter) is < Medal.Gold and var reached ? reached + 1 : Medal.Gold;
        if (next == target) return;
        target = next;
        ScoreToMedalText.Text = task.FormatScore(task.rewardTable[next].scoreAmount);
        medal.Color = ScoreToMedalText.Color = HudLook.ColorOf(next);
        if (next > Medal.Bronze) medal.Pulse(1.5f);
    }
}
