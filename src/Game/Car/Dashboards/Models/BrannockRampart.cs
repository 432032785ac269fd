using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>A counter between the two dials of the muscle car: the speed in figures, and below it the way it has come.</summary>
public sealed class BrannockRampart : Cluster
{
    protected override Component[] Design() =>
    [
        Screen(Color.Hex("#0C0A08"), 10, width: 168, height: 128, y: -74),
        Speed = Number(76, 0, -52, Color.Hex("#F2E3C2")),
        Distance = Number(30, 0, -114, Color.Hex("#FF7A2A")),
    ];
}
