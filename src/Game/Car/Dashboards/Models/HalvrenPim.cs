using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Nitro glows round the big dial of the city car; the needles of <see cref="AnalogFaces"/>, behind this cluster, tell the rest.</summary>
public sealed class HalvrenPim : Cluster
{
    protected override Component[] Design()
    {
        var nitro = Arc(416, 15, -135, 270, Color.Hex("#FFC93A"));
        NosGauges = [new Gauge { Bar = nitro }];
        return [nitro];
    }
}
