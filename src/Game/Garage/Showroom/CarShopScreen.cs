using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;
using Orvo.Game.Shell.Training;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Showroom;

/// <summary>The car shop: a shelf of tiles below, the chosen car on its stand, and beside it what it is, what it costs and the one button for it.</summary>
[OnScreens(ScreenId.CarShop)]
public sealed partial class CarShopScreen : Component, IScreenPart, IRenews
{
    private readonly List<CarItemInShop> carItemsInShop = [];
    private readonly List<CarItemInShop> tuningPacksInShop = [];

    /// <summary>What the buy button does for the chosen car.</summary>
    private Action? press;
    private ShopOffer? chosen;
    private CarItemInShop? chosenTile;
    private Routine? eventTimer;

    /// <summary>All of the screen. It is hidden until the cars are known, so that nobody sees empty shelves.</summary>
    private Component shop = null!;

    public void Open(ScreenVisit visit) => Enter(visit).ByItself();

    private async Task Enter(ScreenVisit visit)
    {
        if (CarManager.instance is not { } cars) return;
        cars.EnterShowRoom();
        CarPark.Now.DemoRace = false;
        // A player who comes from the club has just looked at its car, so the shop opens on it.
        if (visit.From == ScreenId.ClubMembership) cars.packOverride = Passes.Now.MembershipAward?.carPack;
        if (!await KnowCars() || !Running) return;
        shop.Object.Active = true;
        FillShelf();
        ShowPlaces();
        ShowSeason();
        cars.SetFilterType(CarFilterType.All);
        SelectFirst(cars.packOverride);
        cars.packOverride = null;
    }

    public void Renew()
    {
        if (chosen is null) return;
        ShowOwnParts(chosen);
        ShowBuying(chosen);
    }

    protected override void OnWake()
    {
        this.Holds(shop = Layout().Hidden());
        lightOnBuyButton = Light(buyCarButton);
        Probes.Add("shop.cars", static () => Scenes.First<CarShopScreen>()?.carItemsInShop.Count(static tile => tile.Object.Active));
        CarManager.instance?.FilterTypeChanged.Add(this, ShowFilter);
        CarManager.instance?.StandWaits.Add(this, waiting.Show);
        CarPark.ExtensionsLoaded.RefreshWhileShown(this, ShowPlaces);
        // A car that was won at the roulette arrives a moment after the player.
        CarManager.instance?.OnCurrentCarChanged.Add(this, () =>
        {
            if (!Running || chosen is null) return;
            ShowPlaces();
            ShowBuying(chosen);
        });
        MoneyOffers.Changed.Add(this, () =>
        {
            if (Running && chosen is not null) Refill();
        });
    }

    protected override void OnEnabled()
    {
        if (PlayfabController.instance is { } client) client.CarPackInShopUpdate += Refill;
    }

    protected override void OnDisabled()
    {
        if (PlayfabController.instance is { } client) client.CarPackInShopUpdate -= Refill;
        Empty();
    }

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    /// <summary>Whether the player is about to buy his first car, and this is one of those that the game advises.</summary>
    private static bool IsAdvisedNow(CarItemInShop tile) => LearningController.CurrentStep == LearningStep.BuyCar && IsFirstCar(tile);

    /// <summary>Whether the game recommends this car as a first one.</summary>
    private static bool IsFirstCar(CarItemInShop tile) => OrvoSettings.Instance.carsForNewcomers.Contains(tile.Offer!.Id);

    private static async Task<bool> KnowCars()
    {
        if (Catalogue.Now.Models is not null) return true;
        // Nobody sells anything to a player who is not signed in.
        if (PlayfabController.instance is not { } client) return false;
        return await client.GetAvailableCars().Told();
    }

    private void FillShelf()
    {
        Empty();
        foreach (var offer in ShopShelf.Fill())
        {
            var tile = CarItemInShop.Make();
            tiles.Holds(tile);
            tile.Show(offer);
            carItemsInShop.Add(tile);
            if (IsFirstCar(tile)) LearningController.Instance?.AddHelperToStep(Light(tile, glow: 0.3f), LearningStep.BuyCar);
        }
        foreach (var (type, button) in filterButtons) button.Object.Active = carItemsInShop.Exists(tile => tile.Offer!.Filters.Contains(type));
    }

    /// <summary>What is sold has changed. The car that the player looked at stays chosen, if it is still there.</summary>
    private void Refill()
    {
        var last = chosen?.Id;
        FillShelf();
        var filter = CarManager.instance!.CurrentFilterType;
        if (carItemsInShop.Exists(tile => tile.Offer!.Filters.Contains(filter))) ShowFilter(filter);
        else CarManager.instance.SetFilterType(CarFilterType.All);
        SelectFirst(last);
    }

    /// <param name="id">What the player wants to see; without it, the shop chooses.</param>
    private void SelectFirst(string? id)
    {
        var wanted = carItemsInShop.Find(tile => tile.Offer!.Id == id) ?? carItemsInShop.Find(static tile => tile.Object.Active && IsAdvisedNow(tile))
            ?? carItemsInShop.Find(static tile => tile.Object.Active);
        if (wanted is null) return;
        Select(wanted.Offer!, wanted);
        carsScroll.Center(wanted.RectOf(), glide: false);
    }

    private void Empty()
    {
        eventTimer?.Stop();
        foreach (var tile in carItemsInShop.Concat(tuningPacksInShop)) tile.Object.Destroy();
        carItemsInShop.Clear();
        tuningPacksInShop.Clear();
        (chosen, chosenTile) = (null, null);
    }

    /// <summary>A green frame in the shape of what it lies on.</summary>
    /// <param name="glow">How strongly its inside shines as well, 0 to 1.</param>
    private static SceneObject Light(Component on, float glow = 0)
    {
        var light = Shape(Color.White, Theme.CardRadius, "Light").Fill(-4, -4, -4, -4);
        (light.Border, light.Edge, light.Lean) = (4, Theme.Good, on.Object.Get<Image>()?.Lean ?? 0);
        light.Colors = new Gradient(new(0, Theme.Good.WithAlpha(0)), new(1, Theme.Good.WithAlpha(glow)));
        on.Holds(light);
        return light.Object;
    }

    private void ShowPlaces()
    {
        var park = CarPark.Now;
        var price = park.NextPlacePrice is { amount: > 0 } next ? $"  <size=22>+1 {next}</size>" : "";
        garageCapacity.Text = $"{Texts("garagePlacesTaken")} {park.Cars.Count} / {park.Capacity}{price}";
    }

    /// <summary>The winter's discounts end with its event.</summary>
    private void ShowSeason()
    {
        var rules = ServerRules.Now;
        specialEventEndDateText.Object.Active = rules.SpecialEvent == SpecialEvent.Christmas_2020;
        specialEventEndDateText.Text = string.Format(Texts("discountEndTime"), rules.SpecialEventEnd?.ToString("d MMMM yyyy", LocalizationService.Instance.Culture));
    }

    private void ChooseFilter(int index)
    {
        if (index >= 0) CarManager.instance?.SetFilterType(Filters[index].Type);
    }

    private void ShowFilter(CarFilterType type)
    {
        filterPanel.SetSilently(Array.FindIndex(Filters, filter => filter.Type == type));
        foreach (var tile in carItemsInShop) tile.Object.Active = tile.Offer!.Filters.Contains(type);
        // Of the race pass's cars, what the running season gives comes first.
        IEnumerable<CarItemInShop> order = carItemsInShop;
        if (type == CarFilterType.Season) order = order.OrderBy(static tile => CarPrize.RacePassPoints(tile.Offer!) is null);
        foreach (var tile in order) tile.Transform.ToLast();
        carsScroll.ToStart();
        // If the filter hides the chosen car, another one is chosen.
        if (chosenTile is { Object.Active: false }) SelectFirst(null);
    }

    private void ChooseTile(int index)
    {
        if (index >= 0 && tiles.Transform.Children[index].Object.Get<CarItemInShop>() is { } tile) Select(tile.Offer!, tile);
    }

    private void ChooseTuning(int index)
    {
        if (index >= 0) Select(tuningPacksInShop[index].Offer!, null);
    }

    /// <param name="tile">Its tile on the shelf; none for a tuned car that is sold beside the chosen one.</param>
    private void Select(ShopOffer offer, CarItemInShop? tile)
    {
        if (offer == chosen) return;
        chosen = offer;
        if (tile is not null)
        {
            chosenTile = tile;
            foreach (var other in carItemsInShop) other.UpdateIsSelected(other == tile);
            ShowTuning(offer);
        }
        CarManager.instance!.SpawnCarInShowRoom(offer.Id, offer.Model, () => offer.Look).ByItself();
        lightOnBuyButton.Active = tile is not null && IsAdvisedNow(tile);
        facts.Show(offer.Model, offer.Cards);
        ShowOwnParts(offer);
        ShowBundle(offer.Bundle);
        ShowBuying(offer);
    }

    /// <summary>
    /// A car is sold with plain parts. Tells the player which class it would reach with cards that he has, free ones and those on his present car.
    /// </summary>
    private void ShowOwnParts(ShopOffer offer)
    {
        var own = Inventory.Now.Cards.Values.Concat(CarPark.Now.Current?.carInstalledCards.Values ?? Enumerable.Empty<ItemSettings>())
            .Where(card => card.Fits(offer.Model));
        var (plain, better) = (RateOf(offer.Cards), RateOf(CardStats.Improved(offer.Cards, own)));
        ownParts.Text = better > plain ? string.Format(Texts("withOwnParts"), CarClasses.Of(better), MathF.Round(better)) : TellOwnCarAsNew();
        ownParts.Object.Active = ownParts.Text.Length > 0;

        // Beside the player's tuned car a better model may look worse. So the text tells how his car was rated when it was new.
        string TellOwnCarAsNew()
        {
            if (CarPark.Now.Current is not { } driven) return "";
            var asNew = AsNew(driven);
            var isTuned = RateOf(driven.carInstalledCards.Values.ToArray()) > asNew;
            if (!isTuned || asNew >= plain) return "";
            return string.Format(Texts("ownCarAsNew"), CarList.Find(driven.carName)?.Name, CarClasses.Of(asNew), MathF.Round(asNew));
        }

        static float RateOf(IReadOnlyCollection<ItemSettings> cards) => CardStats.Rate(CardStats.OfCar(cards));

        static float AsNew(CarInfo car) => car.pack is { } id && OrvoSettings.Economy.Pack(id) is { } pack ? RateOf(ShopOffer.OfPack(pack).Cards)
            : CardStats.Rate(CardStats.OfNewCard(car.carName) * CardStats.Places);
    }

    private void ShowTuning(ShopOffer offer)
    {
        foreach (var tile in tuningPacksInShop) tile.Object.Destroy();
        tuningPacksInShop.Clear();
        foreach (var tuned in ShopShelf.TuningOf(offer.Model))
        {
            var tile = CarItemInShop.Make();
            tuningCarPackParent.Holds(tile);
            tile.Show(tuned);
            tile.UpdateIsSelected(tuned.Id == offer.Id);
            tuningPacksInShop.Add(tile);
        }
        tuning.Object.Active = offer.Bundle is null && tuningPacksInShop.Count > 0;
    }

    private void ShowBundle(CarBundleData? bundle)
    {
        bundleItems.Object.DestroyChildren();
        carBundlePanel.Object.Active = bundle is { currencies.Count: > 0 } or { characterItems.Count: > 0 };
        CamGarage.Instance?.SetShowRoomCameraType(carBundlePanel.Object.Active);
        if (bundle is null) return;
        bundleItems.Holds([.. bundle.currencies.Select(static price => Title($"+ {price}", Theme.Caption)),
            .. bundle.characterItems.Select(static item => Text(Texts(item)))]);
    }

    private void ShowBuying(ShopOffer offer)
    {
        eventTimer?.Stop();
        // A prize is won once. What is sold can be bought as often as there is a place for it.
        var own = CarPark.Now.Cars.Values.FirstOrDefault(car => offer.Pack is { } pack ? car.pack == pack.id : car.carName == offer.Model);
        if (own is not null && offer.Prize is not null) Offer("inYourGarage", "", "goToIt", () => GoTo(own));
        else if (offer.Prize is { } prize) ShowPrize(offer, prize);
        else if (offer.Lock is { } locked) Offer("", locked.Hint ?? Texts($"lockedBy{locked.By}"), "howToGetIt", locked.Way);
        else
        {
            var price = ShopPrice.Of(offer);
            string?[] notes = [own is null ? null : Texts("inYourGarage"), offer.Pack is null ? null : Texts("noMoneyTaken")];
            Offer("", string.Join('\n', notes.OfType<string>()), "buy", () =>
                (offer.Pack is null ? CarManager.instance!.BuyCar(offer.Id) : CarManager.instance!.BuyForMoney(offer)).ByItself($"Buying {offer.Id}"));
            (carPrice.Text, priceBefore.Text) = (price.Now, price.Before ?? "");
        }
    }

    private void ShowPrize(ShopOffer offer, CarPrize prize)
    {
        var points = offer.Pack!.group == CarPackData.CarPackGroup.BattlePass ? CarPrize.RacePassPoints(offer) : null;
        var isOver = offer.Pack.group == CarPackData.CarPackGroup.BattlePass && points is null;
        var how = isOver ? Texts("seasonOver")
            : points is { } needed ? string.Format(Texts("pointsNeeded"), needed)
            : ClanCarLock.Of(offer.Id)?.Hint ?? Texts(prize.Mark.Text + "How");
        Offer(prize.Mark.Text, how, "howToGetIt", isOver ? null : () => prize.Lead(offer));
        if (offer.Pack.group == CarPackData.CarPackGroup.Event) eventTimer = StartRoutine(CountDown(offer));
    }

    private IEnumerator CountDown(ShopOffer offer)
    {
        while (CarPrize.EndOfEvent(offer) is { } end && end > OnlineServices.Now)
        {
            note.Text = $"{Texts(offer.Pack!.specialEvent.ToString())}\n{Texts("endIn")} {end.ToTimerText()}";
            yield return Wait.RealSeconds(1);
        }
        note.Text = PrizeMark.TellOver(offer.Pack!.specialEvent);
        buyCarButton.Usable = false;
    }

    /// <summary>Fills the lines around the buy button, and the button.</summary>
    /// <param name="heading">The key of what stands in the place of a price.</param>
    /// <param name="action">The key of the button's text.</param>
    /// <param name="onPress">Without it, the button can't be pressed.</param>
    private void Offer(string heading, string hint, string action, Action? onPress)
    {
        (carPrice.Text, priceBefore.Text) = (heading.Length > 0 ? Texts(heading) : "", "");
        (note.Text, note.Object.Active) = (hint, hint.Length > 0);
        buyCarButton.Text = Texts(action);
        (press, buyCarButton.Usable) = (onPress, onPress is not null);
    }

    private static void GoTo(CarInfo car)
    {
        UiController.instance?.SwitchScreen(ScreenId.CarChoice);
        // The way back skips the shop, and the screen that has led there.
        UiController.instance?.ForgetWay(2);
        CarManager.instance?.SetCar(CarPark.Now.Cars.IndexOf(car.carId)).ByItself();
    }
}
