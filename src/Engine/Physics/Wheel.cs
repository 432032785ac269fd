using Orvo.Engine.Graphics;

namespace Orvo.Engine.Physics;

/// <summary>Where a wheel touches the ground, in the last physics step.</summary>
/// <param name="Forward">The way the wheel rolls, along the ground.</param>
/// <param name="Sideways">To the right of it.</param>
/// <param name="Force">The load on the wheel in newtons.</param>
/// <param name="ForwardSlip">Above 0 when the tread runs faster than the ground; about -1 when locked.</param>
/// <param name="SidewaysSlip">Above 0 when the wheel slides to its right.</param>
public readonly record struct WheelContact(
    Vector3 Point, Vector3 Normal, Vector3 Forward, Vector3 Sideways, float Force, float ForwardSlip, float SidewaysSlip, Collider Collider)
{
    public Surface? Surface => Collider.Surface;
}

/// <summary>
/// A sprung, driven, braked and steered wheel. It hangs below its object, the mount, and belongs to the body above.
/// Set its torques as often as you like; the last ones before a physics step count and stay.
/// </summary>
public sealed class Wheel : Component
{
    private float drop;
    private float dropBefore;

    public float Radius { get; set; } = 0.33f;
    public float Mass { get; set; } = 20;

    /// <summary>The top of the suspension's travel, in the mount's own space.</summary>
    public Vector3 Center { get; set; }

    /// <summary>How far the wheel can hang down from there, in metres.</summary>
    public float SuspensionDistance { get; set; } = 0.2f;

    /// <summary>Newtons a metre.</summary>
    public float Spring { get; set; } = 45000;

    /// <summary>Newton seconds a metre.</summary>
    public float Damper { get; set; } = 2500;

    /// <summary>Where in its travel the wheel rests under the standing car: 0 hangs out, 1 is fully pressed in.</summary>
    public float TargetPosition { get; set; } = 0.5f;

    /// <summary>How high above the ground its forces take hold of the body. Higher leans the body less.</summary>
    public float ForceDistance { get; set; } = 0.2f;

    /// <summary>Newton metres for each radian per second: what the ground takes from a rolling wheel.</summary>
    public float SpinDamping { get; set; } = 0.25f;

    public Grip ForwardGrip { get; set; } = new(0.2f, 1, 0.8f, 0.75f);
    public Grip SidewaysGrip { get; set; } = new(0.3f, 1, 0.5f, 0.75f);

    /// <summary>Newton metres; below 0 drives backwards.</summary>
    public float MotorTorque { get; set; }
    public float BrakeTorque { get; set; }

    /// <summary>Degrees, above 0 to the right.</summary>
    public float SteerAngle { get; set; }

    /// <summary>
    /// Below this speed in metres per second each physics step is cut into <see cref="SubstepsBelow"/> pieces, else into <see cref="SubstepsAbove"/>. A
    /// body's first wheel decides for all of them.
    /// </summary>
    public float SubstepSpeed { get; set; } = 5;
    public int SubstepsBelow { get; set; } = 8;
    public int SubstepsAbove { get; set; } = 5;

    public Body? Body { get; private set; }
    public bool IsGrounded { get; internal set; }

    /// <summary>Revolutions a minute, above 0 forwards.</summary>
    public float Rpm => SpinSpeed * (60 / (2 * MathF.PI));

    /// <summary>The radius as the object's size makes it.</summary>
    public float RollingRadius => Radius * MathF.Abs(Transform.Scale.Y);

    /// <summary>How far the wheel hangs below the mount now; between two steps as the body is drawn.</summary>
    public float Drop
    {
        get => Clock.InPhysicsStep || Body is not { IsMoving: true, Interpolated: true } ? drop : Maths.Lerp(dropBefore, drop, Clock.PhysicsBlend);
        internal set => (dropBefore, drop) = (drop, value);
    }

    /// <summary>The middle of the wheel in the world.</summary>
    public Vector3 Hub => Transform.PointToWorld(Center) - (Body?.Transform ?? Transform).Up * Drop;

    /// <summary>Radians per second.</summary>
    internal float SpinSpeed { get; set; }
    internal WheelContact Contact { get; set; }
    internal WheelState State;

    /// <summary>The ground under the wheel; false in the air.</summary>
    public bool TryGetContact(out WheelContact contact)
    {
        contact = IsGrounded ? Contact : default;
        return IsGrounded;
    }

    protected override void OnEnabled()
    {
        drop = dropBefore = SuspensionDistance * (1 - TargetPosition);
        FindBody();
    }

    protected override void OnDisabled()
    {
        Body?.Wheels.Remove(this);
        Body = null;
        IsGrounded = false;
        SpinSpeed = 0;
        State = default;
    }

    internal void FindBody()
    {
        Body?.Wheels.Remove(this);
        Body = null;
        if (!Running) return;
        var body = Object.GetInParents<Body>();
        if (body is not { Running: true }) return;
        Body = body;
        body.Wheels.Add(this);
    }
}
