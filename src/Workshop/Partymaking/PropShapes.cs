/*
 * Builds the moving props of the party maps and the stands they belong to, as castings put
 * together from simple solids. Callers look up a name in All and call the delegate they find,
 * which runs a builder and hands back a fresh Casting. The builders chain Paint, Metal and Light
 * calls on one casting, and take their geometry from Forms and from the small helpers at the end,
 * where Around sets the shared convention for angles. Nothing is kept between calls, since the
 * shared fields hold only colours and delegates. Parts that move by themselves have names and
 * origins of their own, so sizes that must fit together are repeated in several builders.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Things on the maps that move, and what they stand on: at doors, on the water, on roofs and at the fair. Their fronts look along z.</summary>
internal static class PropShapes
{
    private const string Ink = "#15181E", White = "#F6F3EC", Gold = "#F9BE3C", Red = "#E0263A", Pink = "#FF2E93", Cyan = "#38E0FF", Steel = "#8D97A5";
    private static readonly string[] Candy = ["#E0263A", "#F9BE3C", "#35B4FF", "#35C989"];

    /// <summary>
    /// The delegates run only when called, so filling this table builds no geometry. Entries are
    /// set through the indexer, so a name used twice would silently replace the earlier one. Parts
    /// that fit together carry matching literals: JarRoom has a radius of 0.465 to stay inside the
    /// 0.5 of JarGlass, and ClownSpring takes 112 steps at 14 to a turn, which makes 8 turns over a
    /// height of 2.6.
    /// </summary>
    public static readonly Dictionary<string, Func<Casting>> All = new()
    {
        ["ClubDoor"] = ClubDoor,
        ["ClubLeafLeft"] = static () => ClubLeaf(-1),
        ["ClubLeafRight"] = static () => ClubLeaf(1),
        // A dancer, seen only as a shape against the light.
        ["ClubDancer"] = static () => new Casting().Light("#FFFFFF", Ball(new(0, 1.58f, 0), 0.14f), Forms.Pebble(new(0, 1.12f, 0), new(0.42f, 0.78f, 0.1f), 2.2f, -0.2f, 14, 8),
            Forms.Tube([new(-0.14f, 0, 0), new(-0.1f, 0.85f, 0)], 0.075f, 6), Forms.Tube([new(0.18f, 0, 0), new(0.09f, 0.85f, 0)], 0.075f, 6),
            Forms.Tube([new(0.17f, 1.36f, 0), new(0.36f, 1.56f, 0), new(0.32f, 1.86f, 0)], 0.05f, 6), Forms.Tube([new(-0.17f, 1.36f, 0), new(-0.36f, 1.14f, 0), new(-0.2f, 0.96f, 0)], 0.05f, 6)),
        // A neon note over the door.
        ["ClubLamp"] = static () => new Casting()
            .Light(Cyan, Forms.Tube([new(-0.16f, -0.3f, 0), new(-0.16f, 0.42f, 0), new(0.36f, 0.54f, 0), new(0.36f, -0.18f, 0)], 0.035f, 6))
            .Light(Pink, Forms.Pebble(new(-0.29f, -0.32f, 0), new(0.32f, 0.22f, 0.1f), 2, 0, 14, 6), Forms.Pebble(new(0.23f, -0.2f, 0), new(0.32f, 0.22f, 0.1f), 2, 0, 14, 6)),

        ["ClownBox"] = ClownBox,
        ["ClownLid"] = static () => new Casting().Paint(Gold, Forms.Box(new(0, 0.08f, 1.1f), new(2.36f, 0.16f, 2.36f), 0.05f, 2))
            .Paint("#7B4DE0", Forms.Box(new(0, 0.17f, 1.1f), new(1.8f, 0.06f, 1.8f), 0.02f)).Metal(Gold, Ball(new(0, 0.26f, 1.1f), 0.14f)),
        ["ClownSpring"] = static () => new Casting().Metal("#C9D2DC", Forms.Tube([.. Enumerable.Range(0, 113).Select(static i => Around(i / 14f, 0.36f, i * 2.6f / 112))], 0.05f, 6)),
        ["ClownHead"] = ClownHead,

        ["PoolRim"] = PoolRim,
        ["PoolWater"] = static () => new Casting().Light(White, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 3.8f), new(0.002f, 0)], 36)),
        ["Duck"] = static () => new Casting()
            .Paint("#FFD21E", Forms.Pebble(new(0, 0.12f, 0), new(0.5f, 0.36f, 0.66f), 2.2f, 0, 18, 10), Ball(new(0, 0.42f, 0.18f), 0.18f), Forms.Pebble(new(0, 0.26f, -0.3f), new(0.2f, 0.2f, 0.24f), 2, 0, 10, 6))
            .Paint("#FF7A1A", Forms.Pebble(new(0, 0.39f, 0.38f), new(0.16f, 0.06f, 0.16f), 2, 0, 10, 6))
            .Paint(Ink, Ball(new(0.1f, 0.47f, 0.32f), 0.025f), Ball(new(-0.1f, 0.47f, 0.32f), 0.025f)),

        ["Buoy"] = static () => new Casting()
            .Paint(Red, Forms.Lathe(new(0, -0.5f, 0), Vector3.UnitY, [new(0, 0), new(0.1f, 0.72f), new(0.85f, 0.78f), new(1, 0.6f), new(1, 0)], 18))
            .Paint(White, Forms.Lathe(new(0, 0.5f, 0), Vector3.UnitY, [new(0, 0.46f), new(0.7f, 0.3f), new(0.7f, 0)], 14))
            .Paint(Red, Forms.Lathe(new(0, 1.2f, 0), Vector3.UnitY, [new(0, 0.3f), new(0.75f, 0.15f), new(0.75f, 0)], 14))
            .Metal(Steel, Forms.Tube([new(0, 1.9f, 0), new(0, 2.2f, 0)], 0.06f, 6), Hoop(0.16f, 2.2f, 0.03f)),
        ["BuoyLamp"] = static () => new Casting().Light("#FFE9A8", Ball(Vector3.Zero, 0.13f)),
        ["Rowboat"] = static () => new Casting()
            // The hull is no higher than the boards inside the boat.
            .Paint("#2E6BA8", Forms.Pebble(new(0, -0.04f, 0), new(1.7f, 0.82f, 4.4f), 2.3f, 0, 24, 10))
            .Paint(White, Forms.Pebble(new(0, 0.36f, 0), new(1.72f, 0.22f, 4.44f), 2.3f, 0, 24, 6))
            .Paint("#A9804F", Forms.Pebble(new(0, 0.42f, 0), new(1.4f, 0.16f, 4), 2.3f, 0, 24, 6))
            .Paint("#7A5A38", Forms.Box(new(0, 0.55f, 0.9f), new(1.4f, 0.07f, 0.34f), 0.02f), Forms.Box(new(0, 0.55f, -0.7f), new(1.4f, 0.07f, 0.34f), 0.02f))
            .Paint("#D8B98A", Forms.Tube([new(0.5f, 0.62f, -1.6f), new(0.42f, 0.64f, 1.5f)], 0.035f, 6), Forms.Tube([new(-0.5f, 0.62f, -1.5f), new(-0.4f, 0.64f, 1.6f)], 0.035f, 6)),

        ["LuckyBody"] = LuckyBody,
        ["LuckyHead"] = LuckyHead,
        ["LuckyPaw"] = static () => new Casting().Paint(White, Forms.Tube([new(0, -0.1f, 0), new(0.12f, 0.7f, 0.02f), new(0.1f, 1.4f, 0.12f)], 0.32f, 12), Ball(new(0.1f, 1.55f, 0.18f), 0.4f))
            .Paint("#FF9FB8", Ball(new(0.1f, 1.56f, 0.5f), 0.13f)),

        ["PartyCat"] = PartyCat,
        ["CatDesk"] = CatDesk,
        ["DanceFloor"] = DanceFloor,
        ["DiscoBall"] = DiscoBall,
        // The glow around a ball, and a ring of light that spreads over a dance floor.
        ["Halo"] = static () => new Casting().Light("#FFFFFF", Forms.Pebble(Vector3.Zero, new(2.5f, 2.5f, 2.5f), 2, 0, 24, 14)),
        ["LightRing"] = static () => new Casting().Light("#FFFFFF", Hoop(1, 0, 0.02f)),

        // A jar of juice: its wooden foot and its lid, the glass, and the room in it that the juice fills.
        ["JarLid"] = static () => new Casting()
            .Paint("#B98250", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 0), new(0, 0.54f), new(0.14f, 0.54f), new(0.14f, 0)], 28))
            .Paint(Red, Forms.Lathe(new(0, 1.06f, 0), Vector3.UnitY, [new(0, 0.52f), new(0.1f, 0.54f), new(0.16f, 0.3f), new(0.17f, 0)], 28))
            .Paint(White, Ball(new(0, 1.28f, 0), 0.09f)).Metal(Gold, Forms.Tube([new(0, 0.28f, 0.46f), new(0, 0.28f, 0.66f), new(0, 0.2f, 0.7f)], 0.04f, 8)),
        ["JarGlass"] = static () => new Casting().Paint(White, Forms.Lathe(new(0, 0.14f, 0), Vector3.UnitY, [new(0, 0.5f), new(0.78f, 0.5f), new(0.92f, 0.44f)], 28)),
        ["JarRoom"] = static () => new Casting().Paint(White, Forms.Lathe(new(0, 0.15f, 0), Vector3.UnitY, [new(0, 0), new(0, 0.465f), new(0.76f, 0.465f), new(0.88f, 0.41f), new(0.88f, 0)], 28)),

        ["BallStand"] = static () => new Casting()
            .Metal(Steel, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 1.1f), new(0.18f, 1.1f), new(0.3f, 0.7f), new(1.15f, 0.5f), new(1.35f, 0.95f), new(1.5f, 0.95f), new(1.5f, 0)], 28))
            .Light("#FFB45A", Hoop(0.97f, 1.42f, 0.035f), Hoop(1.1f, 0.1f, 0.03f)),

        ["Airship"] = Airship,
        ["FortuneTent"] = FortuneTent,
        ["SignMast"] = static () => new Casting().Metal("#5C6470", Forms.Tube([new(0, 0, 0), new(0, 6.6f, 0)], 0.16f, 10))
            .Metal(Steel, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 0.5f), new(0.25f, 0.45f), new(0.3f, 0.2f)], 14)),
        ["Doughnut"] = Doughnut,
    };

    // The front of a club, with its name: a frame, neon, and the glow of the room behind. The leaves of the door slide behind its sides.
    private static Casting ClubDoor()
    {
        // The three glowing layers stand at z 0.03, 0.05 and 0.07, so that the smaller, brighter
        // ones lie in front of the larger ones. The side panels begin at z 0.35, just in front of
        // the leaves from ClubLeaf, whose boards end at 0.335. They leave an opening from x -1.14
        // to 1.14, which two leaves of 1.15 cover.
        var door = new Casting()
            .Light("#3A0A2C", Forms.Box(new(0, 1.5f, 0.03f), new(4.4f, 3, 0.04f), 0))
            .Light("#A01A6A", Forms.Pebble(new(0, 0.9f, 0.05f), new(2.4f, 3.1f, 0.04f), 2, 0, 24, 8))
            .Light("#FF6FB0", Forms.Pebble(new(0, 0.7f, 0.07f), new(1.5f, 1.7f, 0.04f), 2, 0, 24, 8))
            .Paint("#1D1826", Forms.Box(new(0, 3.1f, 0.24f), new(4.7f, 0.62f, 0.46f), 0.04f), Forms.Box(new(0, 0.06f, 0.4f), new(2.5f, 0.12f, 0.8f), 0.02f))
            .Paint("#241E30", Forms.Box(new(1.72f, 1.4f, 0.4f), new(1.16f, 2.8f, 0.1f), 0.03f).Both())
            .Paint("#1D1826", Forms.Box(new(2.3f, 1.4f, 0.2f), new(0.1f, 2.8f, 0.4f), 0.02f).Both())
            .Paint("#8E1230", Forms.Box(new(0, 0.02f, 1.5f), new(1.9f, 0.04f, 1.9f), 0.01f))
            .Light(Pink, Forms.Tube([new(-1.2f, 0.1f, 0.5f), new(-1.2f, 2.86f, 0.5f), new(1.2f, 2.86f, 0.5f), new(1.2f, 0.1f, 0.5f)], 0.035f, 6))
            .Light(Cyan, Forms.Tube([new(-2.3f, 0.1f, 0.48f), new(-2.3f, 3.34f, 0.5f), new(2.3f, 3.34f, 0.5f), new(2.3f, 0.1f, 0.48f)], 0.03f, 6))
            .Paint("#1D1826", Forms.Box(new(0, 3.86f, 0.12f), new(5.6f, 1.02f, 0.22f), 0.03f));
        // Bars of a sound display beside the note over the door.
        ReadOnlySpan<float> loud = [0.34f, 0.62f, 0.48f, 0.74f, 0.4f, 0.56f, 0.26f];
        // Half the height is added to the foot at 3.46, so the bars grow upwards from one line.
        // They begin at x 0.72 and end at 2.28, inside the sign board, which reaches to 2.8.
        // Both() supplies the bars on the other side.
        for (var i = 0; i < loud.Length; i++)
            door.Light(i % 2 == 0 ? Pink : Cyan, Forms.Box(new(0.72f + i * 0.26f, 3.46f + loud[i] / 2, 0.26f), new(0.13f, loud[i], 0.05f), 0).Both());
        // Ropes keep the queue in order.
        foreach (var z in (ReadOnlySpan<float>)[0.8f, 2.3f])
            door.Metal(Gold, Forms.Lathe(new(1.25f, 0, z), Vector3.UnitY, [new(0, 0.16f), new(0.05f, 0.14f), new(0.07f, 0.03f), new(0.92f, 0.03f), new(0.98f, 0.06f), new(1.02f, 0)], 10).Both());
        // The rope starts and ends at the z of the two posts, 0.8 and 2.3, and sags from 0.9 to
        // 0.64 half way at 1.55. If the posts move, these points must move with them.
        return door.Paint("#B3163A", Forms.Tube([new(1.25f, 0.9f, 0.8f), new(1.25f, 0.7f, 1.2f), new(1.25f, 0.64f, 1.55f), new(1.25f, 0.7f, 1.9f), new(1.25f, 0.9f, 2.3f)], 0.035f, 6).Both());
    }

    /// <summary>
    /// The side must be -1 or 1, as it mirrors the x positions. The middle of the board is half its
    /// width, 0.575, from the origin, so the inner edge lies at x 0 and two closed leaves meet
    /// there. The handle sits 0.13 from that edge.
    /// </summary>
    private static Casting ClubLeaf(int side) => new Casting()
        .Paint("#35263F", Forms.Box(new(side * 0.575f, 1.45f, 0.31f), new(1.15f, 2.7f, 0.05f), 0.01f))
        .Light("#C23A86", Forms.Pebble(new(side * 0.575f, 1.85f, 0.335f), new(0.56f, 0.56f, 0.02f), 2, 0, 20, 4))
        .Metal(Gold, Forms.Tube([new(side * 0.13f, 1, 0.37f), new(side * 0.13f, 1.6f, 0.37f)], 0.025f, 6));

    private static Casting ClownBox()
    {
        // Half of the outer edge; the box stands on y 0 and reaches up to 2.2. ClownLid repeats
        // the 1.1 as its z offset, so that with its origin on the back edge of the box, at z -1.1,
        // it lies centred over the opening. Change both together.
        const float Half = 1.1f;
        var box = new Casting().Paint(Ink, Forms.Box(new(0, 0.1f, 0), new(2.1f, 0.1f, 2.1f), 0));
        for (var side = 0; side < 4; side++)
        {
            // The angles are in degrees. A side is built as if it were the front and then turned,
            // and the same turn is given to the boxes, so that their faces follow their positions.
            var turn = Maths.FromAngles(0, side * 90, 0);
            var (right, outwards) = (Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitZ, turn));
            // The panel is moved inwards by half its thickness of 0.1, which puts its outer face
            // exactly at Half. Candy is indexed by side and so needs at least four colours.
            box.Paint(Candy[side], Forms.Box(outwards * (Half - 0.05f) + new Vector3(0, Half, 0), new(2 * Half, 2 * Half, 0.1f), 0.02f, 1, turn));
            foreach (var height in (ReadOnlySpan<float>)[0.1f, 2.1f])
                box.Paint(White, Forms.Box(outwards * (Half + 0.02f) + new Vector3(0, height, 0), new(2.3f, 0.2f, 0.08f), 0.02f, 1, turn));
            // The sum of the two directions points to one corner, so four sides give four posts
            // with none built twice. The star needs the turned right direction to lie flat on its
            // own panel.
            box.Paint(White, Forms.Box((outwards + right) * (Half + 0.02f) + new Vector3(0, Half, 0), new(0.2f, 2.2f, 0.2f), 0.03f, 1, turn))
                .Light("#FFE08A", Star(outwards * (Half + 0.02f) + new Vector3(0, Half, 0), right, 0.62f));
        }
        return box;
    }

    private static Casting ClownHead()
    {
        // The axis of the hat leans to one side and is normalized, so that distances along it are
        // true lengths. The hat is 0.9 long from (0.1, 1.5), and the gold ball sits about 0.94
        // along the same axis, where its radius of 0.14 hides the tip. A change to the lean must
        // move the ball too.
        var head = new Casting()
            .Paint(White, Forms.Pebble(new(0, 0.85f, 0), new(1.5f, 1.6f, 1.4f), 2.1f, 0, 28, 18))
            .Paint(Red, Ball(new(0, 0.82f, 0.74f), 0.2f), Forms.Tube([new(-0.42f, 0.56f, 0.56f), new(-0.2f, 0.38f, 0.68f), new(0, 0.33f, 0.71f), new(0.2f, 0.38f, 0.68f), new(0.42f, 0.56f, 0.56f)], 0.07f, 8))
            .Paint("#7B4DE0", Forms.Lathe(new(0.1f, 1.5f, 0), Vector3.Normalize(new(0.2f, 1, 0)), [new(0, 0.48f), new(0.9f, 0.02f)], 22))
            .Paint(Gold, Ball(new(0.29f, 2.42f, 0), 0.14f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The blue patch reaches z 0.64 and the pupil 0.69, so the pupil stays visible. It is
            // also set slightly closer to the nose, at 0.27 against 0.3.
            head.Paint("#35B4FF", Forms.Pebble(new(side * 0.3f, 1.12f, 0.57f), new(0.34f, 0.52f, 0.14f), 2, 0, 14, 8))
                .Paint(Ink, Forms.Pebble(new(side * 0.27f, 1.08f, 0.65f), new(0.15f, 0.22f, 0.08f), 2, 0, 12, 6));
            // The hair balls sit at x 0.78, close to the side of the head at 0.75, so they are
            // partly sunk into it and leave no gap.
            foreach (var (y, z, size) in (ReadOnlySpan<(float, float, float)>)[(1.15f, 0, 0.34f), (0.86f, -0.12f, 0.3f), (1.38f, -0.12f, 0.26f)])
                head.Paint("#FF7A1A", Ball(new(side * 0.78f, y, z), size));
        }
        // A ruff of two colours.
        for (var i = 0; i < 14; i++) head.Paint(i % 2 == 0 ? "#35C989" : Gold, Forms.Pebble(Around(i / 14f, 0.5f, 0.08f), new(0.36f, 0.14f, 0.36f), 2, 0, 10, 6));
        return head;
    }

    private static Casting PoolRim()
    {
        // The number of fields must be a multiple of the number of colours, or two wrong
        // neighbours would meet where the ring closes. With 12 fields and 4 colours, field 11 is
        // white and field 0 is blue.
        const int Fields = 12;
        string[] colors = ["#2E9BFF", White, "#F9BE3C", White];
        // The floor of the pool runs out to 3.9, the middle line of the tubes. PoolWater has a
        // radius of 3.8, and the lower tube reaches inwards to 3.63, so the edge of the water is
        // hidden inside the tube.
        var rim = new Casting().Paint("#1F7FB0", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0.03f, 3.9f), new(0.032f, 0)], 36));
        for (var field = 0; field < Fields; field++)
            foreach (var (height, wire) in (ReadOnlySpan<(float, float)>)[(0.24f, 0.27f), (0.66f, 0.24f)])
            {
                // Five points span one field with both ends included, so the last point of a field
                // is the first of the next. Field 0 ends at a share of 1/12, where field 1 begins.
                // The division by 4f has to stay in floating point, or the points between would
                // fall together.
                Vector3[] arc = [.. Enumerable.Range(0, 5).Select(i => Around((field + i / 4f) / Fields, 3.9f, height))];
                // The upper ring is shifted by one colour, so that field 0 is blue below and white
                // above. The rings overlap: the lower one reaches up to 0.51 and the upper one
                // down to 0.42.
                rim.Paint(colors[(field + (height > 0.5f ? 1 : 0)) % colors.Length], Forms.Tube(arc, wire, 10));
            }
        return rim;
    }

    private static Casting LuckyBody()
    {
        // The head and the raised paw are not part of this casting but come from LuckyHead and
        // LuckyPaw, so they can be moved against the body. Only the feet are doubled with Both();
        // the orange patch and the paw at the coin belong to the side with negative x. The base
        // goes down to y -0.9, below the origin.
        var cat = new Casting()
            .Paint("#B3122E", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(-0.9f, 1.75f), new(0.3f, 1.75f), new(0.34f, 1.6f), new(0.34f, 0)], 32))
            .Light(Gold, Hoop(1.76f, 0.15f, 0.035f))
            .Paint(White, Forms.Pebble(new(0, 1.55f, 0), new(2.5f, 2.9f, 2.1f), 2.2f, 0, 32, 18), Forms.Pebble(new(0.72f, 0.55f, 0.85f), new(0.85f, 0.5f, 1), 2.3f, 0, 16, 10).Both())
            .Paint("#F2A65A", Forms.Pebble(new(-0.62f, 1.9f, -0.42f), new(1.3f, 1.3f, 1.3f), 2, 0, 18, 12))
            .Paint(Red, Hoop(0.86f, 2.72f, 0.13f))
            .Metal(Gold, Ball(new(0, 2.55f, 0.98f), 0.2f))
            // The paw that holds the money.
            .Paint(White, Forms.Tube([new(-1.05f, 2.3f, 0.2f), new(-0.95f, 1.75f, 0.8f), new(-0.45f, 1.6f, 1.1f)], 0.3f, 12), Ball(new(-0.4f, 1.62f, 1.12f), 0.33f))
            .Metal(Gold, Forms.Pebble(new(0.08f, 1.55f, 1.14f), new(0.95f, 1.5f, 0.16f), 2.2f, 0, 24, 8));
        // The front of the coin lies at z 1.22 and the bars reach 1.24, so they stand out by 0.02.
        // Moving or thickening the coin would bury them.
        foreach (var height in (ReadOnlySpan<float>)[1.25f, 1.55f, 1.85f]) cat.Paint("#8A5A10", Forms.Box(new(0.08f, height, 1.225f), new(0.42f, 0.07f, 0.03f), 0.01f));
        return cat;
    }

    private static Casting LuckyHead()
    {
        var head = new Casting()
            .Paint(White, Forms.Pebble(new(0, 0.45f, 0), new(2.5f, 2, 1.95f), 2.2f, 0, 32, 18))
            .Paint("#FF9FB8", Forms.Pebble(new(0, 0.32f, 0.98f), new(0.2f, 0.14f, 0.1f), 2, 0, 10, 6))
            .Paint(Ink, Forms.Tube([new(-0.26f, 0.2f, 0.93f), new(-0.13f, 0.1f, 0.97f), new(0, 0.22f, 0.98f), new(0.13f, 0.1f, 0.97f), new(0.26f, 0.2f, 0.93f)], 0.025f, 6));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The ears differ on purpose of the pattern: orange for negative x, like the patch on
            // the body, and dark for the other.
            var fur = side < 0 ? "#F2A65A" : "#4A4340";
            head.Paint(fur, Forms.Lathe(new(side * 0.78f, 1.05f, 0), Vector3.Normalize(new(side * 0.3f, 1, 0)), [new(0, 0.46f), new(0.62f, 0.1f), new(0.68f, 0)], 16))
                .Paint("#FF9FB8", Forms.Lathe(new(side * 0.78f, 1.08f, 0.2f), Vector3.Normalize(new(side * 0.3f, 1, -0.1f)), [new(0, 0.27f), new(0.42f, 0.03f)], 12))
                .Light("#FFC93A", Forms.Pebble(new(side * 0.52f, 0.62f, 0.83f), new(0.42f, 0.5f, 0.14f), 2, 0, 18, 8))
                .Paint(Ink, Forms.Pebble(new(side * 0.5f, 0.62f, 0.89f), new(0.15f, 0.42f, 0.1f), 2, 0, 12, 8))
                .Light("#FFFFFF", Ball(new(side * 0.5f + 0.05f, 0.74f, 0.93f), 0.045f));
            // The whiskers start 0.09 apart and end 0.2 apart, so they fan out. The upper one
            // rises from 0.35 to 0.46, the middle one stays at 0.26, and the lower one falls from
            // 0.17 to 0.06.
            for (var i = -1; i <= 1; i++)
                head.Paint(Ink, Forms.Tube([new(side * 0.62f, 0.26f + i * 0.09f, 0.86f), new(side * 1.25f, 0.26f + i * 0.2f, 0.72f)], 0.014f, 4));
        }
        return head;
    }

    // A cat with light fur, which takes the colour that its owner chooses.
    private static Casting PartyCat()
    {
        // The grey and white parts are separate paints, and the white belly and muzzle are set
        // further forward than the fur so that they show through it at the front only.
        var cat = new Casting()
            .Paint("#E4E4E4", Forms.Pebble(new(0, 0.42f, 0), new(0.5f, 0.8f, 0.44f), 2.1f, 0.2f, 18, 12), Forms.Pebble(new(0, 0.98f, 0.03f), new(0.66f, 0.54f, 0.52f), 2.2f, 0, 20, 12),
                Forms.Tube([new(0, 0.2f, -0.18f), new(0.16f, 0.3f, -0.44f), new(0.2f, 0.62f, -0.5f), new(0.08f, 0.84f, -0.46f)], 0.055f, 8))
            .Paint("#FFFFFF", Forms.Pebble(new(0, 0.42f, 0.08f), new(0.36f, 0.62f, 0.34f), 2.1f, 0.2f, 14, 10), Forms.Pebble(new(0, 0.88f, 0.24f), new(0.28f, 0.2f, 0.16f), 2, 0, 12, 8))
            .Paint("#FF9FB8", Ball(new(0, 0.93f, 0.325f), 0.03f));
        // Paws, ears and eyes are mirrored by the sign of side. The arms rise from 0.66 to 1.06,
        // so the cat holds them up. The pupil ends at z 0.30 and the glowing eye at 0.285, which
        // keeps the pupil in front.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            cat.Paint("#E4E4E4", Forms.Lathe(new(side * 0.2f, 1.14f, 0), Vector3.Normalize(new(side * 0.35f, 1, 0)), [new(0, 0.13f), new(0.22f, 0)], 10),
                    Forms.Tube([new(side * 0.2f, 0.66f, 0.04f), new(side * 0.4f, 0.82f, 0.08f), new(side * 0.44f, 1.06f, 0.1f)], 0.07f, 8),
                    Forms.Pebble(new(side * 0.13f, 0.06f, 0.06f), new(0.2f, 0.14f, 0.3f), 2.2f, 0, 12, 8))
                .Light("#D8FF5A", Forms.Pebble(new(side * 0.14f, 1.02f, 0.255f), new(0.12f, 0.15f, 0.06f), 2, 0, 12, 6))
                .Paint(Ink, Forms.Pebble(new(side * 0.14f, 1.02f, 0.28f), new(0.035f, 0.12f, 0.04f), 2, 0, 8, 6));
        return cat;
    }

    private static Casting CatDesk()
    {
        // The front of the desk is at z 0.25, and the light strips are centred at 0.26 with a
        // depth of 0.02, so they rest on the surface without sinking in.
        var desk = new Casting().Paint("#20242E", Forms.Box(new(0, 0.32f, 0), new(1.7f, 0.64f, 0.5f), 0.04f, 2))
            .Light(Pink, Forms.Box(new(0, 0.52f, 0.26f), new(1.5f, 0.04f, 0.02f), 0)).Light(Cyan, Forms.Box(new(0, 0.16f, 0.26f), new(1.5f, 0.04f, 0.02f), 0));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The turntables stand at 0.64, the height of the desk top. The speakers are centred
            // at x 1.7 and begin at 1.3, which leaves a gap of 0.45 beside the desk.
            desk.Paint(Ink, Forms.Lathe(new(side * 0.45f, 0.64f, 0), Vector3.UnitY, [new(0, 0.2f), new(0.03f, 0.2f), new(0.03f, 0)], 20))
                .Paint("#20242E", Forms.Box(new(side * 1.7f, 0.8f, 0), new(0.8f, 1.6f, 0.7f), 0.05f, 2));
            // The size is a diameter. The metal disc is centred on the front of the speaker at z
            // 0.35, so half of it is sunk, and the dark middle, 0.6 as wide, lies 0.03 further out
            // to stay in view.
            foreach (var (height, size) in (ReadOnlySpan<(float, float)>)[(0.45f, 0.62f), (1.15f, 0.42f)])
                desk.Metal(Steel, Forms.Pebble(new(side * 1.7f, height, 0.35f), new(size, size, 0.06f), 2, 0, 20, 6))
                    .Paint(Ink, Forms.Pebble(new(side * 1.7f, height, 0.38f), new(size * 0.6f, size * 0.6f, 0.06f), 2, 0, 16, 6));
        }
        return desk;
    }

    private static Casting DanceFloor()
    {
        const int Fields = 6;
        string[] colors = ["#7A1E6A", "#1E5A8A", "#8A5A14", "#1E7A5A", "#4A2A9A"];
        var floor = new Casting().Paint(Ink, Forms.Box(new(0, 0.03f, 0), new(6.7f, 0.12f, 6.7f), 0.02f));
        // Steps of 3 along x and 2 along z, taken modulo five colours, give neighbours along
        // either axis different colours, while a step along both (3 + 2 = 5) repeats the colour
        // and makes diagonal stripes. The 2.5 is (Fields - 1) / 2 and centres the grid: the outer
        // fields lie at -2.7 and 2.7. A field 1 wide in steps of 1.08 leaves a dark gap of 0.08.
        for (var x = 0; x < Fields; x++)
            for (var z = 0; z < Fields; z++)
                floor.Light(colors[(x * 3 + z * 2) % colors.Length], Forms.Box(new((x - 2.5f) * 1.08f, 0.09f, (z - 2.5f) * 1.08f), new(1, 0.05f, 1), 0));
        return floor;
    }

    private static Casting DiscoBall()
    {
        // Rows divides the half circle from pole to pole into steps of 20 degrees. The loop runs
        // from 1 to 8, so the poles themselves get no mirrors.
        const int Rows = 9;
        var ball = new Casting().Metal("#6B7480", Ball(Vector3.Zero, 0.56f)).Metal(Steel, Forms.Tube([new(0, 0.55f, 0), new(0, 1.6f, 0)], 0.02f, 5));
        for (var row = 1; row < Rows; row++)
        {
            // The sine gives the width of the row and the cosine its height, so row 1 is near the
            // top and row 8 near the bottom.
            var (wide, high) = MathF.SinCos(row * MathF.PI / Rows);
            // Narrow rows get fewer mirrors, so that the spacing stays similar. Row 1 has a sine
            // of 0.34 and gets 6 + 2 = 8, and row 4 has 0.98 and gets 17 + 2 = 19.
            var count = (int)(18 * wide) + 2;
            for (var i = 0; i < count; i++)
            {
                var turn = i * 360f / count;
                var place = Around(i / (float)count, 0.57f * wide, 0.57f * high);
                // The tilt runs from -70 degrees in row 1 to 70 in row 8, so that a mirror faces
                // away from the middle of the ball. The mirrors are centred at a radius of 0.57,
                // just outside the core of 0.56.
                var piece = Forms.Box(place, new(0.17f, 0.16f, 0.02f), 0, 1, Maths.FromAngles(row * 180f / Rows - 90, turn, 0));
                // A fixed pattern picks the glowing mirrors, so the ball looks the same whenever
                // it is built. In row 1, mirror 0 gives 5 and stays metal, while mirror 1 gives 8
                // % 7 = 1 and glows in the third colour.
                if ((row * 5 + i * 3) % 7 < 2) ball.Light(((row + i) % 3) switch { 0 => "#FFFFFF", 1 => "#9AE8FF", _ => "#FFB0E0" }, piece);
                else ball.Metal("#C9D6E4", piece);
            }
        }
        return ball;
    }

    private static Casting Airship()
    {
        // Half is half the length and Radius half the width. Round is handed to the pebble and
        // used again in Hull, so that belts and letters follow the same curve; Skin is how far the
        // belts stand off it.
        const float Half = 18, Radius = 4.75f, Round = 2.1f, Skin = 0.06f;
        // "ORVO", row by row.
        string[] name = ["0110 1110 1001 0110", "1001 1001 1001 1001", "1001 1110 1001 1001", "1001 1010 1010 1001", "0110 1001 0100 0110"];
        // A belt is 2.2 long, so the starts at -11.6 and 9.4 place the two of them evenly, from
        // 9.4 to 11.6 on either side of the middle.
        var ship = new Casting()
            .Paint(White, Forms.Pebble(Vector3.Zero, new(2 * Radius, 2 * Radius, 2 * Half), Round, 0, 30, 18))
            .Paint("#FF7A1A", Belt(-11.6f), Belt(9.4f))
            .Paint("#2B313B", Forms.Pebble(new(0, -5.1f, 1), new(2.2f, 1.7f, 6.5f), 2.6f, 0, 16, 10))
            .Light("#FFE2A8", Forms.Box(new(0, -5, 1), new(2.24f, 0.5f, 4.2f), 0));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // In the outlines the first number leads away from the axis and the second towards the
            // tail, starting at z -11, so the fins end at z -18, level with the hull. The inner
            // corners, at 2.4 and 1 from the axis, lie inside the hull, which leaves no gap at the
            // root. One pass adds a level fin and an upright one, which makes four.
            ship.Paint("#FF7A1A", Forms.Plate(new(0, 0, -11), new(side, 0, 0), -Vector3.UnitZ, [new(2.4f, 0), new(6.2f, 4), new(6.2f, 7), new(1, 6)], 0.3f),
                Forms.Plate(new(0, 0, -11), new(0, side, 0), -Vector3.UnitZ, [new(2.4f, 0), new(6.2f, 4), new(6.2f, 7), new(1, 6)], 0.3f));
            // A row has 19 characters, four letters of four with three spaces, so column 9 is the
            // middle, as row 2 is of the five rows. Another name would need new values for both.
            for (var row = 0; row < name.Length; row++)
                for (var column = 0; column < name[row].Length; column++)
                    if (name[row][column] == '1')
                    {
                        // The letters read from left to right on both sides and are bent round the hull.
                        var (up, along) = ((2 - row) * 0.88f, (column - 9) * 0.88f * side);
                        // The cross-section at this distance is a circle of radius Hull(along), so
                        // x follows from Pythagoras. In the top row, up is 1.76, and at the middle
                        // x is the root of 4.75² - 1.76², about 4.41. The height must stay below
                        // the hull radius, or the root would be NaN.
                        var at = new Vector3(side * MathF.Sqrt(MathF.Pow(Hull(along), 2) - up * up), up, along);
                        // Dividing by the squared half sizes gives the direction in which the
                        // surface of an ellipsoid faces. The hull is close to one, because Round
                        // is close to 2.
                        var turn = Maths.LookRotation(at / new Vector3(Radius * Radius, Radius * Radius, Half * Half));
                        // The boxes are 0.24 deep and centred on the surface, so about half of
                        // that stands out. At a spacing of 0.88 their size of 0.86 leaves fine
                        // lines between them.
                        ship.Light("#FF7A1A", Forms.Box(at, new(0.86f, 0.86f, 4 * Skin), 0, 1, turn));
                    }
        }
        return ship;

        // Solves (along / Half)^Round + (r / Radius)^Round = 1 for r, which gives 4.75 in the
        // middle and 0 at the ends. The distance must not exceed Half, because the power of a
        // negative number would be NaN.
        static float Hull(float along) => Radius * MathF.Pow(1 - MathF.Pow(MathF.Abs(along) / Half, Round), 1 / Round);

        // Six rings at steps of 0.44 follow the bend of the hull. Without the added Skin the belt
        // would lie in the same surface as the paint below it.
        static Patch Belt(float from) => Forms.Lathe(Vector3.Zero, Vector3.UnitZ,
            [.. Enumerable.Range(0, 6).Select(i => new Vector2(from + i * 0.44f, Hull(from + i * 0.44f) + Skin))], 30, smooth: true);
    }

    // The tent of a fortune teller: stripes, a table, and somebody with a beard.
    private static Casting FortuneTent()
    {
        const int Fields = 12;
        var tent = new Casting();
        for (var i = 0; i < Fields; i++)
        {
            // Neighbouring fields share a corner. Share 0 points to the front, so fields 0 and 11
            // meet there, which is why those two lose their walls below.
            var (from, to) = (Around(i / (float)Fields, 2.1f, 0), Around((i + 1) / (float)Fields, 2.1f, 0));
            var color = i % 2 == 0 ? "#5A35B8" : Gold;
            // The right direction keeps the length of the field, about 1.09, so the outlines below
            // can run from 0 to 1 across it whatever the number of fields.
            var (right, outwards) = (to - from, Vector3.Normalize((from + to) / 2));
            // Two fields at the front are left open.
            if (i is not (0 or Fields - 1)) tent.Paint(color, Forms.Plate(from, right, Vector3.UnitY, [new(0, 0), new(1, 0), new(1, 2.3f), new(0, 2.3f)], 0.05f));
            // The roof is also built over the open front. Its foot is 12 percent wider than the
            // walls and starts at 2.2, below their top at 2.3, so it covers the joint. The slope
            // leans 2.3 inwards for 2.6 upwards, and after 3.4 along it the tips meet near the
            // axis at about 4.75, where the gold ball hides them.
            tent.Paint(color, Forms.Plate(from * 1.12f + 2.2f * Vector3.UnitY, right * 1.12f, Vector3.Normalize(2.6f * Vector3.UnitY - outwards * 2.3f), [new(0, 0), new(1, 0), new(0.5f, 3.4f)], 0.05f));
        }
        // The figure sits at z -0.3, behind the table at 0.9. The beard is turned about a downward
        // axis, so it narrows towards the bottom.
        return tent.Metal(Gold, Ball(new(0, 4.9f, 0), 0.16f))
            .Paint("#2A1A5A", Forms.Lathe(new(0, 0, 0.9f), Vector3.UnitY, [new(0, 0.75f), new(0.8f, 0.6f), new(0.8f, 0)], 20),
                Forms.Lathe(new(0, 0, -0.3f), Vector3.UnitY, [new(0, 0.62f), new(1.2f, 0.34f), new(1.42f, 0.1f)], 18), Forms.Lathe(new(0, 1.72f, -0.3f), Vector3.UnitY, [new(0, 0.46f), new(0.05f, 0.24f), new(0.8f, 0.02f)], 18))
            .Paint("#E8B48C", Ball(new(0, 1.58f, -0.26f), 0.2f)).Paint(White, Forms.Lathe(new(0, 1.52f, -0.14f), -Vector3.UnitY, [new(0, 0.17f), new(0.55f, 0.02f)], 12))
            .Metal(Gold, Forms.Lathe(new(0, 0.8f, 0.9f), Vector3.UnitY, [new(0, 0.2f), new(0.08f, 0.12f), new(0.1f, 0)], 14)).Light("#B8E8FF", Ball(new(0, 1.08f, 0.9f), 0.22f));
    }

    private static Casting Doughnut()
    {
        // Hoop makes a flat ring and Stand sets it upright, so the ring is seen from the front
        // with its pole below.
        var ring = new Casting().Paint("#D9964E", Stand(Hoop(1.15f, 0, 0.62f, 14))).Metal(Steel, Forms.Tube([new(0, -2.2f, 0), new(0, -1.6f, 0)], 0.16f, 8));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The offset of 0.12 pushes the glaze out to 0.69, past the dough at 0.62, while at
            // the outer edge the dough still shows, at 1.77 against 1.72. Both signs are covered,
            // so it does not matter that Stand turns the offset round.
            ring.Light("#FF6FAE", Stand(Hoop(1.15f, side * 0.12f, 0.57f, 14)));
            for (var i = 0; i < 30; i++)
            {
                // Each sprinkle goes about 137.5 degrees further than the last, which keeps them
                // from lining up, and the sine moves it between 0.87 and 1.43 from the middle.
                var place = Around(i * 0.381966f, 1.15f + 0.28f * MathF.Sin(i * 2.3f), 0);
                // Around works in the flat plane, so its Z is used here as the height. The depth
                // falls from 0.67 on the crest of the glaze to 0.57 at the greatest distance from
                // it, to follow the round surface.
                ring.Light(i % 3 == 0 ? "#FFFFFF" : i % 3 == 1 ? "#FFE04A" : "#5AE0FF", Forms.Box(new(place.X, place.Z, side * (0.67f - 0.1f * MathF.Abs(MathF.Sin(i * 2.3f)))), new(0.22f, 0.07f, 0.06f), 0, 1, Maths.FromAngles(0, 0, i * 47)));
            }
        }
        return ring;
    }

    /// <summary>An upright star with five points.</summary>
    private static Patch Star(Vector3 middle, Vector3 right, float radius)
    {
        // Five four-cornered pieces run from the middle to a notch, a tip and the next notch.
        // Piece 0 uses corners -1, 0 and 1, and piece 1 starts at corner 1, so they share an edge.
        return Forms.Join(Enumerable.Range(0, 5).Select(i =>
            Forms.Plate(middle, right, Vector3.UnitY, [Vector2.Zero, At(i * 2 - 1, 0.42f), At(i * 2, 1), At(i * 2 + 1, 0.42f)], 0.05f)));

        Vector2 At(int corner, float share)
        {
            // A corner is a tenth of a turn and corner 0 points straight up. A negative corner is
            // allowed and lies to the other side.
            var (sin, cos) = MathF.SinCos(corner * MathF.PI / 5);
            return new Vector2(sin, cos) * (radius * share);
        }
    }

    /// <summary>
    /// The share is a part of a full turn: 0 points along z, to the front, and 0.25 along x. Values
    /// above 1 simply go round again, which the sprinkles of the doughnut rely on.
    /// </summary>
    private static Vector3 Around(float share, float radius, float height)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return new Vector3(sin * radius, height, cos * radius);
    }

    /// <summary>
    /// Pebble takes full sizes, so the radius is doubled.
    /// </summary>
    private static Patch Ball(Vector3 middle, float radius) => Forms.Pebble(middle, new Vector3(2 * radius), 2, 0, 14, 8);

    /// <summary>A ring of round wire that lies flat.</summary>
    private static Patch Hoop(float radius, float height, float wire, int sides = 8) =>
        Forms.Tube([.. Enumerable.Range(0, 36).Select(i => Around(i / 36f, radius, height))], wire, sides, closed: true);

    /// <summary>Turns a piece that lies flat upright.</summary>
    private static Patch Stand(Patch patch)
    {
        // This changes the patch that is passed in, so hand over a new one that nothing else uses.
        // Places and normals get the same turn, or the light would fall as if the piece still lay
        // flat.
        for (var i = 0; i < patch.Places.Count; i++) (patch.Places[i], patch.Normals[i]) = (Up(patch.Places[i]), Up(patch.Normals[i]));
        return patch.Wound();

        // A quarter turn about x: what pointed along z now points up, and a height y becomes a
        // depth of -y. It is a pure rotation, so normals keep their length.
        static Vector3 Up(Vector3 at) => new(at.X, at.Z, -at.Y);
    }
}
