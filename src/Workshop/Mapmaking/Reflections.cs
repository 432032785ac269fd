using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Sights;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking;

/// <summary>
/// The reflections in wet streets and on the hosed floor of a stadium: every lit front, sign and lamp once more, upside down below the ground. The
/// shader "Neon/Mirrored" draws them onto the road.
/// </summary>
internal sealed class Reflections(MapDesign design, Land land, IReadOnlyList<PropStand> props)
{
    /// <summary>Fronts and signs that begin higher are left out: their reflections would lie beyond the houses across the street.</summary>
    private const float Highest = 22;

    /// <summary>How many metres the mirror lies above the asphalt, so that no bump hides the reflections.</summary>
    private const float Lift = 0.05f;

    /// <summary>
    /// Each corner stores the height of its street in its colour's alpha, as a share of this height in metres: in steps of 5 cm. The shaders
    /// have the same number.
    /// </summary>
    private const float Scale = 12.75f;
    private static readonly Color LampGlow = Color.Hex("#FFDDB8");
    private readonly MeshBook book = new(design.Reach);

    /// <summary>The height of the wet streets; none in a dry place.</summary>
    private float? Level => design.Land.Numbers.TryGetValue("rain", out var level) ? level : null;

    /// <summary>The map's pieces with the reflections on its wet ground: after rain, or where a stadium's floor was hosed.</summary>
    public List<MapPiece> Pour(List<MapPiece> pieces)
    {
        if (design.Stadium is { } stadium && design.Land.Numbers.TryGetValue("hosed", out var floor)) return Hose(pieces, stadium, floor);
        if (Level is not { } level) return pieces;
        foreach (var piece in pieces)
            if (piece is { Sight: Sight.Building, Material: "Neon" or "Night floors" }) Mirror(piece, level);
        // Only lamps that are bright enough for a street.
        foreach (var stand in props)
            if (stand.Prop is { Lamp: { } lamp, LampRange: > 10 }) Streak(stand, lamp);
        return [.. pieces.Select(static piece => piece.Material is "Road" or "Paving" ? piece with { Material = "Wet " + piece.Material } : piece),
            .. book.ToPieces()];
    }

    /// <summary>The floor of a stadium shows all boards and floodlights around it.</summary>
    private List<MapPiece> Hose(List<MapPiece> pieces, StadiumDesign stadium, float level)
    {
        foreach (var piece in pieces)
            if (piece is { Sight: Sight.Building, Material: "Ribbon" or "Posters" })
                foreach (var corners in Quads(piece.Mesh)) Board(piece.Mesh, corners, piece.Material + " below", level, Sight.Image);
        foreach (var (lamp, _) in Stadium.Banks(stadium)) Streak(lamp, level, new Vector2(3.4f, 22), 1, (Sight.Image, "Ribbon below", Ribbons.Brightest));
        return [.. pieces.Select(static piece => piece.Material is "Road" or "Apron" ? piece with { Material = "Hosed " + piece.Material } : piece),
            .. book.ToPieces()];
    }

    /// <summary>Signs and walls are quads: two triangles with a side in common.</summary>
    private static IEnumerable<int[]> Quads(Mesh mesh)
    {
        var list = mesh.Triangles[0];
        for (var i = 0; i + 5 < list.Length; i += 3)
        {
            if (list[i] != list[i + 3] || list[i + 2] != list[i + 4]) continue;
            yield return [list[i], list[i + 1], list[i + 2], list[i + 5]];
            i += 3;
        }
    }

    private void Mirror(MapPiece piece, float level)
    {
        var mesh = piece.Mesh;
        foreach (var corners in Quads(mesh))
        {
            var (foot, ahead) = (Flat(mesh.Positions[corners[0]]), Flat(mesh.Normals[corners[0]]) * 4);
            if (land.DistanceToWay(foot + ahead) <= 0.5f) Board(mesh, corners, piece.Material + " below", level);
            // Signs hang beside a raised road as well as in front of it.
            var aside = new Vector2(ahead.Y, -ahead.X);
            if (piece.Material == "Neon" && (land.DeckOver(foot + ahead) ?? land.DeckOver(foot + aside) ?? land.DeckOver(foot - aside)) is { } deck)
                Board(mesh, corners, "Neon on deck", deck);
        }

        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    /// <summary>Adds the reflection of an upright quad, whose corners run around it.</summary>
    private void Board(Mesh mesh, int[] corners, string material, float level, Sight sight = Sight.Mirror)
    {
        // Turns the corners until the first and the last one are the lower ones. Faces that lie flat have no reflection.
        while (mesh.Positions[corners[0]].Y + mesh.Positions[corners[3]].Y > mesh.Positions[corners[1]].Y + mesh.Positions[corners[2]].Y - 0.01f)
        {
            if (MathF.Abs(mesh.Normals[corners[0]].Y) > 0.1f) return;
            corners = [.. corners[1..], corners[0]];
        }
        var (normal, foot) = (mesh.Normals[corners[0]], mesh.Positions[corners[0]]);
        var (low, high) = (Math.Max(level, foot.Y), mesh.Positions[corners[1]].Y);
        if (high <= level || high - low < 0.3f && !IsLong() || low > Highest || Vector3.Distance(foot, mesh.Positions[corners[3]]) < 0.2f) return;
        // Ripples stretch each light towards the eye and away from it. Thin lines are only a glow here: sharp ones would look like paint on the road.
        var isLine = high - low < 0.5f;
        var blur = Math.Min((high - low) * 0.3f + (isLine ? 2.2f : 0.5f), low - level);
        var page = book.At(sight, material, sight == Sight.Image ? Vector3.Zero : foot).Near;
        page.Quad(Corner(0, low, 1), Corner(3, low, 1), Corner(2, high, 1), Corner(1, high, 1));
        var (fade, crest) = (low - blur, high + (high - low) * 0.3f + (isLine ? 2.2f : 0.5f));
        if (blur > 0.1f) page.Quad(Corner(0, fade, 0), Corner(3, fade, 0), Corner(3, low, 1), Corner(0, low, 1));
        page.Quad(Corner(1, high, 1), Corner(2, high, 1), Corner(2, crest, 0), Corner(1, crest, 0));

        // Lines of light are kept although they are thin.
        bool IsLong() => Vector3.Distance(foot, mesh.Positions[corners[3]]) > 2;

        int Corner(int number, float up, float strength)
        {
            var place = mesh.Positions[corners[number]];
            var color = mesh.Colors[corners[number]] * (isLine ? strength * 0.3f : strength);
            return page.Corner(place with { Y = (level + Lift) * 2 - up }, normal, mesh.Uv[corners[number]], color.WithAlpha((level + Lift) / Scale));
        }
    }

    private void Streak(PropStand stand, Vector3 lamp) =>
        // The lamp stands on the pavement, a little higher than the road that reflects it.
        Streak(stand.Place + Vector3.Transform(lamp * stand.Size, Maths.FromAngles(0, stand.Turn, 0)), stand.Place.Y - 0.12f, new Vector2(1.15f, 5.5f), 0.42f,
            (Sight.Mirror, "Neon below", NeonSigns.Brightest));

    /// <summary>A lamp's reflection is a long soft streak, the same from every side: bright in its middle and faded out at its rim.</summary>
    private void Streak(Vector3 lamp, float level, Vector2 size, float strength, (Sight Sight, string Material, Vector2 Uv) look)
    {
        const float Core = 0.38f;
        const int Parts = 10;
        var (bright, faint) = (LampGlow * strength, LampGlow * (strength * 0.31f));
        var middle = lamp with { Y = level * 2 - lamp.Y };
        var page = book.At(look.Sight, look.Material, look.Sight == Sight.Image ? Vector3.Zero : middle).Near;
        foreach (var across in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitZ])
            for (var part = 0; part < Parts; part++)
            {
                page.Triangle(Corner(middle, bright), Corner(Rim(across, part, Core), faint), Corner(Rim(across, part + 1, Core), faint));
                page.Quad(Corner(Rim(across, part, Core), faint), Corner(Rim(across, part, 1), Color.Black), Corner(Rim(across, part + 1, 1), Color.Black),
                    Corner(Rim(across, part + 1, Core), faint));
            }

        Vector3 Rim(Vector3 across, int part, float share)
        {
            var (sin, cos) = MathF.SinCos(part * MathF.Tau / Parts);
            return middle + (across * (sin * size.X) + Vector3.UnitY * (cos * size.Y)) * share;
        }

        int Corner(Vector3 place, Color color) => page.Corner(place, Vector3.UnitY, look.Uv, color.WithAlpha(level / Scale));
    }
}
