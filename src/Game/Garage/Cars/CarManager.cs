using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Details;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using R3;

namespace Orvo.Game.Garage.Cars;

/// <summary>
/// The player's cars in his garage: which one stands there, how it is changed, bought, sold and serviced, and the showroom where he chooses the next.
/// </summary>
public sealed partial class CarManager : Component, IShowRoom
{
    private readonly ReactiveProperty<string> _currentCarId = new("");

    static CarManager() => Loop.Restarted += OnCarChangedInGarage.Clear;

    /// <summary>The player's choice has changed, and the chosen car stands in the garage: its place among his cars, and its instance id.</summary>
    public static Signal<int, string> OnCarChangedInGarage { get; } = new();

    /// <summary>A car was built in the garage, even if it is only the same one with another look. The player's choice may not have changed yet.</summary>
    public Signal<CarInfo> OnCurrentCarChanged { get; } = new();

    public static CarManager? instance => Current<CarManager>.It;

    /// <summary>Where the player's own car stands.</summary>
    public Transform Stage { get; private set; } = null!;

    /// <summary>The record of the car in the garage.</summary>
    public CarInfo? currentCar { get; internal set; }

    /// <summary>The instance id of the car that stands in the garage; while another is being built, still that of the old one.</summary>
    public string? currentCarInstanceId => currentCar?.carId;

    /// <summary>The model of the car in the garage.</summary>
    public string? currentCarId => currentCar?.carName;

    /// <summary>The car itself, as it stands there.</summary>
    public GarageCar? currentCarInstance { get; private set; }
    public CarSkin? currentCarSkin => currentCarInstance.Alive()?.Skin;

    /// <summary>A car stands in the hall that is open, the garage or the showroom.</summary>
    public bool HasCar => (inShowRoom ? carInShowRoomGO : currentCarInstance).Alive() is not null;

    /// <summary>Parts are tried out by their names, owned or not. Only tools for the game's makers switch it on.</summary>
    public bool testMode { get; set; }

    /// <summary>The car that the player has chosen: its place among his cars. This computer keeps it, and matches are driven with that car.</summary>
    public static int currentCarIndex => CarPark.Now.CurrentIndex;

    /// <param name="stage">Where the player's car stands, and which way it looks.</param>
    public static CarManager Create(Transform stage)
    {
        var made = new SceneObject("Cars") { Active = false }.Add<CarManager>();
        made.Stage = stage;
        made.Object.Add<ClanAccessObserver>();
        made.Object.Add<ClanMechanicController>();
        made.Object.Active = true;
        return made;
    }

    protected override void OnWake()
    {
        Current<CarManager>.It = this;
        // The player may have left the last garage from its showroom.
        inShowRoom = false;
        Probes.Add("cars", static () => CarPark.Now.Cars.Count);
        Probes.Add("balance.SL", static () => Purse.Now.Silver);
        Probes.Add("balance.GL", static () => Purse.Now.Gold);
        Probes.Add("career.experience", static () => Passes.Now.Career?.totalExperience);
        // Play scripts open the chest that an advert pays for.
        PlayCommands.Add("chest", static async command =>
        {
            if (await command.Need(static () => instance, "garage") is null) return;
            var model = CarPark.Now.Current?.carName ?? "";
            if (await ADS_Manager.Instance.ShowRewardedADS(AdvertPlacement.Chest) is null || !await PlayfabController.instance!.BuyChest(ChestRarity.Rare, Currency.RV, model))
                command.Fail("it stays closed");
        });
        Current<IShowRoom>.It = this;
        CarPaintManager.CurrentCarId = static () => instance?.currentCarId;
        Identity.Loaded.Add(this, OnPlayfabDataLoaded);
        UiController.GroundSwitched.Add(this, OnScreenSwitched);
    }

    protected override void OnStart()
    {
        // An advert that was watched before the player left the garage may still keep a service from being free.
        OnCurrentCarChanged.Add(this, StartAdsTimer);
        if (CarPark.Now.Cars.Count > 0) OnPlayfabDataLoaded();
        if (CarPark.Now.RequestToLoadCarPack) CheckCarPackAfterPurchase().ByItself();
    }

    protected override void OnEnabled() => App.Quitting += KeepLook;

    protected override void OnDisabled()
    {
        App.Quitting -= KeepLook;
        KeepLook();
    }

    /// <summary>
    /// Remembers how the car looks, so that the game can show it when it starts next. A car that is sold, or was another player's, is not kept.
    /// </summary>
    private void KeepLook()
    {
        if (currentCar is { } car && CarPark.Now.Cars.ContainsKey(car.carId) && CarPark.Now.Tuning.ContainsKey(car.carId))
            LastCar.Keep(car.carName, CarLook.Own(car).ToText());
    }

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);
}
