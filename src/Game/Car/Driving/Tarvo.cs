namespace Orvo.Game.Car.Driving;

/// <summary>Short ways to what other parts of the game ask of cars.</summary>
public static class Tarvo
{
    /// <summary>Makes a car from a template. One that is to be driven becomes the player's.</summary>
    public static Tarvo_CarControllerV3 SpawnTarvo(string vehiclePrefab, Vector3 position, Quaternion rotation, bool registerAsPlayerVehicle,
        bool isControllable, bool isEngineRunning)
    {
        var car = Template.Create<Tarvo_CarControllerV3>(vehiclePrefab)
            ?? throw new ArgumentException($"There is no car template \"{vehiclePrefab}\".", nameof(vehiclePrefab));
        car.RigidBody.Place(position, rotation);
        car.Object.Active = true;
        car.canControl = isControllable;
        if (registerAsPlayerVehicle) RegisterPlayerVehicle(car);
        if (isEngineRunning) car.StartEngine(instantStart: true);
        else car.KillEngine();
        return car;
    }

    public static void RegisterPlayerVehicle(Tarvo_CarControllerV3 vehicle) => Tarvo_SceneManager.Instance.RegisterPlayer(vehicle);

    public static void RegisterPlayerVehicle(Tarvo_CarControllerV3 vehicle, bool isControllable) =>
        Tarvo_SceneManager.Instance.RegisterPlayer(vehicle, isControllable);

    public static void RegisterPlayerVehicle(Tarvo_CarControllerV3 vehicle, bool isControllable, bool engineState) =>
        Tarvo_SceneManager.Instance.RegisterPlayer(vehicle, isControllable, engineState);

    public static void DeRegisterPlayerVehicle() => Tarvo_SceneManager.Instance.DeRegisterPlayer();

    public static void SetControl(Tarvo_CarControllerV3 vehicle, bool isControllable) => vehicle.canControl = isControllable;

    public static void SetEngine(Tarvo_CarControllerV3 vehicle, bool engineState) => vehicle.SetEngine(engineState);

    /// <summary>Chooses what steers the player's car.</summary>
    public static void SetMobileController(Tarvo_Settings.MobileController mobileController)
    {
        Tarvo_Settings.Instance.mobileController = mobileController;
        InputManager.Accelerometer.SetEnabled(mobileController == Tarvo_Settings.MobileController.Gyro);
    }
}
