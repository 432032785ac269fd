using Orvo.Engine.Physics;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>Keeps a sound on the point of a coast, a river or a crowd that is nearest to the player.</summary>
public class MoveToClosestPoint : Component
{
    private Transform? _target;
    private bool _inTrigger;

    /// <summary>What is moved, usually an emitter.</summary>
    public Transform? Moved { get; set; }
    public Collider[] Colliders { get; set; } = [];

    /// <summary>Whether being near is enough, without this object's own trigger.</summary>
    public bool UseBoundsTrigger { get; set; }

    /// <summary>Metres.</summary>
    public float BoundsThreshold { get; set; } = 50;

    protected override void OnFrame()
    {
        _target ??= Current<IMatch>.It?.Player;
        if (Moved is null || _target is null) return;
        var (nearest, distance) = (Vector3.Zero, float.MaxValue);
        foreach (var collider in Colliders)
        {
            var point = collider.ClosestPoint(_target.Position);
            var away = Vector3.Distance(point, _target.Position);
            if (away < distance) (nearest, distance) = (point, away);
        }
        var isNear = _inTrigger || (UseBoundsTrigger && distance < BoundsThreshold);
        Moved.Object.Active = isNear;
        Moved.Position = isNear ? nearest : Vector3.Zero;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Transform == _target) _inTrigger = true;
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (other.Transform == _target) _inTrigger = false;
    }
}
