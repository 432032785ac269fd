using Orvo.Engine.Ui;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>Beside the present speed it shows the highest one so far.</summary>
public sealed class VessariSerale : Cluster
{
    private float highest;

    public Label TopSpeed { get; private set; } = null!;

    public override void SetSpeed(float value)
    {
        base.SetSpeed(value);
        if (value <= highest) return;
        highest = value;
        TopSpeed.Text = Speed!.Text;
    }

    protected override Component[] Design()
    {
        var (white, rose) = (Color.Hex("#FFF2F0"), Color.Hex("#FF5C7A"));
        var needle = Needle(out var hand, 170, rose, 0, 0, -20, hub: 60);
        RpmGauges = [new Gauge(10000) { Needle = hand, Angle = (110, -110) }];
        var (nitro, heat) = (Arc(200, 14, -120, 240, Color.Hex("#6FD3FF"), -360, 20), Arc(200, 14, -120, 240, rose, 360, 20));
        (NosGauges, TemperatureGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }]);
        return
        [
            Screen(Color.Hex("#180A10"), 50, Color.Hex("#0F0710")),
            Ticks(380, -130, 220, white, static scale => (scale.Long, scale.Short, scale.RedFrom) = (10, 2, 0.85f)),
            Numerals(300, -130, 220, white, 30, ["0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"]), needle,
            Speed = Number(90, 70, -114, white), SpeedUnits = Word("", 22, 70, -170), Gear = Number(66, -60, -126, rose, "N"),
            nitro, Word("NITRO", 22, -360, 20), heat, Word("HEAT", 22, 360, 20),
            Word("MAX", 22, -400, -110, rose), TopSpeed = Number(48, -310, -110, white), DriveMode = Word("", 28, -350, -160, white),
            Distance = Number(40, 350, -110, white), DistanceUnits = Word("", 22, 430, -112), Flight = Number(34, 360, -158, white),
        ];
    }
}
