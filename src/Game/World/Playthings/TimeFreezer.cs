using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.World.Playthings;

/// <summary>A ball of thick air, in which everything moves slowly.</summary>
[OnMaps("slow motion")]
public sealed class TimeFreezerDesign : MapThing
{
    public float Radius = 12;
    public float TimeFactor = 0.5f;

    protected override void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(zone => (zone.Radius, zone.IsTrigger) = (Radius, true));
        thing.Add<TimeFreezer>().TimeFactor = TimeFactor;
        var border = new SceneObject("Border", thing);
        border.Transform.LocalScale = new Vector3(Radius, 1, Radius);
        border.Add<RayVFX>().SetSettings(Theme.Premium, RayVFX.Zone);
    }
}

/// <summary>
/// Lets every body inside move at a fraction of its speed. Pushes count in full meanwhile, and a body that leaves gets nearly all of its speed back. Other
/// players' cars are slowed down in their own games.
/// </summary>
public sealed class TimeFreezer : Component
{
    /// <summary>The share of its speed that a body keeps when it leaves.</summary>
    private const float EXIT_DUMB = 0.98f;

    private readonly Dictionary<Body, BodyInfo> bodyInfos = [];
    private readonly List<Body> gone = [];

    /// <summary>The fraction of its speed at which a body moves.</summary>
    public float TimeFactor { get; set; } = 0.5f;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Body is not { Kinematic: false } body || body.Object.Get<LerpCar>() is { IsMine: false, Bot: null }) return;
        var info = new BodyInfo { UnscaledVelocity = body.Velocity, UnscaledAngularVelocity = body.AngularVelocity };
        if (bodyInfos.TryAdd(body, info) && CarOf(body) is { } car) car.LocalCarRespawned += info.Rest;
    }

    // A car has several colliders, and counts as outside as soon as the first of them has left.
    protected override void OnTriggerExit(Collider other)
    {
        if (other.Body is { } body && bodyInfos.Remove(body, out var info)) Release(body, info);
    }

    protected override void OnPhysicsStep()
    {
        foreach (var (body, info) in bodyInfos)
        {
            if (body.IsDestroyed)
            {
                gone.Add(body);
                continue;
            }
            // Whatever has changed the body's speed since the last step, such as a push, counts in full.
            if (info.Previous is { } set)
            {
                info.UnscaledVelocity += body.Velocity - set.Velocity;
                info.UnscaledAngularVelocity += body.AngularVelocity - set.AngularVelocity;
            }
            (body.Velocity, body.AngularVelocity) = (info.UnscaledVelocity * TimeFactor, info.UnscaledAngularVelocity * TimeFactor);
            info.Previous = (body.Velocity, body.AngularVelocity);
        }
        foreach (var body in gone) bodyInfos.Remove(body);
        gone.Clear();
    }

    protected override void OnDisabled()
    {
        foreach (var (body, info) in bodyInfos)
            if (!body.IsDestroyed) Release(body, info);
        bodyInfos.Clear();
    }

    private static void Release(Body body, BodyInfo info)
    {
        if (CarOf(body) is { } car) car.LocalCarRespawned -= info.Rest;
        (body.Velocity, body.AngularVelocity) = (info.UnscaledVelocity * EXIT_DUMB, info.UnscaledAngularVelocity * EXIT_DUMB);
    }

    private static Tarvo_CarControllerV3? CarOf(Body body) => body.Object.Get<Tarvo_CarControllerV3>();

    /// <summary>The speeds that a body would have outside, and those that it was given in the last step.</summary>
    private sealed class BodyInfo
    {
        public Vector3 UnscaledVelocity, UnscaledAngularVelocity;
        public (Vector3 Velocity, Vector3 AngularVelocity)? Previous;

        /// <summary>Forgets all speed, for a car that was put back on the road.</summary>
        public void Rest() => (UnscaledVelocity, UnscaledAngularVelocity, Previous) = (Vector3.Zero, Vector3.Zero, null);
    }
}
