using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>Puts the player's car into the match as soon as he is in the room, at the place that the mode gives him, and leads him out again.</summary>
public sealed class MatchCarSpawner : Component
{
    /// <summary>Keeps the number of the player's start place, as the room's master has dealt it.</summary>
    public const string StartPlaceKey = "startPlace";
    /// <summary>Keeps whether the player has switched traction control on.</summary>
    public const string TractionKey = "TCS_State";

    public static MatchCarSpawner? Instance { get; private set; }

    public LerpCar? PlayerCarLerpCar { get; private set; }
    public SceneObject? PlayerCarObj => PlayerCarLerpCar?.Object;
    public Transform? PlayerCarTransform => PlayerCarLerpCar?.Transform;
    public Tarvo_CarControllerV3? PlayerCarController => PlayerCarLerpCar?.Controller;
    public Tacom? PlayerCarTacom => PlayerCarLerpCar?.Tacom;

    /// <summary>The name of the street task, or other thing on the map, for which the player has come to this match, if any.</summary>
    public string? Task { get; private set; }

    /// <summary>The id of the friend beside whom he wants to drive, if any.</summary>
    public string? Friend { get; private set; }

    /// <summary>The player's car has been asked for, and is here or will come in a moment.</summary>
    public bool Spawned { get; private set; }

    public void SetUserCar(LerpCar car)
    {
        PlayerCarLerpCar = car;
        // Free roam begins with what the player chose last. Every other match begins with traction control, or sets it itself.
        if (GameManager.Instance!.Card.IsEndless && car.Controller.WheelTypeChoice != WheelType.FWD)
            SwitchTCS(Store.Main.GetBool(TractionKey));
    }

    /// <summary>Switches traction control of the player's car, on all clients. A car with front-wheel drive always has it.</summary>
    public void SwitchTCS(bool on)
    {
        if (PlayerCarLerpCar is not { } car) return;
        on |= car.Controller.WheelTypeChoice == WheelType.FWD;
        car.View.Call(To.AllKept, "SwitchTCS", on ? Tarvo_Settings.BehaviorType.Racing : Tarvo_Settings.BehaviorType.Drift);
    }

    /// <summary>Leaves the match for the garage, and lets the others know at once.</summary>
    public IEnumerator ExitGame()
    {
        using var sign = AnimationManager.ShowWaiting();
        var client = RoomClient.Current;
        KeepDrive().ByItself();
        GameManager.Instance?.LeaveRoom();
        // A client that is just reconnecting would find itself in the room again.
        if (!client.IsReady) client.Disconnect();
        if (client.InRoom)
        {
            yield return Wait.RealSeconds(0.5f);
            GameManager.Instance?.currentGameMode.ForgetCallsOf(client.LocalPlayer);
            client.LeaveRoom();
            yield return Wait.RealSeconds(0.5f);
        }
        if (client.Offline) client.Offline = false;
        GameRun.AgainstBots = false;
        SceneLoader.Open(OrvoSettings.Instance.GarageSceneName);
    }

    /// <summary>Saves what the player has earned when he leaves the match or closes the window.</summary>
    private async Task KeepDrive()
    {
        var match = GameManager.Instance;
        if (match is { Card.IsEndless: true }) PlayerCarTacom?.OnEndGame();
        var clan = match?.currentGameMode.TellClan();
        await Earnings.Now.Send();
        if (clan is not null) await clan;
    }

    /// <summary>A player who closes the game at the finish is still paid: the program ends only after his results are sent.</summary>
    private Task EndDrive()
    {
        var last = End();
        return PlayfabController.instance?.Finish(last) ?? last;

        async Task End()
        {
            while (GameManager.Instance is { currentGameMode.OwesReward: true }) await Loop.NextFrame();
            await KeepDrive();
            await ClanActivitiesService.Now.SendLast();
        }
    }

    protected override void OnWake()
    {
        Instance = this;
        App.Ending += EndDrive;
    }

    /// <summary>Gives a car the looks and the performance of another one: each stage of a skills test is driven with its own.</summary>
    public static void ChangingCarSkillTests(Tarvo_CarControllerV3 controller, string idCar)
    {
        if (PackCars.CardsOf(idCar) is not { } cards) return;
        controller.Tacom.CalculateSkillTestANOM(cards);
        controller.Tacom.SetTANOM(resetNitro: true);
        controller.Object.Get<CarSkin>()!.ReplaceCarSkillTest(idCar).ByItself();
    }

    protected override void OnStart()
    {
        RoomClient.Current.Paused = false;
        if (GameManager.Instance!.Card.CountsAsRace) PlayfabController.UpdatePlayerStatistics("totalraces", 1);
    }

    protected override void OnDestroyed()
    {
        App.Ending -= EndDrive;
        if (Instance == this) Instance = null;
    }

    // In the air the view does not tumble along with the car.
    protected override void OnPhysicsStep()
    {
        if (PlayerCarController.Alive() is { } car) Tarvo_Camera.Instance?.TPSRotationDamping = car.IsAllWheelsGrounded ? 3 : 1;
    }

    protected override void OnFrame()
    {
        if (Spawned || !RoomClient.Current.InRoom) return;
        Spawned = true;
        // Bad news from before this drive must not be shown after it.
        GameRun.BadNews = null;
        (Task, RoomListController.spawnConfig) = (RoomListController.spawnConfig, null);
        (Friend, RoomListController.friendToMeet) = (RoomListController.friendToMeet, null);
        GameManager.Instance!.currentGameMode.SpawnCars(this, Store.Main.GetInt(StartPlaceKey));
    }

    /// <summary>Brings the player's present car to all clients.</summary>
    /// <param name="area">Where it starts.</param>
    public void SpawnCar(Transform area)
    {
        var car = CarPark.Now.Current ?? throw new InvalidOperationException("The player has no car to drive.");
        GameManager.Instance!.SpawnPlayer(area.Position, area.Rotation, withCharacter: true, [car.carId, car.carName]);
    }
}
