using Orvo.Game.Car.Driving;

namespace Orvo.Tests.Game.Car;

/// <summary>The shots around a match.</summary>
public sealed class StartCamTests : FreshGame
{
    [Fact]
    public void One_shot_after_the_other_leads_to_the_driving_camera_which_then_sinks_to_its_usual_pitch()
    {
        Loop.TakeThread();
        var driving = StartCam.Create();
        var shots = StartCam.Instance!;
        shots.AddShots(new Vector3(0, 10, -20), Vector3.Zero);
        SceneObject[] all = [shots.StartCam0, shots.StCam3_2, shots.StCam2_2, shots.StCam1_2, shots.FinishCam];
        Action[] steps = [shots.VirtualCamON, shots.CAMERA_3, shots.CAMERA_2, shots.CAMERA_1];
        for (var i = 0; i < steps.Length; i++)
        {
            steps[i]();
            Play();
            Assert.Equal([all[i]], all.Where(static shot => shot.Active));
        }
        // The first one looks at the map, wherever the driving camera goes with its car.
        driving.Transform.Position = new Vector3(300, 5, 80);
        Assert.Equal(new Vector3(0, 10, -20), shots.StartCam0.Transform.Position);
        Assert.Equal(0, driving.TPSPitchAngle);
        shots.VirtualCamOFF();
        PlaySeconds(0.5);
        Assert.DoesNotContain(all, static shot => shot.Active);
        Assert.Equal(3.5f, driving.TPSPitchAngle, 0.2f);
        PlaySeconds(2);
        Assert.Equal(7, driving.TPSPitchAngle);

        // A drifter looks at his wheels once more; everybody else sees the finish.
        shots.FinishCamOn(isDrift: true);
        Assert.False(shots.FinishCam.Active);
        shots.FinishCamOn(isDrift: false);
        Assert.True(shots.FinishCam.Active);
    }
}
