using Orvo.Engine.Physics;

namespace Orvo.Game.Car.Driving;

/// <summary>The view from the driver's seat; a point of the car. After dark a small lamp there keeps the cabin from being a black frame.</summary>
public sealed class Tarvo_HoodCamera : Component
{
    private const float CabinLight = 0.3f;

    private Light lamp = null!;

    /// <summary>Does nothing: a new view begins without shaking.</summary>
    public void FixShake() { }

    protected override void OnWake()
    {
        var place = new SceneObject("Cabin light", Object);
        place.Transform.LocalPosition = new Vector3(-0.1f, -0.22f, 0.1f);
        // Like a baked one, it leaves out the scenery: roads and ground reach through the car, and each of their pixels would look for its light.
        lamp = place.Add<Light>(static light =>
            (light.Kind, light.IsBaked, light.Range, light.Strength, light.Color) = (LightKind.Point, true, 2, 0, Color.Hex("#FFE9D2")));
    }

    protected override void OnFrame()
    {
        lamp.Strength = Tarvo_Camera.Inside is { } car && car.Transform == Transform.Parent ? CabinLight * Sky.Current.Night : 0;
    }
}

/// <summary>The view of what lies ahead, from the bumper.</summary>
public sealed class Tarvo_FrontCamera : Component
{
    /// <summary>Does nothing, as that of the driver's view.</summary>
    public void FixShake() { }
}

/// <summary>The view of turned wheels, and the car over them.</summary>
public sealed class Tarvo_WheelCamera : Component
{
}

/// <summary>A camera by the road that watches the car pass and then moves on ahead of it.</summary>
public sealed class Tarvo_FixedCamera : Component
{
    public float maxDistance = 50;
    public float minimumFOV = 20;
    public float maximumFOV = 60;
    /// <summary>The camera works only while this is set. Nothing in the game sets it.</summary>
    public bool canTrackNow;

    private Vector3 smoothedPosition;
    private float distance;

    private static Tarvo_CarControllerV3? Car => Tarvo_SceneManager.Instance.activePlayerVehicle.Alive();

    /// <summary>Looks for a new place ahead of the car.</summary>
    public void ChangePosition()
    {
        if (!canTrackNow || Car is not { } car) return;
        // Degrees to one side. Below, the same number also decides on a height in metres.
        var swerve = Draw.Float(-15, 15);
        var way = Vector3.Transform(car.Transform.Forward, Maths.AxisAngle(car.Transform.Up, swerve));
        var from = car.Transform.Position;
        if (PhysicsWorld.Ray(from, way, maxDistance, out var hit, without: car.RigidBody))
        {
            Transform.Position = hit.Point;
            Transform.LookAt(from + Vector3.UnitY * Math.Clamp(swerve, 0.5f, 5));
            Transform.Position += Transform.Forward * 5;
        }
        else
        {
            Transform.Position = from + Vector3.UnitY * Math.Clamp(swerve, 0, 5) + way * (maxDistance * 0.9f);
        }
    }

    protected override void OnLateFrame()
    {
        if (!canTrackNow || Car is not { } car || Tarvo_SceneManager.Instance.activePlayerCamera.Alive() is not { } camera) return;
        var target = car.Transform.Position + car.Transform.Forward * (car.Speed * 0.05f);
        smoothedPosition = Vector3.Lerp(smoothedPosition, target, Math.Clamp(5 * Clock.FrameTime, 0, 1));
        camera.targetFieldOfView = Maths.Lerp(distance <= maxDistance / 10 ? 70 : maximumFOV, minimumFOV, distance * 1.5f / maxDistance);
        Transform.LookAt(smoothedPosition);
        Transform.Position += Transform.DirectionToWorld(-car.Transform.Forward * (car.Speed / 50 * Clock.FrameTime));
        distance = Vector3.Distance(Transform.Position, car.Transform.Position);
        if (distance > maxDistance) ChangePosition();
    }
}

/// <summary>Drives backwards ahead of the car and films it from the front.</summary>
public sealed class Tarvo_CinematicCamera : Component
{
    private const float Distance = 10;

    public SceneObject? pivot;
    public float targetFOV = 60;

    protected override void OnStart() => pivot ??= new SceneObject("Pivot", Object);

    protected override void OnFrame()
    {
        if (Tarvo_SceneManager.Instance.activePlayerVehicle.Alive() is not { } car) return;
        var target = Maths.FromAngles(Transform.Angles with { Y = car.Transform.Angles.Y + 180 });
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, target, Math.Clamp(3 * Clock.FrameTime, 0, 1));
        Transform.Position = car.Transform.Position - Transform.Forward * Distance;
    }
}
