/*
 * Lays a closed circuit from a ring of hand-placed bends. Smooth turns the bends into the evenly
 * indexed points of Middle once, when the class is first used, and the road, both kerbs, the
 * barrier and DistanceTo all work from those points. Ribbon and Barrier place their vertices
 * sideways of each point with Right, and wrap at the end of the array so that the ring closes.
 */
using Orvo.Engine.Physics;

namespace Orvo.Content;

/// <summary>A closed road around the yard, with kerbs in its bends and a barrier outside.</summary>
internal static class DriveCircuit
{
    private const float Width = 12;
    private const int Pieces = 12;

    /// <summary>
    /// Each pair is X and Z on the ground, in driving order; the last bend leads back to the first.
    /// </summary>
    private static readonly Vector2[] Bends =
    [
        new(0, -165), new(95, -175), new(170, -150), new(185, -80), new(140, -20), new(150, 50), new(205, 110), new(180, 185),
        new(95, 205), new(20, 175), new(-60, 195), new(-150, 180), new(-190, 110), new(-150, 40), new(-130, -30), new(-185, -90), new(-165, -160), new(-85, -180),
    ];

    /// <summary>
    /// Must stay below Bends: static fields are set in textual order, and Smooth reads Bends.
    /// </summary>
    private static readonly Vector3[] Middle = Smooth();

    public static void Build(SceneObject ground)
    {
        DriveGround.Solid(ground, "Circuit", Ribbon(-Width / 2, Width / 2, 0.01f, 0.01f, 12), DriveMaterials.Road, Vector3.Zero, "Asphalt");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Min and Max keep the left edge below the right one, so that both kerbs wind the same
            // way. The edge at the road is 0.015 high and the far edge 0.05.
            var (inner, outer) = (side * Width / 2, side * (Width / 2 + 1.1f));
            DriveGround.Solid(ground, "Kerb", Ribbon(Math.Min(inner, outer), Math.Max(inner, outer), side < 0 ? 0.05f : 0.015f, side < 0 ? 0.015f : 0.05f, 3), DriveMaterials.Kerb, Vector3.Zero, "Concrete");
        }
        Barrier(ground, -Width / 2 - 7);
    }

    /// <summary>
    /// Measures to the nearest point, not to the line between points. These lie roughly 8 metres
    /// apart, so a place on the middle line can still read about 4.
    /// </summary>
    public static float DistanceTo(Vector3 place) => Middle.Min(point => Vector3.Distance(point, place));

    private static void Barrier(SceneObject ground, float offset)
    {
        var rail = new Mesh { Positions = new Vector3[Middle.Length * 2], Uv = new Vector2[Middle.Length * 2] };
        var triangles = new List<int>();
        for (var i = 0; i < Middle.Length; i++)
        {
            var at = Middle[i] + Right(i) * offset;
            rail.Positions[i * 2] = at with { Y = -0.1f };
            rail.Positions[i * 2 + 1] = at with { Y = 0.85f };
            (rail.Uv[i * 2], rail.Uv[i * 2 + 1]) = (new(i * 0.5f, 1), new(i * 0.5f, 0));
            // The last point joins up with point 0. Each panel goes in twice with opposite
            // winding, which gives the barrier a face on either side.
            var (a, b) = (i * 2, (i + 1) % Middle.Length * 2);
            triangles.AddRange([a, a + 1, b + 1, a, b + 1, b, a, b + 1, a + 1, a, b, b + 1]);
        }
        rail.Triangles = [[.. triangles]];
        rail.Normals = [.. Enumerable.Range(0, Middle.Length).SelectMany(i => new[] { Right(i), Right(i) })];
        DriveGround.Solid(ground, "Barrier", rail, DriveMaterials.Rail, Vector3.Zero, "Barrier");
        Surface.Named("Barrier").Friction = 0.12f;
    }

    /// <summary>A strip along the road, from one distance right of its middle to another.</summary>
    private static Mesh Ribbon(float left, float right, float leftHeight, float rightHeight, float metresPerPicture)
    {
        var positions = new Vector3[(Middle.Length + 1) * 2];
        var uv = new Vector2[positions.Length];
        var triangles = new List<int>();
        var along = 0f;
        // Runs one step past the end: the first point gets a second pair of vertices, so the
        // picture runs on over the closing piece instead of racing back to 0.
        for (var i = 0; i <= Middle.Length; i++)
        {
            var at = i % Middle.Length;
            if (i > 0) along += Vector3.Distance(Middle[at], Middle[i - 1]);
            positions[i * 2] = Middle[at] + Right(at) * left + Vector3.UnitY * leftHeight;
            positions[i * 2 + 1] = Middle[at] + Right(at) * right + Vector3.UnitY * rightHeight;
            (uv[i * 2], uv[i * 2 + 1]) = (new(0, along / metresPerPicture), new(1, along / metresPerPicture));
            if (i < Middle.Length) triangles.AddRange([i * 2, i * 2 + 2, i * 2 + 3, i * 2, i * 2 + 3, i * 2 + 1]);
        }
        var mesh = new Mesh { Positions = positions, Uv = uv, Triangles = [[.. triangles]] };
        mesh.ComputeNormals();
        return mesh;
    }

    private static Vector3 Right(int i)
    {
        // The direction at a point runs from its neighbour before to its neighbour after; adding
        // the length first keeps i = 0 from asking for index -1.
        var way = Middle[(i + 1) % Middle.Length] - Middle[(i + Middle.Length - 1) % Middle.Length];
        return Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
    }

    private static Vector3[] Smooth()
    {
        var points = new Vector3[Bends.Length * Pieces];
        for (var i = 0; i < points.Length; i++)
        {
            // A Catmull-Rom curve from b to c, with a and d shaping its ends, so it passes through
            // every bend. For i = 30 the bend is 2 and t is 0.5, which gives (185, 0, -117.2)
            // between (170, -150) and (185, -80).
            var (a, b, c, d) = (Bend(i / Pieces - 1), Bend(i / Pieces), Bend(i / Pieces + 1), Bend(i / Pieces + 2));
            var t = i % Pieces / (float)Pieces;
            var at = 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            points[i] = new Vector3(at.X, 0, at.Y);
        }
        return points;

        static Vector2 Bend(int i) => Bends[(i + Bends.Length) % Bends.Length];
    }
}
