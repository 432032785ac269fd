using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Cars;

/// <summary>What a car has picked up to use against others. Each pickup has to be used soon, and only once on each car.</summary>
public sealed class Tricks
{
    /// <summary>Tolerance in seconds between the times of one player's messages.</summary>
    private const double Leeway = 2;

    /// <summary>For each kind of effect: since when the car has it, in room time, and the network views of the cars that it has hit.</summary>
    private readonly Dictionary<BoosterType, (double Since, HashSet<int> Hit)> taken = [];

    /// <summary>Whether this kind of pickup harms others, or shields its car from them. Who claims one must have been seen where it lay.</summary>
    public static bool Concerns(BoosterType kind) => kind is BoosterType.Untouchable or BoosterType.SlowdownRandom or BoosterType.SlowdownKing
        or BoosterType.Freezing or BoosterType.Fist or BoosterType.Bombardment or BoosterType.CrownSteal or BoosterType.CrownDrop;

    /// <param name="at">Room time.</param>
    public void Take(BoosterType kind, double at) => taken[EffectOf(kind)] = (at, []);

    /// <summary>Uses a pickup on a car. Returns whether the user may: he has it, and hasn't hit that car with it yet.</summary>
    /// <param name="at">Room time.</param>
    /// <param name="lasts">Seconds for which the pickup stays with the car.</param>
    /// <param name="victim">The network view of the car that is hit; 0 where none is.</param>
    public bool Use(BoosterType kind, double at, float lasts, int victim) =>
        taken.TryGetValue(EffectOf(kind), out var trick) && at > trick.Since - Leeway && at < trick.Since + lasts + Leeway && trick.Hit.Add(victim);

    // Both kinds slow others down, and the call that does so doesn't name the kind.
    private static BoosterType EffectOf(BoosterType kind) => kind == BoosterType.SlowdownKing ? BoosterType.SlowdownRandom : kind;
}
