using Orvo.Engine.Physics;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>A zone that knows whether one object is inside.</summary>
public class AmbienceTrigger : Component
{
    public Transform? Target { get; set; }
    public bool IsStayOnTrigger { get; private set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Transform == Target) IsStayOnTrigger = true;
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other.Transform == Target) IsStayOnTrigger = false;
    }
}
