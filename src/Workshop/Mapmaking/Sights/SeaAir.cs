/*
 * Moves a flock of gulls and kites above a map with no state from frame to frame: each pose is
 * worked out afresh from MapClock, so a skipped frame shifts nothing. Both components build their
 * meshes in code, hang them on renderers in OnWake and then call OnFrame once, so that the first
 * pose is set at once. After that only transforms change.
 */
using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>A flock that glides round over the shore, and beats its wings now and then.</summary>
internal sealed class Gulls : Component
{
    private const float Radius = 22, SecondsPerTurn = 19, SecondsPerBeat = 0.7f;
    private const int Birds = 9;
    /// <summary>
    /// One mesh serves all flocks, so a change to it shows in each of them.
    /// </summary>
    private static readonly Mesh Flock = Make();
    private Transform birds = null!;

    protected override void OnWake()
    {
        // The pose and the squash go to a child, which leaves this object's own transform as the
        // fixed centre of the circle.
        birds = new SceneObject("Flock", Object).Transform;
        birds.Object.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (Flock, MapMaterials.Find("Plain"), Shadows.Off));
        OnFrame();
    }

    protected override void OnFrame()
    {
        var turn = MapClock.Share(SecondsPerTurn);
        // For a third of the way they beat their wings; then these are held still.
        var beat = Maths.Smooth((MathF.Sin(turn * MathF.Tau) - 0.3f) * 4);
        birds.SetLocalPose(new Vector3(0, 17 + 3 * MathF.Sin(turn * MathF.Tau), 0), Maths.FromAngles(0, turn * 360, 0));
        // At full beat the height scale swings between 1 and -0.8; below zero the flock is
        // mirrored, which puts the wing tips under the bodies.
        birds.LocalScale = new Vector3(1, 1 - beat * (0.9f + 0.9f * MathF.Sin(MapClock.Share(SecondsPerBeat) * MathF.Tau)), 1);
    }

    private static Mesh Make()
    {
        var (clay, random) = (new Clay(), new Random(4));
        for (var i = 0; i < Birds; i++)
        {
            // The fixed seed and the order of these draws decide the flock. Birds spread over 1.7
            // radians, about 97 degrees, and 16 to 28 m from the centre, each turned along the
            // circle: at angle 0 it faces +X.
            var (sin, cos) = MathF.SinCos(random.NextSingle() * 1.7f);
            clay.At(new Vector3(sin, 0, cos) * (Radius + random.NextSingle() * 12 - 6), MathF.Atan2(cos, -sin) * Maths.ToDegrees)
                .Ball("#FFFFFF", Vector3.Zero, new Vector3(0.13f, 0.11f, 0.42f), 6);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Blade("#F4F6F8", new Vector3(side * 0.06f, 0, 0), new Vector3(side * 0.75f, 0.28f, 0.08f), 0.42f)
                    .Blade("#C6CED6", new Vector3(side * 0.62f, 0.24f, 0.05f), new Vector3(side * 1.35f, 0.16f, -0.18f), 0.26f);
        }
        // Only the first part is kept, so all shapes above must share one material.
        var mesh = clay.Parts[0].Mesh;
        mesh.Tangents = new Vector4[mesh.Positions.Length];
        Array.Fill(mesh.Tangents, Vector4.UnitX);
        return mesh;
    }
}

/// <summary>A kite on its line. Whoever holds it sits somewhere in the sand.</summary>
internal sealed class Kite : Component
{
    private const float Length = 30;
    private static readonly string[] Cloths = ["#E8452F", "#F7B51E", "#1E9FD6", "#EF6FA0", "#2FB58A"];

    /// <summary>
    /// Must be set before OnWake, which builds line and cloth from it, and not be negative, as it
    /// picks from Cloths by remainder.
    /// </summary>
    public int Variant { get; set; }

    protected override void OnWake()
    {
        foreach (var (material, mesh) in Make().Parts)
        {
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            Object.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, MapMaterials.Find(material), Shadows.Off));
        }
        OnFrame();
    }

    protected override void OnFrame()
    {
        // Variants differ in rhythm: 0 sways in 7 s and nods in 4.6 s, 2 in 9 s and 6 s.
        var (sway, nod) = (MapClock.Share(7 + Variant) * MathF.Tau, MapClock.Share(4.6 + Variant * 0.7) * MathF.Tau);
        Transform.LocalRotation = Maths.FromAngles(4 * MathF.Sin(nod), 24 + Variant * 7 + 9 * MathF.Sin(sway), 3 * MathF.Sin(sway * 2));
    }

    private Clay Make()
    {
        var (clay, top) = (new Clay(), new Vector3(0, 0.78f, 0.62f) * (Length + Variant * 3));
        var (one, other) = (Cloths[Variant % 5], Cloths[(Variant + 2) % 5]);
        clay.Twig("#F4F1E8", Vector3.Zero, top, 0.03f, 0.03f);
        // Mirroring by X alone works because top lies at X = 0.
        Vector3 head = top + new Vector3(0, 2, 0.9f), foot = top - new Vector3(0, 2.9f, 0.3f), left = top + new Vector3(-1.8f, 0.5f, 0.2f), right = left with { X = 1.8f };
        Sheet(one, head, top, left);
        Sheet(other, head, right, top);
        Sheet(other, left, top, foot);
        Sheet(one, top, right, foot);
        for (var i = 0; i < 7; i++)
        {
            var knot = foot + new Vector3(MathF.Sin(i * 0.9f) * 0.5f, -0.9f * (i + 1), 0.35f * i);
            Sheet(i % 2 == 0 ? one : "#FFF8EC", knot + new Vector3(-0.4f, 0.2f, 0), knot + new Vector3(0.4f, 0.2f, 0), knot - Vector3.UnitY * 0.35f);
        }
        return clay;

        // The triangle is listed in both windings, so the cloth shows from either side.
        void Sheet(string color, Vector3 a, Vector3 b, Vector3 c) =>
            clay.Add(Clay.Faceted(new Mesh { Positions = [a, b, c], Triangles = [[0, 1, 2, 2, 1, 0]] }), Matrix4x4.Identity, color);
    }
}
