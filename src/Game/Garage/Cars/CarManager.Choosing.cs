using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Backend;
using R3;

namespace Orvo.Game.Garage.Cars;

// Which of the player's cars stands in the garage. The old one stays until the new one is built; if building fails, nothing changes.
public sealed partial class CarManager
{
    private const float BrokenCarSeconds = 4;

    private readonly ReactiveProperty<bool> building = new();

    /// <summary>One of the player's cars is being built for the garage. Meanwhile requests for another car are ignored.</summary>
    public ReadOnlyReactiveProperty<bool> Building => building;

    /// <summary>Puts the car at this position among the player's cars into the garage.</summary>
    public async Task SetCar(int index)
    {
        var park = CarPark.Now;
        if (index == currentCarIndex || RoomListController.SearchForbids() || building.Value || index < 0 || index >= park.Cars.Count) return;
        var car = park.Cars.GetAt(index).Value;
        if (!await ReadTuning(car)) return;
        if (RoomListController.Card.IsForSliding && !CanDrift(car))
        {
            AnimationManager.instance?.ShowPopUpMessage(Texts("noFWDcars"));
            return;
        }
        await Bring(car);
    }

    /// <summary>Steps through the player's cars, round and round.</summary>
    public async Task NextOrPreviousCar(bool next)
    {
        var park = CarPark.Now;
        if (RoomListController.SearchForbids() || building.Value || park.Cars.Count == 0) return;
        var index = (currentCarIndex + (next ? 1 : -1) + park.Cars.Count) % park.Cars.Count;
        var car = park.Cars.GetAt(index).Value;
        if (car.carId == currentCarInstanceId) return;
        SoundManager.instance?.SwitchCar();
        // If the player has chosen a drift match and the next car can't drift, he gets the car, and free driving in place of the match.
        if (await Bring(car) && RoomListController.Card.IsForSliding && !CanDrift(car))
            RoomListController.instance?.SetGameType(GameType.FreeRoam);
    }

    /// <summary>
    /// Builds one of the player's cars in place of the one in the garage. False when it could not be built, or another one is just being built: then the
    /// old one stays.
    /// </summary>
    public async Task<bool> CreateCar(CarInfo car)
    {
        if (building.Value) return false;
        building.Value = true;
        try
        {
            if (!await ReadTuning(car)) return false;
            var built = await GarageCar.Build(Stage, car.carName, () => CarLook.Own(car), car.carId);
            if (IsDestroyed)
            {
                built.Object.Destroy();
                return false;
            }
            Show(built, car);
        }
        catch (Exception fault)
        {
            // The player has left the garage meanwhile: he needs no message.
            if (IsDestroyed) return false;
            Log.Fault(fault, this);
            AnimationManager.instance?.ShowPopUpMessage(Texts("carSpawnError"), BrokenCarSeconds);
            return false;
        }
        finally
        {
            building.Value = false;
        }
        // Also when it is the same car as before, with another look.
        OnCurrentCarChanged.Raise(car);
        return true;
    }

    private void OnPlayfabDataLoaded()
    {
        if (CarPark.Now.Cars.Count > 0) CreateCar(CarPark.Now.Cars.GetAt(currentCarIndex).Value).ByItself();
    }

    /// <summary>Puts a car into the garage and makes it the player's current one. False when it could not be built.</summary>
    private async Task<bool> Bring(CarInfo car)
    {
        if (!await CreateCar(car)) return false;
        var index = CarPark.Now.Cars.IndexOf(car.carId);
        if (index < 0) return false;
        // This also changes currentCarIndex.
        CarPark.Now.CurrentIndex = index;
        OnCarChangedInGarage.Raise(index, car.carId);
        return true;
    }

    private void Show(GarageCar built, CarInfo car)
    {
        currentCarInstance.Alive()?.Object.Destroy();
        (currentCarInstance, currentCar) = (built, car);
        if (!inShowRoom) Frame(built);
        KeepLook();
        built.Object.Active = !inShowRoom;
        if (!inShowRoom) built.RollIn();
        _currentCarId.Value = car.carId;
    }

    /// <summary>Lets the cameras know the car that they look at.</summary>
    private static void Frame(GarageCar car) => CamGarage.Instance?.Car = car.Skin.CarConfig;

    /// <summary>Reads a car's tuning and cards when it is shown for the first time. False when that failed, which the player has been told.</summary>
    private static async Task<bool> ReadTuning(CarInfo car) => CarPark.Now.Tuning.ContainsKey(car.carId)
        || await PlayfabController.instance!.AddUserCarRoutine(car.carId, car.carName, newCar: false).Told();

    private static bool CanDrift(CarInfo car) => CarPark.Now.DriveOf(car) != WheelType.FWD;
}
