using Orvo.Engine.Physics;

namespace Orvo.Places.Roads;

/// <summary>
/// Snow in the air around the camera. The graphics card moves the flakes; this class only tells how many there are, and whether a roof keeps them
/// off.
/// </summary>
internal sealed class Snowfall : Component
{
    private const int Most = 1100;
    /// <summary>Metres above the camera up to which a roof keeps the snow off, and the seconds between two looks for one.</summary>
    private const float Roof = 45, BetweenLooks = 0.15f, FadeSeconds = 0.7f;

    private readonly Material flakes = new Material("Snowfall") { Name = "Snowfall" };
    private MeshRenderer drawn = null!;
    private Vector3? last;
    private float nextLook, strength = 1;
    private bool isCovered;

    protected override void OnWake() => drawn = new SceneObject("Flakes", Object).Add<MeshRenderer>(flying =>
    {
        (flying.Material, flying.Shadows, flying.ReceivesShadows, flying.ReceivesProjections) = (flakes, Shadows.Off, false, false);
        flying.LocalBounds = new Bounds(new Vector3(-1e5f), new Vector3(1e5f));
    });

    protected override void OnEnabled()
    {
        Quality.Changed += Fill;
        Fill();
    }

    protected override void OnDisabled() => Quality.Changed -= Fill;

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var eye = camera.Transform.Position;
        // A camera that jumps to another place has not flown there.
        var velocity = last is { } before && Vector3.Distance(before, eye) < 5 ? (eye - before) / Math.Max(Clock.FrameTime, 0.001f) : Vector3.Zero;
        last = eye;
        if ((nextLook -= Clock.FrameTime) < 0)
            (nextLook, isCovered) = (BetweenLooks, PhysicsWorld.Ray(eye + Vector3.UnitY * Roof, -Vector3.UnitY, Roof - 0.5f, out _));
        strength = Maths.MoveTowards(strength, isCovered ? 0 : 1, Clock.FrameTime / FadeSeconds);
        flakes.Set("_Color", Color.White.WithAlpha(strength)).Set("_Motion", new Vector4(velocity, 0));
        drawn.Enabled = strength > 0;
    }

    private void Fill()
    {
        var (count, random) = ((int)(Most * Quality.Particles), new Random(5));
        var mesh = new Mesh
        {
            Name = "Flakes",
            Positions = new Vector3[count * 4],
            Normals = new Vector3[count * 4],
            Uv = new Vector2[count * 4],
            Triangles = [new int[count * 6]],
        };
        for (var flake = 0; flake < count; flake++)
        {
            // The shader reads from the normal how a flake falls and dances, and how large it is.
            var (place, kind) = (Any() * 100, Any());
            for (var corner = 0; corner < 4; corner++)
            {
                var i = flake * 4 + corner;
                (mesh.Positions[i], mesh.Normals[i], mesh.Uv[i]) = (place, kind, new Vector2(corner is 0 or 3 ? -1 : 1, corner < 2 ? -1 : 1));
            }
            foreach (var (i, corner) in (ReadOnlySpan<(int, int)>)[(0, 0), (1, 1), (2, 2), (3, 0), (4, 2), (5, 3)])
                mesh.Triangles[0][flake * 6 + i] = flake * 4 + corner;
        }
        drawn.Mesh = mesh;

        Vector3 Any() => new(random.NextSingle(), random.NextSingle(), random.NextSingle());
    }
}
