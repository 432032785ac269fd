using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>A bar for how much of a thing is left, or for how much damage weakens it. It is red when that is bad.</summary>
public sealed class DamageSlider : Component
{
    private const float WorstDamage = 20, Whole = 100, Low = 30;

    // For the sign and the number.
    private static readonly Color red = Theme.Bad, white = Theme.Text;
    // For the bar. While all is well it is green, in spite of the name.
    private static readonly Color redSlider = Theme.Bad, whiteSlider = Theme.Good;

    private Label icon = null!, damageProcent = null!;
    private Progress slider = null!;

    /// <param name="text">The key of the thing's name.</param>
    public static DamageSlider Make(string text, string sign)
    {
        var row = Row(18, name: text);
        var made = row.Object.Add<DamageSlider>();
        row.Holds(
            made.icon = Sign(sign, Theme.Caption),
            Column(4).Grow().Holds(
                Row().Holds(Text(size: Theme.Small).Says(text).Grow(), made.damageProcent = Title(size: Theme.Normal, name: "damageProcent")),
                made.slider = Progress(1, height: 18).AtLeast(120)));
        return made;
    }

    /// <param name="value">Per cent: how much damage takes away, 20 at most, or how much is left.</param>
    /// <param name="damage">Which of the two it is. So far the game shows only what is left.</param>
    public void SetValue(float value, bool damage)
    {
        var isBad = damage ? (int)value != 0 : value <= Low;
        slider.RunTo(damage ? (WorstDamage - value) / WorstDamage : value / Whole);
        slider.Color = isBad ? redSlider : whiteSlider;
        // Damage lowers the car's stat A, its acceleration.
        damageProcent.Text = !damage ? value.ToString(LocalizationService.Instance.Culture) + "%" : isBad ? $"A - {(int)value}%" : "";
        icon.Color = damageProcent.Color = isBad ? red : white;
        icon.Object.Active = !damage || isBad;
    }
}
