namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>A line along which the land rises at once, as a wall.</summary>
/// <param name="Behind">About how many metres a place lies behind the foot of the wall; below zero before it.</param>
/// <param name="Height">How high the wall is there.</param>
/// <param name="Half">Half the side of the square around the map's middle in which the wall is searched.</param>
/// <param name="Cell">The size of the cells of that search in metres: the wall's columns stand about as far apart.</param>
internal sealed record LandStep(Func<Vector2, float> Behind, Func<Vector2, float> Height, float Half, float Cell)
{
    /// <summary>How high rubble and sand lie against the foot of a wall.</summary>
    public const float Scree = 1.9f;

    /// <summary>How much the step adds to the height of the land at a place.</summary>
    public float At(Vector2 place)
    {
        var behind = Behind(place);
        // The slope behind the rock. Walls that are too small to be traced have no rock: of them only this is seen, hardly more than a bump.
        return behind > 0 ? Scree + Height(place) * Maths.Smooth(behind / 3) : Scree * Maths.Smooth(1 + behind / 7.5f);
    }
}

/// <summary>
/// Walls of rock, layer on layer, where the land has its steps. The ground takes over the points of their feet and
/// their edges, so that the plain slope between them lies behind the rock.
/// </summary>
internal sealed class Cliffs
{
    /// <summary>How far a wall's edge lies behind its foot, as a share of the spacing of its columns.</summary>
    private const float Depth = 0.42f;
    private readonly Land land;
    private readonly List<Wall> walls = [];
    private readonly HashSet<(int, int)> near = [];

    /// <summary>
    /// A column of rock: its foot, its edge above, the direction out of the wall, how far it stands out, how much light gets to it, and where it
    /// faces together with its neighbours.
    /// </summary>
    private readonly record struct Column(Vector3 Foot, Vector3 Edge, Vector3 Out, float Bulge, float Light, Vector3 Facing);

    private sealed record Wall(Column[] Columns, bool Closed, float Spacing);

    public Cliffs(Land land)
    {
        this.land = land;
        walls.AddRange(land.Steps.AsParallel().AsOrdered()
            .SelectMany(step => Contours.Trace(step.Behind, step.Half, step.Cell).Select(line => Raise(land, step, line))));
        foreach (var wall in walls)
            foreach (var column in wall.Columns)
            {
                var reach = Math.Min(wall.Spacing * 0.8f, 5);
                var middle = (column.Foot + column.Edge) / 2;
                for (var x = Square(middle.X - reach); x <= Square(middle.X + reach); x++)
                    for (var z = Square(middle.Z - reach); z <= Square(middle.Z + reach); z++) near.Add((x, z));
            }
    }

    /// <summary>The points that the ground must take over, each with the number of its wall.</summary>
    public IEnumerable<(Vector3 Place, int Wall)> Points =>
        walls.SelectMany((wall, i) => wall.Columns.SelectMany(column => new[] { (column.Foot, i), (column.Edge, i) }));

    /// <summary>Near a wall the ground must have no points of its own: they would show in front of the rock.</summary>
    public bool IsNear(Vector2 place) => near.Contains((Square(place.X), Square(place.Y)));

    private static int Square(float at) => (int)MathF.Floor(at / 1.5f);

    private static Wall Raise(Land land, LandStep step, Contour line)
    {
        var (points, count) = (line.Points, line.Points.Length);
        var spacing = step.Cell * Contours.Spacing;
        var depth = Math.Min(spacing * Depth, 4);
        var columns = new Column[count];
        var random = new Random((int)points[0].X * 31 + (int)points[0].Y);
        // How far the present pillar stands out, and how many columns it still has.
        var (pillar, left) = (0f, 0);
        for (var i = 0; i < count; i++)
        {
            var (before, after) = line.Closed ? (points[(i + count - 1) % count], points[(i + 1) % count])
                : (points[Math.Max(i - 1, 0)], points[Math.Min(i + 1, count - 1)]);
            var along = Vector2.Normalize(after - before);
            var outwards = new Vector2(along.Y, -along.X);
            var (foot, edge) = (points[i] + outwards * (depth * 0.3f), points[i] - outwards * (depth * 0.7f));
            var low = land.FootAt(points[i], step);
            // Pillars with flat faces, and a cleft between one and the next.
            var isCleft = left-- == 0;
            if (isCleft) (pillar, left) = (0.6f + random.NextSingle() * 1.6f, random.Next(2, 9));
            columns[i] = new Column(new Vector3(foot.X, low, foot.Y), new Vector3(edge.X, low + step.Height(points[i]), edge.Y),
                new Vector3(outwards.X, 0, outwards.Y),
                isCleft ? pillar * 0.3f : pillar + random.NextSingle() * 0.35f, isCleft ? 0.78f : 1, default);
        }
        for (var i = 0; i < count; i++)
        {
            var (before, after) = line.Closed ? (columns[(i + count - 1) % count], columns[(i + 1) % count])
                : (columns[Math.Max(i - 1, 0)], columns[Math.Min(i + 1, count - 1)]);
            var along = after.Foot + after.Out * after.Bulge - before.Foot - before.Out * before.Bulge;
            columns[i] = columns[i] with { Facing = Vector3.Normalize(new Vector3(along.Z, 0, -along.X)) };
        }
        return new Wall(columns, line.Closed, spacing);
    }

    public void Build(MeshBook book, Dresser dresser)
    {
        foreach (var wall in walls)
        {
            var count = wall.Closed ? wall.Columns.Length : wall.Columns.Length - 1;
            (MeshPage Near, MeshPage Far)? last = null;
            for (var i = 0; i < count; i++)
            {
                var (a, b) = (wall.Columns[i], wall.Columns[(i + 1) % wall.Columns.Length]);
                // Columns are taken in pairs, because a pair is a single piece from afar and must lie in one square.
                var page = book.At(Sight.Cliff, "Rock", wall.Columns[i - i % 2].Foot);
                if (last is { } before && before != page)
                {
                    End(a, isStart: false, i * wall.Spacing, wall.Spacing, before);
                    End(a, isStart: true, i * wall.Spacing, wall.Spacing, page);
                }
                last = page;
                Layers(a, b, i * wall.Spacing, wall.Spacing, page.Near, book);
                // Only walls on the horizon have wider columns, and nothing is set up there.
                if (wall.Spacing < 10) KeepClear(a, b, dresser);
                if (i % 2 != 0) continue;
                var c = i + 1 < count ? wall.Columns[(i + 2) % wall.Columns.Length] : b;
                Plain(a, c, i * wall.Spacing, wall.Spacing, page.Far);
            }
        }
    }

    /// <summary>Nothing stands under overhanging rock.</summary>
    private static void KeepClear(Column a, Column b, Dresser dresser)
    {
        for (var along = 0f; along < 1; along += 0.15f)
            for (var away = 0f; away < 3.7f; away += 0.7f)
            {
                var place = Vector3.Lerp(a.Foot + a.Out * away, b.Foot + b.Out * away, along);
                dresser.Take(new Vector2(place.X, place.Z), 0.1f);
            }
    }

    /// <summary>One stretch of wall from below to above: hard layers stand out over soft ones.</summary>
    private void Layers(Column a, Column b, float along, float spacing, MeshPage page, MeshBook book)
    {
        var (low, high) = (Math.Min(a.Foot.Y, b.Foot.Y) - 0.4f, Math.Max(a.Edge.Y, b.Edge.Y));
        var (lastA, lastB) = (Vector3.Zero, Vector3.Zero);
        var (started, wasOut) = (false, 0f);
        var (lightA, lightB, facingA, facingB) = (a.Light, b.Light, a.Facing, b.Facing);
        var layers = Strata.Between(low, high).ToArray();
        for (var i = 0; i < layers.Length; i++)
        {
            var (from, layer) = layers[i];
            var to = i + 1 < layers.Length ? layers[i + 1].Height : high;
            var (bottomA, bottomB, topA, topB) = (Skin(a, from, layer.Out, spacing), Skin(b, from, layer.Out, spacing),
                Skin(a, to, layer.Out - 0.2f, spacing), Skin(b, to, layer.Out - 0.2f, spacing));
            if (started) Face(lastA, bottomA, bottomB, lastB, layer.Out > wasOut ? 0.5f : 1.06f, layer.Out > wasOut ? 0.6f : 1.06f);
            // Under an overhang lies shade, at the foot the dust of the ground.
            var above = i + 1 < layers.Length ? layers[i + 1].Layer.Out : layer.Out;
            Face(bottomA, topA, topB, bottomB, i == 0 ? 0.86f : 0.97f, above > layer.Out + 0.3f ? 0.66f : 1.03f);
            // Cars only ever touch the foot of a wall.
            if (from < low + 5)
            {
                book.Solid("Concrete", bottomA, topA, topB);
                book.Solid("Concrete", bottomA, topB, bottomB);
            }
            (lastA, lastB, started, wasOut) = (topA, topB, true, layer.Out);
        }
        // The sand above reaches to the brink.
        var top = land.Look(a.Edge, Vector3.UnitY, float.MaxValue);
        var cover = book.At(Sight.Cliff, top.Material, a.Foot).Near;
        cover.Quad(Ground(lastA), Ground(a.Edge), Ground(b.Edge), Ground(lastB));

        int Ground(Vector3 place) =>
            cover.Corner(place, Vector3.UnitY, new Vector2(place.X, place.Z) / 9, land.Look(place, Vector3.UnitY, float.MaxValue).Color);

        void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float bottom, float top)
        {
            var normal = Vector3.Cross(c - a, d - b);
            if (normal.LengthSquared() < 1e-3f) return;
            normal = Vector3.Normalize(normal);
            var (left, right) = (Rounded(normal, facingA), Rounded(normal, facingB));
            page.Quad(Corner(a, Bent(left, -1), along, bottom * lightA), Corner(b, Bent(left, 1), along, top * lightA),
                Corner(c, Bent(right, 1), along + spacing, top * lightB), Corner(d, Bent(right, -1), along + spacing, bottom * lightB));

            int Corner(Vector3 place, Vector3 normal, float u, float light) =>
                page.Corner(place, normal, new Vector2(u, -place.Y) / Strata.Period, Tone(place) * light);
        }
    }

    /// <summary>The surface of a column at some height.</summary>
    /// <param name="stand">How far the layer there stands out.</param>
    private static Vector3 Skin(Column column, float height, float stand, float spacing)
    {
        var y = Math.Clamp(height, column.Foot.Y - 0.4f, column.Edge.Y);
        var share = Math.Clamp((y - column.Foot.Y) / (column.Edge.Y - column.Foot.Y), 0, 1);
        return Vector3.Lerp(column.Foot, column.Edge, share) with { Y = y } + column.Out * (0.15f + (stand + column.Bulge) * Math.Max(0.7f, spacing / 7));
    }

    /// <summary>
    /// Where one square of the map shows its near form of the wall and the next one its far form, one of them stands out further. This closes the
    /// gap between them.
    /// </summary>
    private static void End(Column column, bool isStart, float along, float spacing, (MeshPage Near, MeshPage Far) pages)
    {
        const float Thick = 3;
        var (low, high) = (column.Foot.Y - 0.4f, column.Edge.Y);
        var layers = Strata.Between(low, high).ToArray();
        for (var i = 0; i < layers.Length; i++)
        {
            var (from, layer) = layers[i];
            var to = i + 1 < layers.Length ? layers[i + 1].Height : high;
            Close(pages.Near, Skin(column, from, layer.Out, spacing), Skin(column, to, layer.Out - 0.2f, spacing));
        }
        Close(pages.Far, column.Foot + column.Out * 1.4f - Vector3.UnitY, column.Edge + column.Out * 1.2f);

        void Close(MeshPage page, Vector3 bottom, Vector3 top)
        {
            var inwards = column.Out * -Thick;
            if (isStart) page.Quad(Corner(bottom + inwards), Corner(top + inwards), Corner(top), Corner(bottom));
            else page.Quad(Corner(bottom), Corner(top), Corner(top + inwards), Corner(bottom + inwards));

            int Corner(Vector3 place) => page.Corner(place, column.Facing, new Vector2(along, -place.Y) / Strata.Period, Tone(place) * 0.8f);
        }
    }

    /// <summary>The same wall from afar.</summary>
    private static void Plain(Column a, Column b, float along, float spacing, MeshPage page)
    {
        var (footA, footB) = (a.Foot + a.Out * 1.4f - Vector3.UnitY, b.Foot + b.Out * 1.4f - Vector3.UnitY);
        var (edgeA, edgeB, facingA, facingB) = (a.Edge + a.Out * 1.2f, b.Edge + b.Out * 1.2f, a.Facing, b.Facing);
        if (spacing > 10)
        {
            // Tablelands on the horizon have a slope of fallen rock at their feet.
            var (kneeA, kneeB) = (Vector3.Lerp(footA, edgeA, 0.38f), Vector3.Lerp(footB, edgeB, 0.38f));
            Quad(footA + a.Out * (edgeA.Y - footA.Y) * 0.5f, kneeA, kneeB, footB + b.Out * (edgeB.Y - footB.Y) * 0.5f);
            (footA, footB) = (kneeA, kneeB);
        }
        Quad(footA, edgeA, edgeB, footB);
        Quad(edgeA, a.Edge - a.Out, b.Edge - b.Out, edgeB);

        void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            var normal = Vector3.Normalize(Vector3.Cross(c - a, d - b));
            var (left, right) = (Rounded(normal, facingA), Rounded(normal, facingB));
            page.Quad(Corner(a, left, along), Corner(b, left, along), Corner(c, right, along + spacing * 2), Corner(d, right, along + spacing * 2));

            int Corner(Vector3 place, Vector3 normal, float u) => page.Corner(place, normal, new Vector2(u, -place.Y) / Strata.Period, Tone(place) * 0.94f);
        }
    }

    // A low sun along the wall would light one flat face and leave the next one dark, like planks.
    private static Vector3 Rounded(Vector3 normal, Vector3 facing)
    {
        var flat = MathF.Sqrt(normal.X * normal.X + normal.Z * normal.Z);
        return Vector3.Normalize(Vector3.Lerp(normal, facing * flat + Vector3.UnitY * normal.Y, 0.85f));
    }

    /// <summary>Wind has rounded each layer: its brink looks to the sky, its foot to the ground.</summary>
    private static Vector3 Bent(Vector3 normal, int up) => Vector3.Normalize(normal + Vector3.UnitY * (up * 0.45f));

    private static Color Tone(Vector3 place) =>
        Color.Lerp(Color.White, Color.Hex("#E9B9A0"), 0.5f + 0.5f * PlaneNoise.At(new Vector2(place.X, place.Z) * 0.02f, 62));
}
