using Orvo.Workshop.Mapmaking.Sights;

namespace Orvo.Workshop.Mapmaking.Props;

// Things of a fair that comes to town for a few days.
internal static partial class PropShop
{
    /// <summary>A circus tent: a striped roof and walls, a flag on top, and lights around the rim.</summary>
    private static Prop BigTop(int seed)
    {
        const float Radius = 13, Wall = 4.6f, Top = 15;
        return Prop.Make(Sight.Building, clay => Build(clay, 32, 8), clay => Build(clay, 16, 4)) with
        { Solid = new Vector3(19, 9, 19), Surface = "Rubber", Radius = Radius + 1, Lamp = new Vector3(0, 5, Radius + 3), LampRange = 24 };

        void Build(Clay clay, int sides, int rings)
        {
            var (bold, light) = Stripes[seed];
            // Cloth sags between its ring and its tip.
            var roof = Shapes.Turn("Roof", sides, rings + 1, ring =>
            {
                var share = ring / (float)rings;
                return (new Vector2(0.3f + share * Radius, Top - (Top - Wall) * MathF.Pow(share, 0.62f)), Vector2.Normalize(new Vector2(0.7f, 0.8f)));
            });
            var wall = Shapes.Turn("Wall", sides, 2, ring => (new Vector2(Radius - 0.4f, ring == 0 ? Wall + 0.1f : -0.4f), Vector2.UnitX));
            clay.Of("Balloon").Add(Striped(roof, sides, bold, light), Matrix4x4.Identity, "#FFFFFF").Add(Striped(wall, sides, light, bold), Matrix4x4.Identity, "#FFFFFF");
            clay.Of("Toy").Post(Cream, new Vector3(0, Top - 0.5f, 0), 0.14f, 4.5f, 5).Box(bold, new Vector3(1.3f, Top + 3.2f, 0), new Vector3(2.5f, 1.3f, 0.06f), 12)
                .Box("#2A1B2E", new Vector3(0, 1.7f, Radius - 0.4f), new Vector3(4, 3.8f, 0.5f)).Box("#F5BC1E", new Vector3(0, 3.9f, Radius - 0.3f), new Vector3(5, 0.8f, 0.7f));
            if (sides < 20) return;
            for (var i = 0; i < 16; i++)
            {
                var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / 16);
                clay.Of("Lamps").Ball(i % 2 == 0 ? "#FFE2A8" : "#FF9AD0", new Vector3(sin * (Radius + 0.1f), Wall + 0.2f, cos * (Radius + 0.1f)), new Vector3(0.2f), 6);
            }
        }
    }

    /// <summary>Spectators close to the road, behind a low board.</summary>
    private static Prop Watchers(int seed)
    {
        // Filled while the full form is made, which comes before the simple one.
        var simple = new List<(string Shirt, Vector3 Foot)>();
        return Prop.Make(Sight.Dressing, clay =>
        {
            var random = new Random(seed * 7 + 3);
            for (var i = 0; i < 6; i++)
            {
                var foot = new Vector3(i * 0.78f - 1.95f, 0, -0.8f - i % 2 * 0.7f);
                simple.Add((Fans.Stand(clay, foot, random), foot));
            }
            Board(clay, Sponsors[seed], 4.8f, 0.9f, 0.55f);
        }, clay =>
        {
            // From afar, every two spectators are drawn as one box.
            for (var i = 0; i < simple.Count; i += 2) clay.Box(simple[i].Shirt, simple[i].Foot + new Vector3(0.3f, 0.85f, 0), new Vector3(0.9f, 1.6f, 0.3f));
            Board(clay, Sponsors[seed], 4.8f, 0.9f, 0.55f);
        }) with
        { Solid = new Vector3(4.8f, 1.2f, 0.3f), Radius = 2.4f };
    }

    /// <summary>
    /// A line of little flags, a little more than a metre high, from its stick to that of the next line in the row. It marks the edge of the road and shows
    /// players how fast they drive.
    /// </summary>
    private static Prop Pennants(int seed)
    {
        const float Half = 2.5f, Top = 1.15f;
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Post("#FBF7EE", new Vector3(-Half, -0.2f, 0), 0.05f, Top + 0.3f, 5);
            Flags(clay, 8);
        }, clay => Flags(clay, 4)) with
        { Surface = "Rubber", Breaks = (4, new Vector3(Half * 2, Top, 0.1f)), Radius = 0.4f };

        void Flags(Clay clay, int count)
        {
            for (var i = 0; i < count; i++)
            {
                var (a, b) = (Line(i / (float)count), Line((i + 1f) / count));
                // The flags shine from both sides, as light falls through them.
                clay.Blade(SummerCloths[(i + seed) % 5], (a + b) / 2, (a + b) / 2 - Vector3.UnitY * 0.55f, Vector3.Distance(a, b));
            }
        }

        static Vector3 Line(float share) => new((share * 2 - 1) * Half, Top - 0.7f * share * (1 - share), 0);
    }
}
