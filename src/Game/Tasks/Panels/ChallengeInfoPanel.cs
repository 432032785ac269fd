using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Challenges;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>A challenge before it begins: its time, its medals and what they bring, and the best results.</summary>
public sealed class ChallengeInfoPanel : TaskInfoPanel
{
    private readonly MedalRow[] medals = new MedalRow[3];
    private readonly RecordElement[] recordElements = new RecordElement[RecordsManager.SavedRecordsCount + 1];
    private Label time = null!, measure = null!;

    private readonly record struct MedalRow(Label Score, Label Rewards, Component Won);

    public static ChallengeInfoPanel Make() => Make<ChallengeInfoPanel>();

    public override void UpdatePanel(TaskConfig taskConfig)
    {
        base.UpdatePanel(taskConfig);
        var task = (ChallengeTaskConfig)taskConfig;
        (time.Text, measure.Text) = (UIObject.CachedNiceTime(task.maxTaskTime), task.Measure);
        var earned = RecordsManager.ReadMedalsCountFromPrefs(task.TaskRecordsKey);
        for (var medal = 0; medal < medals.Length; medal++)
        {
            var row = task.rewardTable[medal];
            medals[medal].Score.Text = task.FormatScore(row.scoreAmount, decimals: false);
            medals[medal].Rewards.Text = MedalElement.Tell(row, " ");
            medals[medal].Won.Object.Active = earned[medal] > 0;
        }
        // The room's best ones, and below them the player's own if he is not among them.
        var best = RecordsManager.ReadTaskRecordsFromRoomProps(task.TaskRecordsKey);
        var own = RecordsManager.ReadPlayerRecordFromPrefs(task.TaskRecordsKey);
        for (var i = 0; i < recordElements.Length; i++)
            recordElements[i].UpdateElement(i < best.Length ? best[i] : best.Any(row => row.IsOf(RoomClient.Current.LocalPlayer.Name)) ? default : own,
                score => task.FormatScore(score));
    }

    protected override Component Content()
    {
        var rows = Column(6, name: "Medals");
        for (var medal = 0; medal < medals.Length; medal++)
        {
            var made = new MedalRow(Title("", Theme.Caption), Text("", Theme.Small, align: Align.End), Sign(Icon.Check, Theme.Small, Theme.Good).Hidden());
            medals[medal] = made;
            rows.Holds(Row(12, (14, 4), name: ((TypeMedal)medal).ToString()).On(Theme.Raised, Theme.CardRadius).Holds(
                Sign(Icon.Star, Theme.Caption, HudLook.Medals[(int)TypeMedal.Gold - medal]), made.Score, made.Won, Space(), made.Rewards));
        }
        return Column(12).Holds(
            Row(10).Holds(Sign(Icon.Clock, Theme.Normal, Theme.Muted), time = Title("", Theme.Caption), Space(), measure = Text("", Theme.Small, Theme.Muted)),
            rows,
            Column(4, name: "Records").Holds([.. Enumerable.Range(0, recordElements.Length).Select(i => recordElements[i] = RecordElement.Make())]));
    }
}
