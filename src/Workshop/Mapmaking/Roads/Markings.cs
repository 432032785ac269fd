using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>Paints lines, rings, fields and names on the ground.</summary>
internal sealed class Markings(MapDesign design, RoadNet net, Floor floor, MeshBook book)
{
    /// <summary>How high lines, fields, whole painted grounds and tyre marks lie over the ground.</summary>
    private const float Lift = 0.045f, FieldLift = 0.035f, GroundLift = 0.025f, MarkLift = 0.055f;

    /// <summary>The length of the pieces in which paint is laid.</summary>
    private const float Piece = 2.4f;
    /// <summary>The length of these pieces on level roads and decks, where no line is dashed.</summary>
    private const float LevelPiece = 4.8f;
    /// <summary>The greatest width of such a piece. Wider paint is a whole painted ground.</summary>
    private const float Widest = 5;

    /// <summary>How much higher each further coat of the same kind of paint lies.</summary>
    private const float Coat = 0.0015f;
    private const int MostCoats = 6;
    private static readonly Color Rut = Color.Hex("#9A5A34"), Furrow = Color.Hex("#B48E58");

    /// <summary>Areas of loose ground, in which tyres leave ruts.</summary>
    private readonly AreaDesign[] pits = [.. design.Land.Areas.Where(static area => area.Kind is "clay" or "beach")];

    /// <summary>How many coats of one kind of paint lie on each square metre so far.</summary>
    private readonly Dictionary<(int X, int Z, float Lift), int> coats = [];

    public void Build()
    {
        foreach (var paint in design.Paint)
        {
            if (paint.Text.Length > 0) Write(paint);
            else if (paint.Skids > 0) Skid(paint);
            else if (paint.Road.Length > 0) Follow(paint);
            else Draw(paint, [.. Line(paint)]);
        }
    }

    private static IEnumerable<Vector2> Line(PaintDesign paint)
    {
        if (paint.Circle is [var x, var z, var radius])
        {
            var (from, to) = (paint.Arc[0] * Maths.ToRadians, paint.Arc[1] * Maths.ToRadians);
            var count = (int)MathF.Ceiling((to - from) * Math.Max(5, radius / Piece));
            for (var i = 0; i <= count; i++)
            {
                var (sin, cos) = MathF.SinCos(from + (to - from) * i / count);
                yield return new Vector2(x + sin * radius, z + cos * radius);
            }
            yield break;
        }
        // On a level road or deck, longer pieces are enough.
        var longest = paint is { Height: not null, Dash: null } ? LevelPiece : Piece;
        for (var i = 1; i < paint.Points.Length; i++)
        {
            var (a, b) = (new Vector2(paint.Points[i - 1][0], paint.Points[i - 1][1]), new Vector2(paint.Points[i][0], paint.Points[i][1]));
            var count = (int)MathF.Ceiling(Vector2.Distance(a, b) / longest);
            for (var piece = i == 1 ? 0 : 1; piece <= count; piece++) yield return Vector2.Lerp(a, b, piece / (float)count);
        }
    }

    private void Draw(PaintDesign paint, Vector2[] line)
    {
        var (color, walked) = (Color.Hex(paint.Color), 0f);
        var columns = (int)MathF.Ceiling(paint.Width / Widest);
        // Lines lie over fields, and fields over whole painted grounds.
        var lift = paint.Skids > 0 ? MarkLift : paint.Width > Widest ? GroundLift : paint.Width > 1 ? FieldLift : Lift;
        if (paint.Skids == 0) lift += Cover(line, paint.Width / 2, lift) * Coat;
        for (var i = 1; i < line.Length; i++)
        {
            var (a, b) = (line[i - 1], line[i]);
            var on = paint.Dash is not [var stroke, var gap] || walked % (stroke + gap) < stroke;
            walked += Vector2.Distance(a, b);
            if (!on) continue;
            var (sideA, sideB) = (Side(i - 1), Side(i));
            // Tyres leave rubber on hard ground, and ruts in clay and sand, up and down their slopes.
            var pit = pits.FirstOrDefault(pit => Areas.Distance(pit.Points, a) < 0);
            var (tone, height) = pit is not null && paint.Skids > 0 ? (pit.Kind == "clay" ? Rut : Furrow, null) : (color, paint.Height);
            var material = paint.Glows ? "Light lines" : pit is null ? "Road" : "Sand";
            for (var column = 0; column < columns; column++)
            {
                var (from, to) = (column / (float)columns * 2 - 1, (column + 1f) / columns * 2 - 1);
                Lay([a + sideA * from, b + sideB * from, b + sideB * to, a + sideA * to], tone, height, lift, material);
            }
        }

        Vector2 Side(int i)
        {
            var way = Vector2.Normalize(line[Math.Min(i + 1, line.Length - 1)] - line[Math.Max(i - 1, 0)]);
            return new Vector2(way.Y, -way.X) * (paint.Width / 2);
        }
    }

    /// <summary>Counts the coats under a new line and adds the line's own.</summary>
    private int Cover(Vector2[] line, float reach, float lift)
    {
        var covered = new HashSet<(int, int, float)>();
        for (var i = 1; i < line.Length; i++)
        {
            var (low, high) = (Vector2.Min(line[i - 1], line[i]) - new Vector2(reach), Vector2.Max(line[i - 1], line[i]) + new Vector2(reach));
            for (var z = (int)MathF.Floor(low.Y); z < high.Y; z++)
                for (var x = (int)MathF.Floor(low.X); x < high.X; x++)
                    covered.Add((x, z, lift));
        }
        var under = Math.Min(covered.Select(place => coats.GetValueOrDefault(place)).DefaultIfEmpty().Max(), MostCoats - 1);
        foreach (var place in covered) coats[place] = under + 1;
        return under;
    }

    /// <summary>Paints a line along a road, from junction to junction.</summary>
    private void Follow(PaintDesign paint)
    {
        foreach (var section in net.Sections.Where(section => section.Road.Design.Name == paint.Road))
            Draw(paint, [.. section.Spots.Skip(paint.Skip).Select(spot => new Vector2(spot.Place.X, spot.Place.Z) + new Vector2(spot.Side.X, spot.Side.Z) * paint.Across)]);
    }

    /// <summary>What tyres left behind: pairs of bent lines, here and there a full turn.</summary>
    private void Skid(PaintDesign paint)
    {
        var random = new Random(design.Seed + paint.Skids);
        var (x, z, reach) = (paint.Circle![0], paint.Circle[1], paint.Circle[2]);
        for (var i = 0; i < paint.Skids; i++)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var away = MathF.Sqrt(random.NextSingle()) * reach;
            var (radius, from) = (random.Next(4) == 0 ? 5 + random.NextSingle() * 3 : 14 + random.NextSingle() * 40, random.NextSingle() * 360);
            var length = radius < 8 ? 360 : 20 + random.NextSingle() * 50;
            foreach (var wheel in (ReadOnlySpan<float>)[-0.8f, 0.8f])
            {
                var mark = paint with { Circle = [x + sin * away, z + cos * away, radius + wheel], Arc = [from, from + length], Width = 0.24f };
                Draw(mark, [.. Line(mark)]);
            }
        }
    }

    private void Lay(Vector2[] corners, Color color, float? height, float lift, string material)
    {
        var places = new Vector3[4];
        for (var i = 0; i < 4; i++)
        {
            if (HeightAt(corners[i], height) is not { } up) return;
            places[i] = new Vector3(corners[i].X, up + lift, corners[i].Y);
        }
        var (near, far) = book.At(Sight.Road, material, places[0]);
        foreach (var page in new[] { near, far })
        {
            var indices = places.Select(place => page.Corner(place, Vector3.UnitY, new Vector2(place.X, place.Z) / (material == "Sand" ? 9 : 4.5f), color)).ToArray();
            page.Quad(indices[0], indices[1], indices[2], indices[3]);
        }
    }

    private void Write(PaintDesign paint)
    {
        var place = new Vector2(paint.Points[0][0], paint.Points[0][1]);
        if (HeightAt(place, paint.Height) is not { } up) throw new InvalidDataException($"There is no ground for \"{paint.Text}\" at {place}.");
        book.At(Sight.Road, "Signs", new Vector3(place.X, up, place.Y)).Near.Add(Signs.Board(paint.Text, paint.Width, paint.Width / 4),
            Maths.Pose(new Vector3(place.X, up + Lift * 1.5f, place.Y), Maths.FromAngles(0, paint.Turn + 180, 0) * Maths.FromAngles(-90, 0, 0), Vector3.One),
            Color.White);
    }

    /// <summary>
    /// The height on which paint lies. Roads and decks are not part of the floor, so their height must be given. Nothing is painted where the floor is
    /// not level with a given height.
    /// </summary>
    private float? HeightAt(Vector2 place, float? height)
    {
        const float Level = 0.06f, Deck = 3;
        if (!floor.At(place, out var ground, out _)) return height;
        if (height is not { } given) return ground;
        // So high above the floor lies a deck.
        if (given - ground > Deck) return given;
        return MathF.Abs(given - ground) < Level ? given : null;
    }
}
