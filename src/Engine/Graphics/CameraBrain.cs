namespace Orvo.Engine.Graphics;

/// <summary>Leads the camera on the same object from one virtual camera to the next.</summary>
public sealed class CameraBrain : Component
{
    private static readonly List<CameraBrain> Brains = [];
    private VirtualCamera? active;
    private Shot from, last;
    private float blended = 1, blendTime;
    private float stress;
    private Vector3 push, pushSpeed;
    private bool hasShot;

    static CameraBrain() => Loop.Add(Phase.Settle, UpdateAll);

    public event Action<VirtualCamera>? Changed;

    public VirtualCamera? Active => active.Alive();
    public bool IsBlending => blended < 1;

    /// <summary>Seconds from one shot to the next; 0 cuts.</summary>
    public float BlendTime { get; set; } = 1;

    /// <summary>Only virtual cameras on these layers count.</summary>
    public int Mask { get; set; } = Layers.All;

    /// <summary>Shakes the picture: 0.2 for a kerb, 1 for a crash. Stress adds up and fades within a second or so.</summary>
    public void Shake(float amount) => stress = Math.Min(1, stress + amount);

    /// <summary>Knocks the camera in a direction, in m/s; it swings back.</summary>
    public void Push(Vector3 speed) => pushSpeed += speed;

    /// <summary>Stands where it belongs at once.</summary>
    public void Cut()
    {
        blended = 1;
        hasShot = false;
        stress = 0;
        push = pushSpeed = Vector3.Zero;
        active.Alive()?.Jump();
    }

    protected override void OnEnabled() => Brains.Add(this);

    protected override void OnDisabled() => Brains.Remove(this);

    private static void UpdateAll()
    {
        if (Brains.Count == 0) return;
        for (var i = 0; i < VirtualCamera.Shown.Count; i++) VirtualCamera.Shown[i].Update(Clock.FrameTime);
        for (var i = 0; i < Brains.Count; i++) Brains[i].Update(Clock.FrameTime);
    }

    private void Update(float time)
    {
        if (Object.Get<Camera>() is not { } camera || Choose() is not { } next) return;
        if (next != active)
        {
            (from, blendTime) = (last, next.BlendTime ?? BlendTime);
            blended = hasShot && blendTime > 0 ? 0 : 1;
            active = next;
            Changed?.Invoke(next);
        }
        if (blended < 1) blended = Math.Min(1, blended + time / blendTime);
        var shot = new Shot(next.Transform.Position, next.Look, next.FieldOfView, next.Near, next.Far);
        if (blended < 1) shot = Shot.Between(from, shot, Maths.Smooth(blended));
        last = shot;
        hasShot = true;

        stress = Math.Max(0, stress - time * 1.2f);
        push += pushSpeed * time;
        // A stiff spring that hardly swings past its middle.
        pushSpeed += (push * -120 - pushSpeed * 16) * Math.Min(time, 0.03f);
        var shake = VirtualCamera.Noise((float)Clock.Time * 11) * (stress * stress);
        Transform.SetPose(shot.Position + push + Vector3.Transform(shake * 0.12f, shot.Rotation), shot.Rotation * Maths.FromAngles(shake * 4));
        (camera.FieldOfView, camera.Near, camera.Far) = (shot.FieldOfView, shot.Near, shot.Far);
    }

    private VirtualCamera? Choose()
    {
        VirtualCamera? best = null;
        foreach (var camera in VirtualCamera.Shown)
            if (Layers.Has(Mask, camera.Object.Layer) && (best is null || camera.Priority >= best.Priority)) best = camera;
        return best;
    }

    private readonly record struct Shot(Vector3 Position, Quaternion Rotation, float FieldOfView, float Near, float Far)
    {
        public static Shot Between(in Shot a, in Shot b, float t) => new(
            Vector3.Lerp(a.Position, b.Position, t), Quaternion.Slerp(a.Rotation, b.Rotation, t),
            Maths.Lerp(a.FieldOfView, b.FieldOfView, t), Maths.Lerp(a.Near, b.Near, t), Maths.Lerp(a.Far, b.Far, t));
    }
}
