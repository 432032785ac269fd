/*
 * Builds the meshes of a chest from plain shapes, one mesh for each name made of a rarity and a
 * part, such as "Rare/Lid". Make splits the name and picks the builder; Body and Lid both start
 * from the open box of Case, add Corners and fittings, and Glow is a thin plate within the walls.
 * Calls on a Casting add to that same object, so their results can be dropped inside loops. Body
 * and Glow share one origin, at the middle of the chest's underside, while the lid is built around
 * its hinge.
 */
using Orvo.Contract;
using Orvo.Workshop.Carmaking.Shaping;
using Orvo.Workshop.Partymaking;

namespace Orvo.Workshop.Shopmaking;

/// <summary>
/// The chests of the shop, shaped like a racing team's cases. The dearer a chest is, the more parts of a fast car it has. Their fronts look along
/// the z axis.
/// </summary>
internal static class ChestShapes
{
    /// <summary>
    /// Walls, glow and lid are derived from these, so they keep fitting each other. Many details
    /// have fixed numbers, such as the grips at height 0.3, and stay where they are when a size
    /// changes.
    /// </summary>
    private const float Width = 1.5f, Depth = 0.96f, BodyHeight = 0.6f, LidHeight = 0.3f, Wall = 0.06f;

    private sealed record Style(string Paint, string Stripe, string Metal, string Light);

    /// <summary>
    /// Looked up by index without a fallback: a new rarity needs an entry here, or building its
    /// parts throws.
    /// </summary>
    private static readonly Dictionary<ChestRarity, Style> Styles = new()
    {
        [ChestRarity.Common] = new("#3A4656", "#8FA1B5", "#9AA7B5", "#C8DAEE"),
        [ChestRarity.Rare] = new("#0F4C81", "#F3F6FA", "#B9C7D6", "#35B4FF"),
        [ChestRarity.Legendary] = new("#191B22", "#E9B724", "#F3B53A", "#FFC94A"),
    };

    /// <summary>
    /// Gives null unless the name has exactly two pieces and both are known: "Common/Lid" makes a
    /// lid, "Common" alone nothing.
    /// </summary>
    public static Mesh? Make(string name) => name.Split('/') is [var rarity, var part] && Enum.TryParse<ChestRarity>(rarity, out var kind)
        ? (part switch { "Body" => Body(kind), "Lid" => Lid(kind), "Glow" => Glow(kind), _ => null })?.ToMesh(name) : null;

    private static Casting Body(ChestRarity kind)
    {
        var style = Styles[kind];
        var body = Case(style, closed: 0, open: BodyHeight, floor: Wall / 2)
            .Metal(style.Metal, Corners(0.03f), Corners(BodyHeight - 0.03f), Forms.Box(new(0, 0.07f, 0), new(Width + 0.035f, 0.05f, Depth + 0.035f), 0.015f));
        // Grips at the sides.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The tube starts and ends on the outer face of the wall, at x = 0.75, and stands out
            // to 0.84.
            var at = side * (Width / 2);
            body.Metal(style.Metal, Forms.Tube([new(at, 0.3f, -0.16f), new(at + side * 0.09f, 0.3f, -0.16f), new(at + side * 0.09f, 0.3f, 0.16f), new(at, 0.3f, 0.16f)], 0.022f, 8));
        }
        // The lock glows in the colour of the chest's kind.
        body.Metal(style.Metal, Forms.Box(new(0, BodyHeight - 0.1f, Depth / 2 + 0.01f), new(0.26f, 0.2f, 0.05f), 0.02f, 2))
            .Light(style.Light, Forms.Box(new(0, BodyHeight - 0.11f, Depth / 2 + 0.035f), new(0.1f, 0.07f, 0.02f), 0.01f));
        // Four pipes, with an outline that turns back inwards at the mouth to leave them hollow,
        // and a light deep inside. They fill x from 0.3 to 0.56, between the stripes, which end at
        // 0.195, and the corners, which begin at 0.605.
        if (kind == ChestRarity.Legendary)
            foreach (var x in (ReadOnlySpan<float>)[-0.5f, -0.36f, 0.36f, 0.5f])
                body.Metal(style.Metal, Forms.Lathe(new(x, 0.16f, Depth / 2 - 0.02f), Vector3.UnitZ, [new(0, 0.055f), new(0.13f, 0.06f), new(0.13f, 0.045f), new(0.02f, 0.04f)], 16))
                    .Light("#FF7A1A", Forms.Lathe(new(x, 0.16f, Depth / 2 + 0.02f), Vector3.UnitZ, [new(0, 0.04f), new(0.005f, 0)], 12));
        return body;
    }

    // The lid's origin is the hinge at its back.
    private static Casting Lid(ChestRarity kind)
    {
        var style = Styles[kind];
        // Moved forward by half the depth, the lid reaches from z = 0 at the hinge to 0.96 at the
        // front. To close the body, its origin belongs at height 0.6 and z = -0.48 in the body's
        // space.
        var lid = Case(style, closed: LidHeight, open: 0, floor: LidHeight - Wall / 2, z: Depth / 2)
            .Metal(style.Metal, Corners(LidHeight - 0.03f, Depth / 2), Forms.Box(new(0, 0.025f, Depth / 2), new(Width + 0.035f, 0.05f, Depth + 0.035f), 0.015f));
        // The same x as the stripes on the front in Case, so that they run on over the roof.
        foreach (var x in (ReadOnlySpan<float>)[-0.13f, 0.13f])
            lid.Paint(style.Stripe, Forms.Box(new(x, LidHeight + 0.004f, Depth / 2), new(0.13f, 0.01f, Depth * 0.93f), 0.004f));
        // Reaches from -0.02 to 0.12 in height, so on a closed chest it hangs a little over the
        // top of the lock's plate.
        lid.Metal(style.Metal, Forms.Box(new(0, 0.05f, Depth + 0.02f), new(0.2f, 0.14f, 0.04f), 0.015f, 2));
        if (kind == ChestRarity.Rare)
            // A scoop, as on a bonnet.
            lid.Paint(style.Paint, Forms.Box(new(0, LidHeight + 0.05f, Depth / 2), new(0.62f, 0.12f, 0.5f), 0.045f, 3))
                .Light(style.Light, Forms.Box(new(0, LidHeight + 0.055f, Depth / 2 + 0.245f), new(0.5f, 0.05f, 0.02f), 0.01f));
        if (kind != ChestRarity.Legendary) return lid;
        // A wing above the hinge side, with a raised lip along its rear edge.
        lid.Paint(style.Paint, Forms.Box(new(0, LidHeight + 0.27f, 0.2f), new(Width * 0.98f, 0.035f, 0.26f), 0.015f, 2))
            .Metal(style.Metal, Forms.Box(new(0, LidHeight + 0.295f, 0.085f), new(Width * 0.98f, 0.05f, 0.03f), 0.012f));
        // The struts span heights 0.295 to 0.565, sinking slightly into both roof and wing so that
        // no gap shows; the second box closes the wing's end.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            lid.Metal(style.Metal, Forms.Box(new(side * 0.46f, LidHeight + 0.13f, 0.2f), new(0.035f, 0.27f, 0.16f), 0.012f),
                Forms.Box(new(side * Width * 0.49f, LidHeight + 0.28f, 0.2f), new(0.025f, 0.13f, 0.3f), 0.01f));
        return lid;
    }

    /// <summary>The glow that is seen inside the open chest.</summary>
    private static Casting Glow(ChestRarity kind) => new Casting().Light(Styles[kind].Light,
        Forms.Box(new(0, BodyHeight - 0.08f, 0), new(Width - 2 * Wall, 0.01f, Depth - 2 * Wall), 0.003f));

    /// <summary>Four walls and a floor; for the lid, the floor is its roof.</summary>
    /// <param name="closed">The height of the end that the floor closes; "open" is that of the other end.</param>
    private static Casting Case(Style style, float closed, float open, float floor, float z = 0)
    {
        // The lid is open at the bottom, so "open" is below "closed" there and the difference
        // needs its absolute value: 0.3 and 0 give a middle of 0.15 and a height of 0.3.
        var (middle, height) = ((closed + open) / 2, MathF.Abs(open - closed));
        var made = new Casting().Paint(style.Paint,
            Forms.Box(new(0, floor, z), new(Width, Wall, Depth), 0.025f, 2),
            Forms.Box(new(0, middle, z + Depth / 2 - Wall / 2), new(Width, height, Wall), 0.025f, 2),
            Forms.Box(new(0, middle, z - Depth / 2 + Wall / 2), new(Width, height, Wall), 0.025f, 2),
            Forms.Box(new(Width / 2 - Wall / 2, middle, z), new(Wall, height, Depth), 0.025f, 2),
            Forms.Box(new(-Width / 2 + Wall / 2, middle, z), new(Wall, height, Depth), 0.025f, 2));
        foreach (var x in (ReadOnlySpan<float>)[-0.13f, 0.13f])
            made.Paint(style.Stripe, Forms.Box(new(x, middle, z + Depth / 2 + 0.002f), new(0.13f, height * 0.86f, 0.01f), 0.004f));
        return made;
    }

    /// <summary>
    /// Each block reaches 0.025 beyond the walls: 0.69 + 0.085 = 0.775 against 0.75. Pass the same
    /// z as to Case, or the blocks miss the corners.
    /// </summary>
    private static Patch Corners(float height, float z = 0) => Forms.Join(
        from x in new[] { -1, 1 }
        from front in new[] { -1, 1 }
        select Forms.Box(new(x * (Width / 2 - 0.06f), height, z + front * (Depth / 2 - 0.06f)), new(0.17f, 0.13f, 0.17f), 0.03f, 2));
}
