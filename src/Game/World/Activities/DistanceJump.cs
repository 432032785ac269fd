using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks.Records;
using Orvo.Game.World.Stunts;

namespace Orvo.Game.World.Activities;

/// <summary>A ramp whose jumps are measured.</summary>
[OnMaps("distance jump", GameType.FreeRoam)]
public sealed class DistanceJumpDesign : MapThing
{
    public override DistanceJumpConfig FindRules() => ActivitySettings.Find<DistanceJumpConfig>(Name);

    protected override void Build(SceneObject thing)
    {
        thing.Add<DistanceJump>(jump => jump.Config = FindRules());
        // The zone that plays the sound is no part of the activity, so that it stays when the activity is hidden.
        // It looks along the run-up, which begins where a player starts who has come for this ramp.
        Vector3 place = At.position, run = place - (Start?.position ?? place);
        EpicJumpTrigger.Put(place, run with { Y = 0 } == Vector3.Zero ? At.rotation : Maths.LookRotation(run with { Y = 0 }));
    }
}

/// <summary>Once the player's car has been on the ramp, its next flight is measured, wherever it begins.</summary>
public sealed class DistanceJump : Activity, IExternalNotificationController
{
    // A car within this many metres of the ramp's place has been on the ramp.
    private const float Reach = 5, SecondsBetweenTexts = 0.1f;

    /// <summary>Seconds after which a flying car may be put back on the road.</summary>
    private const float LongestFlight = 10;

    /// <summary>The ramp that measures the next flight: the last one the car was on.</summary>
    private static DistanceJump? armed;

    private Flight? flight;
    private LerpCar? flyer;
    private bool hasHit;
    private int metres;
    private double toldUntil;

    protected override Color RayColor => Theme.Accent;

    bool IExternalNotificationController.IsNotificationActive() => flight is { Counts: true } || Clock.Time < toldUntil;
    string IExternalNotificationController.GetText() => Say("distanceJump");
    Wait IExternalNotificationController.CreateAwaiter() => Wait.Seconds(SecondsBetweenTexts);

    protected override void OnPhysicsStep()
    {
        if (flight is not null)
        {
            Follow(flight);
            return;
        }
        if (FreeCar is not { } car)
        {
            Disarm();
            return;
        }
        if (Config.IsCooledDown && Vector3.Distance(car.Position, Transform.Position) < Reach) armed = this;
        if (armed == this && !car.Controller.IsAnyWheelGrounded) TakeOff(car);
    }

    protected override void OnDisabled()
    {
        Disarm();
        Release();
        base.OnDisabled();
    }

    private void Disarm()
    {
        if (armed == this) armed = null;
    }

    private void TakeOff(LerpCar car)
    {
        Disarm();
        (IsActive, hasHit, metres, toldUntil) = (true, false, 0, 0);
        (flight, flyer) = (new(car.Position, ((DistanceJumpConfig)Config).MinimumJumpTime), car);
        car.Controller.LocalCarRespawned += Land;
        Tarvo_CarControllerV3.OnTarvoPlayerCollision += Hit;
        if (car.Object.Get<RespawnSystem>() is { } respawn) respawn.respawnTimeThreshold = LongestFlight;
        SetPlayerFree(false);
    }

    private void Hit(Tarvo_CarControllerV3 car, Contact contact) => hasHit = true;

    private void Follow(Flight measured)
    {
        if (DrivenCar is not { } car || car != flyer)
        {
            Land();
            return;
        }
        var counted = measured.Counts;
        measured.Follow(car.Position, Clock.PhysicsStep, car.Controller.IsAllWheelsGrounded, hasHit);
        (hasHit, metres) = (false, measured.Metres);
        if (measured.IsOver)
        {
            Land();
            if (measured.Counts) Finish();
        }
        else if (measured.Counts && !counted)
        {
            UIObject.instance?.NotificationPanel.ShowNotification(Say("distanceJump"), 0, Config.NotificationIcon, withFlash: true, controller: this);
        }
    }

    private void Land()
    {
        Release();
        SetPlayerFree(true);
    }

    /// <summary>Ends the measuring of a flight.</summary>
    private void Release()
    {
        Tarvo_CarControllerV3.OnTarvoPlayerCollision -= Hit;
        if (flyer.Alive() is { } car)
        {
            car.Controller.LocalCarRespawned -= Land;
            car.Object.Get<RespawnSystem>()?.ResetRespawnTime();
        }
        (flight, flyer, IsActive) = (null, null, false);
    }

    private void Finish()
    {
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.MetersAir, metres);
        if (metres > RecordsManager.ReadPlayerRecordFromPrefs(Config.RecordKey).RecordValue)
        {
            UIObject.instance?.NotificationPanel.ShowNotification(Say("recordDistanceJump"), Config.NotificationTime, Config.NotificationIcon, withFlash: true,
                clip: OrvoSettings.Instance.driveSkillCompletion);
        }
        else
        {
            // The driver has some seconds to read how far the flight was.
            toldUntil = Clock.Time + Config.NotificationTime;
            UIObject.instance?.PlayClip(OrvoSettings.Instance.driveSkillCompletion);
        }
        Complete(metres);
    }

    private string Say(string key) => $"{LocalizationService.Instance.GetTextByKey(key)} {Config.PointsFormatter(metres)}";
}
