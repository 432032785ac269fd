/*
 * Builds the props of the mini games from simple solids, each by a function that All lists under a
 * name and that makes a new Casting when it is called. Most shapes are put together from Forms,
 * but the balls are made corner by corner: PlayBall through Slice, Football through its local
 * functions Field and Fan. Both balls take their fineness as a parameter, so the same code makes a
 * detailed one and a simple one for the distance. Castles adds a red and a blue castle for each
 * level to the same list.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>The things that mini games are played with. Some of them, such as speed cameras, also stand on the maps.</summary>
internal static class GameShapes
{
    private const string White = "#F4F1EA", Ink = "#1B1E25";

    /// <summary>
    /// The castles are copied in first and the entries below are then set by name, so one with a
    /// castle's name would silently replace it. Only functions are stored here; no shape is built
    /// yet.
    /// </summary>
    public static readonly Dictionary<string, Func<Casting>> All = new(Castles())
    {
        ["SandHeap"] = static () => new Casting()
            .Paint("#E9C67F", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 4.6f), new(0.7f, 3.9f), new(1.8f, 2.2f), new(2.5f, 0.7f), new(2.7f, 0)], 28, smooth: true))
            .Paint("#D9AE62", Forms.Lathe(new Vector3(2.6f, 0, 1.8f), Vector3.UnitY, [new(0, 2.2f), new(0.7f, 1.4f), new(1.1f, 0)], 20, smooth: true)),
        ["Pail"] = Pail,
        ["Grill"] = Grill,
        ["HoleGate"] = HoleGate,
        ["SpeedCamera"] = static () => new Casting().Metal("#6B7480", Forms.Tube([new(0, 0, 0), new(0, 3.2f, 0)], 0.12f, 8))
            .Paint("#F3B51B", Forms.Box(new Vector3(0, 3.4f, 0), new Vector3(0.8f, 0.9f, 0.7f), 0.08f)).Light("#FFFFFF", Disc(0.2f, 3.5f, 0.37f), Disc(0.2f, 3.5f, -0.37f)),
        ["PlayBall0"] = static () => PlayBall("#FF7A1A", White, columns: 3, rows: 8),
        ["PlayBall1"] = static () => PlayBall("#2F8FE8", White, columns: 3, rows: 8),
        ["PlayBall2"] = static () => PlayBall("#E0263A", "#F9BE3C", columns: 3, rows: 8),
        ["PlayBallFar"] = static () => PlayBall("#E96A3C", White, columns: 1, rows: 4),
        ["Football"] = static () => Football(1.6f, steps: 4),
        ["FootballFar"] = static () => Football(1.6f, steps: 1),
        ["Zombie"] = Zombie,
        ["GoalRed"] = static () => Goal("#E0382E"),
        ["GoalBlue"] = static () => Goal("#2E6BE0"),
    };

    /// <summary>A ball of six slices in two colours, with a cap at each end.</summary>
    /// <param name="columns">Across a slice.</param>
    /// <param name="rows">From end to end.</param>
    private static Casting PlayBall(string color, string other, int columns, int rows)
    {
        const float Radius = 0.95f;
        var ball = new Casting();
        for (var i = 0; i < 6; i++)
        {
            // Slices are given as shares of a full turn: slice 2 goes from 1/3 to 1/2.
            var slice = Slice(i / 6f, (i + 1) / 6f, Radius, columns, rows);
            // The simple ball for the distance shines, so that it is seen at night and at speed.
            if (rows > 4) ball.Paint(i % 2 == 0 ? color : other, slice);
            else ball.Light(i % 2 == 0 ? color : other, slice);
        }
        // Caps cover the poles, where all slices meet in a point. Their axis points away from the
        // middle, so the one profile serves both ends, and the simple ball gets 6 sides instead of
        // 12.
        foreach (var end in (ReadOnlySpan<int>)[-1, 1])
            ball.Paint(White, Forms.Lathe(new Vector3(0, end * Radius * 0.975f, 0), end * Vector3.UnitY, [new(0, 0.24f), new(0.03f, 0.12f), new(0.03f, 0)], 3 * columns + 3));
        return ball;
    }

    private static IEnumerable<KeyValuePair<string, Func<Casting>>> Castles()
    {
        for (var level = 0; level <= 10; level++)
        {
            // The functions run after the loop has ended. Without a copy of its own, each would
            // see the loop's last value, 11, and all castles would look alike.
            var height = level;
            yield return new($"CastleRed{level}", () => Castle(height, "#E0382E"));
            yield return new($"CastleBlue{level}", () => Castle(height, "#2E6BE0"));
        }
    }

    /// <summary>
    /// A castle that grows by level, so that its level is seen from afar: first walls, then towers, a keep, its flag, and in the end the roofs.
    /// </summary>
    private static Casting Castle(int level, string color)
    {
        const string Sand = "#EDCB88", Shade = "#D6AC62", Wet = "#B98D4B";
        const float Half = 3.4f;
        // The mound is all there is at level 0. Its top is the ground for the rest, which
        // therefore starts at a height of 0.3.
        var castle = new Casting().Paint(Wet, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 6.2f), new(0.3f, 5.7f), new(0.32f, 0)], 32));
        if (level == 0) return castle;
        // Walls stop growing at level 6, with 2.8, and towers at level 7, with 4.7. Level 1 has
        // walls of 1.25, level 2 towers of 2.2.
        var (wall, tower) = (Math.Min(0.9f + 0.35f * level, 2.8f), 1.2f + 0.5f * Math.Min(level, 7));
        for (var side = 0; side < 4; side++)
        {
            // The direction from the middle to this side. Exactly one of the two numbers is 0, and
            // the sizes below use that to tell which way the wall runs.
            var (x, z) = side switch { 0 => (0, 1), 1 => (1, 0), 2 => (0, -1), _ => (-1, 0) };
            // With z at 0 the wall stands to the left or right, so it is thin along x and long
            // along z; otherwise the other way round.
            castle.Paint(Sand, Forms.Box(new Vector3(x * Half, 0.3f + wall / 2, z * Half), new Vector3(z == 0 ? 0.9f : 2 * Half, wall, x == 0 ? 0.9f : 2 * Half), 0.08f));
            // The wet panel reaches 0.49 out from the middle of a wall whose face is at 0.45, so
            // it shows by 0.04.
            if (level >= 3) castle.Paint(Wet, Forms.Box(new Vector3(x * (Half + 0.42f), 0.95f, z * (Half + 0.42f)), new Vector3(z == 0 ? 0.14f : 1.3f, 1.5f, x == 0 ? 0.14f : 1.3f), 0.05f));
            if (level < 4) continue;
            // Five teeth, 1.05 apart along the wall. They begin 0.075 below its top, so that no
            // gap shows under them.
            for (var tooth = -2; tooth <= 2; tooth++)
                castle.Paint(Shade, Forms.Box(new Vector3(x * Half + (z == 0 ? 0 : tooth * 1.05f), 0.5f + wall, z * Half + (x == 0 ? 0 : tooth * 1.05f)), new Vector3(0.55f), 0.05f));
        }
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, -1), (1, 1)])
        {
            // Level 1 has walls only. The test does not depend on the corner, so the loop can end
            // at the first one.
            if (level < 2) break;
            var foot = new Vector3(x * Half, 0.3f, z * Half);
            // Narrows from 1.2 to 1, then steps out to a ledge of 1.25 that is 0.45 high. The roof
            // below starts on top of that ledge and is a little wider than it.
            castle.Paint(Sand, Forms.Lathe(foot, Vector3.UnitY, [new(0, 1.2f), new(tower, 1), new(tower, 1.25f), new(tower + 0.45f, 1.25f), new(tower + 0.45f, 0)], 14));
            if (level >= 7) castle.Paint(color, Forms.Lathe(foot + (tower + 0.45f) * Vector3.UnitY, Vector3.UnitY, [new(0, 1.35f), new(1.9f, 0)], 14));
        }
        if (level < 5) return castle;
        // Keeps growing when walls and towers have stopped, from 4.5 at level 5 to 12 at level 10.
        // At levels 8 and 10 this is the only change from the level before.
        var keep = 1.5f * (level - 2);
        castle.Paint(Sand, Forms.Box(new Vector3(0, 0.3f + keep / 2, 0), new Vector3(3, keep, 3), 0.1f)).Paint(Shade, Forms.Box(new Vector3(0, 0.3f + keep, 0), new Vector3(3.5f, 0.5f, 3.5f), 0.08f));
        // Only four sides around the axis make the cone a pyramid.
        if (level >= 9) castle.Paint(color, Forms.Lathe(new Vector3(0, 0.5f + keep, 0), Vector3.UnitY, [new(0, 2), new(2.8f, 0)], 4));
        // The pole is 5.6 high and the flag starts at 4.4, so both clear the keep's roof of level
        // 9, whose tip is 3.3 above the same base.
        if (level >= 6)
            castle.Paint(White, Forms.Tube([new(0, keep, 0), new(0, keep + 5.6f, 0)], 0.07f, 6))
                .Light(color, Forms.Plate(new Vector3(0.05f, keep + 4.4f, 0), Vector3.UnitX, Vector3.UnitY, [new(0, 0), new(1.9f, 0.55f), new(0, 1.1f)], 0.05f));
        return castle;
    }

    /// <summary>
    /// Modelled around a point within the pail, so its bottom lies 0.45 below the origin. The sand
    /// is made as light and rises out of the rim, to 0.54.
    /// </summary>
    private static Casting Pail() => new Casting()
        .Paint("#F24B3A", Forms.Lathe(new Vector3(0, -0.45f, 0), Vector3.UnitY, [new(0, 0), new(0, 0.36f), new(0.75f, 0.5f), new(0.75f, 0.44f)], 20))
        .Paint(White, Forms.Lathe(new Vector3(0, 0.24f, 0), Vector3.UnitY, [new(0, 0.53f), new(0.08f, 0.53f), new(0.08f, 0.44f)], 20))
        .Light("#F3D088", Forms.Lathe(new Vector3(0, 0.22f, 0), Vector3.UnitY, [new(0, 0.46f), new(0.22f, 0.32f), new(0.32f, 0)], 18, smooth: true));

    /// <summary>
    /// A ball flattened to 0.1 along z. The speed camera has one at 0.37 on each side of a box that
    /// ends at 0.35, so both stand out of it.
    /// </summary>
    private static Patch Disc(float radius, float height, float z) => Forms.Pebble(new Vector3(0, height, z), new Vector3(2 * radius, 2 * radius, 0.1f), 2, 0, 14, 6);

    /// <summary>A gate across the road with three holes, each for a car to drive through.</summary>
    private static Casting HoleGate()
    {
        const float Half = 10.5f, High = 5.6f;
        var gate = new Casting().Paint("#FF7A1A", Forms.Tube([new(-Half, 0, 0), new(-Half, High, 0), new(Half, High, 0), new(Half, 0, 0)], 0.2f, 8))
            .Light("#FFD9B8", Forms.Tube([new(-Half, High + 0.3f, 0), new(Half, High + 0.3f, 0)], 0.06f, 6));
        // Two dividers at -3.5 and 3.5 make three holes, 7 wide from middle to middle. They hang
        // from the bar and end 2 above the road.
        foreach (var x in (ReadOnlySpan<float>)[-Half / 3, Half / 3]) gate.Paint(White, Forms.Tube([new(x, 2, 0), new(x, High, 0)], 0.1f, 6));
        return gate;
    }

    // A grill as large as a car, with glowing coals. It stands 7 m behind its own place, where the cars stop.
    private static Casting Grill()
    {
        var grill = new Casting()
            .Paint(Ink, Forms.Lathe(new Vector3(0, 0.9f, -7), Vector3.UnitY, [new(0, 0), new(0, 0.9f), new(0.5f, 1.7f), new(0.95f, 1.9f), new(0.95f, 1.75f)], 28))
            .Light("#FF6A1A", Forms.Lathe(new Vector3(0, 1.6f, -7), Vector3.UnitY, [new(0, 1.75f), new(0.06f, 0)], 24))
            .Paint("#E0382E", Forms.Lathe(new Vector3(0, 3.6f, -7.9f), Vector3.UnitY, [new(0, 1.7f), new(0.5f, 1.5f), new(0.85f, 0.8f), new(0.95f, 0)], 24, smooth: true));
        for (var leg = 0; leg < 3; leg++)
        {
            // Three legs, a third of a turn apart. They start at a height of 1, inside the bowl,
            // and spread to 1.5 on the ground.
            var (sin, cos) = MathF.SinCos(leg * MathF.Tau / 3);
            grill.Metal("#8D97A5", Forms.Tube([new(sin * 0.8f, 1, cos * 0.8f - 7), new(sin * 1.5f, 0, cos * 1.5f - 7)], 0.07f, 6));
        }
        // Bars are chords of a circle whose squared radius is 3.3: the middle one reaches 1.82 to
        // each side, the outermost, at 1.5, only 1.02. Beyond 6 bars to a side the root would be
        // of a negative number and the corners not a number.
        for (var bar = -5; bar <= 5; bar++)
            grill.Metal("#A8B1BD", Forms.Tube([new(bar * 0.3f, 1.86f, -7 - MathF.Sqrt(3.3f - bar * bar * 0.09f)), new(bar * 0.3f, 1.86f, -7 + MathF.Sqrt(3.3f - bar * bar * 0.09f))], 0.035f, 5));
        return grill;
    }

    // A skull, the sign over a zombie's car.
    private static Casting Zombie()
    {
        const string Skin = "#8BE04E", Dark = "#16240F";
        var head = new Casting()
            .Light(Skin, Forms.Pebble(new Vector3(0, 0.25f, 0), new Vector3(1, 0.9f, 0.95f), 2.3f, 0, 18, 12), Forms.Box(new Vector3(0, -0.2f, 0), new Vector3(0.62f, 0.36f, 0.62f), 0.08f, 2));
        // The face is made on both sides, so that the sign reads the same from in front and from
        // behind.
        foreach (var z in (ReadOnlySpan<float>)[-1, 1])
        {
            foreach (var x in (ReadOnlySpan<float>)[-0.2f, 0.2f])
                head.Paint(Dark, Forms.Pebble(new Vector3(x, 0.2f, z * 0.42f), new Vector3(0.27f, 0.3f, 0.16f), 2, 0, 12, 8))
                    .Light("#FF3B30", Forms.Pebble(new Vector3(x, 0.19f, z * 0.5f), new Vector3(0.09f, 0.09f, 0.06f), 2, 0, 8, 6));
            // Dark strokes half sunk into the front of the jaw, at 0.31, leave the gaps between
            // the teeth.
            for (var tooth = -2; tooth <= 2; tooth++) head.Paint(Dark, Forms.Box(new Vector3(tooth * 0.12f, -0.26f, z * 0.31f), new Vector3(0.035f, 0.2f, 0.04f)));
        }
        return head;
    }

    /// <summary>Posts, a bar and a net as deep as a car is long.</summary>
    private static Casting Goal(string color)
    {
        const float Half = 8, High = 6, Deep = 5, Mesh = 1, Cord = 0.035f;
        var goal = new Casting().Paint(color, Forms.Tube([new(-Half, 0, 0), new(-Half, High, 0), new(Half, High, 0), new(Half, 0, 0)], 0.22f, 10))
            .Paint(White, Forms.Tube([new(-Half, 0, -Deep), new(-Half, High, -Deep), new(Half, High, -Deep), new(Half, 0, -Deep)], 0.07f, 6))
            .Light(color, Forms.Tube([new(-Half, High + 0.3f, 0), new(Half, High + 0.3f, 0)], 0.07f, 6));
        // Three sets of cords make the net: these go up the back and over the roof to the bar, the
        // next run around sides and back, the last over sides and roof. Steps of 1 are exact in
        // floating point, so the loops reach their last cord.
        for (var x = -Half; x <= Half; x += Mesh) Cords(new(x, 0, -Deep), new(x, High, -Deep), new(x, High, 0));
        for (var y = 0f; y <= High; y += Mesh) Cords(new(-Half, y, 0), new(-Half, y, -Deep), new(Half, y, -Deep), new(Half, y, 0));
        for (var z = -Deep + Mesh; z < 0; z += Mesh) Cords(new(-Half, 0, z), new(-Half, High, z), new(Half, High, z), new(Half, 0, z));
        return goal;

        // A net has 28 cords, so each is a tube with only three sides.
        void Cords(params Vector3[] path) => goal.Light("#C9CED6", Forms.Tube(path, Cord, 3));
    }

    /// <summary>A slice of a ball from pole to pole.</summary>
    private static Patch Slice(float from, float to, float radius, int columns, int rows)
    {
        var patch = new Patch();
        for (var row = 0; row <= rows; row++)
        {
            // Goes from the lower pole, at -90 degrees, to the upper one: high is the height on a
            // ball of radius 1, wide the radius of the ring there. At the poles wide is about 0,
            // so the quads shrink to triangles.
            var (high, wide) = MathF.SinCos((row / (float)rows - 0.5f) * MathF.PI);
            for (var column = 0; column <= columns; column++)
            {
                var (sin, cos) = MathF.SinCos(Maths.Lerp(from, to, column / (float)columns) * MathF.Tau);
                var outwards = new Vector3(sin * wide, high, cos * wide);
                // On a ball the direction from the middle is also the normal, so the slices shade
                // as one round surface.
                var corner = patch.Add(outwards * radius, outwards);
                // A row has columns + 1 corners, so the one below has a number smaller by that
                // much. With 3 columns, corner 5 closes the quad 0, 1, 5, 4. The first row and
                // column have nothing before them to join.
                if (row > 0 && column > 0) patch.Quad(corner - columns - 2, corner - columns - 1, corner, corner - 1);
            }
        }
        return patch.Wound();
    }

    /// <summary>A football: twelve dark fields with five corners, twenty light ones with six, and the seams between them.</summary>
    /// <param name="steps">The rings of triangles in each field.</param>
    private static Casting Football(float radius, int steps)
    {
        var golden = (1 + MathF.Sqrt(5)) / 2;
        // All signs of (0, 1, golden), in three orders of the axes, give the twelve corners of an
        // icosahedron.
        Vector3[] corners = [.. from axis in new[] { 0, 1, 2 } from a in new[] { -1, 1 } from b in new[] { -1, 1 } select Turned(new Vector3(0, a, b * golden), axis)];
        // The shortest distance from one corner to another is the edge, here 2. The first corner
        // is skipped, since its distance to itself is 0.
        var edge = corners.Skip(1).Min(corner => Vector3.Distance(corners[0], corner));
        // The five neighbours of each corner. The margin of one percent allows for rounding, and
        // the lower limit leaves out the corner itself.
        var near = corners.Select(corner => corners.Where(other => Vector3.Distance(corner, other) is var far && far > 0.1f && far < edge * 1.01f).ToArray()).ToArray();
        var ball = new Casting();
        // The corners are those of twenty equal triangles. A field with five corners lies around each of them, one with six in each triangle.
        for (var i = 0; i < corners.Length; i++) Field(Ink, corners[i], near[i].Select(other => Vector3.Lerp(corners[i], other, 1 / 3f)));
        // Each triangle would turn up six times, once for every order of its corners. Asking for
        // rising numbers keeps one of them, which leaves twenty.
        for (var a = 0; a < corners.Length; a++)
            foreach (var b in near[a])
                foreach (var c in near[a])
                    if (Array.IndexOf(corners, b) > a && Array.IndexOf(corners, c) > Array.IndexOf(corners, b) && Vector3.Distance(b, c) < edge * 1.01f)
                        Field(White, (corners[a] + b + c) / 3, Thirds(corners[a], b).Concat(Thirds(b, c)).Concat(Thirds(c, corners[a])));
        // The grey ball is slightly smaller than the fields and shows through the gaps between
        // them as seams.
        return ball.Paint("#8A8F99", Forms.Pebble(Vector3.Zero, new Vector3(2 * radius * 0.985f), 2, 0, 8 * steps, 5 * steps));

        static Vector3 Turned(Vector3 at, int axis) => axis == 0 ? at : axis == 1 ? new(at.Y, at.Z, at.X) : new(at.Z, at.X, at.Y);
        // Cutting each edge at its thirds gives a light field six corners. The dark fields use the
        // same points, so the two kinds fit together.
        static Vector3[] Thirds(Vector3 from, Vector3 to) => [Vector3.Lerp(from, to, 1 / 3f), Vector3.Lerp(from, to, 2 / 3f)];

        void Field(string color, Vector3 middle, IEnumerable<Vector3> outline)
        {
            var up = Vector3.Normalize(middle);
            // Any direction across up will do, but near the poles the y axis is almost parallel to
            // up and the cross product almost 0, so the x axis takes its place.
            var right = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX));
            var ahead = Vector3.Cross(right, up);
            // The outline may come in any order. Sorting by the angle around the middle puts
            // neighbours side by side; otherwise the fans would cross each other.
            Vector3[] ring = [.. outline.OrderBy(corner => MathF.Atan2(Vector3.Dot(corner, ahead), Vector3.Dot(corner, right)))];
            var patch = new Patch();
            // One fan for each edge of the field; the remainder leads from the last corner back to
            // the first.
            for (var i = 0; i < ring.Length; i++) Fan(patch, middle, Pulled(ring[i]), Pulled(ring[(i + 1) % ring.Length]));
            ball.Paint(color, patch.Wound());

            // Draws each corner 5 percent towards the middle, which opens the seams.
            Vector3 Pulled(Vector3 corner) => Vector3.Lerp(corner, middle, 0.05f);
        }

        // Fills the triangle between the middle and one edge with rings and pushes each corner out
        // to the ball. Ring n adds 2n - 1 triangles, so 4 steps give 16 and 1 step gives one.
        void Fan(Patch patch, Vector3 middle, Vector3 from, Vector3 to)
        {
            var last = new List<int>();
            for (var ring = 0; ring <= steps; ring++)
            {
                var row = new List<int>();
                var (left, right) = (Vector3.Lerp(middle, from, ring / (float)steps), Vector3.Lerp(middle, to, ring / (float)steps));
                for (var i = 0; i <= ring; i++)
                {
                    // Ring 0 is the middle alone; the share i / ring would be 0 / 0 there.
                    var way = Vector3.Normalize(ring == 0 ? middle : Vector3.Lerp(left, right, i / (float)ring));
                    row.Add(patch.Add(way * radius, way));
                    if (i > 0) patch.Triangles.Add((last[i - 1], row[i - 1], row[i]));
                    // Fills the gap between two triangles of the ring. The last corner has none
                    // after it, and the ring before has no corner with that number.
                    if (i > 0 && i < ring) patch.Triangles.Add((last[i - 1], row[i], last[i]));
                }
                last = row;
            }
        }
    }
}
