using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What the player owns beside his cars; keys are instance ids unless told otherwise.</summary>
public sealed class Inventory : PlayerState<Inventory>
{
    private const string DiscountMark = "CarsDiscount_";

    static Inventory() => Loop.Restarted += Changed.Clear;

    public static Signal Changed { get; } = new();

    private static string NewKey => Identity.Own("newCards");

    /// <summary>The detail cards that are on no car. Whoever changes them in place calls <see cref="Tell"/> afterwards.</summary>
    public Dictionary<string, ItemSettings> Cards { get; set; } = [];
    /// <summary>The cards of the chest just opened.</summary>
    public Dictionary<string, ItemSettings> ChestCards { get; set; } = [];
    /// <summary>Tuning parts, from the item's name to its instance.</summary>
    public Dictionary<string, string> Parts { get; set; } = [];
    /// <summary>Cars won at the daily spin and not taken yet, by model.</summary>
    public Dictionary<string, int> SpinCars { get; set; } = [];
    /// <summary>Discount cards won at the daily spin, by model.</summary>
    public Dictionary<string, int> SpinDiscounts { get; set; } = [];

    public bool HasNoAds { get; set; }
    public bool HasNoAdsToday { get; set; }
    public bool HasStarterBundle { get; set; }
    /// <summary>Nothing in the game reads it.</summary>
    public bool HasClanToken { get; set; }
    /// <summary>What was lately bought, sold and given, for reports of failed calls.</summary>
    public ChestRecorder History { get; } = new();

    /// <summary>Takes over all that the player owns. What the list lacks is gone, such as presents that he has used up.</summary>
    public void Fill(IReadOnlyCollection<ItemInstance> items)
    {
        (Cards, Parts, SpinCars, SpinDiscounts) = ([], [], [], []);
        (HasNoAds, HasNoAdsToday, HasStarterBundle, HasClanToken) = (false, false, false, false);
        foreach (var item in items) Sort(item);
        foreach (var card in Store.Main.Get<string[]>(NewKey) ?? []) Cards.GetValueOrDefault(card)?.notificationNeeded = true;
        Tell();
    }

    public void Add(ItemSettings card)
    {
        Cards[card.itemID] = card;
        Tell();
    }

    /// <summary>Adds the cards of a chest to the player's others, marked as new, and remembers which came out of it.</summary>
    public void OpenChest(IReadOnlyList<ItemSettings> found)
    {
        ChestCards = found.ToDictionary(static card => card.itemID);
        foreach (var card in found) (Cards[card.itemID], card.notificationNeeded) = (card, true);
        KeepNew();
        Tell();
    }

    /// <summary>The player has looked at these cards.</summary>
    public void ForgetNew(IEnumerable<ItemSettings> seen)
    {
        var isChanged = false;
        foreach (var card in seen)
        {
            isChanged |= card.notificationNeeded;
            card.notificationNeeded = false;
        }
        if (isChanged) KeepNew();
    }

    public void Remove(string card)
    {
        if (Cards.Remove(card)) Tell();
    }

    /// <summary>Places in use. Cards that are on a car need none.</summary>
    public int Count => Cards.Count;

    /// <summary>A membership adds places by its weeks, also after its end.</summary>
    public int Limit
    {
        get
        {
            var settings = OrvoSettings.Instance;
            var weeks = Math.Min(Passes.Now.Membership?.weeks ?? 0, settings.playerItemsLimitTable.Length);
            return settings.playerItemsLimit + (weeks > 0 ? settings.playerItemsLimitTable[weeks - 1] : 0);
        }
    }

    /// <summary>Negative when the player owns more than fits.</summary>
    public int FreeSpace => Limit - Count;

    public void Tell() => Changed.Raise();

    protected override void Announce() => Tell();

    private void KeepNew() => Store.Main.Set(NewKey, Cards.Values.Where(static card => card.notificationNeeded).Select(static card => card.itemID));

    private void Sort(ItemInstance item)
    {
        var (id, instance) = (item.ItemId, item.ItemInstanceId);
        switch (item.ItemClass)
        {
            case "NoADS": HasNoAds = true; break;
            case "NoADS_1Day": HasNoAdsToday = true; break;
            case "StarterBundle": HasStarterBundle = true; break;
            case "Clan_Creation": HasClanToken = true; break;
            case "car": break;
            case "detail":
                if (item.GetItemSettings() is { } card) Cards[instance] = card;
                break;
            case "DailySpinCard" when id.StartsWith(DiscountMark): SpinDiscounts.TryAdd(id[DiscountMark.Length..], item.RemainingUses ?? 1); break;
            case "DailySpinCard": SpinCars.TryAdd(id.Replace("Cars_", ""), item.RemainingUses ?? 1); break;
            // Two old groups of rims belong to the first one now.
            case "discs": Parts.TryAdd(id.Replace("Any_discs_1_", "Any_discs_0_").Replace("Any_discs_2_", "Any_discs_0_"), instance); break;
            default: Parts.TryAdd(id, instance); break;
        }
    }
}
