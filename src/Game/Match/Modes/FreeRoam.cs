using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Skills;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Modes;

/// <summary>An open map without start and end: players drive, drift for silver, meet others and take what the streets offer.</summary>
public sealed partial class FreeRoam : GameMode
{
    private const float SecondsWithoutCollisions = 5;
    /// <summary>Drift points that are worth one silver coin.</summary>
    private const int PointsForSilver = 10;
    /// <summary>A drift has to bring more silver than this, or it brings none.</summary>
    private const int LeastSilver = 10;
    private const int DriftsBetweenHints = 3;
    private const float SecondsOfHint = 3;
    private const string HintKey = "tcsCounterCheck";
    private const string StreetsKey = "knowsStreets";

    private int _totalDriftPoints;
    private int _driftEndCounter;
    private double savedAt;

    /// <summary>The player is busy with a task of the street.</summary>
    public bool IsLocalPlayerInTask { get; set; }

    /// <summary>A task shows its own members: those who speak are then hidden.</summary>
    public bool ShowTheVoiceBar { get; set; }

    /// <summary>The player has never taken a task of the streets.</summary>
    public static bool IsNewToStreets { get => !Store.Main.GetBool(StreetsKey); set => Store.Main.Set(StreetsKey, !value); }

    private static OrvoSettings Settings => OrvoSettings.Instance;

    public override void Init()
    {
        PlayedRoom = Client.Room;
        IsOfClub = PlayedRoom?.Properties.Get<bool>(RoomPropsKey.PREMIUM_KEY) == true;
        StartGame();
        StartRoutine(SpawnBoosterRoutine());
        if (UIObject.instance is { } hud)
        {
            hud.InfoMoney.Active = hud.OffersRespawn = true;
            hud.AddCongregationMode();
        }
        if (Client.Room?.Properties.Get<bool>(RoomPropsKey.COLLISION_KEY) == true) CarsCollide = false;
        else DisableCollisionsOnSpawn(SecondsWithoutCollisions);
        Journal.Count(Feat.FreeDrive);
        Probes.Add("meet", () => CongregationList.Count);
    }

    // A player who has come for a task starts where it begins. So does one who has never taken a task, as long as he is alone in the room.
    public override void SpawnCars(MatchCarSpawner spawner, int startPlace)
    {
        var map = MatchMap.Instance!;
        if (map.TaskStarts.GetValueOrDefault(spawner.Task ?? "") is { } start) spawner.SpawnCar(start);
        else if (IsNewToStreets && map.SoloTasks is [var first, ..] && Client.Room is { PlayerCount: 1 }) spawner.SpawnCar(first);
        else if (spawner.Friend is { } friend) StartRoutine(SpawnBeside(friend, spawner, startPlace));
        else base.SpawnCars(spawner, startPlace);
    }

    public override void SetLocalPlayerCar(LerpCar car)
    {
        base.SetLocalPlayerCar(car);
        car.Object.Get<DriftCalculator>()!.OnDriftEnd += DriftEndHandler;
    }

    public override bool LocalPlayerCanHandbrakeUp() => !IsLocalPlayerInTask;

    // A fugitive, whom only this player hunts, is no player and has no row in the list.
    public override void AddCarToList(LerpCar car)
    {
        if (car.Bot is null) base.AddCarToList(car);
    }

    // Nobody waits for anybody here.
    public override void PlayersConnected(CallInfo info) { }

    public override void OnEndGame()
    {
        Current<IMatchGifts>.It?.OnEndGame();
        SaveCurrencies();
    }

    /// <summary>What a drift is worth in silver.</summary>
    public static int SilverFor(int points, float vip)
    {
        var silver = (int)MathF.Floor(vip * (points / PointsForSilver));
        return silver > LeastSilver ? silver : 0;
    }

    protected override void OnWake()
    {
        base.OnWake();
        savedAt = Clock.Time;
        StartRoutine(SpentTimeCheckInChallengesRoutine());
    }

    protected override void OnFrame()
    {
        if (Clock.Time - savedAt >= Settings.FreeRoamCoinsSaveTime) SaveCurrencies();
    }

    protected override void UpdateUI()
    {
        if (UIObject.instance is not { } hud) return;
        foreach (var car in listOfCars)
        {
            if (car is not { IsDestroyed: false, Owner: { } owner } || !hud.playerLabels.TryGetValue(owner.Number, out var label)) continue;
            var speaks = label.ShowVoice(owner);
            var isShown = speaks && !ShowTheVoiceBar;
            if (label.Object.Active != isShown) label.Object.Active = isShown;
        }
    }

    protected override void OnPlayerJoinedRoom(RoomPlayer player)
    {
        base.OnPlayerJoinedRoom(player);
        if (!IsMaster) return;
        StartRoutine(CongregationSync(player));
        StartRoutine(CheckPlayerStatus(player));
    }

    // The place of the friend's car arrives a moment after the map is there, even before the car is built.
    private IEnumerator SpawnBeside(string friend, MatchCarSpawner spawner, int startPlace)
    {
        // Seconds for which the friend's car is waited for, and the metres around a place in which no other car may stand.
        const float LongestWait = 5, Clearance = 6;
        var map = MatchMap.Instance!;
        LerpCar[] cars = [];
        LerpCar? friendsCar = null;
        for (var since = Clock.RealTime; friendsCar is null && Clock.RealTime - since < LongestWait && Client.Room?.Find(friend) is not null;)
        {
            yield return null;
            cars = [.. Scenes.All<LerpCar>().Where(static car => car.IsTold)];
            friendsCar = Array.Find(cars, car => car.Owner?.UserId == friend);
        }
        if (friendsCar is null) base.SpawnCars(spawner, startPlace);
        // The usual places, which are all but the last, lie in the middle of the map, those of tasks all over it.
        else spawner.SpawnCar(map.RespawnPositionArena.SkipLast(1).Select(static start => start.Transform).Concat(map.TaskStarts.Values)
            .Where(start => !Array.Exists(cars, car => Vector3.Distance(car.Position, start.Position) < Clearance))
            .MinBy(start => Vector3.Distance(start.Position, friendsCar.Position)) ?? Manager.Card.StartPlace(map, startPlace));
    }

    private void DriftEndHandler(DriftCalculator.DriftEndReason reason, int earnedPoints)
    {
        if (IsLocalPlayerInTask) return;
        _totalDriftPoints += earnedPoints;
        if (SilverFor(earnedPoints, Passes.Now.CurrencyMultiplier) is > 0 and var silver) AddCurrency(Currency.SL, silver, showNotification: true);
        if (++_driftEndCounter % DriftsBetweenHints == 0) SuggestTractionControl();
    }

    /// <summary>Tells a player who drifts again and again about the switch for traction control, if he has never touched it.</summary>
    private void SuggestTractionControl()
    {
        if (Store.Main.Has(HintKey) || Store.Main.GetBool(MatchCarSpawner.TractionKey) || localPlayerCar?.Controller.WheelTypeChoice == WheelType.FWD) return;
        UIObject.instance?.NotificationPanel.ShowNotification(
            LocalizationService.Instance.GetTextWithArgument(HintKey, "{KEY}", KeyCaps.NameAtHand(InputManager.Game.Actions.SwitchTCS)), SecondsOfHint, Icon.Turn);
    }

    protected override void SaveCurrencies()
    {
        savedAt = Clock.Time;
        var earnings = Earnings.Now;
        var silver = SaveCurrency(Currency.SL);
        Journal.Count(Feat.Silver, silver);
        Journal.Count(Feat.DriftPoint, _totalDriftPoints);
        _totalDriftPoints = 0;
        earnings.Add(Currency.SL, silver);
        foreach (var currency in (ReadOnlySpan<Currency>)[Currency.CP, Currency.SP, Currency.EP]) earnings.Add(currency, SaveCurrency(currency));
        earnings.Send().ByItself();
    }

    /// <summary>Notes how long the player is busy with tasks, over all his rides.</summary>
    private IEnumerator SpentTimeCheckInChallengesRoutine()
    {
        const int SecondsBetweenLooks = 10, SecondsBetweenReports = 300;
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            if (!IsLocalPlayerInTask) continue;
            var spent = Store.Main.GetInt("challengeTimeSpent") + SecondsBetweenLooks;
            Store.Main.Set("challengeTimeSpent", spent);
            if (spent % SecondsBetweenReports == 0)
                PlayfabController.ReportAppMetricaEvent("Spent5Minutes", Manager.currentGameType.ToString(), "Challenge");
        }
    }
}
