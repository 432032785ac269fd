/*
 * Adds the time limit, the measure and the medal list to the common task panel. Content creates
 * these controls empty and stores them in the fields; UpdatePanel fills them anew on each call, so
 * Content must have run before it.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Challenges;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>A challenge before it begins: its time, its medals and what they bring, and the best results.</summary>
public class ChallengeInfoPanel : TaskInfoPanel
{
    private MedalList medals = null!;
    private Label time = null!, measure = null!;

    public static ChallengeInfoPanel Make() => Make<ChallengeInfoPanel>();

    public override void UpdatePanel(TaskConfig taskConfig)
    {
        base.UpdatePanel(taskConfig);
        // Throws for a task of another kind, so only challenges may be passed to this panel.
        var task = (ChallengeTaskConfig)taskConfig;
        (time.Text, measure.Text) = (UIObject.CachedNiceTime(task.maxTaskTime), task.Measure);
        medals.Show(task.rewardTable, task.TaskRecordsKey, task.FormatGoal, score => task.FormatScore(score));
    }

    protected override Component Content() => Column(12).Holds(
        Row(10).Holds(Sign(Icon.Clock, Theme.Normal, Theme.Muted), time = Title("", Theme.Caption), Space(), measure = Text("", Theme.Small, Theme.Muted)),
        medals = MedalList.Make());
}
