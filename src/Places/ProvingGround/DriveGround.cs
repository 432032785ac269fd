/*
 * Builds the whole test ground as one tree of scene objects. Build makes the root, and each step
 * hangs its part under it: meadow, yard, circuit, courses, woods and dressing; the last step
 * merges the lot. Solid makes things with a collider and Flat makes markings without one. HeightAt
 * is the one source of the meadow's shape, used for the terrain and for setting trees on it.
 */
using Orvo.Engine.Physics;

namespace Orvo.Places.ProvingGround;

/// <summary>The ground of the test scene: a yard in the middle, a circuit around it, hills beyond.</summary>
public static partial class DriveGround
{
    private const float YardWidth = 150;
    private const float YardLength = 240;
    private const float HillsFrom = 300;

    public static void Build()
    {
        var ground = new SceneObject("Test ground");
        Land(ground);
        Yard(ground);
        DriveCircuit.Build(ground);
        Courses(ground);
        Woods(ground);
        DriveDressing.Build(ground);
        // Comes last, because the merge can take in only what already hangs under the ground.
        StaticBatch.Merge(ground);
    }

    /// <summary>Adds a thing that one sees and drives on.</summary>
    internal static SceneObject Solid(SceneObject parent, string name, Mesh mesh, Material material, Vector3 place, string surface, float yaw = 0, float pitch = 0)
    {
        var thing = new SceneObject(name, parent);
        // Note the order: FromAngles takes pitch before yaw, while this method's own parameters
        // have yaw first.
        thing.Transform.SetLocalPose(place, Maths.FromAngles(pitch, yaw, 0));
        thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, material));
        thing.Add<MeshCollider>(solid => (solid.Mesh, solid.Surface) = (mesh, Surface.Named(surface)));
        return thing;
    }

    /// <summary>Height of the meadows: flat around the tracks, hills further out that also keep cars in.</summary>
    internal static float HeightAt(float x, float z)
    {
        // Zero up to 300 metres from the middle, then the distance beyond that.
        var away = Math.Max(0, MathF.Sqrt(x * x + z * z) - HillsFrom);
        // The waves add up to 13 at most either way, so 14 + waves stays at 1 or more and the
        // hills do not dip below the flat part.
        var waves = 9 * MathF.Sin(x * 0.011f + 1) * MathF.Cos(z * 0.009f) + 4 * MathF.Sin((x + z) * 0.023f);
        // The flat part lies 4 centimetres under the yard, which hides it there. The first rise
        // runs from 300 to 460 metres out, the second, of 40 metres, from 500 to 750. Nearer in,
        // the second argument is negative, so the flat middle depends on Smooth giving 0 there.
        return -0.04f + Maths.Smooth(away / 160) * (14 + waves) + Maths.Smooth((away - 200) / 250) * 40;
    }

    private static void Land(SceneObject ground)
    {
        const int Side = 161;
        const float Spacing = 10;
        var heights = new float[Side, Side];
        // Side is odd and Side / 2 is a whole-number 80, so corner 80 lies at the middle and the
        // grid spans -800 to 800 metres. The position below rounds the same way; if the two
        // differed, the terrain would shift against HeightAt.
        for (var x = 0; x < Side; x++)
            for (var z = 0; z < Side; z++) heights[x, z] = HeightAt((x - Side / 2) * Spacing, (z - Side / 2) * Spacing);
        var land = new SceneObject("Meadow", ground);
        land.Transform.LocalPosition = new Vector3(-Side / 2 * Spacing, 0, -Side / 2 * Spacing);
        // The visible mesh comes from the collider itself, so wheels touch what one sees.
        var mesh = land.Add<TerrainCollider>(terrain => (terrain.Heights, terrain.Spacing, terrain.Surface) = (heights, Spacing, Surface.Named("Grass"))).ToMesh();
        mesh.ComputeNormals();
        mesh.Uv = [.. mesh.Positions.Select(corner => new Vector2(corner.X, corner.Z) / 14)];
        land.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, DriveMaterials.Grass, Shadows.Off));
    }

    private static void Yard(SceneObject ground)
    {
        Solid(ground, "Yard", Shapes.Plane(YardWidth, YardLength, 14), DriveMaterials.Asphalt, Vector3.Zero, "Asphalt");
        var line = DriveMaterials.Paint("#E8E2D4");
        // Four rows of 4-metre dashes, one every 12 metres from z = -108 to 108, which makes 19 a
        // row.
        foreach (var x in (ReadOnlySpan<float>)[-45, -15, 15, 45])
            for (var z = -YardLength / 2 + 12; z < YardLength / 2 - 10; z += 12)
                Flat(ground, "Line", Shapes.Plane(0.18f, 4), line, new Vector3(x, 0.012f, z));
        Flat(ground, "Start", Shapes.Plane(9, 0.5f), line, new Vector3(0, 0.012f, -36));
    }

    /// <summary>
    /// Without a collider, wheels go on touching the surface beneath and do not bump over the
    /// paint.
    /// </summary>
    private static void Flat(SceneObject parent, string name, Mesh mesh, Material material, Vector3 place)
    {
        var thing = new SceneObject(name, parent);
        thing.Transform.LocalPosition = place;
        thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, material, Shadows.Off));
    }

    private static void Woods(SceneObject ground)
    {
        // The fixed seed gives the same woods each time. A rejected try uses two numbers and a
        // planted tree five, so one more draw anywhere changes all the trees after it.
        var random = new Random(11);
        var tree = DriveMaterials.Tree();
        for (var i = 0; i < 900; i++)
        {
            var angle = random.NextSingle() * MathF.Tau;
            // The root favours the outer part of the ring from 90 to 580 metres, where there is
            // more room to fill.
            var away = 90 + 490 * MathF.Sqrt(random.NextSingle());
            // In groups, with open meadows between them.
            if (MathF.Sin(angle * 7) + MathF.Sin(away * 0.03f + angle * 3) < -0.2f) continue;
            var (x, z) = (MathF.Sin(angle) * away, MathF.Cos(angle) * away);
            // Keeps trees 17 metres from the circuit and 6 from the yard's edges.
            if (DriveCircuit.DistanceTo(new Vector3(x, 0, z)) < 17 || (MathF.Abs(x) < YardWidth / 2 + 6 && MathF.Abs(z) < YardLength / 2 + 6)) continue;
            var thing = new SceneObject("Tree", ground);
            thing.Transform.LocalPosition = new Vector3(x, HeightAt(x, z), z);
            thing.Transform.LocalScale = new Vector3(0.8f + random.NextSingle() * 0.9f);
            thing.Transform.LocalAngles = new Vector3(0, random.Next(360), 0);
            thing.Add<MeshRenderer>(drawn =>
            {
                (drawn.Mesh, drawn.Materials) = (tree, [DriveMaterials.Bark, DriveMaterials.Leaves]);
                drawn.Tint = Color.Lerp(Color.White, Color.Hex("#FFC77A"), random.NextSingle() * 0.6f);
            });
            // Trunks further out, on the hills, are only for show and cars pass through them.
            if (away < 320) thing.Add<CapsuleCollider>(trunk => (trunk.Radius, trunk.Height, trunk.Center) = (0.25f, 5, new Vector3(0, 2.2f, 0)));
        }
    }
}
