using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Props;

namespace Orvo.Game.World.Seasonal;

/// <summary>One hop of a snowman. All players are told before it begins, and so see him at the same place.</summary>
/// <param name="At">When he leaves the ground, by the room's clock.</param>
public readonly record struct Hop(Vector3 From, Vector3 To, double At)
{
    /// <summary>Seconds in the air, and on the ground before the next one.</summary>
    public const float Flight = 0.62f, Rest = 0.45f;

    private const float High = 0.85f;

    /// <summary>How much of the hop is done: below 0 before it begins, above 1 after its end.</summary>
    public float Share(double now) => (float)Math.Clamp((now - At) / Flight, -100, 100);

    public Vector3 PlaceAt(float share)
    {
        var t = Math.Clamp(share, 0, 1);
        return Vector3.Lerp(From, To, t) + 4 * High * t * (1 - t) * Vector3.UnitY;
    }
}

/// <summary>A snowman as everybody sees him: he stands about or hops, heavily, until a car drives into him.</summary>
public sealed class HoppingSnowman : Component
{
    public const int Looks = 3;

    private const float Radius = 0.95f, Height = 2.2f, HardHit = 4, Weight = 60;

    /// <summary>How much the snowman shrinks when he crouches and lands.</summary>
    private const float Give = 0.2f;
    /// <summary>The seconds that each takes.</summary>
    private const float Crouch = 0.2f, Landing = 0.5f;

    private Transform shape = null!;
    private Body body = null!;
    private Particles powder = null!;
    // The last share begins as that of a hop long over, so that a snowman who appears standing does not seem to land.
    private float heading, lastShare = float.PositiveInfinity;

    /// <summary>A number that no other snowman of this room has had.</summary>
    public int Id { get; set; }

    /// <summary>The number of the place where he was built.</summary>
    public byte Point { get; set; }
    /// <summary>Which figure he is.</summary>
    public byte Look { get; set; }

    public Hop Hop
    {
        get;
        set
        {
            field = value;
            var offset = value.To - value.From;
            if (offset.X != 0 || offset.Z != 0) heading = MathF.Atan2(offset.X, offset.Z) * Maths.ToDegrees;
        }
    }

    public SeasonalPickup Collectable { get; private set; } = null!;

    /// <summary>How tall the snowman is for now, as a part of his height: shorter before a hop and after it.</summary>
    internal static float StretchAt(float share)
    {
        var seconds = share * Hop.Flight;
        if (share < 0) return 1 - Give * Math.Max(0, 1 + seconds / Crouch);
        if (share < 1) return 1 + Give * 0.5f * MathF.Sin(share * MathF.PI);
        seconds -= Hop.Flight;
        return 1 - Give * MathF.Cos(seconds * 14) * Math.Max(0, 1 - seconds / Landing);
    }

    protected override void OnWake()
    {
        body = Object.Add<Body>(static own => own.Kinematic = true);
        Object.Add<CapsuleCollider>(static near => (near.IsTrigger, near.Radius, near.Height, near.Center) = (true, Radius, Height, new Vector3(0, Height / 2, 0)));
        Collectable = Object.Add<SeasonalPickup>();
        var hit = Object.Get<CollisionHandler>()!;
        (hit.VelocityThreshold, hit.CarStopForce, hit.CountsAsDestruction) = (HardHit, Weight / Clock.PhysicsStep, true);
        shape = new SceneObject("Shape", Object).Transform;
        SeasonLooks.Put(shape.Object, $"SnowMan{Look}");
        powder = SeasonLooks.Powder(Object, 0.7f);
        // A snowman who has not hopped yet may look anywhere.
        if (heading == 0) heading = Draw.Float(0, 360);
        Transform.SetPose(Hop.PlaceAt(Hop.Share(MapClock.Now)), Maths.AxisAngle(Vector3.UnitY, heading));
    }

    protected override void OnPhysicsStep() => body.MoveTo(Hop.PlaceAt(Hop.Share(MapClock.Now)), Maths.AxisAngle(Vector3.UnitY, heading));

    protected override void OnFrame()
    {
        var share = Hop.Share(MapClock.Now);
        var stretch = StretchAt(share);
        shape.LocalScale = new Vector3(1 / MathF.Sqrt(stretch), stretch, 1 / MathF.Sqrt(stretch));
        // He is never quite still.
        var sway = share is > 0 and < 1 ? 0 : 2.5f * MathF.Sin((float)(Clock.Time * 1.7 % 1000) + Id);
        shape.LocalRotation = Maths.FromAngles(share is > 0 and < 1 ? 9 * MathF.Cos(share * MathF.PI) : 0, 0, sway);
        if (share >= 1 && lastShare < 1)
        {
            powder.Emit(7);
            Sound.Play(EventActivitiesConfig.Instance.snowMenCommonConfig.Land, Transform.Position);
        }
        lastShare = share;
    }
}
