using System.Globalization;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>One dial for the engine; nitro and heat climb its sides.</summary>
public sealed class VessariFolga : Cluster
{
    /// <summary>The share at each end of the side bars that the frame would cover.</summary>
    private const float sidebarFillOffset = 0.03f;

    private const float sidebarArrowStartAngle = 52, sidebarArrowEndAngle = -52;

    public VessariFolga() => RefreshPeriod = 60;

    protected override void Refresh() => Write(Clock, DateTime.Now.ToString("HH:mm\ndd.MM.yyyy", CultureInfo.InvariantCulture));

    protected override Component[] Design()
    {
        var (white, coral, yellow) = (Color.Hex("#FFF4EE"), Color.Hex("#FF5F4A"), Color.Hex("#FFD23E"));
        var tach = Arc(398, 20, -135, 360, coral);
        var needle = Needle(out var hand, 176, yellow, rest: -135, thickness: 10, hub: 190);
        RpmGauges = [new Gauge(10000) { Bar = tach, Fill = (0, 0.75f), Needle = hand, Angle = (0, -270) }];
        var (nitro, heat) = (Arc(560, 20, -128, 76, yellow, -30), Arc(560, 20, 128, -76, coral, 30));
        // They turn round the middle of the dial, and begin only beyond its edge.
        var (left, right) = (Needle(out var nos, 262, white, -30, rest: -90, thickness: 6, tail: -226, hub: 1),
            Needle(out var hot, 262, white, 30, rest: 90, thickness: 6, tail: -226, hub: 1));
        NosGauges = [Side(nitro, nos, -1)];
        TemperatureGauges = [Side(heat, hot, 1)];
        return
        [
            Screen(Color.Hex("#140B0B"), 70, Color.Hex("#210F0E")),
            tach, Ticks(350, -135, 270, white, static scale => (scale.Long, scale.Short, scale.RedFrom) = (10, 2, 0.84f)),
            Numerals(274, -135, 270, white, 32, ["0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"]), needle,
            Speed = Number(94, 0, 14, white), SpeedUnits = Word("", 22, 0, -42, coral), Gear = Number(64, 0, -124, yellow, "N"),
            nitro, left, Word("NITRO", 22, -330, -150, yellow), heat, right, Word("HEAT", 22, 330, -150, coral),
            DriveMode = Word("", 36, -395, 40, white), Distance = Number(46, -395, -24, white), DistanceUnits = Word("", 22, -395, -66),
            Clock = Word("", 27, 396, 4, white),
        ];

        static Gauge Side(GaugeBar bar, Transform needle, int side) => new()
        {
            Bar = bar,
            Fill = (sidebarFillOffset, 1 - sidebarFillOffset),
            Needle = needle,
            // The bars are bent over 76 degrees, which is 0.73 of the way between the two angles.
            Angle = (side * -sidebarArrowStartAngle * 0.73f, side * -sidebarArrowEndAngle * 0.73f),
        };
    }
}
