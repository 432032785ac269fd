using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Green light behind smoked glass: what the old saloon's makers took for the future.</summary>
public sealed class LunevStepa : Cluster
{
    protected override Component[] Design()
    {
        var (green, dim) = (Color.Hex("#63F5B0"), Color.Hex("#2C7F5E"));
        var tach = Bar(820, 62, green, 0, 128, Color.Hex("#FFB03A"), 36);
        RpmGauges = [new Gauge(7200) { Bar = tach }];
        return
        [
            Screen(Color.Hex("#081410"), 16, Color.Hex("#0C1F18")),
            tach, .. Scale(dim),
            Speed = Number(230, -40, -72, green), SpeedUnits = Word("", 44, 250, -128, dim),
        ];
    }

    private static IEnumerable<Component> Scale(Color color)
    {
        for (var i = 0; i <= 7; i++) yield return Word($"{i}", 30, -410 + 820 * i / 7.2f, 72, color);
    }
}
