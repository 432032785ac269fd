using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Match.Routes;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Match.Doll;

/// <summary>Drive while the doll looks away, stand still while it watches. A player who moves is shot and begins again; the first one at its feet wins.</summary>
public sealed partial class RedLightGreenLight : TimedMode
{
    /// <summary>Under this key a player's results say how often he was caught.</summary>
    private const string CaughtKey = "endZone";
    private const float SecondsOfGhosts = 2.5f, UsualDamping = 0.05f;

    /// <summary>The course is wider than a usual road.</summary>
    private static readonly Vector3 LineSize = new(3, 1, 1);

    private KillerDoll? killerDoll;
    private InfoGameMode infoGameMode = null!;
    private Vector3 finish;
    /// <summary>Metres from the player's start to the finish.</summary>
    private float way;

    /// <summary>How often the player was caught.</summary>
    private int respawnsNumber;

    public override bool HasStunts => true;
    protected override string RecordKey => Identity.Own(Scenes.Active.Name);
    protected override float Way => way;
    protected override float LeftOf(LerpCar car) => Vector3.Distance(car.Position, finish);
    protected override PropertyTable Reached => new() { [TimeKey] = gameTime, [CaughtKey] = respawnsNumber };

    public override void Init()
    {
        base.Init();
        infoGameMode = Object.Add<InfoGameMode>();
        Probes.Add("caught", () => respawnsNumber);
        Probes.Add("doll", () => (int)currentStatusDoll);
        Probes.Add("away", () => localPlayerCar.Alive() is { } car ? Vector3.Distance(car.Transform.Position, finish) : 0);
    }

    public override void StartGame()
    {
        base.StartGame();
        MusicRandom.Instance?.StopMusic();
        var data = GetGameModeData();
        killerDoll = data.observer!.Object.Get<KillerDoll>()!;
        Tarvo_Camera.Instance?.Overhead = killerDoll.Brow;
        finish = data.finish!.Position;
        var line = Template.Create<PathFinish>("FinishAndCheckpoint/FinishModes", data.finish.Object)!;
        line.Transform.LocalScale = LineSize;
        // Only the line's trigger is needed. The doll marks the finish.
        foreach (var part in line.Transform.Children) part.Object.Active = false;
        // The player's car stands at its start already, even if it is still being built and takes part only later.
        if (MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive() is { } car)
        {
            way = Vector3.Distance(car.Position, finish);
            killerDoll.Customization(car.Rigidbody, Maths.ToAngles(car.Rigidbody.Rotation), car.Rigidbody.Position);
        }
        StartRoutine(RedGreenExpectation());
        StartRoutine(WatchShore());
    }

    // A car that is stuck isn't put back by the game: the doll does that when it catches the player.
    public override RespawnLogic? RespawnOf(Tarvo_CarControllerV3 car) => null;

    public override void OnReconnect()
    {
        UpdateListOfCars();
        if (gameState != GameState.Started) return;
        PutToStart();
        Tell("dollAway");
        asked = listOfCars.Find(static car => car is { IsMine: false, Owner.IsInactive: false })?.Owner;
        if (asked is not null) View.Call(asked, StatusRequestAfterReconnect);
    }

    /// <summary>The player's car passes through the others on its way back.</summary>
    public void DisableCollisions() => DisableCollisionsOnSpawn(SecondsOfGhosts);

    /// <summary>The player may drive again.</summary>
    public void FreeCar()
    {
        if (localPlayerCar.Alive() is { } car) car.Rigidbody.LinearDamping = UsualDamping;
        if (gameState != GameState.Started || MatchCarSpawner.Instance?.PlayerCarController.Alive() is not { } controller) return;
        controller.canControl = true;
        controller.HandbrakeDown();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        App.Paused += OnPaused;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        App.Paused -= OnPaused;
    }

    protected override void SortPlayersList()
    {
        if (killerDoll is not { } doll) return;
        listOfCars.Sort((a, b) => (AwayOf(a), NumberOf(a)).CompareTo((AwayOf(b), NumberOf(b))));

        float AwayOf(LerpCar car) => car.IsDestroyed ? float.MaxValue : Vector3.DistanceSquared(car.Transform.Position, doll.dollsHead.Position);
    }

    // A player's row says how often he was caught.
    protected override void Show(LerpCar car, PlayerLabel label) => label.SetDriftPoints(car.Owner!.GetScore());

    protected override Medal GetMedalFromData(PropertyTable data) =>
        RouteSettings(0) is { } route && data.TryGet<float>(TimeKey, out var time) ? Medals.For(time, route) : Medal.None;

    /// <summary>A player who leaves the game for a moment begins again at the start, so that he gains nothing by it.</summary>
    private void OnPaused(bool paused)
    {
        if (gameState != GameState.Started) return;
        PutToStart();
        if (!paused) Tell("dollAway");
    }

    /// <summary>Tells the player why his car stands at the start again.</summary>
    private static void Tell(string reason) =>
        UIObject.instance?.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey(reason), 4, Icon.Show);

    /// <summary>Puts the player's car back to the start when it has fallen into the sea: nothing else in this mode would.</summary>
    private IEnumerator WatchShore()
    {
        while (gameState == GameState.Started)
        {
            if (localPlayerCar.Alive() is { } car && MatchMap.Instance?.IsLost?.Invoke(car.Transform.Position) == true)
            {
                PutToStart();
                Tell("dollSea");
            }
            yield return Wait.Seconds(1);
        }
    }

    // The way back to the start must not count as a movement that the doll has seen.
    private void PutToStart()
    {
        killerDoll?.PutToStart();
        fixingPoint = Away();
    }
}
