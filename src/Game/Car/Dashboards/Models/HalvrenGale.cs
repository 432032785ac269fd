/*
 * Design puts an upright bar on each side of the speed, ties each to a gauge and returns them with
 * their figures. The class adds no setter of its own.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Two columns of light frame the speed.</summary>
public sealed class HalvrenGale : Cluster
{
    protected override Component[] Design()
    {
        var (white, red, blue) = (Color.Hex("#F5F7FA"), Color.Hex("#FF3B3B"), Color.Hex("#5BC8FF"));
        // Both columns have the same size and steps, 330 from the middle, so change them as a
        // pair. Only heat gets a second colour.
        var (nitro, heat) = (Bar(66, 270, blue, -330, 30, steps: 18, isUpright: true), Bar(66, 270, Color.Hex("#FFC24A"), 330, 30, red, 18, isUpright: true));
        (NosGauges, TemperatureGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }]);
        return
        [
            Screen(Color.Hex("#101215"), 30, Color.Hex("#1A1D22")),
            nitro, Nos = Number(54, -330, -142, blue), Word("NITRO", 24, -430, 30), heat, Temperature = Number(54, 330, -142, red), Word("HEAT", 24, 425, 30),
            Speed = Number(210, 0, 44, white), SpeedUnits = Word("", 32, 0, -64, red), Gear = Number(84, 0, -124, white, "N"),
        ];
    }
}
