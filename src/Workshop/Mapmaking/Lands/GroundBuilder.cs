using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>
/// Covers everything between the roads with ground. Its triangles meet the roads' edges exactly, are small where the land
/// is rough and near a road, and large where nobody looks closely.
/// </summary>
internal sealed class GroundBuilder(MapDesign design, Land land, Pavement pavement, MeshBook book, Floor floor, Cliffs cliffs, Tunnels tunnels)
{
    private const float Largest = 128;

    /// <summary>The upward part of the normal on the steepest slope on which sand still lies.</summary>
    private const float Repose = 0.6f;

    /// <summary>How much the edges between the faces of rock are smoothed.</summary>
    private const float Worn = 0.8f;

    /// <summary>How far the land goes on beyond the part in which one drives.</summary>
    private const float Beyond = 900;

    public void Build()
    {
        var borders = Borders();
        var walls = cliffs.Points.ToArray();
        var points = walls.Select(point => point.Place).Concat(pavement.Rim).Concat(borders.Values).Concat(Beds())
            .Concat(tunnels.Points)
            .Concat(Wild().Where(point => IsAlone(borders, point) && !cliffs.IsNear(Flat(point)) && !tunnels.IsNear(Flat(point)))).ToArray();
        var triangles = Triangulation.Join([.. points.Select(Flat)]);
        var normals = new Vector3[points.Length];
        var kept = new List<(int A, int B, int C, Vector3 Normal)>(triangles.Length / 3);
        for (var i = 0; i < triangles.Length; i += 3)
        {
            // The triangulation runs counter-clockwise on a map; seen from above, with z pointing away, these corners run clockwise.
            var (a, b, c) = (triangles[i], triangles[i + 2], triangles[i + 1]);
            if (pavement.Covers(Flat((points[a] + points[b] + points[c]) / 3))) continue;
            var normal = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            if (normal.Length() < 1e-4f) continue;
            // The points of walls come first. Here all three belong to one wall.
            if (Math.Max(a, Math.Max(b, c)) < walls.Length && walls[a].Wall == walls[b].Wall && walls[b].Wall == walls[c].Wall
                && normal.Y < 0.6f * normal.Length())
            {
                // Not drawn, as the cliff's rock stands in front of it.
                Carry("Concrete", points[a], points[b], points[c]);
                continue;
            }
            foreach (var corner in (ReadOnlySpan<int>)[a, b, c]) normals[corner] += normal;
            kept.Add((a, b, c, Vector3.Normalize(normal)));
        }
        for (var i = 0; i < normals.Length; i++) normals[i] = normals[i].LengthSquared() > 1e-9f ? Vector3.Normalize(normals[i]) : Vector3.UnitY;
        if (land.HasOutlines) normals = Blend(normals, kept);
        foreach (var (a, b, c, normal) in kept) Put(points, normals, a, b, c, normal);
    }

    /// <summary>Each point's normal takes on a little of those around it, so that no single steep point makes a spot of rock in the snow.</summary>
    private static Vector3[] Blend(Vector3[] normals, List<(int A, int B, int C, Vector3 Normal)> triangles)
    {
        for (var pass = 0; pass < 3; pass++)
        {
            var around = (Vector3[])normals.Clone();
            foreach (var (a, b, c, _) in triangles)
            {
                var sum = (normals[a] + normals[b] + normals[c]) / 4;
                foreach (var corner in (ReadOnlySpan<int>)[a, b, c]) around[corner] += sum;
            }
            normals = Array.ConvertAll(around, Vector3.Normalize);
        }
        return normals;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    /// <summary>A point of the ground, and how the land around it leans.</summary>
    private readonly record struct Spot(Vector3 Place, Vector3 Normal)
    {
        public static Spot Between(Spot a, Spot b, float share) =>
            new(Vector3.Lerp(a.Place, b.Place, share), Vector3.Normalize(Vector3.Lerp(a.Normal, b.Normal, share)));
    }

    private void Put(Vector3[] points, Vector3[] normals, int a, int b, int c, Vector3 normal)
    {
        var middle = (points[a] + points[b] + points[c]) / 3;
        // The land around a triangle decides what it looks like, so that a wall is one wall.
        // Only what is too steep for sand to lie on is rock in any case.
        var lie = normal.Y < Repose ? normal : normal with { Y = Math.Max(normal.Y - 0.05f, (normals[a].Y + normals[b].Y + normals[c].Y) / 3) };
        var look = land.Look(middle, lie, land.DistanceToRoad(Flat(middle)));
        floor.Add(points[a], points[b], points[c]);
        Carry(look.Surface, points[a], points[b], points[c]);
        Outline(look, new Spot(points[a], normals[a]), new Spot(points[b], normals[b]), new Spot(points[c], normals[c]), normal);
    }

    /// <summary>Draws a triangle. Where the land has outlines, it is cut along the border between rock and what grows or lies beside it.</summary>
    private void Outline(GroundLook whole, Spot a, Spot b, Spot c, Vector3 face)
    {
        var (ofA, ofB, ofC) = land.HasOutlines ? (LookAt(a), LookAt(b), LookAt(c)) : (whole, whole, whole);
        // Yards have borders of their own, so nothing is cut there.
        if (!ofA.IsWild || !ofB.IsWild || !ofC.IsWild) Draw(whole, [a, b, c], face);
        else if (ofA.Material == ofB.Material && ofB.Material == ofC.Material) Draw(whole.IsRock && ofA.IsRock ? ofA : whole, [a, b, c], face);
        else if (ofB.Material == ofC.Material) Part(ofA, ofB, a, b, c);
        else if (ofA.Material == ofC.Material) Part(ofB, ofC, b, c, a);
        else if (ofA.Material == ofB.Material) Part(ofC, ofA, c, a, b);
        else
        {
            var (ab, bc, ca) = (Border(a, b), Border(b, c), Border(c, a));
            Draw(ofA, [a, ab, ca], face);
            Draw(ofB, [b, bc, ab], face);
            Draw(ofC, [c, ca, bc, ab], face);
        }

        void Part(GroundLook one, GroundLook others, Spot alone, Spot next, Spot last)
        {
            var (to, from) = (Border(alone, next), Border(last, alone));
            Draw(one, [alone, to, from], face);
            Draw(others, [to, next, last, from], face);
        }
    }

    private GroundLook LookAt(Spot spot) => land.Look(spot.Place, spot.Normal, land.DistanceToRoad(Flat(spot.Place)));

    /// <summary>The place between two corners where the ground begins to look different.</summary>
    private Spot Border(Spot a, Spot b)
    {
        // The triangles on both sides of an edge must find the same place, so the search always runs in the same direction.
        if ((a.Place.X, a.Place.Z).CompareTo((b.Place.X, b.Place.Z)) > 0) (a, b) = (b, a);
        var material = LookAt(a).Material;
        var (low, high) = (0f, 1f);
        for (var step = 0; step < 5; step++)
        {
            var middle = (low + high) / 2;
            if (LookAt(Spot.Between(a, b, middle)).Material == material) low = middle;
            else high = middle;
        }
        return Spot.Between(a, b, (low + high) / 2);
    }

    /// <summary>Draws a flat piece that looks the same everywhere; its corners run clockwise as seen from the front.</summary>
    private void Draw(GroundLook look, ReadOnlySpan<Spot> corners, Vector3 normal)
    {
        // Behind the stands of a stadium nobody drives: that land is drawn in one go.
        var middle = (corners[0].Place + corners[1].Place + corners[2].Place) / 3;
        var page = book.At(Sight.Land, look.Material, design.Stadium is not null && look.Material == "Grass" ? Vector3.Zero : middle).Near;
        for (var i = 2; i < corners.Length; i++) page.Triangle(Corner(corners[0]), Corner(corners[i - 1]), Corner(corners[i]));

        int Corner(Spot spot)
        {
            var (place, smooth) = spot;
            if (look.IsRock)
            {
                // Wind and ice have worn the rock: edges are still seen, but light flows over them, and snow or sand ends softly.
                var bent = Vector3.Normalize(Vector3.Lerp(normal, smooth, Worn));
                var near = land.Look(place, bent with { Y = Math.Min(bent.Y, land.RockFrom(place) - 0.01f) }, land.DistanceToRoad(Flat(place)));
                // Layers of stone run level all around a wall.
                var along = MathF.Abs(normal.X) > MathF.Abs(normal.Z) ? place.Z : place.X;
                return page.Corner(place, bent, new Vector2(along, -place.Y - land.Tilt(Flat(place))) / look.PictureSize,
                    near.Material == look.Material ? Color.Lerp(look.Color, near.Color, 0.8f) : look.Color);
            }
            var own = land.Look(place, smooth with { Y = Math.Max(smooth.Y, land.RockFrom(place) + 0.01f) }, land.DistanceToRoad(Flat(place)));
            return page.Corner(place, smooth, Flat(place) / 9, own.Material == look.Material ? own.Color : look.Color);
        }
    }

    /// <summary>Makes a triangle solid, unless it lies so far out that no car gets there.</summary>
    private void Carry(string surface, Vector3 a, Vector3 b, Vector3 c)
    {
        var middle = (a + b + c) / 3;
        if (Math.Max(MathF.Abs(middle.X), MathF.Abs(middle.Z)) < design.Reach + 60) book.Solid(surface, a, b, c);
    }

    /// <summary>The outlines of areas, so that their ground ends in clean lines.</summary>
    private Dictionary<(int, int), Vector3> Borders()
    {
        var borders = new Dictionary<(int, int), Vector3>();
        foreach (var area in design.Land.Areas)
            for (var i = 0; i < area.Points.Length; i++)
            {
                var (a, b) = (new Vector2(area.Points[i][0], area.Points[i][1]),
                    new Vector2(area.Points[(i + 1) % area.Points.Length][0], area.Points[(i + 1) % area.Points.Length][1]));
                var pieces = Math.Max(1, (int)(Vector2.Distance(a, b) / 3.2f));
                for (var piece = 0; piece < pieces; piece++)
                {
                    var place = Vector2.Lerp(a, b, piece / (float)pieces);
                    if (IsFree(place)) borders[Square(new Vector3(place.X, 0, place.Y))] = new Vector3(place.X, land.HeightAt(place), place.Y);
                }
            }
        return borders;
    }

    /// <summary>The foot of the slope into water, so that quays hide all of it.</summary>
    private IEnumerable<Vector3> Beds()
    {
        const float Slope = 3;
        foreach (var area in design.Land.Areas.Where(area => area.Kind == "water"))
            for (var i = 0; i < area.Points.Length; i++)
            {
                var (a, b) = (new Vector2(area.Points[i][0], area.Points[i][1]),
                    new Vector2(area.Points[(i + 1) % area.Points.Length][0], area.Points[(i + 1) % area.Points.Length][1]));
                var direction = Vector2.Normalize(b - a);
                var inwards = new Vector2(-direction.Y, direction.X);
                if (Areas.Distance(area.Points, (a + b) / 2 + inwards) > 0) inwards = -inwards;
                for (var along = 1.5f; along < Vector2.Distance(a, b); along += 2.5f)
                {
                    var place = a + direction * along + inwards * Slope;
                    if (Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) < design.Reach + 20) yield return new Vector3(place.X, land.HeightAt(place), place.Y);
                }
            }
    }

    private static (int, int) Square(Vector3 point) => ((int)MathF.Floor(point.X / 3), (int)MathF.Floor(point.Z / 3));

    private static bool IsAlone(Dictionary<(int, int), Vector3> others, Vector3 point)
    {
        var (column, row) = Square(point);
        for (var x = column - 1; x <= column + 1; x++)
            for (var z = row - 1; z <= row + 1; z++)
                if (others.TryGetValue((x, z), out var other) && Vector2.Distance(Flat(other), Flat(point)) < 2.6f) return false;
        return true;
    }

    /// <summary>Points all over the open land, close together where it is rough or near a road.</summary>
    private IEnumerable<Vector3> Wild()
    {
        var side = (int)MathF.Ceiling((design.Reach + Beyond) / Largest);
        var roots = from x in Enumerable.Range(-side, side * 2)
                    from z in Enumerable.Range(-side, side * 2)
                    select new Vector2(x, z) * Largest;
        var found = roots.AsParallel().AsOrdered().SelectMany(corner =>
        {
            var points = new HashSet<Vector2>();
            Divide(corner, Largest, points);
            return points;
        });
        return found.Distinct().Select(Shift).AsParallel().AsOrdered().Where(IsFree).Select(place => new Vector3(place.X, land.HeightAt(place), place.Y))
            .ToArray();

        // Moves the points a little, because exact rows and columns would be visible.
        Vector2 Shift(Vector2 corner) => corner + new Vector2(PlaneNoise.At(corner * 0.37f, 91), PlaneNoise.At(corner * 0.41f, 92)) * 1.3f;
    }

    /// <summary>Divides a square until its pieces are flat enough, and adds their corners.</summary>
    private void Divide(Vector2 corner, float size, HashSet<Vector2> points)
    {
        var middle = corner + new Vector2(size / 2);
        var away = Math.Max(0, land.DistanceToRoad(middle) - size * 0.7f);
        var outside = Math.Max(MathF.Abs(middle.X), MathF.Abs(middle.Y)) > design.Reach + 80;
        // The sides of the smallest and the largest squares, and how far the land may differ from a flat piece; all in metres.
        var (smallest, largest, tolerance) = outside ? (32f, 128f, 5f)
            : away < 60 ? (4f, 8f + away * 0.5f, 0.35f + away * 0.02f)
            : (4f, 32f, 1.5f);
        if (!outside && land.NeedsCorners(middle)) largest = Math.Min(largest, 8);
        if (land.IsOverTunnel(middle)) (largest, tolerance) = (Math.Min(largest, 16), 0.6f);
        if (size > smallest && (size > largest || Error() > tolerance))
        {
            var half = size / 2;
            Divide(corner, half, points);
            Divide(corner + new Vector2(half, 0), half, points);
            Divide(corner + new Vector2(0, half), half, points);
            Divide(corner + new Vector2(half, half), half, points);
            return;
        }
        points.Add(corner);
        points.Add(corner + new Vector2(size, 0));
        points.Add(corner + new Vector2(0, size));
        points.Add(corner + new Vector2(size, size));

        // How far the land, without its steps, lies from a flat piece over this square.
        float Error()
        {
            var (a, b, c, d) = (land.LowAt(corner), land.LowAt(corner + new Vector2(size, 0)), land.LowAt(corner + new Vector2(0, size)),
                land.LowAt(corner + new Vector2(size)));
            var worst = MathF.Abs(land.LowAt(middle) - (a + b + c + d) / 4);
            worst = Math.Max(worst, MathF.Abs(land.LowAt(corner + new Vector2(size / 2, 0)) - (a + b) / 2));
            return Math.Max(worst, MathF.Abs(land.LowAt(corner + new Vector2(0, size / 2)) - (a + c) / 2));
        }
    }

    /// <summary>Points too near to a road's edge would break its line.</summary>
    private bool IsFree(Vector2 place)
    {
        const float Room = 2.4f;
        if (land.DistanceToRoad(place) > 12) return true;
        if (pavement.Covers(place)) return false;
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
            if (pavement.Covers(place + new Vector2(sin, cos) * Room)) return false;
        }
        return true;
    }
}
