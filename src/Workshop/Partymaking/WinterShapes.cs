/*
 * Builds the winter castings: presents with and without a parachute, a sleigh with its driver and
 * reindeer, and the parts of an ice rink. The table is first filled from Presents, which yields
 * near and far versions for each wrapping, and then gets the single objects. Its values are
 * functions, so a casting is modelled only when one is run. Most shapes are simple solids from
 * Forms, but the parachute and the sleigh's tub are surfaces laid out point by point in a Patch.
 * Local functions there share the measures of the method around them.
 */
using Orvo.Workshop.Carmaking.Shaping;
using Orvo.Workshop.Shopmaking;

namespace Orvo.Workshop.Partymaking;

/// <summary>Things that come with the snow: presents on parachutes, Santa with his sleigh, and an ice rink for hockey. Fronts look along z.</summary>
internal static class WinterShapes
{
    private const string White = "#F7F4EE", Ink = "#1B1E25", Red = "#D3202E", DarkRed = "#8E1420", Gold = "#F3B93A", Skin = "#F0BE97",
        Fur = "#9A6238", DarkFur = "#5E3A20", LightFur = "#E9D3B4";

    // The colours of paper, ribbon and knot for each look of a present.
    private static readonly (string Paper, string Ribbon, string Knot)[] Wrappings =
        [(Red, White, "#D8D2C4"), ("#128A5A", Gold, "#C98F18"), ("#2C6BE6", "#EAF2FF", "#BFD2F2"), ("#F2ECE0", Red, DarkRed)];

    /// <summary>
    /// Static fields are set in the order they are written, and the constructor runs through
    /// Presents at once, which reads Wrappings. Wrappings must therefore stay above this field, or
    /// it would still be null here. Two equal names from Presents would make the constructor throw,
    /// while a name in the list below would replace an earlier one.
    /// </summary>
    public static readonly Dictionary<string, Func<Casting>> All = new(Presents())
    {
        ["Sleigh"] = Sleigh,
        ["Santa"] = Santa,
        ["Reindeer"] = static () => Reindeer(Ink, isLit: false),
        ["FirstReindeer"] = static () => Reindeer("#FF2A1A", isLit: true),
        ["Rink"] = Rink,
        ["HockeyGoalRed"] = static () => HockeyGoal("#E0382E"),
        ["HockeyGoalBlue"] = static () => HockeyGoal("#2E6BE0"),
        ["Puck"] = static () => new Casting().Paint("#22262E", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(-0.3f, 0), new(-0.3f, 1.04f), new(-0.24f, 1.1f), new(0.24f, 1.1f), new(0.3f, 1.04f), new(0.3f, 0)], 28))
            .Light("#FF7A1A", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0.302f, 0.62f), new(0.302f, 0.78f)], 28)),
        ["SnowBlock"] = static () => new Casting().Paint("#F1F6FB", Forms.Box(new(0, 0.3f, 0), new(1.2f, 0.6f, 0.7f), 0.09f, 2)),
    };

    /// <summary>
    /// Yields four entries for each look, with names such as "Present0", "Present0Far",
    /// "Parachute0" and "Parachute0Far". A further row in Wrappings is enough to add a look.
    /// </summary>
    private static IEnumerable<KeyValuePair<string, Func<Casting>>> Presents()
    {
        for (var look = 0; look < Wrappings.Length; look++)
        {
            // The functions run long after this loop, so they capture these locals, which are new
            // on each pass. Capturing look instead would give all of them its final value, which
            // is past the end of Wrappings.
            var (paper, ribbon, knot) = Wrappings[look];
            yield return new($"Present{look}", () => GiftShapes.Closed(paper, ribbon, knot));
            // From afar four plain boxes do: the paper, two ribbons that stand out by 0.02, and a
            // bow in the ribbon's colour. The knot's colour is not needed here.
            yield return new($"Present{look}Far", () => new Casting().Paint(paper, Forms.Box(new(0, 0.45f, 0), new(1.16f, 0.9f, 1.16f), 0, 0))
                .Paint(ribbon, Forms.Box(new(0, 0.46f, 0), new(0.26f, 0.92f, 1.2f), 0, 0), Forms.Box(new(0, 0.46f, 0), new(1.2f, 0.92f, 0.26f), 0, 0),
                    Forms.Box(new(0, 1.02f, 0), new(0.62f, 0.22f, 0.5f), 0, 0)));
            yield return new($"Parachute{look}", () => Parachute(paper, ribbon, columns: 6, rows: 5));
            // With 2 by 2 fields on 8 panels and both sides, the far canopy has 64 quads, against
            // 480 for the near one.
            yield return new($"Parachute{look}Far", () => Parachute(paper, ribbon, columns: 2, rows: 2));
        }
    }

    /// <summary>Ice with its lines, and the boards around it, which are open in the middle of the long sides.</summary>
    private static Casting Rink()
    {
        const float HalfLength = 30, HalfWidth = 15, Corner = 7, HalfGap = 5, High = 1.1f, Top = 0.06f;
        // An octagon: a rectangle of 30 by 60 with 7 cut from each corner along both sides. The
        // plate is centred at half its thickness, so the ice's surface lies at Top.
        var rink = new Casting().Paint("#D9EAF4", Forms.Plate(new(0, Top / 2, 0), Vector3.UnitX, Vector3.UnitZ,
            [new(HalfWidth, HalfLength - Corner), new(HalfWidth - Corner, HalfLength), new(Corner - HalfWidth, HalfLength), new(-HalfWidth, HalfLength - Corner),
             new(-HalfWidth, Corner - HalfLength), new(Corner - HalfWidth, -HalfLength), new(HalfWidth - Corner, -HalfLength), new(HalfWidth, Corner - HalfLength)], Top));
        // Each entry holds the place along the rink, the line's width and its colour. The lines
        // are 0.01 thick and rest on the ice, so their upper side is at 0.07.
        foreach (var (z, wide, color) in new[] { (0, 0.5f, Red), (-9, 0.5f, "#2E6BE0"), (9, 0.5f, "#2E6BE0"), (-24, 0.16f, Red), (24, 0.16f, Red) })
            rink.Paint(color, Forms.Plate(new(0, Top + 0.005f, z), Vector3.UnitX, Vector3.UnitZ,
                [new(0.2f - HalfWidth, -wide / 2), new(HalfWidth - 0.2f, -wide / 2), new(HalfWidth - 0.2f, wide / 2), new(0.2f - HalfWidth, wide / 2)], 0.01f));
        // The circle lies at 0.072, a little above the red line that it crosses, so the two never
        // share a plane.
        rink.Paint("#2E6BE0", Forms.Lathe(new(0, Top, 0), Vector3.UnitY, [new(0.012f, 4.5f), new(0.012f, 4.3f)], 48));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            foreach (var end in (ReadOnlySpan<int>)[-1, 1])
            {
                // One quarter of the boards, mirrored by side and end: from the gap's edge along
                // the long side, across the corner, to the middle of the short side, where the
                // next quarter takes over. The gap runs from z = −5 to 5.
                Vector3[] foot = [new(side * HalfWidth, 0, end * HalfGap), new(side * HalfWidth, 0, end * (HalfLength - Corner)), new(side * (HalfWidth - Corner), 0, end * HalfLength), new(0, 0, end * HalfLength)];
                for (var i = 0; i < foot.Length - 1; i++)
                {
                    var (from, to) = (foot[i], foot[i + 1]);
                    // The box is long along its own z, so it has to be turned towards the next
                    // point. The extra 0.1 carries each board 0.05 past both its points, so that
                    // neighbours overlap at the corners.
                    var (middle, turn, length) = ((from + to) / 2, Maths.LookRotation(to - from), Vector3.Distance(from, to) + 0.1f);
                    // The yellow band and the blue rail are wider than the wall, 0.3 and 0.34
                    // against 0.26, so they show on both faces.
                    rink.Paint(White, Forms.Box(middle + new Vector3(0, High / 2, 0), new(0.26f, High, length), 0.02f, 1, turn))
                        .Paint("#F3B93A", Forms.Box(middle + new Vector3(0, 0.16f, 0), new(0.3f, 0.2f, length), 0.02f, 1, turn))
                        .Paint("#2E6BE0", Forms.Box(middle + new Vector3(0, High + 0.03f, 0), new(0.34f, 0.1f, length), 0.03f, 1, turn));
                }
                // The first point of each path is the edge of the gap, so these four posts with
                // their lamps mark the two openings.
                rink.Light("#FFE3A0", Forms.Pebble(foot[0] + new Vector3(0, High + 0.3f, 0), new(0.42f), 2, 0, 14, 8)).Paint(Ink, Forms.Box(foot[0] + new Vector3(0, High / 2, 0), new(0.42f, High + 0.1f, 0.42f), 0.04f));
            }
        return rink;
    }

    private static Casting HockeyGoal(string color)
    {
        const float Half = 4, High = 2.6f, Deep = 2.6f, Mesh = 0.5f;
        var goal = new Casting().Paint(color, Forms.Tube([new(-Half, 0, 0), new(-Half, High, 0), new(Half, High, 0), new(Half, 0, 0)], 0.14f, 10))
            .Paint(White, Forms.Tube([new(-Half, 0.08f, 0), new(-Half, 0.08f, -Deep), new(Half, 0.08f, -Deep), new(Half, 0.08f, 0)], 0.08f, 6));
        // Each cord climbs from the ground at the back to the top at z = −0.9, then runs forward
        // to the bar. Steps of 0.5 are exact in floating point, so the loop does reach the far
        // post at x = 4; a mesh such as 0.3 would not end there.
        for (var x = -Half; x <= Half; x += Mesh) Cords(new(x, 0, -Deep), new(x, High, -0.9f), new(x, High, 0));
        for (var y = Mesh; y <= High; y += Mesh)
        {
            // Follows the slope of the upright cords, so that the level ones touch them: −2.6 at
            // the ground, −1.75 at half height and −0.9 at the top.
            var back = -Deep + (Deep - 0.9f) * y / High;
            Cords(new(-Half, y, 0), new(-Half, y, back), new(Half, y, back), new(Half, y, 0));
        }
        return goal;

        void Cords(params Vector3[] path) => goal.Light("#C9CED6", Forms.Tube(path, 0.02f, 3));
    }

    /// <summary>A parachute of eight bulging panels, also seen from below, with cords that meet in the present's bow.</summary>
    private static Casting Parachute(string color, string other, int columns, int rows)
    {
        const int Panels = 8;
        const float Radius = 1.7f, Height = 2.5f, Bow = 1.05f;
        var chute = new Casting();
        for (var panel = 0; panel < Panels; panel++)
        {
            // The colours alternate around the canopy. This needs an even number of panels, or the
            // last and the first would match.
            var shade = panel % 2 == 0 ? color : other;
            chute.Paint(shade, Panel(panel, 1)).Paint(shade, Panel(panel, -1));
            // A cord runs from the bow to the panel's first seam on the rim. The other seam
            // belongs to the next panel, so each seam gets one cord.
            chute.Paint(White, Forms.Tube([new(0, Bow, 0), At(panel, 0, 0)], 0.018f, 3));
        }
        return chute;

        Vector3 At(int panel, float across, float up)
        {
            // Here across runs from one seam to the next and up from the rim to the top. The
            // bulge, fill, is 0 at the seams and 1 midway, so neighbouring panels meet without a
            // gap.
            var fill = MathF.Sin(across * MathF.PI);
            // The rim is drawn in at the cords.
            var rise = Maths.Lerp(8 + 12 * fill, 90, up) * Maths.ToRadians;
            // On the rim, a seam sits at 8 degrees, height 2.68, and the middle of a panel at 20
            // degrees, height 2.95, so the edge is scalloped. With up = 1 the angle is 90 degrees
            // and all points meet at height 3.83.
            var (sin, cos) = MathF.SinCos((panel + across) * MathF.Tau / Panels);
            var wide = Radius * MathF.Cos(rise) * (1 + 0.07f * fill);
            return new Vector3(sin * wide, Height + Radius * 0.78f * MathF.Sin(rise), cos * wide);
        }

        Patch Panel(int panel, int side)
        {
            var patch = new Patch();
            for (var row = 0; row <= rows; row++)
                for (var column = 0; column <= columns; column++)
                {
                    var at = At(panel, column / (float)columns, row / (float)rows);
                    // The normal points away from a spot below the canopy's centre and depends
                    // only on the position. Panels thus shade alike along a shared seam, and the
                    // top has a normal too, although its fields shrink to triangles.
                    var outwards = Vector3.Normalize(at - new Vector3(0, Height - 0.3f, 0));
                    // The lower side is drawn in by 0.02 and its normals are reversed, which keeps
                    // the two layers apart.
                    var corner = patch.Add(at - (side < 0 ? 0.02f : 0) * outwards, side * outwards);
                    // A row has columns + 1 points, so the point before this one in the previous
                    // row is columns + 2 back. With 6 columns, corner 8 makes the quad 0, 1, 8, 7.
                    // The first row and column have nothing behind them to join.
                    if (row > 0 && column > 0) patch.Quad(corner - columns - 2, corner - columns - 1, corner, corner - 1);
                }
            return patch.Wound();
        }
    }

    /// <summary>A tub with a high back and a dash that curls, on golden runners; behind the seat a sack that hardly closes.</summary>
    private static Casting Sleigh()
    {
        // The tub's outline from the back to the front: its place, half its width, and its lower and upper edge.
        (float Z, float Half, float Low, float High)[] ribs =
        [
            (-2.05f, 0.92f, 1.25f, 2.15f), (-1.9f, 0.95f, 0.85f, 2.1f), (-1.5f, 0.97f, 0.6f, 1.86f), (-0.9f, 0.96f, 0.52f, 1.42f), (-0.2f, 0.94f, 0.5f, 1.14f),
            (0.5f, 0.9f, 0.5f, 1.08f), (1.1f, 0.84f, 0.56f, 1.2f), (1.55f, 0.78f, 0.76f, 1.5f), (1.85f, 0.72f, 1.08f, 1.84f), (2.0f, 0.7f, 1.42f, 2.05f),
        ];
        // The tub has two skins made from the same ribs: a red one outside and a dark one inside.
        var sleigh = new Casting().Paint(Red, Shell(1)).Paint(DarkRed, Shell(-1));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The rail follows the ribs' upper edges, so it moves with the tub when they are
            // changed. The runners and struts have their own numbers and do not.
            sleigh.Metal(Gold, Forms.Tube([.. ribs.Select(rib => new Vector3(side * rib.Half, rib.High, rib.Z))], 0.055f, 8))
                .Metal(Gold, Forms.Tube(
                [
                    new(side * 0.8f, 0.12f, -2.3f), new(side * 0.8f, 0.06f, -1.6f), new(side * 0.8f, 0.05f, 0), new(side * 0.8f, 0.07f, 1.6f), new(side * 0.8f, 0.22f, 2.25f),
                    new(side * 0.8f, 0.55f, 2.66f), new(side * 0.8f, 0.95f, 2.72f), new(side * 0.8f, 1.22f, 2.5f), new(side * 0.8f, 1.2f, 2.24f), new(side * 0.8f, 1, 2.2f),
                ], 0.06f, 8));
            foreach (var z in (ReadOnlySpan<float>)[-1.4f, -0.1f, 1.1f]) sleigh.Metal(Gold, Forms.Tube([new(side * 0.8f, 0.06f, z), new(side * 0.7f, 0.62f, z)], 0.045f, 6));
            // Golden scrolls and a lantern on each flank.
            sleigh.Metal(Gold, Forms.Tube([.. Enumerable.Range(0, 17).Select(i => Scroll(side, i / 16f))], 0.028f, 6))
                .Metal(Gold, Forms.Box(new(side * 0.78f, 2.05f, 1.95f), new(0.2f, 0.05f, 0.2f)), Forms.Box(new(side * 0.78f, 2.4f, 1.95f), new(0.2f, 0.05f, 0.2f)))
                .Light("#FFD98A", Forms.Box(new(side * 0.78f, 2.22f, 1.95f), new(0.14f, 0.3f, 0.14f), 0.03f));
        }
        // A snowflake and two lamps decorate the sleigh's back, which players who follow it see all the time.
        var (back, half, low, high) = ribs[0];
        // The lower corners are cut, much like the tub's rounded floor, so that the frame follows
        // the back panel's edge.
        sleigh.Metal(Gold, Forms.Tube([new(-half, high, back), new(-half, low + 0.12f, back), new(-0.5f, low, back), new(0.5f, low, back), new(half, low + 0.12f, back), new(half, high, back)], 0.05f, 8, closed: true));
        for (var arm = 0; arm < 6; arm++)
        {
            var turn = Maths.AxisAngle(Vector3.UnitZ, arm * 60);
            // Each arm is a bar with two twigs. The bar, 0.32 long and centred at 0.17, starts
            // 0.01 from the flake's middle. The twigs are tilted first and then turned with their
            // arm, so they spread outwards on all six.
            foreach (var (aside, along, tilt, length) in (ReadOnlySpan<(float, float, float, float)>)[(0, 0.17f, 0, 0.32f), (0.045f, 0.25f, 45, 0.13f), (-0.045f, 0.25f, -45, 0.13f)])
                sleigh.Light("#FFF6DC", Forms.Box(new Vector3(0, 1.72f, back - 0.02f) + Vector3.Transform(new Vector3(aside, along, 0), turn), new(0.045f, length, 0.03f), 0.005f, 1,
                    turn * Maths.AxisAngle(Vector3.UnitZ, -tilt)));
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            sleigh.Light("#FF3A2A", Forms.Pebble(new(side * 0.7f, 1.5f, back - 0.03f), new(0.16f, 0.16f, 0.08f), 2, 0, 12, 6));
        // Each present on the sack and its ribbon share one centre and one rotation, and the
        // ribbon is 0.02 larger in height and depth. Change them in pairs, or the ribbon sinks
        // into the paper.
        return sleigh
            .Paint("#B5182A", Forms.Box(new(0, 0.95f, -0.35f), new(1.66f, 0.34f, 0.85f), 0.12f, 3), Forms.Box(new(0, 1.45f, -0.78f), new(1.66f, 0.95f, 0.22f), 0.1f, 3))
            .Paint("#B98A4E", Forms.Pebble(new(0, 1.62f, -1.42f), new(1.55f, 1.5f, 1.05f), 2.3f, 0, 22, 12), Forms.Pebble(new(0.1f, 2.38f, -1.45f), new(0.95f, 0.4f, 0.75f), 2, 0, 16, 8))
            .Paint("#128A5A", Forms.Box(new(-0.3f, 2.52f, -1.5f), new(0.5f, 0.42f, 0.46f), 0.02f, 1, Maths.FromAngles(8, 20, 14)))
            .Paint(Gold, Forms.Box(new(-0.3f, 2.52f, -1.5f), new(0.1f, 0.44f, 0.48f), 0.01f, 1, Maths.FromAngles(8, 20, 14)))
            .Paint("#2C6BE6", Forms.Box(new(0.38f, 2.5f, -1.42f), new(0.44f, 0.5f, 0.42f), 0.02f, 1, Maths.FromAngles(-6, -16, -12)))
            .Paint(White, Forms.Box(new(0.38f, 2.5f, -1.42f), new(0.09f, 0.52f, 0.44f), 0.01f, 1, Maths.FromAngles(-6, -16, -12)));

        static Vector3 Scroll(int side, float t)
        {
            // As t goes from 0 to 1 the curve makes 1.6 turns, its radius shrinks from 0.28 to
            // 0.07 and its centre moves 0.35 forward.
            var (sin, cos) = MathF.SinCos(t * 1.6f * MathF.Tau);
            var radius = 0.28f * (1 - 0.75f * t);
            return new Vector3(side * 0.965f, 1.12f + radius * sin, -1.15f + radius * cos + 0.35f * t);
        }

        // The tub seen from outside (1) or inside (-1).
        Patch Shell(int face)
        {
            var patch = new Patch();
            // The inner skin is narrower by 0.04 on each flank and its floor is higher by as much,
            // but the upper edge keeps its height, so both skins end level under the golden rail.
            var inset = face < 0 ? 0.04f : 0;
            // Down one flank, along the floor, and up the other; both ends are closed.
            Vector2[] outline = [new(-1, 1), new(-1.03f, 0.5f), new(-0.92f, 0.12f), new(-0.6f, 0), new(0.6f, 0), new(0.92f, 0.12f), new(1.03f, 0.5f), new(1, 1)];
            // The first rib has no row before it, so it only lays down points. Each later one is
            // joined to the rib before.
            int[]? last = null;
            foreach (var (z, half, low, high) in ribs)
            {
                // An outline point gives x in half widths and y as a share from lower to upper
                // edge: (−1.03, 0.5) on the rib at z = 0.5 lands at x = −0.927, y = 0.79 outside.
                // ToArray matters, because running the query again would add all the points again.
                var row = outline.Select(point => patch.Add(new Vector3(point.X * (half - inset), Maths.LerpFree(low + inset, high, point.Y), z),
                    face * Vector3.Normalize(new Vector3(point.X, (point.Y - 0.5f) * 1.4f, z / 2.6f)))).ToArray();
                for (var i = 1; last is not null && i < row.Length; i++) patch.Quad(last[i - 1], last[i], row[i], row[i - 1]);
                last = row;
            }
            foreach (var (z, half, low, high) in (ReadOnlySpan<(float, float, float, float)>)[ribs[0], ribs[^1]])
            {
                // The inner end walls move towards the middle, from −2.05 to −2.01 at the back and
                // from 2 to 1.96 in front.
                var inner = z + (z < 0 ? inset : -inset);
                // The ends get points of their own, as their normals face straight along z while
                // those of the flanks point sideways.
                var corners = outline.Select(point => patch.Add(new Vector3(point.X * half, Maths.LerpFree(low, high, point.Y), inner), face * MathF.Sign(z) * Vector3.UnitZ)).ToArray();
                // A fan of six triangles from the first corner, which covers the end properly
                // because the outline is convex.
                for (var i = 1; i + 1 < corners.Length; i++) patch.Triangles.Add((corners[0], corners[i], corners[i + 1]));
            }
            return patch.Wound();
        }
    }

    /// <summary>Santa sits in his sleigh and waves with one hand.</summary>
    private static Casting Santa()
    {
        // The numbers are in the sleigh's own space: the body starts at height 1.045, a little
        // inside the cushion that ends at 1.12. Both castings therefore need the same origin for
        // him to sit on the seat.
        var santa = new Casting()
            .Paint(Red, Forms.Pebble(new(0, 1.62f, -0.3f), new(1.06f, 1.15f, 0.92f), 2.3f, 0, 24, 14))
            .Paint(White, Forms.Lathe(new(0, 1.17f, -0.3f), Vector3.UnitY, [new(0, 0.46f), new(0.02f, 0.53f), new(0.13f, 0.54f), new(0.15f, 0.46f)], 24))
            .Paint(Ink, Forms.Lathe(new(0, 1.42f, -0.3f), Vector3.UnitY, [new(0, 0.47f), new(0, 0.535f), new(0.12f, 0.545f), new(0.12f, 0.47f)], 24))
            .Metal(Gold, Forms.Box(new(0, 1.48f, 0.2f), new(0.2f, 0.17f, 0.05f), 0.02f))
            .Paint(Skin, Forms.Pebble(new(0, 2.36f, -0.24f), new(0.54f, 0.56f, 0.52f), 2.1f, 0, 20, 12), Forms.Pebble(new(0, 2.34f, 0.04f), new(0.13f, 0.12f, 0.12f), 2, 0, 10, 6))
            // The beard reaches to the belt.
            .Paint(White, Forms.Pebble(new(0, 2.08f, -0.06f), new(0.66f, 0.72f, 0.4f), 2.2f, 0, 20, 12), Forms.Pebble(new(0, 1.84f, 0.04f), new(0.4f, 0.42f, 0.26f), 2, 0, 16, 8),
                Forms.Pebble(new(0.1f, 2.27f, 0.04f), new(0.24f, 0.1f, 0.12f), 2, 0, 10, 6), Forms.Pebble(new(-0.1f, 2.27f, 0.04f), new(0.24f, 0.1f, 0.12f), 2, 0, 10, 6))
            .Paint(Red, Forms.Lathe(new(0, 2.54f, -0.26f), new(0, 1, -0.25f), [new(0, 0.3f), new(0.2f, 0.26f), new(0.42f, 0.13f), new(0.5f, 0)], 20, smooth: true),
                Forms.Tube([new(0, 2.92f, -0.36f), new(0.08f, 2.94f, -0.5f), new(0.16f, 2.82f, -0.62f)], 0.075f, 8))
            .Paint(White, Forms.Lathe(new(0, 2.5f, -0.25f), new(0, 1, -0.2f), [new(0, 0.26f), new(0.02f, 0.33f), new(0.11f, 0.33f), new(0.13f, 0.26f)], 20),
                Forms.Pebble(new(0.19f, 2.74f, -0.66f), new(0.17f, 0.17f, 0.17f), 2, 0, 12, 8))
            // One arm holds the reins.
            .Paint(Red, Forms.Tube([new(-0.42f, 1.95f, -0.28f), new(-0.6f, 1.66f, -0.05f), new(-0.42f, 1.56f, 0.36f)], 0.15f, 10))
            .Paint(White, Forms.Pebble(new(-0.41f, 1.56f, 0.36f), new(0.3f, 0.3f, 0.16f), 2.4f, 0, 14, 6)).Paint(Ink, Forms.Pebble(new(-0.38f, 1.56f, 0.48f), new(0.22f, 0.2f, 0.22f), 2.2f, 0, 12, 8))
            .Paint(Red, Forms.Tube([new(0.42f, 1.95f, -0.28f), new(0.74f, 2.02f, -0.2f), new(0.84f, 2.4f, -0.14f)], 0.15f, 10))
            .Paint(White, Forms.Pebble(new(0.84f, 2.42f, -0.14f), new(0.3f, 0.16f, 0.3f), 2.4f, 0, 14, 6)).Paint(Ink, Forms.Pebble(new(0.86f, 2.58f, -0.13f), new(0.2f, 0.28f, 0.16f), 2.2f, 0, 12, 8))
            .Paint(DarkRed, Forms.Tube([new(-0.26f, 1.2f, 0.05f), new(-0.28f, 1.22f, 0.55f), new(-0.28f, 0.72f, 0.75f)], 0.19f, 10),
                Forms.Tube([new(0.26f, 1.2f, 0.05f), new(0.28f, 1.22f, 0.55f), new(0.28f, 0.72f, 0.75f)], 0.19f, 10));
        // The head's front is at z = 0.02, so eyes, brows and cheeks are placed close to it and
        // stand out only slightly.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            santa.Paint(Ink, Forms.Pebble(new(side * 0.1f, 2.42f, 0), new(0.06f, 0.08f, 0.05f), 2, 0, 10, 6)).Paint(White, Forms.Pebble(new(side * 0.1f, 2.49f, -0.01f), new(0.13f, 0.05f, 0.08f), 2, 0, 10, 6))
                .Paint("#E8806C", Forms.Pebble(new(side * 0.17f, 2.33f, -0.02f), new(0.12f, 0.09f, 0.1f), 2, 0, 10, 6));
        return santa;
    }

    /// <summary>A reindeer in full gallop: to move, it only has to rock.</summary>
    private static Casting Reindeer(string nose, bool isLit)
    {
        var deer = new Casting()
            .Paint(Fur, Forms.Pebble(new(0, 1.25f, 0), new(0.58f, 0.66f, 1.5f), 2.3f, 0, 20, 14),
                Forms.Tube([new(0, 1.38f, 0.52f), new(0, 1.68f, 0.82f), new(0, 1.98f, 0.94f)], 0.18f, 12), Forms.Pebble(new(0, 2.06f, 1.12f), new(0.32f, 0.34f, 0.58f), 2.2f, 0.25f, 16, 10))
            .Paint(LightFur, Forms.Pebble(new(0, 1.5f, 0.78f), new(0.34f, 0.5f, 0.3f), 2, 0, 14, 8), Forms.Pebble(new(0, 1.38f, -0.76f), new(0.16f, 0.2f, 0.24f), 2, 0, 12, 8))
            .Paint(Red, Forms.Lathe(new(0, 1.5f, 0.6f), new(0, 0.75f, 0.66f), [new(0, 0.18f), new(0, 0.23f), new(0.1f, 0.22f), new(0.1f, 0.17f)], 18))
            .Metal(Gold, Forms.Pebble(new(0, 1.36f, 0.86f), new(0.12f, 0.13f, 0.12f), 2, 0, 12, 8));
        // A lit nose is also larger, 0.19 wide against 0.15, and the next line makes it glow
        // instead of painting it.
        var tip = Forms.Pebble(new(0, 2.04f, 1.42f), isLit ? new(0.19f, 0.19f, 0.17f) : new(0.15f, 0.13f, 0.12f), 2, 0, 14, 8);
        deer = isLit ? deer.Light(nose, tip) : deer.Paint(nose, tip);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The knees and feet on one side trail by 0.14, so from the side the legs do not cover
            // each other: the front feet are at z = 1.02 and 0.88. The hips stay level.
            var late = side < 0 ? 0.14f : 0;
            Leg(deer, new(side * 0.18f, 1.12f, 0.5f), new(side * 0.18f, 0.82f, 0.98f - late), new(side * 0.18f, 0.42f, 1.02f - late));
            Leg(deer, new(side * 0.18f, 1.14f, -0.52f), new(side * 0.19f, 0.82f, -0.86f - late), new(side * 0.19f, 0.42f, -1.24f - late));
            // The two side branches of an antler start at the second and third points of its main
            // beam. Move those points together, or the branches come loose.
            deer.Paint(Ink, Forms.Pebble(new(side * 0.15f, 2.12f, 1.14f), new(0.05f, 0.08f, 0.08f), 2, 0, 8, 6))
                .Paint(Fur, Forms.Pebble(new(side * 0.26f, 2.16f, 0.92f), new(0.3f, 0.13f, 0.1f), 2, 0, 12, 6))
                .Paint(LightFur, Forms.Tube([new(side * 0.09f, 2.2f, 0.96f), new(side * 0.26f, 2.46f, 0.84f), new(side * 0.4f, 2.74f, 0.88f), new(side * 0.36f, 2.98f, 1.02f)], 0.035f, 6),
                    Forms.Tube([new(side * 0.26f, 2.46f, 0.84f), new(side * 0.24f, 2.6f, 1.06f), new(side * 0.26f, 2.74f, 1.16f)], 0.028f, 6),
                    Forms.Tube([new(side * 0.4f, 2.74f, 0.88f), new(side * 0.54f, 2.88f, 0.82f), new(side * 0.58f, 3, 0.84f)], 0.025f, 6));
        }
        return deer;
    }

    /// <summary>
    /// Both tubes share the knee, so the leg has no gap there. It is added straight to the deer
    /// that is passed in.
    /// </summary>
    private static void Leg(Casting deer, Vector3 hip, Vector3 knee, Vector3 foot) => deer
        .Paint(Fur, Forms.Tube([hip, knee], 0.095f, 8)).Paint(DarkFur, Forms.Tube([knee, foot], 0.06f, 8), Forms.Pebble(foot, new(0.15f, 0.15f, 0.18f), 2.3f, 0, 10, 6));
}
