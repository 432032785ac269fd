using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    internal static readonly string[] Sponsors = ["VANTRO OIL", "PIKKO COLA", "HURTA GRIP", "OLSK BRAKES", "MESA FM 98"];

    /// <summary>
    /// Five stacks of old tyres in a row, 4 m long, to catch cars softly. They stand lower than a banked road beside them, so their box is higher, to
    /// stop cars that come flying.
    /// </summary>
    private static Prop TyreWall { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        for (var stack = 0; stack < 5; stack++)
            for (var i = 0; i < 3; i++)
                clay.Post(i != 1 ? "#2A2A2C" : stack % 2 == 0 ? "#D9D4C8" : "#C9352C", new Vector3((stack - 2) * 0.8f, i * 0.33f, 0), 0.4f, 0.31f, 8);
    }, clay => clay.Box("#2A2A2C", new Vector3(0, 0.5f, 0), new Vector3(4, 1, 0.75f))
        .Box("#C9352C", new Vector3(0, 0.5f, 0), new Vector3(4.04f, 0.3f, 0.79f))) with
    { Solid = new Vector3(4, 1.9f, 0.8f), Surface = "Rubber", Radius = 0.9f };

    /// <summary>A mast with six lamps, for race roads and airfields at night.</summary>
    private static Prop Floodlight { get; } = Prop.Make(Sight.Dressing, clay => Mast(clay, 6), clay => Mast(clay, 3)) with
    { Solid = new Vector3(0.5f, 5, 0.5f), Surface = "Metal", Lamp = new Vector3(0, 11, 3), LampRange = 38, Radius = 0.6f };

    /// <summary>A lamp at the edge of a runway, so low that wings and cars pass over it.</summary>
    private static Prop RunwayLight { get; } = Prop.Make(Sight.Dressing,
        clay => clay.Post(DarkSteel, Vector3.Zero, 0.12f, 0.22f, 6).Of("Lamps").Ball("#E8F2FF", new Vector3(0, 0.32f, 0), new Vector3(0.17f), 8),
        clay => clay.Of("Lamps").Box("#E8F2FF", new Vector3(0, 0.3f, 0), new Vector3(0.4f))) with
    { Lamp = new Vector3(0, 2.5f, 0), LampRange = 13, Radius = 0.3f };

    /// <summary>Six metres of the fence around a runway.</summary>
    private static Prop SteelFence { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        foreach (var x in (ReadOnlySpan<float>)[-3, -1, 1]) clay.Post(Steel, new Vector3(x, -0.4f, 0), 0.05f, 2.3f, 5);
        foreach (var height in (ReadOnlySpan<float>)[0.4f, 0.85f, 1.3f, 1.75f]) clay.Box("#B9C0C6", new Vector3(0, height, 0), new Vector3(6.05f, 0.07f, 0.05f));
    }, clay => clay.Box("#B9C0C6", new Vector3(0, 1.4f, 0), new Vector3(6.05f, 0.3f, 0.05f))) with
    { Solid = new Vector3(6.05f, 2, 0.4f), Surface = "Metal", Radius = 2.5f };

    private static void Mast(Clay clay, int sides)
    {
        clay.Post(Steel, -Vector3.UnitY * 0.3f, 0.2f, 12, sides, 0.12f).Box(DarkSteel, new Vector3(0, 11.6f, 0.2f), new Vector3(2.6f, 1.1f, 0.25f), 0, 25)
            .Of("Lamps");
        for (var i = 0; i < 6; i++)
            clay.Box("#FFF6E4", new Vector3((i % 3 - 1) * 0.8f, 11.85f - i / 3 * 0.5f, 0.38f + i / 3 * 0.22f), new Vector3(0.6f, 0.36f, 0.06f), 0, 25);
    }

    /// <summary>A board beside a race road, so high that neither posts nor rails in front of it hide a letter.</summary>
    private static Prop Banner(int seed)
    {
        return Prop.Make(Sight.Dressing, Put, Put) with { Solid = new Vector3(5, 2.2f, 0.3f), Radius = 2.7f };

        void Put(Clay clay)
        {
            Board(clay, Sponsors[seed], 5, 1.1f, 1.6f);
            foreach (var height in (ReadOnlySpan<float>)[0.35f, 0.75f]) clay.Box("#C9CED3", new Vector3(0, height, -0.04f), new Vector3(4.9f, 0.16f, 0.06f));
        }
    }

    /// <summary>A board with the metres to the next corner, for drivers who look for their braking point.</summary>
    private static Prop Distance(string metres) =>
        Prop.Make(Sight.Dressing, clay => Board(clay, metres, 2.4f, 0.9f, 1.9f), clay => Board(clay, metres, 2.4f, 0.9f, 1.9f));

    private static Prop Flag(int seed)
    {
        string[] tones = ["#FF7A1A", "#F3EFE4", "#D2382E", "#35B4FF", "#F2B01E"];
        return Prop.Make(Sight.Dressing,
            clay => clay.Post("#C9CED3", Vector3.Zero, 0.06f, 6.5f, 5).Box(tones[seed], new Vector3(0, 4.6f, 0.55f), new Vector3(0.04f, 3.4f, 1))
                .Box(tones[(seed + 2) % 5], new Vector3(0, 3.7f, 0.55f), new Vector3(0.05f, 0.5f, 1)).Box(tones[(seed + 1) % 5], new Vector3(0, 3.15f, 0.55f),
                    new Vector3(0.05f, 0.2f, 1)).Ball(tones[(seed + 2) % 5], new Vector3(0, 5.3f, 0.55f), new Vector3(0.03f, 0.3f, 0.3f), 8),
            clay => clay.Box(tones[seed], new Vector3(0, 4.4f, 0.5f), new Vector3(0.1f, 3.8f, 1)));
    }

    private static void Board(Clay clay, string text, float width, float height, float middle)
    {
        clay.Box(DarkSteel, new Vector3(0, middle, -0.06f), new Vector3(width + 0.1f, height + 0.1f, 0.08f))
            .Post(DarkSteel, new Vector3(-width * 0.4f, 0, -0.1f), 0.05f, middle, 4).Post(DarkSteel, new Vector3(width * 0.4f, 0, -0.1f), 0.05f, middle, 4);
        clay.Of("Signs").Add(Signs.Board(text, width, height), Matrix4x4.CreateTranslation(0, middle, 0), "#FFFFFF").Of("Plain");
    }
}
