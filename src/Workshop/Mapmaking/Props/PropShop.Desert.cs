namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    /// <summary>Rocks that have broken off a wall and lie at its foot.</summary>
    private static Prop Rubble(int seed)
    {
        string[] tones = ["#F3DCCB", "#D3B29F", "#FFE9D8", "#DDBBA6"];
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Of("Rock").Lump(tones[seed % 4], new Vector3(0, 0.5f, 0), new Vector3(1.5f, 1.1f, 1.25f), seed + 40, 7, 0.4f);
            for (var i = 0; i < 4; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 1.9f + seed);
                clay.Lump(tones[(seed + i) % 4], new Vector3(sin * 1.9f, 0.12f, cos * 1.7f), new Vector3(0.75f, 0.6f, 0.6f) * (1 - i * 0.14f), seed * 7 + i, 5,
                    0.5f);
            }
        }, clay => clay.Of("Rock").Lump(tones[seed % 4], new Vector3(0, 0.4f, 0), new Vector3(1.9f, 1.2f, 1.5f), seed + 40, 4, 0.5f)) with
        { Solid = new Vector3(2.2f, 1.4f, 1.8f), Radius = 1.9f };
    }

    /// <summary>A crooked trunk whose branches end in tufts of spikes.</summary>
    private static Prop Yucca(int seed)
    {
        const string Bark = "#8A6F55";
        string[] greens = ["#7F8B4C", "#8E9556", "#6F7F48"];
        var fork = new Vector3(0.1f, 1.5f + seed % 3 * 0.3f, 0);
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Bar(Bark, -Vector3.UnitY * 0.2f, fork, 0.19f, 5, 0.15f);
            foreach (var end in Ends())
            {
                clay.Of("Plain").Bar(Bark, fork - Vector3.UnitY * 0.1f, end, 0.13f, 4, 0.1f).Of("Leaves");
                for (var i = 0; i < 9; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * 2.399f);
                    clay.Blade(greens[(i + seed) % 3], end, end + new Vector3(sin * 0.52f, 0.62f - i * 0.1f, cos * 0.52f), 0.2f);
                }
            }
        }, clay =>
        {
            clay.Bar(Bark, Vector3.Zero, fork, 0.17f, 3);
            foreach (var end in Ends()) clay.Of("Leaves").Lump(greens[seed % 3], end, new Vector3(0.42f, 0.38f, 0.42f), seed, 4, 0.2f);
        }) with
        { Solid = new Vector3(0.4f, 2.4f, 0.4f), Surface = "Wood" };

        IEnumerable<Vector3> Ends()
        {
            for (var i = 0; i < 3 + seed % 3; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 2.1f + seed);
                yield return fork + new Vector3(sin * (0.7f + i % 2 * 0.3f), 0.75f + i % 3 * 0.4f, cos * (0.7f + i % 2 * 0.3f));
            }
        }
    }

    private static Prop Agave(int seed) => Prop.Make(Sight.Small, clay =>
    {
        clay.Of("Leaves");
        for (var i = 0; i < 13; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.399f + seed);
            var lean = 0.3f + i * 0.045f;
            clay.Blade(i % 3 == 0 ? "#9DB29A" : "#7E9A86", new Vector3(sin, 0, cos) * 0.06f, new Vector3(sin * lean, 0.95f - lean * 0.75f, cos * lean), 0.2f);
        }
    });

    /// <summary>A prickly pear: flat pads that grow out of each other, with red fruit on the highest.</summary>
    private static Prop PricklyPear(int seed) => Prop.Make(Sight.Small, clay =>
    {
        for (var i = 0; i < 6; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.2f + seed);
            var (at, size) = (new Vector3(sin * (0.15f + i % 3 * 0.2f), 0.28f + i / 3 * 0.48f, cos * 0.32f), new Vector3(0.3f, 0.36f, 0.1f));
            clay.At(at, i * 70 + seed * 30, 0, (i % 3 - 1) * 22).Ball(i % 2 == 0 ? "#6F8A4B" : "#7E9655", Vector3.Zero, size, 6);
            if (i > 2) clay.Box("#C4425A", new Vector3(0, 0.38f, 0), new Vector3(0.1f, 0.12f, 0.1f));
        }
    });
}
