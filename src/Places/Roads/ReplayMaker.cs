using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;

namespace Orvo.Places.Roads;

/// <summary>
/// Drives the training race once, quickly and cleanly, and keeps the stretches that bots drive when they turn up ahead of the player.
/// <c>./play --scene Desert --training --record --no-window --clock fixed</c> makes them anew when a map's roads have changed.
/// </summary>
internal sealed class ReplayMaker : Component
{
    /// <summary>Physics steps of one stretch.</summary>
    private const int Steps = 300;
    /// <summary>Radians a second. A car that turns less than this drives straight on.</summary>
    private const float LeastTurn = 0.08f;
    /// <summary>Metres a second squared in a corner.</summary>
    private const float CornerGrip = 9;
    /// <summary>Metres from where a bot turns up at which its stretch is recorded.</summary>
    private const float Near = 12;
    /// <summary>Physics steps of the drive that a bot shows before the race.</summary>
    private const int PartySteps = 500;
    /// <summary>Metres into the road from where people stand.</summary>
    private const float PartyLane = 6;

    private readonly Queue<(Transform Place, string File)> wanted = new();
    private BotInputRecorder? recorder;

    /// <summary>Loads the drives that a map's bots repeat; a map need not have any.</summary>
    public static void Load(string map, TrainingPlaces training)
    {
        for (var i = 0; i < training.botTriggers.Count; i++)
            if (FileOf(map, i) is var file && File.Exists(file)) training.botTriggers[i].save = Save.Load(file);
        if (PartyFileOf(map) is var drive && File.Exists(drive)) training.partyDrive = Save.Load(drive);
    }

    /// <summary>Records the drive that a bot shows before the race: <c>--training free --record</c>, once the way to steer is chosen.</summary>
    public static IEnumerator RecordParty(string map)
    {
        var (car, route) = (MatchCarSpawner.Instance!.PlayerCarController!, Game.Match.Routes.PathManager.instance!.selectedConfig!);
        while (GameManager.Instance!.currentGameMode.gameState != GameState.Learning) yield return null;
        var (edge, across) = TrainingRace.PlacesAtRoadside(route, car.Transform.Position).First();
        var lane = edge + across * PartyLane;
        car.RigidBody.Place(lane with { Y = lane.Y + 0.5f }, Maths.LookRotation(Vector3.Cross(-across, Vector3.UnitY)));
        yield return Wait.Seconds(2);
        car.SwitchBehaviorType(Tarvo_Settings.BehaviorType.Drift);
        car.Object.Add<DriftDriver>(static driver => driver.Weaves = true).Follow(route);
        var recorder = car.Object.Add<BotInputRecorder>();
        while (recorder.Recording.Inputs.Count < PartySteps) yield return null;
        File.WriteAllBytes(PartyFileOf(map), recorder.Recording.Write());
        App.Quit();
    }

    public static void Begin(string map)
    {
        var (game, car) = (GameManager.Instance!, MatchCarSpawner.Instance!.PlayerCarController!);
        foreach (var other in game.currentGameMode.listOfCars)
            if (other.botsId != 0) other.Object.Active = false;
        // No bots turn up while the race is recorded.
        game.currentGameMode.Object.Get<TriggerController>()?.Destroy();
        car.Object.Add<RouteDriver>(static driver => driver.SideGrip = CornerGrip).Follow(Game.Match.Routes.PathManager.instance!.selectedConfig!);
        car.Object.Add<ReplayMaker>(maker =>
        {
            var triggers = MatchMap.Instance!.training!.botTriggers;
            for (var i = 0; i < triggers.Count; i++) maker.wanted.Enqueue((triggers[i].respawnPoint, FileOf(map, i)));
        });
    }

    protected override void OnContact(in Contact contact)
    {
        if (recorder is not null) Log.Error($"The drive for {wanted.Peek().File} ran into {contact.Other.Object}.");
    }

    protected override void OnPhysicsStep()
    {
        // A bot takes over at its end, and must not find itself in the middle of a bend.
        if (recorder is { Recording.Inputs.Count: >= Steps } && MathF.Abs(recorder.Object.Get<Body>()!.AngularVelocity.Y) < LeastTurn)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(wanted.Peek().File)!);
            File.WriteAllBytes(wanted.Dequeue().File, recorder.Recording.Write());
            recorder.Destroy();
            recorder = null;
            if (wanted.Count == 0) App.Quit();
        }
        else if (recorder is null && wanted.TryPeek(out var next) && Vector3.Distance(next.Place.Position, Transform.Position) < Near)
        {
            recorder = Object.Add<BotInputRecorder>();
        }
    }

    private static string PartyFileOf(string map) => Path.Combine(ContentFolder.Path, "replays", $"{map}.party.gui");
    private static string FileOf(string map, int trigger) => Path.Combine(ContentFolder.Path, "replays", $"{map}.{trigger + 1}.gui");
}
