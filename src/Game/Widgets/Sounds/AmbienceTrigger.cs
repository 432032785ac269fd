using Orvo.Engine.Physics;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>A zone that knows whether one object is inside, by itself or as a body of several shells.</summary>
public class AmbienceTrigger : Component
{
    private readonly List<Collider> visitors = [];

    public Transform? Target { get; set; }
    public bool IsStayOnTrigger
    {
        get
        {
            foreach (var visitor in visitors)
                if (visitor.Transform == Target || visitor.Body?.Transform == Target) return true;
            return false;
        }
    }

    protected override void OnTriggerEnter(Collider other) => visitors.Add(other);

    protected override void OnTriggerExit(Collider other) => visitors.Remove(other);

    protected override void OnDisabled() => visitors.Clear();
}
