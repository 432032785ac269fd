using Orvo.Engine.Physics;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Props;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Balls;

/// <summary>A ball that belongs to whoever drives into it fast enough. Some bring a pickup, which hangs over them.</summary>
public sealed class Ball : Component
{
    public const float Radius = 0.95f;

    private const int Kinds = 3;
    private const float Weight = 9, HardHit = 4, Over = 1.9f;
    private static readonly Surface Rubber = Surface.Named("Ball");

    private Transform? marker;

    static Ball() => Rubber.Bounce = 0.6f;

    public BoosterType Booster { get; private set; }

    /// <param name="taken">The player has it.</param>
    public static Ball Make(SceneObject parent, Vector3 ground, BoosterType booster, Action taken)
    {
        var thing = new SceneObject("Ball", parent);
        thing.Transform.SetPose(ground + Radius * Vector3.UnitY, Maths.FromAngles(Draw.Float(0, 360), Draw.Float(0, 360), 0));
        PartyLooks.Put(thing, $"PlayBall{Draw.Int(0, Kinds)}").Levels = [new DetailLevel(35, Assets.Load<Mesh>("Party/PlayBallFar")), new DetailLevel(260, null)];
        thing.Add<SphereCollider>(static round => (round.Radius, round.Surface) = (Radius, Rubber));
        thing.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping, body.MaxAngularSpeed) = (Weight, 0.15f, 0.3f, 60));
        thing.Add<CollisionHandler>(static hit => (hit.ResetTime, hit.VelocityThreshold, hit.CrashSound, hit.CountsAsDestruction) = (0, HardHit, false, false))
            .OnCarHighVelocity += car =>
            {
                if (car.LerpCar.IsMine) taken();
            };
        return thing.Add<Ball>(ball => ball.Booster = booster);
    }

    // It does not turn with the ball.
    protected override void OnWake()
    {
        if (Booster == BoosterType.None) return;
        marker = new SceneObject("Marker", Transform.Parent!.Object).Transform;
        marker.Object.Add<SpriteRenderer>(badge =>
            (badge.Sprite, badge.FacesCamera, badge.PixelsPerMetre, badge.SortOffset) = (PickupLooks.GetBoosterIcon(Booster), true, 110, 1));
    }

    protected override void OnLateFrame()
    {
        if (marker is not null) marker.Position = Transform.Position + Over * Vector3.UnitY;
    }

    protected override void OnDestroyed() => marker?.Object.Destroy();
}
