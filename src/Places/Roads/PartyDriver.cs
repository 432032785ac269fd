using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Games;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Places.Roads;

/// <summary>
/// Sits in the player's own car when the game drives by itself (--watch), and plays a party mode like an eager player: he chases what he wants, flees from
/// whom he fears, and backs out of corners where he is stuck. With an <see cref="Errand"/> he drives wherever that sends him.
/// </summary>
public sealed class PartyDriver : Component
{
    /// <summary>The share of the lock for a radian.</summary>
    private const float SteerGain = 1.6f;
    /// <summary>Seconds that he is stuck before he backs off.</summary>
    private const float Patience = 1.4f;
    /// <summary>Seconds of backing.</summary>
    private const float SecondsBack = 1.3f;
    /// <summary>Kilometres an hour below which he counts as stuck.</summary>
    private const float Standing = 4;

    /// <summary>Kilometres an hour in a bend of one radian.</summary>
    private const float PaceOfBends = 42;
    /// <summary>His lowest speed, in kilometres an hour.</summary>
    private const float Slowest = 26;
    /// <summary>Metres a second squared that he brakes with.</summary>
    private const float Braking = 6;

    /// <summary>The radius of his narrowest circle, in metres. He would drive for ever round a goal inside it.</summary>
    private const float NarrowestCircle = 8;

    /// <summary>Metres within which he flees from whoever has the bomb; from further away he looks for something useful.</summary>
    private const float Near = 60;

    private Tarvo_CarControllerV3 car = null!;
    private NavAgent navigator = null!;
    private float stuckFor, backFor;

    /// <summary>Where he is sent, whatever the goal of the mode is.</summary>
    public Func<Vector3?>? Errand { get; set; }

    /// <summary>Whether he drives straight to his goal, and not round anything.</summary>
    public bool GoesStraight { get; set; }

    private static GameMode Mode => GameManager.Instance!.currentGameMode;

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
        navigator = new SceneObject("Navigator", Object).Add<NavAgent>(static agent =>
            (agent.Radius, agent.Speed, agent.TurnRate, agent.Acceleration) = (2, 1.1f, 180, 100));
        navigator.Surface = MatchMap.Instance!.Surface;
    }

    protected override void OnFrame() => navigator.Transform.Position = Transform.Position + 1.5f * Transform.Forward;

    protected override void OnPhysicsStep()
    {
        if (!car.canControl || Goal is not { } goal)
        {
            (car.gasInput, car.brakeInput) = (0, 1);
            return;
        }
        navigator.Destination = goal;
        var isLed = navigator.HasPath && !GoesStraight;
        var direction = Transform.DirectionToLocal(isLed ? navigator.DesiredVelocity : goal - Transform.Position);
        var bend = MathF.Atan2(direction.X, direction.Z);
        var next = Transform.DirectionToLocal((isLed ? navigator.Ahead[0] : goal) - Transform.Position);
        stuckFor = car.Speed < Standing ? stuckFor + Clock.PhysicsStep : 0;
        if (stuckFor > Patience) (stuckFor, backFor, car.gearDirection) = (0, SecondsBack, -1);
        var isBack = backFor > 0;
        // If the goal lies inside his narrowest circle he goes straight on, but not backwards, or he would drive into the same wall again.
        if (!isBack && Vector2.Distance(new(MathF.Abs(next.X), next.Z), new(NarrowestCircle, 0)) < NarrowestCircle - 1) bend = 0;
        if (isBack && (backFor -= Clock.PhysicsStep) <= 0) car.gearDirection = 1;
        car.steerInput = Math.Clamp(bend * SteerGain, -1, 1) * (isBack ? -1 : 1);
        // The brake is what drives backwards.
        (car.gasInput, car.brakeInput) = isBack ? (0, 1) : car.Speed > (GoesStraight ? Through(bend) : Pace(bend)) ? (0, 0.6f) : (1, 0);
    }

    /// <summary>How fast he may be now to get round the bend he is in, and round those ahead.</summary>
    private float Pace(float bend)
    {
        var (pace, from, left, heading) = (Through(bend), navigator.Transform.Position, 0f, float.NaN);
        foreach (var corner in navigator.Ahead)
        {
            var leg = corner - from;
            var next = MathF.Atan2(leg.X, leg.Z) * Maths.ToDegrees;
            // All corners are measured from the first heading, because many small ones are a bend, too.
            if (float.IsNaN(heading)) heading = next;
            pace = Math.Min(pace, MathF.Sqrt(MathF.Pow(Through(Maths.DeltaAngle(heading, next) / Maths.ToDegrees) / 3.6f, 2) + 2 * Braking * left) * 3.6f);
            (left, from) = (left + leg.Length(), corner);
        }
        return pace;
    }

    private static float Through(float bend) => Math.Max(PaceOfBends / MathF.Abs(bend), Slowest);

    private Vector3? Goal
    {
        get
        {
            if (Errand is not null) return Errand();
            var own = Mode.localPlayerCar!;
            LerpCar[] others = [.. Mode.listOfCars.Where(other => !other.IsDestroyed && other != own)
                .OrderBy(other => Vector3.DistanceSquared(other.Position, own.Position))];
            // Whoever holds the bomb, or hunts, chases the others. Whoever holds the crown flees from them.
            return Mode switch
            {
                EventMode played => played.Game.Goal,
                Crown crown when crown.Holder != own => crown.MarkedPlace,
                Bomb when Mode.Holder is { } carrier && carrier != own && Vector3.Distance(carrier.Position, own.Position) < Near => AwayFrom(carrier),
                Bomb when Mode.Holder != own => Nearest<Pickup>() ?? AwayFrom(Mode.Holder),
                Hunt when Mode.Holder != own => Nearest<BoosterGear>() ?? AwayFrom(Mode.Holder),
                Bomb or Hunt when Array.Find(others, static other => other.UntouchableTime <= 0) is { } prey => prey.Position,
                _ => AwayFrom(others.FirstOrDefault()) ?? Nearest<Pickup>(),
            };
        }
    }

    private Vector3? Nearest<T>() where T : Component =>
        Scenes.All<T>().MinBy(thing => Vector3.DistanceSquared(thing.Transform.Position, Transform.Position))?.Transform.Position;

    private static Vector3? AwayFrom(LerpCar? other) => other is null
        ? null
        : MatchMap.Instance!.RespawnPositionArena.MaxBy(place => Vector3.DistanceSquared(place.Transform.Position, other.Position))!.Transform.Position;
}
