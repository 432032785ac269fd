using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Garage.Views;

/// <summary>
/// Lets a camera follow a car without virtual cameras. Nothing in the game gives it a car, and without one it does not move the camera on its object.
/// </summary>
public sealed partial class CarCameras : Component
{
    private const int Unseen = 1 << GameLayers.CarOther | 1 << GameLayers.Character | 1 << GameLayers.WetZone | 1 << GameLayers.Gears;

    /// <summary>The share of the way to a wall that the camera uses, so that it stays before the wall.</summary>
    private const float BeforeTheWall = 0.95f;

    private const float ShakeSpeed = 80, ShakeFades = 5;

    public Cameras mycamera;
    public Transform? target;
    public Transform? ball;

    public float distance = 10;
    public float height = 2.5f;
    /// <summary>Degrees to the side of the car's back.</summary>
    public float yawAngle;
    /// <summary>In the fixed view, degrees down. In the view that follows the car, metres added to the height at which it looks.</summary>
    public float pitchAngle = -2.5f;
    /// <summary>How fast it follows, per second.</summary>
    public float rotationDamping = 3, heightDamping = 2;
    /// <summary>What can stand between the camera and the car, and so brings the camera nearer.</summary>
    public int layerMask = ~Unseen;

    private float currentDistance = 10;
    private Vector3 forcePower;
    private Vector3 oldLine;

    public enum Cameras
    {
        SmoothLookAt,
        MouseOrbit,
        TouchPinch,
        FixedTo,
        Map,
        LookAtBall,
    }

    /// <summary>Nothing in the game reads it.</summary>
    public static CarCameras? instance => Current<CarCameras>.It;

    /// <summary>A jolt in metres, which fades.</summary>
    public void Shake(float x, float y, float z) => forcePower = new Vector3(-x, -y, -z);

    protected override void OnWake() => Current<CarCameras>.It = this;

    protected override void OnPhysicsStep()
    {
        if (dampFixedCamera && Standing(target) is { } car) FeelBody(car);
    }

    protected override void OnLateFrame()
    {
        forcePower = Vector3.Lerp(forcePower, Vector3.Zero, Share(ShakeFades));
        if (Standing(target) is not { } car || !IsPlace(car.Position)) return;
        switch (mycamera)
        {
            case Cameras.SmoothLookAt:
                Follow(car);
                break;
            case Cameras.MouseOrbit:
                TurnByMouse(car);
                Circle(car, distance);
                break;
            case Cameras.TouchPinch:
                TurnByFingers();
                Circle(car, SeenFrom(car, NearestAtWall, FarthestPinch));
                break;
            case Cameras.FixedTo:
                Ride(car);
                break;
            case Cameras.Map:
                var above = Transform.Position.Y;
                var angles = Maths.ToAngles(Transform.Rotation);
                Transform.SetPose(car.Position with { Y = above }, Maths.FromAngles(angles.X, Maths.ToAngles(car.Rotation).Y, angles.Z));
                break;
            case Cameras.LookAtBall when Standing(ball) is { } thrown:
                Watch(car, thrown);
                break;
        }
    }

    private static Transform? Standing(Transform? thing) => thing?.Object.Alive()?.Transform;

    private static bool IsPlace(Vector3 place) => !float.IsNaN(place.X + place.Y + place.Z);

    /// <summary>The share of the remaining distance that is covered in this frame.</summary>
    private static float Share(float damping) => Math.Clamp(damping * Clock.FrameTime, 0, 1);

    private void Follow(Transform car)
    {
        var yaw = Maths.LerpAngle(Maths.ToAngles(Transform.Rotation).Y, Maths.ToAngles(car.Rotation).Y + yawAngle, Share(rotationDamping));
        var above = Maths.Lerp(Transform.Position.Y, car.Position.Y + height, Share(heightDamping));
        var fromCar = Transform.Position - car.Position;
        // The distance to the car is measured along the ground.
        var slope = (fromCar with { Y = 0 }).Length() / Math.Max(fromCar.Length(), 0.01f);
        var back = Vector3.Transform(-Vector3.UnitZ, Maths.FromAngles(0, yaw, 0)) * SeenFrom(car, 0, distance, slope);
        Transform.Position = (car.Position + back) with { Y = above } + forcePower * (float)Math.Cos(Clock.Time * ShakeSpeed);
        Transform.LookAt(car.Position + Vector3.UnitY * (height + pitchAngle));
    }

    /// <summary>Comes nearer while something stands between it and the car, and goes back to its distance afterwards.</summary>
    private float SeenFrom(Transform car, float nearest, float farthest, float slope = 1)
    {
        var isHidden = PhysicsWorld.Ray(car.Position, Transform.Position - car.Position, distance, out var hit, layerMask, car.Object.Get<Body>());
        var wanted = isHidden ? Math.Clamp(BeforeTheWall * hit.Distance * slope, nearest, farthest) : distance;
        return currentDistance = isHidden || currentDistance < distance ? Maths.Lerp(currentDistance, wanted, Share(rotationDamping)) : distance;
    }

    private void Watch(Transform car, Transform thrown)
    {
        const float Away = 7, LooksDown = 10;
        var line = thrown.Position - (car.Position + 2 * car.Up);
        oldLine = Vector3.Lerp(oldLine, line with { Y = 0 }, Share(heightDamping));
        var direction = oldLine.LengthSquared() > 1e-6f ? Vector3.Normalize(oldLine) : Vector3.Zero;
        var place = car.Position + Vector3.UnitY * height - direction * Away;
        var angles = Maths.ToAngles(Transform.Rotation);
        var yaw = Maths.LerpAngle(angles.Y, Maths.ToAngles(Maths.LookRotation(thrown.Position - place)).Y, Share(2 * rotationDamping));
        Transform.SetPose(place, Maths.FromAngles(LooksDown, yaw, angles.Z));
    }
}
