/*
 * Draws a row of four tabs for the layers of the body and keeps their captions current. Show marks
 * the tab that matches the tuning screen's state, Describe writes what the car wears on each
 * layer, and a click passes the layer to UiController. All three rely on the order of Layers.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>What lies on the body, from the paint up to the last vinyl. Each tells what it is now, and leads to where it is changed.</summary>
public sealed class PaintLayers : Component
{
    /// <summary>Room for a name with another below it.</summary>
    private const float Height = 78;

    /// <summary>
    /// The tabs are made in this order and Describe lists its pictures in the same one, so a change
    /// here must be made there too. Both vinyls share a kind and are told apart by the number.
    /// </summary>
    private static readonly (TunningType Kind, int Vinyl, string Text)[] Layers =
        [(TunningType.paint, 0, "screenPaint"), (TunningType.tex, 0, "tuning_tex"), (TunningType.vnl, 0, "tuningVinyl1"), (TunningType.vnl, 1, "tuningVinyl2")];

    private ToggleGroup tabs = null!;

    public static PaintLayers Make()
    {
        var row = Row(8, name: "Layers");
        var made = row.Object.Add<PaintLayers>();
        row.Pin(Place.TopLeft).Holds(made.tabs = Row(8).OneOf(ChangeLayer)
            .Holds([.. Layers.Select(static layer => Choice(" ", name: layer.Text).Height(Height))]));
        return made;
    }

    /// <summary>
    /// The captions depend on the choice made and on the language, so either change writes them
    /// anew.
    /// </summary>
    protected override void OnWake()
    {
        UiController.instance?.ChoiceChanged.RefreshWhileShown(this, Describe);
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, Describe);
    }

    public void Show()
    {
        if (UiController.instance is not { } screens) return;
        // The vinyl number counts only for vinyls: vnl with layer 1 gives index 3, while paint
        // gives 0 whatever the number. A kind that is not listed gives -1, which matches no tab.
        tabs.SetSilently(Array.FindIndex(Layers,
            layer => layer.Kind == screens.CurrentTuning && (layer.Kind != TunningType.vnl || layer.Vinyl == screens.currentVinilLayer)));
    }

    private void Describe()
    {
        if (UiController.currentCar is not { } car) return;
        var (texts, look) = (LocalizationService.Instance, CarLook.Own(car.CarID));
        // The first entry is a blank for the paint, which has no picture and is named by its
        // configuration.
        string[] pictures = ["", look.Texture.Picture, look.FirstVinyl.Picture, look.SecondVinyl.Picture];
        foreach (var (place, (kind, _, name)) in Layers.Index())
        {
            // A picture that leads to no known part is captioned as nothing.
            var content = kind == TunningType.paint ? texts.GetTextByKey(CarPaintManager.Instance.GetConfig(look.Paint.Kind)!.localizationKey)
                : TuningIds.ItemOf(pictures[place]) is { } item && ShopParts.Find(item) is { } part ? part.Name
                : texts.GetTextByKey("tuningNothing");
            tabs.Transform.Children[place].Object.FirstInChildren<Label>(hidden: true)!.Text = $"{texts.GetTextByKey(name)}\n<size={Theme.Small}>{content}</size>";
        }
    }

    private static void ChangeLayer(int index)
    {
        // A negative index means that no tab is chosen.
        if (index < 0 || UiController.instance is not { } screens) return;
        screens.SetVinilLayer(Layers[index].Vinyl);
        screens.ShowTuningGroups(Layers[index].Kind, replacesLayer: true);
    }
}
