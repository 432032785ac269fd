using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>Tells what the medals of a match are for.</summary>
public static class InfoGamePanel
{
    private static readonly (string Medal, Color Color)[] Medals = [("goldMedal", Theme.Gold), ("silverMedal", Theme.Silver), ("bronzeMedal", Color.Hex("#C98150"))];

    public static Component Make() => Column(40, (64, 48), across: Align.Middle, name: "infoGamePanel").OnPanel().Width(1500).Pin(Place.Middle).Holds(
        Title(align: Align.Middle).Says("infoGameTitle"),
        Text(color: Theme.Muted, align: Align.Middle, name: "generalInfo").Wrapped().Says("infoGameText").Width(1100),
        Row(24, across: Align.Stretch, name: "HorizontalGroup").Holds([.. Medals.Select(Medal)]));

    private static Component Medal((string Key, Color Color) medal) => Column(16, 32, Align.Start, Align.Middle, medal.Key).OnCard().Width(440).Holds(
        Shape(medal.Color, 70, "medal").Size(140, 140).With(disc => (disc.Bottom, disc.Border, disc.Edge) = (medal.Color * 0.7f, 6, Color.Lerp(medal.Color, Color.White, 0.4f)))
            .Holds(Sign(Icon.Star, 72, Theme.Ink).Pin(Place.Middle)),
        Title(size: Theme.Caption, align: Align.Middle, name: "textCase").Wrapped().Says(medal.Key),
        Text(color: Theme.Muted, align: Align.Middle, name: "textInfo").Wrapped().Says(medal.Key + "Info"));
}
