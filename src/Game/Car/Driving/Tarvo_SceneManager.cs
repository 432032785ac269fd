using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Driving;

/// <summary>Knows the scene's cars: the one that the player drives or, after his finish, watches, and all others.</summary>
public sealed class Tarvo_SceneManager : Component
{
    public Tarvo_CarControllerV3? activePlayerVehicle;
    public Tarvo_Camera? activePlayerCamera;
    /// <summary>Nothing in the game reads it.</summary>
    public Tarvo_UIDashboardDisplay? activePlayerCanvas;

    /// <summary>In order of appearance.</summary>
    public List<Tarvo_CarControllerV3> allVehicles = [];

    /// <summary>The registry of the scene, made when first asked for.</summary>
    public static Tarvo_SceneManager Instance =>
        Current<Tarvo_SceneManager>.It ??= Scenes.First<Tarvo_SceneManager>() ?? new SceneObject("_TarvoSceneManager").Add<Tarvo_SceneManager>();

    /// <summary>Makes this the active car, whether the player drives or only watches it, and points the camera at it.</summary>
    public void RegisterPlayer(Tarvo_CarControllerV3 playerVehicle)
    {
        activePlayerVehicle = playerVehicle;
        activePlayerCamera.Alive()?.SetTarget(playerVehicle.Object);
    }

    public void RegisterPlayer(Tarvo_CarControllerV3 playerVehicle, bool isControllable)
    {
        playerVehicle.canControl = isControllable;
        RegisterPlayer(playerVehicle);
    }

    protected override void OnEnabled()
    {
        activePlayerCanvas = Scenes.First<Tarvo_UIDashboardDisplay>();
        activePlayerCamera ??= Tarvo_Camera.Instance;
        Tarvo_CarControllerV3.OnTarvoPlayerSpawned += Welcome;
        Tarvo_CarControllerV3.OnTarvoPlayerDestroyed += Remove;
        Tarvo_Camera.OnVexaCameraSpawned += TakeCamera;
    }

    protected override void OnDisabled()
    {
        Tarvo_CarControllerV3.OnTarvoPlayerSpawned -= Welcome;
        Tarvo_CarControllerV3.OnTarvoPlayerDestroyed -= Remove;
        Tarvo_Camera.OnVexaCameraSpawned -= TakeCamera;
    }

    private void TakeCamera(SceneObject camera) => activePlayerCamera = camera.Get<Tarvo_Camera>();

    /// <summary>Lists a car. Cars of bots and of other players need this, since nothing announces them.</summary>
    public void Add(Tarvo_CarControllerV3 car)
    {
        if (!allVehicles.Contains(car)) allVehicles.Add(car);
    }

    // The player's own car becomes the active one, and so does the car shown in the garage.
    private void Welcome(Tarvo_CarControllerV3 car)
    {
        Add(car);
        if (car.IsLocal || Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName) RegisterPlayer(car);
    }

    private void Remove(Tarvo_CarControllerV3 car)
    {
        allVehicles.Remove(car);
        if (activePlayerVehicle == car) activePlayerVehicle = null;
    }
}
