using Orvo.Engine.Input;
using Orvo.Game.Base;
using Orvo.Game.Car.Dashboards;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Routes;

namespace Orvo.Places.Roads;

/// <summary>
/// For a player who drives without a match: the keys for grip and for a return to the road, and nitro that fills up by itself. Also keys for trying things
/// out, and figures for scripts.
/// </summary>
public sealed class DriveGuide : Component
{
    private RespawnSystem respawn = null!;
    private Tarvo_CarControllerV3 car = null!;

    /// <summary>
    /// Whether the command line opened this scene. A player who comes from his garage drives as anywhere else, without the keys for trying things
    /// out.
    /// </summary>
    private static bool IsTrial => GameRun.SceneToLoad is null;

    protected override void OnStart()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        respawn = Object.GetOrAdd<RespawnSystem>();
        respawn.Init(car);
        Probes.Add("speed", () => car.Speed);
        Probes.Add("drive.rating", () => car.Tacom.rate);
        Probes.Add("gear", () => car.gearDirection * (car.currentGear + 1));
        Probes.Add("position.x", () => Transform.Position.X);
        Probes.Add("position.y", () => Transform.Position.Y);
        Probes.Add("position.z", () => Transform.Position.Z);
        Probes.Add("slide", () => MathF.Atan2(car.RigidBody.LocalVelocity.X, car.RigidBody.LocalVelocity.Z) * Maths.ToDegrees);
        Probes.Add("ground", () => car.RearLeftWheelCollider.GroundIndex);
        Probes.Add("view", () => Tarvo_Camera.Instance?.cameraMode);
        Probes.Add("wet", () => car.RearLeftWheelCollider.CurrentWetAmount);
        Probes.Add("rpm", () => car.FakeRPM);
        Probes.Add("turning", () => car.RigidBody.AngularVelocity.Y * Maths.ToDegrees);
        Probes.Add("lean", () => Maths.DeltaAngle(0, car.Transform.Angles.Z + (car.chassis?.Transform.LocalAngles.Z ?? 0)));
        Probes.Add("dive", () => Maths.DeltaAngle(0, car.Transform.Angles.X + (car.chassis?.Transform.LocalAngles.X ?? 0)));
        Probes.Add("skid", () => car.wheelColliders.Max(wheel => wheel.SkidMarkIntensity));
        Probes.Add("nitro", () => car.NoS);
        Probes.Add("cabin.speed", () => car.Dashboards.OfType<Cluster>().FirstOrDefault()?.Speed?.Text);
        Probes.Add("brake.lamps", () => car.chassis?.Get<Tarvo_LightsController>()?.CarTexturesMat?.GetFloat("_EmissMask2"));
    }

    // Chooses the views that the key for the next view leaves out.
    private static void ChooseView(Tarvo_Camera camera)
    {
        const int Wheel = 7, Drone = 5;
        if (Devices.WasPressed(Key.D3)) camera.ChangeCamera(Wheel);
        if (Devices.WasPressed(Key.D4)) camera.ChangeCamera(Drone);
        if (Devices.WasPressed(Key.D5)) camera.ChangeCamera(Tarvo_Camera.CameraMode.CINEMATIC);
    }

    protected override void OnFrame()
    {
        var actions = InputManager.Game.Actions;
        if (actions.SwitchTCS.WasPressed)
            car.SwitchBehaviorType(car.BehaviorType == Tarvo_Settings.BehaviorType.Drift ? Tarvo_Settings.BehaviorType.Racing
                : Tarvo_Settings.BehaviorType.Drift);
        if (IsTrial && Tarvo_Camera.Instance is { } camera) ChooseView(camera);
        // The next of the four ways to steer.
        if (IsTrial && Devices.WasPressed(Key.T)) Tarvo.SetMobileController((Tarvo_Settings.MobileController)(((int)Tarvo_Settings.Instance.mobileController + 1) % 4));
        if (actions.Respawn.WasPressed) respawn.Respawn();
        if (car.NoS < car.NosCapacity && !car.NosActive) car.NoS += 8 * Clock.FrameTime;
    }
}
