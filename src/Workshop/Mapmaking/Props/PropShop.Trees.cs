/*
 * Makes trees from a trunk mesh and a crown formed out of a list of clumps. The four species
 * choose colours, trunk height and clumps by the seed, which has to be 0 to 4, and hand them to
 * Tree. Clump heights count from the top of the trunk: Tree adds the trunk's height for the crown,
 * while Trunk receives the clumps unchanged and adds it itself. The order of clumps matters too,
 * because Trunk grows branches only towards the second, third and fourth.
 */
namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    private static Prop PlaneTree(int seed)
    {
        string[] lights = ["#9DB455", "#92AD50", "#A9B95A", "#8BA84E", "#A2B04F"];
        // This reads as (seed % 3) * 0.45, so seeds 0 to 4 give 3.5, 3.95, 4.4, 3.5 and 3.95.
        var height = 3.5f + seed % 3 * 0.45f;
        return Tree("#7A6A58", height, "#41602F", lights[seed],
            [new(0.2f, 2.5f, -0.1f, 1.5f, 1.15f), .. Around(5, 1.5f, 0.85f, 0.55f, 1.25f, 1, seed), new(0, 1.5f, 0, 1.5f, 1.3f)]);
    }

    private static Prop Maple(int seed)
    {
        string[] shades = ["#8C3322", "#A04A20", "#7E2C22", "#A8641F", "#8E3D20"], lights = ["#E58A3A", "#F0AE45", "#D9603A", "#F2C052", "#E0783A"];
        var height = 2.5f + seed % 3 * 0.4f;
        return Tree("#5E4B3D", height, shades[seed], lights[seed],
            [new(0, 2.9f, 0, 1, 1.05f), .. Around(4, 0.95f, 1, 0.6f, 1.15f, 1.05f, seed), new(0, 1.5f, 0, 1.2f, 1.4f)]);
    }

    /// <summary>In bloom except where snow lies, so that players recognise river banks and streets by its colour.</summary>
    private static Prop Cherry(int seed)
    {
        string[] lights = ["#FFD9E2", "#FFC9D8", "#FFE4E6", "#F9BFD2", "#FFD2DC"];
        var height = 2.1f + seed % 3 * 0.25f;
        return Tree("#5A4540", height, "#C9718F", lights[seed],
            [new(0.1f, 1.85f, 0, 1.25f, 0.8f), .. Around(5, 1.45f, 0.85f, 0.4f, 1.05f, 0.7f, seed), new(0, 1.15f, 0, 1.4f, 0.85f)]);
    }

    private static Prop Poplar(int seed)
    {
        string[] lights = ["#86A04A", "#93A851", "#7D9A48", "#8EA44C", "#829C46"];
        // This measures the crown, not the trunk, which stays at 1.4. The clumps sit at shares of
        // it: for seed 0 their centres lie 2.16 to 7.56 above the trunk.
        var height = 9 + seed * 0.8f;
        return Tree("#6B5B4B", 1.4f, "#3F5B33", lights[seed],
            [new(0, height * 0.24f, 0, 1.15f, height * 0.26f), new(0.2f, height * 0.42f, 0.15f, 1.05f, height * 0.25f),
                new(-0.15f, height * 0.62f, -0.1f, 0.85f, height * 0.23f), new(0, height * 0.84f, 0, 0.5f, height * 0.2f)]);
    }

    /// <summary>Clumps in a ring around the trunk. Every second one hangs higher by <paramref name="step"/>.</summary>
    private static IEnumerable<Clump> Around(int count, float away, float up, float step, float wide, float high, int seed)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count + seed * 1.3f);
            // No branch is as long as the next.
            var grown = 1 + 0.14f * MathF.Sin(i * 2.3f + seed * 1.7f);
            // Distance and size grow together, but the height at which a clump hangs does not.
            // With seed 0, clump 1 gets 1 + 0.14 * sin 2.3 = 1.10, so a distance of 1.5 becomes
            // 1.66.
            yield return new Clump(sin * away * grown, up + i % 2 * step, cos * away * grown, wide * grown, high * grown);
        }
    }

    /// <param name="clumps">The parts of the crown. Their heights count from the top of the trunk.</param>
    private static Prop Tree(string bark, float trunk, string shade, string light, Clump[] clumps)
    {
        var crown = new TreeCrown([.. clumps.Select(clump => clump with { Y = clump.Y + trunk })], shade, light);
        // The three versions share one crown, divided ever more coarsely: 17 by 10, 8 by 4, then 6
        // by 3. The plainer two replace the trunk mesh with two blades and then one.
        return Prop.Make(Sight.Dressing,
            clay => clay.Add(Trunk(trunk, clumps), Matrix4x4.Identity, bark).Of("Leaves").Add(crown.Make(17, 10), Matrix4x4.Identity, "#FFFFFF"),
            clay => clay.Of("Leaves").Blade(bark, Vector3.Zero, new Vector3(0.01f, trunk * 1.9f, 0.01f), 0.42f)
                .Blade(bark, Vector3.Zero, new Vector3(0.01f, trunk * 1.9f, -0.01f), 0.42f).Add(crown.Make(8, 4), Matrix4x4.Identity, "#FFFFFF")) with
        {
            Distant = new Clay().Of("Leaves").Blade(bark, Vector3.Zero, new Vector3(0.01f, trunk * 1.9f, 0.01f), 0.42f)
                .Add(crown.Make(6, 3), Matrix4x4.Identity, "#FFFFFF").Parts,
            Solid = new Vector3(0.42f, 3, 0.42f),
            Surface = "Wood",
            Radius = 1.1f,
        };
    }

    /// <summary>A trunk that spreads at its roots and grows thinner upwards, with branches that reach into the crown. The ends are hidden.</summary>
    private static Mesh Trunk(float height, Clump[] clumps)
    {
        var page = new MeshPage();
        // The foot lies 0.15 below the ground so that no gap shows, and the tip ends 0.9 above the
        // trunk's height, within the crown. The rings have to rise in order, which needs a height
        // above 0.5.
        Limb(7, (new(0, -0.15f, 0), 0.36f), (new(0, 0.35f, 0), 0.21f), (new(0.03f, height * 0.7f, 0), 0.15f), (new(0, height + 0.9f, 0), 0.08f));
        // Branches leave the trunk at 0.62 of its height and stop at three quarters of the way out
        // to the clump. A shorter list only gives fewer branches.
        foreach (var clump in clumps.Skip(1).Take(3))
            Limb(4, (new(0, height * 0.62f, 0), 0.1f), (new(clump.X * 0.75f, height + clump.Y * 0.6f, clump.Z * 0.75f), 0.04f));
        return page.ToMesh();

        void Limb(int sides, params (Vector3 Place, float Radius)[] rings)
        {
            for (var ring = 0; ring + 1 < rings.Length; ring++)
                for (var side = 0; side < sides; side++)
                    page.Quad(Corner(ring, side + 1), Corner(ring + 1, side + 1), Corner(ring + 1, side), Corner(ring, side));

            int Corner(int ring, int side)
            {
                // The modulo makes the last side end exactly on the first corner: with 7 sides,
                // corner 7 is corner 0, with no rounding gap at the seam.
                var (sin, cos) = MathF.SinCos(side % sides * MathF.Tau / sides);
                return page.Corner(rings[ring].Place + new Vector3(sin, 0, cos) * rings[ring].Radius, new Vector3(sin, 0, cos), Vector2.Zero, Color.White);
            }
        }
    }
}
