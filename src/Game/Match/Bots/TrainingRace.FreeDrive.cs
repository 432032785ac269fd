using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Routes;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Bots;

// Newcomers first drive to the start by themselves. So they get to know the car before it counts. An A/B test chooses for whom it is so: at present
// it takes all of them, see content/economy/title.json.
public sealed partial class TrainingRace
{
    private const string RacePointPath = "DemoRacePoint";
    /// <summary>Metres around the race point within which the player has reached it, for each unit of the finish's width.</summary>
    private const float RoadWidth = 10.5f;
    private const float StopSeconds = 1.6f;
    /// <summary>Kilometres an hour. A player who is slower for a while may not know where to go.</summary>
    private const float SpeedThreshold = 15;
    /// <summary>Seconds for which a player is slow before he gets help, and for which he can read it.</summary>
    private const float NotificationDelay = 6, NotificationDuration = 5;

    /// <summary>Where the free drive ends and the race begins; null without a free drive, and after it.</summary>
    private TrainingRaceTrigger? _racePoint;
    private Routine? stopCarRoutine;
    private float slowFor;

    private static bool StartsWithFreeDrive => !IsKnown && ABTestManager.Now.GetABTestStatus("NewDemoRace") == 1;

    private Tarvo_CarControllerV3 PlayerCar => localPlayerCar!.Controller;

    private void PlaceRacePoint()
    {
        var finish = MatchMap.Instance!.pathConfigs[Path.selectedConfigId].finishPoint;
        _racePoint = Template.Create<TrainingRaceTrigger>(RacePointPath)!;
        _racePoint.Transform.SetPose(finish.Position, finish.Rotation);
        _racePoint.Init(finish.LocalScale.X * RoadWidth);
        _racePoint.PlayerEnterTrigger += OnPlayerEnterRaceTrigger;
    }

    private void LetDrive()
    {
        PlayerCar.canControl = true;
        PlayerCar.HandbrakeDown();
        PlayerCar.LocalCarRespawned += OnCarRespawned;
        partyRoutine = StartRoutine(StartParty());
        Hud.leftTopPlayersLabelsParent.Active = false;
        Hud.skipTrainingButton.Holds(Button("", Skip, "Skip").Says("skipTraining").With(static skip => skip.IsAside = true).Pin(Place.TopLeft, 40, -40)).Object.Active = true;
    }

    private void OnCarRespawned() => ReportDemoRaceMetrics("RespawnBeforeStart");

    private static void Skip()
    {
        ReportDemoRaceMetrics("SkipTraining", "true");
        ModeWithBots.EndTraining(success: false);
    }

    private void OnPlayerEnterRaceTrigger()
    {
        // However far the car rolls on, it is not brought back to the road until the race.
        Path.Stop();
        stopCarRoutine = StartRoutine(StopCar());
        Hud.skipTrainingButton.Object.Active = false;
        Hud.trainingInfoPanel.Holds(TrainingInfoPanel());
        Hud.ShowTraingInfoPanel(true);
        ReportDemoRaceMetrics("SawStartupScreen", "true");
    }

    private Component TrainingInfoPanel() => Column(22, (44, 36), name: "Race point").OnPanel().Width(640).Pin(Place.Left, 90, 0).Appears().Holds(
        Title("").Says("raceBeginsHere"),
        Text(color: Theme.Muted).Wrapped().Says("raceBeginsAbout"),
        MainButton("", StartDemoRace, "Start").Says("startRace"));

    private IEnumerator StopCar()
    {
        yield return RollOut(PlayerCar, StopSeconds);
        PlayerCar.SetIsControllable(false);
        stopCarRoutine = null;
    }

    /// <summary>Ends the free drive, if there was one, and puts all cars where the race begins.</summary>
    private void GoToGrid()
    {
        Hud.ShowTraingInfoPanel(false);
        if (_racePoint is null) return;
        CleanupParty();
        _racePoint.PlayerEnterTrigger -= OnPlayerEnterRaceTrigger;
        _racePoint.Object.Destroy();
        _racePoint = null;
        PlayerCar.LocalCarRespawned -= OnCarRespawned;
        stopCarRoutine?.Stop();
        Hud.leftTopPlayersLabelsParent.Active = true;
        foreach (var (bot, place) in Bots.Zip(Places.botRaceSpawnPoints))
        {
            bot.Controller.SetVelocityToZero();
            bot.Controller.ResetSteerInput();
            bot.Controller.HandbrakeDown();
            (bot.Controller.gasInput, bot.Controller.boostInput, bot.Controller.canControl) = (0, 0, false);
            bot.Controller.Respawn(new Transformation(place));
            bot.Object.Get<Tarvo_AICarController>()!.SetWaypoint(0);
        }
        localPlayerCar!.BotDataInstance!.currentWaypoint = 0;
        PlayerCar.Object.Get<RespawnSystem>()!.BeginAt(new Transformation(Places.racePlayerSpawnPoint));
        PlayerCar.canControl = true;
        PlayerCar.HandbrakeUp();
    }

    /// <summary>A player who stands about is told what the arrows on the road are for.</summary>
    private void HelpOnTheWay()
    {
        if (PlayerCar.Speed >= SpeedThreshold || Hud.trainingInfoPanel.Object.Active)
        {
            slowFor = 0;
            return;
        }
        slowFor += Clock.PhysicsStep;
        if (slowFor < NotificationDelay) return;
        slowFor = -NotificationDuration;
        Hud.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey("followTheSigns"), NotificationDuration, Icon.Road);
    }
}
