namespace Orvo.Game.Data;

/// <summary>Whether the player is offered what costs real money: only where the server sells it, and unless he has chosen to play without.</summary>
public static class MoneyOffers
{
    static MoneyOffers() => Loop.Restarted += Changed.Clear;

    /// <summary>The player has chosen.</summary>
    public static Signal Changed { get; } = new();

    public static bool AreSold => Identity.Now.SignInAnswer is not { Sells: false };

    public static bool AreShown => AreSold && Wanted != false;

    /// <summary>His own choice; none until he was asked.</summary>
    public static bool? Wanted => Untold ?? Identity.Now.WantsMoneyOffers;

    /// <summary>What he chose on this computer, until his account has it.</summary>
    public static bool? Untold => Store.Main.Has(Key) ? Store.Main.GetBool(Key) : null;

    private static string Key => Identity.Own("moneyOffers");

    public static void Choose(bool isWanted)
    {
        Store.Main.Set(Key, isWanted);
        Changed.Raise();
    }

    /// <summary>The player's account has his choice now.</summary>
    public static void Keep(bool isWanted)
    {
        Identity.Now.WantsMoneyOffers = isWanted;
        // The player may have changed his mind meanwhile.
        if (Untold == isWanted) Store.Main.Delete(Key);
    }

    /// <summary>
    /// Whether an item is hidden because only real money leads to it, and the player sees no offers for real money. This also hides what a pass gives only
    /// to those who have bought it.
    /// </summary>
    public static bool Hides(string item) => !AreShown && (Locks.Of(item)?.By == LockedBy.Purchases
        || Passes.Now.RacePass is not { premium: true } && Passes.Now.RacePassSeason is { } season && season.TryFindAward(item, out _, out var isForOwners) && isForOwners);

    /// <summary>Shows something only while the player is offered what costs real money.</summary>
    public static T WhileMoneyOffered<T>(this T widget) where T : Component
    {
        Changed.Add(widget, Show);
        Show();
        return widget;

        void Show() => widget.Object.Active = AreShown;
    }
}
