using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The end of a match: who came when, and what it brought.
public sealed partial class UIObject
{
    private static readonly Color[] MedalColors = [Theme.Gold, Theme.Silver, Color.Hex("#C98B5E")];

    private readonly Dictionary<string, Label> playerLabelsInTable = [];
    private Component finishUI = null!;
    private Flow endTable = null!, awards = null!;
    private Label finishText = null!, bestText = null!;

    /// <summary>How a mode writes what its players have reached.</summary>
    public Func<EndPlayer, string> DescribeEnd { get; set; } = static _ => "";

    public void ShowResults(IReadOnlyList<EndPlayer> endPlayers, int pos, int medal, string result, string best)
    {
        UpdateCommonGameEndTable(endPlayers);
        finishText.Text = $"{pos + 1}. {result}";
        finishText.Color = medal is >= 0 and < 3 ? MedalColors[medal] : Theme.Text;
        bestText.Text = best;
        finishUI.Object.Active = true;
    }

    /// <summary>One thing that the match has brought.</summary>
    public void AddAward(string key, int amount, Color color)
    {
        if (amount <= 0) return;
        awards.Holds(Row(16).Holds(
            Text("", Theme.Normal, Theme.Muted).Says(key).Grow(),
            Text("+" + NumberFormatter.NiceNumber(amount), Theme.Caption, color, Align.End).With(Digits).Size(220, 48)));
    }

    public void UpdateCommonGameEndTable(IReadOnlyList<EndPlayer> endPlayers)
    {
        foreach (var row in endTable.Transform.Children.ToArray()) row.Object.Destroy();
        playerLabelsInTable.Clear();
        for (var i = 0; i < endPlayers.Count; i++)
        {
            var (row, color) = (endPlayers[i], endPlayers[i].player.IsLocal ? Theme.Accent : Theme.Text);
            var name = playerLabelsInTable[row.player.UserId] = Text(row.player.Name, Theme.Normal, color)
                .With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots)).Grow();
            endTable.Holds(Row(16, new Edges(20, 8, 20, 8)).On(Theme.Raised, Theme.CardRadius).Holds(
                Text($"{i + 1}", Theme.Caption, Theme.Muted, Align.Middle).With(Digits).Size(48, 48), name,
                Text(DescribeEnd(row), Theme.Caption, color, Align.End).With(Digits).Size(200, 48)));
        }
    }

    public void MarkDisconnected(RoomPlayer player)
    {
        if (playerLabelsInTable.TryGetValue(player.UserId, out var name)) name.Color = Theme.Disabled;
    }

    public void ExitGameWithConfrim() => StartRoutine(MatchCarSpawner.Instance!.ExitGame());

    private Component Results() => finishUI = Shape(Theme.Ink.WithAlpha(0.6f), 0, "Results").Fill().Hidden().Holds(
        Column(20, new Edges(40, 36, 40, 36), name: "Finish").On(Theme.Panel, Theme.PanelRadius).Size(860, 860).Pin(Place.Middle).Holds(
            finishText = Title("", 88, Theme.Text, Align.Middle).Size(780, 100),
            bestText = Text("", Theme.Normal, Theme.Muted, Align.Middle),
            endTable = Column(8, name: "Places"),
            Space(),
            awards = Column(4, name: "Awards"),
            MainButton("", ExitGameWithConfrim, "Continue").Says("toGarage")));
}
