/*
 * Describes the crown mode through overrides of the general mode card: its icon and hint, its
 * air-time feat, its pickups, and the texts for results and medals.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Party;

internal sealed class CrownCard() : ModeCard<Crown>(GameType.Crown)
{
    public override string Sign => Icon.Star;
    public override string Hint => "Crown";
    public override Feat? AirSecond => Feat.AirSecondWithCrown;

    /// <summary>
    /// Each read builds a new array, the base card's pickups first, so a change to those reaches
    /// this mode too.
    /// </summary>
    public override Booster.BoosterType[] Pickups =>
        [.. base.Pickups, Booster.BoosterType.CrownSteal, Booster.BoosterType.CrownDrop, Booster.BoosterType.SlowdownKing, Booster.BoosterType.Freezing];

    /// <summary>
    /// Built once per card, unlike the pickups; whatever depends on a row is worked out when More
    /// is called.
    /// </summary>
    public override EndTexts EndTexts { get; } = new()
    {
        Write = EndTexts.Whole,
        Reached = EndTexts.WholeTime,
        Second = "gaveCrown",
        More = static row => EndTexts.Count(row, "crownLoses"),
    };

    // The text for gold has a key that sounds like something else: it says "A minute with the crown".
    public override string Cup(PropertyTable room, Medal medal) => Say(medal == Medal.Gold ? "neverCrown" : $"cupCrown_{medal.FromGold}");
}
