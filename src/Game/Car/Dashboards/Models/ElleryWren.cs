/*
 * Design lays out a dial of revolutions between two arcs, nitro on the left and heat on the right,
 * and hands gauges and labels to the fields of Cluster. No setter is overridden, so the base class
 * moves them.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The roadster puts its revolutions in the middle and the time of day beside them.</summary>
public sealed class ElleryWren : Cluster
{
    public ElleryWren() => RefreshPeriod = 60;

    protected override Component[] Design()
    {
        var (cream, green) = (Color.Hex("#F3EBD3"), Color.Hex("#7FD08A"));
        // The light reaches beyond both ends of the scale, by an eighth of it.
        var (tach, nitro, heat) = (Arc(400, 14, -168.75f, 337.5f, green), Arc(232, 16, -130, 260, Color.Hex("#E9C75A"), -350),
            Arc(232, 16, -130, 260, Color.Hex("#E86A45"), 350));
        var needle = Needle(out var hand, 168, Color.Hex("#E86A45"), rest: -90, hub: 150);
        // The arc spans 337.5 degrees against the scale's 270, so 33.75 degrees, a tenth of the
        // arc, lie before zero and as many after 7000. The needle rests at -90: turning it by 45
        // brings it to -135, where the numerals begin, and by -225 to 135, where they end. At 3500
        // the fill is 0.5 and the needle points straight up.
        RpmGauges = [new Gauge(7000) { Bar = tach, Fill = (0.1f, 0.9f), Needle = hand, Angle = (45, -225) }];
        NosGauges = [new Gauge { Bar = nitro }];
        TemperatureGauges = [new Gauge { Bar = heat }];
        return
        [
            Screen(Color.Hex("#0F1A14"), 60, Color.Hex("#142318")),
            tach, Ticks(358, -135, 270, cream, static scale => (scale.Long, scale.Short, scale.RedFrom) = (7, 4, 0.86f)),
            Numerals(272, -135, 270, cream, 34, ["0", "1", "2", "3", "4", "5", "6", "7"]), needle,
            Speed = Number(76, 0, 10, cream), SpeedUnits = Word("", 20, 0, -40, green), Gear = Number(58, 0, -136, green, "N"),
            nitro, Clock = Number(52, -350, 6, cream, "--:--"), Word("NITRO", 24, -350, -82, cream.WithAlpha(0.6f)),
            heat, DriveMode = Word("", 34, 350, 6, cream), Word("HEAT", 24, 350, -82, cream.WithAlpha(0.6f)),
        ];
    }
}
