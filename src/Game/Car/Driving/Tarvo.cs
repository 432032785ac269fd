namespace Orvo.Game.Car.Driving;

/// <summary>Shortcuts for what other parts of the game need from cars.</summary>
public static class Tarvo
{
    public static void RegisterPlayerVehicle(Tarvo_CarControllerV3 vehicle) => Tarvo_SceneManager.Instance.RegisterPlayer(vehicle);

    public static void RegisterPlayerVehicle(Tarvo_CarControllerV3 vehicle, bool isControllable) =>
        Tarvo_SceneManager.Instance.RegisterPlayer(vehicle, isControllable);

    /// <summary>Chooses what steers the player's car.</summary>
    public static void SetMobileController(Tarvo_Settings.MobileController mobileController)
    {
        Tarvo_Settings.Instance.mobileController = mobileController;
        InputManager.Accelerometer.SetEnabled(mobileController == Tarvo_Settings.MobileController.Gyro);
    }
}
