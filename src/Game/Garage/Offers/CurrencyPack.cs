using Orvo.Contract;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Offers;

/// <summary>An amount of one currency, sold for real money.</summary>
/// <param name="Rank">0 is the first of its currency in the shop.</param>
internal sealed record CurrencyPack(Product Product, Price Content, int Rank)
{
    /// <summary>How many packs are offered to a player who lacks a single currency.</summary>
    private const int Offered = 2;

    /// <summary>What helps a player who lacks these amounts: two packs of one currency, or one of each.</summary>
    public static IReadOnlyList<CurrencyPack> For(IReadOnlyList<Price> missing) =>
        missing is [var only] ? Around(only) : [.. missing.Select(Nearest).OfType<CurrencyPack>()];

    // The smallest that are enough; where there are too few of them, the next smaller ones too.
    private static CurrencyPack[] Around(Price missing)
    {
        var packs = Of(missing.currency);
        var chosen = packs.Where(pack => pack.Content.amount >= missing.amount).Take(Offered).ToList();
        while (chosen.Count < Offered)
        {
            var bound = chosen.Count == 0 ? missing.amount : chosen[^1].Content.amount;
            if (packs.FindLast(pack => pack.Content.amount < bound) is not { } smaller) break;
            chosen.Add(smaller);
        }
        return [.. chosen.OrderBy(static pack => pack.Content.amount)];
    }

    private static CurrencyPack? Nearest(Price missing)
    {
        var packs = Of(missing.currency);
        return packs.Find(pack => pack.Content.amount >= missing.amount) ?? packs.LastOrDefault();
    }

    // Silver stands in for whatever has no packs of its own.
    private static List<CurrencyPack> Of(Currency missing) => All(missing is Currency.GL or Currency.EP ? missing : Currency.SL);

    /// <summary>Everything of one currency that is sold, the smallest pack first: economy/products.json lists them in that order.</summary>
    public static List<CurrencyPack> All(Currency sold) =>
        [.. OrvoSettings.Economy.Products.Where(product => product is { CarPack: null, Items: [], Currencies: [var given] } && given.currency == sold)
            .Select((product, rank) => new CurrencyPack(product, new Price(sold, AmountIn(product)), rank))];

    /// <summary>By how many per cent the pack is cheaper than the same amount in the smallest packs.</summary>
    public int Saving
    {
        get
        {
            var smallest = All(Content.currency)[0];
            var usual = smallest.Content.amount * (float)(Product.Price / smallest.Product.Price);
            return (int)MathF.Round((1 - usual / Content.amount) * 100);
        }
    }

    // The server's amount counts, as soon as it is known.
    private static int AmountIn(Product product) => Catalogue.Now.Bundles.GetValueOrDefault(product.Id)?.BundledVirtualCurrencies.Values
        .FirstOrDefault(static amount => amount != 0) ?? product.Currencies[0].amount;
}
