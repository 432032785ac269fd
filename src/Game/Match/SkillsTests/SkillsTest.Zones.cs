using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.SkillsTests;

// The way through the course. Only the player's own car is followed here; the others tell how far they are.
public sealed partial class SkillsTest
{
    private const float SecondsWithoutCollisions = 3;

    private readonly List<SkillAchievementZone> skillAchievementZone = [];
    private List<SkillZoneParameters> skillZoneParameters = [];

    /// <summary>The zone to be reached next.</summary>
    private int activeZoneNumber;

    /// <summary>The number of zones that count: the entrance and the exit of a teleport are one.</summary>
    private int totalZones;
    /// <summary>How many of these the player has reached.</summary>
    private int activTotalZones;
    private int respawnsNumber;

    /// <summary>The player's car is in a zone; false when it is not the one that he has to reach.</summary>
    public bool CheckInToSkillZone(int number, Tarvo_CarControllerV3 carController)
    {
        if (gameState != GameState.Started || number != activeZoneNumber) return false;
        var entered = skillAchievementZone[number];
        entered.DisablingAchievementZone();
        // A teleport leads to the next zone, which is reached with it.
        if (entered.teleport) number++;
        var zone = skillAchievementZone[number];
        zone.DisablingAchievementZone();
        activeZoneNumber = number + 1;
        activTotalZones++;
        Client.LocalPlayer.SetScore(activTotalZones);
        View.Call(To.All, SyncLastTime);
        TellSplit();
        if (activeZoneNumber == skillAchievementZone.Count) EndGame();
        else GoOn(entered, zone, carController);
        confetti.Burst(carController);
        return true;
    }

    private void GoOn(SkillAchievementZone entered, SkillAchievementZone zone, Tarvo_CarControllerV3 carController)
    {
        skillAchievementZone[activeZoneNumber].EnablingAchievementZone();
        if (zone.fullNitro) FillNitro(carController);
        if ((entered.newIdCar ?? zone.newIdCar) is { } next && next != localPlayerCar!.Skin.IdCar) ChangeCar(carController, next);
        // Only after the car was changed: it may stand differently on its new wheels, and is brought to rest by this.
        if (zone.changeOrientation) PutBack();
    }

    /// <summary>Puts the player back to the last zone that he reached, which counts against him.</summary>
    public override void RespawnPlayer()
    {
        if (gameState != GameState.Started || localPlayerCar.Alive() is null) return;
        respawnsNumber++;
        PutBack();
    }

    private void SpawnAchievementZone()
    {
        for (var i = 0; i < skillZoneParameters.Count; i++)
        {
            var (parameters, isLast) = (skillZoneParameters[i], i == skillZoneParameters.Count - 1);
            var zone = Template.Create<SkillAchievementZone>(nameof(SkillAchievementZone))!;
            zone.Transform.SetPose(parameters.Transform.Position, parameters.Transform.Rotation);
            zone.Init(i, parameters, isLast);
            if (!parameters.teleport) totalZones++;
            if (i > 0) zone.DisablingAchievementZone();
            skillAchievementZone.Add(zone);
        }
    }

    private void PutBack()
    {
        var car = localPlayerCar!.Controller;
        var zone = activeZoneNumber > 0 ? skillAchievementZone[activeZoneNumber - 1] : null;
        // Any start place but the last one.
        var place = zone?.Transform ?? playerSpawns[Random.Shared.Next(Math.Max(playerSpawns.Count - 1, 1))];
        car.Object.Get<RespawnSystem>()!.BeginAt(new Transformation(place));
        if (zone is null or { fullNitro: true }) FillNitro(car);
        // After the finish cars pass through each other anyway.
        if (gameState != GameState.Ended) DisableCollisionsOnSpawn(SecondsWithoutCollisions, untilApart: true);
    }

    private void ChangeCar(Tarvo_CarControllerV3 car, string id)
    {
        DisableCollisionsOnSpawn(SecondsWithoutCollisions, untilApart: true);
        MatchCarSpawner.ChangingCarSkillTests(car, id);
        View.Call(To.Others, ChangingRemotePlayersCar, id);
    }

    private static void FillNitro(Tarvo_CarControllerV3 car) => car.NoS = car.NosCapacity;

    /// <summary>Notes when the sender reached a zone: among players with equally many, the earliest is ahead.</summary>
    [Remote]
    private void SyncLastTime(CallInfo info) => Manager.GetPlayerCar(info.Sender)?.TimeLastGearPickUp = info.SentAt;

    [Remote]
    private void ChangingRemotePlayersCar(string id, CallInfo info)
    {
        if (Manager.GetPlayerCar(info.Sender) is { IsMine: false } car && car.Skin.IdCar != id) MatchCarSpawner.ChangingCarSkillTests(car.Controller, id);
    }
}
