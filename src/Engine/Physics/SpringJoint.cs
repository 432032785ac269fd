namespace Orvo.Engine.Physics;

/// <summary>Ties its object's body to a fixed point of the world, as a chain does: it pulls only where it is taut, and never pushes.</summary>
public sealed class SpringJoint : Component
{
    private Body body = null!;

    /// <summary>Where it is fixed to the body, in the body's own frame.</summary>
    public Vector3 Anchor { get; set; }

    /// <summary>Where it hangs, in the world.</summary>
    public Vector3 ConnectedAnchor { get; set; }

    /// <summary>Metres up to which it hangs loose.</summary>
    public float Length { get; set; } = 1;

    /// <summary>Newtons a metre.</summary>
    public float Spring { get; set; } = 40000;
    /// <summary>Newton seconds a metre.</summary>
    public float Damping { get; set; } = 2000;

    protected override void OnWake() => body = Object.Get<Body>()!;

    protected override void OnPhysicsStep()
    {
        var hook = body.Position + Vector3.Transform(Anchor, body.Rotation);
        var way = ConnectedAnchor - hook;
        var stretch = way.Length() - Length;
        if (stretch <= 0 || body.IsAsleep) return;
        var pull = Vector3.Normalize(way);
        // The pull is worked out for the end of the step: however stiff the spring is, it never swings up by itself.
        var arm = Vector3.Cross(hook - body.WorldCenterOfMass, pull);
        var ease = 1 / body.Mass + Vector3.Dot(body.SpinFrom(arm), arm);
        var (step, soft) = (Clock.PhysicsStep, Damping + Clock.PhysicsStep * Spring);
        var impulse = (step * Spring / soft * stretch / step - Vector3.Dot(body.VelocityAt(hook), pull)) / (ease + 1 / (step * soft));
        if (impulse > 0) body.PushAt(impulse * pull, hook, PushMode.Impulse);
    }
}
