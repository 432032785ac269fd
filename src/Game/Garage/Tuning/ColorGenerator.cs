using Orvo.Engine.Ui;
using Orvo.Game.Car.Looks;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>Where the player mixes a colour and picks the paint. The car shows it at once.</summary>
public sealed class ColorGenerator : Component
{
    private const float PickerHeight = 250;

    private ColorPicker picker = null!;
    private ColorCloner colorCloner = null!;
    private PaintTypeChanger types = null!;
    private Label saturationLock = null!;
    private IColored? edited;
    private Action changed = null!;

    /// <param name="changed">Called when the player has changed the colour or the paint.</param>
    public static ColorGenerator Make(CarPaintConfig.PaintingPlace place, Action changed)
    {
        var column = Column(14, name: "Color");
        var made = column.Object.Add<ColorGenerator>();
        made.changed = changed;
        column.Holds(
            made.types = PaintTypeChanger.Make(place, made.Paint),
            made.picker = ColorPicker(Color.White, made.Mix, "colorSlider").Height(PickerHeight),
            made.saturationLock = Text(size: Theme.Small, color: Theme.Muted, name: "intensityText"),
            made.colorCloner = ColorCloner.Make(Color.White));
        made.colorCloner.ColorChanged += made.Mix;
        return made;
    }

    /// <summary>Shows the colour of a choice, to be changed. Null hides the panel.</summary>
    public void Edit(IColored? choice)
    {
        edited = choice;
        Object.Active = choice is not null;
        if (choice is null) return;
        picker.SetSilently(choice.Color);
        colorCloner.SetColor(choice.Color);
        types.Show(choice.PaintType);
        // A typed colour could be paler than the player may have, so there is no field for it then.
        var isFree = choice.SaturationLock is null;
        (picker.HoldsSaturation, colorCloner.Object.Active) = (!isFree, isFree);
        (saturationLock.Text, saturationLock.Object.Active) = (choice.SaturationLock ?? "", !isFree);
    }

    private void Mix(Color color) => Change(color, null);

    private void Paint(int type) => Change(edited!.Color, type);

    private void Change(Color color, int? type)
    {
        if (edited is null) return;
        edited.Recolor(color, type);
        changed();
    }
}
