using Orvo.Game.Match;

namespace Orvo.Game.World.Machines;

/// <summary>
/// Turns around an axis of the world, for all players alike, and eases back to its rest while it is off. While it turns, the direction in which the map
/// has set it up does not count. It follows the clock about a second late, so it suits slow machines only.
/// </summary>
public sealed class Rotator : ActivatableMovable
{
    private Quaternion initRotation;

    /// <summary>The axis around which it turns, by as many degrees a second as its speed says.</summary>
    public Vector3 rotationAxis { get; set; } = Vector3.UnitY;

    protected override void OnStart()
    {
        initRotation = Transform.Rotation;
        base.OnStart();
    }

    protected override void OnPhysicsStep()
    {
        var target = IsActive ? Maths.AxisAngle(rotationAxis, MapClock.Share(360 / Math.Abs(speed)) * 360 * MathF.Sign(speed)) : initRotation;
        if (!IsActive && Maths.Angle(Body.Rotation, target) < 0.01f) return;
        Body.MoveTo(Body.Position, Quaternion.Normalize(Quaternion.Lerp(Body.Rotation, target, Clock.PhysicsStep)));
    }
}
