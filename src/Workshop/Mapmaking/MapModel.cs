using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Matches;
using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Workshop.Mapmaking;

/// <summary>How far a thing is seen, and in which pieces it is drawn.</summary>
internal enum Sight
{
    Land, Cliff, Road, Building, Dressing, Small, Forest,

    /// <summary>Reflections in wet streets, seen only from near.</summary>
    Mirror,
    /// <summary>Reflections in the wet floor of a stadium, seen from everywhere.</summary>
    Image,
    /// <summary>Small plants that are drawn only where the quality of the picture is high enough.</summary>
    Lush,
}

/// <summary>A finished map: what one sees, what one drives on and bumps into, and what matches need. Things on it are turned by degrees.</summary>
internal sealed record MapModel
{
    public List<MapPiece> Pieces { get; init; } = [];
    public List<MapSolid> Solids { get; init; } = [];
    public List<MapBox> Boxes { get; init; } = [];
    public List<PropStand> Props { get; init; } = [];
    public List<MapLamp> Lamps { get; init; } = [];
    /// <summary>What throws long shadows.</summary>
    public ShadeGrid Heights { get; init; } = new();

    /// <summary>What hides things behind it, which then need not be drawn: the land, in a city with its houses; empty where nothing is high enough.</summary>
    public ShadeGrid Hills { get; init; } = new();
    public MatchPlan Plan { get; init; } = new();
}

/// <summary>A mesh of one material in one square of the map, with a simpler one for the distance.</summary>
internal sealed record MapPiece(Sight Sight, string Material, Mesh Mesh, Mesh? Far)
{
    /// <summary>
    /// For each corner of the mesh and of the simpler one: sunlight at each time of the day, and last the light of lamps; 0 to 255.
    /// </summary>
    public byte[][] Light { get; init; } = [];
    public byte[][] FarLight { get; init; } = [];

    /// <summary>
    /// A still simpler mesh for the other end of the map. Only woods have one, which are put together from their trees each time: the map's file keeps none.
    /// </summary>
    public Mesh? Distant { get; init; }
}

/// <summary>Triangles that carry cars.</summary>
internal sealed record MapSolid(string Surface, Vector3[] Corners, int[] Triangles);

/// <summary>A box that stops cars: a wall, a trunk, a post.</summary>
internal readonly record struct MapBox(string Surface, Vector3 Center, Vector3 Size, float Turn);

/// <summary>One of the things that stand on a map many times.</summary>
internal readonly record struct PropStand(string Kind, int Variant, Vector3 Place, float Turn, float Size, bool IsSnowy = false)
{
    /// <summary>The thing itself, with snow on it where it lies in the snow.</summary>
    public Prop Prop => IsSnowy ? SnowCover.Find(Kind, Variant) : PropShop.Find(Kind)[Variant];
}

/// <summary>Where the light of a lamp or a lit window hangs. Some lamps burn by day, too: those in tunnels and other dark places.</summary>
internal readonly record struct MapLamp(Vector3 Place, float Range, bool IsAlwaysOn = false)
{
    /// <summary>How far the light of a window reaches over the pavement.</summary>
    public const float Window = 5;
}

/// <summary>How high the land reaches, or the land with large things on it, every few metres: enough for long shadows, and for what hides what.</summary>
internal sealed record ShadeGrid
{
    public const float Spacing = 5;
    public int Side { get; init; }
    /// <summary>Row by row, <see cref="Side"/> in each.</summary>
    public float[] Tops { get; init; } = [];

    public float At(float x, float z)
    {
        var (u, v) = (x / Spacing + Side / 2f, z / Spacing + Side / 2f);
        var (column, row) = ((int)MathF.Floor(u), (int)MathF.Floor(v));
        if (column < 0 || row < 0 || column >= Side - 1 || row >= Side - 1) return 0;
        (u, v) = (u - column, v - row);
        var at = row * Side + column;
        return (Tops[at] * (1 - u) + Tops[at + 1] * u) * (1 - v) + (Tops[at + Side] * (1 - u) + Tops[at + Side + 1] * u) * v;
    }
}
