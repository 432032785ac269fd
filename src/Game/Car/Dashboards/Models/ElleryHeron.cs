using Orvo.Engine.Ui;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Oil and heat have their dials left and right of the revolutions, and a marker moves along the bar of nitro.</summary>
public sealed class ElleryHeron : Cluster
{
    // Where the marker stands without nitro, and how far it goes from there.
    private const float MarkerFrom = 149.96f, MarkerWay = 98.84f;

    private Transform marker = null!;

    public override void SetNos(float percentage)
    {
        base.SetNos(percentage);
        marker.LocalPosition = new Vector3(MarkerFrom + MarkerWay * Math.Clamp(percentage, 0, 1), 0, 0);
    }

    protected override Component[] Design()
    {
        var (white, orange, teal) = (Color.Hex("#F4FBFA"), Color.Hex("#FF8B3D"), Color.Hex("#49D6C2"));
        // The needle's scale ends at 9000, three quarters of the way round. The bar goes round the whole circle, so its end stands for 12000.
        var tach = Arc(390, 18, -135, 360, orange);
        var (pointer, left, right) = (Needle(out var rpm, 168, white, rest: -135, hub: 190), Needle(out var oil, 92, white, -350, 30, -90, 7, hub: 34),
            Needle(out var heat, 92, white, 350, 30, 90, 7, hub: 34));
        RpmGauges = [new Gauge(12000) { Bar = tach }, new Gauge(9000) { Needle = rpm, Angle = (0, -270) }];
        var (oilBar, heatBar, nitro) = (Arc(230, 14, -78, 179, teal, -350, 30), Arc(230, 14, 76, -179, orange, 350, 30),
            Bar(MarkerWay, 14, teal, MarkerFrom + MarkerWay / 2, -166));
        OilGauges = [new Gauge { Bar = oilBar, Fill = (0, 0.86f), Needle = oil, Angle = (-12, -166) }];
        TemperatureGauges = [new Gauge { Bar = heatBar, Fill = (0, 0.86f), Needle = heat, Angle = (14, 168) }];
        NosGauges = [new Gauge { Bar = nitro }];
        var rider = Screen(white, 3, width: 8, height: 30);
        marker = rider.Transform;
        var rail = Kit.Area(2, 2, "rail").Size(2, 2).Pin(Place.Middle, 0, -166).Holds(rider);
        return
        [
            Screen(Color.Hex("#0A1211"), 60, Color.Hex("#0F1C1A")),
            tach, pointer, Speed = Number(100, 0, 16, white), SpeedUnits = Word("", 22, 0, -44, orange), Gear = Number(60, 0, -118, orange, "N"),
            oilBar, left, Oil = Number(44, -350, -50, white), heatBar, right, Temperature = Number(44, 350, -50, white), nitro, rail,
            DriveMode = Word("", 30, -350, -120, white), Flight = Number(34, -350, -164, white), Distance = Number(40, 350, -120, white),
        ];
    }
}
