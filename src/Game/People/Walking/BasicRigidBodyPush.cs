using Orvo.Engine.Physics;

namespace Orvo.Game.People.Walking;

/// <summary>A walking avatar shoves cones, boxes and balls out of his way.</summary>
public sealed class BasicRigidBodyPush : Component
{
    /// <summary>If the avatar moves down onto a thing more steeply than this, he stands on it and does not push it.</summary>
    private const float Steepest = -0.3f;

    public float strength = 1.1f;

    protected override void OnWake() => Object.Get<Walker>()!.RanInto += Push;

    private void Push(Hit hit, Vector3 way)
    {
        if (!Enabled || hit.Collider.Body is not { Kinematic: false } loose || way.LengthSquared() < 1e-8f) return;
        way = Vector3.Normalize(way);
        if (way.Y >= Steepest) loose.PushAt(way with { Y = 0 } * strength, hit.Point, PushMode.Impulse);
    }
}
