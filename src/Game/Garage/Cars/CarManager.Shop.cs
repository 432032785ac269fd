using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Cars;

// What the car shop opens on, and how it is left.
public sealed partial class CarManager
{
    /// <summary>The shop shows the cars of another filter.</summary>
    public Signal<CarFilterType> FilterTypeChanged { get; } = new();

    /// <summary>The car, pack or bundle on which the shop opens next.</summary>
    public string? packOverride { get; set; }

    /// <summary>The filter with which the shop opens next, in place of the usual one.</summary>
    public CarFilterType filterTypeOverride { get; set; }

    /// <summary>The offer that the player opened from the carousel of offers. It is reported once, when he presses to buy it.</summary>
    public string? carIdForMetrics { get; set; }

    public CarFilterType CurrentFilterType { get; private set; } = CarFilterType.All;

    public void SetFilterType(CarFilterType type)
    {
        if (filterTypeOverride != CarFilterType.Default) (type, filterTypeOverride) = (filterTypeOverride, CarFilterType.Default);
        CurrentFilterType = type;
        FilterTypeChanged.Raise(type);
    }

    /// <summary>Buys a pack or a bundle, and takes over what is in it.</summary>
    public async Task BuyForMoney(ShopOffer offer)
    {
        if (CarPark.Now.IsFull)
        {
            AnimationManager.ShowRefusal(Texts(CarPark.Now.FullHint));
            return;
        }
        if (offer.Id == carIdForMetrics)
        {
            PlayfabController.ReportAppMetricaEvent("DonateScroll", offer.Id, "Click", true);
            carIdForMetrics = null;
        }
        if (await MoneyShop.Offer(offer.Product)) await CheckCarPackAfterPurchase();
    }
}
