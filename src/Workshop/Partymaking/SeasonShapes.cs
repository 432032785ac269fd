/*
 * Builds the winter obstacles: a lump of snow, and three looks each of a snowman, a loose hat and
 * a decorated tree. All is filled once from Looks, and its delegates build a new Casting when they
 * are called. SnowMan ends by passing its casting to Hat, which also makes the loose hats, so both
 * share one shape. ChristmasTree stacks cones from Tier and hangs its baubles by the same angles
 * that Tier uses for its tips, so the two must change together.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Things that stand on the roads in winter. What is added as metal here gets the look of snow, not of metal, when it is shown.</summary>
internal static class SeasonShapes
{
    /// <summary>
    /// Snow and Shade are given to Metal, and the other colours to Paint or Light, so that only
    /// snow gets the snowy look.
    /// </summary>
    private const string Snow = "#EEF4FC", Shade = "#D3E1F2", Ink = "#1B1E25", Bark = "#6B4630", Carrot = "#FF8A2A", Gold = "#FFD34D";

    // The colours of the baubles on each of the trees.
    private static readonly string[][] Baubles = [["#E8323C", Gold], ["#35B4FF", "#F4F6FA"], ["#FF4B9E", "#FF9426"]];

    /// <summary>
    /// Looks is read to its end here, and a name that came twice would throw while the class is
    /// being set up.
    /// </summary>
    public static readonly Dictionary<string, Func<Casting>> All = new(Looks())
    {
        ["SnowLump"] = static () => new Casting().Metal(Snow, Forms.Pebble(Vector3.Zero, new Vector3(2, 1.8f, 1.9f), 2.3f, 0.1f, 16, 10)),
    };

    private static IEnumerable<KeyValuePair<string, Func<Casting>>> Looks()
    {
        for (var i = 0; i < 3; i++)
        {
            // The copy is needed because the delegates run after the loop. They would otherwise
            // share i, which is 3 by then and outside Baubles and the scarves.
            var look = i;
            // Not to be confused with "Snowman0" and so on, the single balls in SnowmanShapes.
            yield return new($"SnowMan{look}", () => SnowMan(look));
            yield return new($"SnowHat{look}", () => Hat(new Casting(), look, Vector3.Zero));
            yield return new($"ChristmasTree{look}", () => ChristmasTree(Baubles[look]));
        }
    }

    // A ball of snow, a little flatter than round.
    private static Patch Lump(Vector3 middle, float radius) => Forms.Pebble(middle, new Vector3(2 * radius, 1.86f * radius, 2 * radius), 2.15f, 0, 28, 18);

    private static Patch Dot(Vector3 middle, float radius) => Forms.Pebble(middle, new Vector3(2 * radius), 2, 0, 10, 6);

    private static Casting SnowMan(int look)
    {
        // Heights of the scarf and of the middle of the head. The snowballs overlap, and the head
        // begins at about 1.65, so the scarf at 1.7 covers the joint.
        const float Neck = 1.7f, Face = 2.02f;
        string[] scarves = ["#E8323C", "#2F8FE8", "#35C989"];
        var man = new Casting()
            .Metal(Snow, Lump(new Vector3(0, 0.66f, 0), 0.74f), Lump(new Vector3(0, 1.42f, 0), 0.54f), Lump(new Vector3(0, Face, 0), 0.4f))
            .Paint(Carrot, Forms.Lathe(new Vector3(0, Face, 0.36f), new Vector3(0, -0.08f, 1), [new(0, 0.075f), new(0.12f, 0.07f), new(0.42f, 0)], 12, smooth: true))
            .Paint(scarves[look],
                Forms.Tube([.. Enumerable.Range(0, 20).Select(static i => Around(i / 20f, 0.4f, Neck + 0.03f * MathF.Sin(i * MathF.Tau / 20)))], 0.13f, 8, closed: true),
                Forms.Box(new Vector3(0.2f, Neck - 0.28f, 0.53f), new Vector3(0.2f, 0.55f, 0.07f), 0.03f, 2, Maths.FromAngles(-14, 0, 8)));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            man.Paint(Ink, Dot(new Vector3(0.15f * side, Face + 0.11f, 0.345f), 0.055f));
            Vector3 shoulder = new(0.42f * side, 1.5f, 0.05f), hand = new(1.05f * side, 1.86f, 0.16f);
            // The middle of the arm is lowered by 0.05 to bend it like a branch, and both twigs
            // start at the hand so that they stay attached.
            man.Paint(Bark, Forms.Tube([shoulder, Vector3.Lerp(shoulder, hand, 0.5f) + new Vector3(0, -0.05f, 0), hand], 0.032f, 6),
                Forms.Tube([hand, hand + new Vector3(0.15f * side, 0.05f, 0.03f)], 0.02f, 5), Forms.Tube([hand, hand + new Vector3(0.05f * side, 0.17f, 0.02f)], 0.02f, 5));
        }
        // The square of i lifts the ends of the mouth from 1.86 to about 1.91 and draws them back
        // from 0.355 to 0.331, round the face.
        for (var i = -2; i <= 2; i++) man.Paint(Ink, Dot(new Vector3(0.075f * i, Face - 0.16f + 0.012f * i * i, 0.355f - 0.006f * i * i), 0.027f));
        for (var i = 0; i < 3; i++) man.Paint(Ink, Dot(new Vector3(0, 1.66f - 0.2f * i - (i == 0 ? 0.03f : 0), 0.47f + 0.065f * MathF.Sin(i * 1.4f)), 0.045f));
        // The hat is added to this same casting. Its foot at 2.32 is below the crown at about
        // 2.39, so no gap shows.
        return Hat(man, look, new Vector3(0, Face + 0.3f, -0.02f));
    }

    // Hats of the three snowmen: a top hat, a traffic cone, and a knitted cap.
    private static Casting Hat(Casting on, int look, Vector3 at) => look switch
    {
        0 => on.Paint(Ink, Forms.Lathe(at, Vector3.UnitY, [new(0, 0), new(0, 0.43f), new(0.05f, 0.43f), new(0.05f, 0.27f), new(0.44f, 0.3f), new(0.46f, 0)], 24))
            .Paint("#E8323C", Forms.Lathe(at, Vector3.UnitY, [new(0.05f, 0.285f), new(0.14f, 0.29f)], 24)),
        1 => on.Paint("#FF6A1A", Forms.Box(at + new Vector3(0, 0.02f, 0), new Vector3(0.66f, 0.06f, 0.66f), 0.03f, 2),
                Forms.Lathe(at, Vector3.UnitY, [new(0.04f, 0.26f), new(0.7f, 0.06f), new(0.71f, 0)], 20))
            .Paint("#F4F6FA", Forms.Lathe(at, Vector3.UnitY, [new(0.24f, 0.208f), new(0.42f, 0.154f)], 20)),
        _ => on.Paint("#9B5CF0", Forms.Lathe(at - new Vector3(0, 0.06f, 0), Vector3.UnitY, [new(0, 0.36f), new(0.16f, 0.35f), new(0.34f, 0.2f), new(0.4f, 0)], 24, smooth: true))
            .Paint("#F4F1EA", Forms.Tube([.. Enumerable.Range(0, 20).Select(i => at + Around(i / 20f, 0.35f, -0.04f))], 0.07f, 8, closed: true), Dot(at + new Vector3(0, 0.4f, 0), 0.12f)),
    };

    /// <summary>Four tiers of branches with snow on them, and everything that belongs on a tree.</summary>
    private static Casting ChristmasTree(string[] colors)
    {
        (float Foot, float Radius, float Top)[] tiers = [(0.42f, 1.12f, 1.35f), (0.98f, 0.92f, 1.85f), (1.5f, 0.7f, 2.3f), (1.98f, 0.47f, 2.75f)];
        var tree = new Casting().Paint(Bark, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 0.17f), new(0.5f, 0.13f)], 10));
        for (var i = 0; i < tiers.Length; i++)
        {
            var (foot, radius, top) = tiers[i];
            // Higher tiers have fewer points: 11, 9, 7 and 5. The turn is counted in points, not
            // in degrees, and keeps the tips from lining up.
            var (points, turn) = (11 - 2 * i, 0.37f * i);
            // The snow uses the same points and turn, so its tips lie above the branches. On the
            // lowest tier it starts at about 0.86 with a radius of 0.67, wider than the green cone
            // there.
            tree.Paint(i % 2 == 0 ? "#1F7A45" : "#258A50", Tier(foot, radius, top, points, turn))
                .Metal(i % 2 == 0 ? Snow : Shade, Tier(Maths.Lerp(foot, top, 0.42f) + 0.05f, radius * 0.6f, top + 0.05f, points, turn));
            for (var tip = 0; tip < points; tip++)
            {
                // This matches the even corners of Rim in Tier, so a bauble hangs right under a
                // tip.
                var share = (tip + turn) / points;
                // Every second tip gets a bauble, and halving tip makes the two colours alternate:
                // tips 0, 2 and 4 of the lowest tier take colours 0, 1 and 0.
                if (tip % 2 == i % 2) tree.Paint(colors[(tip / 2 + i) % 2], Dot(Around(share, radius * 0.96f, foot - 0.13f), 0.085f));
                // Half a point further is the notch between two tips, where the lights sit.
                tree.Light(tip % 3 == 0 ? "#FFF0B8" : tip % 3 == 1 ? "#FFB35C" : "#9FE0FF", Dot(Around(share + 0.5f / points, radius * 0.76f, foot + 0.1f), 0.042f));
            }
        }
        Vector2[] star = [.. Enumerable.Range(0, 10).Select(static i => (i % 2 == 0 ? 0.27f : 0.115f) * new Vector2(MathF.Sin(i * MathF.Tau / 10), MathF.Cos(i * MathF.Tau / 10)))];
        var head = new Vector3(0, 2.93f, 0);
        // Two stars cross at right angles, so one still shows when the other is seen edge on.
        return tree.Light(Gold, Forms.Plate(head, Vector3.UnitX, Vector3.UnitY, star, 0.07f), Forms.Plate(head, Vector3.UnitZ, Vector3.UnitY, star, 0.07f));
    }

    /// <summary>A cone whose rim hangs down in points, like branches.</summary>
    private static Patch Tier(float foot, float radius, float top, int points, float turn)
    {
        var patch = new Patch();
        // Tips and notches alternate, so there are twice as many edges as points. The last edge
        // ends one full turn on, at the first corner again.
        for (var i = 0; i < 2 * points; i++)
        {
            var (from, to) = (Rim(i), Rim(i + 1));
            Face(from, to, new Vector3(0, top, 0));
            // The underside swaps the two corners, which turns its normal downwards. Its peak lies
            // a quarter of the way up, so the cone is hollow from below.
            Face(to, from, new Vector3(0, Maths.Lerp(foot, top, 0.25f), 0));
        }
        return patch;

        Vector3 Rim(int i) => i % 2 == 0 ? Around((i / 2f + turn) / points, radius, foot - 0.07f) : Around((i / 2f + turn) / points, radius * 0.78f, foot + 0.06f);

        // Each facet has its own normal, so that it is lit as a flat face.
        void Face(Vector3 a, Vector3 b, Vector3 c)
        {
            // The order of the corners decides which way the facet looks. They must not lie on one
            // line, or the normal would be NaN.
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            patch.Triangles.Add((patch.Add(a, normal), patch.Add(b, normal), patch.Add(c, normal)));
        }
    }

    /// <summary>
    /// Share 0 points along z and 0.25 along x; values above 1 go round again.
    /// </summary>
    private static Vector3 Around(float share, float radius, float height)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return new Vector3(sin * radius, height, cos * radius);
    }
}
