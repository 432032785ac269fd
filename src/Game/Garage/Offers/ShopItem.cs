using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Offers;

/// <summary>A pack of currency with its price, which buys it.</summary>
internal static class ShopItem
{
    private const float CoinSize = 84, PileWidth = 250;

    public static Component Make(CurrencyPack pack, Action buy)
    {
        var (color, icon) = OrvoSettings.Instance.GetCurrencyVisual(pack.Content.currency.ToString());
        var card = Column(18, (24, 28), name: pack.Product.Id).OnCard().Share().Holds(
            Coins(icon, pack.Rank + 1),
            Title(NumberFormatter.NiceNumber(pack.Content.amount), color: color, align: Align.Middle, name: "amount"),
            MainButton(ShopPrice.OfMoney((int)(pack.Product.Price * 100), pack.Product.Discount).Now, buy, $"buy {pack.Product.Id}"));
        card.Object.Get<Image>()!.Bottom = Color.Lerp(Theme.Raised, color, 0.22f);
        if (pack.Saving > 0)
            card.Holds(Row(0, (14, 4), Align.Middle, name: "specialOffer").On(Theme.Good, 4).Pin(Place.TopRight, -12, -12)
                .With(static badge => badge.Object.Get<Image>()!.Lean = Theme.Lean).Holds(Title($"-{pack.Saving}%", Theme.Normal, Theme.Ink)));
        return card;
    }

    /// <summary>A pile of coins: the dearer the pack, the more of them.</summary>
    public static Component Coins(string icon, int count)
    {
        // As many lie in the lower row as in the upper one, or one more.
        var (low, step) = ((count + 1) / 2, MathF.Min(CoinSize * 0.9f, PileWidth / count));
        return Area(name: "coins").AtLeast(0).Height(CoinSize * 2).Grow().Holds([.. Enumerable.Range(0, count).Select(i =>
        {
            var (place, row, number) = i < count - low ? (i, 1, count - low) : (i - (count - low), 0, low);
            return Text(icon, CoinSize * 1.1f, align: Align.Middle).Pin(Place.Middle, (place - (number - 1) / 2f) * step, (row - (count > 1 ? 0.5f : 0)) * CoinSize * 0.8f);
        })]);
    }
}
