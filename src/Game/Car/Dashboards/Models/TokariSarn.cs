/*
 * Design sets the speed between two slanted bars, nitro and heat, and returns them with the
 * labels. Gauges and figures go to the fields of Cluster, and no setter is overridden here.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The modern coupe: everything leans forward.</summary>
public sealed class TokariSarn : Cluster
{
    protected override Component[] Design()
    {
        var (ice, blue, hot) = (Color.Hex("#E9F4FF"), Color.Hex("#2F9BFF"), Color.Hex("#FF4B5C"));
        // Both bars lean by the same 0.4 with the same sign, so they slant the same way; opposite
        // signs would mirror them.
        var (nitro, heat) = (Bar(230, 120, blue, -335, 30, Color.Hex("#7FE3FF"), 14, lean: 0.4f),
            Bar(230, 120, Color.Hex("#FFB03A"), 335, 30, hot, 14, lean: 0.4f));
        (NosGauges, TemperatureGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }]);
        return
        [
            Screen(Color.Hex("#0A0F17"), 26, Color.Hex("#0E1B2C")),
            nitro, Word("NITRO", 28, -370, -62, blue), heat, Word("HEAT", 28, 322, -62, hot),
            Speed = Number(220, 0, 26, ice), SpeedUnits = Word("", 32, -20, -92, blue),
            Gear = Number(84, 130, -104, blue, "N"), DriveMode = Word("", 34, -345, -140, ice), Kilometres = Number(48, 320, -140, ice),
            Word("KM", 26, 424, -144),
        ];
    }
}
