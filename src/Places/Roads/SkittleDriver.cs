using System.Globalization;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Tasks;
using Orvo.Game.World.Activities;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Roads;

/// <summary>
/// Knocks over the skittle that he was sent to, and gets whatever it asks for. With --all he goes on to the next one of its kind, and so tells how long
/// each of them takes.
/// </summary>
internal sealed class SkittleDriver : Component
{
    /// <summary>Seconds after which he has had enough, and metres from which he aims at another car.</summary>
    private const float LongestTry = 300, Near = 28;

    private string task = App.Options["task"];
    private PartyDriver seeker = null!;
    private RouteDriver racer = null!;
    private Activity? played;
    private Vector3 from;
    private bool hasWay;

    protected override void OnStart()
    {
        Probes.Add("collect.metres", static () => string.Join(", ", Scenes.All<CollectObjectStart>().Select(static one => $"{one.Config.Name} {MetresOf(one)}")));
        StartRoutine(Play());
    }

    protected override void OnPhysicsStep()
    {
        if (played is null) return;
        var prey = (played as ChaseStart)?.Prey;
        var isBehind = prey is not null ? Vector3.Distance(prey.Position, seeker.Transform.Position) > Near : played is CollectObjectStart { IsActive: true } && hasWay && racer.Laps < 0.99f;
        (racer.Enabled, seeker.Enabled, seeker.GoesStraight) = (isBehind, !isBehind, !played.IsActive || prey is not null);
    }

    private IEnumerator Play()
    {
        yield return Wait.Until(static () => GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true });
        var car = MatchCarSpawner.Instance!.PlayerCarObj!;
        racer = car.Add<RouteDriver>(static driver => (driver.Enabled, driver.SideGrip) = (false, float.Parse(App.Options.GetValueOrDefault("grip", "8"), CultureInfo.InvariantCulture)));
        seeker = car.Add<PartyDriver>(driver => (driver.Enabled, driver.Errand) = (false, () => Goal));
        while (Scenes.All<Activity>().FirstOrDefault(activity => activity.Config.Name == task) is { } next)
        {
            yield return Wait.Seconds(3);
            var way = next is ChaseStart chase ? chase.Route : WayOf((CollectObjectStart)next);
            if (way is not null) racer.Follow(way);
            hasWay = way is not null;
            (played, from) = (next, car.Transform.Position);
            var hasBegun = false;
            for (var time = 0f; time < LongestTry && !(hasBegun && !next.IsActive); time += Clock.FrameTime)
            {
                hasBegun |= next.IsActive;
                yield return null;
            }
            Log.Info($"Played {task}: {(hasBegun ? Probes.Read("activity.result") : "nothing began")}");
            (played, racer.Enabled, seeker.Enabled) = (null, false, false);
            var controller = car.Get<Game.Car.Driving.Tarvo_CarControllerV3>()!;
            (controller.gasInput, controller.brakeInput, controller.steerInput) = (0, 0, 0);
            if (!App.Options.ContainsKey("all")) yield break;
            yield return Wait.Until(TaskManager.IsLocalPlayerFree);
            task = $"{task[..^2]}{int.Parse(task[^2..], CultureInfo.InvariantCulture) + 1:00}";
            if (MatchMap.Instance!.TaskStarts.TryGetValue(task, out var start)) controller.Respawn(new(start.Position, start.Rotation));
        }
        Log.Info("Played all");
    }

    /// <summary>Through all that there is to collect, in the order in which a designer has laid it out; none where no road leads by.</summary>
    private static PathConfig? WayOf(CollectObjectStart collecting)
    {
        try
        {
            return PathLayer.AlongRoads(new RoadNet(MapWorkshop.Design(Scenes.Active.Name).Roads), [.. collecting.Places.Select(static place => (Vector3)place.position)], isLooped: false).ToRoute();
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>Metres from the skittle to the nearest thing, from there to the next, and so on.</summary>
    private static int MetresOf(CollectObjectStart collecting)
    {
        var (at, metres, left) = (collecting.Transform.Position, 0f, collecting.Places.Select(static place => (Vector3)place.position).ToList());
        while (left.Count > 0)
        {
            var next = left.MinBy(place => Vector3.DistanceSquared(place, at));
            (metres, at) = (metres + Vector3.Distance(at, next), next);
            left.Remove(next);
        }
        return (int)metres;
    }

    private Vector3? Goal => played switch
    {
        CollectObjectStart { IsActive: true } collecting => collecting.Nearest,
        ChaseStart { IsActive: true } chase => chase.Prey?.Position,
        CollectObjectStart { Starter: var skittle } => Beyond(skittle),
        ChaseStart { Starter: var skittle } => Beyond(skittle),
        _ => null,
    };

    // Who aims at it slows down before it.
    private Vector3 Beyond(Skittle skittle)
    {
        const float RunOut = 14;
        var place = skittle.Transform.Position;
        return place + RunOut * Vector3.Normalize((place - from) with { Y = 0 });
    }
}
