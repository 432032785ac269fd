using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Nitro and heat have a needle each, left and right of the speed.</summary>
public sealed class VessariOmbra : Cluster
{
    /// <summary>How a needle is turned at a share from 0 to 1. Nothing in the game asks for it.</summary>
    public static Vector3 GetArrowLocalRotation(Vector3 currentLocalRotation, float percentage) =>
        new(-currentLocalRotation.X, -currentLocalRotation.Y, -(30 + 300 * Math.Clamp(percentage, 0, 1)));

    protected override Component[] Design()
    {
        var (white, yellow, red) = (Color.Hex("#FBF6EC"), Color.Hex("#FFDA3A"), Color.Hex("#E8322E"));
        var (left, right) = (Needle(out var nos, 104, red, -340, 10, 180), Needle(out var heat, 104, red, 340, 10, 180));
        (NosGauges, TemperatureGauges) = ([new Gauge { Needle = nos, Angle = (-30, -330) }], [new Gauge { Needle = heat, Angle = (-30, -330) }]);
        var oil = Bar(240, 12, yellow, 0, -146);
        OilGauges = [new Gauge { Bar = oil }];
        return
        [
            Screen(Color.Hex("#170D0C"), 90, Color.Hex("#0D0808")),
            .. Dial(-340, "NITRO"), left, .. Dial(340, "HEAT"), right,
            Speed = Number(200, 0, 50, white), SpeedUnits = Word("", 30, 0, -52, yellow), Gear = Number(74, 0, -102, yellow, "N"), oil,
            DriveMode = Word("", 30, 0, 160, white), Kilometres = Number(36, 340, -156, white),
        ];

        Component[] Dial(float x, string name) =>
        [
            Screen(yellow, 140, width: 280, height: 280, x: x, y: 10), Screen(Color.Hex("#171311"), 130, width: 260, height: 260, x: x, y: 10),
            Ticks(244, -150, 300, white, static scale => (scale.Long, scale.Short) = (4, 3), x, 10), Word(name, 22, x, -60, white),
        ];
    }
}
