/*
 * Lays out the driving exercises on the yard: a hill, a jump, kerbs, loose and wet ground, cones,
 * a wall and crates. Courses places them while the ground is being built, before its meshes are
 * merged. Fixed pieces go through Solid, which hangs them under the ground object with a mesh and
 * a collider, while cones and crates get a Body and hang under a root object of their own. Profile
 * makes the sloped blocks from a side view, and Disc makes the puddle.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;

namespace Orvo.Places.ProvingGround;

// What the yard offers to try: each course shows one thing that a car must be good at.
public static partial class DriveGround
{
    private static void Courses(SceneObject ground)
    {
        Hill(ground, new Vector3(58, 0, -60));
        Ramp(ground, new Vector3(0, 0, 40));
        Kerbs(ground, new Vector3(30, 0, -50));
        Loose(ground);
        // What a car can push stays out of the ground's merged meshes.
        var loose = new SceneObject("Loose things");
        Slalom(loose, new Vector3(-30, 0, -70));
        // The yard ends at z = 120, so the wall stands at 114, across its far end.
        Wall(ground, new Vector3(0, 0, YardLength / 2 - 6));
        Crates(loose, new Vector3(24, 0, 88));
    }

    /// <summary>Up at 10 degrees, along, and down at 20.</summary>
    private static void Hill(SceneObject ground, Vector3 place)
    {
        const float Height = 4;
        const float Width = 12;
        // The run is the rise divided by the tangent: 4 metres take about 22.7 metres at 10
        // degrees and about 11 at 20. With the 12 metres on top, the hill reaches from z = -60 to
        // about -14.
        var up = Height / MathF.Tan(10 * Maths.ToRadians);
        var down = Height / MathF.Tan(20 * Maths.ToRadians);
        Solid(ground, "Hill", Profile(Width, (0, 0), (up, Height), (up + 12, Height), (up + 12 + down, 0)), DriveMaterials.Concrete, place, "Concrete");
    }

    /// <summary>
    /// The slope steepens from about 4 over 9.5 to 12 degrees, up to a lip 2 metres high. The
    /// landing begins 30 metres after the ramp's foot, which leaves about 16 metres to fly.
    /// </summary>
    private static void Ramp(SceneObject ground, Vector3 place)
    {
        Solid(ground, "Ramp", Profile(7, (0, 0), (5, 0.35f), (11, 1.35f), (14, 2), (14.02f, 0)), DriveMaterials.Warning, place, "Metal");
        // The steep ends of both blocks take up 2 centimetres, so that the distance along still
        // rises from point to point, as Profile needs it.
        Solid(ground, "Landing", Profile(12, (0, 0), (0.02f, 1.1f), (4, 1), (16, 0)), DriveMaterials.Concrete, place + new Vector3(0, 0, 30), "Concrete");
    }

    private static void Kerbs(SceneObject ground, Vector3 place)
    {
        var kerb = Profile(9, (0, 0), (0.12f, 0.1f), (0.4f, 0.12f), (0.68f, 0.1f), (0.8f, 0));
        // The kerbs share one mesh. Their offsets grow with the square of i (0, 3.3, 8.2, 14.7
        // metres), so each gap is 1.6 metres longer than the one before.
        for (var i = 0; i < 8; i++) Solid(ground, "Kerb", kerb, DriveMaterials.Kerb, place + new Vector3(0, 0, i * (2.5f + i * 0.8f)), "Concrete");
        // A pavement to climb: 15 centimetres, straight up.
        Solid(ground, "Pavement", Shapes.Box(new Vector3(9, 0.3f, 12)), DriveMaterials.Concrete, place + new Vector3(0, 0, 60), "Concrete");
    }

    private static void Loose(SceneObject ground)
    {
        // Layers on the yard differ by millimetres in height so that they do not flicker through
        // each other: asphalt at 0, painted lines at 0.012, the puddle at 0.015, gravel and sand
        // at 0.02.
        Solid(ground, "Gravel", Shapes.Plane(20, 70, 5), DriveMaterials.Gravel, new Vector3(-60, 0.02f, 20), "Gravel");
        Solid(ground, "Sand", Shapes.Plane(20, 30, 6), DriveMaterials.Sand, new Vector3(-60, 0.02f, 75), "Sand");
        Solid(ground, "Puddle", Disc(9, 6), DriveMaterials.Puddle, new Vector3(-15, 0.015f, 20), "WetAsphalt");
        var water = new SceneObject("Water", ground) { Layer = GameLayers.WetZone };
        water.Transform.LocalPosition = new Vector3(-15, 0, 20);
        // The wet zone is a trigger, so cars pass through it. It measures a metre less than the
        // puddle in length and in width.
        water.Add<BoxCollider>(wet => (wet.IsTrigger, wet.Size) = (true, new Vector3(8, 0.8f, 5)));
    }

    private static void Slalom(SceneObject ground, Vector3 place)
    {
        for (var i = 0; i < 10; i++) Cone(ground, place + new Vector3(0, 0, i * 14));
        // This row ignores place: it stands across the way at z = 34, 6 metres before the foot of
        // the ramp.
        for (var i = 0; i < 7; i++) Cone(ground, new Vector3(-4.5f + i * 1.5f, 0, 34));
    }

    private static void Cone(SceneObject ground, Vector3 place)
    {
        var cone = new SceneObject("Cone", ground) { Tag = "NoCrashSound" };
        cone.Transform.LocalPosition = place;
        // The order of materials has to match the cone mesh, whose first triangle list is foot and
        // body and whose second is the band.
        cone.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Materials) = (DriveMaterials.Cone, [DriveMaterials.Orange, DriveMaterials.White]));
        cone.Add<MeshCollider>(hull => (hull.Mesh, hull.Convex) = (DriveMaterials.Cone, true));
        cone.Add<CollisionSounds>().EventReference = "event:/World/BreakPlastic";
        // The centre of mass lies 12 centimetres up on a cone of 70, which makes it hard to tip
        // over.
        cone.Add<Body>(body => (body.Mass, body.AngularDamping, body.CenterOfMass) = (3, 0.4f, new Vector3(0, 0.12f, 0)));
    }

    private static void Wall(SceneObject ground, Vector3 place)
    {
        Solid(ground, "Wall", Shapes.Box(new Vector3(70, 2.6f, 0.5f)), DriveMaterials.Concrete, place + new Vector3(0, 1.3f, 0), "Barrier");
        // The stripe is 4 centimetres thicker and 2 wider than the wall, so it stands out on each
        // side instead of sharing a plane with the concrete.
        Solid(ground, "Stripe", Shapes.Box(new Vector3(70.02f, 0.35f, 0.54f)), DriveMaterials.Warning, place + new Vector3(0, 2.2f, 0), "Barrier");
    }

    private static void Crates(SceneObject ground, Vector3 place)
    {
        var mesh = Shapes.Box(new Vector3(0.9f));
        for (var row = 0; row < 4; row++)
            for (var i = 0; i < 6 - row; i++)
            {
                var crate = new SceneObject("Crate", ground);
                // Rows of 6, 5, 4 and 3 make 18 crates. Each row shifts by half a step, so a crate
                // rests on two below it, and steps of 0.95 leave 5 centimetres between neighbours.
                // Half a crate's height, 0.45, puts the lowest row on the ground.
                crate.Transform.LocalPosition = place + new Vector3((i + row * 0.5f) * 0.95f, 0.45f + row * 0.9f, 0);
                crate.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, DriveMaterials.Wood));
                crate.Add<BoxCollider>(box => box.Size = new Vector3(0.9f));
                crate.Add<Body>(body => body.Mass = 25);
            }
    }

    /// <summary>A block whose top follows points from the near end to the far one, with closed sides.</summary>
    private static Mesh Profile(float width, params ReadOnlySpan<(float Along, float Height)> points)
    {
        // Points must run forward along Z, or the faces turn inside out. No bottom or end walls
        // are made, so the first and last point need height 0 to close the block. The mesh starts
        // at its near end and is centred across.
        var positions = new List<Vector3>();
        var uv = new List<Vector2>();
        var triangles = new List<int>();
        var half = width / 2;
        for (var i = 1; i < points.Length; i++)
        {
            var ((z0, y0), (z1, y1)) = (points[i - 1], points[i]);
            Face(new(-half, y0, z0), new(-half, y1, z1), new(half, y1, z1), new(half, y0, z0));
            Face(new(half, 0, z0), new(half, y0, z0), new(half, y1, z1), new(half, 0, z1));
            Face(new(-half, 0, z1), new(-half, y1, z1), new(-half, y0, z0), new(-half, 0, z0));
        }
        var mesh = new Mesh { Positions = [.. positions], Uv = [.. uv], Triangles = [[.. triangles]] };
        mesh.ComputeNormals();
        return mesh;

        void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            // Taken before the corners are added, so that the indices point at this face's own
            // four. Faces share no corners, which keeps the edges between them sharp when normals
            // are computed.
            var first = positions.Count;
            // The texture repeats every 3 metres: the hill's 12 metres of width take 4 repeats.
            var (across, along) = (Vector3.Distance(a, d) / 3, Vector3.Distance(a, b) / 3);
            positions.AddRange([a, b, c, d]);
            uv.AddRange([new(0, 0), new(0, along), new(across, along), new(across, 0)]);
            triangles.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
    }

    private static Mesh Disc(float width, float length)
    {
        const int Corners = 40;
        // Position 0 stays at the origin as the hub of the fan; the rim takes 1 to 40.
        var positions = new Vector3[Corners + 1];
        var triangles = new int[Corners * 3];
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            // Two waves move the rim by at most 19 percent in or out, so that the puddle does not
            // look like a clean ellipse. The remainder below closes the ring: for i = 39 the
            // triangle is 0, 40, 1.
            var edge = 1 + 0.12f * MathF.Sin(i * 0.9f) + 0.07f * MathF.Sin(i * 2.1f);
            positions[i + 1] = new Vector3(sin * width / 2 * edge, 0, cos * length / 2 * edge);
            (triangles[i * 3], triangles[i * 3 + 1], triangles[i * 3 + 2]) = (0, i + 1, (i + 1) % Corners + 1);
        }
        var mesh = new Mesh { Positions = positions, Uv = [.. positions.Select(p => new Vector2(p.X, p.Z) / 4)], Triangles = [triangles] };
        mesh.ComputeNormals();
        return mesh;
    }
}
