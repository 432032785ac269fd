/*
 * Design makes the labels, lamps and arc that the other methods write to, so it must run before
 * them. The setters for oil, tyres and temperature pass their value to the base class and keep it
 * as a whole percentage. Refresh later compares those numbers and the battery with the limits and
 * switches the warning lamps, so a warning can lag behind its figure. The lamps for lights and
 * drifting change at once, in their setters.
 */
using System.Globalization;
using Orvo.Engine.Ui;
using static Orvo.Game.Car.Dashboards.Instruments;

namespace Orvo.Game.Car.Dashboards.Models;

/// <summary>The hypercar tells everything: the car, the driver and the machine that the game runs on.</summary>
public sealed class VessariNotturna : Cluster
{
    /// <summary>
    /// The limits themselves give no warning: oil at 10 and heat at 90 leave their lamps dark, 9
    /// and 91 light them.
    /// </summary>
    private const int LowPercent = 10, HotPercent = 90, LowBattery = 16;
    private const string NobodysName = "NOTTURNA";
    // The speed always has three digits: zeros stand dimly in front of a lower one. A digit is 0.474 times as wide as its size.
    private const float SpeedSize = 190, SpeedWidth = 3 * 0.474f * SpeedSize;

    private static readonly Color Violet = Color.Hex("#B48CFF"), Dim = Color.White.WithAlpha(0.16f);

    /// <summary>
    /// Empty on other systems, which leaves the label blank.
    /// </summary>
    private static string Platform => OperatingSystem.IsWindows() ? "WINDOWS" : OperatingSystem.IsMacOS() ? "MAC" : OperatingSystem.IsLinux() ? "LINUX" : "";

    private Label speedFirstZero = null!, speedSecondZero = null!, batteryStatusValue = null!;
    /// <summary>The driver's name.</summary>
    private Label deviceNameValue = null!;
    private Label batteryUnitsLabel = null!;
    private Label lowBatteryImage = null!, lowOilImage = null!, lowTiresImage = null!, overheatImage = null!, lightsEnabledImage = null!,
        isDriftingImage = null!;
    /// <summary>
    /// These starting values keep the three lamps dark if Refresh comes before the first report.
    /// </summary>
    private int _oilLevel = 100, _tiresCondition = 100, _temperature;

    public override void SetSpeed(float value)
    {
        base.SetSpeed(value);
        // Counts the digits that the base class has just written: 7 shows both zeros, 57 only the
        // first, 157 neither.
        speedFirstZero.Enabled = Speed!.Text.Length < 3;
        speedSecondZero.Enabled = Speed.Text.Length < 2;
    }

    public override void SetOilLevel(float percentage)
    {
        base.SetOilLevel(percentage);
        // The cast cuts off the fraction, so 0.099 becomes 9 and counts as low.
        _oilLevel = (int)(percentage * 100);
    }

    public override void SetTiresCondition(float percentage)
    {
        base.SetTiresCondition(percentage);
        _tiresCondition = (int)(percentage * 100);
    }

    public override void SetTemperature(float percentage)
    {
        base.SetTemperature(percentage);
        _temperature = (int)(percentage * 100);
    }

    public override void SetLightEnabled(bool headLightEnabled) => lightsEnabledImage.Enabled = headLightEnabled;
    public override void SetIsDrifting(bool isDrifting) => isDriftingImage.Enabled = isDrifting;

    protected override void OnInit()
    {
        base.OnInit();
        // A car that isn't an IRoomCar, or one without an owner or a name, gets the fixed name.
        deviceNameValue.Text = (CarController.LerpCar as IRoomCar)?.Owner?.Name ?? NobodysName;
    }

    protected override void Refresh()
    {
        base.Refresh();
        // Stays null when the charge is unknown. Then dashes replace the number, the percent sign
        // disappears and the battery lamp lights.
        var battery = (int?)(App.Battery * 100);
        batteryStatusValue.Text = battery?.ToString(CultureInfo.InvariantCulture) ?? "---";
        batteryUnitsLabel.Enabled = battery is not null;
        lowBatteryImage.Enabled = battery is null or < LowBattery;
        lowOilImage.Enabled = _oilLevel < LowPercent;
        lowTiresImage.Enabled = _tiresCondition < LowPercent;
        overheatImage.Enabled = _temperature > HotPercent;
    }

    protected override Component[] Design()
    {
        // Declared ahead of the list so that it can be assigned within it and still be used for
        // the gauge afterwards.
        GaugeBar tach;
        Component[] made =
        [
            Screen(Color.Hex("#0B0812"), 60, Color.Hex("#160F26")),
            tach = Arc(560, 22, -62, 124, Violet, 0, -130, Color.Hex("#FF4B7A"), 40),
            speedFirstZero = SpeedDigits(Align.Start, Dim),
            speedSecondZero = SpeedDigits(Align.Middle, Dim),
            Speed = SpeedDigits(Align.End),
            SpeedUnits = Word("", 30, 0, -84, Violet),
            Gear = Number(70, -150, -70, Violet, "N"),
            Rpm = Number(32, 150, -84, Theme.Muted),
            deviceNameValue = Word("", 24, -340, 164).With(static name => name.Plain = true),
            .. Row(-400, 110, "OIL", out var oil), .. Row(-400, 40, "NITRO", out var nos), .. Row(-400, -30, "HEAT", out var heat),
            .. Row(-400, -100, "TYRES", out var tires),
            .. Row(280, 110, "BATTERY", out batteryStatusValue), .. Row(280, 40, "TRIP", out var trip), .. Row(280, -30, "TIME", out var clock),
            batteryUnitsLabel = Word("%", 22, 452, 104),
            DistanceUnits = Word("", 20, 466, 34),
            Word(Platform, 20, 330, 160),
            lowBatteryImage = Lamp(Icon.Power, 352, -104, Theme.Bad), lowOilImage = Lamp(Icon.Fuel, 404, -104, Theme.Bad),
            lowTiresImage = Lamp(Icon.Warning, 456, -104, Theme.Bad), overheatImage = Lamp(Icon.Fire, 404, -156, Theme.Bad),
            lightsEnabledImage = Lamp(Icon.Bolt, 300, -156, Theme.Good), isDriftingImage = Lamp(Icon.Turn, 352, -156, Theme.Gold),
        ];
        (Oil, Nos, Temperature) = (oil, nos, heat);
        (Tires, Distance, Clock) = (tires, trip, clock);
        RpmGauges = [new Gauge(8000) { Bar = tach }];
        return made;
    }

    /// <summary>
    /// The three labels share place, size and width and differ in alignment: start is the place of
    /// the hundreds, middle that of the tens, and end holds the speed itself. The width of three
    /// digits, about 270, is what makes them line up.
    /// </summary>
    private static Label SpeedDigits(Align align, Color? color = null) =>
        Number(SpeedSize, 0, 8, color).Width(SpeedWidth).With(digits => digits.Align = align);

    /// <summary>
    /// Returns caption and figure for the list and also hands the figure out, so that the caller
    /// can keep it in a field.
    /// </summary>
    private static Component[] Row(float x, float y, string name, out Label value) =>
        [Word(name, 24, x, y), value = Number(44, x + 112, y, Color.White)];
}
