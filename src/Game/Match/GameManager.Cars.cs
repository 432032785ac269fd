using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// Brings the cars onto all clients, and answers what the cars ask of their match.
public sealed partial class GameManager : IDrivingMatch
{
    /// <summary>Metres below its start place at which another player's car waits until its first position arrives.</summary>
    private const float Below = 1000;

    bool IDrivingMatch.HasStunts => currentGameMode.HasStunts;
    // Only skills tests lend the player a car, and there chance must not decide: no car is pushed to a side at its start.
    bool IDrivingMatch.StartsSteady => currentGameMode.LentCar is not null;
    IReadOnlyList<ItemSettings>? IDrivingMatch.LentCards => currentGameMode.LentCards;
    Feat? IDrivingMatch.AirSecond => Card.AirSecond;
    bool IDrivingMatch.IsConnecting => currentGameMode.gameState == GameState.Connection;
    bool IDrivingMatch.IsCarOnShow => UIObject.instance?.congregationMode is { IsEnabled: true };
    bool IDrivingMatch.ShowsFlipButton
    {
        get => UIObject.instance is { flipButton.Object.Active: true };
        set => UIObject.instance?.flipButton.Object.Active = value;
    }

    private static IMatchPeople? People => Current<IMatchPeople>.It;

    public void SpawnPlayer(Vector3 position, Quaternion rotation, bool withCharacter, object?[] instantiationData) =>
        View.Call(To.AllKept, SpawnOnNetwork, position, rotation, instantiationData, Client.ReserveViewId(), Client.ReserveViewId(), withCharacter);

    /// <summary>Makes one car that only this client has: the player's own for number 0, otherwise a bot's.</summary>
    public LerpCar SpawnBots(Vector3 position, Quaternion rotation, object?[] instantiationData, ConfiguringBots configuringBots, int number)
    {
        var car = MatchCar.Create(position, rotation, number == 0 ? Client.ReserveViewId() : 0, instantiationData, new BotDataInstance(number, configuringBots));
        car.UseLerp = false;
        if (number == 0) TakeWheel(car);
        else LeaveToOthers(car);
        People?.SeatDriver(car);
        return car;
    }

    void IDrivingMatch.PrepareRespawn(Tarvo_CarControllerV3 car) => car.Object.GetOrAdd<RespawnSystem>().Init(car);

    bool IDrivingMatch.IsDriver(Tarvo_CarControllerV3 car) =>
        car == MatchCarSpawner.Instance?.PlayerCarController && People is not { IsDriving: false };
    bool IDrivingMatch.MayGetOut => People is { MayGetOut: true };
    void IDrivingMatch.EndDrive() => currentGameMode.OnEndGame();
    void IDrivingMatch.AddBonus(Currency currency, int amount) => currentGameMode.AddBonus(currency, amount);

    void IDrivingMatch.TakePlayerCar(Tarvo_CarControllerV3 car)
    {
        var own = car.Object.Get<LerpCar>()!;
        currentGameMode.SetLocalPlayerCar(own);
        MatchCarSpawner.Instance!.SetUserCar(own);
    }

    [Remote]
    private void SpawnOnNetwork(Vector3 position, Quaternion rotation, object?[] instantiationData, int carId, int characterId, bool withCharacter,
        CallInfo info)
    {
        // A player can bring only his own car, only one at a time, and only while he is in the room.
        if (Client.Room?.Find(info.Sender.Number) is null || ViewIds.PlayerOf(carId) != info.Sender.Number) return;
        if (Client.FindView(carId) is not null || GetPlayerCar(info.Sender) is not null) return;
        if (!Judges.IsPlace(position) || rotation.Length() is not (> 0.9f and < 1.1f)) return;
        var mine = info.Sender.IsLocal;
        var car = MatchCar.Create(mine ? position : position - Vector3.UnitY * Below, rotation, carId, instantiationData);
        // Clients don't tell each other whether a car's lamps are on, so after dark all cars have them on.
        car.Controller.lowBeamHeadLightsOn = Sky.Current.Night > 0.2f;
        if (mine)
        {
            car.UseLerp = false;
            TakeWheel(car);
        }
        else
        {
            LeaveToOthers(car);
            car.Rigidbody.UsesGravity = false;
        }
        if (withCharacter && ViewIds.PlayerOf(characterId) == info.Sender.Number && Client.FindView(characterId) is null) People?.Bring(car, characterId);
    }

    // The player can't steer yet: that comes with the start of the match.
    private void TakeWheel(LerpCar car)
    {
        MatchCarSpawner.Instance!.SetUserCar(car);
        Tarvo.RegisterPlayerVehicle(car.Controller, isControllable: false);
        Tarvo_Camera.Instance?.SetTarget(car.Object);
        AddProbes(car);
    }

    // A bot or another player drives the car. Half as many physics steps are enough for it.
    private static void LeaveToOthers(LerpCar car)
    {
        (car.Controller.canControl, car.Controller.externalController, car.Controller.fixedTimeMultiplier) = (false, true, 2);
        Tarvo_SceneManager.Instance.Add(car.Controller);
    }

    /// <summary>What play scripts can ask about the player's car and the match, and a command with which they tip the car over.</summary>
    private static void AddProbes(LerpCar car)
    {
        Probes.Add("speed", () => car.Controller.Speed);
        Probes.Add("position.x", () => car.Position.X);
        Probes.Add("position.y", () => car.Position.Y);
        Probes.Add("position.z", () => car.Position.Z);
        Probes.Add("upright", () => car.Transform.Up.Y);
        Probes.Add("broken", () => car.Controller.DestructedObjectsCount);
        Probes.Add("match.drivers", static () => Instance?.currentGameMode.listOfCars.Count(static car => !car.IsDestroyed));
        // Cars that are shown on this client, whoever drives them.
        Probes.Add("match.cars", static () => Instance?.currentGameMode.listOfCars.Count(static car => !car.IsDestroyed && car.Object.ActiveInTree && car.Skin.IsInitialize));
        Probes.Add("spin.front", () => Spin(0));
        Probes.Add("spin.rear", () => Spin(2));
        // Tips the car onto its roof.
        PlayCommands.Add("tip", _ =>
            car.Controller.Respawn(new Transformation(car.Transform.Position, car.Transform.Rotation * Maths.FromAngles(0, 0, 180))));

        // How much faster than the car the quicker wheel of an axle turns, in km/h.
        float Spin(int wheel) => MathF.Max(car.Controller.wheelColliders[wheel].wheelRPMToSpeed, car.Controller.wheelColliders[wheel + 1].wheelRPMToSpeed)
            - car.Controller.Speed;
    }
}
