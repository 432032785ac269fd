/*
 * Design makes the curve, the labels and two side bars. SetRPM drives the curve through its
 * material rather than through a gauge, and ShowUnits swaps the colours of the two unit labels
 * instead of writing a text. Both need what Design stores in the fields.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The coupe of the eighties: revolutions climb a curve of lights.</summary>
public sealed class TokariAkumo : Cluster
{
    private static readonly Color Amber = Color.Hex("#FFB23E"), Off = Color.Hex("#5A3A12");

    private Material curve = null!;
    // Both units are written on the face; the one that counts is lit.
    private Label metricUnit = null!, imperialUnit = null!;

    /// <summary>
    /// 4500 fills half of the curve, and from 9000 on it stays full. The base class isn't called.
    /// </summary>
    public override void SetRPM(float value) => curve.Set("_FillAmount", Math.Clamp(value / 9000, 0, 1));

    protected override void ShowUnits() => (metricUnit.Color, imperialUnit.Color) = GameRun.ImperialUnits ? (Off, Amber) : (Amber, Off);

    protected override Component[] Design()
    {
        // The curve is made on Face and reached through its material, so it isn't in the list
        // returned below.
        curve = Light(Face, "Cabin/SweptBar", new Vector2(900, 180), new Vector2(0, 92)).Set("_Color", Color.Hex("#FF5A2E"));
        var (heat, nitro) = (Bar(190, 34, Color.Hex("#FF5A2E"), -370, -108, steps: 10), Bar(190, 34, Color.Hex("#42D9FF"), 370, -108, steps: 10));
        TemperatureGauges = [new Gauge { Bar = heat }];
        NosGauges = [new Gauge { Bar = nitro }];
        return
        [
            Screen(Color.Hex("#120B08"), 14, Color.Hex("#1D100A")),
            Speed = Number(200, 0, -96, Amber),
            metricUnit = Word("km/h", 30, 214, -52, Amber), imperialUnit = Word("mph", 30, 214, -90, Off),
            Gear = Number(72, -190, -96, Color.Hex("#FF5A2E"), "N"),
            heat, Word("TEMP", 26, -370, -154, Amber), nitro, Word("NITRO", 26, 370, -154, Amber),
        ];
    }
}
