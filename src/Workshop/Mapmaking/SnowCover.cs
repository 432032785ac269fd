using System.Collections.Concurrent;

namespace Orvo.Workshop.Mapmaking;

/// <summary>Lays snow on whatever looks up to the sky. It is part of the colours of the corners, so nobody pays for it while he drives.</summary>
internal static class SnowCover
{
    private static readonly Color Fresh = Color.Hex("#F1F5FA"), Blue = Color.Hex("#CFDCEC"), Twigs = Color.Hex("#6C5E5C"), Trodden = Color.Hex("#C9D0D8");
    private static readonly ConcurrentDictionary<(string, int), Prop> Covered = [];

    /// <summary>The colour of lying snow: blown together here, thinner there.</summary>
    public static Color At(Vector3 place) => Color.Lerp(Fresh, Blue, 0.3f + 0.9f * PlaneNoise.Layers(new Vector2(place.X, place.Z) * 0.045f, 2, 71));

    /// <summary>A thing with snow on it.</summary>
    public static Prop Find(string kind, int variant) => Covered.GetOrAdd((kind, variant), static thing =>
    {
        var prop = PropShop.Find(thing.Item1)[thing.Item2];
        return prop with { Near = Over(prop.Near), Far = Over(prop.Far), Distant = Over(prop.Distant) };

        static (string, Mesh)[] Over((string Material, Mesh Mesh)[] parts) => [.. parts.Select(static part => (part.Material, Cover(part.Mesh, part.Material)))];
    });

    /// <summary>Covers the ground, the roofs and all that is built. Roads, on which people drive, are not left to the sky: see <see cref="RoadMesher"/>.</summary>
    public static List<MapPiece> Over(List<MapPiece> pieces) => [.. pieces.AsParallel().AsOrdered().Select(static piece =>
    {
        var isGround = piece.Sight is Sight.Land or Sight.Road;
        var share = piece is { Sight: Sight.Road, Material: "Road" } ? 0.72f : 1;
        return piece with
        {
            Material = isGround && piece.Material is "Grass" or "Paving" or "Apron" or "Sand" or "Gravel" || piece is { Sight: Sight.Land, Material: "Road" }
                ? "Snow" : piece.Material,
            Mesh = Cover(piece.Mesh, piece.Material, share),
            Far = piece.Far is { } far ? Cover(far, piece.Material, share) : null,
        };
    })];

    private static Mesh Cover(Mesh mesh, string material, float share = 1)
    {
        // Snow melts on lamps, water swallows it, and the ploughed road has its own.
        if (material is "Lamps" or "Tunnel lamps" or "Water" or "Neon" or "Posters" or "Signs" or "Tracks" or "Slush" or "Snow") return mesh;
        var colors = new Color[mesh.Positions.Length];
        for (var i = 0; i < colors.Length; i++)
        {
            var own = mesh.Colors.Length > 0 ? mesh.Colors[i] : Color.White;
            colors[i] = (material == "Leaves" ? OnLeaves(own, mesh, i) : Color.Lerp(own, At(mesh.Positions[i]), share * Lies(mesh.Normals[i], 0.35f, 0.75f) * own.A))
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

    /// <summary>How much stays on a face: none on one that is steeper than the first number says, all from the second on.</summary>
    private static float Lies(Vector3 normal, float from, float to) => Maths.Smooth((normal.Y - from) / (to - from));
}
