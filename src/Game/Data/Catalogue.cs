using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>What the shops offer the player, and at which prices.</summary>
public sealed class Catalogue : PlayerState<Catalogue>
{
    private const string StockPart = "_0_0";

    /// <summary>The models for sale; none until they are loaded.</summary>
    public string[]? Models { get; set; }
    /// <summary>By model.</summary>
    public Dictionary<string, CarServerInfo> Cars { get; set; } = [];
    /// <summary>As new cars leave the factory, by model.</summary>
    public Dictionary<string, CarColors> CarColors { get; set; } = [];
    /// <summary>Car packs whose offer changes with time.</summary>
    public List<ChangeCarPackData> ChangingPacks { get; set; } = [];
    /// <summary>Of tuning parts, by item name.</summary>
    public Dictionary<string, VirtualCurrencyPrices> TuningPrices { get; set; } = [];
    /// <summary>What is in the things sold for money, by catalogue item.</summary>
    public Dictionary<string, CatalogItemBundle> Bundles { get; set; } = [];

    public void FillCars(IEnumerable<StoreItem> shelf)
    {
        var cars = new Dictionary<string, CarServerInfo>();
        foreach (var (id, prices) in shelf)
            cars[id] = new CarServerInfo(prices.GetValueOrDefault(Currency.GL), prices.GetValueOrDefault(Currency.SL))
            {
                carInstalledCards = Cars.GetValueOrDefault(id)?.carInstalledCards ?? [],
            };
        Cars = cars;
    }

    /// <summary>Takes over the prices of parts, one for each. A price in silver counts only where no other currency is asked for.</summary>
    public void FillTuning(IEnumerable<StoreItem> shelf)
    {
        var prices = new Dictionary<string, VirtualCurrencyPrices>();
        foreach (var (id, offered) in shelf) prices.TryAdd(id, Choose(offered));
        TuningPrices = prices;
    }

    /// <summary>Takes over what is sold for money. Whatever else stands in the catalogue is left out.</summary>
    public void FillBundles(IEnumerable<CatalogItem> items)
    {
        var bundles = new Dictionary<string, CatalogItemBundle>();
        foreach (var item in items)
            if (item.Bundle is { } bundle && (item.ItemId.Contains("donate") || item.ItemId.Contains("racepass_ep"))) bundles.TryAdd(item.ItemId, bundle);
        Bundles = bundles;
    }

    /// <summary>What a car costs.</summary>
    /// <param name="withDiscount">What this player pays: nothing when he has won the car, and less with the discount cards that he has for it.</param>
    public Price GetCarPrice(string car, bool withDiscount)
    {
        if (!Cars.TryGetValue(car, out var offer)) throw new ArgumentException($"Can't find {car} in carServerInfo.", nameof(car));
        var price = offer.SLPrice != 0 ? new Price(Currency.SL, offer.SLPrice) : new Price(Currency.GL, offer.GLPrice);
        if (!withDiscount) return price;
        var own = Inventory.Now;
        if (own.SpinCars.GetValueOrDefault(car) > 0) price.amount = 0;
        else if (own.SpinDiscounts.GetValueOrDefault(car) is > 0 and var cards)
            price.amount = (int)MathF.Round(price.amount * (1 - MathF.Min(1, cards / (float)OrvoSettings.Economy.Services.MostDiscounts)));
        return price;
    }

    /// <summary>What a tuning part costs. One without a price is free if it is stock or the player has it, and null if not: nobody sells it.</summary>
    public VirtualCurrencyPrices? GetTuningPrice(string item)
    {
        if (TuningPrices.TryGetValue(item, out var price)) return price;
        return Inventory.Now.Parts.ContainsKey(item) || item.EndsWith(StockPart) ? new VirtualCurrencyPrices() : null;
    }

    private static VirtualCurrencyPrices Choose(Dictionary<Currency, int> offered)
    {
        int Amount(Currency currency) => offered.GetValueOrDefault(currency);
        if (Amount(Currency.GL) is not 0 and var gold) return new VirtualCurrencyPrices { GL = gold };
        if (Amount(Currency.SP) is not 0 and var special) return new VirtualCurrencyPrices { SP = special };
        if (Amount(Currency.RK) is not 0 and var rare) return new VirtualCurrencyPrices { RK = rare };
        if (Amount(Currency.LK) is not 0 and var legendary) return new VirtualCurrencyPrices { LK = legendary };
        if (Amount(Currency.CP) is not 0 and var casePoints) return new VirtualCurrencyPrices { CP = casePoints };
        return new VirtualCurrencyPrices { SL = Amount(Currency.SL) };
    }
}
