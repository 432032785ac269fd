using Orvo.Engine.Physics;

namespace Orvo.Game.Match.Props;

/// <summary>Makes a cone or another loose thing that is hit hard fly ahead and turn over. Without this the bumper would push it along like a broom.</summary>
public sealed class Tumbler : Component
{
    /// <summary>Metres per second from which it leaves the ground.</summary>
    private const float Hard = 10;

    /// <summary>How much faster than the car it flies, away from the side that hit it.</summary>
    private const float Ahead = 0.25f;
    /// <summary>How much of its speed goes up.</summary>
    private const float Lift = 0.25f;

    /// <summary>Radians that it turns on each metre.</summary>
    private const float Turn = 0.6f;
    /// <summary>Radians that it turns in a second at most.</summary>
    private const float Fastest = 14;

    /// <summary>Kilograms; heavier things stay lower.</summary>
    private const float Light = 8;

    private Body body = null!;

    protected override void OnWake()
    {
        body = Object.Get<Body>()!;
        body.MaxAngularSpeed = Fastest;
    }

    protected override void OnContact(in Contact contact)
    {
        var blow = contact.RelativeSpeed with { Y = 0 };
        var speed = blow.Length();
        if (speed < Hard || contact.Other.Body is not { } other || other.Mass < body.Mass) return;
        var ease = Math.Min(1, Light / body.Mass);
        // When the side that was hit looks straight up, the blow alone gives the direction.
        var off = Vector3.Normalize(contact.Normal with { Y = 0 } + blow * 0.01f);
        body.Velocity += blow + (off * Ahead + Vector3.UnitY * Lift) * (speed * ease);
        body.AngularVelocity = Vector3.Cross(Vector3.UnitY, blow + off * (speed * Ahead)) * (Turn * ease);
    }
}
