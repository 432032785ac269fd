using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What the player owns beside his cars; keys are instance ids unless told otherwise.</summary>
public sealed class Inventory : PlayerState<Inventory>
{
    static Inventory() => Loop.Restarted += static () => Changed = null;

    public static event Action? Changed;

    /// <summary>The detail cards that are on no car. Changing them tells nobody: <see cref="Tell"/> follows.</summary>
    public Dictionary<string, ItemSettings> Cards { get; set; } = [];
    /// <summary>The cards of the chest just opened.</summary>
    public Dictionary<string, ItemSettings> ChestCards { get; set; } = [];
    /// <summary>Tuning parts, from the item's name to its instance.</summary>
    public Dictionary<string, string> Parts { get; set; } = [];
    /// <summary>Cars won at the daily spin and not taken yet, by model.</summary>
    public Dictionary<string, int> SpinCars { get; set; } = [];
    /// <summary>Discount cards won at the daily spin, by model.</summary>
    public Dictionary<string, int> SpinDiscounts { get; set; } = [];
    /// <summary>Further things that take a place.</summary>
    public int ExtraItems { get; set; }

    public bool HasNoAds { get; set; }
    public bool HasNoAdsToday { get; set; }
    public bool HasStarterBundle { get; set; }
    public bool HasClanToken { get; set; }

    /// <summary>Cards that wait to be sold, singly and in groups.</summary>
    public Queue<ItemSettings> Sales { get; } = new();
    public Queue<IReadOnlyList<ItemSettings>> GroupSales { get; } = new();
    /// <summary>What was lately bought, sold and given, for reports of failed calls.</summary>
    public ChestRecorder History { get; } = new();

    /// <summary>Places in use.</summary>
    public int Count => Cards.Count + ExtraItems + Parts.Count + SpinCars.Count + SpinDiscounts.Count;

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

    public void Tell() => Changed?.Invoke();

    protected override void Announce() => Tell();
}
