using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>What lies on the body, from the paint up to the last vinyl; each leads to its own screen.</summary>
public sealed class PaintLayers : Component
{
    private static readonly (TunningType Kind, int Vinyl, string Text)[] Layers =
        [(TunningType.paint, 0, "screenPaint"), (TunningType.tex, 0, "tuning_tex"), (TunningType.vnl, 0, "tuningVinyl1"), (TunningType.vnl, 1, "tuningVinyl2")];

    private ToggleGroup tabs = null!;

    public static PaintLayers Make()
    {
        var row = Row(8, name: "Layers");
        var made = row.Object.Add<PaintLayers>();
        row.Pin(Place.TopLeft).Holds(made.tabs = Row(8).OneOf(ChangeLayer)
            .Holds([.. Layers.Select(static layer => Choice(" ", name: layer.Text).Says(layer.Text))]));
        return made;
    }

    public void Show()
    {
        if (UiController.instance is not { } screens) return;
        tabs.SetSilently(Array.FindIndex(Layers,
            layer => layer.Kind == screens.CurrentTuning && (layer.Kind != TunningType.vnl || layer.Vinyl == screens.currentVinilLayer)));
    }

    private static void ChangeLayer(int index)
    {
        if (index < 0 || UiController.instance is not { } screens) return;
        screens.SetVinilLayer(Layers[index].Vinyl);
        screens.ShowTuningGroups(Layers[index].Kind, isNextLayer: true);
    }
}
