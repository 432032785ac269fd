namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>The direction from which a drawing on the skin is seen.</summary>
public enum View
{
    /// <summary>Length and height, seen from the right.</summary>
    Side,

    /// <summary>Length and height as if the skin were unrolled, so that a shape can run around the corners.</summary>
    Wrap,

    /// <summary>Width and length, seen from above.</summary>
    Top,
}

/// <summary>
/// A shell's skin, the right half of a car, as triangles into which outlines can be drawn. Every outline becomes edges of the mesh, so that panels
/// that are taken apart along it fit exactly, whatever their shape. Points always lie on the true surface.
/// </summary>
public sealed partial class Sheet
{
    /// <summary>A point of a drawing that lies this near to a held corner of the mesh gets no corner of its own.</summary>
    private const float Near = 0.004f;

    private readonly BodyShell shell;
    /// <summary>Where each point lies on the shell: around it and up, as <see cref="BodyShell"/> counts them.</summary>
    private readonly List<Vector2> at = [];
    private readonly List<Vector3> places = [];

    /// <summary>Zero until <see cref="Normal"/> is asked for it.</summary>
    private readonly List<Vector3> normals = [];
    /// <summary>Whether a point lies on a border or a drawn line, and so must not be moved.</summary>
    private readonly List<bool> held = [];

    /// <summary>Distance along the unrolled skin, kept because it is asked for again and again.</summary>
    private readonly List<float> along = [];
    private List<(int A, int B, int C)> triangles = [];
    private List<int> labels = [];

    public Sheet(BodyShell shell, IReadOnlyList<float> around, IReadOnlyList<float> up)
    {
        this.shell = shell;
        for (var row = 0; row < up.Count; row++)
            for (var column = 0; column < around.Count; column++)
                Add(new Vector2(around[column], up[row]), row == 0 || row == up.Count - 1 || column == 0 || column == around.Count - 1);
        for (var row = 0; row + 1 < up.Count; row++)
        {
            for (var column = 0; column + 1 < around.Count; column++)
            {
                var (a, b) = (row * around.Count + column, row * around.Count + column + 1);
                var (c, d) = (a + around.Count, b + around.Count);
                // The shorter diagonal follows the surface better.
                if (Vector3.DistanceSquared(places[a], places[d]) <= Vector3.DistanceSquared(places[b], places[c]))
                    triangles.AddRange([(a, b, d), (a, d, c)]);
                else
                    triangles.AddRange([(a, b, c), (b, d, c)]);
                labels.AddRange([0, 0]);
            }
        }
    }

    public BodyShell Shell => shell;
    /// <summary>How many triangles there are.</summary>
    public int Count => triangles.Count;
    public IReadOnlyList<Vector3> Places => places;
    public IReadOnlyList<(int A, int B, int C)> Triangles => triangles;
    /// <summary>The number that each triangle has got from the drawings over it; 0 where there was none.</summary>
    public IReadOnlyList<int> Labels => labels;

    /// <summary>Draws an outline into the skin and gives what lies within it new labels.</summary>
    /// <param name="label">Finds the new label for what had this one until now.</param>
    /// <param name="where">Whether a triangle with its middle at this place may be marked; without it, all may.</param>
    public void Mark(View view, Outline outline, Func<int, int> label, Func<Vector3, bool>? where = null)
    {
        var points = outline.Points;
        foreach (var point in points) Insert(view, point);
        for (var i = 0; i < points.Count; i++) Cut(view, points[i], points[(i + 1) % points.Count]);
        for (var i = 0; i < triangles.Count; i++)
        {
            var (a, b, c) = triangles[i];
            if (!Shows(view, triangles[i]) || where?.Invoke((places[a] + places[b] + places[c]) / 3) == false) continue;
            if (outline.Contains((Flat(view, a) + Flat(view, b) + Flat(view, c)) / 3)) labels[i] = label(labels[i]);
        }
    }

    /// <summary>Makes edges run along a line, so that the skin can bend sharply there.</summary>
    public void Score(View view, IReadOnlyList<Vector2> line)
    {
        foreach (var point in line) Insert(view, point);
        for (var i = 1; i < line.Count; i++) Cut(view, line[i - 1], line[i]);
    }

    /// <summary>
    /// The label of every triangle by each of its edges, as the triangle runs them. An edge turned round leads to the label on its other side.
    /// </summary>
    public Dictionary<(int, int), int> Owners()
    {
        var owners = new Dictionary<(int, int), int>(triangles.Count * 3);
        for (var i = 0; i < triangles.Count; i++)
        {
            var (a, b, c) = triangles[i];
            owners[(a, b)] = owners[(b, c)] = owners[(c, a)] = labels[i];
        }
        return owners;
    }

    /// <summary>The place on the surface that a point of a drawing means; null where the view shows no skin.</summary>
    public (Vector3 Place, Vector3 Normal)? Find(View view, Vector2 target)
    {
        foreach (var triangle in triangles)
        {
            if (!Shows(view, triangle)) continue;
            var (a, b, c) = (Flat(view, triangle.A), Flat(view, triangle.B), Flat(view, triangle.C));
            var area = Cross(b - a, c - a);
            if (MathF.Abs(area) < 1e-9f) continue;
            float wa = Cross(b - target, c - target) / area, wb = Cross(c - target, a - target) / area, wc = 1 - wa - wb;
            if (wa < -1e-4f || wb < -1e-4f || wc < -1e-4f) continue;
            var param = Solve(view, target, triangle, (a, b, c), at[triangle.A] * wa + at[triangle.B] * wb + at[triangle.C] * wc);
            return (shell.Point(param), shell.Normal(param));
        }
        return null;
    }

    private int Add(Vector2 param, bool hold)
    {
        at.Add(param);
        places.Add(shell.Point(param));
        normals.Add(default);
        along.Add(shell.Along(param.X));
        held.Add(hold);
        return at.Count - 1;
    }

    private Vector2 Flat(View view, int point) => view == View.Wrap ? new(along[point], places[point].Y) : Flat(view, at[point], places[point]);

    private Vector2 Flat(View view, Vector2 param, Vector3 place) => view switch
    {
        View.Side => new(place.Z, place.Y),
        View.Wrap => new(shell.Along(param.X), place.Y),
        _ => new(place.X, place.Z),
    };

    // Drawings from the side mark the walls, those from above the upper side.
    private bool Shows(View view, (int A, int B, int C) triangle)
    {
        var up = (at[triangle.A].Y + at[triangle.B].Y + at[triangle.C].Y) / 3;
        return view == View.Top ? up > shell.Last - shell.Design.Lines[^1].Soft : up < shell.Last + shell.Design.Lines[^1].Soft;
    }

    // Puts a corner of the mesh at a point of the drawing, or moves a free one there.
    private void Insert(View view, Vector2 target)
    {
        for (var i = 0; i < triangles.Count; i++)
        {
            var triangle = triangles[i];
            if (!Shows(view, triangle)) continue;
            var (a, b, c) = (Flat(view, triangle.A), Flat(view, triangle.B), Flat(view, triangle.C));
            var area = Cross(b - a, c - a);
            if (MathF.Abs(area) < 1e-9f) continue;
            float wa = Cross(b - target, c - target) / area, wb = Cross(c - target, a - target) / area, wc = 1 - wa - wb;
            if (wa < -1e-4f || wb < -1e-4f || wc < -1e-4f) continue;

            var param = Solve(view, target, triangle, (a, b, c), at[triangle.A] * wa + at[triangle.B] * wb + at[triangle.C] * wc);
            foreach (var corner in (ReadOnlySpan<int>)[triangle.A, triangle.B, triangle.C])
            {
                var distance = (Flat(view, corner) - target).Length();
                if (distance < 0.0005f || distance < Near && held[corner]) return;
                if (distance > 2.5f * Near || held[corner] || !MayMove(corner, param, triangles)) continue;
                Move(corner, param);
                held[corner] = true;
                return;
            }
            var point = Add(param, true);
            if (wa < 0.02f) Split(triangle.B, triangle.C, point);
            else if (wb < 0.02f) Split(triangle.C, triangle.A, point);
            else if (wc < 0.02f) Split(triangle.A, triangle.B, point);
            else
            {
                triangles[i] = (triangle.A, triangle.B, point);
                triangles.Add((triangle.B, triangle.C, point));
                triangles.Add((triangle.C, triangle.A, point));
                labels.Add(labels[i]);
                labels.Add(labels[i]);
            }
            return;
        }
    }

    // Corrects a first guess of where a point of the drawing lies on the shell: the true surface bends between a triangle's corners.
    private Vector2 Solve(View view, Vector2 target, (int A, int B, int C) triangle, (Vector2 A, Vector2 B, Vector2 C) flat, Vector2 param)
    {
        Vector2 u = flat.B - flat.A, v = flat.C - flat.A;
        Vector2 du = at[triangle.B] - at[triangle.A], dv = at[triangle.C] - at[triangle.A];
        var area = Cross(u, v);
        var best = (param, Error: float.MaxValue);
        for (var round = 0; round < 5; round++)
        {
            var miss = target - Flat(view, param, shell.Point(param));
            if (!float.IsFinite(miss.X + miss.Y)) break;
            if (miss.Length() < best.Error) best = (param, miss.Length());
            if (best.Error < 1e-5f) break;
            param += du * (Cross(miss, v) / area) + dv * (Cross(u, miss) / area);
            param = Vector2.Clamp(param, Vector2.Zero, new Vector2(3, shell.Up));
        }
        return best.param;
    }

    private void Move(int point, Vector2 param)
    {
        at[point] = param;
        places[point] = shell.Point(param);
        normals[point] = default;
        along[point] = shell.Along(param.X);
    }

    // A point must not cross the far side of a triangle that it is a corner of.
    private bool MayMove(int point, Vector2 to, IEnumerable<(int A, int B, int C)> around)
    {
        foreach (var (a, b, c) in around)
        {
            if (a != point && b != point && c != point) continue;
            var before = Cross(at[b] - at[a], at[c] - at[a]);
            var after = Cross(Place(b) - Place(a), Place(c) - Place(a));
            if (after * MathF.Sign(before) < 0.05f * MathF.Abs(before)) return false;
        }
        return true;

        Vector2 Place(int corner) => corner == point ? to : at[corner];
    }

    // Cuts the triangles on both sides of an edge at a new point on it.
    private void Split(int from, int to, int point)
    {
        for (var i = triangles.Count - 1; i >= 0; i--)
        {
            var (a, b, c) = triangles[i];
            var opposite = Has(a, b) ? c : Has(b, c) ? a : Has(c, a) ? b : -1;
            if (opposite < 0) continue;
            var (first, second) = opposite == c ? (a, b) : opposite == a ? (b, c) : (c, a);
            triangles[i] = (first, point, opposite);
            triangles.Add((point, second, opposite));
            labels.Add(labels[i]);
        }

        bool Has(int a, int b) => a == from && b == to || a == to && b == from;
    }

    // Makes the straight piece between two points of the drawing run along edges.
    private void Cut(View view, Vector2 from, Vector2 to)
    {
        var length = (to - from).Length();
        if (length < 1e-5f) return;
        var direction = (to - from) / length;
        // How far each point lies beside the line (to its left above 0), and how far along it.
        var sides = new Dictionary<int, (float Off, float On)>();
        // The new point at which the line crosses an edge, by the edge's two ends.
        var crossing = new Dictionary<(int, int), int>();
        var near = new List<int>();
        for (var i = 0; i < triangles.Count; i++)
        {
            var triangle = triangles[i];
            // Most triangles lie far to one side.
            var (offA, offB, offC) = (Cross(direction, Flat(view, triangle.A) - from), Cross(direction, Flat(view, triangle.B) - from),
                Cross(direction, Flat(view, triangle.C) - from));
            if (Math.Max(offA, Math.Max(offB, offC)) < -0.001f || Math.Min(offA, Math.Min(offB, offC)) > 0.001f || !Shows(view, triangle)) continue;
            var (a, b, c) = (Measure(triangle.A), Measure(triangle.B), Measure(triangle.C));
            if (Math.Max(a.Off, Math.Max(b.Off, c.Off)) < 0 || Math.Min(a.Off, Math.Min(b.Off, c.Off)) > 0) continue;
            if (Math.Max(a.On, Math.Max(b.On, c.On)) < 0 || Math.Min(a.On, Math.Min(b.On, c.On)) > length) continue;
            near.Add(i);
        }

        // Free points beside the line step onto it.
        foreach (var i in near)
        {
            var (a, b, c) = triangles[i];
            Pull(a, b);
            Pull(b, c);
            Pull(c, a);
        }
        foreach (var i in near)
        {
            var (a, b, c) = triangles[i];
            AddCrossing(a, b);
            AddCrossing(b, c);
            AddCrossing(c, a);
        }
        Divide(crossing);

        (float Off, float On) Measure(int point)
        {
            if (sides.TryGetValue(point, out var known)) return known;
            var offset = Flat(view, point) - from;
            var off = Cross(direction, offset);
            return sides[point] = (MathF.Abs(off) < (held[point] ? 0.0004f : 0.0001f) ? 0 : off, Vector2.Dot(direction, offset));
        }

        void Pull(int a, int b)
        {
            var (first, second) = (Measure(a), Measure(b));
            if (first.Off * second.Off >= 0) return;
            var part = first.Off / (first.Off - second.Off);
            var reach = (places[a] - places[b]).Length();
            var on = first.On + (second.On - first.On) * part;
            if (on <= 0 || on >= length) return;
            var (point, other, share) = part < 0.5f ? (a, b, part) : (b, a, 1 - part);
            if (held[point] || share * reach > Math.Min(0.012f, reach * 0.3f)) return;
            var target = Meeting(point, other);
            if (!MayMove(point, target, near.Select(i => triangles[i]))) return;
            Move(point, target);
            held[point] = true;
            sides[point] = (0, on);
        }

        void AddCrossing(int a, int b)
        {
            var key = (Math.Min(a, b), Math.Max(a, b));
            if (crossing.ContainsKey(key)) return;
            var (first, second) = (Measure(a), Measure(b));
            if (first.Off * second.Off >= 0) return;
            var on = first.On + (second.On - first.On) * first.Off / (first.Off - second.Off);
            if (on < -1e-4f || on > length + 1e-4f) return;
            crossing[key] = Add(Meeting(key.Item1, key.Item2), true);
        }

        // Where the edge between two points meets the line, on the true surface.
        Vector2 Meeting(int a, int b)
        {
            var (low, high) = (0f, 1f);
            var (offLow, offHigh) = (Off(at[a]), Off(at[b]));
            var t = 0.5f;
            for (var round = 0; round < 12; round++)
            {
                t = round % 3 == 2 ? (low + high) / 2 : low + (high - low) * offLow / (offLow - offHigh);
                var off = Off(Vector2.Lerp(at[a], at[b], t));
                if (MathF.Abs(off) < 1e-5f) break;
                if (off * offLow > 0) (low, offLow) = (t, off);
                else (high, offHigh) = (t, off);
            }
            return Vector2.Lerp(at[a], at[b], t);
        }

        float Off(Vector2 param) => Cross(direction, Flat(view, param, shell.Point(param)) - from);
    }

    /// <summary>Cuts triangles at new points on their edges, each of which is named by its two ends.</summary>
    private void Divide(Dictionary<(int, int), int> pointsOnEdges)
    {
        if (pointsOnEdges.Count == 0) return;

        var touched = new bool[at.Count];
        foreach (var (first, second) in pointsOnEdges.Keys) touched[first] = touched[second] = true;
        for (int i = 0, count = triangles.Count; i < count; i++)
        {
            var (a, b, c) = triangles[i];
            if ((touched[a] ? 1 : 0) + (touched[b] ? 1 : 0) + (touched[c] ? 1 : 0) < 2) continue;
            var (ab, bc, ca) = (Mid(a, b), Mid(b, c), Mid(c, a));
            var cuts = (ab >= 0 ? 1 : 0) + (bc >= 0 ? 1 : 0) + (ca >= 0 ? 1 : 0);
            if (cuts == 0) continue;
            // Turn the triangle until the uncut edge, or the only cut one, is the last.
            while (cuts == 1 ? ab < 0 : cuts == 2 && ca >= 0) (a, b, c, ab, bc, ca) = (b, c, a, bc, ca, ab);
            if (cuts == 1) Replace(i, (a, ab, c), (ab, b, c));
            else if (cuts == 2) Replace(i, (ab, b, bc), (a, ab, bc), (a, bc, c));
            else Replace(i, (a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca));
        }

        int Mid(int a, int b) => pointsOnEdges.GetValueOrDefault((Math.Min(a, b), Math.Max(a, b)), -1);
    }

    private void Replace(int index, params ReadOnlySpan<(int, int, int)> pieces)
    {
        triangles[index] = pieces[0];
        foreach (var piece in pieces[1..])
        {
            triangles.Add(piece);
            labels.Add(labels[index]);
        }
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
