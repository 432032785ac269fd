/*
 * Design sets out speed, gear lever, clock and two lamps. The setters for oil and tyres only
 * recolour their lamps and skip the base class, so this face shows no level for either.
 */
using Orvo.Engine.Ui;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The estate is calm: speed, gear and time, and a lamp only where something is wrong.</summary>
public sealed class HalvrenSkerry : Cluster
{
    /// <summary>
    /// The limit itself counts as critical: 0.1 lights the lamp, 0.11 does not.
    /// </summary>
    private const float _criticalOil = 0.1f, _criticalTires = 0.1f;

    private static readonly Color Off = Color.White.WithAlpha(0.14f), White = Color.Hex("#F4F7FB"), Blue = Color.Hex("#7FB8FF");

    /// <summary>
    /// Made in Design with the colour Off, so both stay dim until their setters report a low value.
    /// </summary>
    private Label oilLamp = null!, tireLamp = null!;

    public override void SetOilLevel(float percentage) => oilLamp.Color = percentage <= _criticalOil ? Theme.Bad : Off;
    public override void SetTiresCondition(float percentage) => tireLamp.Color = percentage <= _criticalTires ? Theme.Bad : Off;

    protected override void ShowUnits() => Write(SpeedUnits, GetSpeedUnits().ToLowerInvariant());

    protected override Component[] Design() =>
    [
        Screen(Color.Hex("#0D131C"), 46, Color.Hex("#131D2B")),
        Ticks(370, -135, 270, White.WithAlpha(0.35f), static scale => (scale.Long, scale.Short, scale.Length) = (12, 2, 16)),
        Speed = Number(170, 0, 14, White), SpeedUnits = Word("", 30, 0, -72, Blue),
        Lever = GearSelector.Make(-348, -16, Blue, Off), Word("GEAR", 24, -348, 48, White.WithAlpha(0.5f)),
        Clock = Number(84, 345, 40, White, "--:--"),
        oilLamp = Lamp(Icon.Fuel, 300, -62, Off, 52), tireLamp = Lamp(Icon.Warning, 390, -62, Off, 52),
    ];
}
