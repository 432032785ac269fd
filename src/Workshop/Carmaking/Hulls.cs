/*
 * Turns the shells of a car's body into two simpler meshes. Closed samples each shell on a coarse
 * grid and caps it from below; Convex takes the corners of that result which lie farthest out in
 * 60 directions and passes them to Around, which wraps them in a convex hull. Around starts from a
 * tetrahedron and adds one point after another, keeping its faces wound outwards all the while.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Simple closed bodies around a whole car, for collisions and effects, and to be seen while a car is still being loaded.</summary>
internal static class Hulls
{
    /// <summary>The skin without openings, closed from below.</summary>
    public static Mesh Closed(BodyShop shop)
    {
        var solid = new Solid();
        foreach (var shell in shop.Shells)
        {
            var sheet = new Sheet(shell, Grid.Around(5, 8, 4), Grid.Up(shell.Design, 2, fine: false));
            // The condition accepts everything, so no part of the sheet is left out for doors or
            // windows.
            var skin = Patch.From(sheet, _ => true);
            var rim = skin.Edges();
            // Averages the start of each rim edge; in a closed loop each rim point starts one
            // edge, so it counts once.
            var middle = rim.Aggregate(Vector3.Zero, (sum, edge) => sum + skin.Places[edge.From]) / rim.Count;
            var center = skin.Add(middle, -Vector3.UnitY);
            var below = new Dictionary<int, int>();
            // A fan from the centre closes the bottom. Each triangle runs its rim edge backwards,
            // from "to" to "from", as a neighbour across a shared edge must if both are to face
            // outwards.
            foreach (var (from, to) in rim) skin.Triangles.Add((Below(from), center, Below(to)));
            solid.Add(skin.Wound(), Finish.Paint);

            // Gives a rim point one copy with a normal straight down, used by both triangles that
            // meet there. Sharing the skin's own corner would blend the shading of side and floor.
            int Below(int point) => below.TryGetValue(point, out var index) ? index : below[point] = skin.Add(skin.Places[point], -Vector3.UnitY);
        }
        return solid[Finish.Paint]!;
    }

    /// <summary>A body without hollows, of a few dozen corners, that comes close to the smallest one around the car.</summary>
    public static Mesh Convex(BodyShop shop)
    {
        var points = Closed(shop).Positions;
        // The farthest points in evenly spread directions.
        var corners = new HashSet<Vector3>();
        const int count = 60;
        for (var i = 0; i < count; i++)
        {
            // Heights step evenly from 0.983 down to -0.983 while the angle below grows by about
            // 137.5 degrees each time, which spreads the directions evenly over a sphere. The set
            // drops corners that win more than once, so at most 60 remain.
            var y = 1 - 2 * (i + 0.5f) / count;
            var angle = i * MathF.PI * (3 - MathF.Sqrt(5));
            var direction = new Vector3(MathF.Sqrt(1 - y * y) * MathF.Cos(angle), y, MathF.Sqrt(1 - y * y) * MathF.Sin(angle));
            corners.Add(points.MaxBy(point => Vector3.Dot(point, direction)));
        }
        return Around([.. corners]);
    }

    /// <summary>
    /// Builds the convex hull of the points. They must include four that do not lie in one plane,
    /// or the first tetrahedron has no volume and no inside to orient its faces by.
    /// </summary>
    private static Mesh Around(Vector3[] points)
    {
        var middle = points.Aggregate(Vector3.Zero, (sum, point) => sum + point) / points.Length;
        var faces = new List<(int A, int B, int C)>();
        int first = 0, second = Farthest(point => (point - points[0]).LengthSquared());
        var third = Farthest(point => Vector3.Cross(points[second] - points[first], point - points[first]).LengthSquared());
        var plane = Vector3.Cross(points[second] - points[first], points[third] - points[first]);
        var fourth = Farthest(point => MathF.Abs(Vector3.Dot(plane, point - points[first])));
        var inside = (points[first] + points[second] + points[third] + points[fourth]) / 4;
        foreach (var (a, b, c) in new[] { (first, second, third), (first, second, fourth), (second, third, fourth), (third, first, fourth) }) Face(a, b, c);

        for (var i = 0; i < points.Length; i++)
        {
            // Faces that the point can see give way to a cone from their edge to the point.
            var seen = faces.Where(face => Vector3.Dot(Normal(face), points[i] - points[face.A]) > 1e-5f).ToList();
            if (seen.Count == 0) continue;
            // Edges keep their direction. One between two seen faces occurs both ways and is
            // dropped; one on the border occurs once and gets a new face in the same direction,
            // which therefore also faces outwards.
            var edges = seen.SelectMany(face => new[] { (face.A, face.B), (face.B, face.C), (face.C, face.A) }).ToHashSet();
            faces.RemoveAll(seen.Contains);
            foreach (var (a, b) in edges)
                if (!edges.Contains((b, a))) faces.Add((a, b, i));
        }
        // Points inside the hull belong to no face. Only the used ones are kept, and the triangles
        // are renumbered by their position in this list.
        var used = faces.SelectMany(face => new[] { face.A, face.B, face.C }).Distinct().ToList();
        return new Mesh
        {
            Name = "Collider",
            Positions = [.. used.Select(i => points[i])],
            Normals = [.. used.Select(i => Vector3.Normalize(points[i] - middle))],
            Triangles = [[.. faces.SelectMany(face => new[] { used.IndexOf(face.A), used.IndexOf(face.B), used.IndexOf(face.C) })]],
        };

        int Farthest(Func<Vector3, float> measure) => Enumerable.Range(0, points.Length).MaxBy(i => measure(points[i]));
        // Unit length makes the test above a true distance from the face's plane, so its tolerance
        // means the same for large and small faces.
        Vector3 Normal((int A, int B, int C) face) => Vector3.Normalize(Vector3.Cross(points[face.B] - points[face.A], points[face.C] - points[face.A]));
        // Swaps two corners if the normal points towards the inner point, so the first four faces
        // look outwards whatever order they are given in.
        void Face(int a, int b, int c) =>
            faces.Add(Vector3.Dot(Vector3.Cross(points[b] - points[a], points[c] - points[a]), points[a] - inside) > 0 ? (a, b, c) : (a, c, b));
    }
}
