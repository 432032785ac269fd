namespace Orvo.Game.Data;

/// <summary>Who keeps something from the player. Of several locks the first in this order is the one he is told of.</summary>
public enum LockedBy
{
    Club,
    Clan,
    RacePass,
    Event,
    Roulette,
    Career,
    Collection,
    Purchases,
    DailyReward,
    /// <summary>Nobody sells it: it has no price.</summary>
    Shop,
}

/// <summary>Why the player can't have something yet. Owners derive records that tell what opens it: a level, a collection.</summary>
public record ItemLock(LockedBy By)
{
    /// <summary>What opens it, in the player's words.</summary>
    public virtual string? Hint => null;

    /// <summary>Leads him there; null when nothing can be done about it on the spot.</summary>
    public virtual Action? Way => null;
}

/// <summary>
/// Whether a car, a tuning part or a garment is locked, by its id: for a car in the shop that of its model, for one that the player has that of the
/// instance. Each owner of locks answers for its own; one that has not come yet, or is gone, locks nothing.
/// </summary>
public static class Locks
{
    private static readonly SortedDictionary<LockedBy, (Func<string, ItemLock?> Find, Component? Owner)> Answers = [];

    static Locks() => Loop.Restarted += Answers.Clear;

    /// <summary>Registers who answers for one kind of lock, in place of the one before, for as long as the owner lives.</summary>
    public static void Register(LockedBy kind, Func<string, ItemLock?> find, Component? owner = null)
    {
        Answers[kind] = (find, owner);
        owner?.Destroyed.Register(() =>
        {
            if (Answers.TryGetValue(kind, out var answer) && answer.Owner == owner) Answers.Remove(kind);
        });
    }

    /// <summary>The lock to tell the player of, or none.</summary>
    public static ItemLock? Of(string item)
    {
        foreach (var kind in Answers.Keys)
            if (Of(item, kind) is { } found) return found;
        return null;
    }

    /// <summary>The lock on a car that the player has but may not use now: the club's without a membership, a clan's without such a clan.</summary>
    /// <param name="car">Its instance id.</param>
    public static ItemLock? OfOwnCar(string car) => Of(car, LockedBy.Club) ?? Of(car, LockedBy.Clan);

    /// <summary>The lock of one kind, whatever else locks the item.</summary>
    public static ItemLock? Of(string item, LockedBy kind) =>
        Answers.TryGetValue(kind, out var answer) ? answer.Find(item) : null;
}
