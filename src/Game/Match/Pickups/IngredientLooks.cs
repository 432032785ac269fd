/*
 * Gives each ingredient kind an outline and a colour, in one fixed table built when the class is
 * first used. PickupLooks.ColorOf turns to it for kinds that its own switch doesn't name, and
 * takes only the colour, for the light around the pickup. A kind found in neither place gets white
 * light there.
 */
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>
/// Several kinds can share an outline, and then the colour has to tell them apart.
/// </summary>
public enum IngredientShape
{
    /// <summary>
    /// Shared by the five syrups.
    /// </summary>
    Bottle,
    /// <summary>
    /// Shared by the five juices.
    /// </summary>
    Glass,
    Cubes,
    /// <summary>
    /// Besides the creams and the foam, ChewingBear uses this too.
    /// </summary>
    Cream,
    /// <summary>
    /// Also stands for the wafer stick, in a paler colour.
    /// </summary>
    Cookie,
    Straw,
    /// <summary>
    /// Flamingo uses this as well, in pink.
    /// </summary>
    Umbrella,
    /// <summary>
    /// KiwiPart belongs here while Kiwi is a Slice; both have the same green, so only the outline
    /// separates them.
    /// </summary>
    Fruit,
    Slice,
    /// <summary>
    /// Petals share this with Mint.
    /// </summary>
    Leaf,
    Sausage,
    Bun,
    Tube,
}

/// <summary>What can go into a drink or a dish, told apart at speed by its outline and its colour.</summary>
public static class IngredientLooks
{
    /// <summary>
    /// Look kinds up with TryGetValue, as ColorOf does, because not every BoosterType has an entry
    /// and the indexer throws for a missing one. A colour may recur under different outlines:
    /// RedJuice, RegularStraw and StrawberryDecoration have the same red. CookieTopping and Cookie
    /// agree in both, so nothing in this table distinguishes them.
    /// </summary>
    public static readonly IReadOnlyDictionary<BoosterType, (IngredientShape Shape, Color Color)> All = new Dictionary<BoosterType, (IngredientShape, Color)>
    {
        // Entries are set by index, so a kind listed twice raises no error and the later line
        // wins. When adding one, compare its colour with the others of the same outline.
        [BoosterType.Sausage] = (IngredientShape.Sausage, Color.Hex("#E0583A")),
        [BoosterType.Bun] = (IngredientShape.Bun, Color.Hex("#EBB15A")),
        [BoosterType.Mustard] = (IngredientShape.Tube, Color.Hex("#F6C91E")),
        [BoosterType.Ketchup] = (IngredientShape.Tube, Color.Hex("#E3262E")),
        [BoosterType.BeigeSyrup] = (IngredientShape.Bottle, Color.Hex("#E8CFA0")),
        [BoosterType.BrownSyrup] = (IngredientShape.Bottle, Color.Hex("#9A5A2C")),
        [BoosterType.LightBlueSyrup] = (IngredientShape.Bottle, Color.Hex("#5CCBF5")),
        [BoosterType.PurpleSyrup] = (IngredientShape.Bottle, Color.Hex("#9B5CF0")),
        [BoosterType.WhiteSyrup] = (IngredientShape.Bottle, Color.Hex("#F4F6FA")),
        [BoosterType.GreenJuice] = (IngredientShape.Glass, Color.Hex("#5FD04A")),
        [BoosterType.OrangeJuice] = (IngredientShape.Glass, Color.Hex("#FF9426")),
        [BoosterType.YellowJuice] = (IngredientShape.Glass, Color.Hex("#FFE03A")),
        [BoosterType.RedJuice] = (IngredientShape.Glass, Color.Hex("#E8323C")),
        [BoosterType.PinkJuice] = (IngredientShape.Glass, Color.Hex("#FF7AB8")),
        [BoosterType.IceTopping] = (IngredientShape.Cubes, Color.Hex("#BDEBFF")),
        [BoosterType.WhippedCreamTopping] = (IngredientShape.Cream, Color.Hex("#FFF8EA")),
        [BoosterType.IceCreamTopping] = (IngredientShape.Cream, Color.Hex("#FF9EC4")),
        [BoosterType.FoamTopping] = (IngredientShape.Cream, Color.Hex("#9FE3C8")),
        [BoosterType.CookieTopping] = (IngredientShape.Cookie, Color.Hex("#C98A45")),
        [BoosterType.RegularStraw] = (IngredientShape.Straw, Color.Hex("#E8323C")),
        [BoosterType.SpiralStraw] = (IngredientShape.Straw, Color.Hex("#35B4FF")),
        [BoosterType.ButterflyStraw] = (IngredientShape.Straw, Color.Hex("#9B5CF0")),
        [BoosterType.FlamingoStraw] = (IngredientShape.Straw, Color.Hex("#FF7AB8")),
        [BoosterType.StraightStraw] = (IngredientShape.Straw, Color.Hex("#5FD04A")),
        [BoosterType.StrawberryDecoration] = (IngredientShape.Fruit, Color.Hex("#E8323C")),
        [BoosterType.CherryDecoration] = (IngredientShape.Fruit, Color.Hex("#A3122E")),
        [BoosterType.WaferStickDecoration] = (IngredientShape.Cookie, Color.Hex("#E8C07A")),
        [BoosterType.OrangeDecoration] = (IngredientShape.Slice, Color.Hex("#FF9426")),
        [BoosterType.PineappleDecoration] = (IngredientShape.Slice, Color.Hex("#FFE03A")),
        [BoosterType.Mango] = (IngredientShape.Fruit, Color.Hex("#FFB02E")),
        [BoosterType.Mint] = (IngredientShape.Leaf, Color.Hex("#35C989")),
        [BoosterType.Raspberry] = (IngredientShape.Fruit, Color.Hex("#E0437A")),
        [BoosterType.Watermelon] = (IngredientShape.Slice, Color.Hex("#F0485A")),
        [BoosterType.Umbrella] = (IngredientShape.Umbrella, Color.Hex("#35B4FF")),
        [BoosterType.Coconut] = (IngredientShape.Slice, Color.Hex("#F4F1EA")),
        [BoosterType.ChewingBear] = (IngredientShape.Cream, Color.Hex("#5FD04A")),
        [BoosterType.Blueberry] = (IngredientShape.Fruit, Color.Hex("#4A63E0")),
        [BoosterType.RedOrange] = (IngredientShape.Slice, Color.Hex("#FF5A2E")),
        [BoosterType.Flamingo] = (IngredientShape.Umbrella, Color.Hex("#FF7AB8")),
        [BoosterType.Kiwi] = (IngredientShape.Slice, Color.Hex("#8BD03A")),
        [BoosterType.Cookie] = (IngredientShape.Cookie, Color.Hex("#C98A45")),
        [BoosterType.KiwiPart] = (IngredientShape.Fruit, Color.Hex("#8BD03A")),
        [BoosterType.Petals] = (IngredientShape.Leaf, Color.Hex("#FF9EC4")),
    };
}
