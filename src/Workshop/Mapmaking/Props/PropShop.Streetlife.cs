/*
 * Builds the furniture of town streets: a steam vent, stalls, a kiosk, strings of bulbs, flower
 * beds, folding boards and bicycles. The builders add shapes to a Clay, where Of sets the material
 * and At the place and turn for what follows, so the order of calls matters. Seeds choose colours,
 * posters and jokes; some lists are indexed with the seed itself and others through a modulo. The
 * bicycle wheel is put together corner by corner, once, and the bikes share that mesh.
 */
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    /// <summary>
    /// MarketStall indexes this with the seed itself, so its seed has to be 0 to 4; Bikes wraps
    /// with a modulo of 5, which has to match the length.
    /// </summary>
    private static readonly string[] Cloths = ["#D8472F", "#2F7F78", "#F2B01E", "#2F5F8F", "#C2557A"];

    public const float VentHeight = 2.3f;

    /// <summary>A striped chimney over a leaking pipe below the street.</summary>
    private static Prop SteamVent { get; } = Prop.Make(Sight.Small, clay =>
    {
        clay.Post("#38383B", Vector3.Zero, 0.5f, 0.06f, 10);
        // Five bands of 2.3 / 5 = 0.46 stand on each other without gaps, and the odd number puts
        // orange at both ends.
        for (var i = 0; i < 5; i++) clay.Post(i % 2 == 0 ? "#FF7A1A" : "#F1EEE6", new Vector3(0, i * VentHeight / 5, 0), 0.3f, VentHeight / 5, 8);
    }) with
    // The wide radius keeps tree crowns out of the steam.
    { Solid = new Vector3(0.6f, VentHeight, 0.6f), Surface = "Metal", Radius = 2.4f };

    /// <summary>A counter full of fruit under striped cloth, with a lamp along its front.</summary>
    private static Prop MarketStall(int seed)
    {
        string[] fruits = ["#E0562F", "#F2C14E", "#7FA23E", "#B8324A", "#E88A2E"];
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Box("#9B6E45", new Vector3(0, 0.45f, 0.2f), new Vector3(3.2f, 0.9f, 1.2f));
            // The offset 1.17 is 1.5 * 0.78, which centres the four crates. The fruit has the same
            // tilt but sits 7 cm higher, so it shows above the crate.
            for (var i = 0; i < 4; i++)
                clay.Box("#7A5334", new Vector3(i * 0.78f - 1.17f, 0.98f, 0.25f), new Vector3(0.72f, 0.16f, 1.1f), 0, 8)
                    .Box(fruits[(seed + i) % 5], new Vector3(i * 0.78f - 1.17f, 1.05f, 0.25f), new Vector3(0.62f, 0.16f, 0.98f), 0, 8);
            // The pole tops follow the 9 degree slope of the cloth, which is near 2.42 at z = 0.95
            // and 2.71 at z = -0.9; the poles end at 2.4 and 2.7. Change the slope and the poles
            // together.
            foreach (var x in (ReadOnlySpan<float>)[-1.7f, 1.7f]) clay.Box("#E9E4D6", new Vector3(x, 1.2f, 0.95f), new Vector3(0.07f, 2.4f, 0.07f))
                .Box("#E9E4D6", new Vector3(x, 1.35f, -0.9f), new Vector3(0.07f, 2.7f, 0.07f));
            for (var i = 0; i < 6; i++)
                clay.Box(i % 2 == 0 ? Cloths[seed] : "#F3EDDF", new Vector3(i * 0.62f - 1.55f, 2.55f, 0.1f), new Vector3(0.62f, 0.06f, 2.5f), 0, 9);
            clay.Of("Lamps").Box("#FFE2B0", new Vector3(0, 2.28f, 0.9f), new Vector3(3, 0.08f, 0.08f));
        }, clay => clay.Box("#9B6E45", new Vector3(0, 0.5f, 0.2f), new Vector3(3.2f, 1, 1.2f))
            .Box(Cloths[seed], new Vector3(0, 2.55f, 0.1f), new Vector3(3.7f, 0.1f, 2.5f), 0, 9)) with
        { Solid = new Vector3(3.4f, 2.2f, 1.9f), Surface = "Wood", Radius = 2, Lamp = new Vector3(0, 2.1f, 1.2f), LampRange = 8 };
    }

    /// <summary>A kiosk with newspapers and posters.</summary>
    private static Prop Kiosk(int seed) => Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post("#2E5A50", Vector3.Zero, 1.35f, 0.9f, 8).Post("#9A7350", new Vector3(0, 0.9f, 0), 1.25f, 1.4f, 8)
            .Post("#2E5A50", new Vector3(0, 2.3f, 0), 1.75f, 0.25f, 8).Post("#3E6F6A", new Vector3(0, 2.55f, 0), 1.6f, 0.9f, 8, 0.1f)
            .Ball("#E9B724", new Vector3(0, 3.5f, 0), new Vector3(0.16f), 6);
        clay.Of("Posters");
        // The extra 22.5 degrees puts the posters on the flat sides between the corners of the
        // octagon. With seed 1, side 2 asks for poster 3 + 10 = 13, and the modulo brings that
        // into range.
        for (var side = 0; side < 8; side++) clay.At(Vector3.Zero, side * 45 + 22.5f)
            .Add(Posters.Narrow((seed * 3 + side * 5) % Posters.NarrowCount, 0.5f, 1.3f), Matrix4x4.CreateTranslation(0, 1.6f, 1.3f), "#FFFFFF");
        // At is set back first, or the lamp ring would keep the turn of the last poster.
        clay.At(Vector3.Zero).Of("Lamps").Post("#FFE2B0", new Vector3(0, 2.2f, 0), 1.4f, 0.09f, 8);
    }, clay => clay.Post("#9A7350", Vector3.Zero, 1.3f, 2.3f, 5).Post("#2E5A50", new Vector3(0, 2.3f, 0), 1.75f, 1.1f, 5, 0.1f)) with
    { Solid = new Vector3(2.4f, 2.6f, 2.4f), Surface = "Wood", Radius = 1.5f, Lamp = new Vector3(0, 2.1f, 1.9f), LampRange = 8 };

    /// <summary>Bulbs on a line from one side of the street to the other, high enough for trucks to pass below.</summary>
    private static Prop Garland(int seed, float across)
    {
        string[] bulbs = ["#FFE2A8", "#FF9A50", "#FFE2A8", "#FF50E8", "#FFE2A8", "#2FA0FF"];
        return Prop.Make(Sight.Dressing, clay => Hang(clay, 9, 0.15f, 0.02f), clay => Hang(clay, 4, 0.3f, 0)) with
        { Solid = new Vector3(0.2f, 4, 0.2f), Surface = "Metal", Lamp = new Vector3(0, 5.5f, across / 2), LampRange = 12, Radius = 0.4f };

        // The line is left out where it has no radius.
        void Hang(Clay clay, int count, float size, float lineRadius)
        {
            foreach (var z in (ReadOnlySpan<float>)[0, across]) clay.Of("Plain").Post(DarkSteel, new Vector3(0, 0, z), 0.07f, 7.2f, 3);
            for (var i = 0; i < count; i++)
            {
                // The float arithmetic matters, as whole numbers would divide to 0. Each bulb has
                // its own stretch of line: of nine, bulb 4 spans t = 4/9 to 5/9 and hangs in
                // mid-street.
                var (a, b) = (Line(i / (float)count), Line((i + 1f) / count));
                if (lineRadius > 0) clay.Of("Plain").Bar("#23282E", a, b, lineRadius, 3);
                clay.Of("Lamps").Box(bulbs[(i + seed) % 6], (a + b) / 2 - Vector3.UnitY * 0.14f, new Vector3(size, size * 1.4f, size));
            }
        }

        // A parabola with no sag at the posts and the most halfway: 7.1 - 4.8 * 0.25 = 5.9.
        Vector3 Line(float t) => new(0, 7.1f - 4.8f * t * (1 - t), t * across);
    }

    private static Prop FlowerBed(int seed)
    {
        string[] flowers = ["#E0562F", "#F2C14E", "#D9648C", "#F3EFE4", "#8D6BC0"];
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Box("#B8AFA0", new Vector3(0, 0.2f, 0), new Vector3(5, 0.4f, 1.8f)).Box("#5E4B3A", new Vector3(0, 0.4f, 0), new Vector3(4.7f, 0.06f, 1.5f))
                .Of("Leaves");
            // Two rows of six, with i % 6 as the column and i / 6 as the row. Every third ball is
            // green; the others shift the colour by (i % 3) * i, so seed 1 and i = 5 give (1 + 10)
            // % 5 = 1.
            for (var i = 0; i < 12; i++) clay.Ball(i % 3 == 0 ? "#6A8A42" : flowers[(seed + i % 3 * i) % 5],
                new Vector3(i % 6 * 0.78f - 1.95f, 0.5f, i / 6 * 0.7f - 0.35f), new Vector3(0.42f, 0.26f + i % 3 * 0.05f, 0.36f), 5);
        }, clay => clay.Box("#B8AFA0", new Vector3(0, 0.2f, 0), new Vector3(5, 0.4f, 1.8f)).Of("Leaves")
            .Box(flowers[seed], new Vector3(0, 0.5f, 0), new Vector3(4.5f, 0.3f, 1.3f))) with
        { Solid = new Vector3(5, 0.7f, 1.8f), Radius = 2.6f };
    }

    /// <summary>A folding board that a shop puts outside its door.</summary>
    private static Prop JokeBoard(int seed) => Prop.Make(Sight.Small, clay =>
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The back half is turned round, so the same tilt of -15 leans both tops together:
            // 0.17 - 0.56 * sin 15° leaves each about 2.5 cm from the middle. The sign is then
            // placed within this turned frame.
            clay.At(new Vector3(0, 0.55f, side * 0.17f), side < 0 ? 180 : 0, -15).Of("Plain").Box("#8A5F3C", Vector3.Zero, new Vector3(0.86f, 1.12f, 0.03f));
            clay.Of("Signs").Add(Signs.Joke(seed), Matrix4x4.CreateTranslation(0, 0, 0.02f), "#FFFFFF");
        }
    }) with
    { Radius = 0.5f };

    /// <summary>A bicycle's wheel with open spaces between its spokes, flat and the same from both sides.</summary>
    private static Mesh BikeWheel { get; } = MakeBikeWheel();

    /// <summary>
    /// Angles are counted in parts, each a twelfth of a turn, so one call of Ring covers 30
    /// degrees.
    /// </summary>
    private static Mesh MakeBikeWheel()
    {
        const int Sides = 12;
        var page = new MeshPage();
        for (var i = 0; i < Sides; i++)
        {
            Ring(i, 0.33f, 0.285f, "#23262A");
            Ring(i, 0.285f, 0.262f, "#C9CED3");
            // A spoke runs right across, from part i to the opposite i + 6. Its ends at 0.27 lie
            // within the rim's band of 0.262 to 0.285, so they touch it.
            if (i % 3 == 0) Both(Place(i - 0.08f, 0.27f), Place(i + 0.08f, 0.27f), Place(i + 6.08f, 0.27f), Place(i + 5.92f, 0.27f), "#A9AFB5");
        }
        return page.ToMesh();

        void Ring(int i, float outside, float inside, string color) =>
            Both(Place(i, outside), Place(i + 1, outside), Place(i + 1, inside), Place(i, inside), color);

        void Both(Vector3 a, Vector3 b, Vector3 c, Vector3 d, string color)
        {
            foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitX, -Vector3.UnitX])
            {
                int[] corners = [.. new[] { a, b, c, d }.Select(place => page.Corner(place + side * 0.012f, side, Vector2.Zero, Color.Hex(color)))];
                // Seen from the other side the same corners run the other way round, so without
                // this the quad would face inwards.
                if (side.X < 0) Array.Reverse(corners);
                page.Quad(corners[0], corners[1], corners[2], corners[3]);
            }
        }

        // The part may be a fraction, negative or above 12, since the angle just wraps. Part 0 is
        // the top and part 3 a quarter turn towards +Z.
        static Vector3 Place(float part, float radius)
        {
            var (sin, cos) = MathF.SinCos(part * MathF.Tau / Sides);
            return new Vector3(0, cos * radius, sin * radius);
        }
    }

    private static Prop Bikes(int seed) => Prop.Make(Sight.Small, clay =>
    {
        for (var i = 0; i < 3; i++)
        {
            var (x, paint) = (i * 0.7f - 0.7f, Cloths[(seed + i) % 5]);
            foreach (var z in (ReadOnlySpan<float>)[-0.52f, 0.52f]) clay.Add(BikeWheel, Matrix4x4.CreateTranslation(x, 0.34f, z), "#FFFFFF");
            Vector3 crank = new(x, 0.32f, -0.06f), saddle = new(x, 0.84f, -0.2f), head = new(x, 0.8f, 0.36f), rear = new(x, 0.34f, -0.52f);
            // A with expression copies the vector, so saddle and head keep their values while
            // tubes meet them lower or higher. The last pair is the fork, from the front hub up to
            // the handlebar.
            foreach (var (from, to) in new[] { (crank, saddle), (crank, head), (saddle with { Y = 0.74f }, head), (crank, rear), (rear, saddle with { Y = 0.72f }),
                (new(x, 0.34f, 0.52f), head with { Y = 0.98f }) }) clay.Bar(paint, from, to, 0.022f, 3);
            clay
                .Box("#23282E", new Vector3(x, 0.92f, -0.18f), new Vector3(0.14f, 0.06f, 0.28f))
                .Box("#55595D", new Vector3(x, 1, 0.42f), new Vector3(0.5f, 0.04f, 0.04f));
        }
    }) with
    { Radius = 1.1f };
}
