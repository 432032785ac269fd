using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Tasks.Points;

/// <summary>Tells when the player drives through the end of a task.</summary>
public class FinishTrigger : Component
{
    public event Action? Finished;

    protected override void OnTriggerEnter(Collider other)
    {
        if (IsTriggered(other)) Finished?.Invoke();
    }

    protected virtual bool IsTriggered(Collider other) => !other.IsTrigger && CarTag.IsLocalPlayerCar(other);
}
