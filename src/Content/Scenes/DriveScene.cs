using Orvo.Engine.Input;
using Orvo.Game.Match;
using Orvo.Game.Vehicle;

namespace Orvo.Content;

/// <summary>
/// The test ground: a circuit around a yard of slopes, kerbs, a ramp, loose ground, a puddle, a wall and cones. W A S D drive, Space is
/// the handbrake, F nitro, 1 and 2 change the view, 8 the manners, T what steers, 0 puts the car back. --car NAME brings another car.
/// </summary>
[Scene("Drive")]
public static class DriveScene
{
    public static void Build()
    {
        new SceneObject("Sky").Add<Sky>(sky => sky.Look = SkyLook.Evening);
        new SceneObject("Effects").Add<EffectVolume>(volume => (volume.Order, volume.Profile) = (1, new Effects()));
        DriveGround.Build();
        var camera = StartCam.Create();
        var car = DriveCar.Build(CarSheet.Find(App.Options.GetValueOrDefault("car", "SARN")) ?? "TOKARI_SARN", DriveDressing.Grid.Place + Vector3.UnitY * 0.05f);
        car.Transform.Rotation = Maths.LookRotation(DriveDressing.Grid.Ahead);
        car.Object.Add<DriveGuide>();
        Tarvo.RegisterPlayerVehicle(car, isControllable: true);
        camera.SetTarget(car.Object);
        DrivingScreen.Build();
    }
}

/// <summary>Keys for trying things out, and figures for scripts.</summary>
public sealed class DriveGuide : Component
{
    private Vector3 start;
    private Quaternion heading;
    private Tarvo_CarControllerV3 car = null!;

    protected override void OnStart()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        (start, heading) = (Transform.Position, Transform.Rotation);
        Probes.Add("speed", () => car.Speed);
        Probes.Add("gear", () => car.gearDirection * (car.currentGear + 1));
        Probes.Add("position.x", () => Transform.Position.X);
        Probes.Add("position.y", () => Transform.Position.Y);
        Probes.Add("position.z", () => Transform.Position.Z);
        Probes.Add("slide", () => MathF.Atan2(car.RigidBody.LocalVelocity.X, car.RigidBody.LocalVelocity.Z) * Maths.ToDegrees);
        Probes.Add("ground", () => car.RearLeftWheelCollider.GroundIndex);
        Probes.Add("rpm", () => car.FakeRPM);
        Probes.Add("turning", () => car.RigidBody.AngularVelocity.Y * Maths.ToDegrees);
        Probes.Add("lean", () => Maths.DeltaAngle(0, car.Transform.Angles.Z + (car.chassis?.Transform.LocalAngles.Z ?? 0)));
        Probes.Add("dive", () => Maths.DeltaAngle(0, car.Transform.Angles.X + (car.chassis?.Transform.LocalAngles.X ?? 0)));
        Probes.Add("skid", () => car.wheelColliders.Max(wheel => wheel.SkidMarkIntensity));
        Probes.Add("nitro", () => car.NoS);
    }

    protected override void OnFrame()
    {
        var actions = InputManager.Game.Actions;
        if (actions.SwitchTCS.WasPressed)
            car.SwitchBehaviorType(car.BehaviorType == Tarvo_Settings.BehaviorType.Drift ? Tarvo_Settings.BehaviorType.Racing : Tarvo_Settings.BehaviorType.Drift);
        if (Devices.WasPressed(Key.T)) Tarvo.SetMobileController((Tarvo_Settings.MobileController)(((int)Tarvo_Settings.Instance.mobileController + 1) % 4));
        if (actions.Respawn.WasPressed || Transform.Position.Y < -20) car.Respawn(new Orvo.Game.Foundation.Transformation(start, heading));
        if (car.NoS < car.NosCapacity && !car.NosActive) car.NoS += 8 * Clock.FrameTime;
    }
}
