using Orvo.Engine.Physics;

namespace Orvo.Game.Car.Driving;

// An impact knocks the camera the way a passenger is thrown, and narrows its lens for a moment.
public sealed partial class Tarvo_Camera
{
    // Metres per second: a weaker impact does not move the camera.
    private const float WeakImpact = 5;
    // In metres: a harder crash would throw the camera through the car.
    private const float FarthestKnock = 0.8f;
    // A wall throws the camera like a body so many times as heavy as the car.
    private const float WallWeight = 5;
    // As NoiseFrequency: about three trembles a second.
    private const float TrembleFrequency = 9;
    // Degrees, by the speed in km/h.
    private static readonly Curve SpeedTremble = Curve.Through((0, 0), (60, 0), (100, 0.05f), (140, 0.1f), (240, 0.24f), (350, 0.4f));

    // Where an impact throws the camera, seen from its place.
    private Vector3 collisionPos;
    private Quaternion collisionRot = Quaternion.Identity;
    // Where it is by now: these two follow those above smoothly.
    private Vector3 pivotPosition;
    private Quaternion pivotRotation = Quaternion.Identity;
    /// <summary>Up to 10 after an impact, then down to 0. The lens swings with its cosine.</summary>
    private float index;

    private void Collision(Tarvo_CarControllerV3 car, Contact collision)
    {
        if (!isRendering || !CameraShake || cameraMode != CameraMode.TPS) return;
        var speed = collision.RelativeSpeed * (1 - MathF.Abs(Vector3.Dot(Transform.Up, collision.Normal)));
        var size = speed.Length();
        var impact = size > 1e-5f ? MathF.Abs(Vector3.Dot(collision.Normal, speed)) : 0;
        if (impact < WeakImpact) return;

        var knock = Transform.DirectionToLocal(speed) / 30;
        collisionPos -= knock * (collision.Other.Body is { } other ? other.Mass / car.Mass : WallWeight);
        if (collisionPos.Length() > FarthestKnock) collisionPos *= FarthestKnock / collisionPos.Length();
        collisionRot = Maths.FromAngles(new Vector3(-knock.Z, -knock.Y, -knock.X) * 10);
        targetFieldOfView = Views.virtCam.FieldOfView - Math.Clamp(collision.RelativeSpeed.Length(), 0, 15);
        index = Math.Clamp(impact * 50, 0, 10);
    }

    /// <summary>Speed and rough ground tremble in the picture.</summary>
    private void FeelRoad(Tarvo_CarControllerV3 car)
    {
        var trembles = 0f;
        if (CameraShake && car.IsAnyWheelGrounded && cameraMode is CameraMode.TPS or CameraMode.FPS)
        {
            trembles = SpeedTremble.Evaluate(car.Speed);
            if (car.RearLeftWheelCollider.currGroundMat.applyRandomForce) trembles += 0.4f * Math.Min(car.Speed / 70, 1);
        }
        foreach (var view in (ReadOnlySpan<VirtualCamera>)[Views.virtCam, Views.fpsVirtCam])
        {
            view.NoiseAmplitude = Maths.Lerp(view.NoiseAmplitude, trembles, 6 * Clock.FrameTime);
            view.NoiseFrequency = TrembleFrequency;
        }
    }

    /// <summary>The car came down from a jump at this speed, in metres per second.</summary>
    internal void Thump(float speed)
    {
        if (!CameraShake || !isRendering) return;
        Views.Brain.Push(-Vector3.UnitY * Math.Min(speed * 0.5f, 4));
        Views.Brain.Shake(Math.Min(speed * 0.05f, 0.5f));
    }

    /// <summary>Something went off near by.</summary>
    /// <param name="strength">0 to 1.</param>
    internal void Quake(float strength)
    {
        if (CameraShake && isRendering) Views.Brain.Shake(strength);
    }

    private void SettleShake()
    {
        var time = Clock.RealFrameTime;
        collisionPos = Vector3.Lerp(collisionPos, Vector3.Zero, Math.Clamp(5 * time, 0, 1));
        if (Clock.FrameTime > 0) collisionRot = Quaternion.Slerp(collisionRot, Quaternion.Identity, Math.Clamp(10 * Clock.FrameTime, 0, 1));
        pivotPosition = Vector3.Lerp(pivotPosition, collisionPos, Math.Clamp(10 * time, 0, 1));
        pivotRotation = Quaternion.Slerp(pivotRotation, collisionRot, Math.Clamp(10 * time, 0, 1));
    }
}
