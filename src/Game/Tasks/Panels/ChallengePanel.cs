using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Challenges;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>The result so far and the next medal, while a challenge runs, or a task in which all count together.</summary>
public sealed class ChallengePanel : Component
{
    private Label ScorePanel = null!, ScoreToMedalText = null!, medal = null!;
    private int shown = -1, target = -1;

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
        if ((int)score != shown) ScorePanel.Text = task.FormatScore(shown = (int)score);
        // With gold there is nothing left to reach.
        var next = Math.Min(task.rewardTable.GetElementIndexByScore(score, task.MoreIsBetter) + 1, (int)TypeMedal.Gold);
        if (next == target) return;
        target = next;
        ScoreToMedalText.Text = task.FormatScore(task.rewardTable[next].scoreAmount);
        medal.Color = ScoreToMedalText.Color = HudLook.Medals[(int)TypeMedal.Gold - next];
        if (next > 0) medal.Pulse(1.5f);
    }
}
