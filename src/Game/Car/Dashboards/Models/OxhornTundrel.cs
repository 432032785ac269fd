/*
 * Design draws a speed dial on the left, a dial of revolutions on the right and a small nitro
 * gauge between them, with bars for tyres and oil below. Each dial's marks, numerals and needle
 * are set separately, so they agree only while their angles and ranges do.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Large plain dials that one can read while everything shakes.</summary>
public sealed class OxhornTundrel : Cluster
{
    protected override Component[] Design()
    {
        var (sand, orange, ink) = (Color.Hex("#E8DDC0"), Color.Hex("#FF9A3D"), Color.Hex("#16150F"));
        // Dials begin at the lower left and go round by 250 degrees.
        const float Start = -125, Sweep = 250;
        // The third angle is where the needle rests, and the gauges below turn it from there.
        var (speedHand, rpmHand, nosHand) = (Needle(out var speed, 132, orange, -310, 0, -90, 12), Needle(out var rpm, 132, orange, 310, 0, -90, 12),
            Needle(out var nos, 74, sand, 0, 80, -64, 8, 10, 34));
        // From rest at -90, a turn of 35 leads to -125, which is Start, and one of -215 to 125,
        // which is Start + Sweep. 150 is half of the range, turns the needle by -90 and so points
        // straight up.
        SpeedGauges = [new Gauge(300) { Needle = speed, Angle = (35, -215) }];
        RpmGauges = [new Gauge(8000) { Needle = rpm, Angle = (35, -215) }];
        var (nitro, tires, oil) = (Arc(216, 14, -76, 152, orange, 0, 80), Bar(190, 18, sand, 0, -130, steps: 8), Bar(190, 18, sand, 0, -164, steps: 8));
        // The same sum for the small dial: from -64 the needle goes to -76 and to 76, the two ends
        // of the arc.
        NosGauges = [new Gauge { Bar = nitro, Needle = nos, Angle = (12, -140) }];
        (TireGauges, OilGauges) = ([new Gauge { Bar = tires }], [new Gauge { Bar = oil }]);
        // Long is one less than the number of numerals: 6 for the seven from 0 to 300, 8 for the
        // nine from 0 to 8. The red from 0.75 begins at 6000.
        return
        [
            Screen(Color.Hex("#23211A"), 12, ink),
            Ticks(350, Start, Sweep, sand, static scale => (scale.Long, scale.Short, scale.Length, scale.Thickness) = (6, 2, 28, 8), -310),
            Numerals(232, Start, Sweep, sand, 40, ["0", "50", "100", "150", "200", "250", "300"], -310), speedHand, Speed = Number(62, -310, -116, sand),
            SpeedUnits = Word("", 22, -310, -158, orange),
            Ticks(350, Start, Sweep, sand, static scale => (scale.Long, scale.Short, scale.Length, scale.Thickness, scale.RedFrom) = (8, 1, 28, 8, 0.75f), 310),
            Numerals(232, Start, Sweep, sand, 40, ["0", "1", "2", "3", "4", "5", "6", "7", "8"], 310), rpmHand, Clock = Number(52, 310, -124, sand, "--:--"),
            nitro, nosHand, Word("NITRO", 20, 0, 26, orange), Lever = GearSelector.Make(0, -74, orange, sand.WithAlpha(0.3f), 48),
            tires, Word("TYRES", 19, -134, -130, sand), oil, Word("OIL", 19, -120, -164, sand),
        ];
    }
}
