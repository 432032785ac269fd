/*
 * Builds the things that stand along roads, from posts, lamps and signs to benches, bins and
 * barrels. Prop.Make takes a Sight value and a builder that adds coloured shapes to a Clay; a
 * second builder, where there is one, makes a plainer version of the same thing. The with block
 * then states the collision box, surface, light and similar values by hand, so they do not follow
 * when a builder's sizes change. Props without variants are properties made once and shared, while
 * Barrel and Arrow make a new one at each call.
 */
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Props;

internal static partial class PropShop
{
    /// <summary>
    /// Being constants, these are there before any static initialiser runs; C# sets no order
    /// between the initialisers in different parts of a class.
    /// </summary>
    private const string Steel = "#8E969C", DarkSteel = "#3F464D";

    /// <summary>A white post with a red band; a row of them marks the road's edge.</summary>
    private static Prop RoadPost { get; } = Prop.Make(Sight.Dressing,
        clay => clay.Box("#F1EEE6", new Vector3(0, 0.45f, 0), new Vector3(0.13f, 1, 0.09f))
            .Box("#D2382E", new Vector3(0, 0.78f, 0), new Vector3(0.14f, 0.16f, 0.1f)),
        clay => clay.Box("#F1EEE6", new Vector3(0, 0.45f, 0), new Vector3(0.16f, 1, 0.12f))) with
    { Surface = "Rubber", Breaks = (4, new Vector3(0.14f, 0.95f, 0.1f)) };

    /// <summary>
    /// The arm reaches out along +Z, so that side has to face the road. The collision box goes
    /// round the mast alone.
    /// </summary>
    private static Prop StreetLamp { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        clay.Post(DarkSteel, Vector3.Zero, 0.14f, 0.9f, 6).Post(DarkSteel, Vector3.Zero, 0.09f, 7, 6, 0.06f)
            .Bar(DarkSteel, new Vector3(0, 6.95f, 0), new Vector3(0, 7.5f, 2.2f), 0.05f, 4);
        // Of switches the material for what follows, so the housing comes first. Its underside is
        // at 7.48 and the panel spans 7.43 to 7.49, so no gap shows between them.
        clay.Box(DarkSteel, new Vector3(0, 7.53f, 2.5f), new Vector3(0.34f, 0.1f, 0.9f)).Of("Lamps")
            .Box("#FFF3DC", new Vector3(0, 7.46f, 2.5f), new Vector3(0.26f, 0.06f, 0.75f));
    }, clay => clay.Box(DarkSteel, new Vector3(0, 3.5f, 0), new Vector3(0.14f, 7, 0.14f)).Of("Lamps")
        .Box("#FFF3DC", new Vector3(0, 7.45f, 2.4f), new Vector3(0.34f, 0.14f, 0.95f))) with
    { Solid = new Vector3(0.25f, 4, 0.25f), Surface = "Metal", Lamp = new Vector3(0, 7.3f, 2.5f), LampRange = 17 };

    /// <summary>Carries wires along a lonely road.</summary>
    private static Prop WirePole { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        // Known only inside this builder; the plainer one below repeats the colour, so change both
        // together.
        const string Wood = "#7A6350";
        // The foot is sunk by 0.3 so that uneven ground shows no gap, which puts the top at 9.
        clay.Post(Wood, -Vector3.UnitY * 0.3f, 0.17f, 9.3f, 6, 0.12f).Box(Wood, new Vector3(0, 8.3f, 0), new Vector3(2.6f, 0.16f, 0.14f))
            .Box(Wood, new Vector3(0, 7.4f, 0), new Vector3(1.8f, 0.14f, 0.12f));
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 0, 1.2f]) clay.Post("#C9D2D0", new Vector3(x, 8.38f, 0), 0.05f, 0.2f, 4);
    }, clay => clay.Box("#7A6350", new Vector3(0, 4.5f, 0), new Vector3(0.26f, 9, 0.26f))
        .Box("#7A6350", new Vector3(0, 8.3f, 0), new Vector3(2.6f, 0.2f, 0.18f))) with
    { Solid = new Vector3(0.35f, 4, 0.35f), Surface = "Wood" };

    private static Prop Cone { get; } = Prop.Make(Sight.Small, clay => clay.Box("#E0551B", new Vector3(0, 0.02f, 0), new Vector3(0.4f, 0.04f, 0.4f))
        .Post("#FF6A1F", new Vector3(0, 0.04f, 0), 0.15f, 0.28f, 10, 0.1f)
        .Post("#F3F1EA", new Vector3(0, 0.32f, 0), 0.1f, 0.15f, 10, 0.07f).Post("#FF6A1F", new Vector3(0, 0.47f, 0), 0.07f, 0.23f, 10, 0.03f)) with
    { Solid = new Vector3(0.36f, 0.68f, 0.36f), Surface = "Rubber", Weight = 3 };

    /// <summary>A piece of plastic wall, 2 m long.</summary>
    private static Prop Barrier { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        foreach (var (x, color) in new[] { (-0.5f, "#D2382E"), (0.5f, "#F1EEE6") })
            clay.Box(color, new Vector3(x, 0.12f, 0), new Vector3(1, 0.24f, 0.6f)).Box(color, new Vector3(x, 0.6f, 0), new Vector3(1, 0.8f, 0.3f));
    }, clay => clay.Box("#D2382E", new Vector3(-0.5f, 0.5f, 0), new Vector3(1, 1, 0.4f))
        .Box("#F1EEE6", new Vector3(0.5f, 0.5f, 0), new Vector3(1, 1, 0.4f))) with
    { Solid = new Vector3(2, 1, 0.5f), Surface = "Barrier", Radius = 1 };

    private static Prop Bench { get; } = Prop.Make(Sight.Small, clay => clay.Box("#9B6E45", new Vector3(0, 0.45f, 0), new Vector3(1.8f, 0.07f, 0.45f))
        .Box("#9B6E45", new Vector3(0, 0.8f, -0.24f), new Vector3(1.8f, 0.4f, 0.06f), 0, -10)
        .Box(DarkSteel, new Vector3(-0.75f, 0.22f, 0), new Vector3(0.08f, 0.44f, 0.42f))
        .Box(DarkSteel, new Vector3(0.75f, 0.22f, 0), new Vector3(0.08f, 0.44f, 0.42f))) with
    { Solid = new Vector3(1.8f, 0.8f, 0.5f), Surface = "Wood", Radius = 0.9f, Weight = 32 };

    private static Prop Bin { get; } = Prop.Make(Sight.Small, clay => clay.Post("#4C6B57", Vector3.Zero, 0.26f, 0.85f, 10, 0.3f)
        .Post("#2E3338", new Vector3(0, 0.85f, 0), 0.3f, 0.08f, 10)) with
    { Solid = new Vector3(0.5f, 0.9f, 0.5f), Surface = "Metal", Weight = 14 };

    private static Prop TyreStack { get; } = Prop.Make(Sight.Dressing, clay =>
    {
        // Tyres are 0.25 high but 0.27 apart, and the 2 cm gaps set them off from each other. The
        // top is 3 * 0.27 + 0.25 = 1.06, the height of the plainer version.
        for (var i = 0; i < 4; i++) clay.Post(i == 2 ? "#E9E5DA" : i == 1 ? "#C9352C" : "#2B2B2D", new Vector3(0, i * 0.27f, 0), 0.4f, 0.25f, 10);
    }, clay => clay.Post("#2B2B2D", Vector3.Zero, 0.4f, 1.06f, 5)) with
    { Solid = new Vector3(0.75f, 1.1f, 0.75f), Surface = "Rubber" };

    private static Prop Barrel(int seed)
    {
        // The seed is used as the index without a modulo, so it has to be 0 to 4.
        string[] tones = ["#B5482E", "#3E6F8E", "#C79A2E", "#6E7A5A", "#A8A297"];
        return Prop.Make(Sight.Small, clay => clay.Post(tones[seed], Vector3.Zero, 0.3f, 0.9f, 10).Post(DarkSteel, new Vector3(0, 0.3f, 0), 0.315f, 0.04f, 10)
            .Post(DarkSteel, new Vector3(0, 0.6f, 0), 0.315f, 0.04f, 10)) with
        { Solid = new Vector3(0.55f, 0.9f, 0.55f), Surface = "Metal" };
    }

    /// <summary>An arrow board for corners and for the ends of roads.</summary>
    /// <param name="direction">-1 for an arrow to the left, 1 for one to the right.</param>
    private static Prop Arrow(int direction)
    {
        return Prop.Make(Sight.Dressing, clay =>
        {
            clay.Post(Steel, new Vector3(-0.6f, 0, 0), 0.05f, 1, 5).Post(Steel, new Vector3(0.6f, 0, 0), 0.05f, 1, 5);
            Board(clay);
        }, Board) with
        { Surface = "Metal", Breaks = (24, new Vector3(1.9f, 2, 0.1f)) };

        // Both versions use this, so the plainer one loses only the posts. Inside Arrow the name
        // hides the class's own Board, which takes a text.
        void Board(Clay clay)
        {
            // The plate's front face is at -0.02 + 0.04 / 2 = 0, and the sign stands 2 cm ahead of
            // it so that the two surfaces do not flicker.
            clay.Box(Steel, new Vector3(0, 1.5f, -0.02f), new Vector3(1.9f, 1.1f, 0.04f))
                .Of("Signs").Add(Signs.Bend(direction, 1.9f, 1.1f), Matrix4x4.CreateTranslation(0, 1.5f, 0.02f), "#FFFFFF");
        }
    }
}
