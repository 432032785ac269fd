namespace Orvo.Game.Car.Driving;

// Which shot is seen when: VirtualCamON shows the map, CAMERA_3 to CAMERA_1 go with the numbers of the countdown, then the driving camera's view returns.
public sealed partial class StartCam
{
    /// <summary>The driving camera's pitch in degrees. From the countdown's last shot it takes a second to get there.</summary>
    internal const float UsualPitch = 7;
    /// <summary>The driving camera's pitch while it still tilts down to the usual one.</summary>
    private float? TPSP;

    public void VirtualCamON()
    {
        if (Tarvo_Camera.Instance is { } driving) driving.TPSPitchAngle = 0;
        Show((dollyTrack_cam0, StartCam0), true);
    }

    public void CAMERA_3()
    {
        Show((dollyTrack_cam3_2, StCam3_2), true);
        Show((dollyTrack_cam0, StartCam0), false);
    }

    public void CAMERA_2()
    {
        Show((dollyTrack_cam2_2, StCam2_2), true);
        Show((dollyTrack_cam3_2, StCam3_2), false);
    }

    public void CAMERA_1()
    {
        Show((dollyTrack_cam1_2, StCam1_2), true);
        Show((dollyTrack_cam2_2, StCam2_2), false);
    }

    /// <summary>The driving camera takes over, and tilts down to its usual pitch.</summary>
    public void VirtualCamOFF()
    {
        foreach (var shot in new[] { (dollyTrack_cam0, StartCam0), (dollyTrack_cam1_2, StCam1_2), (dollyTrack_cam2_2, StCam2_2),
            (dollyTrack_cam3_2, StCam3_2) })
            Show(shot, false);
        FinishCam.Active = false;
        TPSP = 0;
    }

    /// <param name="isDrift">After a drift match the finish shows the wheels.</param>
    public void FinishCamOn(bool isDrift)
    {
        if (isDrift) Tarvo_Camera.Instance?.ChangeCamera(Tarvo_Camera.CameraMode.WHEEL);
        else FinishCam.Active = true;
    }

    protected override void OnLateFrame()
    {
        if (TPSP is not { } pitch || Tarvo_Camera.Instance is not { } driving) return;
        driving.TPSPitchAngle = Math.Min(pitch + UsualPitch * Clock.FrameTime, UsualPitch);
        TPSP = driving.TPSPitchAngle < UsualPitch ? driving.TPSPitchAngle : null;
    }

    private static void Show((SceneObject Track, SceneObject Camera) shot, bool shown) => (shot.Track.Active, shot.Camera.Active) = (shown, shown);
}
