using Orvo.Engine.Physics;

namespace Orvo.Places.ProvingGround;

/// <summary>A closed road around the yard, with kerbs in its bends and a barrier outside.</summary>
internal static class DriveCircuit
{
    private const float Width = 12;
    private const int Pieces = 12;

    private static readonly Vector2[] Bends =
    [
        new(0, -165), new(95, -175), new(170, -150), new(185, -80), new(140, -20), new(150, 50), new(205, 110), new(180, 185),
        new(95, 205), new(20, 175), new(-60, 195), new(-150, 180), new(-190, 110), new(-150, 40), new(-130, -30), new(-185, -90), new(-165, -160), new(-85, -180),
    ];

    private static readonly Vector3[] Middle = Smooth();

    public static void Build(SceneObject ground)
    {
        DriveGround.Solid(ground, "Circuit", Ribbon(-Width / 2, Width / 2, 0.01f, 0.01f, 12), DriveMaterials.Road, Vector3.Zero, "Asphalt");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var (inner, outer) = (side * Width / 2, side * (Width / 2 + 1.1f));
            DriveGround.Solid(ground, "Kerb", Ribbon(Math.Min(inner, outer), Math.Max(inner, outer), side < 0 ? 0.05f : 0.015f, side < 0 ? 0.015f : 0.05f, 3), DriveMaterials.Kerb, Vector3.Zero, "Concrete");
        }
        Barrier(ground, -Width / 2 - 7);
    }

    /// <summary>A place on the road by its share of the lap, and the way ahead.</summary>
    public static (Vector3 Place, Vector3 Ahead, Vector3 Right) At(float lap)
    {
        var at = Maths.Repeat(lap, 1) * Middle.Length;
        var i = (int)at % Middle.Length;
        var right = Right(i);
        return (Vector3.Lerp(Middle[i], Middle[(i + 1) % Middle.Length], at - (int)at), Vector3.Cross(right, Vector3.UnitY), right);
    }

    /// <summary>How hard the road bends there, above 0 to the right: degrees for each tenth of a bend.</summary>
    public static float BendAt(float lap)
    {
        var (_, _, right) = At(lap - 0.006f);
        return MathF.Asin(Math.Clamp(Vector3.Dot(At(lap + 0.006f).Ahead, right), -1, 1)) * Maths.ToDegrees;
    }

    public static float DistanceTo(Vector3 place) => Middle.Min(point => Vector3.Distance(point, place));

    // The outline of a crash rail: how far it stands towards the road, and how high.
    private static readonly Vector2[] Rail =
        [new(0, 0.36f), new(0.07f, 0.42f), new(0.07f, 0.5f), new(0.01f, 0.56f), new(0.07f, 0.62f), new(0.07f, 0.7f), new(0, 0.76f), new(-0.03f, 0.76f), new(-0.03f, 0.36f), new(0, 0.36f)];

    private static void Barrier(SceneObject ground, float offset)
    {
        var rail = new SceneObject("Barrier", ground);
        rail.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (Extrude(offset, Rail), DriveMaterials.Rail));
        Surface.Named("Barrier").Friction = 0.12f;
        var post = Shapes.Box(new Vector3(0.12f, 0.8f, 0.16f));
        for (var i = 0; i < Middle.Length; i++)
        {
            var thing = new SceneObject("Barrier post", ground);
            thing.Transform.SetLocalPose(Middle[i] + Right(i) * (offset - 0.1f) + Vector3.UnitY * 0.36f, Maths.LookRotation(Right(i)));
            thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (post, DriveMaterials.Paint("#6D6A64")));

            // Cars feel a wall with some depth: of thin sheets a hard hit might come out on the wrong side.
            var (from, to) = (Middle[i] + Right(i) * offset, Middle[(i + 1) % Middle.Length] + Right((i + 1) % Middle.Length) * offset);
            var wall = new SceneObject("Barrier wall", ground);
            wall.Transform.SetLocalPose((from + to) / 2, Maths.LookRotation(to - from));
            wall.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) =
                (new Vector3(0.8f, 1.2f, Vector3.Distance(from, to) + 0.05f), new Vector3(-0.33f, 0.3f, 0), Surface.Named("Barrier")));
        }
    }

    /// <summary>Draws an outline along the whole road, at a distance right of its middle.</summary>
    private static Mesh Extrude(float offset, Vector2[] outline)
    {
        var positions = new List<Vector3>();
        var triangles = new List<int>();
        for (var side = 1; side < outline.Length; side++)
            for (var i = 0; i < Middle.Length; i++)
            {
                var (here, next) = (i, (i + 1) % Middle.Length);
                var first = positions.Count;
                positions.AddRange([At(here, outline[side - 1]), At(here, outline[side]), At(next, outline[side]), At(next, outline[side - 1])]);
                triangles.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
            }
        var mesh = new Mesh { Positions = [.. positions], Triangles = [[.. triangles]] };
        mesh.ComputeNormals();
        return mesh;

        Vector3 At(int i, Vector2 point) => Middle[i] + Right(i) * (offset + point.X) + Vector3.UnitY * point.Y;
    }

    /// <summary>A strip along the road, from one distance right of its middle to another.</summary>
    private static Mesh Ribbon(float left, float right, float leftHeight, float rightHeight, float metresPerPicture)
    {
        var positions = new Vector3[(Middle.Length + 1) * 2];
        var uv = new Vector2[positions.Length];
        var triangles = new List<int>();
        var along = 0f;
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
        var way = Middle[(i + 1) % Middle.Length] - Middle[(i + Middle.Length - 1) % Middle.Length];
        return Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
    }

    private static Vector3[] Smooth()
    {
        var points = new Vector3[Bends.Length * Pieces];
        for (var i = 0; i < points.Length; i++)
        {
            var (a, b, c, d) = (Bend(i / Pieces - 1), Bend(i / Pieces), Bend(i / Pieces + 1), Bend(i / Pieces + 2));
            var t = i % Pieces / (float)Pieces;
            var at = 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
            points[i] = new Vector3(at.X, 0, at.Y);
        }
        return points;

        static Vector2 Bend(int i) => Bends[(i + Bends.Length) % Bends.Length];
    }
}
