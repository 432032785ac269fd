namespace Orvo.Workshop.Mapmaking.Props;

// Things for a day by the sea.
internal static partial class PropShop
{
    private static readonly string[] SummerCloths = ["#E8452F", "#F7B51E", "#1E9FD6", "#EF6FA0", "#2FB58A"];

    private static Prop Palm(int seed)
    {
        const string Bark = "#A08A6C", Rings = "#8A7458";
        string[] greens = ["#5E9A3A", "#6FA842", "#4F8A38"];
        var (height, lean) = (5.6f + seed * 0.55f, 0.5f + seed % 3 * 0.55f);
        var crown = Stem(1);
        return Prop.Make(Sight.Dressing, clay =>
        {
            for (var i = 0; i < 7; i++) clay.Bar(i % 2 == 0 ? Bark : Rings, Stem(i / 7f), Stem((i + 1) / 7f), 0.23f - i * 0.012f, 7, 0.2f - i * 0.012f);
            foreach (var nut in (ReadOnlySpan<Vector3>)[new(0.16f, -0.16f, 0.1f), new(-0.18f, -0.18f, 0.04f), new(0.02f, -0.2f, -0.18f)]) clay.Ball("#6B4A2E", crown + nut, new Vector3(0.13f), 6);
            clay.Of("Leaves");
            for (var i = 0; i < 10; i++) Frond(clay, i, 9);
        }, clay =>
        {
            clay.Bar(Bark, Stem(0), Stem(0.5f), 0.2f, 4).Bar(Bark, Stem(0.5f), crown, 0.17f, 4).Of("Leaves");
            for (var i = 0; i < 10; i += 2) Frond(clay, i, 3);
        }) with
        { Solid = new Vector3(0.5f, 4, 0.5f), Surface = "Wood", Radius = 0.8f };

        Vector3 Stem(float share) => new(lean * share * share, height * share - 0.2f, 0);

        // Leaves on both sides of a rib that bends down under their weight.
        void Frond(Clay clay, int number, int leaves)
        {
            var (sin, cos) = MathF.SinCos(number * 2.399f + seed);
            var (away, side, steep) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin), number % 3 * 0.35f);
            for (var i = 0; i < leaves; i++)
            {
                var (share, next) = (i / (float)leaves, (i + 1.4f) / leaves);
                var length = 1.25f * MathF.Sin(MathF.PI * (0.18f + 0.74f * share));
                foreach (var sign in (ReadOnlySpan<int>)[-1, 1])
                    clay.Blade(greens[(number + i) % 3], Rib(share), Rib(next) + side * (sign * length * 0.62f) - Vector3.UnitY * (length * 0.34f), 3.4f / leaves);
            }

            Vector3 Rib(float share) => crown + away * (2.9f * share) + Vector3.UnitY * (share * (1.5f - steep) - 2.5f * share * share);
        }
    }

    /// <summary>A parasol between two empty loungers.</summary>
    private static Prop Parasol(int seed)
    {
        var cloth = SummerCloths[seed];
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Bar("#F1ECE0", Vector3.Zero, new Vector3(0.16f, 2.6f, 0), 0.03f);
            Roof(clay, 10);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Box("#F4EFE4", new Vector3(side * 1.15f, 0.3f, 0.2f), new Vector3(0.68f, 0.07f, 1.5f))
                    .Box(side > 0 ? cloth : SummerCloths[(seed + 2) % 5], new Vector3(side * 1.15f, 0.345f, 0.2f), new Vector3(0.56f, 0.03f, 1.46f))
                    .Box("#F4EFE4", new Vector3(side * 1.15f, 0.54f, -0.76f), new Vector3(0.68f, 0.07f, 0.72f), pitch: 42)
                    .Box("#C9B58E", new Vector3(side * 1.15f, 0.14f, 0.3f), new Vector3(0.6f, 0.28f, 1));
            clay.Ball(SummerCloths[(seed + 1) % 5], new Vector3(0.1f, 0.26f, 1.35f), new Vector3(0.26f), 8)
                .Ball("#FFFFFF", new Vector3(0.1f, 0.27f, 1.35f), new Vector3(0.27f, 0.1f, 0.27f), 8);
        }, clay => Roof(clay.Bar("#F1ECE0", Vector3.Zero, new Vector3(0.16f, 2.4f, 0), 0.04f, 3), 6)) with
        { Solid = new Vector3(2.6f, 2.4f, 1.6f), Surface = "Rubber", Weight = 25, Radius = 1.6f };

        void Roof(Clay clay, int sides)
        {
            var top = new Vector3(0.17f, 2.72f, 0);
            for (var i = 0; i < sides; i++)
            {
                var mesh = new Mesh { Positions = [top, Rim(i), Rim(i + 1)], Triangles = [[0, 1, 2, 2, 1, 0]] };
                clay.Add(Clay.Faceted(mesh), Matrix4x4.Identity, i % 2 == 0 ? cloth : "#FBF7EE");
            }

            Vector3 Rim(int corner)
            {
                var (sin, cos) = MathF.SinCos(corner * MathF.Tau / sides);
                return top + new Vector3(sin * 1.55f, -0.52f - 0.1f * cos, cos * 1.55f);
            }
        }
    }

    /// <summary>A painted hut for towels and swimsuits.</summary>
    private static Prop BeachHut(int seed)
    {
        const float Wide = 2.6f, Deep = 2.8f, Wall = 2.3f, Pitch = 34;
        return Prop.Make(Sight.Dressing, clay =>
        {
            House(clay);
            for (var i = -2; i <= 2; i++) clay.Box("#FBF7EE", new Vector3(i * 0.52f, 0.2f + Wall / 2, Deep / 2 + 0.01f), new Vector3(0.24f, Wall, 0.03f));
            clay.Box("#FBF7EE", new Vector3(0, 1.2f, Deep / 2 + 0.03f), new Vector3(1.14f, 2.04f, 0.05f))
                .Box(SummerCloths[(seed + 2) % 5], new Vector3(0, 1.18f, Deep / 2 + 0.06f), new Vector3(0.96f, 1.92f, 0.05f))
                .Ball("#F5D27A", new Vector3(0.36f, 1.15f, Deep / 2 + 0.11f), new Vector3(0.05f), 6);
            clay.Box("#C2A77E", new Vector3(0, 0.12f, Deep / 2 + 0.5f), new Vector3(Wide, 0.14f, 1))
                .Box("#C2A77E", new Vector3(0, 0.03f, Deep / 2 + 1.15f), new Vector3(1.2f, 0.1f, 0.4f));
        }, House) with
        { Solid = new Vector3(Wide, 3, Deep), Surface = "Wood", Radius = 2 };

        void House(Clay clay)
        {
            clay.Box(SummerCloths[seed], new Vector3(0, 0.2f + Wall / 2, 0), new Vector3(Wide, Wall, Deep));
            var gable = new Mesh
            {
                Positions = [new(-Wide / 2, 0, 0), new(0, Wide / 2 * MathF.Tan(Pitch * Maths.ToRadians), 0), new(Wide / 2, 0, 0)],
                Triangles = [[0, 1, 2, 2, 1, 0]],
            };
            foreach (var end in (ReadOnlySpan<int>)[-1, 1])
            {
                clay.Add(Clay.Faceted(gable), Matrix4x4.CreateTranslation(0, 0.2f + Wall, end * Deep / 2), SummerCloths[seed]);
                clay.Box("#F4EFE4", new Vector3(end * 0.74f, 0.34f + Wall + 0.4f, 0.1f), new Vector3(1.86f, 0.1f, Deep + 0.7f), roll: -end * Pitch);
            }
        }
    }

    /// <summary>Shells, starfish and strips of weed that the tide has left. Cars roll over them, and players see by them how fast they drive.</summary>
    private static Prop Shells(int seed) => Prop.Make(Sight.Small, clay =>
    {
        string[] tones = ["#FBF1E2", "#8C6A48", "#F0C9B4", "#6E5A40", "#FFF8EE"], weeds = ["#8E7A48", "#9A8652", "#837242"];
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + seed);
            clay.Ball(tones[(i + seed) % 5], new Vector3(sin, 0, cos) * (0.3f + i * 0.34f), new Vector3(0.085f, 0.045f, 0.07f) * (1 + i % 3 * 0.45f), 5);
        }
        for (var i = 0; i < 3; i++) Weed(clay, weeds[(i + seed) % 3], new Vector3(i * 0.9f - 1.4f, 0.03f, 0.3f * MathF.Sin(i * 1.3f + seed * 2)), i * 1.7f + seed);
        if (seed != 2) return;
        for (var arm = 0; arm < 5; arm++)
        {
            var (sin, cos) = MathF.SinCos(arm * MathF.Tau / 5 + seed);
            clay.Blade("#E08458", new Vector3(0.9f, 0.05f, -0.8f), new Vector3(0.9f + sin * 0.15f, 0.03f, cos * 0.15f - 0.8f), 0.09f);
        }
    });

    /// <summary>A strand that lies in waves and tapers at both ends.</summary>
    private static void Weed(Clay clay, string color, Vector3 middle, float bend)
    {
        const int Pieces = 7;
        const float Long = 0.6f, Wide = 0.03f;
        var mesh = new Mesh { Positions = new Vector3[2 * Pieces + 2], Normals = new Vector3[2 * Pieces + 2], Uv = new Vector2[2 * Pieces + 2] };
        Array.Fill(mesh.Normals, Vector3.UnitY);
        var triangles = new List<int>();
        for (var i = 0; i <= Pieces; i++)
        {
            var along = (float)i / Pieces;
            var place = middle + new Vector3((along - 0.5f) * Long, 0, 0.07f * MathF.Sin(along * 7 + bend) + 0.12f * MathF.Sin(bend) * along);
            var half = new Vector3(0, 0, Wide * MathF.Sin(MathF.PI * (0.06f + 0.88f * along)));
            (mesh.Positions[2 * i], mesh.Positions[2 * i + 1]) = (place - half, place + half);
            if (i > 0) triangles.AddRange([2 * i - 2, 2 * i - 1, 2 * i + 1, 2 * i - 2, 2 * i + 1, 2 * i]);
        }
        mesh.Triangles = [[.. triangles]];
        clay.Add(mesh, Matrix4x4.Identity, color);
    }

    /// <summary>Towels lying flat on the sand; cars roll over them.</summary>
    private static Prop Towels(int seed) => Prop.Make(Sight.Small, clay =>
    {
        for (var i = 0; i < 2 + seed % 2; i++)
        {
            var (cloth, place, turn) = (SummerCloths[(seed + i * 2) % 5], new Vector3(i * 1.5f - 1, 0.045f, (i + seed) % 3 * 0.4f), (seed * 7 + i * 13) % 24 - 12f);
            clay.Box(cloth, place, new Vector3(1.1f, 0.03f, 2.1f), turn);
            foreach (var stripe in (ReadOnlySpan<float>)[-0.8f, -0.5f, 0.5f, 0.8f])
                clay.Box("#FFF8EC", place + Vector3.Transform(new Vector3(0, 0.012f, stripe), Maths.FromAngles(0, turn, 0)), new Vector3(1.1f, 0.03f, 0.14f), turn);
        }
        clay.Post(SummerCloths[(seed + 3) % 5], new Vector3(-1.9f, 0, 0.9f), 0.13f, 0.2f, 8).Box("#F2C14E", new Vector3(-2.1f, 0.04f, 0.3f), new Vector3(0.11f, 0.05f, 0.3f), 30)
            .Box("#F2C14E", new Vector3(-1.9f, 0.04f, 0.2f), new Vector3(0.11f, 0.05f, 0.3f), 12);
    });

    private static Prop Surfboards(int seed) => Prop.Make(Sight.Dressing, clay =>
    {
        clay.Box("#A9804F", new Vector3(0, 0.9f, -0.12f), new Vector3(2.5f, 0.09f, 0.09f))
            .Box("#A9804F", new Vector3(-1.2f, 0.5f, -0.12f), new Vector3(0.09f, 1, 0.09f))
            .Box("#A9804F", new Vector3(1.2f, 0.5f, -0.12f), new Vector3(0.09f, 1, 0.09f));
        for (var i = 0; i < 4; i++)
        {
            var middle = new Vector3(i * 0.6f - 0.9f, 1.08f, 0.04f);
            clay.Ball(SummerCloths[(i + seed) % 5], middle, new Vector3(0.25f, 1.12f + i % 2 * 0.14f, 0.05f), 12)
                .Box("#FFFFFF", middle + new Vector3(0, 0, 0.045f), new Vector3(0.07f, 1.5f, 0.02f));
        }
    }) with
    { Solid = new Vector3(2.5f, 2, 0.4f), Surface = "Rubber", Weight = 30, Radius = 1.3f };

    /// <summary>The tower from which a lifeguard watches the swimmers.</summary>
    private static Prop Lifeguard() => Prop.Make(Sight.Building, clay => Tower(clay, isNear: true), clay => Tower(clay, isNear: false)) with
    { Solid = new Vector3(2.8f, 5, 2.8f), Surface = "Wood", Radius = 2.2f };

    private static void Tower(Clay clay, bool isNear)
    {
        const string Wood = "#E9DFCB", Red = "#E03A2E";
        foreach (var x in (ReadOnlySpan<int>)[-1, 1])
            foreach (var z in (ReadOnlySpan<int>)[-1, 1]) clay.Bar(Wood, new Vector3(x * 1.5f, -0.2f, z * 1.5f), new Vector3(x * 1.2f, 2.4f, z * 1.2f), 0.09f, 4);
        clay.Box(Wood, new Vector3(0, 2.45f, 0.3f), new Vector3(3, 0.14f, 3.5f)).Box(Red, new Vector3(0, 3.45f, -0.3f), new Vector3(2.2f, 1.9f, 1.8f))
            .Box("#FBF7EE", new Vector3(0, 4.5f, 0), new Vector3(2.9f, 0.14f, 3), pitch: 6);
        if (!isNear) return;
        clay.Box("#2A3B48", new Vector3(0, 3.65f, 0.61f), new Vector3(1.7f, 0.8f, 0.04f))
            .Box("#FBF7EE", new Vector3(0, 2.85f, 0.62f), new Vector3(2.2f, 0.16f, 0.04f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Bar(Wood, new Vector3(side * 1.42f, 2.5f, 2), new Vector3(side * 1.42f, 3.4f, 2), 0.05f, 4)
                .Bar(Wood, new Vector3(side * 1.42f, 3.4f, 2), new Vector3(side * 1.42f, 3.4f, -1.3f), 0.05f, 4)
                .Bar(Wood, new Vector3(side * 0.4f, 0, 3.1f), new Vector3(side * 0.4f, 2.5f, 2), 0.05f, 4);
        for (var step = 1; step < 7; step++) clay.Box(Wood, new Vector3(0, step * 0.36f, 3.1f - step * 0.158f), new Vector3(0.8f, 0.06f, 0.12f));
    }
}
