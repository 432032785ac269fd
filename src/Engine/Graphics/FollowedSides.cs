namespace Orvo.Engine.Graphics;

/// <summary>
/// What a camera that follows a thing can see of it. The places where such a camera may be are divided into sides, one bit each. Triangles that
/// cannot be seen from a side are not drawn there: the front of a car that is followed, or its inside behind the tail. Works on any thread.
/// </summary>
public static class FollowedSides
{
    /// <summary>How many sides there are next to each other.</summary>
    private const int Across = 8;
    /// <summary>How many there are one above the other.</summary>
    private const int Up = 3;
    /// <summary>Degrees that each side spans, round the thing and up.</summary>
    private const int Turn = 15, Tilt = 10;
    /// <summary>Metres from which such a camera looks at the middle of the thing.</summary>
    private const float Nearest = 3.9f, Furthest = 9;

    /// <summary>The bit of the side on which an eye lies, given in the thing's space; 0 when it lies outside all sides.</summary>
    internal static uint At(Vector3 eye)
    {
        var away = eye.Length();
        if (away is < Nearest or > Furthest) return 0;
        var column = MathF.Atan2(eye.X, -eye.Z) / (Turn * Maths.ToRadians) + Across / 2;
        var row = MathF.Asin(eye.Y / away) / (Tilt * Maths.ToRadians);
        return column is >= 0 and < Across && row is >= 0 and < Up ? 1u << (int)row * Across + (int)column : 0;
    }

    /// <summary>
    /// Finds out which triangles of some meshes are in sight from each side. The meshes share one space and hide each other. Each has a single list of
    /// triangles, and <see cref="Mesh.Order"/> has put it in order.
    /// </summary>
    public static void Find(IReadOnlyList<Mesh> meshes)
    {
        var corners = meshes.SelectMany(static mesh => mesh.Positions).ToArray();
        var (triangles, first) = (new List<int>(), 0);
        foreach (var mesh in meshes)
        {
            foreach (var corner in mesh.Triangles[0]) triangles.Add(first + corner);
            first += mesh.Positions.Length;
        }
        var witness = new Witness(corners, [.. triangles]);
        var sides = new uint[triangles.Count / 3];
        // Along the edges of the sides, and between them.
        for (var column = 0; column <= Across * 2; column++)
            for (var row = 0; row <= Up; row++)
            {
                var (turn, tilt) = ((column / 2f - Across / 2) * Turn * Maths.ToRadians, row * Tilt * Maths.ToRadians);
                var way = new Vector3(MathF.Sin(turn) * MathF.Cos(tilt), MathF.Sin(tilt), -MathF.Cos(turn) * MathF.Cos(tilt));
                // A near camera sees less of the flanks, a far one less of the top.
                witness.Look(way * Nearest, sides, Around(column, row));
                witness.Look(way * Furthest, sides, Around(column, row));
            }
        var start = 0;
        foreach (var mesh in meshes)
        {
            mesh.Follow(sides[start..(start + mesh.TriangleCount)]);
            start += mesh.TriangleCount;
        }
    }

    /// <summary>A weight for sorting triangles: the heaviest are seen from straight behind, the next ones from a little aside, and so on.</summary>
    internal static uint Weigh(uint sides)
    {
        var weight = 0u;
        // From the middle column outwards, and in each column the middle row first.
        for (var column = 0; column < Across; column++)
            for (var row = 0; row < Up; row++)
            {
                var middle = Across / 2 + (column % 2 == 0 ? column / 2 : -1 - column / 2);
                weight = weight << 1 | sides >> ((row + 1) % Up * Across + middle) & 1;
            }
        return weight;
    }

    /// <summary>The sides that touch a place on their grid, and those that begin half a side further: a little more is drawn than is seen.</summary>
    /// <param name="column">Counts half sides.</param>
    private static uint Around(int column, int row)
    {
        var found = 0u;
        for (var y = Math.Max(0, row - 1); y <= Math.Min(row, Up - 1); y++)
            for (var x = Math.Max(0, (column - 2) / 2); x <= Math.Min((column + 1) / 2, Across - 1); x++) found |= 1u << y * Across + x;
        return found;
    }

    /// <summary>Paints the number of each triangle into a picture: the numbers that are left there are in sight.</summary>
    private sealed class Witness(Vector3[] corners, int[] triangles)
    {
        /// <summary>As fine as the window shows a car that is followed.</summary>
        private const int Width = 512, Height = 256;
        /// <summary>Metres that it shows to each side of the thing's middle.</summary>
        private const float Reach = 3.2f;

        // Both row by row, for each pixel.
        private readonly float[] nearness = new float[Width * Height];
        private readonly int[] numbers = new int[Width * Height];
        private readonly Vector3[] spots = new Vector3[corners.Length];

        public void Look(Vector3 eye, uint[] sides, uint mark)
        {
            var away = eye.Length();
            var ahead = -eye / away;
            var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead));
            var up = Vector3.Cross(ahead, right);
            // From near by, the closest end looks wider than the rest, and has to fit in as well.
            var lens = Width / 2 * (away - Reach * 0.6f) / Reach;
            for (var i = 0; i < corners.Length; i++)
            {
                var way = corners[i] - eye;
                var near = 1 / MathF.Max(0.1f, Vector3.Dot(way, ahead));
                spots[i] = new Vector3(Width / 2 + Vector3.Dot(way, right) * near * lens, Height / 2 + Vector3.Dot(way, up) * near * lens, near);
            }
            Array.Clear(nearness);
            for (var i = 0; i < triangles.Length; i += 3) Fill(spots[triangles[i]], spots[triangles[i + 1]], spots[triangles[i + 2]], i / 3);
            for (var i = 0; i < numbers.Length; i++)
                if (nearness[i] > 0) sides[numbers[i]] |= mark;
            for (var i = 0; i < triangles.Length; i += 3)
                if (IsThin(spots[triangles[i]], spots[triangles[i + 1]], spots[triangles[i + 2]])) sides[i / 3] |= mark;
        }

        /// <summary>Whether a triangle in sight is too narrow to be found by its pixels. Without it there would be gaps.</summary>
        private bool IsThin(Vector3 a, Vector3 b, Vector3 c)
        {
            var (ab, ac, bc) = (b - a, c - a, c - b);
            var area = ab.Y * ac.X - ab.X * ac.Y;
            var longest = MathF.Sqrt(MathF.Max(LengthSquared(ab), MathF.Max(LengthSquared(ac), LengthSquared(bc))));
            return area > 0 && area < 4 * longest && (IsInSight(a) || IsInSight(b) || IsInSight(c));

            static float LengthSquared(Vector3 side) => side.X * side.X + side.Y * side.Y;
        }

        private bool IsInSight(Vector3 spot)
        {
            // A corner also counts when it lies only a trace behind what was painted there.
            const float Leeway = 1.004f;
            var (x, y) = ((int)(spot.X + 0.5f), (int)(spot.Y + 0.5f));
            return x is >= 0 and < Width && y is >= 0 and < Height && spot.Z * Leeway >= nearness[y * Width + x];
        }

        private void Fill(Vector3 a, Vector3 b, Vector3 c, int number)
        {
            var (ab, ac) = (b - a, c - a);
            var area = ab.X * ac.Y - ab.Y * ac.X;
            // The triangle shows its back.
            if (area >= 0) return;
            var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            var (left, right) = (Math.Max(0, (int)MathF.Ceiling(low.X)), Math.Min(Width - 1, (int)high.X));
            var (bottom, top) = (Math.Max(0, (int)MathF.Ceiling(low.Y)), Math.Min(Height - 1, (int)high.Y));
            for (var y = bottom; y <= top; y++)
                for (var x = left; x <= right; x++)
                {
                    var u = ((x - a.X) * ac.Y - (y - a.Y) * ac.X) / area;
                    var v = (ab.X * (y - a.Y) - ab.Y * (x - a.X)) / area;
                    if (u < 0 || v < 0 || u + v > 1) continue;
                    var near = a.Z + ab.Z * u + ac.Z * v;
                    var pixel = y * Width + x;
                    if (near > nearness[pixel]) (nearness[pixel], numbers[pixel]) = (near, number);
                }
        }
    }
}
