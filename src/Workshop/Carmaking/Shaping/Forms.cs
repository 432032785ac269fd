/*
 * Builds triangle patches for simple bodies and mirrors or joins finished ones. A builder fills an
 * empty Patch: Add takes a place with its normal and gives back an index, which Quad and Triangles
 * then use, so Places and Normals must stay in step. Whether an edge looks sharp depends on
 * sharing: faces that use the same index have one normal there and shade smoothly, while faces
 * with points of their own keep their own normals. The body builders finish with Wound(); Mirrored
 * and Join work on existing triangles, return a new patch and leave their sources as they are.
 */
namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>Simple bodies from which details are put together.</summary>
public static class Forms
{
    /// <summary>A box with rounded edges; more steps make them smoother, 0 leaves them sharp.</summary>
    public static Patch Box(Vector3 center, Vector3 size, float round = 0.01f, int steps = 1, Quaternion? turn = null)
    {
        var patch = new Patch();
        var half = size / 2;
        if (steps == 0) round = 0.0001f;
        // The rounding stays just below the smallest half size, so that the inner box keeps a
        // positive extent in each direction. A size of (0.1, 0.02, 0.1) with round 0.01 gets
        // 0.00999.
        round = Math.Min(round, Math.Min(half.X, Math.Min(half.Y, half.Z)) * 0.999f);
        var inner = half - new Vector3(round);
        // Faces meet in the same grid places, so a place is looked up here before it is added.
        // Without that, the rounded edges would have doubled points.
        var known = new Dictionary<(int, int, int), int>();
        // Cells per direction: so many steps on each rounding and one flat cell between them. Grid
        // places therefore run from 0 to count, one more than there are cells.
        var count = 2 * steps + 1;
        for (var axis = 0; axis < 3; axis++)
        {
            foreach (var side in (ReadOnlySpan<int>)[0, count])
            {
                for (var i = 0; i < count; i++)
                {
                    for (var j = 0; j < count; j++)
                    {
                        int a = Corner(i, j), b = Corner(i + 1, j), c = Corner(i + 1, j + 1), d = Corner(i, j + 1);
                        // Opposite faces see i and j turn in opposite senses, so one of the two
                        // takes its corners in reverse.
                        if (side > 0) patch.Quad(a, d, c, b);
                        else patch.Quad(a, b, c, d);
                    }
                }

                // The three cases keep the axes in cyclic order, so that i, j and the face's axis
                // relate alike for all three. Swapping i and j in one of them would turn that pair
                // of faces over.
                int Corner(int i, int j) => Point(axis == 0 ? (side, i, j) : axis == 1 ? (j, side, i) : (i, j, side));
            }
        }
        // The points lie around zero until now, so the turn goes around the box's own middle;
        // normals turn with it but are not moved.
        var rotation = turn ?? Quaternion.Identity;
        for (var i = 0; i < patch.Places.Count; i++)
        {
            patch.Places[i] = center + Vector3.Transform(patch.Places[i], rotation);
            patch.Normals[i] = Vector3.Transform(patch.Normals[i], rotation);
        }
        return patch.Wound();

        // The first and last steps of each direction lie on the rounding.
        int Point((int X, int Y, int Z) at)
        {
            if (known.TryGetValue(at, out var index)) return index;
            var direction = new Vector3(Bend(at.X), Bend(at.Y), Bend(at.Z));
            var normal = Vector3.Normalize(direction);
            // A corner of the inner box is the centre of the rounding, and the point lies one
            // radius away from it along the normal.
            var core = inner * new Vector3(Side(at.X), Side(at.Y), Side(at.Z));
            return known[at] = patch.Add(core + normal * round, normal);
        }

        // The tangent spaces the steps at equal angles: with 2 steps the places 0 to 5 give -1,
        // -0.41, 0, 0, 0.41, 1. The two zeros are the ends of the flat cell and differ only in
        // Side. No steps would mean a division by zero, so that case goes straight to -1 and 1,
        // which makes eight points with diagonal normals.
        float Bend(int step) => steps == 0 ? 2 * step - 1
            : step <= steps ? MathF.Tan(MathF.PI / 4 * (step / (float)steps - 1))
            : MathF.Tan(MathF.PI / 4 * (step - steps - 1) / steps);
        int Side(int step) => step <= steps ? -1 : 1;
    }

    /// <summary>A smooth body without edges.</summary>
    /// <param name="square">2 makes a ball or an egg; the more, the nearer it comes to a box.</param>
    /// <param name="taper">By what share its end towards z is narrower than the other one.</param>
    public static Patch Pebble(Vector3 center, Vector3 size, float square, float taper, int sides, int rows)
    {
        var patch = new Patch();
        // Powers of sine and cosine draw the body |x|^square + |y|^square + |z|^square = 1, here
        // in units of the half size. With 2 the power is 1 and the plain ball remains.
        var power = 2 / square;
        var rings = new int[rows + 1][];
        for (var row = 0; row <= rows; row++)
        {
            rings[row] = new int[sides];
            var rise = (row / (float)rows - 0.5f) * MathF.PI;
            for (var i = 0; i < sides; i++)
            {
                var turn = i * MathF.Tau / sides;
                var (flat, z) = (Bend(MathF.Cos(rise)), Bend(MathF.Sin(rise)));
                var at = new Vector3(flat * Bend(MathF.Cos(turn)), flat * Bend(MathF.Sin(turn)), z);
                // The normal is the gradient of that equation. Dividing by the size accounts for
                // the stretching: a flattened body has steeper normals across its thin direction.
                var normal = Vector3.Normalize(new Vector3(Steep(at.X), Steep(at.Y), Steep(at.Z)) / size);
                // Runs from 1 at the lower z end to 1 - taper at the upper one; a taper of 0.3
                // leaves 0.85 halfway and 0.7 at the end.
                var narrow = 1 - taper * (z + 1) / 2;
                rings[row][i] = patch.Add(center + at * size / 2 * new Vector3(narrow, narrow, 1), normal);
                if (row > 0 && i > 0) patch.Quad(rings[row - 1][i - 1], rings[row - 1][i], rings[row][i], rings[row][i - 1]);
            }
            // Joins the last side back to the first, which the loop above leaves open.
            if (row > 0) patch.Quad(rings[row - 1][^1], rings[row - 1][0], rings[row][0], rings[row][^1]);
        }
        // The first and last rings shrink to nearly a point, so some triangles there have next to
        // no area. They go, while their points stay, as removing those would shift the indices.
        patch.Triangles.RemoveAll(triangle =>
            Vector3.Cross(patch.Places[triangle.B] - patch.Places[triangle.A], patch.Places[triangle.C] - patch.Places[triangle.A]).LengthSquared() < 1e-14f);
        return patch.Wound();

        float Bend(float x) => MathF.Sign(x) * MathF.Pow(MathF.Abs(x), power);
        float Steep(float x) => MathF.Sign(x) * MathF.Pow(MathF.Abs(x), square - 1);
    }

    /// <summary>A body turned around an axis: each point of the profile is a distance along the axis and the radius there.</summary>
    /// <param name="smooth">Whether light flows over the corners of the profile instead of showing edges there.</param>
    public static Patch Lathe(Vector3 origin, Vector3 axis, ReadOnlySpan<Vector2> profile, int sides, bool smooth = false)
    {
        var patch = new Patch();
        axis = Vector3.Normalize(axis);
        // The helper direction must not be parallel to the axis, or the cross product would vanish
        // and could not be normalized.
        var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(axis.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX, axis));
        var up = Vector3.Cross(axis, right);
        var last = new int[sides];
        var lastEdge = Vector2.Zero;
        for (var k = 0; k + 1 < profile.Length; k++)
        {
            var edge = profile[k + 1] - profile[k];
            // Two equal points in a row give an edge without a direction. Skipping it also leaves
            // lastEdge at the last real one.
            if (edge.LengthSquared() < 1e-12f) continue;
            // Neighbouring pieces have separate rings at their common corner. Smooth gives both
            // rings the mean direction of the two edges, so their normals agree there; otherwise
            // each keeps its own edge's direction.
            var start = smooth && k > 0 ? Vector2.Normalize(Vector2.Normalize(edge) + Vector2.Normalize(lastEdge)) : Vector2.Normalize(edge);
            var end = smooth && k + 2 < profile.Length ? Vector2.Normalize(Vector2.Normalize(edge) + Vector2.Normalize(profile[k + 2] - profile[k + 1]))
                : Vector2.Normalize(edge);
            var (first, second) = (Ring(profile[k], start), Ring(profile[k + 1], end));
            for (var i = 0; i < sides; i++)
            {
                var j = (i + 1) % sides;
                // Where a radius is 0 the whole ring lies on the axis, and the triangle with two
                // corners on it would have no area. A cone's tip thus gets one triangle a side
                // instead of two.
                if (profile[k + 1].Y > 1e-6f) patch.Triangles.Add((first[i], second[i], second[j]));
                if (profile[k].Y > 1e-6f) patch.Triangles.Add((first[i], second[j], first[j]));
            }
            lastEdge = edge;
        }
        return patch.Wound();

        int[] Ring(Vector2 point, Vector2 edge)
        {
            var ring = new int[sides];
            for (var i = 0; i < sides; i++)
            {
                var angle = i * MathF.Tau / sides;
                var outwards = right * MathF.Cos(angle) + up * MathF.Sin(angle);
                // The edge turned by a quarter gives the normal, so the profile's direction
                // decides what is outside. For a closed cylinder (0, 0), (0, r), (h, r), (h, 0)
                // the pieces face against the axis, outwards and along the axis.
                ring[i] = patch.Add(origin + axis * point.X + outwards * point.Y, Vector3.Normalize(outwards * edge.X - axis * edge.Y));
            }
            return ring;
        }
    }

    /// <summary>A round rod along a path.</summary>
    public static Patch Tube(IReadOnlyList<Vector3> path, float radius, int sides = 6, bool closed = false)
    {
        var patch = new Patch();
        var rings = new int[path.Count][];
        var up = Vector3.UnitY;
        for (var i = 0; i < path.Count; i++)
        {
            // An open path has no neighbour beyond its ends, so the direction there comes from the
            // end piece alone; elsewhere it is the mean course past the point.
            var before = path[closed ? (i + path.Count - 1) % path.Count : Math.Max(i - 1, 0)];
            var after = path[closed ? (i + 1) % path.Count : Math.Min(i + 1, path.Count - 1)];
            var along = Vector3.Normalize(after - before);
            // Each ring starts from the previous one's up, which keeps the rod from twisting
            // between rings. Only where the path runs almost along it is a new direction taken, to
            // keep the cross product usable.
            if (MathF.Abs(Vector3.Dot(along, up)) > 0.98f) up = Vector3.UnitX;
            var right = Vector3.Normalize(Vector3.Cross(up, along));
            up = Vector3.Cross(along, right);
            rings[i] = new int[sides];
            for (var k = 0; k < sides; k++)
            {
                var outwards = right * MathF.Cos(k * MathF.Tau / sides) + up * MathF.Sin(k * MathF.Tau / sides);
                rings[i][k] = patch.Add(path[i] + outwards * radius, outwards);
            }
        }
        // A closed path has one piece more, from the last ring back to the first.
        for (var i = 0; i + (closed ? 0 : 1) < path.Count; i++)
            for (var k = 0; k < sides; k++)
                patch.Quad(rings[i][k], rings[(i + 1) % path.Count][k], rings[(i + 1) % path.Count][(k + 1) % sides], rings[i][(k + 1) % sides]);
        if (closed) return patch.Wound();
        foreach (var (ring, isStart) in new[] { (rings[0], true), (rings[^1], false) })
        {
            var along = Vector3.Normalize(isStart ? path[0] - path[1] : path[^1] - path[^2]);
            var middle = patch.Add(isStart ? path[0] : path[^1], along);
            // The caps need copies of the ring's points, since the normals there point sideways
            // and would round off the rim. Reading path[1] and path[^2] means that an open path
            // needs at least two points.
            var corners = ring.Select(point => patch.Add(patch.Places[point], along)).ToArray();
            for (var k = 0; k < sides; k++) patch.Triangles.Add((middle, corners[k], corners[(k + 1) % sides]));
        }
        return patch.Wound();
    }

    /// <summary>A strip with a profile of its own along a path. The profile lies in (out, up) and runs so that its outside is on its left.</summary>
    public static Patch Strip(IReadOnlyList<(Vector3 Place, Vector3 Out, Vector3 Up)> path, ReadOnlySpan<Vector2> profile, bool capped = true)
    {
        var patch = new Patch();
        // Each piece of the profile gets its own points, so its corners show as edges, while along
        // the path neighbouring quads share theirs. Nothing joins the last profile point to the
        // first: a closed profile has to repeat it.
        for (var k = 0; k + 1 < profile.Length; k++)
        {
            var edge = profile[k + 1] - profile[k];
            var normal = Vector2.Normalize(new Vector2(-edge.Y, edge.X));
            // -1 means that there is no earlier place yet to join to.
            var (a, b) = (-1, -1);
            foreach (var (place, outwards, up) in path)
            {
                var direction = Vector3.Normalize(outwards * normal.X + up * normal.Y);
                var c = patch.Add(place + outwards * profile[k].X + up * profile[k].Y, direction);
                var d = patch.Add(place + outwards * profile[k + 1].X + up * profile[k + 1].Y, direction);
                if (a >= 0) patch.Quad(a, c, d, b);
                (a, b) = (c, d);
            }
        }
        if (!capped) return patch.Wound();
        foreach (var last in (ReadOnlySpan<bool>)[false, true])
        {
            var (place, outwards, up) = last ? path[^1] : path[0];
            var along = Vector3.Normalize(last ? path[^1].Place - path[^2].Place : path[0].Place - path[1].Place);
            var corners = new int[profile.Length];
            for (var k = 0; k < profile.Length; k++) corners[k] = patch.Add(place + outwards * profile[k].X + up * profile[k].Y, along);
            // A fan from the first point, which fills the end properly only if all of the profile
            // can be reached in straight lines from there, as in a convex one.
            for (var k = 1; k + 1 < profile.Length; k++)
                patch.Triangles.Add((corners[0], corners[k], corners[k + 1]));
        }
        return patch.Wound();
    }

    /// <summary>A flat plate with thickness, drawn in (x, y) of its own plane.</summary>
    public static Patch Plate(Vector3 origin, Vector3 right, Vector3 up, ReadOnlySpan<Vector2> outline, float thickness)
    {
        var patch = new Patch();
        var outwards = Vector3.Normalize(Vector3.Cross(up, right));
        // The outline may run either way around.
        var area = 0f;
        // Sums up twice the signed area, of which only the sign counts: above 0 the outline runs
        // from right towards up, and the order is reversed.
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            area += a.X * b.Y - b.X * a.Y;
        }
        var order = Enumerable.Range(0, outline.Length).ToArray();
        if (area > 0) Array.Reverse(order);
        var points = outline.ToArray();
        foreach (var front in (ReadOnlySpan<bool>)[true, false])
        {
            var corners = order.Select(i => patch.Add(Place(points[i], front), front ? outwards : -outwards)).ToArray();
            // Another fan from the first corner, so the outline should be convex or at least
            // wholly visible from that corner.
            for (var k = 1; k + 1 < corners.Length; k++)
                patch.Triangles.Add(front ? (corners[0], corners[k], corners[k + 1]) : (corners[0], corners[k + 1], corners[k]));
        }
        for (var k = 0; k < order.Length; k++)
        {
            var (a, b) = (points[order[k]], points[order[(k + 1) % order.Length]]);
            var edge = right * (b.X - a.X) + up * (b.Y - a.Y);
            // Points away from the plate only because the order was settled above. With right = x
            // and up = y, outwards is -z, and an edge going up the left side gives -x.
            var normal = Vector3.Normalize(Vector3.Cross(edge, outwards));
            patch.Quad(patch.Add(Place(a, true), normal), patch.Add(Place(a, false), normal), patch.Add(Place(b, false), normal),
                patch.Add(Place(b, true), normal));
        }
        return patch.Wound();

        Vector3 Place(Vector2 at, bool front) => origin + right * at.X + up * at.Y + outwards * (front ? thickness / 2 : -thickness / 2);
    }

    /// <summary>The mirror image on the other side of the car.</summary>
    public static Patch Mirrored(this Patch patch)
    {
        var copy = new Patch();
        var side = new Vector3(-1, 1, 1);
        for (var i = 0; i < patch.Places.Count; i++) copy.Add(patch.Places[i] * side, patch.Normals[i] * side);
        // Mirroring reverses the sense in which a triangle runs; swapping two corners restores it
        // relative to the mirrored normals.
        foreach (var (a, b, c) in patch.Triangles) copy.Triangles.Add((a, c, b));
        return copy;
    }

    public static Patch Join(params IEnumerable<Patch> parts)
    {
        var all = new Patch();
        foreach (var part in parts)
        {
            // Indices count from the start of their own patch, so they move up by the places
            // already there: after a part with 8 places, (0, 1, 2) becomes (8, 9, 10). It must be
            // read before the places are appended.
            var start = all.Places.Count;
            all.Places.AddRange(part.Places);
            all.Normals.AddRange(part.Normals);
            foreach (var (a, b, c) in part.Triangles) all.Triangles.Add((a + start, b + start, c + start));
        }
        return all;
    }

    /// <summary>A part and its mirror image.</summary>
    public static Patch Both(this Patch patch) => Join(patch, patch.Mirrored());
}
