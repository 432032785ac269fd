/*
 * Design builds one round dial for the revolutions with four equal bars beside it, and hands the
 * gauges and labels to the fields of Cluster. The class has no setters of its own.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>One white dial, as clear as a watch.</summary>
public sealed class TokariHayate : Cluster
{
    protected override Component[] Design()
    {
        var (ink, red, white) = (Color.Hex("#14161A"), Color.Hex("#E2262E"), Color.Hex("#F4F6F8"));
        var needle = Needle(out var hand, 172, red, 0, 0, -150, 12, hub: 64);
        // The needle rests at -150 and turns by 300 degrees, the same span as the marks and
        // numerals. At 5000 it has turned by 150 and points straight up.
        RpmGauges = [new Gauge(10000) { Needle = hand, Angle = (0, -300) }];
        GaugeBar Side(float x, float y) => Bar(200, 18, white, x, y, steps: 10);
        // The order matters: the assignment below pairs these by name, nitro and heat on the left,
        // tyres and oil on the right.
        var (nitro, heat, tires, oil) = (Side(-365, 96), Side(-365, 6), Side(365, 96), Side(365, 6));
        (NosGauges, TemperatureGauges, TireGauges, OilGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }], [new Gauge { Bar = tires }],
            [new Gauge { Bar = oil }]);
        // The white plate is a circle because 196 is half its width and height.
        return
        [
            Screen(Color.Hex("#1B1E23"), 14, ink), Screen(white, 196, width: 392, height: 392),
            Ticks(370, -150, 300, ink, static scale => (scale.Long, scale.Short, scale.RedFrom) = (10, 5, 0.9f)),
            Numerals(284, -150, 300, ink, 38, ["0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"]),
            Speed = Number(60, 0, -90, ink), SpeedUnits = Word("", 20, 0, -128, ink), Gear = Number(96, 365, -100, red, "N"), needle,
            nitro, Word("NITRO", 24, -365, 126), heat, Word("HEAT", 24, -365, 36), tires, Word("TYRES", 24, 365, 126), oil, Word("OIL", 24, 365, 36),
            DriveMode = Word("", 40, -365, -100, white),
        ];
    }
}
