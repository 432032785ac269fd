using System.Globalization;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Tasks;
using Orvo.Game.World.Activities;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

/// <summary>
/// A driver who plays the activity that he was sent to. With --all he goes on through all that follow by name. His results tell what a car can reach there,
/// which the medals are based on.
/// </summary>
internal sealed class ActivityDriver : Component
{
    /// <summary>Seconds after which he gives up an activity that takes only a moment.</summary>
    private const float ShortTry = 60;
    /// <summary>Seconds after which he gives up any other one.</summary>
    private const float LongestTry = 300;
    /// <summary>Metres from which he makes straight for his goal.</summary>
    private const float Near = 28;

    /// <summary>Metres that he drives on past a camera.</summary>
    private const float RunOut = 16;

    /// <summary>Metres to each side of his way, which is so narrow that he passes close to all that stands on it.</summary>
    private const float Narrow = 5;

    /// <summary>Metres to the first activity's start beyond which he is put there instead of driving. To all later ones he is always put.</summary>
    private const float Far = 60;

    /// <summary>Kilometres an hour below which he is stuck on his way, and the seconds for which he waits before he frees himself.</summary>
    private const float Standing = 4, Patience = 1;
    /// <summary>Seconds for which he looks for a way round what he has hit.</summary>
    private const float SecondsToFree = 4;

    private readonly List<string> results = [];
    /// <summary>Makes for <see cref="Goal"/> when that is near, or no way leads there.</summary>
    private PartyDriver seeker = null!;
    /// <summary>Drives along the way that was laid out for an activity.</summary>
    private RouteDriver racer = null!;
    /// <summary>Drives instead of those two where an activity takes a skill of its own.</summary>
    private Component? hands;
    /// <summary>The activity for which <see cref="racer"/> and <see cref="seeker"/> drive, if any. Null also while <see cref="hands"/> drives.</summary>
    private Activity? played;
    private bool hasWay;
    /// <summary>Seconds for which he has been stuck on his way, and for which he still frees himself.</summary>
    private float stuckFor, freesFor;
    /// <summary>How many activities he has yet to finish.</summary>
    private int left = 1;

    /// <summary>What he plays first.</summary>
    public string First { get; set; } = "";

    protected override void OnStart()
    {
        Probes.Add("collect.metres", static () => string.Join(", ", Scenes.All<CollectObjectStart>().Select(static one => $"{one.Config.Name} {MetresOf(one)}")));
        Probes.Add("activity.left", () => left);
        Probes.Add("activity.played", () => string.Join('\n', results));
        StartRoutine(Play());
    }

    // Another driver may take this car over.
    protected override void OnDestroyed()
    {
        foreach (var part in new Component?[] { racer, seeker, hands }) part.Alive()?.Destroy();
    }

    protected override void OnPhysicsStep()
    {
        if (played is null) return;
        var prey = (played as ChaseStart)?.Prey;
        // To the start of an activity, and to a goal nearby, he finds by himself.
        var isOnWay = played switch
        {
            ChaseStart when prey is not null => Vector3.Distance(prey.Position, seeker.Transform.Position) > Near,
            CollectObjectStart { IsActive: true } => hasWay && racer.Laps < 0.99f && !IsAhead,
            SpeedCamera => hasWay,
            _ => false,
        };
        // Whoever follows a way never drives backwards, so the other driver takes over where that is needed.
        stuckFor = isOnWay && racer.Object.Get<Tarvo_CarControllerV3>()!.Speed < Standing ? stuckFor + Clock.PhysicsStep : 0;
        freesFor = stuckFor > Patience ? SecondsToFree : freesFor - Clock.PhysicsStep;
        var isFreeing = freesFor > 0;
        isOnWay &= !isFreeing;
        if (isOnWay && !racer.Enabled && prey is not null) racer.Join();
        (racer.Enabled, seeker.Enabled, seeker.GoesStraight) = (isOnWay, !isOnWay, !isFreeing && (!played.IsActive || prey is not null || IsAhead));
    }

    /// <summary>Whether his goal is right before him.</summary>
    private bool IsAhead => Goal is { } goal && seeker.Transform.PointToLocal(goal) is var offset
        && offset.Length() < Near && MathF.Abs(offset.Y) < 2 && offset.Z > MathF.Abs(offset.X) * 1.5f;

    private IEnumerator Play()
    {
        yield return Wait.Until(static () => GameManager.Instance?.currentGameMode.localPlayerCar.Alive() is { IsInitialized: true });
        var car = MatchCarSpawner.Instance!.PlayerCarObj!;
        var controller = car.Get<Tarvo_CarControllerV3>()!;
        racer = car.Add<RouteDriver>(static driver => (driver.Enabled, driver.SideGrip) = (false, DriveOptions.Grip));
        seeker = car.Add<PartyDriver>(driver => (driver.Enabled, driver.Errand) = (false, () => Goal));
        var offered = Scenes.All<Activity>().OrderBy(static activity => activity.Config.Name).SkipWhile(activity => activity.Config.Name != First).ToList();
        left = DriveOptions.All ? offered.Count : 1;
        foreach (var next in offered.Take(left))
        {
            var start = MatchMap.Instance!.TaskStarts[next.Config.Name];
            if (next != offered[0] || Vector3.Distance(start.Position, car.Transform.Position) > Far)
            {
                yield return Wait.Until(TaskManager.IsLocalPlayerFree);
                controller.Respawn(new(start.Position, start.Rotation));
            }
            yield return Wait.Seconds(3);
            yield return Play(next, car);
            (controller.gasInput, controller.brakeInput, controller.steerInput, controller.handbrakeInput) = (0, 0, 0, 0);
            left--;
        }
    }

    private IEnumerator Play(Activity next, SceneObject car)
    {
        var controller = car.Get<Tarvo_CarControllerV3>()!;
        var name = next.Config.Name;
        hands = next switch
        {
            DistanceJump => car.Add<JumpDriver>(),
            DriftDonut => car.Add<DonutDriver>(),
            _ => null,
        };
        if (hands is null)
        {
            var way = next is ChaseStart chase ? chase.Route : WayOf(next);
            if (way is not null) racer.Follow(way);
            hasWay = way is not null;
            played = next;
        }
        var takesLong = next is ChaseStart or CollectObjectStart;
        var longest = takesLong ? LongestTry : ShortTry;
        var hasBegun = false;
        for (var time = 0f; time < longest && !IsOver(); time += Clock.FrameTime)
        {
            hasBegun |= next.IsActive;
            yield return null;
        }
        if (next is DriftDonut { IsActive: true })
        {
            // His circles count once he stops.
            hands!.Destroy();
            (controller.gasInput, controller.brakeInput, controller.handbrakeInput) = (0, 1, 0);
            yield return Wait.Until(() => !next.IsActive);
        }
        results.Add(HasResult() ? Probes.Read("activity.result")! : $"{name}: {(hasBegun ? "nothing came of it" : "nothing began")} at {car.Transform.Position:0}");
        (played, racer.Enabled, seeker.Enabled) = (null, false, false);
        hands.Alive()?.Destroy();
        if (!next.IsActive || !takesLong) yield break;
        // The button that ends the task appears once he stands still.
        (controller.gasInput, controller.brakeInput) = (0, 1);
        Button? wayOut = null;
        yield return Wait.Until(() => (wayOut = Scenes.All<Button>().FirstOrDefault(static button => button.Object.Name == "Cancel the task")) is not null);
        wayOut!.Click();

        bool IsOver() => HasResult() || (takesLong && hasBegun && !next.IsActive);

        bool HasResult() => Probes.Read("activity.result")?.StartsWith(name + ":", StringComparison.Ordinal) == true;
    }

    /// <summary>
    /// The way past a speed camera, or through all that there is to collect, in the order in which a designer has laid it out; none where no road leads
    /// by.
    /// </summary>
    private PathConfig? WayOf(Activity activity)
    {
        var roads = new RoadNet(MapWorkshop.Design(Scenes.Active.Name).Roads);
        List<Vector3> places = activity is CollectObjectStart collecting ? [activity.Transform.Position, .. collecting.Places.Select(static place => (Vector3)place.position)]
            : [racer.Transform.Position, activity.Transform.Position, activity.Transform.Position + RunOut * activity.Transform.Forward];
        try
        {
            var way = PathLayer.AlongRoads(roads, places, isLooped: false);
            // A driver who cuts corners misses what stands in the middle.
            way.pathWidth = Math.Min(way.pathWidth, Narrow);
            return way.ToRoute();
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>Metres from the start to the nearest thing to collect, from there to the next, and so on.</summary>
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
        SpeedCamera camera => camera.Transform.Position + RunOut * camera.Transform.Forward,
        _ => null,
    };

    // The activity begins when he knocks over its skittle. He aims at a place beyond it, because he slows down before his goal.
    private Vector3 Beyond(Skittle skittle)
    {
        const float Past = 14;
        var place = skittle.Transform.Position;
        return place + Past * Vector3.Normalize((place - seeker.Transform.Position) with { Y = 0 });
    }
}
