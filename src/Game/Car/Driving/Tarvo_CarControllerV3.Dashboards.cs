using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;

namespace Orvo.Game.Car.Driving;

// What the instruments in the cabin are told.
public sealed partial class Tarvo_CarControllerV3
{
    private Dashboard[]? dashboards;
    private IDriftCalculator? driftCalculator;
    /// <summary>The player looks out of this car, and so at its instruments.</summary>
    private bool areRead;

    /// <summary>The dashboards that came with the car's body; without those, all that hang on the car.</summary>
    public Dashboard[] Dashboards
    {
        get => dashboards is null || Array.Exists(dashboards, static dashboard => dashboard.IsDestroyed)
            ? dashboards = [.. Object.GetInChildren<Dashboard>(hidden: true)]
            : dashboards;
        set => dashboards = value;
    }

    /// <summary>The dashboard whose steering wheel the driver holds.</summary>
    public DashboardAnalog? AnalogDashboard => Dashboards.OfType<DashboardAnalog>().FirstOrDefault();

    public void InitDashboards(bool isLocalPlayer)
    {
        areRead = false;
        foreach (var dashboard in Dashboards) dashboard.Init(this, isLocalPlayer);
    }

    // Steering wheels turn in every car; figures change only in the car that the player looks out of.
    private void FeedDashboards()
    {
        var all = Dashboards;
        if (all.Length == 0) return;
        var (wereRead, view) = (areRead, Tarvo_Camera.Inside == this ? Tarvo_Camera.CameraMode.FPS : Tarvo_Camera.CameraMode.TPS);
        areRead = view == Tarvo_Camera.CameraMode.FPS;
        foreach (var dashboard in all)
        {
            if (areRead != wereRead) dashboard.CameraChangeCallback(view);
            dashboard.SetSteeringWheelRotation(FrontLeftWheelCollider.WheelCollider.SteerAngle);
            if (areRead) Tell(dashboard);
        }
    }

    private void Tell(Dashboard dashboard)
    {
        dashboard.SetNos(NosCapacity > 0 ? Math.Clamp(NoS / NosCapacity, 0, 1) : 0);
        dashboard.SetRPM(FakeRPM);
        dashboard.SetSpeed(Speed);
        dashboard.SetTemperature(Math.Clamp(Tacom.Overheat / 100, 0, 1));
        dashboard.SetDriveMode(IsInDriftMode);
        dashboard.SetOilLevel(Tacom.oilLevel);
        dashboard.SetTotalKm(Tacom.TotalKm);
        dashboard.SetTotalFlyTime(Tacom.TotalFly);
        dashboard.SetTiresCondition(Tacom.tiresCondition);
        dashboard.SetLightEnabled(lowBeamHeadLightsOn);
        dashboard.SetIsDrifting(Neighbour(ref driftCalculator) is { IsDrifting: true });
        dashboard.SetGear(NGear || changingGear || gearDirection == 0 ? "N" : gearDirection < 0 ? "R" : Dashboard.CachedIntegers[currentGear + 1]);
    }
}
