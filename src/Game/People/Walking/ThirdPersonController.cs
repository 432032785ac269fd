using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People.Walking;

/// <summary>Moves the player's avatar on foot, forwards being where the camera looks. After a fall off the map he is put back.</summary>
public sealed class ThirdPersonController : Component
{
    /// <summary>How far the stick has to be pushed for a sprint.</summary>
    private const float SprintFrom = 0.9f;

    /// <summary>Metres a second from which the avatar takes whole steps; below that he only shifts his feet.</summary>
    private const float WholeStep = 0.7f;

    /// <summary>If the player asks for a jump less than this many seconds before the landing, the avatar jumps as soon as he lands.</summary>
    private const float Eagerness = 0.2f;

    /// <summary>Metres a second, downwards: pushes him onto the ground, so that he keeps to it downhill.</summary>
    private const float PressToGround = -2;

    // Degrees for each pixel of a drag.
    private const float TurnByDrag = 0.15f;
    // For each pixel, too: a share of the way from the lowest view to the highest.
    private const float RiseByDrag = 0.002f;
    // The return's speed is in degrees a second for each degree that the view still has to turn.
    private const float SecondsBeforeReturn = 1.5f, ReturnSpeed = 1.6f;

    /// <summary>How quickly the view's turn gains and loses speed, per second. Below four times the return speed it would swing past.</summary>
    private const float ReturnHaste = 6.4f;

    private static readonly List<Collider> Below = [];

    /// <summary>A little push of the stick is a slow step.</summary>
    private static readonly Curve SpeedByStick = Curve.Through((0, 0), (0.3f, 0.35f), (0.85f, 1), (1, 1));

    private float speed;
    private float verticalVelocity;
    private float jumpTimeout;
    // When the player last turned the view by hand.
    private double turnedByHandAt;
    // Degrees a second by which the view turns back to behind the avatar.
    private float returning;
    private Fading? fading;
    private double jumpAskedAt = double.NegativeInfinity;
    private Vector3 direction = Vector3.UnitZ;
    private Vector3? lastGroundedPosition;

    /// <summary>Metres a second. The avatars' steps are made for the same two speeds, which stand in MoveBook, too.</summary>
    public float SprintSpeed = 6, RunSpeed = 3;

    /// <summary>How quickly the speed follows the stick.</summary>
    public float movementSmooth = 6;
    public float JumpHeight = 1.2f, Gravity = -15;

    /// <summary>Seconds after a landing before the next jump.</summary>
    public float JumpTimeout = 0.5f;

    /// <summary>Radians a second.</summary>
    public float SpeedRotate = 16;

    /// <summary>Metres a second. An avatar that falls faster has fallen off the map, and is put back.</summary>
    public float _velocityRespawnTreshold = 100;

    /// <summary>What the avatar can stand on: cars as well, but no other avatars.</summary>
    public int GroundLayers = Layers.All & ~(1 << GameLayers.Character | 1 << GameLayers.IgnoreRaycast);

    public bool Grounded { get; private set; } = true;

    /// <summary>The player controls this avatar. It is off for other players' avatars, and while this one repeats a recording.</summary>
    public bool CanControl { get; set; }

    public event Action? Jumped;

    public Transform CameraTarget { get; set; } = null!;

    private Walker Walker => field ??= Object.Get<Walker>()!;
    private StarterAssetsInputs Input => field ??= Object.Get<StarterAssetsInputs>()!;
    private CharacterAnimationController Animation => field ??= Object.Get<CharacterAnimationController>()!;

    /// <summary>Lets this client's player control the avatar. Avatars of other players are moved by what their clients send.</summary>
    public void Init()
    {
        CanControl = true;
        jumpTimeout = JumpTimeout;
    }

    /// <summary>Begins to walk at this place. If the avatar falls off the map before he has stood elsewhere, he is put back here.</summary>
    public void Begin(Vector3 place)
    {
        (lastGroundedPosition, verticalVelocity, speed) = (place, 0, 0);
        direction = Transform.Forward;
    }

    /// <summary>Back to where he last stood.</summary>
    public void Respawn()
    {
        verticalVelocity = speed = 0;
        if (lastGroundedPosition is { } place) Object.Get<Body>()!.Place(place + Vector3.UnitY, Transform.Rotation);
    }

    protected override void OnFrame()
    {
        if (!CanControl || Clock.FrameTime <= 0) return;
        FeelGround();
        JumpOrFall();
        Move();
        if (MatchMap.Instance?.IsLost?.Invoke(Transform.Position) == true || MathF.Abs(verticalVelocity) > _velocityRespawnTreshold) Respawn();
        else if (Grounded) Remember();
    }

    protected override void OnLateFrame()
    {
        if (CanControl && StartCam.Instance?.characterCam is { } view) Turn(view);
    }

    // Between a car and a wall the camera comes so near that it would be inside the avatar's shirt: he fades out.
    protected override void OnViewFrame()
    {
        // Metres from the camera.
        const float Gone = 0.5f, Whole = 0.9f;
        if (!CanControl || StartCam.Instance is not { } views) return;
        var isWatched = views.Brain.Active == views.characterCam;
        (fading ??= new Fading(Object)).Presence = isWatched ? Maths.Fraction(Gone, Whole, Vector3.Distance(views.Brain.Transform.Position, CameraTarget.Position)) : 1;
    }

    protected override void OnDisabled() => fading?.Presence = 1;

    private void FeelGround()
    {
        // As wide as CharacterFactory makes the avatar.
        const float Radius = 0.28f, Height = 0.14f;
        PhysicsWorld.InSphere(Transform.Position + Vector3.UnitY * Height, Radius, Below, GroundLayers);
        Grounded = verticalVelocity <= 0 && Below.Count > 0;
    }

    // A place at which only the heels touch an edge is not remembered: the avatar would fall again from there.
    private void Remember()
    {
        if (PhysicsWorld.Ray(Transform.Position + Vector3.UnitY * 0.3f, -Vector3.UnitY, 0.6f, out _, GroundLayers)) lastGroundedPosition = Transform.Position;
    }

    private void JumpOrFall()
    {
        if (Input.Jump) jumpAskedAt = Clock.Time;
        if (Grounded)
        {
            verticalVelocity = Math.Max(verticalVelocity, PressToGround);
            if (Clock.Time - jumpAskedAt < Eagerness && jumpTimeout <= 0)
            {
                jumpAskedAt = double.NegativeInfinity;
                verticalVelocity = MathF.Sqrt(JumpHeight * -2 * Gravity);
                Jumped?.Invoke();
            }
            jumpTimeout = Math.Max(0, jumpTimeout - Clock.FrameTime);
        }
        else
        {
            jumpTimeout = JumpTimeout;
        }
        verticalVelocity += Gravity * Clock.FrameTime;
    }

    private void Move()
    {
        var stick = Input.Move;
        var push = Math.Min(stick.Length(), 1);
        var most = push > SprintFrom ? SprintSpeed : RunSpeed;
        var wanted = most * SpeedByStick.Evaluate(push);
        var current = (Walker.Velocity with { Y = 0 }).Length();
        speed = MathF.Abs(current - wanted) > 0.1f ? Maths.Lerp(current, wanted, Clock.FrameTime * movementSmooth) : wanted;

        if (push > 0.01f && Camera.Main is { } camera)
        {
            var heading = Maths.ToAngles(camera.Transform.Rotation).Y;
            direction = Vector3.Transform(Vector3.Normalize(new Vector3(stick.X, 0, stick.Y)), Maths.AxisAngle(Vector3.UnitY, heading));
            Transform.Rotation = Maths.RotateTowards(Transform.Rotation, Maths.LookRotation(direction), SpeedRotate * Clock.FrameTime * Maths.ToDegrees);
        }
        // The speed of the fall changes during the frame, so the avatar moves at the speed that he has in the middle of it.
        Walker.Move((direction * speed + Vector3.UnitY * (verticalVelocity - Gravity * Clock.FrameTime / 2)) * Clock.FrameTime);

        // The feet step as fast as the avatar really moves, also while he slows down after the stick was let go.
        var sprints = speed > RunSpeed * 1.05f;
        Animation.SetDirection(stick.Y, stick.X, Math.Min(speed / WholeStep, 1));
        Animation.SetSprintState(sprints);
        Animation.SetSpeed(speed / (sprints ? SprintSpeed : RunSpeed));
    }

    /// <summary>The view follows the drag, and after a while returns to behind the avatar.</summary>
    private void Turn(OrbitCamera view)
    {
        var look = Input.Look;
        if (look != Vector2.Zero)
        {
            (turnedByHandAt, returning) = (Clock.Time, 0);
            view.Turn(look.X * TurnByDrag, -look.Y * RiseByDrag);
            return;
        }
        // The view returns only while the avatar walks away from it. If he walks towards it, the player wants to see his face.
        var isWanted = Input.Move.Y > 0.1f && Clock.Time - turnedByHandAt >= SecondsBeforeReturn;
        var wanted = isWanted ? ReturnSpeed * Maths.DeltaAngle(view.X.Value, Maths.ToAngles(Transform.Rotation).Y) : 0;
        returning = Maths.Lerp(returning, wanted, ReturnHaste * Clock.FrameTime);
        view.X.Value += returning * Clock.FrameTime;
    }
}
