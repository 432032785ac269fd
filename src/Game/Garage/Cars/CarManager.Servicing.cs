using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;

namespace Orvo.Game.Garage.Cars;

/// <summary>What wears while a car is driven, and is renewed in the garage.</summary>
public enum CarService
{
    Oil,
    Tires,
}

// Oil and tyres: for silver, or each once a day for an advert.
public sealed partial class CarManager
{
    /// <summary>Renewing everything at once is offered only when each level is below this.</summary>
    private const float AsGoodAsNew = 0.9f;

    /// <summary>The wear, the prices or the next free advert have changed.</summary>
    public Signal DamagesChanged { get; } = new();

    private Routine? adsTimer;

    /// <summary>Silver for everything that the car in the garage needs.</summary>
    public int totalPrice => Enum.GetValues<CarService>().Where(IsDue).Sum(PriceOf);

    public static int PriceOf(CarService service) =>
        service == CarService.Oil ? OrvoSettings.Instance.oilChangePrice : OrvoSettings.Instance.tiresChangePrice;

    /// <summary>0 to 1, which is as good as new.</summary>
    public float LevelOf(CarService service) => currentCar is not { } car ? 1 : service == CarService.Oil ? car.oil : car.tires;

    public bool IsDue(CarService service) => LevelOf(service) < 1;

    /// <summary>Whether it is worth paying for everything at once.</summary>
    public bool IsAllWorn => Enum.GetValues<CarService>().All(service => LevelOf(service) < AsGoodAsNew);

    /// <summary>Whether an advert may pay for this service today.</summary>
    public static bool CanChangeOilOrTiresAdsForType(CarService service) => AdvertPause.IsOver(RewardOf(service));

    /// <summary>Asks how the player wants to pay, and renews the oil or the tyres.</summary>
    public async Task FixOilOrTires(CarService service)
    {
        if (currentCar is not { } car || !IsDue(service) || UiController.IsLocked(car)) return;
        var silver = new Price(Currency.SL, PriceOf(service));
        var question = service == CarService.Oil ? "fixOilResponse" : "fixTireResponse";
        var chosen = await Deal.Chooses(this, question, [silver, new Price(Currency.RV, 1)], RewardOf(service));
        if (chosen?.currency == Currency.RV) await PayByAdvert(car, service);
        else if (chosen is not null) await Renew(car, service, Currency.SL);
    }

    /// <summary>Asks, and renews all that needs it.</summary>
    public async Task RepairAll()
    {
        if (currentCar is not { } car || totalPrice == 0) return;
        if (!await Deal.Agrees(this, "renewAllResponse", new Price(Currency.SL, totalPrice))) return;
        foreach (var service in Enum.GetValues<CarService>())
            if (IsDue(service) && !await Renew(car, service, Currency.SL)) return;
    }

    private static AdsReward RewardOf(CarService service) => service == CarService.Oil ? AdsReward.ChangeOil : AdsReward.ChangeTires;

    private async Task PayByAdvert(CarInfo car, CarService service)
    {
        var reward = await ADS_Manager.Instance.ShowRewardedADS(service == CarService.Oil ? AdvertPlacement.Oil : AdvertPlacement.Tires);
        if (reward is null || !await Renew(car, service, Currency.RV)) return;
        PlayfabController.UpdateWatchedVideoData();
        PlayfabController.ReportAppMetricaEvent("RewardVideoFinished", service == CarService.Oil ? "fixOil" : "fixTires", 1);
    }

    private async Task<bool> Renew(CarInfo car, CarService service, Currency currency)
    {
        var isOil = service == CarService.Oil;
        var renewed = await (isOil ? ServerApi.Cars.FixOil(car.carId, currency) : ServerApi.Cars.FixTires(car.carId, currency)).Told();
        if (!renewed) return false;
        if (isOil) car.oil = 1;
        else car.tires = 1;
        if (currency == Currency.RV)
        {
            // Whoever watches an advert for a reward is shown no other adverts that day.
            Inventory.Now.HasNoAdsToday = true;
            Bonuses.Now.VideoCars = renewed.Data;
            StartAdsTimer();
        }
        if (isOil) SoundManager.instance?.ChangeOil();
        else SoundManager.instance?.ChangeTires();
        Journal.Count(isOil ? Feat.OilChange : Feat.TyreChange);
        DamagesChanged.Raise();
        return true;
    }

    private void StartAdsTimer()
    {
        adsTimer?.Stop();
        adsTimer = StartRoutine(AdsTimer());
    }

    // Tells when adverts may pay for both services again.
    private IEnumerator AdsTimer()
    {
        while (!Enum.GetValues<CarService>().All(CanChangeOilOrTiresAdsForType)) yield return Wait.RealSeconds(1);
        DamagesChanged.Raise();
    }
}
