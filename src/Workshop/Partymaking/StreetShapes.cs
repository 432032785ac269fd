/*
 * Builds the larger street objects, from a router and a screen to mines, craters and drifts, as
 * castings of painted, metal and glowing solids. Callers look up a name in the table and run its
 * function, which models the object anew on each call. Small objects are written out in the table
 * itself, while those with loops or shared measures have a method. Heights count up from the
 * ground at y = 0, and parts that should show on top of others are set a few millimetres or
 * centimetres proud of them.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Things on the maps with a function of their own, such as screens, jump pads and mines. Their fronts look along z.</summary>
internal static class StreetShapes
{
    private const string White = "#F4F1EA", Ink = "#1B1E25", Steel = "#7A8492", Accent = "#FF7A1A", Red = "#E0263A", Blue = "#2E6BE0";

    /// <summary>
    /// The layers of the mine's sign lie at z 0.64, 0.66 and 0.685, so each ends further forward
    /// than the one behind it. Moving one means moving the others.
    /// </summary>
    public static readonly Dictionary<string, Func<Casting>> All = new()
    {
        ["Router"] = Router,
        ["RouterSocket"] = static () => new Casting()
            .Paint("#5E6875", Forms.Box(new(0, 0.72f, 0), new(0.66f, 1.44f, 0.46f), 0.04f, 2)).Paint(Steel, Forms.Box(new(0, 1.46f, 0), new(0.74f, 0.08f, 0.54f), 0.02f))
            .Paint(Ink, Forms.Lathe(new(0, 0.55f, 0.22f), Vector3.UnitZ, [new(0, 0.15f), new(0.05f, 0.15f), new(0.05f, 0.07f), new(0, 0.07f)], 16))
            .Paint("#F9BE3C", Forms.Box(new(0, 1.08f, 0.235f), new(0.36f, 0.3f, 0.012f))).Light("#6DF08A", Forms.Box(new(-0.22f, 0.55f, 0.235f), new(0.06f, 0.06f, 0.02f))),
        ["FireworkTubes"] = Tubes,
        ["Screen"] = Screen,
        ["JumpPad"] = JumpPad,
        ["Mine"] = static () => new Casting()
            .Paint("#5B6344", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 0.62f), new(0.13f, 0.58f), new(0.2f, 0.4f), new(0.22f, 0)], 24))
            .Metal(Steel, Forms.Lathe(new(0, 0.2f, 0), Vector3.UnitY, [new(0, 0.16f), new(0.08f, 0.14f), new(0.08f, 0)], 16)).Light(Red, Forms.Pebble(new(0, 0.3f, 0), new(0.11f, 0.09f, 0.11f), 2, 0, 10, 6))
            .Metal(Steel, Forms.Tube([new(0.95f, 0, 0.6f), new(0.95f, 1.25f, 0.6f)], 0.03f, 6))
            .Paint(Red, Forms.Plate(new(0.95f, 0.95f, 0.64f), Vector3.UnitX, Vector3.UnitY, [new(-0.36f, -0.2f), new(0.36f, -0.2f), new(0, 0.42f)], 0.03f))
            .Paint(White, Forms.Plate(new(0.95f, 0.97f, 0.66f), Vector3.UnitX, Vector3.UnitY, [new(-0.24f, -0.14f), new(0.24f, -0.14f), new(0, 0.27f)], 0.03f))
            .Paint(Ink, Forms.Box(new(0.95f, 1, 0.685f), new(0.05f, 0.16f, 0.01f)), Forms.Box(new(0.95f, 0.87f, 0.685f), new(0.05f, 0.05f, 0.01f))),
        ["Crater"] = static () => new Casting()
            .Paint("#3B2A20", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0.03f, 0), new(0.04f, 1.2f), new(0.22f, 1.75f), new(0.16f, 2.1f), new(0, 2.7f)], 26, smooth: true))
            .Paint("#171312", Forms.Lathe(new(0, 0.05f, 0), Vector3.UnitY, [new(0.02f, 0), new(0, 1.25f)], 20)),
        ["SnowDrift"] = static () => Drift("#F4F8FC"),
        ["SandDrift"] = static () => Drift("#DDAA72"),
    };

    // A wireless router like those at home, but 1.7 m wide.
    private static Casting Router()
    {
        // The white case spans heights 0.1 to 0.5, and the accent stripe ends at 0.515, so it
        // stands out of the lid instead of sharing its plane.
        var box = new Casting()
            .Paint(White, Forms.Box(new(0, 0.3f, 0), new(1.7f, 0.4f, 1.15f), 0.12f, 4)).Paint(Ink, Forms.Box(new(0, 0.13f, 0), new(1.55f, 0.14f, 1.05f), 0.04f))
            .Paint(Accent, Forms.Box(new(0, 0.505f, 0.1f), new(0.62f, 0.02f, 0.16f)));
        // The lamps are centred on the case's front face at z = 0.575, half sunk in. Only the
        // last, at x = 0.4, is red.
        for (var lamp = -2; lamp <= 2; lamp++) box.Light(lamp == 2 ? Red : "#6DF08A", Forms.Box(new(lamp * 0.2f, 0.3f, 0.575f), new(0.09f, 0.06f, 0.02f)));
        // The factor side also sets the lean: the outer aerials spread from 0.66 to 0.7, while the
        // middle one, with side 0, tilts only backwards.
        foreach (var side in (ReadOnlySpan<int>)[-1, 0, 1])
            box.Paint(Ink, Forms.Tube([new(side * 0.66f, 0.4f, -0.5f), new(side * 0.7f, 1.35f, -0.62f)], 0.05f, 8), Forms.Pebble(new(side * 0.66f, 0.42f, -0.52f), new(0.18f, 0.18f, 0.18f), 2, 0, 10, 6));
        return box;
    }

    private static Casting Tubes()
    {
        var battery = new Casting().Paint("#6E4A2C", Forms.Box(new(0, 0.1f, 0), new(2, 0.2f, 1.1f), 0.02f));
        string[] papers = [Red, "#F9BE3C", Blue, "#35C989", Accent, "#9B6BFF"];
        for (var i = 0; i < 6; i++)
        {
            // The whole-number division i / 3 gives the row and i % 3 the column: tube 4 stands at
            // x = 0, z = 0.25. The loop's six passes must match the number of papers.
            var foot = new Vector3(i % 3 * 0.62f - 0.62f, 0.2f, i / 3 * 0.5f - 0.25f);
            // The profile climbs the outside, crosses the rim and goes down the inside, which
            // leaves the tube open at the top. The white band is 0.003 wider than the paper, so it
            // stays visible.
            battery.Paint(papers[i], Forms.Lathe(foot, Vector3.UnitY, [new(0, 0.19f), new(0.62f, 0.19f), new(0.62f, 0.13f), new(0.2f, 0.13f)], 14))
                .Paint(White, Forms.Lathe(foot + 0.28f * Vector3.UnitY, Vector3.UnitY, [new(0, 0.193f), new(0.1f, 0.193f)], 14));
        }
        return battery;
    }

    // A screen; its lamps are a separate thing in front of the middle of the casing.
    private static Casting Screen()
    {
        // Foot is the height of the picture's lower edge and High its height, so the middle lies
        // at 3.4 + 2.35 = 5.75. The casing reaches 0.15 further both up and down.
        const float Foot = 3.4f, Half = 5, High = 4.7f;
        var middle = Foot + High / 2;
        var wall = new Casting().Paint(Ink, Forms.Box(new(0, middle, -0.3f), new(2 * Half, High + 0.3f, 0.5f), 0.06f, 2))
            .Paint("#49515C", Forms.Tube([new(-Half, middle + High / 2 + 0.22f, -0.2f), new(Half, middle + High / 2 + 0.22f, -0.2f)], 0.09f, 6))
            .Light(Accent, Forms.Box(new(0, Foot - 0.22f, -0.08f), new(2 * Half - 0.4f, 0.07f, 0.07f)));
        // The posts end at Foot, 0.15 inside the casing, which hides the joint. The struts lean in
        // from behind, clear of the front.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            wall.Paint("#49515C", Forms.Box(new(side * 3.6f, Foot / 2, -0.4f), new(0.5f, Foot, 0.5f), 0.04f))
                .Paint("#8A8F96", Forms.Box(new(side * 3.6f, 0.2f, -0.4f), new(1.1f, 0.4f, 1.1f), 0.05f))
                .Paint("#49515C", Forms.Tube([new(side * 3.6f, 0.3f, -1.9f), new(side * 3.6f, Foot + 1.2f, -0.6f)], 0.09f, 6));
        return wall;
    }

    private static Casting JumpPad()
    {
        // The strips span heights 0.065 to 0.095 on a slab that ends at 0.07, so they are sunk in
        // a little and still show.
        var pad = new Casting().Paint("#20242C", Forms.Box(new(0, 0.035f, 0), new(3.8f, 0.07f, 5), 0.03f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1]) pad.Light(Accent, Forms.Box(new(side * 1.75f, 0.08f, 0), new(0.12f, 0.03f, 4.8f)));
        return pad;
    }

    /// <summary>A heap to slide into softly, marked with poles that are seen at speed.</summary>
    private static Casting Drift(string color)
    {
        // Mound takes x, z, radius at the ground and height. The second one is 3 wide at the
        // ground, 2.28 at height 0.24, and closes at 1.2.
        var heap = new Casting().Paint(color, Mound(0.1f, 0.3f, 4, 0.95f), Mound(2.7f, -0.5f, 3, 1.2f), Mound(-2.8f, 0.7f, 3.1f, 0.75f), Mound(-0.9f, -1.2f, 2.8f, 0.85f));
        // The poles start 0.4 below the ground so that their feet stay covered where it falls
        // away. The glowing sleeve is 0.005 thicker than the pole, or it would vanish inside.
        foreach (var x in (ReadOnlySpan<float>)[-4.6f, 0, 4.6f])
            heap.Paint(Accent, Forms.Tube([new(x, -0.4f, -2.6f), new(x, 2.5f, -2.6f)], 0.07f, 8)).Light(White, Forms.Tube([new(x, 1.9f, -2.6f), new(x, 2.2f, -2.6f)], 0.075f, 8));
        return heap;

        // The heap runs out into the ground, even on a slope.
        static Patch Mound(float x, float z, float wide, float high) => Forms.Lathe(new Vector3(x, 0, z), Vector3.UnitY,
            [new(-1.5f, wide * 1.35f), new(0.02f, wide), new(0.2f * high, 0.76f * wide), new(0.55f * high, 0.48f * wide), new(0.88f * high, 0.22f * wide), new(high, 0)], 26, smooth: true);
    }
}
