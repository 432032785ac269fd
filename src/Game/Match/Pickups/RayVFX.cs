namespace Orvo.Game.Match.Pickups;

/// <summary>A column of light that rises from the ground and fades towards the sky.</summary>
public sealed class RayVFX : Component
{
    private const float Height = 7, Foot = 0.75f, Top = 0.55f, Halo = 1.5f;
    private const int Sides = 14;

    // One material for all of them: the colours sit in the corners.
    private static readonly Material Light = new("Unlit/Additive") { Name = "Ray" };
    private static readonly Dictionary<Color, Mesh> Meshes = [];

    private MeshRenderer? drawn;

    public void SetSettings(Color color)
    {
        drawn ??= Object.Add<MeshRenderer>(static ray => (ray.Material, ray.Shadows, ray.ReceivesShadows) = (Light, Shadows.Off, false));
        if (!Meshes.TryGetValue(color, out var mesh)) Meshes[color] = mesh = Build(color);
        drawn.Mesh = mesh;
    }

    // A ring of light on the road, and a tube in three steps above it.
    private static Mesh Build(Color color)
    {
        (float Radius, float Height, float Strength)[] rings =
            [(Halo, 0.06f, 0), (Foot, 0.05f, 0.7f), (Foot, 0.07f, 0.2f), (Foot, Height * 0.3f, 0.1f), (Top, Height, 0)];
        var mesh = new Mesh { Name = "Ray", Positions = new Vector3[rings.Length * (Sides + 1)], Colors = new Color[rings.Length * (Sides + 1)] };
        var triangles = new List<int>();
        for (var ring = 0; ring < rings.Length; ring++)
            for (var side = 0; side <= Sides; side++)
            {
                var (sine, cosine) = MathF.SinCos(side * MathF.Tau / Sides);
                var at = ring * (Sides + 1) + side;
                mesh.Positions[at] = new Vector3(sine * rings[ring].Radius, rings[ring].Height, cosine * rings[ring].Radius);
                mesh.Colors[at] = (color * rings[ring].Strength).WithAlpha(1);
                if (ring == 0 || side == Sides) continue;
                var below = at - Sides - 1;
                triangles.AddRange([below, at, at + 1, below, at + 1, below + 1]);
            }
        mesh.Triangles = [[.. triangles]];
        return mesh;
    }
}
