namespace Orvo.Engine.Physics;

// What happens to a body that runs into others, or into what stands fast.
public sealed partial class Body
{
    private (Vector3 Speed, Vector3 Spin)? motionWhenStruck;
    private Vector3? speedWhenStopped;
    /// <summary>The last physics step in which a wall pushed the body.</summary>
    private long? lastWallStep;

    /// <summary>The corners of the box round its shapes, from its middle.</summary>
    private Vector3 low, high;

    /// <summary>What faces up by more than this is a ramp and no wall (a cosine).</summary>
    private const float Ramp = 0.5f;

    /// <summary>
    /// Bodies that have this set push each other to the side and never upwards, however deep a fast crash drives them into each other.
    /// </summary>
    public bool PushesAside { get; set; }

    /// <summary>
    /// The post that the body glances off (the <see cref="Collider.Id"/> of a collider whose surface deflects), the last physics step in which it did, and
    /// the direction in which the post pushes.
    /// </summary>
    internal (int Post, long Step, Vector3 Push) Glance { get; set; } = (0, long.MinValue / 2, default);

    /// <summary>Keeps the motion of the body right before another one that pushes aside strikes it.</summary>
    internal void Brace() => motionWhenStruck ??= (Velocity, AngularVelocity);

    /// <summary>Bodywork catches on bodywork. So what a crash adds to the speed upwards, and to a fall onto nose or side, is kept small.</summary>
    private void StayDown((Vector3 Speed, Vector3 Spin) before)
    {
        // Metres a second upwards that a crash may add to a body at rest.
        const float Hop = 0.5f;
        // Radians a second by which it may begin to tip over.
        const float Tip = 0.8f;
        var up = Vector3.Transform(Vector3.UnitY, Rotation);
        var lift = Vector3.Dot(Velocity, up) - Math.Max(Vector3.Dot(before.Speed, up), Hop);
        if (lift > 0) Velocity -= up * lift;
        var turning = up * Vector3.Dot(AngularVelocity, up);
        var tipping = AngularVelocity - turning;
        var most = Math.Max((before.Spin - up * Vector3.Dot(before.Spin, up)).Length(), Tip);
        if (tipping.Length() > most) AngularVelocity = turning + tipping * (most / tipping.Length());
    }

    /// <summary>Something fixed is about to push the body. Keeps the speed from before, if that is a wall or a wall has pushed the body just now.</summary>
    internal void BraceForFixed(bool isWall)
    {
        // A body whose nose is in a railing is still pushed up by the railing's upper edge in the next steps.
        const int Steps = 3;
        if (!PushesAside) return;
        if (isWall) lastWallStep = Clock.PhysicsSteps;
        if (Clock.PhysicsSteps - lastWallStep <= Steps) speedWhenStopped ??= Velocity;
    }

    /// <summary>
    /// Keeps a wall from throwing the body up. A body that came up a slope loses as much of its climb as the wall has taken of its speed ahead; one
    /// that was not slowed climbs on as fast as before.
    /// </summary>
    private void StayLow(Vector3 before)
    {
        // Metres a second upwards that a wall may leave it in any case.
        const float Hop = 0.5f;
        var (came, goes) = ((before with { Y = 0 }).Length(), (Velocity with { Y = 0 }).Length());
        var climb = goes < came ? Math.Max(before.Y * goes / came, before.Y - (came - goes)) : before.Y;
        Velocity = Velocity with { Y = Math.Min(Velocity.Y, Math.Max(climb, Hop)) };
    }

    // One step of a very fast body leads deep into a wall, or beyond a thin one, which would then push it out on the wrong side. So it is taken back until
    // only its nose is in.
    private void StopAtWall()
    {
        // Metres that its nose may be in a wall.
        const float Deep = 0.3f;
        // A body that goes against a wall by less than this slides along it (a cosine).
        const float Along = 0.3f;
        var way = (Vector3)core!.Position - lastCenter;
        var length = way.Length();
        if (length < Deep) return;
        way /= length;
        var nose = ReachTo(way);
        if (!PhysicsWorld.Ray(lastCenter, way, length + nose, out var hit, StoppedBy, this) || hit.Collider.Owner is { Kinematic: false }
            || MathF.Abs(hit.Normal.Y) > Ramp || MathF.Abs(Vector3.Dot(hit.Normal, way)) < Along) return;
        core.Position = lastCenter + way * Math.Clamp(hit.Distance - nose + Deep, 0, length);
    }

    /// <summary>How far it reaches from its middle in a direction.</summary>
    private float ReachTo(Vector3 direction)
    {
        var way = Vector3.Transform(direction, Quaternion.Inverse(Rotation));
        return Math.Min(Reach(low.X, high.X, way.X), Math.Min(Reach(low.Y, high.Y, way.Y), Reach(low.Z, high.Z, way.Z)));

        static float Reach(float low, float high, float way) => way == 0 ? float.MaxValue : (way > 0 ? high : low) / way;
    }

    // However hard it is squeezed, the middle of a body never gets to the other side of a wall or below the ground.
    private void StayOnThisSide()
    {
        var way = (Vector3)core!.Position - lastCenter;
        if (!PhysicsWorld.Ray(lastCenter, way, way.Length(), out var hit, StoppedBy, this) || hit.Collider.Owner is { Kinematic: false }) return;
        core.Position = lastCenter;
        Vector3 speed = core.Velocity;
        // A body that runs into a slope goes on up along it.
        var against = hit.Normal.Y > Ramp ? -hit.Normal : Vector3.Normalize(way);
        core.Velocity = speed - against * Math.Max(0, Vector3.Dot(speed, against));
    }
}
