using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Showroom;

/// <summary>A price as the player reads it.</summary>
/// <param name="Before">Without the discount, crossed out; none when there is no discount.</param>
public readonly record struct ShopPrice(string Now, string? Before)
{
    private const int AllPercent = 100, CentsInDollar = 100;

    public static ShopPrice Of(ShopOffer offer)
    {
        if (offer.Pack is { } pack)
        {
            var price = OfMoney(offer.Cents, offer.Discount);
            // A discount in whole per cent leads back to nearly the price before; the car's lasting offer has the exact one.
            return price.Before is not null && OrvoSettings.Instance.carBundles.Find(other => other.carPackId == pack.id && other.discount == 0) is { } lasting
                ? price with { Before = CrossOut(Write(lasting.price)) } : price;
        }
        var (now, usual) = (Catalogue.Now.GetCarPrice(offer.Model, withDiscount: true), Catalogue.Now.GetCarPrice(offer.Model, withDiscount: false));
        return new ShopPrice(Write(now), now.amount < usual.amount ? CrossOut(Write(usual)) : null);
    }

    /// <param name="discount">Per cent that the price is already lowered by.</param>
    public static ShopPrice OfMoney(int cents, int discount) =>
        new(Write(cents), discount is > 0 and < AllPercent ? CrossOut(Write((int)Math.Round(cents / (1 - discount / (decimal)AllPercent)))) : null);

    public static string Write(Price price)
    {
        var (color, icon) = OrvoSettings.Instance.GetCurrencyVisual(price.currency.ToString());
        return $"<#{color.ToHex()}>{NumberFormatter.NiceNumber(price.amount)}</color> {icon}";
    }

    private static string CrossOut(string price) => $"<s>{price}</s>";

    private static string Write(int cents) => (cents / (decimal)CentsInDollar).ToString(LocalizationService.Instance.GetTextByKey("dollars"), LocalizationService.Instance.Culture);
}
