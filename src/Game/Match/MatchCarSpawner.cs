using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>Puts the player's car into the match as soon as he is in the room, at the place that the kind of match gives him, and leads him out
/// again.</summary>
public sealed class MatchCarSpawner : Component
{
    /// <summary>Where the player starts, as the room's master told him.</summary>
    public const string StartPlaceKey = "startPlace";
    public const string TractionKey = "TCS_State";

    public static MatchCarSpawner? Instance { get; private set; }

    public LerpCar? PlayerCarLerpCar { get; private set; }
    public CarTag? PlayerCar => PlayerCarLerpCar?.CarTag;
    public SceneObject? PlayerCarObj => PlayerCarLerpCar?.Object;
    public Transform? PlayerCarTransform => PlayerCarLerpCar?.Transform;
    public Tarvo_CarControllerV3? PlayerCarController => PlayerCarLerpCar?.Controller;
    public Tacom? PlayerCarTacom => PlayerCarLerpCar?.Tacom;

    /// <summary>The car was asked for.</summary>
    public bool Spawned { get; private set; }

    private static MatchMap Map => MatchMap.Instance!;

    public void SetUserCar(LerpCar car)
    {
        PlayerCarLerpCar = car;
        if (GameManager.Instance!.currentGameType == GameType.FreeRoam && car.Controller.WheelTypeChoice != WheelType.FWD)
            SwitchTCS(Store.Main.GetBool(TractionKey));
    }

    /// <summary>Traction control for everybody's copy of the car. One that pulls in front always has it.</summary>
    public void SwitchTCS(bool on)
    {
        if (PlayerCarLerpCar is not { } car) return;
        on |= car.Controller.WheelTypeChoice == WheelType.FWD;
        car.View.Call(To.AllKept, "SwitchTCS", on ? Tarvo_Settings.BehaviorType.Racing : Tarvo_Settings.BehaviorType.Drift);
        Store.Main.Set(TractionKey, on);
    }

    /// <summary>Leaves the match for the garage; whoever looks at the room sees it at once.</summary>
    public IEnumerator ExitGame()
    {
        var client = RoomClient.Current;
        if (GameManager.Instance is { currentGameType: GameType.FreeRoam }) PlayerCarTacom?.OnEndGame();
        if (client.InRoom)
        {
            GameManager.Instance?.LeaveRoom();
            yield return Wait.RealSeconds(0.5f);
            client.ForgetCallsOf(client.LocalPlayer);
            client.LeaveRoom();
            yield return Wait.RealSeconds(0.5f);
        }
        if (client.Offline) client.Offline = false;
        PlayfabController.BotModeActive = false;
        SceneLoader.Open(OrvoSettings.Instance.GarageSceneName);
    }

    protected override void OnWake() => Instance = this;

    /// <summary>The next stage of a skills test: another car, and what it can do.</summary>
    public static void ChangingCarSkillTests(Tarvo_CarControllerV3 controller, string idCar)
    {
        if (OrvoSettings.Instance.carPacksForSkillTests.Find(pack => pack.id == idCar) is not { } pack) return;
        controller.Tacom.CalculateSkillTestANOM([.. (pack.cardsData ?? []).Select(static card => (ItemSettings)card)]);
        controller.Tacom.SetTANOM(resetNitro: true);
        _ = controller.Object.Get<CarSkin>()!.ReplaceCarSkillTest(idCar);
    }

    protected override void OnStart()
    {
        RoomClient.Current.Paused = false;
        if (GameManager.Instance!.currentGameType is not (GameType.FreeRoam or GameType.Event or GameType.TrainingRace))
            PlayfabController.UpdatePlayerStatistics("totalraces", 1);
    }

    protected override void OnDestroyed()
    {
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
        var place = Store.Main.GetInt(StartPlaceKey);
        // Meant for this match alone, whatever it turned out to be.
        var task = RoomListController.spawnConfig;
        RoomListController.spawnConfig = null;
        switch (GameManager.Instance!.currentGameType)
        {
            case GameType.Race or GameType.Drift or GameType.RedLightGreenLight:
                var route = Math.Clamp(RoomClient.Current.Room!.Properties.Get<int>(RoomPropsKey.PATH_KEY), 0, Map.pathConfigs.Count - 1);
                SpawnCar(At(Map.pathConfigs[route].spawnPointsParent.Children, place));
                if (GameManager.Instance.currentGameType == GameType.Drift) SwitchTCS(false);
                break;
            case GameType.Crown or GameType.Bomb or GameType.Hunt:
                SpawnCar(At(Map.RespawnPositionArena, place).Transform);
                break;
            case GameType.FreeRoam when Map.TaskStarts.GetValueOrDefault(task ?? "") is { } start:
                SpawnCar(start.position, start.rotation);
                break;
            case GameType.FreeRoam:
                // The last place is kept for other things.
                SpawnCar(Map.RespawnPositionArena[Random.Shared.Next(Math.Max(Map.RespawnPositionArena.Length - 1, 1))].Transform);
                break;
            default:
                GameManager.Instance.currentGameMode.SpawnCars(this, place);
                break;
        }

        static T At<T>(IReadOnlyList<T> places, int place) => places[Math.Clamp(place, 0, places.Count - 1)];
    }

    /// <summary>Brings the player's present car to all clients.</summary>
    public void SpawnCar(Transform area) => SpawnCar(area.Position, area.Rotation);

    private static void SpawnCar(Vector3 position, Quaternion rotation)
    {
        var car = CarPark.Now.Current ?? throw new InvalidOperationException("The player has no car to drive.");
        GameManager.Instance!.SpawnPlayer(position, rotation, withCharacter: true, [car.carId, car.carName]);
    }
}
