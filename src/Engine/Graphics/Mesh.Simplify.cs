using System.Runtime.CompilerServices;

namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>
    /// The same shape with fewer triangles, for things seen from afar. Corners are left out one after the other, the flattest places first; those
    /// that stay keep their look.
    /// </summary>
    /// <param name="triangles">How many should be left. There are more if no other corner can go.</param>
    /// <param name="weld">Corners that are nearer to each other than this become one place, so that parts that touch stay together.</param>
    /// <param name="keepsLists">
    /// Triangles stay in their lists, and corners stay longer where normals or colours change along an edge. Otherwise one list holds all triangles.
    /// </param>
    /// <param name="keeps">Corners that stay whatever it costs.</param>
    /// <param name="keepsLines">Where two colours or two sides of a hard edge meet, corners move only along that line: a narrow stripe stays a stripe.</param>
    public Mesh Simplify(int triangles, float weld = 1e-4f, bool keepsLists = false, Func<int, bool>? keeps = null, bool keepsLines = false) =>
        new Simplifier(this, weld, keepsLists, keeps, keepsLines).Reduce(triangles);

    /// <summary>The same with fewer triangles each time, in one go. They stay in their lists.</summary>
    /// <param name="triangles">From many to few.</param>
    public Mesh[] Simplify(int[] triangles)
    {
        var simplifier = new Simplifier(this, weld: 1e-4f, keepsLists: true, keeps: null, keepsLines: false);
        return [.. triangles.Select(simplifier.Reduce)];
    }

    /// <summary>Moves one place of the surface onto its neighbour again and again, always where that changes the shape least.</summary>
    // This runs in the first seconds of a new player's game, so the loops are compiled in full at once, not after they have run for a while.
    private sealed class Simplifier
    {
        /// <summary>Open edges are part of the outline and count more than the surface.</summary>
        private const float EdgeWeight = 20;
        /// <summary>How far a triangle may turn when one of its corners moves (a cosine).</summary>
        private const float MostTurn = 0.2f;

        /// <summary>An edge is hard, and counts as a line, where the cosine between the normals on its two sides is less than this.</summary>
        private const float HardEdge = 0.4f;

        /// <summary>A triangle that is less high than this part of its edge is only a line.</summary>
        private const float Thin = 1e-4f;

        /// <summary>How much a change of normal or colour along an edge counts: light shows it before the outline does.</summary>
        private const float BendWeight = 1.5f;

        /// <summary>
        /// Makes moves across flat places cost something, so that a few corners stay there: across long triangles colours fade in stripes. Meshes
        /// without colours do without, since it would only bend what is long and thin.
        /// </summary>
        private const float Evenness = 0.02f;

        /// <summary>Corners that lie further apart on the picture than this belong to different parts of it.</summary>
        private const float PartOfPicture = 0.1f;

        private readonly Mesh mesh;
        /// <summary>Three for each triangle.</summary>
        private readonly int[] corners;
        /// <summary>For each triangle, the list to which it belongs.</summary>
        private readonly int[] lists;
        private readonly int listCount;
        /// <summary>For each place, whether it has to stay.</summary>
        private readonly bool[] kept;

        /// <summary>For each place, how many open edges and borders between colours end there; empty unless lines are kept.</summary>
        private readonly int[] lines;
        /// <summary>For each place, the normal and the colour of its first corner; empty unless normals are looked at.</summary>
        private readonly Vector3[] normals;
        private readonly Vector4[] tones;
        private readonly bool looksAtNormals;

        /// <summary>The mesh has no colours in its corners: they lie on its picture.</summary>
        private readonly bool isPictured;
        /// <summary>For each triangle.</summary>
        private readonly bool[] gone;
        private readonly Predicate<int> isGone;
        /// <summary>For each corner of the mesh, the number of its place: several corners can share one.</summary>
        private readonly int[] places;
        private readonly int placeCount;
        // From here on all arrays go by place.
        private readonly Vector3[] points;
        private readonly List<int>[] around;
        private readonly Quadric[] errors;
        private readonly int[] versions;
        /// <summary>
        /// Moves of a place onto its neighbour, the cheapest first. A move is void when its two places' versions no longer add up to its own.
        /// </summary>
        private readonly PriorityQueue<(int From, int To, int Version), float> moves = new();

        /// <summary>The corners at the place to which another one is moved. The list is used again for each move.</summary>
        private readonly List<int> cornersThere = [];
        /// <summary>The places next to the one at hand. This list, too, is used again.</summary>
        private readonly List<int> neighbours = [];
        /// <summary>How many triangles are left.</summary>
        private int left;

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public Simplifier(Mesh mesh, float weld, bool keepsLists, Func<int, bool>? keeps, bool keepsLines)
        {
            this.mesh = mesh;
            listCount = keepsLists ? mesh.Triangles.Length : 1;
            looksAtNormals = keepsLists && mesh.Normals.Length > 0;
            isPictured = mesh.Uv.Length > 0 && mesh.Colors.Length == 0;
            var count = mesh.Positions.Length;
            (places, points, kept) = (new int[count], new Vector3[count], new bool[count]);
            (around, errors, versions) = (new List<int>[count], new Quadric[count], new int[count]);
            lines = keepsLines ? new int[count] : [];
            (normals, tones) = looksAtNormals ? (new Vector3[count], new Vector4[count]) : ([], []);
            var known = new Dictionary<(int, int, int), int>(count);
            for (var i = 0; i < count; i++)
            {
                var cell = mesh.Positions[i] / weld;
                var key = ((int)MathF.Round(cell.X), (int)MathF.Round(cell.Y), (int)MathF.Round(cell.Z));
                if (!known.TryGetValue(key, out places[i]))
                {
                    var place = known[key] = places[i] = placeCount++;
                    (points[place], around[place]) = (mesh.Positions[i], new List<int>(8));
                    if (looksAtNormals)
                    {
                        normals[place] = mesh.Normals[i];
                        if (mesh.Colors.Length > 0) tones[place] = new Vector4(mesh.Colors[i].R, mesh.Colors[i].G, mesh.Colors[i].B, mesh.Colors[i].A);
                    }
                }
                if (keeps?.Invoke(i) == true) kept[places[i]] = true;
            }
            var triangles = mesh.TriangleCount;
            (corners, lists) = (new int[3 * triangles], new int[triangles]);
            for (var number = 0; number < mesh.Triangles.Length; number++)
            {
                var list = mesh.Triangles[number];
                for (var i = 0; i < list.Length; i += 3)
                {
                    if (places[list[i]] == places[list[i + 1]] || places[list[i + 1]] == places[list[i + 2]]
                        || places[list[i]] == places[list[i + 2]]) continue;
                    list.AsSpan(i, 3).CopyTo(corners.AsSpan(3 * left));
                    lists[left++] = keepsLists ? number : 0;
                }
            }
            gone = new bool[left];
            isGone = triangle => gone[triangle];
            Measure();
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public Mesh Reduce(int goal)
        {
            while (left > goal && moves.TryDequeue(out var move, out _))
                if (move.Version == versions[move.From] + versions[move.To] && CanMove(move.From, move.To)) Move(move.From, move.To);
            return Pack();
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private void Measure()
        {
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
            }
            var edges = new List<(int From, int To)>(2 * left);
            // For each neighbour, how many triangles lie at the edge between: an open edge has one.
            var shared = new List<int>();
            for (var from = 0; from < placeCount; from++)
            {
                neighbours.Clear();
                shared.Clear();
                foreach (var triangle in around[from])
                {
                    var (a, b, c) = Places(triangle);
                    foreach (var to in (ReadOnlySpan<int>)[a, b, c])
                    {
                        if (to <= from) continue;
                        var known = neighbours.IndexOf(to);
                        if (known >= 0)
                        {
                            shared[known]++;
                            continue;
                        }
                        neighbours.Add(to);
                        shared.Add(1);
                    }
                }
                for (var i = 0; i < neighbours.Count; i++)
                {
                    edges.Add((from, neighbours[i]));
                    if (shared[i] != 1 && !IsBorder(from, neighbours[i])) continue;
                    Fence(from, neighbours[i]);
                    if (lines.Length == 0) continue;
                    lines[from]++;
                    lines[neighbours[i]]++;
                }
            }
            moves.EnsureCapacity(2 * edges.Count);
            foreach (var (from, to) in edges) Consider(from, to);
        }

        /// <summary>Makes it costly for the places on an edge to leave its line.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private void Fence(int from, int to)
        {
            var (a, b, c) = Places(around[from].Find(around[to].Contains));
            var way = points[to] - points[from];
            var wall = Vector3.Cross(way, Vector3.Cross(points[b] - points[a], points[c] - points[a]));
            if (wall.Length() < Thin * way.LengthSquared() * way.Length())
            {
                // A triangle whose corners lie in one line has no side: two walls hold that line, or the surface behind it would shrink away.
                wall = Vector3.Cross(way, MathF.Abs(way.Y) < way.Length() / 2 ? Vector3.UnitY : Vector3.UnitX);
                Build(Vector3.Cross(way, wall));
            }
            Build(wall);

            void Build(Vector3 side)
            {
                side = Vector3.Normalize(side);
                foreach (var place in (ReadOnlySpan<int>)[from, to]) errors[place] = errors[place].With(side, points[from], way.LengthSquared() * EdgeWeight);
            }
        }

        /// <summary>Where one colour, list or part of the picture ends and another begins, the line is as good as an open edge.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private bool IsBorder(int from, int to)
        {
            if (mesh.Colors.Length == 0 && !isPictured && listCount == 1) return false;
            var first = -1;
            foreach (var triangle in around[from])
            {
                if (!around[to].Contains(triangle)) continue;
                if (first >= 0) return lists[first] != lists[triangle] || Differ(CornerAt(first, from), CornerAt(triangle, from))
                    || lines.Length > 0 && IsHard(CornerAt(first, from), CornerAt(triangle, from));
                first = triangle;
            }
            return false;

            // Hard edges are where cloth ends and its hem begins, or a shoe's sole.
            bool IsHard(int one, int other) => looksAtNormals && Vector3.Dot(mesh.Normals[one], mesh.Normals[other]) < HardEdge;

            bool Differ(int one, int other)
            {
                if (mesh.Colors.Length == 0) return AreApart(one, other);
                var (a, b) = (mesh.Colors[one], mesh.Colors[other]);
                return MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B) + MathF.Abs(a.A - b.A) > 0.3f;
            }
        }

        private bool IsLine(int from, int to)
        {
            around[from].RemoveAll(isGone);
            return around[from].Count(around[to].Contains) == 1 || IsBorder(from, to);
        }

        private bool AreApart(int a, int b) => isPictured && Vector2.Distance(mesh.Uv[a], mesh.Uv[b]) > PartOfPicture;

        private int CornerAt(int triangle, int place)
        {
            var i = 3 * triangle;
            while (places[corners[i]] != place) i++;
            return corners[i];
        }

        private (int A, int B, int C) Places(int triangle) =>
            (places[corners[3 * triangle]], places[corners[3 * triangle + 1]], places[corners[3 * triangle + 2]]);

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private void Consider(int a, int b)
        {
            var error = errors[a] + errors[b];
            var (toB, toA) = (error.At(points[b]), error.At(points[a]));
            if (looksAtNormals)
            {
                var bend = Vector3.DistanceSquared(points[a], points[b]) * (1 - Vector3.Dot(normals[a], normals[b])
                    + Vector4.DistanceSquared(tones[a], tones[b]) + (mesh.Colors.Length > 0 ? Evenness : 0)) * BendWeight;
                (toB, toA) = (toB + bend * bend, toA + bend * bend);
            }
            var version = versions[a] + versions[b];
            if (toB <= toA) moves.Enqueue((a, b, version), toB);
            else moves.Enqueue((b, a, version), toA);
        }

        /// <summary>Whether a place may move: kept places stay, lines stay lines, and no triangle may turn over.</summary>
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private bool CanMove(int from, int to)
        {
            if (kept[from] || lines.Length > 0 && lines[from] > 0 && (lines[from] != 2 || !IsLine(from, to))) return false;
            foreach (var triangle in around[from])
            {
                if (gone[triangle]) continue;
                var (a, b, c) = Places(triangle);
                if (a == to || b == to || c == to) continue;
                var before = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
                var (pa, pb, pc) = (points[a == from ? to : a], points[b == from ? to : b], points[c == from ? to : c]);
                var after = Vector3.Cross(pb - pa, pc - pa);
                if (Vector3.Dot(before, after) < MostTurn * before.Length() * after.Length()) return false;
            }
            return true;
        }

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private void Move(int from, int to)
        {
            cornersThere.Clear();
            foreach (var triangle in around[to])
            {
                if (gone[triangle]) continue;
                for (var i = 3 * triangle; i < 3 * triangle + 3; i++)
                    if (places[corners[i]] == to && !cornersThere.Contains(corners[i])) cornersThere.Add(corners[i]);
            }
            foreach (var triangle in around[from])
            {
                if (gone[triangle]) continue;
                var (a, b, c) = Places(triangle);
                if (a != to && b != to && c != to) continue;
                gone[triangle] = true;
                left--;
            }
            foreach (var triangle in around[from])
            {
                if (gone[triangle]) continue;
                for (var i = 3 * triangle; i < 3 * triangle + 3; i++)
                    if (places[corners[i]] == from) corners[i] = Nearest(corners[i], to);
                around[to].Add(triangle);
            }
            errors[to] += errors[from];
            versions[from]++;
            versions[to]++;
            around[to].RemoveAll(isGone);
            neighbours.Clear();
            foreach (var triangle in around[to])
            {
                var (a, b, c) = Places(triangle);
                foreach (var place in (ReadOnlySpan<int>)[a, b, c])
                    if (place != to && !neighbours.Contains(place)) neighbours.Add(place);
            }
            foreach (var neighbour in neighbours) Consider(neighbour, to);
        }

        // Where surfaces meet, a place has a corner for each of them; the one most like the moved corner replaces it. If none shows the same part of
        // the picture, the moved corner is kept, as the picture has the colours of other things in between.
        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        private int Nearest(int corner, int to)
        {
            if (cornersThere.Count == 1 && !isPictured) return cornersThere[0];
            var (best, least) = (cornersThere[0], float.MaxValue);
            foreach (var other in cornersThere)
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
            if (!AreApart(corner, best)) return best;
            places[corner] = to;
            return corner;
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
