using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.Shell.Training;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Bots;

/// <summary>
/// A newcomer's first race, against drivers played by the game. He chooses how to steer, may find his way to the start by himself, and races once
/// along a route.
/// </summary>
public sealed partial class TrainingRace : GameMode
{
    /// <summary>A car that takes longer to build joins the others on the road.</summary>
    private const float MostSecondsOfBuilding = 20;
    /// <summary>Seconds of the race after which the statistics hear that the newcomer is still driving.</summary>
    private static readonly int[] TimesToTell = [15, 30, 45, 60, 90, 120];

    /// <summary>Stored once the player has finished a training race.</summary>
    public const string DrivenKey = "trainingRaceDriven";

    private readonly RaceFinish finish = new();
    /// <summary>How many cars will take part, whether they are built yet or not.</summary>
    private int carsWanted;
    /// <summary>How many of <see cref="TimesToTell"/> have been reported.</summary>
    private int timesTold;

    /// <summary>Where the player stands among the others, from 1.</summary>
    public int PlayerPlace => finish.Count > 0 && gameState == GameState.Ended ? finish.Count : listOfCars.FindIndex(static car => car.botsId == 0) + 1;

    public override bool ShowsDriving => gameState is GameState.Learning or GameState.Started;

    /// <summary>The player has finished a training race before: he knows how to steer, and wants to race.</summary>
    internal static bool IsKnown => Store.Main.GetBool(DrivenKey);

    private static TrainingPlaces Places => MatchMap.Instance!.training!;
    private static UIObject Hud => UIObject.instance!;
    private static PathManager Path => PathManager.instance!;

    private IEnumerable<LerpCar> Bots => listOfCars.Where(static car => !car.IsDestroyed && car.botsId != 0);

    // This client drives all cars, so they have to collide here.
    protected override bool OthersCollide => true;

    public override void Init()
    {
        base.Init();
        Path.FinishStands = true;
        Hud.waitingLabel.Active = false;
        Hud.ShowDashboard(true);
    }

    // Nobody has to be waited for: the race begins when the player is ready.
    public override void PlayersConnected(CallInfo info) { }

    public override void SpawnCars(MatchCarSpawner spawner, int startPlace)
    {
        var bots = OrvoSettings.Instance.configuringBots;
        var (player, others) = StartsWithFreeDrive ? (Places.startPlayerSpawnPoint, Places.botStartSpawnPoints)
            : (Places.racePlayerSpawnPoint, Places.botRaceSpawnPoints);
        Spawn(0, player);
        for (var i = 1; i < bots.Count && i <= others.Count; i++) Spawn(i, others[i - 1]);
        // The player sees his car while he is asked how he wants to steer.
        StartCam.Instance?.CAMERA_3();

        void Spawn(int number, Transform place)
        {
            carsWanted++;
            var model = bots[number].carPackData.id;
            var car = Manager.SpawnBots(place.Position, place.Rotation, [model, model], bots[number], number);
            car.BotDataInstance!.Line = GetAIWaypoints(number);
            if (number == 0)
            {
                car.Object.Add<PlayerWay>();
                SetLocalPlayerCar(car);
                return;
            }
            car.Object.Add<Tarvo_AICarController>(driver => driver.waypointsContainer = car.BotDataInstance.Line);
        }
    }

    /// <summary>The player has chosen how to steer, or knew it before.</summary>
    public void OnSelectControlType()
    {
        gameState = GameState.Learning;
        StartCam.Instance?.VirtualCamOFF();
        if (_racePoint is null) StartDemoRace();
        else LetDrive();
        ReportDemoRaceMetrics("SelectControlType");
    }

    public void StartDemoRace()
    {
        GoToGrid();
        Object.Add<TriggerController>(triggers =>
        {
            triggers.Init(Places.botTriggers);
            triggers.SetPlayer(localPlayerCar!.BotDataInstance!);
        });
        Path.SetNextPath();
        ShowThingsOf(Path.selectedConfigId);
        StartRoutine(CountDown());
    }

    public override void StartGame()
    {
        base.StartGame();
        SpawnBoostersByChance();
        ReportDemoRaceMetrics("StartDemoRace");
        Hud.infoLabels[1].SetActive(true);
        Hud.ShowRacePanel(true);
        foreach (var bot in Bots) bot.Controller.canControl = true;
    }

    // After the free drive, if there was one, the countdown runs.
    protected override bool AwaitsStart => base.AwaitsStart || gameState == GameState.Learning && _racePoint is null;

    public override RespawnLogic RespawnOf(Tarvo_CarControllerV3 car) =>
        car.Object.Get<LerpCar>() is { botsId: 0 } ? new RaceRespawn(car) : new FreeRoamRespawn(car);

    public override bool TakeFinish(CarTag car)
    {
        finish.Note(car.LerpCar, gameTime);
        if (car.LerpCar.botsId == 0) EndGame();
        else After(1, () => car.CarController.ForceStop(changeDrag: false));
        return true;
    }

    public override void AddCarToList(LerpCar car)
    {
        base.AddCarToList(car);
        if (gameState == GameState.Started && car.botsId != 0) car.Controller.canControl = true;
    }

    public override void EndGame()
    {
        if (gameState == GameState.Ended) return;
        gameState = GameState.Ended;
        Store.Main.Set(DrivenKey, true);
        Hud.EndDriving();
        Tarvo_Camera.Instance?.ChangeCamera(Tarvo_Camera.CameraMode.TPS);
        ReportDemoRaceMetrics("PlayerFinished");
        foreach (var car in listOfCars)
        {
            // The player's own car rolls out more gently: its damping grows little by little, see below.
            car.Controller.ForceStop(changeDrag: car.botsId != 0);
            // Names would stand over the results.
            car.UIContainer.Active = false;
        }
        if (StartCam.Instance is { } shots) shots.FinishcTraningRace.Active = true;
        var body = localPlayerCar!.Rigidbody;
        Tween.To(() => body.LinearDamping, damping => body.LinearDamping = damping, 5, 2, body);
        SpecialOffers.AddForRace();
        Fill(Hud.finishScreenTrainingRace, FinishScreenTrainingRace.Make(finish.Results(listOfCars, gameTime), Pay()));
        Current<IMatchPeople>.It?.ShowMood(PlayerPlace == 1 ? Mood.Won : Mood.Placed);
    }

    /// <summary>The race pays like a match driven alone, but only a player who is signed in.</summary>
    private int Pay()
    {
        if (PlayfabController.instance is not { IsSignedIn: true }) return 0;
        var silver = MatchAward.For(Manager.Card, PlayerPlace - 1, people: 1, WorthOfWay, Passes.Now.CurrencyMultiplier, OrvoSettings.Instance).Silver;
        Earnings.Now.Add(Currency.SL, silver);
        Earnings.Now.Send().ByItself();
        return silver;
    }

    private static void Fill(Component layer, Component screen) => layer.Holds(screen).Object.Active = true;

    /// <summary>Reports to the statistics how far newcomers get.</summary>
    public static void ReportDemoRaceMetrics(string key, string value = "") => PlayfabController.ReportAppMetricaEvent("NewDemoRace", key, value);

    protected override void OnStart()
    {
        LearningController.OnMapLoaded();
        if (StartsWithFreeDrive)
        {
            PlaceRacePoint();
            SetupParty();
        }
        if (IsKnown) StartRoutine(BeginWithoutChoice());
        else Fill(Hud.controlSrlrctionScreen, ButtonIllumination.Make(this));
    }

    protected override void OnPhysicsStep()
    {
        if (gameState == GameState.Started) gameTime += Clock.PhysicsStep;
        else if (gameState == GameState.Learning && _racePoint is not null) HelpOnTheWay();
    }

    // Pickups that slow others down, protect the car or cool the engine have no use here, so something for the nitro lies in their place.
    protected override Booster.BoosterType Suiting(Booster.BoosterType kind) => kind switch
    {
        Booster.BoosterType.SlowdownRandom or Booster.BoosterType.Untouchable => Booster.BoosterType.Nitro,
        Booster.BoosterType.AntiOverheat => Booster.BoosterType.NitroCooldown,
        _ => kind,
    };

    // There are no other players whose clocks could differ.
    protected override void CheckTime() { }

    protected override void SortPlayersList() =>
        listOfCars.Sort(static (a, b) => b.BotDataInstance!.Way(b.Transform.Position).CompareTo(a.BotDataInstance!.Way(a.Transform.Position)));

    protected override void UpdateUI()
    {
        for (var i = 0; i < listOfCars.Count; i++)
            if (Hud.playerLabels.TryGetValue(listOfCars[i].botsId, out var label)) label.SetPosition(i);
        Hud.infoLabels[1].SetText(UIObject.CachedPercent((int)(Path.CarOnPathProgress * 100)));
        Hud.RacePanel.SetTimer(UIObject.CachedNiceTime((int)gameTime));
        Hud.RacePanel.SetFillAmount(Path.CarOnPathProgress);
        for (; timesTold < TimesToTell.Length && (int)gameTime > TimesToTell[timesTold]; timesTold++)
            ReportDemoRaceMetrics("TimeInDemoRace", TimesToTell[timesTold].ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>A player who has raced here before isn't asked again how he wants to steer.</summary>
    private IEnumerator BeginWithoutChoice()
    {
        while (!Path.HasCar) yield return null;
        OnSelectControlType();
    }

    private IEnumerator CountDown()
    {
        Tarvo_Camera.Instance?.ResetCamera();
        for (var waited = 0f; listOfCars.Count < carsWanted && waited < MostSecondsOfBuilding; waited += Clock.RealFrameTime) yield return null;
        // Shows the player before the race begins that he starts last.
        SortPlayersList();
        UpdateUI();
        for (var left = 3; left > 0; left--)
        {
            Hud.ShowTimer(left);
            yield return Wait.RealSeconds(1);
        }
        Hud.ShowTimer(0);
        StartGame();
    }
}
