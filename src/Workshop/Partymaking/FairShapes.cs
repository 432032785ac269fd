/*
 * Builds small models out of simple solids, each from a function that All lists under a name.
 * Nothing is built until such a function is called, and each call starts a new Casting, so callers
 * may change what they get. The functions chain Paint, Metal and Light, which add pieces to the
 * same Casting and return it. Pieces overlap rather than join, so a part that is moved has to stay
 * sunk in its neighbour. Sedan, Wedge and Letters finish with the wheels from Wheels, while Blocks
 * makes square ones of its own.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Joke items of the fair: a dog to ride on, a toy gun, cups, a cap, and funny shapes for cars. Their fronts look along z.</summary>
internal static class FairShapes
{
    private const string Fur = "#D98A3D", LightFur = "#F6E7CF", DarkFur = "#7A4A22", Ink = "#15181E", Accent = "#FF7A1A", Red = "#E0263A", White = "#F4F1EA";

    /// <summary>
    /// The dog comes in four entries, each modelled around an origin of its own: the leg hangs down
    /// from it and the tail rises from it. Whoever puts the dog together has to place them. In
    /// profiles for Lathe, the first number runs along the axis and the second is the radius.
    /// </summary>
    public static readonly Dictionary<string, Func<Casting>> All = new()
    {
        ["DogBody"] = DogBody,
        ["DogHead"] = DogHead,
        ["DogLeg"] = static () => new Casting().Paint(Fur, Forms.Pebble(new(0, -0.28f, 0), new(0.34f, 0.72f, 0.4f), 2.4f, 0, 16, 10))
            .Paint(LightFur, Forms.Pebble(new(0, -0.62f, 0.06f), new(0.36f, 0.24f, 0.5f), 2.6f, 0, 16, 8)),
        ["DogTail"] = static () => new Casting().Paint(Fur, Forms.Tube([new(0, 0, 0), new(0, 0.3f, -0.22f), new(0, 0.58f, -0.2f), new(0, 0.76f, 0)], 0.15f, 10))
            .Paint(LightFur, Forms.Pebble(new(0, 0.78f, 0.02f), new(0.32f, 0.32f, 0.32f), 2, 0, 12, 8)),
        ["Pistol"] = Pistol,
        ["Cork"] = static () => new Casting().Paint("#C79A5B", Forms.Lathe(new(0, 0, -0.12f), Vector3.UnitZ, [new(0, 0), new(0, 0.1f), new(0.24f, 0.13f), new(0.24f, 0)], 14)),
        ["Cup"] = static () => new Casting()
            .Paint(Red, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 0), new(0, 0.42f), new(1.15f, 0.58f), new(1.15f, 0.54f), new(0.1f, 0.38f)], 28))
            .Paint(White, Forms.Lathe(new(0, 0.42f, 0), Vector3.UnitY, [new(0, 0.482f), new(0, 0.492f), new(0.32f, 0.538f), new(0.32f, 0.52f)], 28))
            .Paint(White, Forms.Lathe(new(0, 1.12f, 0), Vector3.UnitY, [new(0, 0.57f), new(0, 0.62f), new(0.06f, 0.62f), new(0.06f, 0.55f)], 28)),
        ["PartyCap"] = PartyCap,
        // The simpler things as which the command "Optimization" draws a car.
        ["Look1"] = static () => Sedan("#D8CBA6", White, Ink, 0.03f),
        ["Look2"] = static () => Sedan("#E034C8", Ink, "#E034C8", 0),
        ["Look3"] = Blocks,
        ["Look4"] = Wedge,
        ["Look5"] = Letters,
    };

    /// <summary>
    /// The girth is a ring of 24 points around the middle of the body. Its radii, 0.575 and 0.475,
    /// are half the body's width and height, so it lies on the fur; change them along with the
    /// body. The ring is closed by the tube, so the first point is not repeated.
    /// </summary>
    private static Casting DogBody() => new Casting()
        .Paint(Fur, Forms.Pebble(new(0, 1.05f, -0.1f), new(1.15f, 0.95f, 2.5f), 2.5f, 0, 28, 16))
        .Paint(LightFur, Forms.Pebble(new(0, 0.84f, 0.1f), new(0.95f, 0.6f, 2.1f), 2.5f, 0, 24, 12), Forms.Pebble(new(0, 1.1f, 1.02f), new(0.82f, 0.8f, 0.6f), 2.3f, 0, 20, 10))
        // A saddle with a girth.
        .Paint(Accent, Forms.Pebble(new(0, 1.5f, -0.25f), new(0.9f, 0.2f, 1.2f), 3, 0, 20, 8))
        .Paint(Accent, Forms.Tube([.. Enumerable.Range(0, 24).Select(static i => new Vector3(0.575f * MathF.Cos(i * MathF.Tau / 24), 1.05f + 0.475f * MathF.Sin(i * MathF.Tau / 24), -0.25f))], 0.035f, 8, closed: true));

    /// <summary>
    /// Lies around its own origin, not at the height of the body, whose middle is 1.05 up.
    /// </summary>
    private static Casting DogHead()
    {
        var head = new Casting()
            .Paint(Fur, Forms.Pebble(new(0, 0.1f, 0.1f), new(0.92f, 0.82f, 0.86f), 2.3f, 0, 24, 14))
            .Paint(LightFur, Forms.Pebble(new(0, -0.08f, 0.52f), new(0.52f, 0.42f, 0.62f), 2.3f, 0, 20, 12))
            .Paint(Ink, Forms.Pebble(new(0, 0.06f, 0.84f), new(0.2f, 0.14f, 0.14f), 2, 0, 12, 8))
            .Paint("#E86A7C", Forms.Pebble(new(0, -0.28f, 0.62f), new(0.2f, 0.08f, 0.36f), 2.4f, 0, 12, 8));
        // Ears, eyes and glints are mirrored by the sign of x. The glint ends at 0.56 along z,
        // just before the eye's 0.55; set further back it would vanish inside the eye.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            head.Paint(DarkFur, Forms.Pebble(new(side * 0.36f, 0.56f, -0.02f), new(0.26f, 0.52f, 0.18f), 2, 0.4f, 14, 10))
                .Paint(Ink, Forms.Pebble(new(side * 0.22f, 0.2f, 0.5f), new(0.13f, 0.16f, 0.1f), 2, 0, 12, 8))
                .Light("#FFFFFF", Forms.Pebble(new(side * 0.2f, 0.24f, 0.545f), new(0.04f, 0.04f, 0.03f), 2, 0, 8, 6));
        return head;
    }

    /// <summary>
    /// The muzzle starts at 0.85, inside the barrel that ends at 0.9, and its profile turns inwards
    /// at the front to leave a mouth of radius 0.1. The trigger guard and the sight are each sunk
    /// 0.01 into the barrel, so that no gap shows.
    /// </summary>
    private static Casting Pistol() => new Casting()
        .Paint(Accent, Forms.Box(new(0, 0.42f, 0.25f), new(0.3f, 0.34f, 1.3f), 0.08f, 3))
        .Paint(White, Forms.Lathe(new(0, 0.46f, 0.85f), Vector3.UnitZ, [new(0, 0.11f), new(0.5f, 0.12f), new(0.5f, 0.17f), new(0.62f, 0.19f), new(0.62f, 0.1f)], 18))
        .Paint(Ink, Forms.Box(new(0, 0.12f, -0.25f), new(0.24f, 0.62f, 0.34f), 0.07f, 2, Maths.FromAngles(14, 0, 0)))
        .Metal("#B9C7D6", Forms.Tube([new(0, 0.26f, 0.02f), new(0, 0.1f, 0.08f), new(0, 0.1f, 0.26f), new(0, 0.26f, 0.3f)], 0.025f, 8), Forms.Box(new(0, 0.64f, -0.3f), new(0.06f, 0.12f, 0.12f), 0.02f));

    private static Casting PartyCap()
    {
        var cap = new Casting().Paint("#7B4DE0", Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(0, 0), new(0, 0.46f), new(1.15f, 0.02f)], 28))
            .Light("#FFD24A", Forms.Pebble(new(0, 1.2f, 0), new(0.26f, 0.26f, 0.26f), 2, 0, 14, 10))
            .Paint(Accent, Forms.Lathe(Vector3.Zero, Vector3.UnitY, [new(-0.02f, 0.42f), new(-0.02f, 0.54f), new(0.06f, 0.54f), new(0.08f, 0.44f)], 28));
        string[] dots = ["#FFD24A", "#35B4FF", "#FF4B9E"];
        for (var i = 0; i < 14; i++)
        {
            // Dots climb from 0.16 to 0.94 while they go round by 2.4 radians, about 137 degrees,
            // each time. That spreads them over the cone without visible columns.
            var (height, angle) = (0.16f + 0.06f * i, i * 2.4f);
            // Follows the slope of the cone, which narrows from 0.46 to 0.02 over a height of
            // 1.15. Taking off 0.4 instead of 0.44 lets the upper dots stand out a little more: at
            // 0.94 the radius is 0.133 against the cone's 0.1.
            var radius = 0.46f - 0.4f * height / 1.15f;
            cap.Paint(dots[i % 3], Forms.Pebble(new(MathF.Cos(angle) * radius, height, MathF.Sin(angle) * radius), new(0.11f, 0.11f, 0.11f), 2, 0, 8, 6));
        }
        return cap;
    }

    /// <summary>A car as children draw it.</summary>
    private static Casting Sedan(string paint, string trim, string glass, float round) => Wheels(new Casting()
        .Paint(paint, Forms.Box(new(0, 0.62f, 0), new(1.62f, 0.5f, 4), round, 2), Forms.Box(new(0, 1.1f, -0.15f), new(1.4f, 0.5f, 1.9f), round, 2))
        .Paint(glass, Forms.Box(new(0, 1.12f, -0.15f), new(1.43f, 0.32f, 1.6f), 0), Forms.Box(new(0, 1.12f, -0.15f), new(1.2f, 0.32f, 1.94f), 0))
        .Paint(trim, Forms.Box(new(0, 0.46f, 2.03f), new(1.66f, 0.14f, 0.12f), 0.02f), Forms.Box(new(0, 0.46f, -2.03f), new(1.66f, 0.14f, 0.12f), 0.02f))
        .Light("#FFF3C8", Lamps(2.01f)).Light(Red, Lamps(-2.01f)));

    /// <summary>
    /// Describes the lamp at positive x only; Both provides the one on the other side. At 2.01 a
    /// lamp 0.04 thick reaches from 1.99 to 2.03, so it shows in front of a body that ends at 2.
    /// </summary>
    private static Patch Lamps(float z) => Forms.Box(new(0.6f, 0.72f, z), new(0.28f, 0.2f, 0.04f), 0).Both();

    /// <summary>
    /// Adds to the car it is given and returns that same one. The wheels' middle is as high as
    /// their radius, 0.33, so they stand on the ground at height 0.
    /// </summary>
    private static Casting Wheels(Casting car)
    {
        foreach (var z in (ReadOnlySpan<float>)[1.25f, -1.25f])
            car.Paint(Ink, Forms.Lathe(new(0.62f, 0.33f, z), Vector3.UnitX, [new(0, 0), new(0, 0.33f), new(0.2f, 0.33f), new(0.2f, 0)], 18).Both());
        return car;
    }

    private static Casting Blocks()
    {
        const float Side = 0.4f;
        string[] colors = ["#5FA84A", "#6DB957", "#4F9140"];
        // The heights of the car in blocks, from the end of the bonnet to the tail.
        int[] heights = [2, 2, 2, 4, 4, 4, 4, 2, 2, 2];
        var car = new Casting();
        for (var z = 0; z < heights.Length; z++)
            for (var y = 0; y < heights[z]; y++)
                for (var x = 0; x < 4; x++)
                {
                    // The third layer is glass on its outer sides only: the two outer columns, and
                    // rows 3 and 6, the first and last of the cabin. These rows follow from
                    // heights and have to move with the cabin.
                    var isGlass = y == 2 && (x is 0 or 3 || z is 3 or 6);
                    // Row 0 is the front, at 1.8 along z, and row 9 the tail, at -1.8. The shade
                    // comes from a fixed sum, so the car looks the same each time: x 1, y 1, z 2
                    // give 20, which leaves 2, the third green. Blocks fill 98 percent of their
                    // space, so thin gaps part them.
                    car.Paint(isGlass ? "#9AD8F2" : y < 1 ? "#7A5A3C" : colors[(x * 7 + y * 3 + z * 5) % 3], Forms.Box(new((x - 1.5f) * Side, 0.5f + y * Side, (4.5f - z) * Side), new(Side * 0.98f), 0));
                }
        foreach (var z in (ReadOnlySpan<float>)[1.2f, -1.2f]) car.Paint(Ink, Forms.Box(new(0.72f, 0.32f, z), new(0.3f, 0.62f, 0.62f), 0).Both());
        return car;
    }

    private static Casting Wedge()
    {
        // Here x runs along the car and y is the height. The body and the neon tubes use the same
        // points, so a change of the outline moves both; the tubes lie 0.02 outside the body's
        // flanks.
        Vector2[] side = [new(-2, 0.35f), new(2.1f, 0.35f), new(2.1f, 0.5f), new(0.4f, 0.95f), new(-0.5f, 1.2f), new(-1.5f, 1.15f), new(-2, 0.95f)];
        var car = new Casting().Paint("#1C2140", Forms.Plate(Vector3.Zero, Vector3.UnitZ, Vector3.UnitY, side, 1.7f));
        // Neon along its edges.
        foreach (var x in (ReadOnlySpan<float>)[-0.87f, 0.87f]) car.Light("#3DF2FF", Forms.Tube([.. side.Select(point => new Vector3(x, point.Y, point.X))], 0.03f, 6, closed: true));
        // The bars lie half outside the tail at -2 and the nose at 2.1, or the body would hide
        // them.
        car.Light("#FF3DBE", Forms.Box(new(0, 0.62f, -2.02f), new(1.5f, 0.1f, 0.05f), 0), Forms.Box(new(0, 0.46f, 2.12f), new(1.4f, 0.06f, 0.05f), 0));
        return Wheels(car);
    }

    /// <summary>The word CAR in large letters on wheels.</summary>
    private static Casting Letters()
    {
        // Each 1 becomes a block. Letters are four columns wide with an empty one between, so
        // columns 4 and 9 are the borders at which the colour changes. Column 0 lies at the front,
        // at 1.885 along z.
        string[] rows = ["0110 0110 1110", "1001 1001 1001", "1000 1111 1110", "1001 1001 1010", "0110 1001 1001"];
        var car = new Casting();
        for (var row = 0; row < rows.Length; row++)
            for (var column = 0; column < rows[row].Length; column++)
                if (rows[row][column] == '1')
                    car.Paint(column < 5 ? Accent : column < 10 ? White : "#35B4FF", Forms.Box(new(0, 1.62f - row * 0.29f, (6.5f - column) * 0.29f), new(1.4f, 0.285f, 0.285f), 0.01f));
        return Wheels(car);
    }
}
