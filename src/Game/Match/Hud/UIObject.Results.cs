using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The end of a match: who came when, and what it brought.
public sealed partial class UIObject
{
    private readonly Dictionary<string, Label> playerLabelsInTable = [];
    private Flow endTable = null!, awards = null!;
    private Label finishText = null!, bestText = null!, trophyText = null!;

    /// <summary>The results.</summary>
    public SceneObject finishUI { get; private set; } = null!;

    /// <summary>What the medal asked for; 0 gold, 1 silver, 2 bronze, anything else none.</summary>
    public void ShowCup(int medal)
    {
        trophyText.Object.Active = medal is >= 0 and < 3;
        if (medal is >= 0 and < 3) finishText.Color = HudLook.Medals[medal];
    }

    /// <param name="place">From 0.</param>
    /// <param name="value">The player's time or points.</param>
    /// <param name="record">His best so far.</param>
    public void ShowResults(IReadOnlyList<EndPlayer> endPlayers, int place, int silver, int casePoints, float value, float record)
    {
        UpdateCommonGameEndTable(endPlayers);
        finishText.Text = $"{place + 1} {Say("position")}";
        bestText.Text = $"{NiceTime(value, decimals: true)}   {Say("bestTime")} {NiceTime(record, decimals: true)}";
        finishUI.Active = true;
    }

    /// <summary>One thing that the match has brought.</summary>
    public void AddAward(string key, int amount, Color color)
    {
        if (amount <= 0) return;
        awards.Holds(Row(16).Holds(
            Text("", Theme.Normal, Theme.Muted).Says(key).Grow(),
            Text("+" + NumberFormatter.NiceNumber(amount), Theme.Caption, color, Align.End).With(HudLook.Digits).Size(220, 48)));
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
                Text($"{i + 1}", Theme.Caption, Theme.Muted, Align.Middle).With(HudLook.Digits).Size(48, 48), name,
                Text(NiceTime(row.endData.Get<float>("time"), decimals: true), Theme.Caption, color, Align.End).With(HudLook.Digits).Size(200, 48)));
        }
    }

    public void MarkDisconnected(RoomPlayer player)
    {
        if (playerLabelsInTable.TryGetValue(player.UserId, out var name)) name.Color = Theme.Disabled;
    }

    public void ExitGameWithConfrim() => StartRoutine(MatchCarSpawner.Instance!.ExitGame());

    private Component Results() => Shape(Theme.Ink.WithAlpha(0.6f), 0, "Results").Fill().Hidden().With(veil => finishUI = veil.Object).Holds(
        Column(20, new Edges(40, 36, 40, 36), name: "Finish").On(Theme.Panel, Theme.PanelRadius).Size(860, 860).Pin(Place.Middle).Holds(
            finishText = Title("", 88, Theme.Text, Align.Middle).Size(780, 100),
            trophyText = Text("", Theme.Normal, Theme.Muted, Align.Middle),
            bestText = Text("", Theme.Normal, Theme.Muted, Align.Middle),
            endTable = Column(8, name: "Places"),
            Space(),
            awards = Column(4, name: "Awards"),
            MainButton("", ExitGameWithConfrim, "Continue").Says("toGarage")));
}
