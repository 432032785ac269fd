using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Photos;

/// <summary>What the photographer's hands do in a frame.</summary>
/// <param name="Turn">Turning by a stick, up to 1.5 each way, for as long as it is held.</param>
/// <param name="Drag">Turning by mouse or finger, in degrees in this frame.</param>
/// <param name="Move">Moving aside and forwards, up to 1 long.</param>
/// <param name="Climb">Climbing and sinking by keys and triggers, up to 1 each way.</param>
/// <param name="Height">Climbing and sinking by the slider, up to 1 each way.</param>
/// <param name="MoveSpeed">What the player has set for flying; 1 is the usual speed.</param>
/// <param name="RotationSpeed">The same for turning.</param>
/// <param name="IsSmooth">Whether the camera glides.</param>
internal readonly record struct Hands(Vector2 Turn, Vector2 Drag, Vector2 Move, float Climb, float Height, float MoveSpeed, float RotationSpeed, bool IsSmooth)
{
    /// <summary>Climbing by keys and slider together, for a camera that flies freely.</summary>
    public float Rise => Math.Clamp(Climb + Height, -1, 1);
}

/// <summary>One way to steer the camera.</summary>
internal abstract class CameraControl(VirtualCamera view)
{
    // The frames a second for which the speeds below were tuned.
    private const float FeltRate = 60;
    // Degrees up and down.
    private const float SteepestLook = 60;

    /// <summary>
    /// The least and the greatest speed of a camera, in metres a second. It starts slowly, so that a tap moves it a little, and gets faster while a key is
    /// held.
    /// </summary>
    protected const float Slow = 4, Fast = 13;

    /// <summary>Where free cameras move aside, those that follow a player circle him: by so many degrees for each metre.</summary>
    protected const float DegreesForMetre = 12;

    // How far a stick has to be pushed to count as held.
    private const float Held = 0.35f;

    private float heading, pitch;

    public VirtualCamera View => view;

    /// <summary>How many frames of the rate for which the speeds were tuned this one stands for.</summary>
    protected static float Steps => Clock.FrameTime * FeltRate;

    /// <summary>The least distance of a camera from a player: a metre from him, or from the bumper of his car.</summary>
    protected static float NearestTo(Transform? player) => 1 + (player?.Object.GetInParents<Tarvo_CarControllerV3>()?.Outline.Max.Z ?? 0);

    /// <summary>Begins where the last camera stands.</summary>
    public virtual void Begin(Transform last) => view.Transform.SetPose(last.Position, last.Rotation);

    public abstract void Calculation(in Hands hands);

    protected void Aim(Quaternion rotation)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, rotation);
        (heading, pitch) = (MathF.Atan2(ahead.X, ahead.Z) * Maths.ToDegrees, -MathF.Asin(Math.Clamp(ahead.Y, -1, 1)) * Maths.ToDegrees);
    }

    /// <summary>Turns by what the hands do.</summary>
    protected Quaternion Turn(in Hands hands, float sensitivity)
    {
        var turn = hands.Turn * sensitivity;
        // A gliding camera never swings round quickly.
        if (hands.IsSmooth && turn.Length() > 1) turn = Vector2.Normalize(turn);
        turn = (turn * Steps + hands.Drag) * hands.RotationSpeed;
        (heading, pitch) = (heading + turn.X, Math.Clamp(pitch - turn.Y, -SteepestLook, SteepestLook));
        return Maths.AxisAngle(Vector3.UnitY, heading) * Maths.AxisAngle(Vector3.UnitX, pitch);
    }

    protected static Quaternion Ease(Quaternion from, Quaternion to, bool isSmooth) =>
        isSmooth ? Quaternion.Slerp(from, to, Math.Clamp(1.2f * Clock.FrameTime, 0, 1)) : to;

    /// <summary>Raises the speed while something is held, and lowers it afterwards.</summary>
    protected static float Ramp(float speed, float hand) => Math.Clamp(speed * MathF.Pow(MathF.Abs(hand) >= Held ? 1.03f : 0.97f, Steps), Slow, Fast);
}

/// <summary>Flies freely, but neither through walls nor out of the player's reach.</summary>
internal sealed class DroneCamera(VirtualCamera view, Func<Vector3?> home) : CameraControl(view)
{
    // Metres, and metres a second.
    private const float EyeSize = 0.25f, Speed = 7, FarthestFromHome = 150;

    // Where a gliding drone wants to be.
    private Vector3 smoothTransfer;

    public override void Begin(Transform last)
    {
        base.Begin(last);
        Aim(last.Rotation);
        smoothTransfer = last.Position;
    }

    public override void Calculation(in Hands hands)
    {
        var eye = View.Transform;
        eye.Rotation = Ease(eye.Rotation, Turn(hands, sensitivity: 1.5f), hands.IsSmooth);
        var way = Vector3.Transform(new Vector3(hands.Move.X, 0, hands.Move.Y), eye.Rotation) + Vector3.UnitY * hands.Rise;
        if (hands.IsSmooth)
        {
            smoothTransfer += way * 0.1f * Steps;
            Fly((smoothTransfer - eye.Position) * Math.Clamp(0.8f * hands.MoveSpeed * Clock.FrameTime, 0, 1));
            return;
        }
        Fly(way * Speed * hands.MoveSpeed * Clock.FrameTime);
        smoothTransfer = eye.Position;
    }

    // Flies on. The drone slides along whatever is in its way.
    private void Fly(Vector3 way)
    {
        var from = View.Transform.Position;
        // A drone that is already farther away may still come nearer.
        if (home() is { } place && Vector3.Distance(from + way, place) > Math.Max(FarthestFromHome, Vector3.Distance(from, place))) way = Vector3.Zero;
        if (Hits(way, out var wall)) way -= wall * Vector3.Dot(way, wall);
        if (way == Vector3.Zero || Hits(way, out _)) smoothTransfer = from;
        else View.Transform.Position = from + way;

        // A drone that touches something may always fly away from it.
        bool Hits(Vector3 way, out Vector3 normal)
        {
            var (length, isHit) = (way.Length(), false);
            normal = Vector3.Zero;
            if (length > 1e-4f && PhysicsWorld.SphereCast(from, EyeSize, way / length, length, out var hit)) (isHit, normal) = (Vector3.Dot(way, hit.Normal) < -1e-5f, hit.Normal);
            return isHit;
        }
    }
}

/// <summary>Goes along with what it follows, circles it, and looks around freely from there.</summary>
internal sealed class FollowCamera(TailCamera view) : CameraControl(view)
{
    // Metres above the middle of a car. A camera so low has the horizon in the picture.
    private const float Height = 0.4f, Lowest = -0.3f, Highest = 10;
    private const float ClimbSpeed = 4;
    // Metres beyond the least distance.
    private const float Away = 2.7f;

    // In spite of its name a speed, in metres a second.
    private float acceleration = Slow;
    /// <summary>The height to which the keys have led the camera. The slider adds to it.</summary>
    private float height;

    public override void Begin(Transform last)
    {
        view.Nearest = NearestTo(view.Follow);
        height = Height;
        view.Start(last.Position, new Vector3(0, Height, -Away - view.Nearest));
        view.Glance = Quaternion.Identity;
        Aim(Quaternion.Identity);
    }

    public override void Calculation(in Hands hands)
    {
        view.Nearest = NearestTo(view.Follow);
        acceleration = Ramp(acceleration, hands.Move.Length());
        var move = hands.Move * acceleration * Clock.FrameTime;
        view.Circle(DegreesForMetre * move.X);
        height = Math.Clamp(height + hands.Climb * ClimbSpeed * Clock.FrameTime, Lowest, Highest);
        var goal = Maths.Lerp(height, hands.Height < 0 ? Lowest : Highest, MathF.Abs(hands.Height));
        view.Offset = view.Offset with { Y = Maths.Lerp(view.Offset.Y, goal, Math.Min(1, 3 * Clock.FrameTime)), Z = Math.Min(view.Offset.Z + move.Y, -view.Nearest) };
        view.Glance = Ease(view.Glance, Turn(hands, sensitivity: 2.5f), hands.IsSmooth);
    }
}

/// <summary>Moves freely and never lets its player out of sight.</summary>
internal sealed class LookCamera(VirtualCamera view) : CameraControl(view)
{
    public override void Calculation(in Hands hands)
    {
        var eye = View.Transform;
        var speed = 6 * hands.MoveSpeed * Clock.FrameTime;
        // This camera always faces its player, so what turns the others moves it towards him or away.
        // It stops before him: past him it would turn round and come back.
        var room = View.LookAt is { } player ? Math.Max(0, Vector3.Distance(eye.Position, player.Position) - NearestTo(player)) : 0;
        eye.Position += (eye.Up * (hands.Move.Y + hands.Rise) + eye.Right * hands.Move.X) * speed + eye.Forward * Math.Min(hands.Turn.Y * speed, room);
    }
}

/// <summary>Follows one player and looks at another.</summary>
internal sealed class FollowAndLookCam(TailCamera view) : CameraControl(view)
{
    // The speeds at which it circles, climbs, and comes nearer or goes away.
    private float accelerationX = Slow, accelerationY = Slow, accelerationLeftY = Slow;

    public override void Begin(Transform last) => view.Start(last.Position, TailCamera.Behind);

    public override void Calculation(in Hands hands)
    {
        accelerationX = Ramp(accelerationX, hands.Move.X);
        accelerationY = Ramp(accelerationY, hands.Move.Y);
        accelerationLeftY = Ramp(accelerationLeftY, hands.Turn.Y);
        view.Circle(DegreesForMetre * hands.Move.X * accelerationX * Clock.FrameTime);
        var back = view.Offset.Z + hands.Turn.Y * accelerationLeftY * Clock.FrameTime;
        if (back > -view.Nearest) back = Maths.Lerp(back, -view.Nearest, 7 * Clock.FrameTime);
        view.Offset = view.Offset with { Y = view.Offset.Y + (hands.Move.Y + hands.Rise) * accelerationY * Clock.FrameTime, Z = back };
    }
}

/// <summary>Follows a player at the same distance and from the same side: from behind, or from wherever the photographer has turned the camera.</summary>
internal sealed class TailCamera : VirtualCamera
{
    public static readonly Vector3 Behind = new(0, 2.5f, -7);

    private const float EyeSize = 0.25f;
    /// <summary>Degrees a second by which the camera swings away from a side without room.</summary>
    private const float Haste = 200;
    /// <summary>The least share of its distance that the camera needs: nearer, the car does not fit into the picture.</summary>
    private const float Enough = 0.85f;

    /// <summary>Degrees by which the camera is turned around its player, away from where its offset puts it.</summary>
    private float turned;
    /// <summary>The share of the camera's distance that is free; 0 until the camera has found its first place.</summary>
    private float room;
    // Whether the camera is on its way to a side with more room.
    private bool swings;

    /// <summary>Metres to which the camera may come near. Closer it would be inside the car.</summary>
    public float Nearest { get; set; } = 2.2f;

    /// <summary>Where the camera stands, seen from the player; behind him is negative.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>Begins on the side from which the player was seen before.</summary>
    public void Start(Vector3 from, Vector3 offset)
    {
        (Offset, room) = (offset, 0);
        if (Follow is not { } player) return;
        var away = player.Position - from;
        turned = MathF.Atan2(away.X, away.Z) * Maths.ToDegrees - Axis(player);
        Jump();
    }

    public void Circle(float degrees) => turned += degrees;

    protected override Vector3? Stand()
    {
        if (Follow?.Object.Alive() is null) return null;
        var length = Offset.Length();
        var least = Math.Min(Nearest, length);
        // At first the camera is put on a side with room. Later it swings there.
        if (room == 0) turned += WayToRoom(least);
        var (free, step) = (RoomAt(0), Haste * Clock.FrameTime);
        // The room changes slowly, so that a post that rushes by hardly moves the camera.
        room = room == 0 ? free / length : Maths.Lerp(room, free / length, Math.Min(1, 5 * Clock.FrameTime));
        // Once the camera swings, it goes on until nearly its whole distance is free.
        swings = room < (swings ? 0.99f : Enough);
        if (swings) turned += Math.Clamp(WayToRoom(least), -step, step);
        return Follow.Position + WayAt(0) * Math.Max(room, least / length);
    }

    private Vector3 WayAt(float aside) => Vector3.Transform(Offset, Maths.AxisAngle(Vector3.UnitY, turned + aside + Axis(Follow!)));

    /// <summary>Metres from which the player is seen, if the camera stands this many degrees further round him.</summary>
    private float RoomAt(float aside)
    {
        var length = Offset.Length();
        return PhysicsWorld.SphereCast(Follow!.Position, EyeSize, WayAt(aside), length, out var hit, GameLayers.HidesCars) ? hit.Distance : length;
    }

    /// <summary>Degrees to the nearest side with all the room that the camera wants, or else with enough, or with the least.</summary>
    private float WayToRoom(float least)
    {
        const float Step = 20;
        var length = Offset.Length();
        foreach (var wanted in (ReadOnlySpan<float>)[length, Enough * length, least])
        {
            for (var aside = 0f; aside <= 180; aside += Step)
            {
                if (RoomAt(aside) >= wanted) return aside;
                if (RoomAt(-aside) >= wanted) return -aside;
            }
        }
        return 0;
    }

    // The heading from which the camera's side is counted: the player's, unless the camera is bound to the world.
    private float Axis(Transform player) => Binding == Binding.World ? 0 : MathF.Atan2(player.Forward.X, player.Forward.Z) * Maths.ToDegrees;
}
