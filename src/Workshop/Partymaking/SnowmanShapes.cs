/*
 * Builds the castings for a snowman in separate parts, a wrapped present and a ghost, all put
 * together from simple solids. The table pairs a name with a function, so nothing is modelled
 * until a caller runs that function, and each run gives a new casting. Paint and Metal add to the
 * casting they are called on and also return it, which is why the loops can ignore their result.
 * Ball and Ring at the end turn plain radii into the arguments that Forms needs.
 */
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Snowmen, presents and ghosts for cars to drive into.</summary>
internal static class SnowmanShapes
{
    private const string Snow = "#E3EAF3", Coal = "#1D1F24", Wood = "#5B4232", Wool = "#D8342C", Felt = "#23262D";

    public static readonly IReadOnlyDictionary<string, Func<Casting>> All = new Dictionary<string, Func<Casting>>
    {
        ["SnowmanFoot"] = static () => new Casting().Paint(Snow, Forms.Pebble(Vector3.Zero, new Vector3(1.9f, 0.42f, 1.8f), 2, 0, 20, 8), Forms.Pebble(new(0.62f, 0, 0.3f), new Vector3(0.9f, 0.34f, 0.8f), 2, 0, 14, 6)),
        // The balls of a snowman, which roll apart. "SnowMan0" and so on, in SeasonShapes, are whole ones.
        ["Snowman0"] = static () => new Casting().Paint(Snow, Ball(Vector3.Zero, 0.62f, 20)),
        ["Snowman1"] = Chest,
        ["Snowman2"] = Head,
        ["Present"] = Present,
        ["Ghost"] = Ghost,
    };

    private static Casting Chest()
    {
        // The scarf's ring has radius 0.38 at height 0.29, where the ball is only about 0.36 wide,
        // so the wool lies half sunk in the snow.
        var chest = new Casting().Paint(Snow, Ball(Vector3.Zero, 0.46f, 18))
            // A scarf, whose end hangs down in front.
            .Paint(Wool, Ring(0.38f, 0.29f, 0.085f), Forms.Box(new Vector3(0.17f, 0.06f, 0.43f), new Vector3(0.15f, 0.42f, 0.05f), 0.02f));
        // Each button's depth is solved from the ball's radius so that its centre lies on the
        // surface: at height 0.1 that is √(0.2116 − 0.01) ≈ 0.449. A height beyond ±0.46 would
        // give NaN.
        foreach (var up in (ReadOnlySpan<float>)[0.1f, -0.08f, -0.26f]) chest.Paint(Coal, Ball(new Vector3(0, up, MathF.Sqrt(0.46f * 0.46f - up * up)), 0.04f, 6));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            chest.Paint(Wood, Forms.Tube([new(side * 0.4f, 0.08f, 0), new(side * 0.72f, 0.26f, 0.05f), new(side * 0.98f, 0.5f, 0.04f)], 0.028f),
                Forms.Tube([new(side * 0.8f, 0.33f, 0.05f), new(side * 1.02f, 0.32f, 0.16f)], 0.018f));
        return chest;
    }

    private static Casting Head()
    {
        var head = new Casting().Paint(Snow, Ball(Vector3.Zero, 0.33f, 18))
            .Paint("#F2802A", Forms.Lathe(new Vector3(0, -0.01f, 0.3f), new Vector3(0, -0.1f, 1), [new(0, 0), new(0.01f, 0.055f), new(0.34f, 0)], 8))
            .Paint(Felt, Forms.Lathe(new Vector3(0, 0.2f, -0.03f), Vector3.UnitY, [new(0, 0), new(0.01f, 0.42f), new(0.05f, 0.42f), new(0.06f, 0.27f), new(0.42f, 0.29f), new(0.43f, 0)], 18))
            .Paint(Wool, Forms.Lathe(new Vector3(0, 0.2f, -0.03f), Vector3.UnitY, [new(0.06f, 0.28f), new(0.07f, 0.292f), new(0.16f, 0.295f), new(0.17f, 0.28f)], 18));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1]) head.Paint(Coal, Ball(new Vector3(side * 0.12f, 0.09f, 0.29f), 0.042f, 8));
        // The square of i lifts the corners of the mouth: the middle coal lies at −0.15, the outer
        // two at −0.102.
        for (var i = -2; i <= 2; i++) head.Paint(Coal, Ball(new Vector3(i * 0.062f, -0.15f + i * i * 0.012f, 0.285f), 0.022f, 6));
        return head;
    }

    private static Casting Present()
    {
        // The ribbons are 0.9 long against the lid's 0.88, so they stand out by 0.01 on each side.
        var present = new Casting().Paint("#D8342C", Forms.Box(Vector3.Zero, new Vector3(0.8f, 0.66f, 0.8f), 0.03f))
            .Paint("#C02A24", Forms.Box(new Vector3(0, 0.33f, 0), new Vector3(0.88f, 0.16f, 0.88f), 0.03f))
            .Metal("#F9BE3C", Forms.Box(new Vector3(0, 0.04f, 0), new Vector3(0.16f, 0.78f, 0.9f), 0.01f), Forms.Box(new Vector3(0, 0.04f, 0), new Vector3(0.9f, 0.78f, 0.16f), 0.01f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            present.Metal("#F9BE3C", Forms.Tube([new(0, 0.42f, 0), new(side * 0.16f, 0.62f, 0.03f), new(side * 0.32f, 0.56f, 0), new(side * 0.2f, 0.44f, -0.03f), new(0, 0.43f, 0)], 0.045f));
        return present;
    }

    /// <summary>A ghost: an empty sheet with a wavy hem and hollow eyes.</summary>
    private static Casting Ghost()
    {
        var ghost = new Casting().Paint("#E4EEF8", Forms.Lathe(Vector3.Zero, Vector3.UnitY,
                [new(0, 0.5f), new(0.02f, 0.6f), new(0.35f, 0.5f), new(0.8f, 0.43f), new(1.15f, 0.4f), new(1.42f, 0.3f), new(1.55f, 0.14f), new(1.58f, 0)], 20, smooth: true))
            .Paint(Coal, Forms.Pebble(new Vector3(0, 0.88f, 0.4f), new Vector3(0.13f, 0.19f, 0.08f), 2, 0, 12, 6));
        for (var i = 0; i < 8; i++)
        {
            // The balls reach 0.615 from the axis, just past the sheet's widest 0.6, and hang
            // below its edge, which makes the waves.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            ghost.Paint("#D3E0EE", Ball(new Vector3(sin * 0.49f, 0.02f, cos * 0.49f), 0.125f, 8));
        }
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            ghost.Paint(Coal, Forms.Pebble(new Vector3(side * 0.14f, 1.18f, 0.35f), new Vector3(0.12f, 0.19f, 0.1f), 2, 0, 12, 6))
                .Paint("#E4EEF8", Forms.Tube([new(side * 0.36f, 0.95f, 0.05f), new(side * 0.62f, 0.9f, 0.2f), new(side * 0.7f, 0.78f, 0.34f)], 0.09f, 8));
        return ghost;
    }

    /// <summary>
    /// Pebble takes full sizes, hence the doubled radius.
    /// </summary>
    private static Patch Ball(Vector3 center, float radius, int sides) => Forms.Pebble(center, new Vector3(radius * 2), 2, 0, sides, sides / 2);

    /// <summary>
    /// Point 16 would repeat point 0, so it is left out and closed joins the ends.
    /// </summary>
    private static Patch Ring(float radius, float height, float thick) => Forms.Tube(
        [.. Enumerable.Range(0, 16).Select(i => new Vector3(MathF.Sin(i * MathF.Tau / 16) * radius, height, MathF.Cos(i * MathF.Tau / 16) * radius))], thick, 8, closed: true);
}
