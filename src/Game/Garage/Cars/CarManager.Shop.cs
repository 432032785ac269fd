using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;

namespace Orvo.Game.Garage.Cars;

/// <summary>Sells things for real money. Whoever has such a store puts himself here.</summary>
public interface IMoneyStore
{
    /// <param name="id">A product, or the car pack that is in it.</param>
    void Buy(string id);
}

// What the car shop opens on, and how it is left.
public sealed partial class CarManager
{
    /// <summary>The shop shows other cars.</summary>
    public event Action<CarFilterType>? FilterTypeChanged;

    /// <summary>The car, pack or bundle on which the shop opens next.</summary>
    public string? packOverride { get; set; }

    /// <summary>What the shop shows when it opens next, whatever it is asked for.</summary>
    public CarFilterType filterTypeOverride { get; set; }

    /// <summary>What an advertisement for a car has led to. It is reported once, when the player wants to buy it.</summary>
    public string? carIdForMetrics { get; set; }

    public CarFilterType CurrentFilterType { get; private set; } = CarFilterType.All;

    public void SetFilterType(CarFilterType type)
    {
        if (filterTypeOverride != CarFilterType.Default) (type, filterTypeOverride) = (filterTypeOverride, CarFilterType.Default);
        CurrentFilterType = type;
        FilterTypeChanged?.Invoke(type);
    }

    /// <summary>Buys a pack or a bundle. The car comes once it is paid.</summary>
    public void BuyForMoney(ShopOffer offer)
    {
        if (CarPark.Now.IsFull)
        {
            Refuse(Texts("buyCarCapacity"));
            return;
        }
        if (offer.Id == carIdForMetrics)
        {
            PlayfabController.ReportAppMetricaEvent("DonateScroll", offer.Id, "Click", true);
            carIdForMetrics = null;
        }
        if (Current<IMoneyStore>.It is { } store) store.Buy(offer.Id);
        else Refuse(Texts("storeClosed"));
    }
}
