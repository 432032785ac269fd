/*
 * Gives the bomb mode its icon, text keys, pickups and seat count by overriding members of
 * ModeCard<Bomb>, and keeps no state of a running match.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.Party;

internal sealed class BombCard() : ModeCard<Bomb>(GameType.Bomb)
{
    public override string Sign => Icon.Fire;
    public override string Hint => "Bomb";
    public override (string Counter, string Text)? Reminder => ("trainingBomb", "ridBomb");
    public override Feat? AirSecond => Feat.AirSecondWithBomb;

    /// <summary>
    /// Each read builds a new array, base pickups first. Bombardment is entered twice, so an even
    /// draw favours it over an entry that appears once.
    /// </summary>
    public override Booster.BoosterType[] Pickups =>
        [.. base.Pickups, Booster.BoosterType.Bombardment, Booster.BoosterType.Bombardment, Booster.BoosterType.Fist, Booster.BoosterType.SlowdownKing];

    public override EndTexts EndTexts { get; } = new()
    {
        Write = EndTexts.Whole,
        Reached = EndTexts.WholeTime,
        Second = "pickedBomb",
        More = static row => EndTexts.Count(row, "bombGets"),
    };

    /// <summary>
    /// Bounds are exclusive: 401 online gives 6, 400 gives 5, 300 gives 4. The higher bound must
    /// come first, because &gt; 300 matches those numbers too.
    /// </summary>
    public override int QuickSeats(int online) => online switch { > 400 => 6, > 300 => 5, _ => 4 };
    /// <summary>
    /// The key depends on the medal alone; the room's properties are not read.
    /// </summary>
    public override string Cup(PropertyTable room, Medal medal) => Say($"pickedBomb_{medal.FromGold}");
}
