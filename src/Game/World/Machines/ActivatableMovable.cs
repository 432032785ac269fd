using Orvo.Engine.Physics;

namespace Orvo.Game.World.Machines;

/// <summary>A moving piece of a machine. Nothing stops it, and it carries what stands on it.</summary>
public abstract class ActivatableMovable : Activatable
{
    /// <summary>For a piece that slides, the share of its way that it does in a second; for a piece that turns, degrees a second.</summary>
    public float speed { get; set; } = 1;

    protected Body Body { get; private set; } = null!;

    protected override void OnWake()
    {
        Body = Object.Get<Body>() ?? Object.Add<Body>();
        Body.Kinematic = true;
    }
}
