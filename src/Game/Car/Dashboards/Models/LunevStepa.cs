/*
 * Design lays a wide bar of revolutions over the speed and has Thousands write the figures beneath
 * it. Both work from the same two constants, which keeps figures and bar in step.
 */
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Green light behind smoked glass: what the old saloon's makers took for the future.</summary>
public sealed class LunevStepa : Cluster
{
    private const float TachWidth = 820, HighestRpm = 7200;

    protected override Component[] Design()
    {
        var (green, dim) = (Color.Hex("#63F5B0"), Color.Hex("#2C7F5E"));
        var tach = Bar(TachWidth, 62, green, 0, 128, Color.Hex("#FFB03A"), 36);
        RpmGauges = [new Gauge(HighestRpm) { Bar = tach }];
        return
        [
            Screen(Color.Hex("#081410"), 16, Color.Hex("#0C1F18")),
            tach, .. Thousands(dim),
            Speed = Number(230, -40, -72, green), SpeedUnits = Word("", 44, 250, -128, dim),
        ];
    }

    private static IEnumerable<Component> Thousands(Color color)
    {
        // The float constant keeps this from being a whole-number division. 0 lands at -410, the
        // bar's left end, and 7 at about 387, short of the right end at 410. The 7 has to follow
        // HighestRpm by hand.
        for (var i = 0; i <= 7; i++) yield return Word($"{i}", 30, TachWidth * (i * 1000 / HighestRpm - 0.5f), 72, color);
    }
}
