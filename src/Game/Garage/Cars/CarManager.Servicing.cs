using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage.Cars;

/// <summary>What wears while a car is driven, and is renewed in the garage. The server's record of adverts counts them in this order.</summary>
public enum CarService
{
    Oil,
    Tires,
}

// Oil and tyres: for silver, or each once a day for an advert.
public sealed partial class CarManager
{
    private static readonly TimeSpan AdvertPause = TimeSpan.FromDays(1);

    /// <summary>The time until an advert pays for a service again, once a second, and whether it has come.</summary>
    public event Action<TimeSpan, bool>? OnTimerValueChanged;

    /// <summary>The wear, the prices or the next free advert have changed.</summary>
    public Signal DamagesChanged { get; } = new();

    private Routine? adsTimer;

    /// <summary>Silver for everything that the car in the garage needs.</summary>
    public int totalPrice => Enum.GetValues<CarService>().Where(IsDue).Sum(PriceOf);

    /// <summary>When an advert last paid for a service.</summary>
    public static DateTime LastAdsTime => IsoDate.Read(Bonuses.Now.VideoCars?.carLastDate) ?? DateTime.MinValue;

    public static int PriceOf(CarService service) =>
        service == CarService.Oil ? OrvoSettings.Instance.oilChangePrice : OrvoSettings.Instance.tiresChangePrice;

    /// <summary>0 to 1, which is as good as new.</summary>
    public float LevelOf(CarService service) => currentCar is not { } car ? 1 : service == CarService.Oil ? car.oil : car.tires;

    public bool IsDue(CarService service) => LevelOf(service) < 1;

    /// <summary>Whether an advert may pay for this service today.</summary>
    public static bool CanChangeOilOrTiresAdsForType(CarService service) =>
        LastAdsTime + AdvertPause < DateTime.UtcNow || (Bonuses.Now.VideoCars?.repairedType?.ElementAtOrDefault((int)service) ?? 0) == 0;

    /// <summary>Asks how the player wants to pay, and renews the oil or the tyres.</summary>
    public void FixOilOrTires(CarService service)
    {
        if (currentCar is not { } car || !IsDue(service)) return;
        if (Locks.Of(car.carId, LockedBy.Club) is not null)
        {
            UiController.instance?.SorryNoSubscription();
            return;
        }
        if (Locks.Of(car.carId, LockedBy.Clan) is not null)
        {
            UiController.instance?.SorryNoClanAvailable();
            return;
        }
        var silver = new Price(Currency.SL, PriceOf(service));
        var hasAdvert = ADS_Manager.Instance.IsRewardedLoaded && CanChangeOilOrTiresAdsForType(service);
        if (IsShort(silver) && !hasAdvert)
        {
            UiController.ShowDonateOffer(silver);
            return;
        }
        var (message, reward) = service == CarService.Oil ? ("fixOilResponse", AdsReward.ChangeOil) : ("fixTireResponse", AdsReward.ChangeTires);
        Ask(message, hasAdvert ? [silver, new Price(Currency.RV, 1)] : [silver], sell: false, chosen =>
        {
            if (chosen.currency == Currency.RV) PayByAdvert(car, service);
            else _ = Renew(car, service, silver);
        }, reward);
    }

    /// <summary>Asks, and renews all that needs it.</summary>
    public void RepairAll()
    {
        if (currentCar is not { } car || totalPrice == 0) return;
        var sum = new Price(Currency.SL, totalPrice);
        if (UiController.ShowDonateOffer(sum)) return;
        Ask("renewAllResponse", [sum], sell: false, async _ =>
        {
            foreach (var service in Enum.GetValues<CarService>())
                if (IsDue(service) && !await Renew(car, service, new Price(Currency.SL, PriceOf(service)))) return;
        });
    }

    private async void PayByAdvert(CarInfo car, CarService service)
    {
        var reward = await ADS_Manager.Instance.ShowRewardedADS(service == CarService.Oil ? AdvertPlacement.Oil : AdvertPlacement.Tires);
        if (reward is null || !await Renew(car, service, new Price(Currency.RV, 1))) return;
        PlayfabController.UpdateWatchedVideoData();
        PlayfabController.ReportAppMetricaEvent("RewardVideoFinished", service == CarService.Oil ? "fixOil" : "fixTires", 1);
    }

    private async Task<bool> Renew(CarInfo car, CarService service, Price price)
    {
        var isOil = service == CarService.Oil;
        var reply = await Waiting(isOil ? ServerApi.Cars.FixOil(car.carId, price.currency) : ServerApi.Cars.FixTires(car.carId, price.currency));
        if (!reply.Success)
        {
            AnimationManager.ShowRefusal(reply.Message);
            return false;
        }
        if (isOil) car.oil = 1;
        else car.tires = 1;
        if (price.currency == Currency.RV)
        {
            // Who has just watched one is spared those that pay nothing.
            Inventory.Now.HasNoAdsToday = true;
            Bonuses.Now.VideoCars = reply.Data;
            StartAdsTimer();
        }
        else
        {
            PlayfabController.SubstractUserCurrency(price.currency, price.amount);
        }
        if (isOil) SoundManager.instance?.ChangeOil();
        else SoundManager.instance?.ChangeTires();
        PlayfabController.instance?.SetTaskProgress(1, needOverride: false, isOil ? "task_61" : "task_64");
        DamagesChanged.Raise();
        return true;
    }

    private void StartAdsTimer()
    {
        adsTimer?.Stop();
        adsTimer = StartRoutine(AdsTimer());
    }

    private IEnumerator AdsTimer()
    {
        var end = LastAdsTime + AdvertPause;
        while (end - DateTime.UtcNow is var left && left > TimeSpan.Zero)
        {
            OnTimerValueChanged?.Invoke(left, false);
            yield return Wait.RealSeconds(1);
        }
        DamagesChanged.Raise();
        OnTimerValueChanged?.Invoke(TimeSpan.Zero, true);
    }
}
