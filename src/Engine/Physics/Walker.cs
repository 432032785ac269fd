namespace Orvo.Engine.Physics;

/// <summary>
/// A standing capsule that walks: it slides along walls, climbs steps and gentle slopes, and is stopped by the rest. It moves only
/// when told to, a frame at a time.
/// </summary>
public sealed class Walker : Component
{
    // The air kept between the capsule and everything else.
    private const float Skin = 0.02f;
    /// <summary>How many walls it slides along, one after the other, in a single move.</summary>
    private const int Slides = 4;

    private CapsuleCollider capsule = null!;
    private Body body = null!;
    private float radius = 0.3f;
    private float height = 1.8f;
    private Vector3 center = new(0, 0.9f, 0);
    private bool detectsCollisions = true;

    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Shape();
        }
    }

    /// <summary>With both round ends.</summary>
    public float Height
    {
        get => height;
        set
        {
            height = value;
            Shape();
        }
    }

    /// <summary>The middle of the capsule from the object's origin.</summary>
    public Vector3 Center
    {
        get => center;
        set
        {
            center = value;
            Shape();
        }
    }

    /// <summary>The highest step that it climbs, in metres.</summary>
    public float StepHeight { get; set; } = 0.35f;
    /// <summary>The steepest slope that it climbs, in degrees.</summary>
    public float SlopeLimit { get; set; } = 45;

    /// <summary>Off, it stands in nobody's way and rays pass it; triggers see it all the same.</summary>
    public bool DetectsCollisions
    {
        get => detectsCollisions;
        set
        {
            detectsCollisions = value;
            Shape();
        }
    }

    /// <summary>How fast the last move really went.</summary>
    public Vector3 Velocity { get; private set; }
    public bool IsGrounded { get; private set; }

    /// <summary>Raised when it runs into something, with the way that was still to go. Listeners may push the thing.</summary>
    public event Action<Hit, Vector3>? RanInto;

    /// <summary>Goes this way, in metres, as far as it can.</summary>
    public void Move(Vector3 way)
    {
        var start = Transform.Position;
        var middle = start + Vector3.Transform(center, Transform.Rotation);
        // First it leaves whatever it stands in, and goes a little further: while it touched the ground it could not slide along it.
        middle += PhysicsWorld.WayOut(middle, radius + Skin / 2, height + Skin, body);
        var (flat, rise) = (way with { Y = 0 }, new Vector3(0, way.Y, 0));
        if (way.Y > 0) middle = Slide(middle, rise, climbs: false);
        middle = Slide(middle, flat, climbs: true);
        if (way.Y <= 0) middle = Slide(middle, rise, climbs: false);
        middle = Settle(middle, way);

        var place = middle - Vector3.Transform(center, Transform.Rotation);
        Velocity = Clock.FrameTime > 0 ? (place - start) / Clock.FrameTime : Vector3.Zero;
        body.Place(place, Transform.Rotation);
    }

    protected override void OnWake()
    {
        capsule = Object.GetOrAdd<CapsuleCollider>();
        body = Object.Get<Body>() ?? Object.Add<Body>(body => (body.Kinematic, body.Interpolated) = (true, false));
        Shape();
    }

    private Vector3 Slide(Vector3 from, Vector3 way, bool climbs)
    {
        for (var i = 0; i < Slides && way.Length() > 1e-4f; i++)
        {
            var length = way.Length();
            if (!Meets(from, way, length + Skin, out var hit)) return from + way;
            var free = Math.Max(0, hit.Distance - Skin);
            from += way / length * free;
            way *= 1 - Math.Min(free / length, 1);
            // On its way down it stops wherever it can stand.
            if (!climbs && way.Y < 0 && CanStandOn(hit, from)) return from;
            if (climbs && !IsGentle(hit.Normal) && Climb(ref from, way)) return from;
            RanInto?.Invoke(hit, way);
            var normal = hit.Normal;
            // A leaning wall does not lead upwards as a ramp does.
            if (climbs && !IsGentle(normal)) normal = normal with { Y = 0 };
            if (normal.LengthSquared() < 1e-6f) return from;
            normal = Vector3.Normalize(normal);
            way -= normal * Math.Min(0, Vector3.Dot(way, normal));
        }
        return from;
    }

    /// <summary>Up, over and down onto a step, if there is a step.</summary>
    private bool Climb(ref Vector3 from, Vector3 way)
    {
        if (!IsGrounded) return false;
        var up = Meets(from, Vector3.UnitY, StepHeight + Skin, out var roof) ? Math.Max(0, roof.Distance - Skin) : StepHeight;
        var above = from + Vector3.UnitY * up;
        var reach = Math.Max(way.Length(), radius * 0.2f);
        var over = Vector3.Normalize(way) * reach;
        if (Meets(above, over, reach + Skin, out _)) return false;
        if (!Meets(above + over, -Vector3.UnitY, up + Skin, out var step) || !CanStandOn(step, above + over)) return false;
        from = above + over - Vector3.UnitY * Math.Max(0, step.Distance - Skin);
        return true;
    }

    /// <summary>Finds the ground, and keeps to it where it falls away gently.</summary>
    private Vector3 Settle(Vector3 middle, Vector3 way)
    {
        var down = way.Y > 0 ? 0 : Skin * 2 + (IsGrounded ? way.Length() : 0);
        Hit ground = default;
        IsGrounded = down > 0 && Meets(middle, -Vector3.UnitY, down + Skin, out ground) && CanStandOn(ground, middle);
        if (IsGrounded) middle.Y -= ground.Distance - Skin;
        return middle;
    }

    private bool Meets(Vector3 from, Vector3 way, float length, out Hit hit) =>
        PhysicsWorld.CapsuleCast(from, radius, height, way, length, out hit, without: body);

    /// <summary>The round foot meets an edge at a slant, so the surface behind the edge is asked.</summary>
    private bool CanStandOn(in Hit hit, Vector3 middle)
    {
        if (IsGentle(hit.Normal)) return true;
        var outwards = (hit.Point - middle) with { Y = 0 };
        if (outwards.LengthSquared() < 1e-6f) return false;
        var above = hit.Point + Vector3.Normalize(outwards) * 0.03f + Vector3.UnitY * 0.1f;
        return PhysicsWorld.Ray(above, -Vector3.UnitY, 0.2f, out var surface, without: body) && IsGentle(surface.Normal);
    }

    private bool IsGentle(Vector3 normal) => normal.Y > MathF.Cos(SlopeLimit * Maths.ToRadians);

    private void Shape()
    {
        if (capsule is null) return;
        (capsule.Radius, capsule.Height, capsule.Center, capsule.IsTrigger) = (radius, height, center, !detectsCollisions);
    }
}
