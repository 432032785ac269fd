using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;

namespace Orvo.Game.Garage.Views;

// The views that the player turns, and the one that sways with the car. None of them is ever seen: nothing in the game gives this class a car.
public sealed partial class CarCameras
{
    /// <summary>Metres between which two fingers zoom, and how near the camera may come when something would hide the car.</summary>
    private const float NearestPinch = 4.5f, FarthestPinch = 20, NearestAtWall = 3;
    private const float DegreesAPixel = 0.5f, PixelsAMetre = 10;

    /// <summary>How much a pixel of the mouse turns the view.</summary>
    private const float MousePixel = 0.1f;
    /// <summary>Turns of the mouse wheel in a notch.</summary>
    private const float MouseNotch = 0.1f;
    /// <summary>Metres that such a turn zooms.</summary>
    private const float MetresAWheelTurn = 5;

    /// <summary>The middle of the screen, where a finger turns the camera.</summary>
    private static readonly Vector2 TouchedFrom = new(0.2f, 0.25f), TouchedTo = new(0.8f, 0.75f);

    /// <summary>Farthest sway, in metres to the side, up and ahead.</summary>
    private static readonly Vector3 Farthest = new(0.01f, 0.1f, 0.2f);

    /// <summary>In the fixed view the camera sways with the body.</summary>
    public bool dampFixedCamera;
    /// <summary>In the fixed view the mouse turns the camera.</summary>
    public bool mouseOrbitFixedCamera;
    /// <summary>A push to the side that is always felt.</summary>
    public float centrifugalAccel;
    public float xSpeed = 5, ySpeed = 5;
    public float yMinLimit, yMaxLimit = 80;
    /// <summary>Metres between which the mouse zooms.</summary>
    public float distanceMin = 4, distanceMax = 30;
    /// <summary>How fast the view follows the hand, per second.</summary>
    public float mouseDamping = 10;
    /// <summary>Degrees round the car, and down on it.</summary>
    public float x, y;

    private bool carIsCatched;
    private Vector3 velocity;
    private Vector3 deltaMovement;
    private float deltaPitchAngle;

    public static float ClampAngle(float angle, float min, float max) =>
        Math.Clamp(angle < -360 ? angle + 360 : angle > 360 ? angle - 360 : angle, min, max);

    /// <summary>Turns while the mouse holds the car.</summary>
    private void TurnByMouse(Transform car)
    {
        if (Devices.WasPressed(MouseButton.Left)) carIsCatched = !Pointers.IsOver(Devices.Pointer) && IsUnderMouse(car);
        if (!Devices.IsHeld(MouseButton.Left)) carIsCatched = false;
        if (!carIsCatched) return;
        Turn(Devices.PointerMove * MousePixel * new Vector2(xSpeed, ySpeed));
        distance = Math.Clamp(distance - Devices.Wheel.Y * MouseNotch * MetresAWheelTurn, distanceMin, distanceMax);
    }

    private bool IsUnderMouse(Transform car)
    {
        if (Camera.Main is not { } camera || car.Object.Get<Body>() is not { } body) return false;
        var (from, direction) = camera.ToRay(Devices.Pointer);
        return PhysicsWorld.Ray(from, direction, camera.Far, out var hit) && hit.Body == body;
    }

    private void TurnByFingers()
    {
        Touch first = default, second = default;
        var fingers = 0;
        foreach (var touch in Devices.Touches)
        {
            if (Pointers.Owns(touch.Id) || !IsInTheMiddle(touch.Position)) continue;
            if (fingers++ == 0) first = touch;
            else second = touch;
        }
        if (fingers == 1) Turn(first.Move * DegreesAPixel);
        if (fingers != 2) return;
        var before = Vector2.Distance(first.Position - first.Move, second.Position - second.Move);
        var apart = Vector2.Distance(first.Position, second.Position);
        distance = currentDistance = Math.Clamp(distance + (before - apart) / PixelsAMetre, NearestPinch, FarthestPinch);
    }

    private static bool IsInTheMiddle(Vector2 pixel)
    {
        var place = pixel / new Vector2(Screen.Width, Screen.Height);
        return place.X > TouchedFrom.X && place.X < TouchedTo.X && place.Y > TouchedFrom.Y && place.Y < TouchedTo.Y;
    }

    private void Turn(Vector2 degrees)
    {
        x += degrees.X;
        y = ClampAngle(y - degrees.Y, yMinLimit, yMaxLimit);
    }

    private void Circle(Transform car, float away)
    {
        var turn = Quaternion.Slerp(Transform.Rotation, Maths.FromAngles(y, x, 0), Share(mouseDamping));
        Transform.SetPose(car.Position - Vector3.Transform(Vector3.UnitZ, turn) * away, turn);
    }

    /// <summary>The fixed view.</summary>
    private void Ride(Transform car)
    {
        if (mouseOrbitFixedCamera) Turn(Devices.PointerMove * MousePixel * new Vector2(xSpeed, ySpeed));
        else (x, y) = (0, 0);
        var (sway, nod) = dampFixedCamera ? (deltaMovement, deltaPitchAngle) : (Vector3.Zero, 0);
        var turn = Maths.FromAngles(Maths.ToAngles(car.Rotation) + new Vector3(y + pitchAngle + nod, x + yawAngle, 0));
        var place = car.Position + Vector3.UnitY * height - Vector3.Transform(Vector3.UnitZ, turn) * distance;
        Transform.SetPose(place - Vector3.Transform(sway, car.Rotation), turn);
    }

    /// <summary>Whoever rides along is thrown back by the throttle and forward by the brakes.</summary>
    private void FeelBody(Transform car)
    {
        const float Softness = 5, DegreesAMetre = 20, FarthestNod = 5;
        if (car.Object.Get<Body>() is not { } body) return;
        var before = velocity;
        velocity = body.LocalVelocity;
        var time = Clock.FrameTime;
        var accel = (velocity - before) / time + new Vector3(centrifugalAccel, 0, 0);
        deltaMovement = Vector3.Clamp(accel * time * time * Softness, -Farthest, Farthest);
        deltaPitchAngle = Math.Clamp(DegreesAMetre * (deltaMovement.Y - deltaMovement.Z), -FarthestNod, FarthestNod);
    }
}
