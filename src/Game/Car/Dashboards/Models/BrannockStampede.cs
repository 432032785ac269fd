/*
 * Shows the engine's figures through gauges and labels that Design creates and hands to the fields
 * of Cluster. What those fields don't cover is kept here: SetNos works out how long the nitro will
 * last, and Refresh reads the car's class and the battery. Both write to labels made in Design,
 * which must therefore run first.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Car.Looks;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>A pilot's board: every figure of the car round its engine.</summary>
public sealed class BrannockStampede : Cluster
{
    private Label battery = null!, carClass = null!, nitroTime = null!;
    private GaugeBar batteryFill = null!;

    /// <summary>
    /// Class and battery have no setter here that would report a change, so they are as fresh as
    /// the last Refresh.
    /// </summary>
    public BrannockStampede() => RefreshPeriod = 3;

    public override void SetNos(float percentage)
    {
        base.SetNos(percentage);
        // The label shows the stock divided by its consumption, not the percentage: 50 left at 10
        // gives 5. Without a car, or with a consumption of zero, nothing is divided and the label
        // keeps its last text.
        if (CarController is { NoSConsumption: > 0 } car) nitroTime.Text = FormatInt(car.NoS / car.NoSConsumption);
    }

    protected override void Refresh()
    {
        // A missing car, object, skin or class ends in an empty text.
        carClass.Text = CarController.Alive()?.Object.Get<CarSkin>()?.CarClass ?? "";
        battery.Text = App.BatteryState switch
        {
            BatteryState.Charging => "Charging",
            BatteryState.Discharging => "Discharging",
            BatteryState.Full => "Full",
            BatteryState.None => "Not Charging",
            _ => "Unknown",
        };
        // An unknown charge leaves the bar empty.
        batteryFill.Amount = App.Battery ?? 0;
    }

    protected override Component[] Design()
    {
        var (white, orange, grey) = (Color.Hex("#FFF7EE"), Color.Hex("#FF8A2A"), Color.Hex("#8D97A5"));
        var tach = Arc(380, 22, -135, 360, orange);
        var needle = Needle(out var hand, 166, white, rest: -135, hub: 186);
        // The arc goes round the whole circle but the scale takes only 270 degrees of it, hence a
        // full fill of 270 / 360 = 0.75. At 3500 the bar is filled to 0.375, which is 135 degrees,
        // and the needle has turned by the same 135.
        RpmGauges = [new Gauge(7000) { Bar = tach, Fill = (0, 0.75f), Needle = hand, Angle = (0, -270) }];
        var (nitro, heat, oil, tires) = (Bar(170, 14, orange, -350, 96), Bar(170, 14, orange, -350, 16), Bar(170, 14, orange, 350, 96),
            Bar(170, 14, orange, 350, 16));
        (NosGauges, TemperatureGauges, OilGauges, TireGauges) = ([new Gauge { Bar = nitro }], [new Gauge { Bar = heat }], [new Gauge { Bar = oil }],
            [new Gauge { Bar = tires }]);
        return
        [
            Screen(Color.Hex("#12100E"), 40, Color.Hex("#1F1913")),
            tach, Numerals(270, -135, 270, white, 32, ["0", "1", "2", "3", "4", "5", "6", "7"]), needle, Speed = Number(96, 0, 10, white),
            SpeedUnits = Word("", 22, 0, -46, orange), Gear = Number(60, 0, -126, orange, "N"),
            nitro, Word("NITRO s", 24, -390, 126, grey), nitroTime = Number(40, -290, 126, white), heat, Word("HEAT", 24, -400, 46, grey),
            Temperature = Number(40, -290, 46, white),
            oil, Word("OIL", 24, 290, 126, grey), Oil = Number(40, 400, 126, white), tires, Word("TYRES", 24, 302, 46, grey),
            Tires = Number(40, 400, 46, white),
            DriveMode = Word("", 34, -350, -50, white), Distance = Number(40, -380, -108, white), DistanceUnits = Word("", 22, -296, -112, grey),
            carClass = Number(60, 430, -60, orange, ""),
            Flight = Number(36, 340, -50, white), battery = Word("", 22, 320, -104, grey), batteryFill = Bar(120, 14, Color.Hex("#7BE08A"), 320, -132),
        ];
    }
}
