using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Dashboards;

/// <summary>A cluster of a model's own design. Nobody sees it from outside, so it is shown only to those who sit in the car.</summary>
public abstract class CustomDashboard : Dashboard
{
    private const string DriveModeRace = "RACE", DriveModeDrift = "DRIFT";

    public SceneObject visuals = null!;
    /// <summary>Nothing in the game clears it.</summary>
    public bool showOnlyInFPS = true;

    public static string GetDriveModeLabelText(bool isDrift) => isDrift ? DriveModeDrift : DriveModeRace;

    public override void CameraChangeCallback(Tarvo_Camera.CameraMode cameraMode)
    {
        if (showOnlyInFPS) visuals.Active = cameraMode == Tarvo_Camera.CameraMode.FPS;
    }

    protected override void OnInit() => CameraChangeCallback(Tarvo_Camera.CameraMode.TPS);
}
