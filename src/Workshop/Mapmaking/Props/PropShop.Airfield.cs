namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    /// <summary>A light let into the middle of the runway. A row of them shows players at night how fast they drive.</summary>
    private static Prop InsetLight { get; } = Prop.Make(Sight.Dressing, Lens, Lens) with { Lamp = new Vector3(0, 1.6f, 0), LampRange = 9, Radius = 0.2f };

    /// <summary>An orange and white windsock.</summary>
    private static Prop Windsock { get; } = Prop.Make(Sight.Dressing, clay => Bag(clay, 9), clay => Bag(clay, 6)) with
    { Solid = new Vector3(0.3f, 4, 0.3f), Surface = "Metal" };

    /// <summary>One engine, high wings, room for two. Cars pass under its wings.</summary>
    private static Prop LightPlane(int seed)
    {
        string[] paints = ["#E8452E", "#2E86D8", "#F2B01E", "#2FA97A", "#FF7A1A"];
        const string White = "#F3F0E6", Glass = "#2B4350";
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Bar(White, new Vector3(0, 1.4f, -0.7f), new Vector3(0, 1.35f, 1.9f), 0.6f, 8)
                .Bar(White, new Vector3(0, 1.4f, -0.7f), new Vector3(0, 1.6f, -4.4f), 0.6f, 8, 0.14f)
                .Bar(paints[seed], new Vector3(0, 1.35f, 1.9f), new Vector3(0, 1.28f, 3.1f), 0.6f, 8, 0.26f)
                .Box(paints[seed], new Vector3(0, 2.32f, 0.6f), new Vector3(10.4f, 0.17f, 1.5f))
                .Box(White, new Vector3(0, 2.33f, 0.6f), new Vector3(6.4f, 0.19f, 1.52f))
                .Box(White, new Vector3(0, 1.62f, -4.2f), new Vector3(3.3f, 0.1f, 0.9f))
                .Box(paints[seed], new Vector3(0, 2.2f, -4.35f), new Vector3(0.12f, 1.4f, 1), 0, -14)
                .Box(Glass, new Vector3(0, 1.95f, 0.75f), new Vector3(1.04f, 0.5f, 1.7f))
                .Box(Glass, new Vector3(0, 1.82f, 1.65f), new Vector3(0.86f, 0.4f, 0.5f), 0, 38);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Bar(White, new Vector3(side * 0.5f, 1, 0.7f), new Vector3(side * 2.7f, 2.3f, 0.6f), 0.05f, 4)
                    .Bar("#5C636A", new Vector3(side * 0.35f, 0.95f, 0.6f), new Vector3(side * 1.1f, 0.3f, 0.6f), 0.05f, 4)
                    .Bar("#26282B", new Vector3(side * 1.02f, 0.28f, 0.6f), new Vector3(side * 1.2f, 0.28f, 0.6f), 0.28f, 8);
            clay.Bar("#26282B", new Vector3(-0.07f, 0.22f, 2.3f), new Vector3(0.07f, 0.22f, 2.3f), 0.22f, 8)
                .Box("#5C636A", new Vector3(0, 0.6f, 2.3f), new Vector3(0.08f, 0.7f, 0.08f))
                .Box("#2A2D31", new Vector3(0, 1.3f, 3.12f), new Vector3(0.16f, 1.9f, 0.05f), 0, 0, 24 + seed * 30);
        }, clay => clay.Box(White, new Vector3(0, 1.45f, -0.8f), new Vector3(0.9f, 0.9f, 7))
            .Box(paints[seed], new Vector3(0, 2.32f, 0.6f), new Vector3(10.4f, 0.2f, 1.5f))
            .Box(paints[seed], new Vector3(0, 2.2f, -4.2f), new Vector3(0.2f, 1.4f, 1))) with
        { Solid = new Vector3(1.6f, 2, 7), Surface = "Metal", Radius = 4 };
    }

    private static void Lens(Clay clay) => clay.Of("Lamps").Add(Shapes.Plane(0.4f, 0.4f), Matrix4x4.CreateTranslation(0, 0.05f, 0), "#FFF6E4");

    private static void Bag(Clay clay, int sides)
    {
        clay.Post("#E9E5DA", -Vector3.UnitY * 0.2f, 0.09f, 6.6f, 5);
        for (var i = 0; i < 4; i++)
            clay.Bar(i % 2 == 0 ? "#FF6A1F" : "#F6F3EA", Along(i), Along(i + 1), 0.5f - i * 0.07f, sides, 0.43f - i * 0.07f);

        // The bag is half lifted by the wind.
        static Vector3 Along(int i) => new(0.1f + i * 0.85f, 6.1f - i * i * 0.07f, 0);
    }
}
