using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Chats;
using Orvo.Game.Data;
using Orvo.Game.Games;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Doll;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Routes;
using Orvo.Game.Match.SkillsTests;
using Orvo.Game.People;
using Orvo.Game.Photos;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Shop;
using Orvo.Game.Tasks;
using Orvo.Game.World.Activities;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Coursemaking;

namespace Orvo.Places.Roads;

/// <summary>Opens a map for whoever comes: a match, or a player who only wants to drive.</summary>
internal static class MapDrive
{
    /// <summary>The driver that <see cref="WatchRace"/> has given the player's car last.</summary>
    private static Component? atWheel;

    public static IEnumerable Open(string name)
    {
        // If the hidden copy of the game has made this map already, it only drives the roads for a few seconds more, which is worth waiting for. A map that
        // it has not made yet is ready sooner if it is made here.
        if (Backstage.Has(Rehearsal.MapOf(name))) yield return Backstage.Ready(name);
        var car = Task.Run(static () => CarWorkshop.Prepare(LastCar.Model));
        var parts = Task.Run(() => MapScene.Gather(name));
        var roads = Task.Run(() => MapWorld.RoadsOf(name));
        yield return parts;
        yield return roads;
        yield return car;
        yield return 0.7f;
        var map = MapScene.Build(parts.Result);
        FirstMoment.Do(() =>
        {
            if (DriveOptions.Training.IsGiven) OpenTraining(startsFree: DriveOptions.Training == "free");
            else if (DriveOptions.Task.Value is { } task)
            {
                RoomListController.spawnConfig = task;
                OpenRoom(name, GameType.FreeRoam, 0);
            }
            else if (DriveOptions.Race.IsGiven || DriveOptions.Mode.IsGiven) OpenRoom(name, DriveOptions.Mode, DriveOptions.Race);
            else if (IsRoamed(name) && !DriveOptions.Watch.IsGiven) OpenRoom(name, GameType.FreeRoam, 0);
            if (DriveOptions.Laps.Value is { } laps) map.pathConfigs.ForEach(path => path.lapCount = laps);
            if (DriveOptions.Seconds.Value is { } seconds)
            {
                foreach (var mode in map.gameModesData) mode.endTimerValue = seconds;
                foreach (var known in StreetTasks.Instance.All) known.maxTaskTime = seconds;
            }
            if (GameManager.Host(map))
            {
                PlayCommands.Add("watch", Watch);
                if (DriveOptions.Seconds.Value is { } time && GameManager.Instance!.currentGameMode is EventMode played) played.PlayTime = time;
                if (name == nameof(Maps.April1st)) map.Object.Add<Game.Commands.CarCommands>();
                map.Object.Add<MatchPeople>();
                CareerFinishPanel.Create();
                PhotoMode.Create(UIObject.instance!);
                // Alone there is nobody to talk to.
                if (!RoomClient.Current.Offline)
                {
                    map.Object.Add<ChatController>();
                    map.Object.Add<PopularityManager>();
                    map.Object.Add<GameplayGiftController>();
                }
                if (GameManager.Instance!.Card.IsEndless)
                {
                    map.Object.Add<TaskManager>();
                    ClickerButton.Create();
                    if (CanHider.IsHere(name)) map.Object.Add<CanHider>();
                }
                if (DriveOptions.Record) GameManager.Instance!.currentGameMode.OnGameStarted += () => ReplayMaker.Begin(name);
                else if (!DriveOptions.Training.IsGiven && DriveOptions.Watch.IsGiven) GameManager.Instance!.currentGameMode.OnGameStarted += static () => WatchRace(DriveOptions.Task);
            }
            else
            {
                Start(map);
            }
            if (roads.Result is { } net) new MapWorld(name, net).SetUp(map, GameManager.Instance?.currentGameType ?? GameType.Unknown);
        });
    }

    /// <summary>Whoever drives there from his garage roams as he would with others. On the proving ground he only tries his car.</summary>
    private static bool IsRoamed(string map) => map != Gymkhana.Name && GameRun.SceneToLoad == map;

    private static void OpenTraining(bool startsFree)
    {
        // In this group of the A/B test the training begins with a free drive.
        if (startsFree) ABTestManager.Now.SetUserABTests("""[{ "id": "NewDemoRace", "status": 1 }]""");
        ModeWithBots.CreateRoom();
        if (DriveOptions.Watch.IsGiven) LerpCar.InstanceLocalCar += WatchTraining;
        if (startsFree && DriveOptions.Record) LerpCar.InstanceLocalCar += RecordParty;
    }

    // Begins with the car and not with the race, because the player drives before it, too.
    private static void WatchTraining()
    {
        LerpCar.InstanceLocalCar -= WatchTraining;
        MatchCarSpawner.Instance!.PlayerCarObj!.Add<RouteDriver>().FollowsMatch = true;
    }

    private static void RecordParty()
    {
        LerpCar.InstanceLocalCar -= RecordParty;
        GameManager.Instance!.StartRoutine(ReplayMaker.RecordParty(Scenes.Active.Name));
    }

    /// <summary>A match alone, without a server. In an event, --game NAME is the mini game. A player who came with others is in their room already.</summary>
    private static void OpenRoom(string map, GameType mode, int route)
    {
        var client = RoomClient.Current;
        if (client.InRoom) return;
        client.Offline = true;
        CarPark.Now.Lend(LastCar.Model);
        if (DriveOptions.Start.IsGiven) Store.Main.Set(MatchCarSpawner.StartPlaceKey, DriveOptions.Start.Value);
        var about = new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)mode,
            [RoomPropsKey.MAP_KEY] = (int)Enum.Parse<Maps>(map),
            [RoomPropsKey.PATH_KEY] = route,
        };
        if (GameManager.Modes[mode].GameOn(Enum.Parse<Maps>(map)) is { } game)
            about[RoomPropsKey.MINI_GAME_KEY] = game;
        client.CreateRoom(map, new RoomOptions { MaxPlayers = 1 }, about).ByItself($"A room on {map}");
        // The car is built from the properties that players tell each other, also when he is alone.
        PlayerProperties.UpdatePlayerProps();
    }

    /// <summary>Only a car and the road: for the proving ground, and to look at maps.</summary>
    private static void Start(MatchMap map)
    {
        var start = map.pathConfigs.Count > 0 ? map.pathConfigs[0].spawnPointsParent.Children[0] : map.RespawnPositionArena[0].Transform;
        var car = FirstDrive.Begin(start.Position, start.Rotation);
        if (DriveOptions.Watch.IsGiven && map.pathConfigs.ElementAtOrDefault(DriveOptions.Watch) is { } route) AddRouteDriver(car, route);
    }

    private static async Task Watch(PlayCommand command)
    {
        var task = command.Count > 0 ? command.Text(0) : null;
        if (await command.Need(static () => MatchCarSpawner.Instance?.PlayerCarController.Alive(), "car") is null) return;
        if (task is null || Scenes.All<Activity>().Any(activity => activity.Config.Name == task)) WatchRace(task);
        else command.Fail("nothing of that name is played on this map; without a name he drives what is offered where he stands");
    }

    /// <summary>Lets the game drive the player's car: in the activity of this name, or else in whatever is played where he is.</summary>
    private static void WatchRace(string? task)
    {
        // Two at one wheel would drive in circles.
        atWheel.Alive()?.Destroy();
        atWheel = Driver(task);
    }

    private static Component Driver(string? task)
    {
        if (ActivitySettings.Instance.All.Any(activity => activity.Name == task))
            return GameManager.Instance!.Object.Add<ActivityDriver>(driver => driver.First = task!);
        if (GameManager.Instance!.Card.IsEndless)
            return GameManager.Instance.Object.Add<TaskDriver>(static driver => (driver.SideGrip, driver.Party) = (DriveOptions.Grip, DriveOptions.Party));
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        switch (GameManager.Instance!.currentGameMode)
        {
            case EventMode race when PathManager.instance?.selectedConfig is { } course:
                var racer = car.Object.Add<RouteDriver>();
                racer.Follow(course);
                racer.Errand = () => race.Game.Goal;
                return racer;
            case PartyMode or EventMode: return car.Object.Add<PartyDriver>();
            case RedLightGreenLight doll: return car.Object.Add<PatientDriver>(driver => driver.Match = doll);
            case SkillsTest test:
                var courses = car.Object.Add<CourseDriver>();
                courses.Follow(CourseWorkshop.Get(CourseWorkshop.Courses[test.mapOption]));
                return courses;
            default: return AddRouteDriver(car, PathManager.instance!.selectedConfig!);
        }
    }

    private static Component AddRouteDriver(Tarvo_CarControllerV3 car, PathConfig route)
    {
        if (car.BehaviorType != Tarvo_Settings.BehaviorType.Drift)
        {
            var racer = car.Object.Add<RouteDriver>();
            racer.Follow(route);
            return racer;
        }
        var drifter = car.Object.Add<DriftDriver>(static driver => driver.Weaves = DriveOptions.Weave);
        drifter.Follow(route);
        return drifter;
    }
}
