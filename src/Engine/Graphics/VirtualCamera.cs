namespace Orvo.Engine.Graphics;

/// <summary>Whose axes an offset or an orbit uses.</summary>
public enum Binding
{
    World,
    /// <summary>The target's heading and pitch, never its roll.</summary>
    Target,
}

/// <summary>
/// A shot that a real camera can take over: where it would stand, where it would look, through which lens. While shown it
/// competes by priority, and among equals the one shown last wins; a <see cref="CameraBrain"/> leads the camera over.
/// </summary>
public class VirtualCamera : Component
{
    internal static readonly List<VirtualCamera> Shown = [];
    private Vector3 speed;
    private bool placed;

    public Transform? Follow { get; set; }
    public Transform? LookAt { get; set; }
    public int Priority { get; set; }

    public float FieldOfView { get; set; } = 50;
    public float Near { get; set; } = 0.1f;
    public float Far { get; set; } = 1000;

    /// <summary>Leans the picture, in degrees.</summary>
    public float Roll { get; set; }

    public Binding Binding { get; set; } = Binding.Target;

    /// <summary>Its place relative to what it follows; null leaves the object where it is.</summary>
    public Vector3? FollowOffset { get; set; }

    /// <summary>Seconds it takes to catch up.</summary>
    public float Damping { get; set; }

    /// <summary>Turn that is added after looking, for a glance aside.</summary>
    public Quaternion Glance { get; set; } = Quaternion.Identity;

    /// <summary>By how many degrees a hand would shake.</summary>
    public float NoiseAmplitude { get; set; }
    /// <summary>How fast it would: at 1 it sways to and fro about once in three seconds.</summary>
    public float NoiseFrequency { get; set; } = 1;

    /// <summary>Which way it shakes most: up and down, aside, and in its roll.</summary>
    public Vector3 NoiseShape { get; set; } = Vector3.One;

    /// <summary>
    /// Seconds that a <see cref="CameraBrain"/> takes to blend to this shot; the brain's own time unless set. 0 cuts to this shot, and from it to the
    /// next one.
    /// </summary>
    public float? BlendTime { get; set; }

    /// <summary>Puts the camera in its place at once, without damping, after its target has jumped.</summary>
    public void Jump() => placed = false;

    internal void Update(float time)
    {
        if (Stand() is { } place)
        {
            Transform.Position = placed && Damping > 0 ? Maths.SmoothDamp(Transform.Position, place, ref speed, Damping, frameTime: time) : place;
            placed = true;
        }
        if (LookAt?.Object.Alive() is not null) Transform.LookAt(LookAt.Position);
    }

    /// <summary>The rotation with everything that only the picture shows: glance, roll and noise.</summary>
    internal Quaternion Look
    {
        get
        {
            var turn = Transform.Rotation * Glance;
            if (Roll != 0) turn *= Maths.AxisAngle(Vector3.UnitZ, Roll);
            if (NoiseAmplitude > 0) turn *= Maths.FromAngles(Noise((float)Clock.Time * NoiseFrequency) * NoiseShape * NoiseAmplitude);
            return turn;
        }
    }

    /// <summary>Where it wants to stand now, or null to stay.</summary>
    protected virtual Vector3? Stand() =>
        FollowOffset is { } offset && Follow?.Object.Alive() is not null ? Follow.Position + Vector3.Transform(offset, Axes) : null;

    /// <summary>The axes of the binding.</summary>
    protected Quaternion Axes
    {
        get
        {
            if (Binding == Binding.World || Follow is null) return Quaternion.Identity;
            return Maths.LookRotation(Follow.Forward);
        }
    }

    protected override void OnEnabled()
    {
        Shown.Add(this);
        placed = false;
    }

    protected override void OnDisabled() => Shown.Remove(this);

    /// <summary>Smooth and never quite the same; each part between -1 and 1.</summary>
    internal static Vector3 Noise(float t) => new(
        (MathF.Sin(t * 2.1f) + MathF.Sin(t * 5.3f + 1.3f) * 0.5f) / 1.5f,
        (MathF.Sin(t * 1.7f + 4) + MathF.Sin(t * 4.1f + 0.7f) * 0.5f) / 1.5f,
        (MathF.Sin(t * 1.3f + 2) + MathF.Sin(t * 3.7f + 5.1f) * 0.5f) / 3);
}
