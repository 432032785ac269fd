using System.Collections.Concurrent;
using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Lays snow on whatever looks up to the sky. It is part of the colours of the corners, so it costs no time while one drives.</summary>
internal static class SnowCover
{
    private static readonly Color Fresh = Color.Hex("#DEE6EF"), Blue = Color.Hex("#B4C6DC"), Twigs = Color.Hex("#6C5E5C"), Trodden = Color.Hex("#B4BCC6");
    private static readonly ConcurrentDictionary<(string, int), Prop> Covered = [];

    /// <summary>The colour of lying snow: blown together here, thinner there.</summary>
    public static Color At(Vector3 place) => Color.Lerp(Fresh, Blue, 0.3f + 0.9f * PlaneNoise.Layers(new Vector2(place.X, place.Z) * 0.045f, 2, 71));

    /// <summary>A thing with snow on it.</summary>
    public static Prop Find(string kind, int variant) => Covered.GetOrAdd((kind, variant), static thing =>
    {
        var prop = PropShop.Find(thing.Item1)[thing.Item2];
        if (prop.IsWintry) return prop;
        if (thing.Item1 is "plane tree" or "maple" or "cherry" or "poplar") return PropShop.BareTree(prop, thing.Item1, thing.Item2);
        return prop with { Near = Over(prop.Near), Far = Over(prop.Far), Distant = Over(prop.Distant) };

        static (string, Mesh)[] Over((string Material, Mesh Mesh)[] parts) => [.. parts.Select(static part => (part.Material, Cover(part.Mesh, part.Material)))];
    });

    /// <summary>
    /// Covers the ground, the roofs and all that is built. Where people drive, snow is pressed firm and paint shows through it; the roads themselves have
    /// their own: see <see cref="Roads.RoadMesher"/>.
    /// </summary>
    public static List<MapPiece> Over(List<MapPiece> pieces, IReadOnlyList<(Vector3 Place, float Reach)> swept) =>
        [.. pieces.AsParallel().AsOrdered().Select(piece =>
        {
            var material = piece.Sight is Sight.Land or Sight.Road || piece.Material == "Road" ? GroundOf(piece) : piece.Material;
            var share = piece switch { { Sight: Sight.Road, Material: "Road" } => 0.45f, { Material: "Road" or "Apron" } => 0.85f, _ => 1 };
            return piece with { Material = material, Mesh = Cover(piece.Mesh), Far = piece.Far is { } far ? Cover(far) : null };

            Mesh Cover(Mesh mesh) => SnowCover.Cover(mesh, piece.Material, share, swept);
        })];

    private static string GroundOf(MapPiece piece) => piece.Material switch
    {
        "Road" when piece.Sight != Sight.Road => "Slush",
        "Apron" => "Slush",
        "Grass" or "Paving" or "Sand" or "Gravel" => "Drifts",
        "Water" => "Cold water",
        var other => other,
    };

    private static Mesh Cover(Mesh mesh, string material, float share = 1, IReadOnlyList<(Vector3 Place, float Reach)>? swept = null)
    {
        // Snow melts on lamps and in water; ploughed roads are drawn with their own snow.
        if (material is "Lamps" or "Tunnel lamps" or "Water" or "Neon" or "Posters" or "Signs" or "Tracks" or "Slush" or "Drifts") return mesh;
        var colors = new Color[mesh.Positions.Length];
        for (var i = 0; i < colors.Length; i++)
        {
            var (own, place) = (mesh.Colors.Length > 0 ? mesh.Colors[i] : Color.White, mesh.Positions[i]);
            var cover = swept?.Any(spot => Vector3.DistanceSquared(spot.Place, place) < spot.Reach * spot.Reach) == true ? 0.15f : share;
            colors[i] = (material == "Leaves" ? OnLeaves(own, mesh, i) : Color.Lerp(own, At(place), cover * Lies(mesh.Normals[i], 0.35f, 0.75f) * own.A))
                .WithAlpha(own.A);
        }
        return new Mesh { Name = mesh.Name, Positions = mesh.Positions, Normals = mesh.Normals, Uv = mesh.Uv, Colors = colors, Triangles = mesh.Triangles };
    }

    /// <summary>Crowns are bare below and between their branches, and carry snow on top; what grows low sticks out of it.</summary>
    private static Color OnLeaves(Color own, Mesh mesh, int i)
    {
        if (mesh.Uv.Length == 0 || mesh.Uv[i] != TreeCrown.Leafy) return Color.Lerp(Color.Lerp(own, Twigs, 0.6f), Trodden, 0.45f);
        var light = (own.R + own.G + own.B) / 3;
        return Color.Lerp(Color.Lerp(own, Twigs, 0.8f), At(mesh.Positions[i]), Lies(mesh.Normals[i], -0.35f, 0.45f) * (0.35f + 0.9f * light));
    }

    /// <summary>How much snow stays on a face: none where its normal points up less than the first number, and all from the second one on.</summary>
    private static float Lies(Vector3 normal, float from, float to) => Maths.Smooth((normal.Y - from) / (to - from));
}
