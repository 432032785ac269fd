using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Garage.Details;
using Orvo.Game.Garage.Views;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell.Training;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Backend;

namespace Orvo.Game.Garage.Cars;

// Buying and selling. The server decides, and its result is applied here at once, so that the player sees it.
public sealed partial class CarManager
{
    private const float ShortMessage = 2;

    /// <summary>Screens to which the player does not return after he got a car there: the collections, and the shop.</summary>
    private static readonly int[] LeftForTheCar = [ScreenId.Collections, ScreenId.Shop];

    /// <summary>Asks, and buys a car of this model.</summary>
    public async Task BuyCar(string model)
    {
        if (RoomListController.SearchForbids()) return;
        if (CarPark.Now.IsFull)
        {
            AnimationManager.ShowRefusal(Texts(CarPark.Now.FullHint));
            return;
        }
        var price = Catalogue.Now.GetCarPrice(model, withDiscount: true);
        // If the player goes to the shop for money, the car shop will open on this car again.
        if (UiController.ShowDonateOffer(price, () => (packOverride, filterTypeOverride) = (model, CurrentFilterType))) return;
        if (Locks.Of(model, LockedBy.Career) is not null)
        {
            // In spite of its key, the text only says that the car opens later in the career.
            AnimationManager.ShowRefusal(Texts("careerCheaterDetect"), ShortMessage);
            return;
        }
        if (!await Deal.Agrees(this, "buyCarResponse", price)) return;
        var bought = await ServerApi.Cars.BuyCar(model, price.currency).Told();
        if (!bought) return;
        ReportNewCar(model);
        SpendWonCards(model);
        await AddCarAfterPurchase(bought.Data, model, pack: null);
    }

    /// <summary>Takes in a car that the player has just got, and shows it to him.</summary>
    public async Task AddCarAfterPurchase(string carId, string model, string? pack)
    {
        var isShown = false;
        using (AnimationManager.ShowWaiting())
        {
            try
            {
                await PlayfabController.instance!.AddUserCarRoutine(carId, model, newCar: true, pack);
            }
            catch (BackendException problem)
            {
                // The car is the player's all the same, and is read when he first looks at it.
                Log.Warn($"The new car {carId} could not be read yet: {problem.Message}");
            }
            // After a return from the roulettes the garage may still be building the player's last car.
            while (building.Value) await Loop.NextFrame();
            if (IsDestroyed) return;
            SoundManager.instance?.BuyCar();
            // The car in the garage stays while the player searches for a match or is changing that car. The new one waits.
            if (RoomListController.instance is not { search: true } && !IsOnErrand) isShown = await Bring(CarPark.Now.Cars[carId]);
        }
        if (IsDestroyed) return;
        if (!isShown) StartRoutine(TellWhereNewCarWaits());
        if (IsAtWork) return;
        LeadHome();
        CamGarage.Instance?.Present();
        if (LearningController.CurrentStep is not (LearningStep.NewPlayer or LearningStep.BuyCar)) return;
        LearningController.Instance?.SetStep(LearningStep.FirstCar);
    }

    /// <summary>Asks, and sells the car in the garage.</summary>
    public async Task SellCar()
    {
        if (currentCar is not { } car || building.Value || RoomListController.SearchForbids()) return;
        var origin = car.Origin();
        if (!origin.CanBeSold())
        {
            // The text holds for presents of every kind, and not for the club's alone.
            AnimationManager.ShowRefusal(Texts("carFromClubMembership"));
            return;
        }
        if (CarPark.Now.Cars.Values.Count(static own => own.Origin().IsOrdinary()) < 2)
        {
            AnimationManager.ShowRefusal(Texts("lastCar"));
            return;
        }
        var price = new Price(Currency.SL, (int)car.GetPrice());
        // A search for a match may have begun while the question was open, after "Play again".
        if (!await Deal.Sells(this, SaleQuestion(car, origin), price) || RoomListController.SearchForbids()) return;
        if (!await ServerApi.Cars.SellCar(car.carId).Told()) return;
        SoundManager.instance?.SellCar();
        CarPark.Now.Cars.Remove(car.carId);
        PlayfabController.AddUserCurrency(Currency.SL, price.amount);
        // The next car has moved up to the position of the sold one; after the last car comes the first.
        await Bring(CarPark.Now.Cars.GetAt(currentCarIndex).Value);
    }

    /// <summary>Asks, and buys a place for one more car.</summary>
    public async Task ExtendGarageCapacity()
    {
        var park = CarPark.Now;
        if (park.NextPlacePrice is not { } next)
        {
            AnimationManager.ShowRefusal(string.Format(Texts("cantExtendGC"), park.PaidCapacity));
            return;
        }
        if (!await Deal.Agrees(this, "extendGCQ", new Price(next.currency, next.amount))) return;
        SoundManager.instance?.PlayClip(SoundManager.instance.upgradeGarage);
        if (!await ServerApi.Garage.ExtendGarageCapacity().Told()) return;
        park.AddPlace();
        PlayfabController.ReportAppMetricaEvent("BuyGarageCapacity", "cap", park.Capacity);
        if (park.NextPlacePrice is null) PlayfabController.ReportAppMetricaEvent("Funnel", "AllGarageCapacity", park.Capacity);
    }

    /// <summary>The cards on the car are sold with it. The question names the better ones, so that nobody loses them unawares.</summary>
    private static string SaleQuestion(CarInfo car, CarPackData.CarPackGroup origin)
    {
        var question = Texts(origin == CarPackData.CarPackGroup.BattlePass ? "sellCarResponseBP" : "sellCarResponse");
        var good = car.carInstalledCards.Values.Where(static card => card.rarity > (int)Rarity.Common).ToArray();
        return good.Length == 0 ? question : $"{question}\n{string.Format(Texts("sellCarParts"), CardTexts.CountRarities(good))}";
    }

    private static void ReportNewCar(string model)
    {
        StatisticsManager.IncreaseStatisticValue(StatisticKeys.BUY_CAR, 1);
        Journal.Count(Feat.NewCar);
        PlayfabController.ReportAppMetricaEvent("BuyCar", "car", model);
        if (CarPark.Now.Cars.Count == 0) PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, "BuyFirstCar", model);
    }

    // The purchase uses up a card that makes the model free, or else some of the cards that make it cheaper.
    private static void SpendWonCards(string model)
    {
        var own = Inventory.Now;
        if (own.SpinCars.GetValueOrDefault(model) > 0) Lower(own.SpinCars, 1);
        else if (own.SpinDiscounts.GetValueOrDefault(model) is > 0 and var cards) Lower(own.SpinDiscounts, ServicePrices.DiscountsSpent(cards));

        void Lower(Dictionary<string, int> cards, int amount)
        {
            if ((cards[model] -= amount) <= 0) cards.Remove(model);
        }
    }

    /// <summary>The player is at work on the car, or has gone from there to the club.</summary>
    private static bool IsOnErrand => IsAtWork || UiController.instance is { currentScreenID: ScreenId.ClubMembership } screens
        && screens.uiStack.TryPeek(out var before) && before is ScreenId.Paint or ScreenId.WheelsWorkshop;

    /// <summary>The player is painting the car in the garage, or choosing its wheels.</summary>
    private static bool IsAtWork => UiController.instance is { currentScreenID: ScreenId.Paint or ScreenId.WheelsWorkshop };

    // The box of a present may still be open, and its words stand where the message does.
    private static IEnumerator TellWhereNewCarWaits()
    {
        yield return Overlay.IsClear;
        AnimationManager.instance?.ShowPopUpMessage(string.Format(Texts("newCarWaits"), Texts("screenCarChoice")));
    }

    private static void LeadHome()
    {
        if (UiController.instance is not { } screens) return;
        // The screen below the shop may be tuning the car that stood there before.
        if (screens.currentScreenID == ScreenId.Shop)
        {
            screens.SwitchScreen(ScreenId.Main);
            return;
        }
        // With his first car the player is led to the main screen, to drive, and not to the list of his cars.
        var isFirst = CarPark.Now.Cars.Count == 1;
        // The next present waits here to be unpacked.
        if (!isFirst && screens.currentScreenID == ScreenId.Gifts && GiftManager.Now.NewGiftsCount > 0) return;
        if (isFirst || screens.uiStack.TryPeek(out var before) && LeftForTheCar.Contains(before))
        {
            screens.uiStack.Clear();
            screens.uiStack.Push(ScreenId.Main);
            if (!isFirst) screens.uiStack.Push(ScreenId.CarChoice);
        }
        screens.BackButtonClickAfterCarPurchase();
    }
}
