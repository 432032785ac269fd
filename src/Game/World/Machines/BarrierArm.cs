namespace Orvo.Game.World.Machines;

/// <summary>A boom that swings up and down.</summary>
public sealed class BarrierArm : Component
{
    // Degrees now, at the start of the swing and at its end, and the share of it that is done.
    private float angle, from, _targetAngle, share = 1;

    /// <summary>Degrees.</summary>
    public float openAngle { get; set; } = 80;
    public float closeAngle { get; set; }

    /// <summary>Swings a second.</summary>
    public float speed { get; set; } = 2;

    /// <summary>Swings the boom up or down, from wherever it is.</summary>
    public void SetTargetAngle(bool isOpen) => (from, _targetAngle, share) = (angle, isOpen ? openAngle : closeAngle, 0);

    protected override void OnWake() => angle = closeAngle;

    protected override void OnPhysicsStep()
    {
        if (share >= 1) return;
        share = Math.Min(share + Clock.PhysicsStep * speed, 1);
        angle = Maths.Lerp(from, _targetAngle, Maths.Smooth(share));
        Transform.LocalRotation = Maths.FromAngles(angle, 0, 0);
    }
}
