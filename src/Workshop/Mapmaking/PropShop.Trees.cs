/*
 * Builds trees from a trunk and a crown of rounded clumps. Each kind picks its leaf colour and its
 * height by the seed and hands Tree two lists of clumps: several for near by, and a single large
 * one for the distance. Tree adds wood to both and lets Crown turn each list into a mesh, whose
 * equal corners MeshPage merges. The seed picks from five colours, so it must be 0 to 4; the same
 * seed gives the same tree.
 */
namespace Orvo.Workshop.Mapmaking;

internal static partial class PropShop
{
    /// <summary>A part of a crown: where it hangs above the foot of the tree, and its half sizes.</summary>
    private readonly record struct Clump(float X, float Y, float Z, float Wide, float High);

    private static Prop PlaneTree(int seed)
    {
        string[] lights = ["#9DB455", "#92AD50", "#A9B95A", "#8BA84E", "#A2B04F"];
        // Trunks come in three heights, 3.5, 3.95 and 4.4, while the colours come in five, so
        // seeds 0 and 3 share a height but not a colour.
        var height = 3.5f + seed % 3 * 0.45f;
        return Tree("#7A6A58", height, "#476334", lights[seed], seed,
            [new(0, 2.2f, 0, 1.75f, 1.45f), .. Around(4, 1.35f, 0.75f, 0.5f, 1.45f, 1.15f, seed)],
            [new(0, 1.55f, 0, 2.5f, 2.1f)]);
    }

    private static Prop Maple(int seed)
    {
        string[] shades = ["#8C3322", "#A04A20", "#7E2C22", "#A8641F", "#8E3D20"], lights = ["#E58A3A", "#F0AE45", "#D9603A", "#F2C052", "#E0783A"];
        var height = 2.5f + seed % 3 * 0.4f;
        return Tree("#5E4B3D", height, shades[seed], lights[seed], seed,
            [new(0, 2.5f, 0, 1.15f, 1.2f), .. Around(3, 0.75f, 1, 0.35f, 1.35f, 1.2f, seed)],
            [new(0, 1.6f, 0, 1.95f, 2.05f)]);
    }

    /// <summary>In bloom all year: the colour one remembers the river bank by.</summary>
    private static Prop Cherry(int seed)
    {
        string[] lights = ["#FFD9E2", "#FFC9D8", "#FFE4E6", "#F9BFD2", "#FFD2DC"];
        var height = 2.1f + seed % 3 * 0.25f;
        return Tree("#5A4540", height, "#C9718F", lights[seed], seed,
            [new(0, 1.75f, 0, 1.5f, 0.95f), .. Around(4, 1.35f, 0.95f, 0.3f, 1.2f, 0.8f, seed)],
            [new(0, 1.3f, 0, 2.4f, 1.35f)]);
    }

    private static Prop Poplar(int seed)
    {
        string[] lights = ["#86A04A", "#93A851", "#7D9A48", "#8EA44C", "#829C46"];
        var height = 9 + seed * 0.8f;
        // The trunk stays at 1.4 and the height stretches the clumps instead, from 9 for seed 0 to
        // 12.2 for seed 4. Their half heights overlap, so the column has no gaps.
        return Tree("#6B5B4B", 1.4f, "#3F5B33", lights[seed], seed,
            [new(0, height * 0.26f, 0, 1.3f, height * 0.27f), new(0.12f, height * 0.55f, 0.1f, 1.1f, height * 0.28f),
                new(0, height * 0.82f, 0, 0.7f, height * 0.24f)],
            [new(0, height * 0.5f, 0, 1.3f, height * 0.54f)]);
    }

    /// <summary>
    /// Spreads clumps evenly in a ring, every second one higher by the step; the seed turns the
    /// whole ring. Four clumps with seed 0 stand at 0, 90, 180 and 270 degrees.
    /// </summary>
    private static IEnumerable<Clump> Around(int count, float away, float up, float step, float wide, float high, int seed)
    {
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / count + seed * 1.3f);
            yield return new Clump(sin * away, up + i % 2 * step, cos * away, wide, high);
        }
    }

    private static Prop Tree(string bark, float trunk, string shade, string light, int seed, Clump[] near, Clump[] far) => Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post(bark, -Vector3.UnitY * 0.1f, 0.2f, trunk + 0.9f, 6, 0.11f);
        // Branches lead to the outer clumps, three at most. The first clump is skipped, so the one
        // in the middle must come first in the list.
        foreach (var clump in near.Skip(1).Take(3))
            clay.Bar(bark, new Vector3(0, trunk * 0.72f, 0), new Vector3(clump.X * 0.8f, trunk + clump.Y * 0.7f, clump.Z * 0.8f), 0.08f, 3, 0.03f);
        // Clump heights count from the top of the trunk, hence the lift.
        clay.Of("Leaves").Add(Crown(near, 10, 34, shade, light, seed), Matrix4x4.CreateTranslation(0, trunk, 0), "#FFFFFF");
    }, clay => clay.Of("Leaves").Blade(bark, Vector3.Zero, new Vector3(0.01f, trunk * 1.9f, 0.01f), 0.42f)
        .Blade(bark, Vector3.Zero, new Vector3(0.01f, trunk * 1.9f, -0.01f), 0.42f)
        .Add(Crown(far, 8, 0, shade, light, seed), Matrix4x4.CreateTranslation(0, trunk, 0), "#FFFFFF")) with
    { Solid = new Vector3(0.42f, 3, 0.42f), Surface = "Wood", Radius = 1.1f };

    /// <summary>Soft clumps, dark below and inside and bright towards the sky, with tufts of leaves that break their outline.</summary>
    private static Mesh Crown(Clump[] clumps, int sides, int tufts, string shade, string light, int seed)
    {
        // Taken over the whole crown, since Corner shades by the height within it and not within a
        // single clump.
        var (low, high) = (clumps.Min(clump => clump.Y - clump.High), clumps.Max(clump => clump.Y + clump.High));
        var middle = new Vector3(0, low + (high - low) * 0.4f, 0);
        var (dark, bright) = (Color.Hex(shade), Color.Hex(light));
        var random = new Random(seed + 11);
        var page = new MeshPage();
        foreach (var clump in clumps)
        {
            var (center, size) = (new Vector3(clump.X, clump.Y, clump.Z), new Vector3(clump.Wide, clump.High, clump.Wide));
            var ball = Shapes.Sphere(1, sides);
            var corners = new int[ball.Positions.Length];
            // A round crown with few corners would end in a funnel below.
            var below = sides < 10 && clump.High < clump.Wide * 2 ? 0.5f : 1;
            for (var i = 0; i < corners.Length; i++)
            {
                var way = ball.Positions[i];
                // The clump's place shifts the noise, so that equal clumps get different dents.
                // The noise depends on the direction alone within a clump, so points of the ball
                // that coincide stay together and no seam opens.
                var rough = 1 + 0.2f * Noise.At(new Vector2(way.X * 1.9f + way.Y + clump.X, way.Z * 1.9f - way.Y * 0.7f + clump.Z), seed);
                corners[i] = Corner(center + way * size * (way.Y < 0 ? new Vector3(1, below, 1) : Vector3.One) * rough, way, 0);
            }
            var list = ball.Triangles[0];
            for (var i = 0; i < list.Length; i += 3) page.Triangle(corners[list[i]], corners[list[i + 1]], corners[list[i + 2]]);
            for (var i = 0; i < tufts; i++)
            {
                // Evenly around the upper three quarters of the clump; what lies inside of the crown is left out.
                var up = 1 - (i + 0.5f) / tufts * 1.6f;
                // 2.4 radians is close to the golden angle, so the tufts form no rows. With 34 of
                // them, up runs from about 0.98 down to -0.58.
                var (sin, cos) = MathF.SinCos(i * 2.4f + clump.Y * 3);
                var way = new Vector3(sin * MathF.Sqrt(1 - up * up), up, cos * MathF.Sqrt(1 - up * up));
                var at = center + way * size;
                // Divided by its half sizes, another clump becomes a ball of radius 1. The limit
                // of 0.95 keeps tufts that lie just under its surface.
                if (clumps.Any(other => other != clump
                    && ((at - new Vector3(other.X, other.Y, other.Z)) / new Vector3(other.Wide, other.High, other.Wide)).Length() < 0.95f)) continue;
                // Both vectors lie at right angles to the way out, turned by chance. The base of
                // the tuft sinks 0.06 into the clump and its tip stands out by 0.2, so it looks
                // attached.
                var across = Vector3.Normalize(
                    Vector3.Cross(way, new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f)));
                var tip = Vector3.Cross(across, way);
                page.Triangle(Corner(at - across * 0.24f - way * 0.06f, way, 0), Corner(at + tip * 0.3f + way * 0.2f, way, 0.14f),
                    Corner(at + across * 0.24f - way * 0.06f, way, 0));
            }
        }
        return page.ToMesh();

        int Corner(Vector3 place, Vector3 way, float lighter)
        {
            // Light falls on the crown as a whole, a little on each clump.
            var normal = Vector3.Normalize(way * 0.8f + (place - middle) / (high - low) + Vector3.UnitY * 0.1f);
            // Height counts most, and the direction adds or takes up to 0.2. Tips of tufts get
            // 0.14 more, which can pass 1, so the sum is clamped before the colours are mixed.
            var open = Maths.Smooth((place.Y - low) / (high - low) * 0.85f + way.Y * 0.2f) + lighter;
            return page.Corner(place, normal, Vector2.Zero, Color.Lerp(dark, bright, Math.Clamp(open, 0, 1)));
        }
    }
}
