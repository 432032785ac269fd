using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Routes;

/// <summary>When a car needs help in one kind of match, and where it goes on.</summary>
public abstract class RespawnLogic(Tarvo_CarControllerV3 car)
{
    protected Tarvo_CarControllerV3 Car { get; } = car;

    /// <summary>Kilometres an hour at which the car no longer drives but was thrown.</summary>
    public float UpperSpeedThreshold { get; set; }

    /// <summary>Seconds for which the car has been stuck.</summary>
    protected float RespawnTimer { get; set; }

    public abstract void Update(float deltaTime);
    public abstract bool NeedToRespawn(float patience);

    /// <summary>Remembers this place alone: the car is never brought back to one from before.</summary>
    public abstract void SetRespawnTransformationForced(Transformation transformation);
    public abstract Transformation GetRespawnTransformation();
    public abstract void OnRespawn();
}

/// <summary>The car goes back to where it last stood on its wheels, if possible on a road. Asked again soon, it goes farther back.</summary>
public class FreeRoamRespawn : RespawnLogic
{
    private const int MostPlaces = 10;
    // The fewest metres between two places that are remembered.
    private const float Apart = 10;
    /// <summary>The most degrees by which a car may lean to count as standing safely.</summary>
    private const float AngularDeviationThreshold = 10;
    // Kilometres an hour.
    private const float LowerSpeedThreshold = 1;
    /// <summary>An engine that turns faster is given gas.</summary>
    private const float IdleRevolutions = 2000;

    private static readonly List<Collider> Found = [];

    /// <summary>The newest first.</summary>
    private readonly List<Stand> _transformations = [];

    public FreeRoamRespawn(Tarvo_CarControllerV3 car) : base(car) => _transformations.Add(new Stand(new Transformation(car.Transform), IsRoad: true));

    public override void Update(float deltaTime)
    {
        var isStanding = IsStanding && !IsLost;
        if (isStanding) Save(new Transformation(Car.Transform), Array.TrueForAll(Car.wheelColliders, static wheel => wheel.currGroundMat.IsPaved));
        // Stuck is a car that lies or hangs somewhere and does not move: with its wheels in the air, or although it is given gas.
        if (isStanding || Car.Speed > LowerSpeedThreshold || Car.IsAnyWheelGrounded && Car.FakeRPM <= IdleRevolutions) RespawnTimer = 0;
        else RespawnTimer += deltaTime;
    }

    public override bool NeedToRespawn(float patience) => RespawnTimer > patience || Car.Speed > UpperSpeedThreshold || IsLost;

    public override void SetRespawnTransformationForced(Transformation transformation)
    {
        RespawnTimer = 0;
        _transformations.Clear();
        _transformations.Add(new Stand(transformation, IsRoad: true));
    }

    public override Transformation GetRespawnTransformation()
    {
        // A driver who asks for help while he stands at the newest place can't get away from there, so an older one is taken.
        if (IsStanding && _transformations.Count > 1 && IsNear(Car.Transform.Position)) _transformations.RemoveAt(0);
        var found = _transformations.FindIndex(stand => stand.IsRoad && !IsTaken(stand.Place));
        if (found < 0) found = _transformations.FindIndex(stand => !IsTaken(stand.Place));
        if (found < 0) found = _transformations.Count - 1;
        var place = _transformations[found].Place;
        // The oldest place stays, so that there always is one.
        _transformations.RemoveRange(0, Math.Min(found + 1, _transformations.Count - 1));
        return place;
    }

    public override void OnRespawn() => RespawnTimer = 0;

    private bool IsStanding =>
        MathF.Acos(Math.Clamp(Car.Transform.Up.Y, -1, 1)) * Maths.ToDegrees < AngularDeviationThreshold && Car.IsAllWheelsGrounded;

    /// <summary>In the water, or off the map.</summary>
    private bool IsLost => MatchMap.Instance?.IsLost?.Invoke(Car.Transform.Position) == true;

    /// <summary>Another car has stopped there, or a thing that was driven over stands there again or soon will.</summary>
    private bool IsTaken(Transformation place)
    {
        const int Others = 1 << GameLayers.CarOtherCollider | 1 << GameLayers.OpenToCars;
        // Whatever is lower than this, in metres, counts as the road.
        const float Clear = 0.5f;
        if (MatchMap.Instance?.IsTaken?.Invoke(place) == true) return true;
        var (height, size) = (Car.Outline.Max.Y, Car.Outline.Size);
        var middle = place.Position + Vector3.Transform(Vector3.UnitY, place.Rotation) * (Clear + height) / 2;
        PhysicsWorld.InBox(middle, size with { Y = height - Clear }, place.Rotation, Found, GameLayers.HidesCars | Others);
        return Found.Count > 0;
    }

    /// <summary>Remembers a place where the car stands safely.</summary>
    protected virtual void Save(Transformation place, bool isRoad)
    {
        if (IsNear(place.Position)) return;
        _transformations.Insert(0, new Stand(place, isRoad));
        if (_transformations.Count > MostPlaces) _transformations.RemoveAt(MostPlaces);
    }

    private bool IsNear(Vector3 place) => Vector3.DistanceSquared(place, _transformations[0].Place.Position) <= Apart * Apart;

    private readonly record struct Stand(Transformation Place, bool IsRoad);
}

/// <summary>Along a route the car goes on in the middle of the road, where it came farthest; before it has set off, in its own place on the grid.</summary>
public sealed class RaceRespawn(Tarvo_CarControllerV3 car) : FreeRoamRespawn(car)
{
    public override bool NeedToRespawn(float patience) => base.NeedToRespawn(patience) || PathManager.instance is { NeedToRespawn: true };

    public override Transformation GetRespawnTransformation() => PathManager.instance?.GetRespawnPosition() ?? base.GetRespawnTransformation();

    // The time for which the car is stuck ends by itself, at the next look that finds it on its wheels.
    public override void OnRespawn() { }

    // The route tells where to go on. Until the car has crossed the start, its place on the grid is the only one.
    protected override void Save(Transformation place, bool isRoad) { }
}

/// <summary>
/// The wearer of the crown gets no help when he is stuck: others have to be able to reach him. From the water, or from off the map, he is brought back
/// as all others are.
/// </summary>
public sealed class CrownRespawn(Tarvo_CarControllerV3 car) : FreeRoamRespawn(car)
{
    public override void Update(float deltaTime)
    {
        if (GameManager.Instance?.currentGameMode.Holder?.Controller == Car) RespawnTimer = 0;
        else base.Update(deltaTime);
    }
}
