namespace Orvo.Workshop.Carmaking.Shaping;

public sealed partial class Sheet
{
    /// <summary>How much a surface may lean away from the true one before a reflection shows the difference.</summary>
    private const float Lean = 0.008f;
    /// <summary>How many metres a surface may lie beside the true one.</summary>
    private const float Beside = 0.0006f;

    /// <summary>Edges shorter than this are not halved.</summary>
    private const float Shortest = 0.03f;

    /// <summary>How far the line of a seam may lie beside the true one.</summary>
    private const float BesideSeam = 0.0003f;

    public Vector3 Normal(int point) => normals[point] != default ? normals[point] : normals[point] = shell.Normal(at[point]);

    /// <summary>
    /// Adds points where the skin bends in another way than its corners suggest. On flat panels even a small fault shows: the horizon that they
    /// reflect would get teeth.
    /// </summary>
    public void Refine()
    {
        for (var round = 0; round < 3; round++)
        {
            var halves = new Dictionary<(int, int), int>();
            foreach (var (a, b, c) in triangles.ToArray())
            {
                Look(a, b);
                Look(b, c);
                Look(c, a);
            }
            if (halves.Count == 0) return;
            Divide(halves);

            void Look(int a, int b)
            {
                var edge = (Math.Min(a, b), Math.Max(a, b));
                if (halves.ContainsKey(edge) || Vector3.DistanceSquared(places[a], places[b]) < Shortest * Shortest) return;
                var middle = (at[a] + at[b]) / 2;
                if ((Vector3.Normalize(Normal(a) + Normal(b)) - shell.Normal(middle)).LengthSquared() < Lean * Lean) return;
                halves[edge] = Add(middle, hold: true);
            }
        }
    }

    /// <summary>
    /// Takes out points that nobody would miss, because the skin around them bends as its other corners suggest. Borders between labels keep
    /// their course.
    /// </summary>
    public void Thin()
    {
        // The triangles around each point.
        var fans = new List<int>[at.Count];
        // Points that were taken out, by triangle: the skin must still come close enough to where they were.
        var gone = new List<int>?[triangles.Count];
        // Points that were found on a seam, which is a border between labels.
        var seamed = new HashSet<int>();
        for (var i = 0; i < at.Count; i++) fans[i] = [];
        for (var i = 0; i < triangles.Count; i++)
        {
            var (a, b, c) = triangles[i];
            fans[a].Add(i);
            fans[b].Add(i);
            fans[c].Add(i);
        }
        for (var i = 0; i < triangles.Count; i++)
            for (var side = 0; side < 3; side++)
            {
                // Each edge of the triangle comes first once: that is the one which Fold looks at.
                var (a, b, c) = triangles[i];
                triangles[i] = (b, c, a);
                Fold(i);
            }
        for (var round = 0; round < 2; round++)
            for (var point = 0; point < at.Count; point++)
                if (MayGo(point)) TakeOut(point);

        var kept = Enumerable.Range(0, triangles.Count).Where(i => triangles[i].A != triangles[i].B).ToList();
        (triangles, labels) = ([.. kept.Select(i => triangles[i])], [.. kept.Select(i => labels[i])]);

        // The four corners of two neighbouring triangles can fold along either diagonal. The better one joins corners with similar normals: the
        // edge then follows a bend instead of crossing it.
        void Fold(int first)
        {
            var (a, b, c) = triangles[first];
            var second = fans[b].Find(i => After(triangles[i], b) == a && Has(triangles[i], a));
            if (second == first || labels[second] != labels[first] || After(triangles[second], b) != a) return;
            var d = After(triangles[second], a);
            if ((Normal(c) - Normal(d)).Length() > 0.8f * (Normal(a) - Normal(b)).Length() - 0.002f) return;
            if (!IsSound(a, d, c) || !IsSound(d, b, c) || fans[c].Exists(i => Has(triangles[i], d))) return;
            (triangles[first], triangles[second]) = ((a, d, c), (d, b, c));
            fans[b].Remove(first);
            fans[a].Remove(second);
            fans[d].Add(first);
            fans[c].Add(second);
        }

        // Neither folded over nor a needle.
        bool IsSound(int a, int b, int c)
        {
            var (first, second) = (places[b] - places[a], places[c] - places[a]);
            var face = Vector3.Cross(first, second);
            var longest = Math.Max(first.LengthSquared(), Math.Max(second.LengthSquared(), (second - first).LengthSquared()));
            return face.Length() > 0.03f * longest && Vector3.Dot(Vector3.Normalize(face), Normal(a) + Normal(b) + Normal(c)) > 2.4f
                && Cross(at[b] - at[a], at[c] - at[a]) > 1e-8f;
        }

        // Points on the border of the sheet stay. Around the shell it reaches from 0 to 3.
        bool MayGo(int point)
        {
            var fan = fans[point];
            return fan.Count >= 3 && at[point].X is > 0 and < 3 && at[point].Y > 0 && at[point].Y < shell.Up;
        }

        // The neighbours along the seam that a point lies on.
        List<int> Seam(int point, List<int> fan)
        {
            var ends = new List<int>();
            foreach (var i in fan)
            {
                var next = After(triangles[i], point);
                foreach (var other in fan)
                    if (other != i && labels[other] != labels[i] && Has(triangles[other], next)) ends.Add(next);
            }
            return ends;
        }

        void TakeOut(int point)
        {
            var fan = fans[point];
            List<int> lost = [point, .. fan.SelectMany(i => gone[i] ?? [])];
            var (best, into) = (1f, -1);
            var seam = Seam(point, fan);
            if (seam.Count is not (0 or 2)) return;
            if (seam.Count == 2) seamed.Add(point);
            foreach (var target in seam.Count == 2 ? seam : [.. fan.Select(i => After(triangles[i], point))])
            {
                if (seam.Count == 2 && lost.Exists(old => seamed.Contains(old) && Distance(places[old], places[seam[0]], places[seam[1]]) > BesideSeam))
                    continue;
                // Merging takes away two triangles; with a third common neighbour the skin would fold over.
                var miss = Miss(point, target, fan, lost, best);
                if (miss < best && Common(point, target) == 2) (best, into) = (miss, target);
            }
            if (into < 0) return;
            foreach (var i in fan)
            {
                gone[i] = null;
                if (Has(triangles[i], into))
                {
                    foreach (var corner in Corners(triangles[i]))
                        if (corner != point) fans[corner].Remove(i);
                    triangles[i] = default;
                    continue;
                }
                triangles[i] = With(triangles[i], point, into);
                fans[into].Add(i);
            }
            foreach (var old in lost)
                foreach (var i in fan)
                    if (triangles[i].A != triangles[i].B && Shares(triangles[i], at[old]) is { } shares && Inside(shares))
                    {
                        (gone[i] ??= []).Add(old);
                        break;
                    }
            fans[point] = [];
        }

        int Common(int point, int target) =>
            fans[target].SelectMany(i => Corners(triangles[i])).Distinct()
                .Count(corner => corner != point && corner != target && fans[point].Exists(i => Has(triangles[i], corner)));

        // The greatest fault at a lost point if the corner moves to the target, as a share of what is allowed. 1 if it may not move there, or if that
        // is no better than the best target until now.
        float Miss(int point, int target, List<int> fan, List<int> lost, float best)
        {
            foreach (var i in fan)
            {
                if (Has(triangles[i], target)) continue;
                var (a, b, c) = With(triangles[i], point, target);
                if (!IsSound(a, b, c)) return 1;
            }
            var worst = 0f;
            foreach (var old in lost)
            {
                var found = false;
                foreach (var i in fan)
                {
                    if (Has(triangles[i], target)) continue;
                    var (a, b, c) = With(triangles[i], point, target);
                    if (Shares((a, b, c), at[old]) is not { } shares || !Inside(shares)) continue;
                    found = true;
                    var normal = Vector3.Normalize(Normal(a) * shares.X + Normal(b) * shares.Y + Normal(c) * shares.Z);
                    var place = places[a] * shares.X + places[b] * shares.Y + places[c] * shares.Z;
                    worst = Math.Max(worst,
                        Math.Max((normal - Normal(old)).Length() / Lean, MathF.Abs(Vector3.Dot(place - places[old], Normal(old))) / Beside));
                    break;
                }
                if (!found || worst >= best) return 1;
            }
            return worst;
        }

        static float Distance(Vector3 point, Vector3 from, Vector3 to) => Vector3.Cross(point - from, Vector3.Normalize(to - from)).Length();

        // How much each corner of a triangle counts at a place in it; one is below zero if the place lies outside.
        Vector3? Shares((int A, int B, int C) triangle, Vector2 param)
        {
            var (a, b, c) = (at[triangle.A], at[triangle.B], at[triangle.C]);
            var area = Cross(b - a, c - a);
            if (MathF.Abs(area) < 1e-9f) return null;
            var (first, second) = (Cross(b - param, c - param) / area, Cross(c - param, a - param) / area);
            return new Vector3(first, second, 1 - first - second);
        }

        static bool Inside(Vector3 shares) => Math.Min(shares.X, Math.Min(shares.Y, shares.Z)) > -1e-3f;
        static int[] Corners((int A, int B, int C) triangle) => [triangle.A, triangle.B, triangle.C];
        static bool Has((int A, int B, int C) triangle, int corner) => triangle.A == corner || triangle.B == corner || triangle.C == corner;
        static int After((int A, int B, int C) triangle, int corner) => triangle.A == corner ? triangle.B : triangle.B == corner ? triangle.C : triangle.A;
        static (int, int, int) With((int A, int B, int C) triangle, int old, int corner) =>
            (triangle.A == old ? corner : triangle.A, triangle.B == old ? corner : triangle.B, triangle.C == old ? corner : triangle.C);
    }
}
