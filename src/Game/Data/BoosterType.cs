namespace Orvo.Game.Data;

public partial class Booster
{
    /// <summary>The kinds of pickups. The numbers travel between players. "None" is not 0, so a value that was never set is "Untouchable".</summary>
    public enum BoosterType
    {
        Untouchable, Bombardment, SlowdownRandom, CrownSteal, CrownDrop, SlowdownKing, NitroCooldown, AntiOverheat, UntouchableTires, DriftPoint,
        KickBall, FixEngine, Nitro, OilChange, SilverBonus, Fuel, TireSpikes, Block, Nitro50, DriftPointV2, Fist, Freezing, Special,

        // What cocktails and hot dogs are made of, and their scores.
        Sausage, Ketchup, Bun, Mustard, BeigeSyrup, BrownSyrup, LightBlueSyrup, PurpleSyrup, WhiteSyrup, GreenJuice, OrangeJuice, YellowJuice,
        RedJuice, PinkJuice, IceTopping, WhippedCreamTopping, IceCreamTopping, FoamTopping, CookieTopping, RegularStraw, SpiralStraw,
        ButterflyStraw, FlamingoStraw, StraightStraw, StrawberryDecoration, CherryDecoration, WaferStickDecoration, OrangeDecoration,
        PineappleDecoration, BrownBallScore, AssembleCocktailScore, Mango, Mint, Raspberry, Watermelon, Umbrella, Coconut, ChewingBear,
        Blueberry, RedOrange, Flamingo, Kiwi, Cookie, KiwiPart, Petals,

        ChristmasTree, None, SpeedUp, SelfFreezing, BrownBallBonusBalls,
    }
}
