/*
 * Builds the pickups, signs and well parts of the party modes in code and hands them out as meshes
 * by name. Register gives the asset system a loader for the folder "Party", which looks the name
 * up in All, runs the builder found there and turns its Casting into a mesh. All joins the table
 * of this class with those of its sister classes, and both tables are only read once they are
 * built. The builders put together patches from Forms and from the private helpers at the end of
 * the class, where Y points up and round things are laid out by shares of a full turn. Bent, Lift
 * and Change alter the patch they are given and return that same patch, so pass them a fresh one.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Things of the party modes: what players collect or flee from, and the well that throws gears. Each is recognised by its outline alone.</summary>
public static class PartyShapes
{
    private const string Gold = "#F9BE3C", DarkGold = "#D08F1E", Steel = "#6B7480", Ink = "#15181E", Red = "#E0263A", Green = "#35C989";

    /// <summary>
    /// This table has to stay above All. Static fields are filled in the order they are written,
    /// and All spreads this one while it is being built, so below All it would still be null. A
    /// name that also occurs in another of the joined tables makes the constructor of All throw,
    /// and then no shape of this class can be loaded at all.
    /// </summary>
    private static readonly Dictionary<string, Func<Casting>> Shapes = new()
    {
        ["Crown"] = Crown,
        ["Bomb"] = Bomb,
        ["Shell"] = Shell,
        ["Hunter"] = Hunter,
        ["Gear"] = Gear,
        ["Pumpkin"] = Pumpkin,
        ["Can"] = Can,
        ["Well"] = Well,
        ["WellWheel"] = WellWheel,
        ["WellLid"] = WellLid,
        ["WellGlow"] = static () => new Casting().Light(Green, Forms.Lathe(new Vector3(0, 0.75f, 0), Vector3.UnitY, [new(0, 1.3f), new(0.01f, 0)], 24)),
    };

    // The shapes of all classes in this folder. They are loaded as "Party/NAME".
    private static readonly Dictionary<string, Func<Casting>> All = new(
    [
        .. Shapes,
        .. GameShapes.All,
        .. FairShapes.All,
        .. MachineShapes.All,
        .. PropShapes.All,
        .. SeasonShapes.All,
        .. SkittleShapes.All,
        .. StreetShapes.All,
        .. WinterShapes.All,
        .. SnowmanShapes.All,
    ]);

    /// <summary>
    /// An unknown name yields null, because the ?. skips both Invoke and ToMesh. The lookup
    /// respects upper and lower case. The builder runs anew on every call, so nothing is cached
    /// here.
    /// </summary>
    public static void Register() => Assets.AddFolder("Party", static name => All.GetValueOrDefault(name)?.Invoke().ToMesh(name));

    // A crown with five points, pearls over a band of jewels, and red velvet inside.
    private static Casting Crown()
    {
        const int Points = 5;
        const float Radius = 0.72f;
        string[] jewels = [Red, "#35B4FF"];
        // The wall's height runs from 0.92 at the ends of a wave to 0.3 in its middle, where 2 *
        // share - 1 is 0. The points therefore stand where two waves meet, at i / Points of a
        // turn.
        var crown = new Casting()
            .Metal(Gold, Wall(Radius, Points, 20, static share => 0.3f + 0.62f * MathF.Pow(MathF.Abs(2 * share - 1), 1.35f), 0.12f))
            .Metal(DarkGold, Hoop(Radius + 0.02f, 0.04f, 0.055f), Hoop(Radius + 0.025f, 0.27f, 0.04f))
            .Paint("#A3122E", Forms.Pebble(new Vector3(0, 0.2f, 0), new Vector3(1.36f, 0.62f, 1.36f), 2, 0, 24, 10));
        for (var i = 0; i < Points; i++)
        {
            // Follows the lean of the wall: at height 0.92 its middle has moved out to 0.72 + 0.12
            // * 0.92 = 0.83, so a pearl at 0.84 and height 0.95 sits on the point. Change the
            // wall's lean or height and this has to follow.
            var tip = Around(i / (float)Points, Radius + 0.12f, 0.95f);
            crown.Paint("#FFF6E0", Ball(tip, 0.09f));
            crown.Light(jewels[i % 2], Ball(Around(i / (float)Points, Radius + 0.05f, 0.155f), 0.085f));
            // The small stones sit half a wave further on, below the dips. The height 0.155 is
            // midway between the two hoops at 0.04 and 0.27.
            crown.Light("#FFFFFF", Ball(Around((i + 0.5f) / Points, Radius + 0.04f, 0.155f), 0.05f));
        }
        return crown;
    }

    private static Casting Bomb()
    {
        // The fuse starts at the top of the ball, whose radius is 0.52, inside the collar that
        // spans the heights 0.44 to 0.57, so its lower end is hidden. Its last point also places
        // the spark.
        Vector3[] fuse = [new(0, 0.52f, 0), new(0.02f, 0.68f, 0), new(0.1f, 0.8f, 0), new(0.26f, 0.86f, 0)];
        return new Casting()
            .Paint("#26262A", Forms.Pebble(Vector3.Zero, new Vector3(1.04f, 1.04f, 1.04f), 2, 0, 32, 18))
            .Paint(Red, Hoop(0.515f, 0, 0.035f))
            .Metal(Gold, Forms.Lathe(new Vector3(0, 0.44f, 0), Vector3.UnitY, [new(0, 0.2f), new(0.13f, 0.2f), new(0.13f, 0)], 20))
            .Paint("#D9BE8C", Forms.Tube(fuse, 0.035f, 8))
            .Light("#FFE3A0", Ball(fuse[^1], 0.06f));
    }

    // A bomb that falls on its nose, with fins.
    private static Casting Shell()
    {
        // The profile gives pairs of height and radius, beginning at the nose, so the shape's
        // origin is the tip of the nose and not its middle.
        var shell = new Casting()
            .Paint("#2B313B", Forms.Lathe(new Vector3(0, 0, 0), Vector3.UnitY,
                [new(0, 0), new(0.08f, 0.22f), new(0.3f, 0.44f), new(0.65f, 0.56f), new(1.1f, 0.54f), new(1.6f, 0.36f), new(2, 0.14f), new(2.05f, 0)], 24,
                smooth: true))
            .Light("#FF4B2E", Hoop(0.57f, 0.72f, 0.05f))
            .Metal(Steel, Hoop(0.5f, 2.2f, 0.045f));
        for (var i = 0; i < 4; i++)
        {
            // With radius 1 and height 0 this is a plain direction, so the first number of the
            // plate's outline is the distance from the axis. The fins begin at 0.1, inside the
            // body, and end at 0.5, where the steel hoop at height 2.2 joins them.
            var side = Around(i / 4f, 1, 0);
            shell.Metal(Steel, Forms.Plate(Vector3.Zero, side, Vector3.UnitY, [new(0.1f, 1.6f), new(0.5f, 2), new(0.5f, 2.4f), new(0.1f, 2.1f)], 0.05f));
        }
        return shell;
    }

    // Cross hairs, the sign over a hunter's car.
    private static Casting Hunter()
    {
        var hairs = new Casting().Light("#FF3348", Stand(Hoop(0.46f, 0, 0.055f))).Light("#FF3348", Ball(Vector3.Zero, 0.07f));
        for (var i = 0; i < 4; i++)
        {
            // The directions lie in the XY plane, the one into which Stand turns the ring. The
            // hairs run from 0.26 to 0.64 and so cross the ring at 0.46, but leave a gap round the
            // dot.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2);
            var way = new Vector3(sin, cos, 0);
            hairs.Light("#FF3348", Forms.Tube([way * 0.26f, way * 0.64f], 0.045f, 8));
        }
        return hairs;
    }

    private static Casting Gear()
    {
        // Both parts are built lying flat and then stood up in the same way, so they stay on one
        // axis. The hub is 0.26 thick against the wheel's 0.2 and stands out by 0.03 on either
        // side. Its inner radius of 0.2 equals the default hole of Cog.
        return new Casting()
            .Metal(Gold, Stand(Cog(0.44f, 0.6f, 8, 0.2f)))
            .Metal(DarkGold, Stand(Forms.Lathe(new Vector3(0, -0.13f, 0), Vector3.UnitY,
                [new(0, 0.2f), new(0, 0.32f), new(0.26f, 0.32f), new(0.26f, 0.2f), new(0, 0.2f)], 24)));
    }

    private static Casting Pumpkin()
    {
        var pumpkin = new Casting().Paint("#5E8C3A", Forms.Tube([new(0, 0.36f, 0), new(0.02f, 0.52f, 0), new(0.12f, 0.62f, 0)], 0.06f, 8));
        // The ribs reach 0.27 + 0.26 = 0.53 from the axis. The face is bent to a radius of 0.524,
        // so the two have to be changed together.
        for (var i = 0; i < 9; i++)
            pumpkin.Paint(i % 2 == 0 ? "#F07A12" : "#E3680A", Forms.Pebble(Around(i / 9f, 0.27f, 0), new Vector3(0.52f, 0.84f, 0.52f), 2, 0, 12, 8));
        // A face on either side, because the thing turns.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            foreach (var x in (ReadOnlySpan<float>)[-0.19f, 0.19f])
                pumpkin.Light("#FFD75A", Part([new(x - 0.1f, 0.05f), new(x + 0.1f, 0.05f), new(x, 0.23f)], side));
            pumpkin.Light("#FFD75A", Part([new(-0.28f, -0.04f), new(-0.14f, -0.1f), new(0, -0.06f), new(0.14f, -0.1f), new(0.28f, -0.04f), new(0.12f, -0.24f),
                new(-0.12f, -0.24f)], side));
        }
        return pumpkin;

        // An eye or the mouth, bent round the fruit.
        static Patch Part(ReadOnlySpan<Vector2> outline, int side) => Bent(Forms.Plate(Vector3.Zero, Vector3.UnitX, Vector3.UnitY, outline, 0.08f), 0.524f, side);
    }

    /// <summary>Lays a flat piece round an upright thing.</summary>
    /// <param name="side">1 for the thing's front, -1 for its back.</param>
    private static Patch Bent(Patch piece, float radius, int side)
    {
        // Moves each vertex along Z onto a cylinder round the Y axis: with a radius of 0.524, a
        // vertex at x = 0 moves by 0.524 and one at x = 0.28 by about 0.443. No x may exceed the
        // radius, or the root gives NaN. Normals stay as they were, and an edge between two
        // vertices stays straight.
        for (var i = 0; i < piece.Places.Count; i++)
            piece.Places[i] += Vector3.UnitZ * (side * MathF.Sqrt(radius * radius - piece.Places[i].X * piece.Places[i].X));
        return piece;
    }

    // A can of energy drink in racing colours, as a large pickup.
    private static Casting Can()
    {
        // The red band has a radius of 0.239 against the metal's 0.235, so it covers the can
        // instead of sharing its surface. It ends at the heights -0.35 and 0.35, just within the
        // straight part of the side. The flashes are bent to the band's radius.
        var can = new Casting()
            .Metal("#C9D2DC", Forms.Lathe(new Vector3(0, -0.42f, 0), Vector3.UnitY,
                [new(0, 0), new(0, 0.17f), new(0.06f, 0.235f), new(0.78f, 0.235f), new(0.84f, 0.19f), new(0.86f, 0.2f), new(0.84f, 0.17f), new(0.83f, 0)], 28))
            .Paint(Red, Forms.Lathe(new Vector3(0, -0.35f, 0), Vector3.UnitY, [new(0, 0.239f), new(0.7f, 0.239f)], 28))
            .Metal(Steel, Forms.Tube([new(0, 0.425f, 0), new(0.05f, 0.445f, 0), new(0.11f, 0.43f, 0)], 0.02f, 8));
        // A flash of lightning on either side, because the can turns.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            can.Light("#FFD75A", Bent(Forms.Plate(new Vector3(0, -0.02f, 0), Vector3.UnitX, Vector3.UnitY,
                [new(0.02f, 0.26f), new(-0.12f, -0.02f), new(-0.01f, -0.02f), new(-0.05f, -0.26f), new(0.12f, 0.05f), new(0.01f, 0.05f), new(0.07f, 0.26f)],
                0.02f), 0.239f, side));
        return can;
    }

    // A steel basin in warning colours.
    private static Casting Well()
    {
        // Keep this even, or two stripes of one colour meet where the ring closes.
        const int Stripes = 24;
        var well = new Casting()
            .Metal(Steel, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 2.3f), new(0.28f, 2.3f), new(0.42f, 1.92f)], 48))
            .Metal("#8D97A5", Forms.Lathe(new Vector3(0, 0.8f, 0), Vector3.UnitY, [new(0, 1.72f), new(0.3f, 1.62f), new(0.3f, 1.36f), new(-0.1f, 1.3f)], 48))
            .Light(Green, Hoop(1.7f, 0.84f, 0.03f));
        for (var i = 0; i < Stripes; i++)
            well.Paint(i % 2 == 0 ? "#F3B51B" : Ink, Sector(i / (float)Stripes, (i + 1) / (float)Stripes, 1.74f, 0.4f, 0.8f));
        return well;
    }

    /// <summary>
    /// Lies between the heights 0.44 and 0.6, just above the basin's flange, which ends at 0.42.
    /// The hole of 1.8 clears the striped wall at 1.74.
    /// </summary>
    private static Casting WellWheel() => new Casting().Metal(Gold, Lift(Cog(1.95f, 2.2f, 18, 0.16f, hole: 1.8f), 0.52f));

    // One of six lids that close the well's mouth, drawn from its hinge inwards.
    private static Casting WellLid() => new Casting()
        .Metal("#A8B1BD", Forms.Plate(Vector3.Zero, Vector3.UnitX, -Vector3.UnitZ, [new(-0.74f, 0), new(0.74f, 0), new(0, 1.28f)], 0.07f))
        .Light(Green, Forms.Plate(new Vector3(0, 0.03f, 0), Vector3.UnitX, -Vector3.UnitZ, [new(-0.3f, 0.24f), new(0.3f, 0.24f), new(0, 0.76f)], 0.05f));

    /// <summary>
    /// Share 0 points along +Z and 0.25 along +X, so Around(0.25f, 2, 1) is (2, 1, 0). Shares above
    /// 1 simply go round again. With radius 1 and height 0 the result has length 1 and serves as a
    /// normal.
    /// </summary>
    private static Vector3 Around(float share, float radius, float height)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        return new Vector3(sin * radius, height, cos * radius);
    }

    private static Patch Ball(Vector3 middle, float radius) => Forms.Pebble(middle, new Vector3(2 * radius), 2, 0, 14, 8);

    /// <summary>A ring of round wire that lies flat.</summary>
    private static Patch Hoop(float radius, float height, float wire) =>
        Forms.Tube([.. Enumerable.Range(0, 40).Select(i => Around(i / 40f, radius, height))], wire, 8, closed: true);

    /// <summary>Turns a piece that lies flat upright.</summary>
    private static Patch Stand(Patch patch) => Change(patch, static at => new Vector3(at.X, at.Z, -at.Y));

    /// <summary>
    /// A shift leaves directions alone, so the normals need no change here, unlike in Change.
    /// </summary>
    private static Patch Lift(Patch patch, float height)
    {
        for (var i = 0; i < patch.Places.Count; i++) patch.Places[i] += height * Vector3.UnitY;
        return patch;
    }

    /// <summary>
    /// The same function is applied to places and normals, so it must be a pure turn about the
    /// origin; a shift would spoil the normals. Stand, for example, takes +Z to +Y and +Y to -Z.
    /// </summary>
    private static Patch Change(Patch patch, Func<Vector3, Vector3> turn)
    {
        for (var i = 0; i < patch.Places.Count; i++) (patch.Places[i], patch.Normals[i]) = (turn(patch.Places[i]), turn(patch.Normals[i]));
        return patch.Wound();
    }

    /// <summary>A gear wheel that lies flat. Its teeth reach from the radius <paramref name="root"/> to <paramref name="tip"/>.</summary>
    private static Patch Cog(float root, float tip, int teeth, float thickness, float hole = 0.2f)
    {
        (float At, bool IsTip)[] tooth = [(0, false), (0.25f, false), (0.36f, true), (0.64f, true), (0.75f, false)];
        // Five corners a tooth, so 8 teeth give 40. The tip spans 0.36 to 0.64 of a tooth's share
        // and the flanks slope down to 0.25 and 0.75. The corner at 0 lies in the middle of the
        // gap between two teeth and lets its floor follow the circle.
        Vector3[] outline =
            [.. Enumerable.Range(0, teeth).SelectMany(i => tooth.Select(corner => Around((i + corner.At) / teeth, corner.IsTip ? tip : root, 0)))];
        var patch = new Patch();
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            // The hole takes its corners from the directions of the outline, so both rings have
            // equally many and pair up. The hole has to be smaller than the root.
            var (c, d) = (Vector3.Normalize(a) * hole, Vector3.Normalize(b) * hole);
            var half = thickness / 2 * Vector3.UnitY;
            // Side adds four new vertices for each face. Sharing them would let faces at right
            // angles share a normal, and the edges would no longer look sharp.
            Side(a + half, b + half, d + half, c + half, Vector3.UnitY);
            Side(a - half, b - half, d - half, c - half, -Vector3.UnitY);
            Side(a + half, b + half, b - half, a - half, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, b - a)));
            Side(c + half, d + half, d - half, c - half, -Vector3.Normalize(c + d));
        }
        return patch.Wound();

        void Side(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 normal) =>
            patch.Quad(patch.Add(a, normal), patch.Add(b, normal), patch.Add(c, normal), patch.Add(d, normal));
    }

    /// <summary>A round wall whose height follows a wave, and which leans outwards towards its top.</summary>
    /// <param name="top">The wall's height at a share of a wave's length.</param>
    private static Patch Wall(float radius, int waves, int steps, Func<float, float> top, float lean)
    {
        const float Thickness = 0.045f;
        var patch = new Patch();
        var count = waves * steps;
        for (var i = 0; i < count; i++)
        {
            var (from, to) = (i / (float)count, (i + 1) / (float)count);
            // These are the heights at the start and the end of the step, not the lower and the
            // higher one: the crown's first step goes from 0.92 down to about 0.84. The last step
            // of a wave asks for top(1), which must equal top(0), or the wall jumps between waves.
            var (low, high) = (top(i % steps / (float)steps), top((i % steps + 1) / (float)steps));
            foreach (var side in (ReadOnlySpan<int>)[1, -1])
                patch.Quad(Corner(from, 0, side), Corner(from, low, side), Corner(to, high, side), Corner(to, 0, side));
            // Closes the gap between the outer and the inner face along the top. The normal points
            // straight up even where the rim slopes.
            patch.Quad(Rim(from, low, 1), Rim(to, high, 1), Rim(to, high, -1), Rim(from, low, -1));
        }
        return patch.Wound();

        // The lean grows with the height, so the foot keeps the given radius, and the thickness is
        // split evenly to both sides of it.
        Vector3 Place(float share, float height, int side) => Around(share, radius + lean * height + side * Thickness / 2, height);
        int Corner(float share, float height, int side) => patch.Add(Place(share, height, side), side * Around(share, 1, 0));
        int Rim(float share, float height, int side) => patch.Add(Place(share, height, side), Vector3.UnitY);
    }

    /// <summary>A slanting stripe of a round wall.</summary>
    private static Patch Sector(float from, float to, float radius, float bottom, float top)
    {
        // A share of a turn, here 7.2 degrees, not a length. As top corners all shift by the same
        // amount, neighbouring stripes still meet edge to edge, and the last one of the well ends
        // at 1.02, which is where the first begins.
        const float Slant = 0.02f;
        var patch = new Patch();
        patch.Quad(Corner(from, bottom), Corner(from + Slant, top), Corner(to + Slant, top), Corner(to, bottom));
        return patch.Wound();

        // The normals point away from the axis at each corner, so the flat quad is shaded as if it
        // were round.
        int Corner(float share, float height) => patch.Add(Around(share, radius, height), Around(share, 1, 0));
    }
}
