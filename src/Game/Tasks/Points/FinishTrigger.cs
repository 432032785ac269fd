using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Tasks.Points;

/// <summary>Tells when the player drives through the end of a task.</summary>
public sealed class FinishTrigger : Component
{
    public event Action? Finished;

    protected override void OnTriggerEnter(Collider other)
    {
        if (!other.IsTrigger && CarTag.IsLocalPlayerCar(other)) Finished?.Invoke();
    }
}
