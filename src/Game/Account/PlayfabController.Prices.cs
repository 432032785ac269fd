using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Account;

public partial class PlayfabController
{
    public async Task GetCarServerInfo() => Catalogue.Now.FillCars(await Backend.GetStoreItems("Cars"));
    public async Task GetTunningPrices() => Catalogue.Now.FillTuning(await Backend.GetStoreItems("Tuning"));
    public async Task GetBundlesInfo() => Catalogue.Now.FillBundles(await Backend.GetCatalogItems());

    /// <summary>The same as <see cref="Catalogue.GetCarPrice"/>, which the shops ask.</summary>
    public static Price GetCarPrice(string carId, bool withDiscount) => Catalogue.Now.GetCarPrice(carId, withDiscount);

    /// <summary>
    /// What a tuning part costs. One that has no price is not for sale: the player is told, and null is returned. Who only wants the price asks the catalogue.
    /// </summary>
    public VirtualCurrencyPrices? GetTunningPriceWithCheck(string itemName)
    {
        if (Catalogue.Now.GetTuningPrice(itemName) is { } price) return price;
        Log.Error($"There is no price for {itemName}.");
        AnimationManager.instance?.ShowPopUpMessage(Texts("tuningPriceMissing"));
        return null;
    }
}
