using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;
using static Orvo.Engine.Ui.Kit;
using static Orvo.Game.Data.OrvoDatabase;
using PaintType = Orvo.Game.Data.OrvoDatabase.PaintType;

namespace Orvo.Game.People.Fitting;

public sealed partial class CharacterShopPanel
{
    private const float SheetWidth = 540, PickerHeight = 250, WhoLeft = 360;

    /// <summary>Whole looks, the places of the body in their order, and gestures.</summary>
    private static readonly string[] Sections =
        ["wearLooks", "wearHair", "wearFace", "wearGlasses", "wearBody", "wearHands", "wearLegs", "wearShoes", "wearMoves"];

    private readonly List<(MaterialType Material, PaintType Channel)> channels = [];

    private ToggleGroup bodies = null!, looks = null!, sections = null!, groups = null!, swatches = null!;
    private Flow items = null!;
    private Scroll shelf = null!;
    private ColorPicker picker = null!;
    private Label what = null!, price = null!;
    private Button apply = null!;

    private Component Layout() => Area(name: "Wardrobe").Fill().Holds(
        sections = Column(6, across: Align.Start, name: "Sections").Pin(Place.TopLeft).OneOf(ShowSection).Holds(
            [.. Sections.Select(static section => Choice(" ", name: section).Says(section))]),
        Row(24, name: "Who").Pin(Place.TopLeft, WhoLeft).Holds(
            bodies = Row(8, name: "Bodies").OneOf(static body => _ = Shop?.UpdateSkinType((SkinType)body)).Holds(
                Choice(" ", name: "Male").Says("bodyMale"), Choice(" ", name: "Female").Says("bodyFemale")),
            looks = Row(8, name: "Looks").OneOf(static look => _ = Shop?.UpdateSkinConfig(look)).Holds(
                [.. Enumerable.Range(1, OrvoDatabase.Instance.maxSamplesCount).Select(static number => Choice(number.ToString(), name: $"Look {number}"))])),
        Column(16, (28, 24), name: "Decision").OnPanel().Width(SheetWidth).Pin(Place.TopRight).Holds(
            what = Title(size: Theme.Caption, name: "What"),
            swatches = Row(8, name: "Swatches").OneOf(_ => ShowColor()),
            picker = ColorPicker(Color.White, Mix, "colorSlider").Height(PickerHeight),
            price = Title(size: Theme.Caption, name: "wearPrice"),
            apply = MainButton(" ", ApplyCustomization, "wearApply")),
        Column(14, name: "Shelf").Pin(Place.BottomLeft).With(static shelf => shelf.RectOf().AnchorMax = Place.BottomRight).Holds(
            groups = Row(8, name: "Groups").OneOf(ListItems),
            shelf = Scroll(items = Row(12, name: "Items"), horizontal: true, name: "Items").Height(ShelfTile.Height + 24)));

    /// <summary>A square for each colour of the tried thing, and below them what mixes the chosen one.</summary>
    private void ShowColors()
    {
        var now = current is SkinPartCustomizationBehavior part ? part.Channels() : [];
        if (!now.SequenceEqual(channels))
        {
            channels.Clear();
            channels.AddRange(now);
            foreach (var old in swatches.Transform.Children.ToArray()) old.Object.Destroy();
            foreach (var (material, channel) in now)
                swatches.Holds(ChoiceCard(name: $"{material} {channel}", padding: 8).Size(Theme.Touch, Theme.Touch)
                    .Holds(Shape(Color.White, 6, "swatch").Grow()));
            swatches.SetSilently(0);
        }
        swatches.Object.Active = channels.Count > 1;
        foreach (var (place, swatch) in swatches.Transform.Children.TakeLast(channels.Count).Index())
            swatch.Children[^1].Object.Get<Image>()!.Color = ColorAt(place).WithAlpha(1);
        ShowColor();
    }

    private void ShowColor()
    {
        picker.Object.Active = channels.Count > 0;
        if (channels.Count > 0) picker.SetSilently(ColorAt(Math.Max(0, swatches.Value)));
    }

    private Color ColorAt(int swatch) => ((SkinPartCustomizationBehavior)current).ColorOf(channels[swatch].Material, channels[swatch].Channel);

    private void Mix(Color color)
    {
        var (material, channel) = channels[Math.Max(0, swatches.Value)];
        if (current is SkinPartCustomizationBehavior part) Shop?.ChangePartColor(part.Place, channel, color, material);
    }
}
