using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Skills;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks.Records;

namespace Orvo.Game.World.Activities;

/// <summary>Where circles are drifted: open ground with a ring of lights.</summary>
[OnMaps("drift donut", GameType.FreeRoam)]
public sealed class DriftDonutDesign : MapThing
{
    /// <summary>The lights, one after the other.</summary>
    public List<TRS> Ring = [];

    public override DriftDonutConfig FindRules() => ActivitySettings.Find<DriftDonutConfig>(Name);

    protected override void Build(SceneObject thing) => thing.Add<DriftDonut>(donut =>
    {
        donut.Config = FindRules();
        donut.Radius = Ring.Max(light => Vector3.Distance(light.position, At.position));
        donut.Ring = [.. Ring.Select(place =>
        {
            var light = new SceneObject("Light", thing);
            light.Transform.Position = place.position;
            return light.Add<RayVFX>();
        })];
    });
}

/// <summary>Counts the circles that the player's car drifts around this place. During each circle the lights of the ring turn green, one after another.</summary>
public sealed class DriftDonut : Activity
{
    /// <summary>Degrees from which a car drifts.</summary>
    private const float LeastAngle = 10;
    /// <summary>Metres outside the ring that do not end the count yet.</summary>
    private const float Sill = 2;
    /// <summary>Seconds without a drift that do not end it yet.</summary>
    private const float LongestRest = 1;

    private CircleCount count = new();
    private LerpCar? drifter;
    private float rested;
    // How many lights are green; -1 before the first look.
    private int lit = -1;

    public float Radius { get; set; }
    public IReadOnlyList<RayVFX> Ring { get; set; } = [];

    protected override Color RayColor => Theme.Premium;

    private int LeastSpeed => MatchMap.Instance is { IsSnowy: true } ? ((DriftDonutConfig)Config).SpeedThresholdOnSnow : Config.SpeedThreshold;

    protected override void OnStart()
    {
        base.OnStart();
        ShowRing(0);
    }

    protected override void OnPhysicsStep()
    {
        if (IsActive) Count();
        else if (FreeCar is { } car && Config.IsCooledDown && car.Controller.Speed > LeastSpeed && AwayOf(car) < Radius
            && Math.Abs(DriftOf(car).Angle) > LeastAngle) Begin(car);
    }

    protected override void OnDisabled()
    {
        Release();
        base.OnDisabled();
    }

    private static DriftCalculator DriftOf(LerpCar car) => car.Object.Get<DriftCalculator>()!;

    private float AwayOf(LerpCar car) => Vector3.Distance(car.Position, Transform.Position);

    private void Begin(LerpCar car)
    {
        (IsActive, drifter) = (true, car);
        (count, rested) = (new(), 0);
        DriftOf(car).CustomMinVelocity = LeastSpeed / 3.6f;
        SetPlayerFree(false);
    }

    private void Count()
    {
        var car = DrivenCar is { } driven && driven == drifter ? driven : null;
        if (car is not null && AwayOf(car) < Radius + Sill && rested < LongestRest)
        {
            rested = DriftOf(car).IsDrifting ? 0 : rested + Clock.PhysicsStep;
            count.Follow(car.Position - Transform.Position);
            ShowRing((int)(count.Share * Ring.Count));
            return;
        }
        Release();
        ShowRing(0);
        SetPlayerFree(true);
        if (car is not null && count.Circles > 0) Finish(car, count.Circles);
    }

    /// <summary>Stops measuring, and gives the car back its usual rules for drifting.</summary>
    private void Release()
    {
        if (drifter.Alive() is { } car) DriftOf(car).CustomMinVelocity = 0;
        (drifter, IsActive) = (null, false);
    }

    private void Finish(LerpCar car, int circles)
    {
        var points = ((DriftDonutConfig)Config).DriftPointsPerCircle;
        var isRecord = circles > RecordsManager.ReadPlayerRecordFromPrefs(Config.RecordKey).RecordValue;
        UIObject.instance?.NotificationPanel.ShowNotification(
            $"{LocalizationService.Instance.GetTextByKey(isRecord ? "recordDriftDonut" : "driftDonut")} +{points} x{circles}",
            Config.NotificationTime, Config.NotificationIcon, withFlash: true, clip: OrvoSettings.Instance.driveSkillCompletion);
        DriftOf(car).DriftDonutCompletionHandler(points * circles);
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.DriftDonut, 1);
        Journal.Count(Feat.Donut);
        Complete(circles);
    }

    private void ShowRing(int now)
    {
        if (now == lit) return;
        lit = now;
        for (var i = 0; i < Ring.Count; i++) Ring[i].SetSettings(i < now ? Theme.Good : Theme.Premium, RayVFX.Low);
    }
}
