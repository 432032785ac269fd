namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    private static readonly string[] FirShades = ["#22392B", "#1F352C", "#283F2C", "#1E3328", "#2A402F"],
        FirLights = ["#47703F", "#3F6A42", "#527A43", "#3B6340", "#4C7446"];
    private static readonly string[] LarchLights = ["#E0A63A", "#EBB548", "#D6953A", "#F0BE52", "#DDA040"];

    private static Prop Fir(int seed) => Conifer(10 + seed * 1.5f, 2.3f + seed % 3 * 0.25f, FirShades[seed], FirLights[seed], seed);

    /// <summary>The last trees below the rock: smaller, and white on top.</summary>
    private static Prop SnowFir(int seed) => Conifer(6.5f + seed * 0.9f, 1.8f + seed % 3 * 0.2f, FirShades[seed], "#DCE6EE", seed);

    /// <summary>A larch in autumn: golden, before its needles fall.</summary>
    private static Prop Larch(int seed) => Conifer(8.5f + seed * 1.1f, 2 + seed % 3 * 0.2f, "#8F6A2C", LarchLights[seed], seed);

    /// <summary>Skirts of needles, one over the other, each dark inside and light where the young twigs are.</summary>
    /// <param name="wide">The radius of the lowest skirt.</param>
    private static Prop Conifer(float height, float wide, string shade, string light, int seed)
    {
        return Prop.Make(Sight.Forest,
            clay => clay.Of("Leaves").Add(Skirts(5, 12, true), Matrix4x4.Identity, "#FFFFFF"),
            clay => clay.Of("Leaves").Add(Skirts(2, 5, false), Matrix4x4.Identity, "#FFFFFF")) with
        {
            Distant = new Clay().Of("Leaves").Add(Skirts(1, 3, false), Matrix4x4.Identity, "#FFFFFF").Parts,
            Solid = new Vector3(0.5f, 4, 0.5f),
            Surface = "Wood",
            Radius = 0.9f,
        };

        Mesh Skirts(int count, int sides, bool isRagged)
        {
            var (dark, bright) = (Color.Hex(shade), Color.Hex(light));
            var page = new MeshPage();
            var foot = height * 0.11f;
            if (isRagged) Trunk(page, height * 0.8f);
            for (var skirt = 0; skirt < count; skirt++)
            {
                var (from, to) = (skirt / (float)count, (skirt + 1f) / count);
                var (low, top) = (foot + (height - foot) * from, foot + (height - foot) * Math.Min(1, to + 0.42f / count * (count > 2 ? 1.4f : 0.6f)));
                var radius = wide * MathF.Pow(1 - from, 0.85f);
                var lean = new Vector3(PlaneNoise.At(new Vector2(skirt, seed), 3), 0, PlaneNoise.At(new Vector2(seed, skirt), 4)) * (isRagged ? 0.12f : 0);
                // The tip faces as each side does, or near by as two sides together: leaves seen edge-on are not drawn, and a tip that faces the sky would be
                // missing for whoever looks up to it.
                var (edge, twigs) = (Enumerable.Range(0, sides).Select(Edge).ToArray(), Color.Lerp(dark, bright, 0.55f + 0.45f * from));
                var rim = edge.Select((place, side) => page.Corner(place, Facing(side), TreeCrown.Leafy, twigs)).ToArray();
                var tips = Enumerable.Range(0, sides).Select(side => Tip(Facing(isRagged ? side | 1 : side + 0.5f))).ToArray();
                for (var side = 0; side < sides; side++) page.Triangle(rim[(side + 1) % sides], tips[side], rim[side]);
                // Whoever looks into a skirt from below, or past a fold of it, sees its dark inside, and not what lies behind the tree.
                for (var side = 0; side < sides && isRagged; side++)
                    page.Triangle(Inside(edge[side], twigs), Inside(lean with { Y = top }, dark), Inside(edge[(side + 1) % sides], twigs));

                int Inside(Vector3 place, Color color) => page.Corner(place, Vector3.UnitY, TreeCrown.Inner, color);

                int Tip(Vector3 facing) => page.Corner(new Vector3(0, top, 0) + lean, facing, TreeCrown.Leafy,
                    Color.Lerp(dark, bright, skirt == count - 1 ? 0.9f : 0.12f + 0.3f * from));

                Vector3 Facing(float side)
                {
                    var (sin, cos) = MathF.SinCos((side + skirt * 0.5f) * MathF.Tau / sides + seed);
                    return Vector3.Normalize(new Vector3(sin, 0.45f, cos));
                }

                Vector3 Edge(int side)
                {
                    var (sin, cos) = MathF.SinCos((side + skirt * 0.5f) * MathF.Tau / sides + seed);
                    var ragged = isRagged ? 0.8f + 0.27f * (side % 2) + 0.16f * PlaneNoise.At(new Vector2(side * 3.1f, skirt), seed) : 1;
                    var sag = isRagged ? -0.09f * height / count * (side % 2) : 0;
                    return new Vector3(sin * radius * ragged, low + sag, cos * radius * ragged) + lean;
                }
            }
            return page.ToMesh();
        }
    }

    /// <summary>Three sides of bark that taper off. The trunk's ends are hidden, and whoever stands below sees the skirts hang on it.</summary>
    private static void Trunk(MeshPage page, float top)
    {
        for (var side = 0; side < 3; side++)
            page.Quad(Corner(side, -0.8f, 0.24f), Corner(side, top, 0.08f), Corner(side + 1, top, 0.08f), Corner(side + 1, -0.8f, 0.24f));

        int Corner(int side, float up, float thick)
        {
            var (sin, cos) = MathF.SinCos(-side % 3 * MathF.Tau / 3);
            return page.Corner(new Vector3(sin * thick, up, cos * thick), new Vector3(sin, 0, cos), Vector2.Zero, Color.Hex("#514036"));
        }
    }

    private static Prop Crag(int seed)
    {
        string[] tones = ["#B4B5B8", "#9FA1A6", "#C2BEB6", "#A9A7A2", "#B9BBC0"];
        var size = new Vector3(1.6f, 1.2f, 1.3f);
        return Prop.Make(Sight.Dressing,
            clay => clay.Of("Crag").Lump(tones[seed], new Vector3(0, 0.5f, 0), size, seed + 40, 7, 0.6f)
                .Lump(tones[(seed + 2) % 5], new Vector3(1.5f, 0.15f, 0.6f), size * 0.45f, seed + 60, 5, 0.5f),
            clay => clay.Of("Crag").Lump(tones[seed], new Vector3(0, 0.5f, 0), size, seed + 40, 5, 0.6f)) with
        { Solid = new Vector3(2.3f, 1.5f, 1.9f), Radius = 1.7f };
    }

    private static Prop Stones(int seed) => Prop.Make(Sight.Small, clay =>
    {
        clay.Of("Crag");
        for (var i = 0; i < 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + seed);
            clay.Lump(i % 2 == 0 ? "#A9A7A2" : "#C6C7CA", new Vector3(sin, 0.02f, cos) * (0.4f + i * 0.3f),
                new Vector3(0.24f, 0.16f, 0.2f) * (1 + i % 3 * 0.5f), seed * 5 + i, 4);
        }
    });

    /// <summary>Grass of a meadow, with a few flowers in it.</summary>
    private static Prop Flowers(int seed)
    {
        string[] tones = ["#FFD94A", "#FFFFFF", "#E86AA0", "#8E7BEA", "#FF9A3C"];
        return Prop.Make(Sight.Lush, clay =>
        {
            clay.Of("Leaves");
            for (var i = 0; i < 12; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 2.399f + seed);
                var away = 0.12f + i * 0.035f;
                var tip = new Vector3(sin * away, 0.16f + i % 4 * 0.05f, cos * away);
                clay.Blade(i % 2 == 0 ? "#7FA844" : "#95B84E", new Vector3(sin, -0.1f, cos) * (away * 0.7f), tip, 0.035f);
                if (i % 3 == 0) clay.Flower(tones[(seed + i / 6) % 5], tip, 0.05f);
            }
        });
    }

    /// <summary>High grass, up to a car's bumper, with a few flowers of one colour.</summary>
    private static Prop HighGrass(int seed) => Prop.Make(Sight.Lush, clay =>
    {
        string[] blades = ["#7FA844", "#93B04C", "#A9B45A", "#6E9A3E"], flowers = ["#E8402E", "#FFFFFF", "#FFD94A", "#7E7BEA", "#E8402E"];
        clay.Of("Leaves");
        for (var i = 0; i < 24; i++)
        {
            // In tufts of four that part towards their tips.
            var (sin, cos) = MathF.SinCos(i / 4 * 2.399f + seed);
            var (aside, ahead) = MathF.SinCos(i * 1.7f);
            var foot = new Vector3(sin, 0, cos) * (0.2f * (i / 4)) + new Vector3(aside, 0, ahead) * 0.04f;
            var tip = foot + new Vector3(aside * 0.11f, 0.24f + i % 5 * 0.055f, ahead * 0.11f);
            clay.Blade(blades[(i + seed) % 4], foot - Vector3.UnitY * 0.03f, tip, 0.04f);
            if (i % 8 == 1) clay.Flower(flowers[seed], tip, 0.055f);
        }
    }) with
    { Radius = 0.4f };

    /// <summary>Shows where the road lies when snow has covered it.</summary>
    private static Prop SnowPole { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        for (var i = 0; i < 6; i++) clay.Box(i % 2 == 0 ? "#D2382E" : "#F6F3EA", new Vector3(0, 0.2f + i * 0.42f, 0), new Vector3(0.09f, 0.42f, 0.09f));
    }, clay => clay.Box("#D2382E", new Vector3(0, 0.7f, 0), new Vector3(0.12f, 1.4f, 0.12f))
        .Box("#F6F3EA", new Vector3(0, 1.9f, 0), new Vector3(0.12f, 1, 0.12f)));

    /// <summary>Two rails between rough posts, 3 m long.</summary>
    private static Prop Fence { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        foreach (var x in (ReadOnlySpan<float>)[-1.4f, 0, 1.4f]) clay.Box("#7D664F", new Vector3(x, 0.4f, 0), new Vector3(0.15f, 1.5f, 0.15f));
        clay.Box("#8F7659", new Vector3(0, 0.95f, 0.08f), new Vector3(3.1f, 0.13f, 0.06f), 0, 0, 1.5f)
            .Box("#866D52", new Vector3(0, 0.55f, 0.08f), new Vector3(3.1f, 0.13f, 0.06f), 0, 0, -1);
    }, clay => clay.Box("#8F7659", new Vector3(0, 0.75f, 0), new Vector3(3.1f, 0.5f, 0.06f))) with
    { Radius = 1.5f };

    /// <summary>Firewood between two posts, under a small roof.</summary>
    private static Prop LogPile(int seed) => Prop.Make(Sight.Dressing, clay =>
    {
        string[] ends = ["#D8B083", "#C99C6E", "#E2BE92"];
        for (var row = 0; row < 4; row++)
            for (var i = 0; i < 8 - row % 2; i++)
                clay.Bar(ends[(i + row + seed) % 3], new Vector3((i - 3.5f + row % 2 * 0.5f) * 0.4f, 0.2f + row * 0.35f, -0.7f),
                    new Vector3((i - 3.5f + row % 2 * 0.5f) * 0.4f, 0.2f + row * 0.35f, 0.7f), 0.2f, 6);
        foreach (var x in (ReadOnlySpan<float>)[-1.75f, 1.75f]) clay.Post("#6A5545", new Vector3(x, -0.2f, 0), 0.09f, 2, 5);
        clay.Box("#7A4A3C", new Vector3(0, 1.85f, 0), new Vector3(4, 0.08f, 1.9f), 0, 6);
    }, clay => clay.Box("#C99C6E", new Vector3(0, 0.75f, 0), new Vector3(3.4f, 1.5f, 1.4f))
        .Box("#7A4A3C", new Vector3(0, 1.85f, 0), new Vector3(4, 0.1f, 1.9f))) with
    { Solid = new Vector3(3.6f, 1.8f, 1.5f), Surface = "Wood", Radius = 2 };

    private static Prop Cow(int seed)
    {
        var (coat, patch) = seed % 2 == 0 ? ("#F1EAE0", "#8A5132") : ("#9A6440", "#F1EAE0");
        var grazes = seed % 3 != 1;
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Ball(coat, new Vector3(0, 1.02f, 0), new Vector3(0.4f, 0.42f, 0.86f), 9)
                .Ball(patch, new Vector3(0.12f, 1.12f, -0.25f), new Vector3(0.32f, 0.35f, 0.42f), 7)
                .Ball(patch, new Vector3(-0.15f, 1.1f, 0.42f), new Vector3(0.29f, 0.33f, 0.3f), 7);
            foreach (var x in (ReadOnlySpan<float>)[-0.23f, 0.23f])
                foreach (var z in (ReadOnlySpan<float>)[-0.6f, 0.55f]) clay.Post(coat, new Vector3(x, -0.05f, z), 0.085f, 0.85f, 5, 0.12f);
            var head = grazes ? new Vector3(0.05f, 0.42f, 1.35f) : new Vector3(0.12f, 1.5f, 1.2f);
            clay.Bar(coat, new Vector3(0, 1.15f, 0.7f), head, 0.22f, 6, 0.15f).Ball(patch, head, new Vector3(0.16f, 0.17f, 0.27f), 7)
                .Ball("#E3B9A2", head + new Vector3(0, -0.05f, 0.22f), new Vector3(0.11f, 0.09f, 0.08f), 6)
                .Bar("#EDE3D0", head + new Vector3(-0.1f, 0.12f, -0.08f), head + new Vector3(-0.26f, 0.27f, -0.02f), 0.03f, 4, 0.01f)
                .Bar("#EDE3D0", head + new Vector3(0.1f, 0.12f, -0.08f), head + new Vector3(0.26f, 0.27f, -0.02f), 0.03f, 4, 0.01f)
                .Bar(patch, new Vector3(0, 1.25f, -0.82f), new Vector3(0.05f, 0.55f, -0.98f), 0.03f, 4);
        }, clay => clay.Box(coat, new Vector3(0, 1, 0), new Vector3(0.7f, 0.75f, 1.6f))
            .Box(patch, new Vector3(0, 0.75f, 1.1f), new Vector3(0.3f, 0.5f, 0.6f))) with
        { Solid = new Vector3(0.8f, 1.4f, 1.9f), Surface = "Wood", Radius = 1.3f };
    }
}
