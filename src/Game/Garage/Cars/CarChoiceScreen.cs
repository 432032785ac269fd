using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Cars;

/// <summary>The player's cars, side by side below the one that stands in his garage, and the places that he has for them.</summary>
[OnScreens(ScreenId.CarChoice)]
public sealed class CarChoiceScreen : Component, IScreenPart
{
    private readonly List<(CarInfo Car, CarItemInShop Tile)> carItemsInGarage = [];

    private bool IsOutdated => carItemsInGarage.Count != CarPark.Now.Cars.Count;

    private ToggleGroup tiles = null!;
    private Scroll carsScroll = null!;
    private CarFacts facts = null!;
    private Button sellCarButton = null!, extendGarageCapacityB = null!;
    private Label places = null!, placePrice = null!, lenderSign = null!, lenderText = null!;
    private Component tuningNotification = null!, arrows = null!, lender = null!;
    /// <summary>The player has closed the hint that a tap on the car leads to its tuning.</summary>
    private bool _isTuningShow;

    public void Open(ScreenVisit visit)
    {
        Fill();
        // During the player's first lessons a tap on the car does nothing yet, so nothing invites him to tap it.
        tuningNotification.Object.Active = !_isTuningShow && LearningController.CurrentStep == LearningStep.None;
    }

    protected override void OnWake()
    {
        var clickHint = Row(14, (20, 10), Align.Middle, name: "Click the car").OnPanel().Holds(
            Sign(Icon.Tap, Theme.Normal, Theme.Accent),
            Text(size: Theme.Small).Says("tapToTune"),
            IconButton(Icon.Close, CompleteShowTuning, "Hint seen"));
        this.Holds(TrainingTuning.Make(), Area(name: "Own cars").Fill().Holds(
            Column(18, (30, 26), name: "Sheet").OnPanel().With(CarFacts.PutAside).Holds(
                facts = CarFacts.Make(),
                lender = Row(10, name: "Lender").Holds(lenderSign = Sign("", Theme.Small, Theme.Info), lenderText = Text(size: Theme.Small).Wrapped().Grow()),
                Space(),
                Line(),
                Row(14).Holds(
                    sellCarButton = Button(" ", static () => CarManager.instance?.SellCar(), "Sell").Says("sellCar").Grow(),
                    Button(" ", static () => UiController.instance?.SwitchScreen(ScreenId.CarShop), "Buy a car").Says("toCarShop").Grow()),
                MainButton(" ", static () => UiController.instance?.SwitchScreen(ScreenId.Tuning), "Tune").Says("tuneCar")),
            tuningNotification = Row(0, name: "Hint").Pin(Place.TopLeft).Holds(clickHint),
            Row(14, across: Align.End, name: "Shelf").With(CarFacts.PutBeside).Holds(
                arrows = Column(14, name: "Arrows").Holds(
                    IconButton(Icon.Left, static () => CarManager.instance?.NextOrPreviousCar(next: false), "Previous car"),
                    IconButton(Icon.Right, static () => CarManager.instance?.NextOrPreviousCar(next: true), "Next car")),
                carsScroll = Scroll(tiles = Row(14, name: "Cars").OneOf(Choose), horizontal: true, name: "Shelf").Height(CarItemInShop.Height + 24).Grow())));
        // Hides the hint from players with a gamepad, which has no pointer to click with.
        tuningNotification.Object.Add<GamepadButton>(shown => shown.Default = clickHint.Object);
        CarManager.OnCarChangedInGarage.Add(this, ShowCurrent);
        CarPark.ExtensionsLoaded.Add(this, ShowPlaces);
    }

    protected override void OnDisabled() => Empty();

    private void CompleteShowTuning()
    {
        _isTuningShow = true;
        tuningNotification.Object.Active = false;
    }

    private void Fill()
    {
        Empty();
        foreach (var car in CarPark.Now.Cars.Values)
        {
            var tile = CarItemInShop.Make();
            tiles.Holds(tile);
            tile.Show(car);
            carItemsInGarage.Add((car, tile));
        }
        arrows.Object.Active = carItemsInGarage.Count > 1;
        ShowRest().ByItself();
        tiles.Holds(extendGarageCapacityB = CardButton(static () => CarManager.instance?.ExtendGarageCapacity(), "Place")
            .Size(CarItemInShop.Width * 0.7f, CarItemInShop.Height).Holds(
                Space(), Sign(Icon.Plus, Theme.Title, Theme.Muted), places = Title(size: Theme.Caption, align: Align.Middle),
                placePrice = Text(size: Theme.Small, align: Align.Middle), Space()));
        ShowPlaces();
        ShowCurrent();
    }

    private void Empty()
    {
        foreach (var (_, tile) in carItemsInGarage) tile.Object.Destroy();
        carItemsInGarage.Clear();
        extendGarageCapacityB?.Object.Destroy();
    }

    /// <summary>
    /// Asks for the look and the cards of each car that was not shown before. One after another, so that a full garage opens as soon as any.
    /// </summary>
    private async Task ShowRest()
    {
        foreach (var (car, tile) in carItemsInGarage.ToArray())
        {
            if (car.carInstalledCards.Count > 0 && CarPark.Now.Tuning.ContainsKey(car.carId)) continue;
            if (tile.IsDestroyed || PlayfabController.instance is not { } client) return;
            try
            {
                await client.AddUserCarRoutine(car.carId, car.carName, newCar: false);
            }
            catch (Online.Backend.BackendException problem)
            {
                Log.Warn($"Look and class of {car.carName} are not known yet: {problem.Message}");
            }
            if (tile.IsDestroyed) continue;
            tile.SetClassPanel(car.carInstalledCards.Values);
            tile.ShowDrive(car);
            tile.ShowLook(car);
        }
    }

    private void ShowPlaces()
    {
        if (!Running) return;
        // The place may have come with a car, as when a clan lends one.
        if (IsOutdated)
        {
            Fill();
            return;
        }
        var park = CarPark.Now;
        places.Text = $"{park.Cars.Count} / {park.Capacity}";
        extendGarageCapacityB.Object.Active = park.NextPlacePrice is not null;
        if (park.NextPlacePrice is { } price) placePrice.Text = price.amount == 0 ? LocalizationService.Instance.GetTextByKey("free") : price.ToString();
    }

    private void ShowCurrent()
    {
        if (!Running) return;
        // A car may have been bought or sold since.
        if (IsOutdated)
        {
            Fill();
            return;
        }
        var index = CarManager.currentCarIndex;
        if (index >= carItemsInGarage.Count) return;
        for (var i = 0; i < carItemsInGarage.Count; i++) carItemsInGarage[i].Tile.UpdateIsSelected(i == index);
        var (current, tile) = carItemsInGarage[index];
        facts.Show(current.carName, current.carInstalledCards.Values, CarPark.Now.DriveTypes.TryGetValue(current.carId, out var drive) ? drive : null);
        tile.ShowDrive(current);
        ShowLender(current);
        sellCarButton.Usable = current.Origin().CanBeSold();
        carsScroll.Center(tile.RectOf());
    }

    /// <summary>Tells the player about a car that he can't sell, such as one that the club or a clan only lends him.</summary>
    private void ShowLender(CarInfo car)
    {
        var locked = Locks.OfOwnCar(car.carId);
        var text = car.Origin() switch
        {
            CarPackData.CarPackGroup.ClubMembership => "prizeClubHow",
            CarPackData.CarPackGroup.Clan => "unlockedWhileInTeam",
            var origin => origin.CanBeSold() ? null : "carFromClubMembership",
        };
        lender.Object.Active = text is not null;
        lenderSign.Text = locked is not null ? Icon.Lock : Icon.Info;
        if (text is not null) lenderText.Text = locked?.Hint ?? LocalizationService.Instance.GetTextByKey(text);
    }

    private void Choose(int index)
    {
        if (index >= 0) CarManager.instance?.SetCar(index).ByItself();
        // The tile of the new car is marked once the car stands in the garage. Until then the old one stays marked.
        for (var i = 0; i < carItemsInGarage.Count; i++) carItemsInGarage[i].Tile.UpdateIsSelected(i == CarManager.currentCarIndex);
    }
}
