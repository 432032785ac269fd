using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>Sails of folded paper that the wind turns.</summary>
internal sealed class Pinwheel : Component
{
    public const float Hub = 32;
    private const float Radius = 13, SecondsPerTurn = 13.85f;
    private static readonly string[] Paints = ["#F0405A", "#F5BC1E", "#2FC98C", "#2E9BFF", "#A06BFF", "#FF8A3C"];

    private Transform sails = null!;

    protected override void OnWake()
    {
        var wheel = new SceneObject("Sails", Object);
        sails = wheel.Transform;
        foreach (var (material, mesh) in Sails().Parts)
        {
            // Tangents hold the light that falls on each corner: all of the sun's, as nothing is high enough to shade the sails.
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            // No shadow: a moving one would have to be drawn anew in every frame, all over the map.
            wheel.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, MapMaterials.Find(material), Shadows.Off));
        }
        OnFrame();
    }

    protected override void OnFrame() =>
        sails.SetLocalPose(new Vector3(0, Hub, 3.2f), Maths.FromAngles(0, 0, -MapClock.Share(SecondsPerTurn) * 360));

    private static Clay Sails()
    {
        var clay = new Clay().Of("Toy").Ball("#FFF3DF", Vector3.Zero, new Vector3(1.3f, 1.3f, 0.9f), 12);
        for (var i = 0; i < Paints.Length; i++)
        {
            var (from, to) = (On(i), On(i + 0.78f));
            // Each sail is folded back to the hub at one corner.
            var (tip, fold) = (from * Radius, to * (Radius * 0.62f) + Vector3.UnitZ * 1.7f);
            clay.Add(Sheet(Vector3.Zero, tip, fold), Matrix4x4.Identity, Paints[i]);
        }
        return clay;

        static Vector3 On(float sail)
        {
            var (sin, cos) = MathF.SinCos(sail * MathF.Tau / Paints.Length);
            return new Vector3(sin, cos, 0);
        }
    }

    /// <summary>A triangle that is seen from both sides.</summary>
    private static Mesh Sheet(Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        return new Mesh
        {
            Positions = [a, b, c, a, b, c],
            Normals = [normal, normal, normal, -normal, -normal, -normal],
            Uv = new Vector2[6],
            Triangles = [[0, 1, 2, 5, 4, 3]],
        };
    }
}
