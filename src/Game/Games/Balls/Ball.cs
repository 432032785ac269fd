using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Props;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Balls;

/// <summary>A ball that belongs to whoever drives into it fast enough. Some bring a pickup, which hangs over them.</summary>
public sealed class Ball : Component
{
    public const float Radius = 0.95f;

    private const int Kinds = 3;
    private const float Weight = 9, HitSpeed = 4, MarkerHeight = 1.9f;
    private static readonly Surface Rubber = Surface.Named("Ball");

    /// <summary>A ball that is more metres away from where the master's game has it is put there at once.</summary>
    private const float Leap = 8;
    /// <summary>A ball that is fewer metres away stays where it is.</summary>
    private const float Slight = 0.05f;
    /// <summary>In between, each physics step covers this share of the distance.</summary>
    private const float Gentle = 0.08f;

    private Body body = null!;
    private Transform? marker;
    /// <summary>How far the ball still has to move to be where the master's game has it.</summary>
    private Vector3 offset;
    /// <summary>Where the ball was when it was last noted.</summary>
    private Vector3 notedPlace;
    /// <summary>Whether it was rolling then.</summary>
    private bool wasRolling;

    static Ball() => Rubber.Bounce = 0.6f;

    public BoosterType Booster { get; private set; }

    /// <summary>Where the ball has been, as the room's master has seen it.</summary>
    public CarTrail Trail { get; } = new();

    public Vector3 Velocity => body.Velocity;

    /// <summary>Whether the ball has moved since it was noted, or has come to rest.</summary>
    public bool HasMoved => Vector3.DistanceSquared(notedPlace, Transform.Position) > Slight * Slight || wasRolling && body.IsAsleep;

    /// <param name="taken">Called when the player has taken the ball.</param>
    public static Ball Make(SceneObject parent, Vector3 ground, BoosterType booster, Action taken)
    {
        var thing = new SceneObject("Ball", parent);
        thing.Transform.SetPose(ground + Radius * Vector3.UnitY, Maths.FromAngles(Draw.Float(0, 360), Draw.Float(0, 360), 0));
        PartyLooks.Put(thing, $"PlayBall{Draw.Int(0, Kinds)}").Levels = [new DetailLevel(35, Assets.Load<Mesh>("Party/PlayBallFar")), new DetailLevel(260, null)];
        thing.Add<SphereCollider>(static round => (round.Radius, round.Surface) = (Radius, Rubber));
        thing.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping, body.MaxAngularSpeed) = (Weight, 0.15f, 0.3f, 60));
        thing.Add<CollisionHandler>(static hit => (hit.ResetTime, hit.VelocityThreshold, hit.CrashSound, hit.CountsAsDestruction) = (0, HitSpeed, false, false))
            .OnCarHighVelocity += car =>
            {
                if (car.LerpCar.IsMine) taken();
            };
        return thing.Add<Ball>(ball => ball.Booster = booster);
    }

    /// <summary>Notes where the ball is, to check later whether somebody was near it.</summary>
    public void Note(double at)
    {
        Trail.Add(at, notedPlace = Transform.Position, Velocity);
        wasRolling = !body.IsAsleep;
    }

    /// <summary>Moves the ball to where the master's game has seen it.</summary>
    public void Follow(Vector3 place, Vector3 speed, double at, double now)
    {
        const double Oldest = 0.5;
        Trail.Add(at, place, speed);
        offset = place + speed * (float)Math.Clamp(now - at, 0, Oldest) - body.Position;
        body.Velocity = speed;
        if (offset.Length() > Leap) Go(offset);
    }

    protected override void OnPhysicsStep()
    {
        if (offset == Vector3.Zero) return;
        if (offset.Length() < Slight) offset = Vector3.Zero;
        else Go(offset * Gentle);
    }

    private void Go(Vector3 step)
    {
        offset -= step;
        if (BodyFollower.IsFree(body, body.Position + step)) body.Place(body.Position + step, body.Rotation);
    }

    // The sign of the pickup does not turn with the ball.
    protected override void OnWake()
    {
        (body, notedPlace) = (Object.Get<Body>()!, Transform.Position);
        if (Booster == BoosterType.None) return;
        marker = new SceneObject("Marker", Transform.Parent!.Object).Transform;
        marker.Object.Add<SpriteRenderer>(badge =>
            (badge.Sprite, badge.FacesCamera, badge.PixelsPerMetre, badge.SortOffset) = (PickupLooks.GetBoosterIcon(Booster), true, 110, 1));
    }

    protected override void OnLateFrame()
    {
        if (marker is not null) marker.Position = Transform.Position + MarkerHeight * Vector3.UnitY;
    }

    protected override void OnDestroyed() => marker?.Object.Destroy();
}
