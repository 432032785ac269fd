using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

// Lamps, traffic lights and other things that stand along a city's streets.
internal static partial class PropShop
{
    /// <summary>Lights for cars on an arm over the corner, and a lamp on top of the mast.</summary>
    private static Prop Signal { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post(DarkSteel, Vector3.Zero, 0.16f, 0.8f, 6).Post(DarkSteel, Vector3.Zero, 0.1f, 7.6f, 6, 0.07f)
            .Bar(DarkSteel, new Vector3(0, 5.6f, 0), new Vector3(0, 6, 4.6f), 0.07f, 4);
        Head(clay);
        clay.Of("Plain").Box(DarkSteel, new Vector3(0, 7.62f, 0.9f), new Vector3(0.34f, 0.1f, 1.9f)).Of("Lamps")
            .Box("#FFF3DC", new Vector3(0, 7.55f, 1.3f), new Vector3(0.26f, 0.06f, 0.8f));
    }, clay => clay.Box(DarkSteel, new Vector3(0, 3.8f, 0), new Vector3(0.16f, 7.6f, 0.16f))
        .Box(DarkSteel, new Vector3(0, 5.8f, 2.3f), new Vector3(0.14f, 0.16f, 4.6f)).Box("#20252B", CrossingLights.Head, new Vector3(0.36f, 1.1f, 0.36f))
        .Of("Lamps").Box("#FFF3DC", new Vector3(0, 7.55f, 1.3f), new Vector3(0.34f, 0.14f, 0.9f))) with
    { Solid = new Vector3(0.3f, 4, 0.3f), Surface = "Metal", Lamp = new Vector3(0, 7.4f, 2.4f), LampRange = 16 };

    /// <summary>A lamp for wide roads, with a smaller one for pedestrians.</summary>
    private static Prop CityLamp { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post(Iron, Vector3.Zero, 0.18f, 1.1f, 8, 0.13f).Post(Iron, Vector3.Zero, 0.09f, 8.6f, 6, 0.06f)
            .Bar(Iron, new Vector3(0, 8.3f, 0), new Vector3(0, 9, 2.6f), 0.05f, 4).Bar(Iron, new Vector3(0, 4.6f, 0), new Vector3(0, 4.9f, -1), 0.04f, 4);
        clay.Box(Iron, new Vector3(0, 9.02f, 3), new Vector3(0.36f, 0.1f, 1.1f)).Of("Lamps")
            .Box("#FFF3DC", new Vector3(0, 8.95f, 3), new Vector3(0.28f, 0.06f, 0.95f)).Ball("#FFE2A8", new Vector3(0, 4.72f, -1.05f), new Vector3(0.2f), 6);
    }, clay => clay.Box(Iron, new Vector3(0, 4.3f, 0), new Vector3(0.15f, 8.6f, 0.15f)).Of("Lamps")
        .Box("#FFF3DC", new Vector3(0, 8.95f, 2.9f), new Vector3(0.36f, 0.14f, 1.1f))) with
    { Solid = new Vector3(0.3f, 4, 0.3f), Surface = "Metal", Lamp = new Vector3(0, 8.6f, 3), LampRange = 21 };

    /// <summary>A lamp with three globes, for the promenade along the water.</summary>
    private static Prop QuayLamp { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post(Iron, Vector3.Zero, 0.2f, 0.7f, 8, 0.12f).Post(Iron, Vector3.Zero, 0.07f, 3.9f, 6)
            .Bar(Iron, new Vector3(-0.55f, 3.5f, 0), new Vector3(0.55f, 3.5f, 0), 0.04f, 4).Of("Lamps");
        foreach (var x in (ReadOnlySpan<float>)[-0.6f, 0, 0.6f]) clay.Ball("#FFE9C4", new Vector3(x, x == 0 ? 4.1f : 3.7f, 0), new Vector3(0.22f), 8);
    }, clay => clay.Box(Iron, new Vector3(0, 1.9f, 0), new Vector3(0.12f, 3.8f, 0.12f)).Of("Lamps")
        .Box("#FFE9C4", new Vector3(0, 3.8f, 0), new Vector3(1.3f, 0.4f, 0.4f))) with
    { Solid = new Vector3(0.3f, 3, 0.3f), Surface = "Metal", Lamp = new Vector3(0, 3.8f, 0), LampRange = 15 };

    private const string Iron = "#2E4A4C";

    /// <summary>
    /// The signal's housing, readable from all four streets. Its lights are not drawn here, as <see cref="CrossingLights"/> switches them.
    /// </summary>
    private static void Head(Clay clay)
    {
        const float High = 1.16f;
        var foot = CrossingLights.Head - Vector3.UnitY * (High / 2);
        clay.Of("Plain").Post("#1E2328", foot, CrossingLights.Radius, High, 12).Post("#D9A520", foot - Vector3.UnitY * 0.05f, CrossingLights.Radius + 0.04f, 0.07f, 12)
            .Post("#D9A520", foot + Vector3.UnitY * (High - 0.02f), CrossingLights.Radius + 0.04f, 0.07f, 12);
    }

    /// <summary>Four floodlights on a high mast.</summary>
    private static Prop MastLamp { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post(Steel, Vector3.Zero, 0.24f, 16, 8, 0.14f).Box(DarkSteel, new Vector3(0, 16, 0), new Vector3(3.4f, 0.2f, 0.3f));
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, -0.5f, 0.5f, 1.5f])
            clay.Of("Plain").Box(DarkSteel, new Vector3(x, 16.3f, 0.15f), new Vector3(0.8f, 0.6f, 0.3f), 0, 30).Of("Lamps")
                .Box("#F6F8FF", new Vector3(x, 16.2f, 0.34f), new Vector3(0.68f, 0.48f, 0.06f), 0, 30);
    }, clay => clay.Box(Steel, new Vector3(0, 8, 0), new Vector3(0.3f, 16, 0.3f)).Of("Lamps")
        .Box("#F6F8FF", new Vector3(0, 16.2f, 0.3f), new Vector3(3.8f, 0.6f, 0.3f))) with
    { Solid = new Vector3(0.5f, 5, 0.5f), Surface = "Metal", Lamp = new Vector3(0, 15, 7), LampRange = 62, Radius = 0.6f };

    private static Prop Hedge(int seed)
    {
        // Its widest part lies on the ground: whoever drives past sees no gap below it.
        var crown = new TreeCrown([new(-0.75f, 0.2f, 0.05f, 0.8f, 0.84f), new(0.15f, 0.2f, -0.08f, 0.75f, 0.96f), new(0.95f, 0.2f, 0.06f, 0.7f, 0.75f)],
            "#3F5A2C", seed % 2 == 0 ? "#86A24C" : "#7B9A4A");
        return Prop.Make(Sight.Dressing, clay => clay.Of("Leaves").Add(crown.Make(9, 3), Matrix4x4.Identity, "#FFFFFF"),
            clay => clay.Of("Leaves").Add(crown.Make(5, 1), Matrix4x4.Identity, "#FFFFFF")) with
        { Radius = 1.2f };
    }

    private static Prop Container(int seed, int storeys)
    {
        string[] paints = ["#B4502F", "#2F6F86", "#4D7A4A", "#C79A2E", "#8B8F92"];
        return Prop.Make(Sight.Dressing, clay =>
        {
            for (var level = 0; level < storeys; level++)
            {
                var (paint, up, shift) = (paints[(seed + level * 2) % 5], level * 2.62f, level * 0.22f * (seed % 3 - 1));
                clay.Box(paint, new Vector3(shift, up + 1.3f, 0), new Vector3(2.34f, 2.56f, 6));
                for (var z = -2.8f; z <= 2.81f; z += 0.7f) clay.Box(paint, new Vector3(shift, up + 1.3f, z), new Vector3(2.46f, 2.3f, 0.3f));
                foreach (var end in (ReadOnlySpan<int>)[-1, 1])
                    foreach (var x in (ReadOnlySpan<float>)[-1.15f, 1.15f])
                        clay.Box("#3A3F44", new Vector3(shift + x, up + 1.3f, end * 2.98f), new Vector3(0.16f, 2.6f, 0.16f));
                foreach (var x in (ReadOnlySpan<float>)[-0.6f, -0.2f, 0.2f, 0.6f])
                    clay.Box("#C9C9C4", new Vector3(shift + x, up + 1.3f, 3.05f), new Vector3(0.05f, 2.3f, 0.05f));
            }
        }, clay =>
        {
            for (var level = 0; level < storeys; level++)
                clay.Box(paints[(seed + level * 2) % 5], new Vector3(level * 0.22f * (seed % 3 - 1), level * 2.62f + 1.3f, 0), new Vector3(2.44f, 2.6f, 6.1f));
        }) with
        { Solid = new Vector3(2.46f, 2.62f * storeys, 6.1f), Surface = "Metal", Radius = 3.2f };
    }

    private static Prop Hydrant { get; } = Prop.Make(Sight.Small, clay => clay.Post("#C93B2B", Vector3.Zero, 0.16f, 0.62f, 8, 0.13f)
        .Ball("#C93B2B", new Vector3(0, 0.62f, 0), new Vector3(0.17f, 0.14f, 0.17f), 8)
        .Bar("#C9B24A", new Vector3(-0.24f, 0.42f, 0), new Vector3(0.24f, 0.42f, 0), 0.07f, 6));

    private static Prop Planter(int seed)
    {
        string[] flowers = ["#E0562F", "#F2C14E", "#D9648C", "#F3EFE4", "#8D6BC0"];
        return Prop.Make(Sight.Small, clay =>
        {
            clay.Box("#A79F92", new Vector3(0, 0.28f, 0), new Vector3(1.5f, 0.56f, 0.6f)).Of("Leaves");
            for (var i = 0; i < 4; i++)
                clay.Lump(i % 2 == 0 ? "#6A8A42" : flowers[seed], new Vector3(-0.52f + i * 0.35f, 0.66f, 0), new Vector3(0.26f, 0.2f, 0.25f),
                    seed + i, 5, 0.3f);
        }) with
        { Solid = new Vector3(1.5f, 0.7f, 0.6f), Radius = 0.8f };
    }

    private static Prop Dumpster(int seed) => Prop.Make(Sight.Small, clay => clay
        .Box(seed % 2 == 0 ? "#3F6B4C" : "#3B5F7D", new Vector3(0, 0.65f, 0), new Vector3(1.9f, 1.1f, 1.1f))
        .Box("#2A2D31", new Vector3(0, 1.24f, 0), new Vector3(2, 0.1f, 1.2f), 0, 6)
        .Box("#2A2D31", new Vector3(0, 0.9f, 0.56f), new Vector3(2, 0.1f, 0.06f))) with
    { Solid = new Vector3(1.9f, 1.2f, 1.1f), Surface = "Metal", Radius = 1 };

    private static Prop BusStop { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        clay.Box("#343A41", new Vector3(0, 2.5f, 0.1f), new Vector3(4.2f, 0.14f, 1.7f)).Box("#8FB0BC", new Vector3(0, 1.35f, -0.66f), new Vector3(4, 2, 0.05f))
            .Box("#9B6E45", new Vector3(0, 0.5f, -0.3f), new Vector3(2.8f, 0.08f, 0.42f));
        foreach (var x in (ReadOnlySpan<float>)[-2, 2]) clay.Box("#343A41", new Vector3(x, 1.25f, -0.66f), new Vector3(0.1f, 2.5f, 0.1f))
            .Box("#343A41", new Vector3(x * 0.6f, 0.24f, -0.3f), new Vector3(0.08f, 0.48f, 0.4f));
        clay.Of("Posters").Add(Posters.Narrow(5, 0.9f, 1.9f), Matrix4x4.CreateRotationY(-MathF.PI / 2) * Matrix4x4.CreateTranslation(2, 1.3f, -0.1f), "#FFFFFF")
            .Add(Posters.Narrow(2, 0.9f, 1.9f), Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateTranslation(2.06f, 1.3f, -0.1f), "#FFFFFF")
            .Of("Lamps").Box("#FFF3DC", new Vector3(0, 2.41f, 0.1f), new Vector3(3, 0.04f, 0.2f));
    }, clay => clay.Box("#343A41", new Vector3(0, 2.5f, 0.1f), new Vector3(4.2f, 0.16f, 1.7f))
        .Box("#8FB0BC", new Vector3(0, 1.3f, -0.66f), new Vector3(4, 2.4f, 0.06f))) with
    { Solid = new Vector3(4.1f, 2.4f, 0.9f), Surface = "Metal", Radius = 1.6f, Lamp = new Vector3(0, 2.4f, 0.4f), LampRange = 8 };

    /// <summary>Three boxes side by side that sell newspapers.</summary>
    private static Prop PaperBox(int seed)
    {
        string[] paints = ["#D8472F", "#2F7FB8", "#F2B01E", "#3E9A6B", "#E9E4D6"];
        return Prop.Make(Sight.Small, clay =>
        {
            for (var i = 0; i < 3; i++)
                clay.Box(paints[(seed + i) % 5], new Vector3(i * 0.56f - 0.56f, 0.62f, 0), new Vector3(0.48f, 0.8f, 0.42f))
                    .Box("#2A3038", new Vector3(i * 0.56f - 0.56f, 0.78f, 0.215f), new Vector3(0.36f, 0.34f, 0.02f))
                    .Box("#2A2D31", new Vector3(i * 0.56f - 0.56f, 0.12f, 0), new Vector3(0.1f, 0.24f, 0.1f));
        }) with
        { Radius = 0.8f };
    }

    /// <summary>A table under a parasol.</summary>
    private static Prop Cafe(int seed)
    {
        string[] cloths = ["#D8472F", "#F3EFE4", "#2F7F78", "#F2B01E", "#C9572F"];
        return Prop.Make(Sight.Small, clay =>
        {
            clay.Post("#E9E4D6", new Vector3(0, 0.7f, 0), 0.42f, 0.05f, 10).Post("#55595D", Vector3.Zero, 0.03f, 2.4f, 5)
                .Post(cloths[seed], new Vector3(0, 2.1f, 0), 1.35f, 0.42f, 8, 0.05f);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Box("#9B6E45", new Vector3(side * 0.75f, 0.45f, 0), new Vector3(0.42f, 0.05f, 0.42f))
                    .Box("#9B6E45", new Vector3(side * 0.96f, 0.72f, 0), new Vector3(0.05f, 0.5f, 0.42f))
                    .Box("#55595D", new Vector3(side * 0.75f, 0.22f, 0), new Vector3(0.3f, 0.44f, 0.3f));
        }) with
        { Radius = 1.2f };
    }

    private static Prop Crates(int seed) => Prop.Make(Sight.Small, clay =>
    {
        for (var i = 0; i < 4; i++)
            clay.Box(i % 2 == 0 ? "#A9804F" : "#8F6A40", new Vector3(i % 2 * 1.15f - 0.55f, i / 3 * 1 + 0.5f, i / 2 % 2 * 0.2f), Vector3.One,
                seed * 20 + i * 9);
    }) with
    { Solid = new Vector3(2.2f, 1.6f, 1.3f), Surface = "Wood", Radius = 1.3f };
}
