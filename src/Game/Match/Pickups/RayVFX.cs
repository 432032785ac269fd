using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Match.Pickups;

/// <summary>
/// Light that rises from the ground around something and fades towards the sky. The setting for marks on the map and the photo mode can hide it, unless
/// the match needs it.
/// </summary>
public sealed class RayVFX : Component, IIconExtension
{
    private const int FewSides = 14, ManySides = 40;

    /// <summary>A ring of light on the road, and a column above it that is seen from afar.</summary>
    public static readonly Ring[] High = Column(0.75f, 7);

    /// <summary>The same for things that lie about in heaps.</summary>
    public static readonly Ring[] Low =
        [new(1.5f, 0.06f, 0), new(0.9f, 0.05f, 0.34f), new(0.85f, 0.07f, 0.1f), new(0.8f, 0.5f, 0.05f), new(0.7f, 1.5f, 0)];

    /// <summary>A high beacon over something that is looked for all over the map, such as the crown or the start of a street task.</summary>
    public static readonly Ring[] Beacon =
    [
        new(3, 0.06f, 0), new(1.5f, 0.05f, 0.6f), new(1.3f, 0.07f, 0.03f), new(1.1f, 34, 0), new(0.9f, 34, 0), new(1.05f, 0.07f, 0.04f),
        new(0.8f, 0.07f, 0.05f), new(0.7f, 37, 0), new(0.45f, 37, 0), new(0.5f, 0.07f, 0.06f), new(0.25f, 0.07f, 0.08f), new(0.2f, 40, 0),
    ];

    /// <summary>Rings on the ground where something will fall.</summary>
    public static readonly Ring[] Target = [new(2.1f, 0.07f, 0), new(2, 0.08f, 0.9f), new(1.8f, 0.08f, 0.9f), new(1.7f, 0.07f, 0.1f), new(0.5f, 0.07f, 0.25f)];

    /// <summary>Rings round a car or another thing. Their colour tells whose side it is on, or what it is there for.</summary>
    public static readonly Ring[] Halo = [new(3.1f, 0.08f, 0), new(2.95f, 0.1f, 0.9f), new(2.7f, 0.1f, 0.9f), new(2.55f, 0.1f, 0.25f), new(1.7f, 0.08f, 0)];

    /// <summary>A column above a large thing that is hard to make out from afar.</summary>
    public static readonly Ring[] Mast = [new(0.3f, 0.1f, 0.75f), new(0.3f, 12, 0.55f), new(0.25f, 24, 0)];

    /// <summary>The same above a small thing.</summary>
    public static readonly Ring[] Thread = [new(0.13f, 1.5f, 0.5f), new(0.13f, 9, 0.32f), new(0.1f, 24, 0)];

    /// <summary>The border of a place, 1 m from its middle: to be made as wide as the place is. On a slope it stands out of the ground somewhere.</summary>
    public static readonly Ring[] Zone = [new(0.9f, 0.06f, 0), new(0.97f, 0.07f, 0.2f), new(1, 0.08f, 0.7f), new(1, 0.16f, 0.12f), new(1, 0.9f, 0)];

    /// <summary>A low wall round a place that nobody can harm, 1 m from its middle.</summary>
    public static readonly Ring[] Wall = [new(0.9f, 0.07f, 0), new(1, 0.08f, 0.9f), new(1, 0.4f, 0.6f), new(1, 1.2f, 0)];

    // All shapes of a kind share a material, as their colours sit in the corners of the mesh.
    private static readonly Material Light = new("Unlit/Additive") { Name = "Ray" }, Paint = new("Unlit/Transparent") { Name = "Warning" };
    private static readonly Dictionary<(Color, Ring[]), Mesh> Meshes = [];

    private MeshRenderer? drawn;
    private Ring[] shape = High;
    private bool isHidden;
    private float strength = 1;

    /// <summary>A ring of equal light; between two of them it fades from one to the other.</summary>
    public readonly record struct Ring(float Radius, float Height, float Strength);

    public void SetSettings(Color color, Ring[]? look = null)
    {
        shape = look ?? High;
        drawn ??= Object.Add<MeshRenderer>(static ray => (ray.Shadows, ray.ReceivesShadows) = (Shadows.Off, false));
        // Signs are painted: light would fade on a bright road.
        drawn.Material = IsPainted(shape) ? Paint : Light;
        if (!Meshes.TryGetValue((color, shape), out var mesh)) Meshes[(color, shape)] = mesh = Build(color, shape);
        drawn.Mesh = mesh;
        Update();
    }

    public void SetActive(bool value)
    {
        isHidden = !value;
        Update();
    }

    public void SetAlpha(float value)
    {
        strength = value;
        SetActive(value > 0);
    }

    protected override void OnStart()
    {
        if (Current<AllMapIcons>.It is not { } icons) return;
        icons.AddIcon(this);
        SetAlpha(Store.Main.GetFloat(SettingKeys.MarkerVisibility, 1));
    }

    protected override void OnDestroyed() => Current<AllMapIcons>.It?.RemoveIcon(this);

    // Where bombs fall, whose side a car is on, where the goal of a game lies: without these marks nobody could play, so they are never hidden.
    private void Update()
    {
        if (drawn is null) return;
        var isMatch = shape == Target || shape == Halo;
        drawn.Enabled = !isHidden || isMatch;
        drawn.Tint = isMatch ? Color.White : IsPainted(shape) ? Color.White.WithAlpha(AllMapIcons.CoverFor(strength)) : (Color.White * strength).WithAlpha(1);
    }

    // A ring of light on the road, and a tube in three steps above it.
    private static Ring[] Column(float radius, float height) =>
        [new(2 * radius, 0.06f, 0), new(radius, 0.05f, 0.7f), new(radius, 0.07f, 0.2f), new(radius, height * 0.3f, 0.1f), new(0.73f * radius, height, 0)];

    private static bool IsPainted(Ring[] shape) => shape == Target || shape == Halo || shape == Mast || shape == Thread || shape == Zone || shape == Wall;

    private static Mesh Build(Color color, Ring[] rings)
    {
        // Painted shapes can be wide, and need more sides to look round.
        var sides = IsPainted(rings) ? ManySides : FewSides;
        var mesh = new Mesh { Name = "Ray", Positions = new Vector3[rings.Length * (sides + 1)], Colors = new Color[rings.Length * (sides + 1)] };
        var triangles = new List<int>();
        for (var ring = 0; ring < rings.Length; ring++)
            for (var side = 0; side <= sides; side++)
            {
                var (sine, cosine) = MathF.SinCos(side * MathF.Tau / sides);
                var at = ring * (sides + 1) + side;
                mesh.Positions[at] = new Vector3(sine * rings[ring].Radius, rings[ring].Height, cosine * rings[ring].Radius);
                mesh.Colors[at] = IsPainted(rings) ? color.WithAlpha(color.A * rings[ring].Strength) : (color * rings[ring].Strength).WithAlpha(1);
                if (ring == 0 || side == sides) continue;
                var below = at - sides - 1;
                triangles.AddRange([below, at, at + 1, below, at + 1, below + 1]);
            }
        mesh.Triangles = [[.. triangles]];
        return mesh;
    }
}
