using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Offers;

/// <summary>A pack of currency with its price, which buys it.</summary>
internal static class ShopItem
{
    private const float CoinSize = 84, Step = 56;

    public static Component Make(CurrencyPack pack, Action buy)
    {
        var (color, icon) = OrvoSettings.Instance.GetCurrencyVisual(pack.Content.currency.ToString());
        return Column(18, (24, 28), name: pack.Product.Id).OnCard().Share().Holds(
            Coins(icon, pack.Rank + 1),
            Title(NumberFormatter.NiceNumber(pack.Content.amount), color: color, align: Align.Middle, name: "amount"),
            MainButton(ShopPrice.OfMoney((int)(pack.Product.Price * 100), pack.Product.Discount).Now, buy, $"buy {pack.Product.Id}"));
    }

    /// <summary>The dearer the pack, the more of them.</summary>
    private static Component Coins(string icon, int count) => Area(name: "coins").Height(CoinSize * 1.3f).Holds(
        [.. Enumerable.Range(0, count).Select(i => Text(icon, CoinSize, align: Align.Middle).Pin(Place.Middle, (i - (count - 1) / 2f) * Step, 0))]);
}
