namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>
    /// The same shape with fewer triangles, for things seen from afar. Corners are left out one after the other, the flattest places first; those
    /// that stay keep their look.
    /// </summary>
    /// <param name="weld">Corners that are nearer to each other than this become one place, so that parts that touch stay together.</param>
    /// <param name="keepsLists">Triangles stay in their lists; otherwise one list holds them all.</param>
    /// <param name="keeps">Corners that stay whatever it costs.</param>
    public Mesh Simplify(int triangles, float weld = 1e-4f, bool keepsLists = false, Func<int, bool>? keeps = null) =>
        new Simplifier(this, weld, keepsLists, keeps).Reduce(triangles);

    /// <summary>Moves one place of the surface onto its neighbour again and again, always where that changes the shape least.</summary>
    private sealed class Simplifier
    {
        /// <summary>Open edges are part of the outline and count more than the surface.</summary>
        private const float EdgeWeight = 20;
        private const float LeastTurn = 0.2f;

        /// <summary>Light shows a bend in a smooth surface, and a colour that fades, before the outline does.</summary>
        private const float BendWeight = 1.5f;

        /// <summary>Even a flat place keeps a few corners: across long triangles light and colours fade in stripes.</summary>
        private const float Evenness = 0.02f;

        private readonly Mesh mesh;
        private readonly List<int> corners = [];
        private readonly List<int> lists = [];
        private readonly int listCount;
        private readonly HashSet<int> kept = [];
        private readonly List<Vector3> normals = [];
        private readonly List<Vector4> tones = [];
        private readonly bool looksAtNormals;
        private readonly bool[] gone;
        private readonly int[] places;
        private readonly List<Vector3> points = [];
        private readonly List<List<int>> around = [];
        private readonly List<Quadric> errors = [];
        private readonly List<int> versions = [];
        private readonly PriorityQueue<(int From, int To, int Version), float> moves = new();
        private int left;

        public Simplifier(Mesh mesh, float weld, bool keepsLists, Func<int, bool>? keeps)
        {
            this.mesh = mesh;
            listCount = keepsLists ? mesh.Triangles.Length : 1;
            looksAtNormals = keepsLists && mesh.Normals.Length > 0;
            places = new int[mesh.Positions.Length];
            var known = new Dictionary<(int, int, int), int>();
            for (var i = 0; i < places.Length; i++)
            {
                var cell = mesh.Positions[i] / weld;
                var key = ((int)MathF.Round(cell.X), (int)MathF.Round(cell.Y), (int)MathF.Round(cell.Z));
                if (!known.TryGetValue(key, out places[i]))
                {
                    known[key] = places[i] = points.Count;
                    points.Add(mesh.Positions[i]);
                    around.Add([]);
                    errors.Add(default);
                    versions.Add(0);
                    if (looksAtNormals)
                    {
                        normals.Add(mesh.Normals[i]);
                        tones.Add(mesh.Colors.Length > 0 ? new Vector4(mesh.Colors[i].R, mesh.Colors[i].G, mesh.Colors[i].B, mesh.Colors[i].A) : default);
                    }
                }
                if (keeps?.Invoke(i) == true) kept.Add(places[i]);
            }
            for (var number = 0; number < mesh.Triangles.Length; number++)
            {
                var list = mesh.Triangles[number];
                for (var i = 0; i < list.Length; i += 3)
                {
                    if (places[list[i]] == places[list[i + 1]] || places[list[i + 1]] == places[list[i + 2]]
                        || places[list[i]] == places[list[i + 2]]) continue;
                    corners.AddRange(list.AsSpan(i, 3));
                    lists.Add(keepsLists ? number : 0);
                }
            }
            left = corners.Count / 3;
            gone = new bool[left];
        }

        public Mesh Reduce(int goal)
        {
            Measure();
            while (left > goal && moves.TryDequeue(out var move, out _))
                if (move.Version == versions[move.From] + versions[move.To] && CanMove(move.From, move.To)) Move(move.From, move.To);
            return Pack();
        }

        private void Measure()
        {
            var edges = new Dictionary<(int, int), int>();
            for (var triangle = 0; triangle < left; triangle++)
            {
                var (a, b, c) = Places(triangle);
                var normal = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
                var area = normal.Length();
                if (area > 1e-12f) normal /= area;
                foreach (var place in (ReadOnlySpan<int>)[a, b, c])
                {
                    around[place].Add(triangle);
                    errors[place] = errors[place].With(normal, points[a], area);
                }
                foreach (var (from, to) in (ReadOnlySpan<(int, int)>)[(a, b), (b, c), (c, a)])
                {
                    var key = from < to ? (from, to) : (to, from);
                    edges[key] = edges.GetValueOrDefault(key) + 1;
                }
            }
            foreach (var ((from, to), count) in edges)
            {
                if (count != 1 && !IsBorder(from, to)) continue;
                var triangle = around[from].First(around[to].Contains);
                var (a, b, c) = Places(triangle);
                var way = points[to] - points[from];
                var wall = Vector3.Cross(way, Vector3.Cross(points[b] - points[a], points[c] - points[a]));
                if (wall.LengthSquared() < 1e-20f) continue;
                wall = Vector3.Normalize(wall);
                foreach (var place in (ReadOnlySpan<int>)[from, to]) errors[place] = errors[place].With(wall, points[from], way.LengthSquared() * EdgeWeight);
            }
            foreach (var (from, to) in edges.Keys) Consider(from, to);
        }

        /// <summary>Where one colour or list ends and another begins, the line is as good as an open edge.</summary>
        private bool IsBorder(int from, int to)
        {
            if (mesh.Colors.Length == 0 && listCount == 1) return false;
            var first = -1;
            foreach (var triangle in around[from])
            {
                if (!around[to].Contains(triangle)) continue;
                if (first >= 0) return lists[first] != lists[triangle] || mesh.Colors.Length > 0 && Differ(ColorAt(first, from), ColorAt(triangle, from));
                first = triangle;
            }
            return false;

            static bool Differ(Color a, Color b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B) + MathF.Abs(a.A - b.A) > 0.3f;
        }

        private Color ColorAt(int triangle, int place)
        {
            for (var i = 3 * triangle; i < 3 * triangle + 3; i++)
                if (places[corners[i]] == place) return mesh.Colors[corners[i]];
            return Color.White;
        }

        private (int A, int B, int C) Places(int triangle) =>
            (places[corners[3 * triangle]], places[corners[3 * triangle + 1]], places[corners[3 * triangle + 2]]);

        private void Consider(int a, int b)
        {
            var error = errors[a] + errors[b];
            var (toB, toA) = (error.At(points[b]), error.At(points[a]));
            if (looksAtNormals)
            {
                var bend = Vector3.DistanceSquared(points[a], points[b]) * (1 - Vector3.Dot(normals[a], normals[b])
                    + Vector4.DistanceSquared(tones[a], tones[b]) + Evenness) * BendWeight;
                (toB, toA) = (toB + bend * bend, toA + bend * bend);
            }
            var version = versions[a] + versions[b];
            if (toB <= toA) moves.Enqueue((a, b, version), toB);
            else moves.Enqueue((b, a, version), toA);
        }

        /// <summary>No triangle may turn over.</summary>
        private bool CanMove(int from, int to)
        {
            if (kept.Contains(from)) return false;
            foreach (var triangle in around[from])
            {
                if (gone[triangle]) continue;
                var (a, b, c) = Places(triangle);
                if (a == to || b == to || c == to) continue;
                var before = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
                var (pa, pb, pc) = (points[a == from ? to : a], points[b == from ? to : b], points[c == from ? to : c]);
                var after = Vector3.Cross(pb - pa, pc - pa);
                if (Vector3.Dot(before, after) < LeastTurn * before.Length() * after.Length()) return false;
            }
            return true;
        }

        private void Move(int from, int to)
        {
            var looks = around[to].Where(triangle => !gone[triangle]).SelectMany(triangle => corners.GetRange(3 * triangle, 3))
                .Where(corner => places[corner] == to).Distinct().ToArray();
            foreach (var triangle in around[from])
            {
                if (gone[triangle]) continue;
                var (a, b, c) = Places(triangle);
                if (a == to || b == to || c == to)
                {
                    gone[triangle] = true;
                    left--;
                    continue;
                }
                for (var i = 3 * triangle; i < 3 * triangle + 3; i++)
                    if (places[corners[i]] == from) corners[i] = Nearest(corners[i], looks);
                around[to].Add(triangle);
            }
            errors[to] += errors[from];
            versions[from]++;
            versions[to]++;
            var neighbours = new HashSet<int>();
            foreach (var triangle in around[to])
            {
                if (gone[triangle]) continue;
                var (a, b, c) = Places(triangle);
                neighbours.UnionWith([a, b, c]);
            }
            neighbours.Remove(to);
            foreach (var neighbour in neighbours) Consider(neighbour, to);
        }

        // Where surfaces meet, a place has a corner for each; the one that looks most like the old one takes over.
        private int Nearest(int corner, int[] choice)
        {
            var (best, least) = (choice[0], float.MaxValue);
            foreach (var other in choice)
            {
                var difference = 0f;
                if (mesh.Normals.Length > 0) difference += 1 - Vector3.Dot(mesh.Normals[corner], mesh.Normals[other]);
                if (mesh.Uv.Length > 0) difference += 4 * Vector2.Distance(mesh.Uv[corner], mesh.Uv[other]);
                if (mesh.Colors.Length > 0)
                {
                    var (a, b) = (mesh.Colors[corner], mesh.Colors[other]);
                    difference += 4 * Vector4.Distance(new(a.R, a.G, a.B, a.A), new(b.R, b.G, b.B, b.A));
                }
                if (difference < least) (best, least) = (other, difference);
            }
            return best;
        }

        private Mesh Pack()
        {
            var used = new Dictionary<int, int>();
            var packed = new List<int>[listCount];
            for (var i = 0; i < packed.Length; i++) packed[i] = [];
            for (var triangle = 0; triangle < gone.Length; triangle++)
            {
                if (gone[triangle]) continue;
                for (var i = 3 * triangle; i < 3 * triangle + 3; i++)
                {
                    used.TryAdd(corners[i], used.Count);
                    packed[lists[triangle]].Add(used[corners[i]]);
                }
            }
            return new Mesh
            {
                Name = mesh.Name,
                Positions = [.. used.Keys.Select(corner => points[places[corner]])],
                Normals = Pick(mesh.Normals),
                Tangents = Pick(mesh.Tangents),
                Uv = Pick(mesh.Uv),
                Uv2 = Pick(mesh.Uv2),
                Colors = Pick(mesh.Colors),
                Bones = Pick(mesh.Bones),
                BindPoses = mesh.BindPoses,
                Triangles = [.. packed.Select(static list => list.ToArray())],
            };

            T[] Pick<T>(T[] data) => data.Length == 0 ? [] : [.. used.Keys.Select(corner => data[corner])];
        }
    }

    /// <summary>The squared distances of a point from many planes, added up.</summary>
    private readonly record struct Quadric(float XX, float XY, float XZ, float XW, float YY, float YZ, float YW, float ZZ, float ZW, float WW)
    {
        public static Quadric operator +(Quadric a, Quadric b) =>
            new(a.XX + b.XX, a.XY + b.XY, a.XZ + b.XZ, a.XW + b.XW, a.YY + b.YY, a.YZ + b.YZ, a.YW + b.YW, a.ZZ + b.ZZ, a.ZW + b.ZW, a.WW + b.WW);

        public Quadric With(Vector3 n, Vector3 point, float weight)
        {
            var d = -Vector3.Dot(n, point);
            return this + new Quadric(
                n.X * n.X * weight, n.X * n.Y * weight, n.X * n.Z * weight, n.X * d * weight, n.Y * n.Y * weight,
                n.Y * n.Z * weight, n.Y * d * weight, n.Z * n.Z * weight, n.Z * d * weight, d * d * weight);
        }

        public float At(Vector3 p) =>
            XX * p.X * p.X + YY * p.Y * p.Y + ZZ * p.Z * p.Z + WW + 2 * (XY * p.X * p.Y + XZ * p.X * p.Z + XW * p.X + YZ * p.Y * p.Z + YW * p.Y + ZW * p.Z);
    }
}
