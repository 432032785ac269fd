using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Doll;

/// <summary>Drive while the doll looks away, stand still while it watches. Whoever moves is shot and begins again; who is first at its feet wins.</summary>
public sealed partial class RedLightGreenLight : GameMode
{
    private const string TimeKey = "time", CaughtKey = "endZone";
    private const float SecondsToResults = 3, SecondsOfGhosts = 2.5f, UsualDamping = 0.05f;

    /// <summary>The course is wider than a usual road.</summary>
    private static readonly Vector3 LineSize = new(3, 1, 1);

    private KillerDoll? killerDoll;
    private Vector3 finish;

    /// <summary>How often the player was caught.</summary>
    private int respawnsNumber;

    private static string BestTimeKey => Scenes.Active.Name;

    public override void Init()
    {
        base.Init();
        Probes.Add("caught", () => respawnsNumber);
        Probes.Add("doll", () => (int)currentStatusDoll);
        Probes.Add("away", () => localPlayerCar.Alive() is { } car ? Vector3.Distance(car.Transform.Position, finish) : 0);
    }

    public override void StartGame()
    {
        base.StartGame();
        MusicRandom.Instance?.StopMusic();
        SpawnBoostersByChance();
        var data = GetGameModeData();
        killerDoll = data.observer!.Object.Get<KillerDoll>()!;
        finish = data.finish!.Position;
        var line = Template.Create<PathFinish>("FinishAndCheckpoint/FinishModes", data.finish.Object)!;
        line.Transform.LocalScale = LineSize;
        foreach (var part in line.Transform.Children) part.Object.Active = false;
        if (UIObject.instance is { } hud)
        {
            hud.infoLabels[0].SetActive(true);
            hud.infoLabels[1].SetActive(false);
        }
        if (localPlayerCar.Alive() is { } car) killerDoll.Customization(car.Rigidbody, Maths.ToAngles(car.Rigidbody.Rotation), car.Rigidbody.Position);
        StartRoutine(RedGreenExpectation());
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        base.EndGame();
        View.Call(To.AllKept, SyncEndData, new PropertyTable { [TimeKey] = gameTime, [CaughtKey] = respawnsNumber });
        UIObject.instance?.OnWaitingFinishUI();
        Loop.Delay(SecondsToResults, ShowResults, this);
    }

    public override void OnReconnect()
    {
        UpdateListOfCars();
        killerDoll?.PutToStart();
        asked = listOfCars.Find(static car => car is { IsMine: false, Owner.IsInactive: false })?.Owner;
        if (asked is not null) View.Call(asked, StatusRequestAfterReconnect);
    }

    public override void OnPlayerLeftRoom(RoomPlayer player)
    {
        base.OnPlayerLeftRoom(player);
        EndWatching();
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

    protected override void OnFrame()
    {
        if (gameState == GameState.Ended) UIObject.instance?.finishChatTimer.SetText(UIObject.CachedNiceTime((int)gameTime));
    }

    protected override void SyncEndData(PropertyTable data, CallInfo info)
    {
        base.SyncEndData(data, info);
        TakeOffRoad(info.Sender);
    }

    // Everybody's time is his own clock's, and there is no end to it.
    protected override void CheckTime() { }

    protected override void SortPlayersList()
    {
        if (killerDoll is not { } doll) return;
        listOfCars.Sort((a, b) => AwayOf(a).CompareTo(AwayOf(b)));

        float AwayOf(LerpCar car) => car.IsDestroyed ? float.MaxValue : Vector3.DistanceSquared(car.Transform.Position, doll.dollsHead.Position);
    }

    protected override void Show(LerpCar car, PlayerLabel label) => label.SetDriftPoints(car.Owner!.GetScore());

    protected override void UpdateUI()
    {
        if (UIObject.instance is not { } hud) return;
        ShowPlayers(hud);
        hud.infoLabels[0].SetText(UIObject.CachedNiceTime((int)gameTime));
    }

    protected override int GetMedalFromData(PropertyTable data)
    {
        var map = Client.Room?.Properties.Get(RoomPropsKey.MAP_KEY, Maps.Unknown);
        return OrvoSettings.Instance.mapsSettingsForRaceAndDrift.Find(settings => settings.map == map)?.pathConfigDatas is [var route, ..]
            && data.TryGet<float>(TimeKey, out var time) ? Medals.For(time, route) : Medals.None;
    }

    protected override void ShowResults()
    {
        base.ShowResults();
        var place = PlaceOf(Client.LocalPlayer);
        var data = endPlayers[place].endData;
        var (time, money) = (data.Get<float>(TimeKey), ModeController.instance!.money);
        PlayfabController.instance?.SetTaskProgress(money, false, "task_9");
        RewardMedal(GetMedalFromData(data));
        var best = Store.Main.GetFloat(BestTimeKey);
        if (best <= 0 || time < best) Store.Main.Set(BestTimeKey, best = time);
        UIObject.instance?.ShowResults(endPlayers, place, money, totalCP, time, best);
        Current<ICareerRewards>.It?.CountRewards(endPlayers);
    }

    /// <summary>Who leaves the game for a moment wins nothing by it.</summary>
    private void OnPaused(bool paused)
    {
        if (gameState == GameState.Started) killerDoll?.PutToStart();
    }
}
