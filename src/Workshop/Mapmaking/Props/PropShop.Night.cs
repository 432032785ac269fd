using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

// Things that stand or hang in the streets of the night city, and here and there on other maps.
internal static partial class PropShop
{
    private static readonly string[] Glows = ["#FF2E93", "#38E0FF", "#FFB62E", "#8CFF9A", "#B07CFF"];

    /// <summary>Two vending machines full of cans that light the pavement in front of them.</summary>
    private static Prop Drinks(int seed) => Prop.Make(Sight.Dressing, clay =>
    {
        for (var machine = 0; machine < 2; machine++)
        {
            var (x, paint) = (machine * 1.06f - 0.53f, machine == 0 ? Glows[seed] : "#EEF2F6");
            clay.Of("Plain").Box(paint, new Vector3(x, 0.95f, 0), new Vector3(1, 1.9f, 0.74f))
                .Box("#1C1E26", new Vector3(x, 0.42f, 0.375f), new Vector3(0.8f, 0.34f, 0.02f))
                .Of("Neon").Add(NeonSigns.White(Shapes.Box(new Vector3(0.84f, 0.9f, 0.02f))), Matrix4x4.CreateTranslation(x, 1.3f, 0.38f), "#CFE8F4");
            for (var can = 0; can < 10; can++)
                clay.Of("Plain").Box(Glows[(can * 3 + seed + machine) % 5], new Vector3(x - 0.32f + can % 5 * 0.16f, 1.12f + can / 5 * 0.36f, 0.4f),
                    new Vector3(0.1f, 0.22f, 0.04f));
        }
    }, clay => clay.Box(Glows[seed], new Vector3(0, 0.95f, 0), new Vector3(2.06f, 1.9f, 0.74f)).Of("Neon")
        .Add(NeonSigns.White(Shapes.Box(new Vector3(1.9f, 0.9f, 0.02f))), Matrix4x4.CreateTranslation(0, 1.3f, 0.38f), "#CFE8F4")) with
    { Solid = new Vector3(2.06f, 1.9f, 0.74f), Surface = "Metal", Radius = 1, Lamp = new Vector3(0, 1.5f, 1), LampRange = 6 };

    /// <summary>A pole with many wires, some of them to the house across the street.</summary>
    private static Prop CablePole() => Prop.Make(Sight.Dressing, clay =>
    {
        const string Concrete = "#9A9CA2";
        clay.Post(Concrete, Vector3.Zero, 0.15f, 9.5f, 7, 0.1f).Post("#E8B21E", new Vector3(0, 0.5f, 0), 0.17f, 1.2f, 7)
            .Box("#6E7680", new Vector3(0, 8.6f, 0), new Vector3(0.1f, 0.12f, 2.2f)).Box("#6E7680", new Vector3(0, 7.7f, 0), new Vector3(0.1f, 0.12f, 1.6f))
            .Post("#8E959B", new Vector3(0.34f, 6.4f, 0), 0.26f, 0.95f, 8);
        foreach (var (up, z) in new[] { (8.7f, 0.9f), (8.7f, -0.9f), (7.8f, 0.6f) })
            for (var i = 0; i < 4; i++) clay.Bar("#14161C", Along(i, up, z), Along(i + 1, up, z), 0.022f, 3);
        for (var i = 0; i < 4; i++) clay.Bar("#14161C", Across(i), Across(i + 1), 0.022f, 3);
    }, clay => clay.Box("#9A9CA2", new Vector3(0, 4.7f, 0), new Vector3(0.24f, 9.4f, 0.24f))) with
    { Solid = new Vector3(0.36f, 4, 0.36f), Surface = "Concrete" };

    // A point of a wire to the next pole, 24 m away; Across is the same for a wire over the street.
    private static Vector3 Along(int i, float up, float z) => new(i * 6, up - 0.9f * (i / 4f) * (1 - i / 4f) * 4, z);

    private static Vector3 Across(int i) => new(0, 7.7f - 0.2f * i - 0.5f * (i / 4f) * (1 - i / 4f) * 4, 0.6f + i * 2.4f);

    /// <summary>Paper lanterns on a line over a narrow street.</summary>
    private static Prop LanternLine(int seed)
    {
        const float Wide = 8.6f;
        return Prop.Make(Sight.Dressing, clay => Hang(clay, 7, 6), clay => Hang(clay, 4, 4)) with
        { Solid = new Vector3(0.2f, 4, 0.2f), Surface = "Metal", Lamp = new Vector3(0, 4.6f, Wide / 2), LampRange = 11, Radius = 0.3f };

        void Hang(Clay clay, int count, int sides)
        {
            foreach (var z in (ReadOnlySpan<float>)[0, Wide]) clay.Of("Plain").Post("#30343E", new Vector3(0, 0, z), 0.06f, 5.8f, 3);
            clay.Bar("#14161C", new Vector3(0, 5.6f, 0), new Vector3(0, 5.6f, Wide), 0.02f, 3).Of("Lamps");
            for (var i = 0; i < count; i++)
                clay.Post((i + seed) % 3 == 0 ? "#FFE2B0" : "#FF4A2E", new Vector3(0, 4.95f, (i + 0.5f) * Wide / count), 0.24f, 0.56f, sides);
        }
    }
}
