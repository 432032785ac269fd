/*
 * Design builds a ring of revolutions with the speed inside and a slanted bar on each side, then
 * hands gauges and labels to the fields of Cluster.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>A ring of fire, and the speed in its middle.</summary>
public sealed class VessariCometa : Cluster
{
    protected override Component[] Design()
    {
        var (white, green) = (Color.Hex("#F7FFE8"), Color.Hex("#B6FF3C"));
        var tach = Arc(392, 34, -135, 360, green, 0, 0, Color.Hex("#FF7A1A"), 48);
        var needle = Needle(out var hand, 150, white, rest: -135, hub: 210);
        // The ring is a full circle, the scale 270 degrees of it, so 9000 fills 0.75. At 4500 the
        // fill is 0.375 and the needle, turned by 135 from its rest at -135, points straight up.
        RpmGauges = [new Gauge(9000) { Bar = tach, Fill = (0, 0.75f), Needle = hand, Angle = (0, -270) }];
        // The opposite signs of lean make the bars mirror each other.
        var (nitro, heat) = (Bar(210, 40, green, -345, 0, steps: 12, lean: 0.5f), Bar(210, 40, Color.Hex("#FF7A1A"), 345, 0, steps: 12, lean: -0.5f));
        (NosGauges, TemperatureGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }]);
        return
        [
            Screen(Color.Hex("#0B0E08"), 12, Color.Hex("#10160A")),
            tach, needle, Speed = Number(100, 0, 14, white), SpeedUnits = Word("", 22, 0, -44, green), Gear = Number(62, 0, -136, green, "N"),
            nitro, Word("NITRO", 26, -345, -50, green), heat, Word("HEAT", 26, 345, -50, Color.Hex("#FF7A1A")),
        ];
    }
}
