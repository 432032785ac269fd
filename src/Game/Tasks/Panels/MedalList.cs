using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>What each medal asks for and brings, which of them the player has, and the best results of the room.</summary>
public sealed class MedalList : Component
{
    /// <summary>How wide a panel is that holds it. In the longest language a row has room for four rewards, and for how often the medal was won.</summary>
    public const float PanelWidth = 560;

    // Letters above which a score is written smaller.
    private const int LongScore = 8;

    private readonly MedalRow[] medals = new MedalRow[3];
    private readonly RecordElement[] recordElements = new RecordElement[RecordsManager.SavedRecordsCount + 1];

    private readonly record struct MedalRow(Label Score, Label Rewards, Label Won);

    public static MedalList Make()
    {
        var made = Column(12, name: "Medals and records").Object.Add<MedalList>();
        var rows = Column(6, name: "Medals");
        for (var i = 0; i < made.medals.Length; i++)
        {
            var row = made.medals[i] = new MedalRow(
                Title("", Theme.Caption).With(static label => label.Overflow = Overflow.Shrink).Width(60).Grow(),
                Text("", Theme.Small, align: Align.End),
                Text("", Theme.Small, Theme.Good));
            rows.Holds(Row(8, (10, 4), name: Medal.InRow(i).ToString()).On(Theme.Raised, Theme.CardRadius).Holds(
                Sign(Icon.Star, Theme.Caption, HudLook.ColorOf(Medal.InRow(i))), row.Score, row.Won, row.Rewards));
        }
        return made.Holds(
            rows,
            Column(4, name: "Records").Holds([.. Enumerable.Range(0, made.recordElements.Length).Select(i => made.recordElements[i] = RecordElement.Make())]));
    }

    /// <param name="formatMedal">What a medal asks for, in words.</param>
    /// <param name="formatRecord">A result, in words.</param>
    public void Show(MedalTable table, string recordsKey, Func<float, string> formatMedal, Func<float, string> formatRecord)
    {
        // All three have one size of text, small enough for long results.
        var earned = RecordsManager.ReadMedalsCountFromPrefs(recordsKey);
        var size = earned.Max() > 1 || table.elements.Exists(medal => formatMedal(medal.scoreAmount).Length > LongScore) ? Theme.Normal : Theme.Caption;
        for (var i = 0; i < medals.Length; i++)
        {
            (medals[i].Score.Text, medals[i].Score.Size) = (formatMedal(table[i].scoreAmount), size);
            medals[i].Rewards.Text = MedalElement.Tell(table[i].Today, " ");
            medals[i].Won.Text = earned[i] switch { 0 => "", 1 => Icon.Check, var times => $"×{times}" };
            medals[i].Won.Object.Active = earned[i] > 0;
        }
        // First the room's best results, then the player's own, if it is not one of them.
        var best = RecordsManager.ReadTaskRecordsFromRoomProps(recordsKey);
        var own = RecordsManager.ReadPlayerRecordFromPrefs(recordsKey);
        for (var i = 0; i < recordElements.Length; i++)
            recordElements[i].UpdateElement(i < best.Length ? best[i] : best.Any(row => row.IsOf(RoomClient.Current.LocalPlayer.Name)) ? default : own, formatRecord);
    }
}
