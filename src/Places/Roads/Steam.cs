/*
 * Builds one particle cloud on waking, then every frame adds to a shared count of puffs due and,
 * whenever that reaches one, emits a puff at each vent near the main camera.
 */
namespace Orvo.Places.Roads;

/// <summary>Steam out of the vents near the camera. One cloud serves them all.</summary>
internal sealed class Steam : Component
{
    private const float Farthest = 90;
    private const float PuffsPerSecond = 8;
    private Particles cloud = null!;
    /// <summary>
    /// Puffs owed to each vent, as a fraction carried from frame to frame.
    /// </summary>
    private float due;

    public IReadOnlyList<Vector3> Vents { get; set; } = [];

    protected override void OnWake() => cloud = new SceneObject("Steam", Object).Add<Particles>(steam =>
    {
        steam.Material = new Material("Particles/Smoke");
        (steam.Emits, steam.Most, steam.Life, steam.Size) = (false, 120, new Spread(2.2f, 3.4f), new Spread(0.5f, 0.8f));
        (steam.Angle, steam.Spin, steam.Drag) = (new Spread(0, 360), new Spread(-25, 25), 0.35f);
        (steam.Force, steam.ForceInWorld) = (new Vector3(0.35f, 0.25f, 0.1f), true);
        steam.SizeOverLife = Curve.Through((0, 1), (1, 4.5f));
        steam.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.12f, Color.White.WithAlpha(0.5f)), new(1, Color.White.WithAlpha(0)));
    });

    protected override void OnFrame()
    {
        due += Clock.FrameTime * PuffsPerSecond * Quality.Particles;
        if (due < 1 || Camera.Main is not { } camera) return;
        // Keeps only the fraction, so a long frame, or a while without a camera, yields one puff
        // per vent and no burst: 3.4 due emits one and leaves 0.4.
        due -= MathF.Floor(due);
        foreach (var vent in Vents)
            if (Vector3.DistanceSquared(vent, camera.Transform.Position) < Farthest * Farthest) cloud.Emit(vent, Vector3.UnitY * 1.3f);
    }
}
