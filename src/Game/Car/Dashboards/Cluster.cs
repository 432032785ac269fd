using System.Globalization;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Dashboards;

/// <summary>A cluster of instruments: texts, bars and needles. Each model sets only those that it shows.</summary>
public abstract partial class Cluster : CustomDashboard
{
    private Routine? refreshing;
    private float lastSpeed;

    /// <summary>Seconds between two readings of clock, battery and the like, while the player looks at the cluster.</summary>
    protected float RefreshPeriod { get; init; } = 1;

    // Values that are written out.
    public Label? Speed { get; protected set; }
    protected Label? SpeedUnits { get; set; }
    protected Label? Rpm { get; set; }
    protected Label? Gear { get; set; }
    protected GearSelector? Lever { get; set; }
    protected Label? Nos { get; set; }
    protected Label? Temperature { get; set; }
    protected Label? Oil { get; set; }
    protected Label? Tires { get; set; }
    protected Label? DriveMode { get; set; }
    /// <summary>How long the car has been in the air in this match, all jumps together.</summary>
    protected Label? Flight { get; set; }
    protected Label? Clock { get; set; }

    /// <summary>The distance that the car has driven in this match, and not in its life, in the player's unit.</summary>
    protected Label? Distance { get; set; }
    protected Label? DistanceUnits { get; set; }

    /// <summary>The same distance in kilometres, whatever the player's unit.</summary>
    protected Label? Kilometres { get; set; }

    protected Gauge[] SpeedGauges { get; set; } = [];
    protected Gauge[] RpmGauges { get; set; } = [];
    protected Gauge[] NosGauges { get; set; } = [];
    protected Gauge[] TemperatureGauges { get; set; } = [];
    protected Gauge[] OilGauges { get; set; } = [];
    protected Gauge[] TireGauges { get; set; } = [];

    public override void SetSpeed(float value)
    {
        lastSpeed = value;
        Write(Speed, FormatSpeedOrDistance(value));
        Show(SpeedGauges, value);
    }

    public override void SetRPM(float value)
    {
        if (Rpm is not null) Rpm.Text = FormatInt(value);
        Show(RpmGauges, value);
    }

    public override void SetNos(float percentage) => Show(Nos, NosGauges, percentage);
    public override void SetTemperature(float percentage) => Show(Temperature, TemperatureGauges, percentage);
    public override void SetOilLevel(float percentage) => Show(Oil, OilGauges, percentage);
    public override void SetTiresCondition(float percentage) => Show(Tires, TireGauges, percentage);
    public override void SetDriveMode(bool isDrift) => Write(DriveMode, GetDriveModeLabelText(isDrift));

    public override void SetGear(string gearName)
    {
        Write(Gear, gearName);
        Lever?.Show(gearName, lastSpeed);
    }

    public override void SetTotalKm(float totalKm)
    {
        if (Distance is not null) Distance.Text = FormatSpeedOrDistance(totalKm);
        if (Kilometres is not null) Kilometres.Text = FormatInt(totalKm);
    }

    public override void SetTotalFlyTime(float totalFlyTime)
    {
        if (Flight is not null) Flight.Text = CachedTime[(int)totalFlyTime];
    }

    public override void CameraChangeCallback(Tarvo_Camera.CameraMode cameraMode)
    {
        base.CameraChangeCallback(cameraMode);
        ShowUnits();
        refreshing?.Stop();
        refreshing = cameraMode == Tarvo_Camera.CameraMode.FPS && Running ? StartRoutine(KeepFresh()) : null;
    }

    /// <summary>Writes what changes slowly.</summary>
    protected virtual void Refresh() => Write(Clock, DateTime.Now.ToString("HH:mm", CultureInfo.InvariantCulture));

    /// <summary>The player may change his units while he drives.</summary>
    protected virtual void ShowUnits()
    {
        Write(SpeedUnits, GetSpeedUnits());
        Write(DistanceUnits, GetDistanceUnits());
    }

    protected static void Write(Label? label, string text)
    {
        if (label is not null) label.Text = text;
    }

    private static void Show(Label? label, Gauge[] gauges, float share)
    {
        if (label is not null) label.Text = FormatPercent(share);
        Show(gauges, share);
    }

    private static void Show(Gauge[] gauges, float value)
    {
        foreach (var gauge in gauges) gauge.Show(value);
    }

    private IEnumerator KeepFresh()
    {
        while (true)
        {
            Refresh();
            ShowUnits();
            yield return Wait.Seconds(RefreshPeriod);
        }
    }
}
