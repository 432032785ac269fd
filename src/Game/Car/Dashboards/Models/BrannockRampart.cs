using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>A counter between the two dials of the muscle car: the speed in figures, and below it the distance driven.</summary>
public sealed class BrannockRampart : Cluster
{
    protected override Component[] Design() =>
    [
        Screen(Color.Hex("#0C0A08"), 10, width: 168, height: 128, y: -74),
        Speed = Number(70, 0, -42, Color.Hex("#F2E3C2")), SpeedUnits = Word("", 18, 0, -84, Color.Hex("#F2E3C2")),
        Distance = Number(30, -18, -114, Color.Hex("#FF7A2A")), DistanceUnits = Word("", 18, 58, -115, Color.Hex("#FF7A2A")),
    ];
}
