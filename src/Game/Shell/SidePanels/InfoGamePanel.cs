using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.SidePanels;

/// <summary>Tells what the medals of a match bring.</summary>
public static class InfoGamePanel
{
    public static Component Make()
    {
        var settings = OrvoSettings.Instance;
        return Column(40, (64, 48), across: Align.Middle, name: "infoGamePanel").OnPanel().Width(1500).Pin(Place.Middle).Holds(
            Title(align: Align.Middle).Says("infoGameTitle"),
            Text(color: Theme.Muted, align: Align.Middle, name: "generalInfo").Wrapped().Says("infoGameText").Width(1100),
            Row(24, across: Align.Stretch, name: "HorizontalGroup").Holds(
                Medal("goldMedal", Theme.Gold, settings.goldMedalAward, settings.goldMedalEXPReward),
                Medal("silverMedal", Theme.Silver, settings.silverMedalAward, settings.silverMedalEXPReward),
                Medal("bronzeMedal", Color.Hex("#C98150"), settings.bronzeMedalAward, settings.bronzeMedalEXPReward)));
    }

    private static Component Medal(string key, Color color, int casePoints, int experience) =>
        Column(16, 32, Align.Start, Align.Middle, key).OnCard().Width(440).Holds(
            Shape(color, 70, "medal").Size(140, 140).Holds(Sign(Icon.Star, 72, Theme.Ink).Pin(Place.Middle))
                .With(disc => (disc.Bottom, disc.Border, disc.Edge) = (color * 0.7f, 6, Color.Lerp(color, Color.White, 0.4f))),
            Title(size: Theme.Caption, align: Align.Middle, name: "textCase").Wrapped().Says(key),
            Text($"<sprite=CP> +{casePoints}   +{experience} {LocalizationService.Instance.GetTextByKey("experienceShort")}", Theme.Caption, align: Align.Middle, name: "textInfo"));
}
