namespace Orvo.Engine.Graphics;

/// <summary>Leads the camera on the same object from one virtual camera to the next.</summary>
public sealed class CameraBrain : Component
{
    private static readonly List<CameraBrain> Brains = [];
    private VirtualCamera? active;
    private Shot offset, last;
    private Vector3 lastPlace;
    /// <summary>How far the camera is on its way to the present shot, 0 to 1.</summary>
    private float blended = 1;
    /// <summary>How many seconds all of that way takes.</summary>
    private float blendTime;
    private float stress;
    private Vector3 push, pushSpeed;
    private bool hasShot;
    private IslandWalk? walk;

    static CameraBrain() => Loop.Add(Phase.View, UpdateAll);

    public event Action<VirtualCamera>? Changed;

    public VirtualCamera? Active => active.Alive();
    public bool IsBlending => blended < 1;

    /// <summary>Seconds from one shot to the next, unless <see cref="VirtualCamera.BlendTime"/> says otherwise; 0 cuts.</summary>
    public float BlendTime { get; set; } = 1;

    /// <summary>Between shots that lie further apart than this, in metres, the camera cuts: on a longer way the player would only see the world rush by.</summary>
    public float LongestWay { get; set; } = 40;

    /// <summary>What the camera goes round on its way from shot to shot, and never through; that takes up to twice as long.</summary>
    public Island? Island { get; set; }

    /// <summary>The part of the picture in which the shots appear, if that is not the whole.</summary>
    public PictureFrame? Frame { get; set; }

    /// <summary>Only virtual cameras on these layers count.</summary>
    public int Mask { get; set; } = Layers.All;

    /// <summary>Shakes the picture: 0.2 for a kerb, 1 for a crash. Stress adds up and fades within a second or so.</summary>
    public void Shake(float amount) => stress = Math.Min(1, stress + amount);

    /// <summary>Knocks the camera in a direction, in m/s; it swings back.</summary>
    public void Push(Vector3 speed) => pushSpeed += speed;

    /// <summary>Shows the current shot at once, and ends blends, shakes and pushes.</summary>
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

    private void Update(float seconds)
    {
        if (Object.Get<Camera>() is not { } camera || Choose() is not { } next) return;
        var shot = new Shot(next.Transform.Position, next.Look, next.FieldOfView, next.Near, next.Far);
        if (next != active)
        {
            // If something else has moved the camera meanwhile, the way begins where it is now.
            var here = Transform.LocalPosition == lastPlace ? last : new Shot(Transform.Position, Transform.Rotation, camera.FieldOfView, camera.Near, camera.Far);
            blendTime = active.Alive() is { BlendTime: 0 } ? 0 : next.BlendTime ?? BlendTime;
            blended = hasShot && blendTime > 0 && Vector3.Distance(here.Position, shot.Position) < LongestWay ? 0 : 1;
            offset = here.OffsetFrom(shot);
            walk = Island is { } island && blended < 1 ? new IslandWalk(island, here.Position, here.Rotation, shot.Position, shot.Rotation) : null;
            blendTime *= 1 + (walk?.Turn ?? 0);
            active = next;
            Changed?.Invoke(next);
        }
        if (blended < 1) blended = Math.Min(1, blended + seconds / blendTime);
        if (blended < 1)
        {
            var goal = shot;
            shot = shot.Plus(offset, 1 - Maths.Smooth(blended));
            if (walk?.At(goal.Position, goal.Rotation, Maths.Smooth(blended)) is var (position, rotation))
                shot = shot with { Position = position, Rotation = rotation };
        }
        last = shot;
        hasShot = true;
        if (Frame is { } frame)
        {
            var (rotation, lens) = frame.Fit(shot.Rotation, shot.FieldOfView, camera.Aspect);
            shot = shot with { Rotation = rotation, FieldOfView = lens };
        }

        stress = Math.Max(0, stress - seconds * 1.2f);
        push += pushSpeed * seconds;
        // A stiff spring that hardly swings past its middle.
        pushSpeed += (push * -120 - pushSpeed * 16) * Math.Min(seconds, 0.03f);
        var shake = VirtualCamera.Noise((float)Clock.Time * 11) * (stress * stress);
        Transform.SetPose(shot.Position + push + Vector3.Transform(shake * 0.12f, shot.Rotation), shot.Rotation * Maths.FromAngles(shake * 4));
        lastPlace = Transform.LocalPosition;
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
        /// <summary>The difference from another shot to this one.</summary>
        public Shot OffsetFrom(in Shot other) => new(
            Position - other.Position, Rotation * Quaternion.Inverse(other.Rotation), FieldOfView - other.FieldOfView, Near - other.Near, Far - other.Far);

        /// <summary>
        /// This shot with a share of such an offset added. The offset moves along with the shot, so a blend never falls behind a fast car.
        /// </summary>
        public Shot Plus(in Shot offset, float share) => new(
            Position + offset.Position * share, Quaternion.Slerp(Quaternion.Identity, offset.Rotation, share) * Rotation,
            FieldOfView + offset.FieldOfView * share, Near + offset.Near * share, Far + offset.Far * share);
    }
}
