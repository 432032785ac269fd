using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// Makes a car of its <see cref="Look"/>: <see cref="SetSkin"/> builds it whole, and <see cref="Wear"/> changes what differs. On an object with a
/// vehicle controller the car drives in it; without one it stands on its wheels to be looked at.
/// </summary>
public sealed partial class CarSkin : Component
{
    /// <summary>Other players' cars are built when the camera comes this near, in metres.</summary>
    private const float BuildDistance = 200;

    private ICarNetwork? network;
    /// <summary>The car drives in the training race, as a bot or as the player himself.</summary>
    private bool isBot;

    static CarSkin() => Loop.Restarted += static () => turns = new SemaphoreSlim(BuildsAtOnce);

    /// <summary>The car got a new body.</summary>
    public event Action<CarVisuals>? BodyChanged;

    /// <summary>The car's instance id, under which its tuning is stored; for a lent car its model.</summary>
    public string CarID { get; set; } = "";

    /// <summary>Which lent car this is: its pack in the skills test, its driver's number in the training race. Empty for a player's own car.</summary>
    public string IdCar { get; private set; } = "";

    /// <summary>The letter of the car's class, as its owner tells it.</summary>
    public string CarClass => Room?.Owner?.Properties.Get("cc", "") is [var letter] ? letter.ToString() : "";
    public Tarvo_CarControllerV3? CarController { get; private set; }

    /// <summary>The first build is through.</summary>
    public bool IsInitialize { get; private set; }

    private IRoomCar? Room => (network ??= Object.Get<ICarNetwork>()) as IRoomCar;
    private bool HasView => (network ??= Object.Get<ICarNetwork>()) is { HasView: true };
    private bool IsMine => HasView && network!.IsMine;
    private bool IsSceneView => HasView && network!.IsSceneView;

    /// <summary>Another player drives it.</summary>
    private bool IsRemote => isOthers || (HasView && !network!.IsMine && !network.IsSceneView);

    private static bool IsInGarage => Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName;

    /// <summary>Builds at once a car that is only looked at. Read its configuration in the background first: that may take a while.</summary>
    /// <param name="prepare">Sets how the car is built.</param>
    public static CarSkin Show(CarLook look, SceneObject? parent = null, Action<CarSkin>? prepare = null)
    {
        var skin = new SceneObject(look.Model, parent).Add<CarSkin>();
        skin.Choose(look);
        prepare?.Invoke(skin);
        skin.SetSkin(useAsync: false, redrawVinyls: true).GetAwaiter().GetResult();
        return skin;
    }

    /// <summary>The same with a car as it left the works.</summary>
    public static CarSkin Show(string model, SceneObject? parent = null, Action<CarSkin>? prepare = null) => Show(CarLook.Stock(model), parent, prepare);

    /// <summary>Joins a player's car in a match to its vehicle controller, and learns from the room which car it is.</summary>
    public void InitBase(Tarvo_CarControllerV3 controller)
    {
        controller.WheelTypeChoice = WheelType;
        Bind(controller, Room?.InstantiationData);
    }

    /// <summary>The same for a car of the training race: a bot's, or the player's own there.</summary>
    public void InitBaseBots(Tarvo_CarControllerV3 controller)
    {
        isBot = true;
        Bind(controller, Room?.InstantiationData);
    }

    /// <summary>Builds the car as it is chosen round a vehicle controller that belongs to no room.</summary>
    public void Drive(Tarvo_CarControllerV3 controller)
    {
        (CarController, controller.WheelTypeChoice) = (controller, WheelType);
        PrepareWheels(controller);
        SetSkin(useAsync: false, redrawVinyls: true).GetAwaiter().GetResult();
        IsInitialize = true;
    }

    /// <summary>Gives a car the look that its owner tells, and builds it for the first time. Other players' cars are built once they are near.</summary>
    public async Task Init(bool useAsync, CancellationToken token)
    {
        if (!await GoesOn()) return;
        TellFittings();
        if (!await GoesOn()) return;
        if (HasView && !IsSceneView && Room?.Owner is { } owner) Choose(CarLook.Of(owner.Properties, CarName));
        if (CarController is { } car)
        {
            car.WheelTypeChoice = WheelType;
            await PutOnWheels(car, useAsync, token);
            if (token.IsCancellationRequested || IsDestroyed) return;
        }
        if (IsRemote)
        {
            StartRoutine(BuildWhenNear());
            return;
        }
        await SetSkin(useAsync, redrawVinyls: true);
        if (token.IsCancellationRequested || IsDestroyed) return;
        IsInitialize = true;
        LightUIManager.Restore(this);

        async Task<bool> GoesOn()
        {
            if (useAsync) await Loop.NextFrame();
            return !token.IsCancellationRequested && !IsDestroyed;
        }
    }

    protected override void OnDestroyed()
    {
        if (isSeenFromInside) Tarvo_LightsController.SetOccludersLayerMask(TarvoLightsOccludersLayerMaskThirdPerson);
        if (borrowed is null && !sharesPaint) materials.Dispose();
    }

    private void Bind(Tarvo_CarControllerV3 controller, IReadOnlyList<string>? data)
    {
        CarController = controller;
        network = null;
        if (data is not [var id, var model, ..]) (id, model) = (CarID, Object.Get<ICarNetwork>()?.CarName ?? CarName);
        CarID = id;
        // The name may come from another player, and be wrong.
        if (CarSpawner.ReadCarConfig(model) is null) model = CarList.All[0].Id;
        // A look that was chosen for this model before stays.
        if (model != CarName) Choose(CarLook.Stock(model));
    }

    private void TellFittings()
    {
        Room?.CarUI.Init(Room, CarConfig);
        foreach (var fitting in Object.GetInChildren<ICarFitting>(hidden: true)) fitting.Init(this);
    }

    private IEnumerator BuildWhenNear()
    {
        while (!IsSeen()) yield return Wait.Seconds(1);
        var built = SetSkin(useAsync: true, redrawVinyls: true);
        yield return built;
        IsInitialize = true;
    }

    // The driving camera may come after the car, and be exchanged.
    private bool IsSeen() => Tarvo_Camera.Instance is { } driver
        && (Tarvo_Camera.fotoModeStatus || Vector3.DistanceSquared(driver.thisCam.Transform.Position, Transform.Position) < BuildDistance * BuildDistance);
}
