using Orvo.Engine.Physics;

namespace Orvo.Game.World.Machines;

/// <summary>A moving piece of a machine. Nothing stops it, and it carries what stands on it.</summary>
public abstract class ActivatableMovable : Activatable
{
    /// <summary>Ways a second for what slides, degrees a second for what turns.</summary>
    public float speed { get; set; } = 1;

    protected Body Body { get; private set; } = null!;

    protected override void OnWake()
    {
        Body = Object.Get<Body>() ?? Object.Add<Body>();
        Body.Kinematic = true;
    }
}
