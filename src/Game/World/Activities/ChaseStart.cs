using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Tasks;

namespace Orvo.Game.World.Activities;

/// <summary>Where a chase begins: a skittle, and the way on which a car flees when the skittle falls.</summary>
[OnMaps("chase", GameType.FreeRoam)]
public sealed class ChaseDesign : MapThing
{
    /// <summary>The way on which the car flees. It is closed, so that it never ends.</summary>
    public CurvePath Path = new();

    /// <summary>Which of the game's own drivers flees.</summary>
    public int Bot = 1;

    public override ChaseConfig FindRules() => ActivitySettings.Find<ChaseConfig>(Name);

    protected override void Build(SceneObject thing) => thing.Add<ChaseStart>(chase =>
    {
        chase.Config = FindRules();
        (chase.Route, chase.Bot) = (Path.ToRoute(), Bot);
        chase.Starter = Skittle.Put(Name, At, "ChaseSkittle");
    });
}

/// <summary>Once the player knocks over the skittle, a car flees, which he catches by touching it. No other player sees this chase.</summary>
public sealed class ChaseStart : Activity
{
    /// <summary>Metres at which the fleeing car is out of sight.</summary>
    private const float OutOfSight = 450;
    /// <summary>The car has got away when it is out of sight for so many seconds.</summary>
    private const float SecondsToLose = 6;

    /// <summary>Metres between two cars up to which they count as touching.</summary>
    private const float Touch = 0.35f;

    private const float SecondsOfResult = 3;

    /// <summary>Metres a second at which the fleeing car starts. From a stand it would be caught at once.</summary>
    private const float Rolling = 24;

    /// <summary>Metres between the two cars when the chase begins.</summary>
    private const float HeadStart = 80;

    /// <summary>Metres between the two cars at which the bar on the screen is empty. It is full when they touch.</summary>
    private const float EmptyBar = 100;

    private LerpCar? hunter, prey;
    // Seconds since the chase began, and for which the fleeing car has been out of sight.
    private float time, lostFor;
    /// <summary>The car for the next chase is built or being built.</summary>
    private bool isNextBuilt;

    public PathConfig Route { get; set; } = new();
    public int Bot { get; set; }
    public Skittle Starter { get; set; } = null!;

    /// <summary>The fleeing car, while the chase runs.</summary>
    public LerpCar? Prey => IsActive ? prey.Alive() : null;

    protected override Color RayColor => Theme.Info;
    protected override bool CountsForClan => false;

    private static UIObject? Hud => UIObject.instance.Alive();

    // The next chase may begin at once.
    protected override bool HoldsFinish(Medal medal) => false;

    protected override void OnWake()
    {
        base.OnWake();
        Probes.Add("chase.away", static () => Scenes.All<ChaseStart>().FirstOrDefault(static chase => chase.Prey is not null) is { Prey: { } prey, hunter: { } own }
            ? Vector3.Distance(prey.Position, own.Position) : null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Starter.KnockedOver = Begin;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The fleeing car is built while the player comes near.
        if (isNextBuilt || IsActive || FreeCar is not { } car || Vector3.Distance(car.Position, Transform.Position) > InfoRadius || CarsPool.Instance is not { IsDone: true } pool) return;
        isNextBuilt = true;
        pool.PoolCreationCurrentBot(Bot).ByItself("The car of one who will flee");
    }

    protected override void OnPhysicsStep()
    {
        if (!IsActive) return;
        if (DrivenCar is not { } car || car != hunter || prey.Alive() is not { } fleeing)
        {
            Lose();
            return;
        }
        // The fleeing car takes a moment to load.
        if (!fleeing.IsInitialized) return;
        if (!fleeing.Controller.canControl) Flee(fleeing, car);
        CarMark.Show(fleeing, Theme.Accent, isPrey: true);
        time += Clock.PhysicsStep;
        var away = Vector3.Distance(car.Position, fleeing.Position);
        Hud?.RacePanel.SetTimer(UIObject.CachedNiceTime((int)time));
        Hud?.RacePanel.SetFillAmount(1 - Math.Clamp(away / EmptyBar, 0, 1));
        PointTo(fleeing.Position);
        OfferCancel(car, Lose);
        lostFor = away > OutOfSight ? lostFor + Clock.PhysicsStep : 0;
        if (AreTouching(fleeing, car)) CatchPlayer();
        else if (lostFor > SecondsToLose) Lose();
    }

    protected override void OnDisabled()
    {
        if (IsActive) Release();
        base.OnDisabled();
    }

    private bool Begin(LerpCar car)
    {
        if (IsActive || !Config.IsCooledDown || FreeCar != car) return false;
        (IsActive, hunter) = (true, car);
        (time, lostFor, isNextBuilt) = (0, 0, false);
        SetPlayerFree(false);
        var settings = OrvoSettings.Instance.configuringBots[Bot];
        var (place, next) = (Middle(0), Middle(1));
        // The car's instance and its model are the same for such a driver.
        prey = GameManager.Instance!.SpawnBots(place + Vector3.UnitY / 2, Maths.LookRotation((next - place) with { Y = 0 }), [settings.carPackData.id, settings.carPackData.id],
            settings, Bot);
        prey.Object.Add<RouteDriver>().Follow(Route);
        prey.Object.Add<Fugitive>().Pursuer = car;
        PlayfabController.ReportAppMetricaEvent("Chase", Config.Name, "Started");
        Hud?.RacePanel.SetTypePanel(isTaskPanel: true, null);
        Hud?.RacePanel.SetTimer(UIObject.CachedNiceTime(0));
        Hud?.ShowRacePanel(true);
        Tell("chaseStarted");
        return true;
    }

    /// <summary>Starts the fleeing car well ahead of the player, who has driven on while it loaded.</summary>
    private void Flee(LerpCar fleeing, LerpCar car)
    {
        // Only the first half of the way is looked at: its end lies near the player, too, as the way is closed.
        var beside = Enumerable.Range(0, Route.leftBorderSpline.Count / 2).MinBy(point => Vector3.DistanceSquared(Middle(point), car.Position));
        var start = beside;
        while (start < Route.leftBorderSpline.Count - 2 && Vector3.Distance(Middle(start), car.Position) < HeadStart) start++;
        var way = Vector3.Normalize((Middle(start + 1) - Middle(start)) with { Y = 0 });
        fleeing.Rigidbody.Place(Middle(start) + Vector3.UnitY / 2, Maths.LookRotation(way));
        fleeing.Rigidbody.Velocity = Rolling * way;
        fleeing.Object.Get<RouteDriver>()!.Join();
        fleeing.Controller.canControl = true;
    }

    private Vector3 Middle(int point) => (Route.leftBorderSpline[point] + Route.rightBorderSpline[point]) / 2;

    // Measures both cars as boxes, which is close enough.
    private static bool AreTouching(LerpCar car, LerpCar other)
    {
        var (way, reach) = (car.Transform.PointToLocal(other.Position), (car.TriggerSize + other.TriggerSize) / 2);
        return MathF.Abs(way.X) < reach.X + Touch && MathF.Abs(way.Y) < reach.Y && MathF.Abs(way.Z) < reach.Z + Touch;
    }

    /// <summary>The player has caught the fleeing car.</summary>
    private void CatchPlayer()
    {
        var caught = prey!;
        prey = null;
        caught.Controller.ForceStop(changeDrag: true);
        caught.Object.Get<RouteDriver>()!.Enabled = caught.Object.Get<Fugitive>()!.Enabled = false;
        CarMark.Show(caught, null);
        // The task manager runs the timer, as the activity may be hidden meanwhile.
        TaskManager.Instance?.After(SecondsOfResult, caught.Object.Destroy);
        End();
        if (Complete(time) == Medal.Gold) PlayfabController.ReportAppMetricaEvent("Chase", Config.Name, "GoldReceived");
    }

    private void Lose()
    {
        End();
        Tell("chaseLost");
    }

    private void End()
    {
        Release();
        SetPlayerFree(true);
        Starter.StandUp();
    }

    private void Release()
    {
        IsActive = false;
        prey.Alive()?.Object.Destroy();
        (prey, hunter) = (null, null);
        PointTo(null);
        Hud?.OfferCancel(null);
        Hud?.ShowRacePanel(false);
    }

    private void Tell(string key) => Hud?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey(key), Config.NotificationTime, Config.NotificationIcon,
        withFlash: true);
}
