using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Games.Balls;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Games.Ghosts;

/// <summary>Something that a ghost does at a place. Only ghosts see it.</summary>
public abstract class BaseGhostTask : Component
{
    protected static readonly Color Glow = Color.Hex("#B58CFF");

    /// <summary>Sent when the player has done the task.</summary>
    public Signal TaskCompleted { get; } = new();

    protected void CompleteTask() => TaskCompleted.Raise();

    /// <summary>A circle of light that tells when the player drives into it.</summary>
    protected static CarEnterListener Circle(SceneObject place, float radius)
    {
        place.Add<RayVFX>().SetSettings(Glow, RayVFX.Beacon);
        place.Add<SphereCollider>(near => (near.Radius, near.IsTrigger) = (radius, true));
        place.Add<PointArea>(static area => (area.Icon, area.Range, area.Height) = (Assets.Load<Sprite>("Markers/Ghost"), 18, 3));
        return place.Add<CarEnterListener>();
    }
}

/// <summary>Drive past a speed camera fast enough.</summary>
public sealed class SpeedCameraGhostTask : BaseGhostTask
{
    /// <summary>Kilometres an hour.</summary>
    public float TargetSpeed { get; set; }

    protected override void OnWake()
    {
        PartyLooks.Put(new SceneObject("Camera", Object), "SpeedCamera").Transform.LocalPosition = new Vector3(6.5f, 0, 0);
        Circle(Object, 6).OnCarEnter.Add(this, car =>
        {
            if (car.IsMine && car.Controller.Speed >= TargetSpeed) CompleteTask();
        });
    }
}

/// <summary>Stand in a circle for a while.</summary>
public sealed class StayInZoneGhostTask : BaseGhostTask
{
    private float stayed;

    /// <summary>Seconds without a break.</summary>
    public float TargetTime { get; set; }

    protected override void OnWake()
    {
        Circle(Object, 5);
        Object.Add<EnterCarZone>(static zone => zone.Size = new Vector3(9, 4, 9)).ShowBy(Object.Get<RayVFX>()!, RayVFX.Beacon, Glow);
    }

    protected override void OnPhysicsStep()
    {
        stayed = Object.Get<EnterCarZone>()!.State == ZoneState.FullyInZone ? stayed + Clock.PhysicsStep : 0;
        if (stayed < TargetTime) return;
        stayed = float.NegativeInfinity;
        CompleteTask();
    }
}

/// <summary>Drive from one place to another.</summary>
public sealed class DeliveryGhostTask : BaseGhostTask
{
    /// <summary>The place at which it ends.</summary>
    public Vector3 Second { get; set; }

    protected override void OnWake()
    {
        var (first, second) = (new SceneObject("From", Object), new SceneObject("To", Object) { Active = false });
        second.Transform.Position = Second;
        Circle(first, 5).OnCarEnter.Add(this, car =>
        {
            if (car.IsMine) (first.Active, second.Active) = (false, true);
        });
        Circle(second, 5).OnCarEnter.Add(this, car =>
        {
            if (car.IsMine) CompleteTask();
        });
    }
}

/// <summary>Run down what stands around.</summary>
public sealed class DestroyDestructiblesGhostTask : BaseGhostTask
{
    private const int Things = 5;
    private const float RingRadius = 4;

    protected override void OnStart()
    {
        var left = Things;
        Object.Add<PointArea>(static area => (area.Icon, area.Range, area.Height) = (Assets.Load<Sprite>("Markers/Ghost"), 18, 3));
        for (var i = 0; i < Things; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Things);
            Ball? thing = null;
            thing = Ball.Make(Object, Transform.Position + RingRadius * new Vector3(sin, 0, cos), Data.Booster.BoosterType.None, () =>
            {
                if (thing.Alive() is null) return;
                thing!.Object.Destroy();
                if (--left == 0) CompleteTask();
            });
        }
    }
}
