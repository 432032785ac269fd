namespace Orvo.Game.Data;

/// <summary>Whether the player is offered what costs real money: where the server hands it out, and for as long as he wants to play with it.</summary>
public static class MoneyOffers
{
    static MoneyOffers() => Loop.Restarted += Changed.Clear;

    /// <summary>The player has chosen.</summary>
    public static Signal Changed { get; } = new();

    public static bool AreSold => Identity.Now.SignInAnswer is not { Sells: false };

    public static bool AreShown => AreSold && Wanted != false;

    /// <summary>His own choice; none until he was asked.</summary>
    public static bool? Wanted
    {
        get => Store.Main.Has(Key) ? Store.Main.GetBool(Key) : null;
        set
        {
            if (value is not { } choice) Store.Main.Delete(Key);
            else Store.Main.Set(Key, choice);
            Changed.Raise();
        }
    }

    /// <summary>Only real money leads to it, and none is taken. What a bought pass gives is hidden from those who have none.</summary>
    public static bool Hide(string item) => !AreShown && (Locks.Of(item)?.By == LockedBy.Purchases
        || Passes.Now.RacePass is not { premium: true } && Passes.Now.RacePassSeason is { } season && season.TryFindAward(item, out _, out var isForOwners) && isForOwners);

    private static string Key => Identity.Own("moneyOffers");
}
