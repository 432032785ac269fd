using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Props;

/// <summary>Only the player himself, or everybody.</summary>
public enum ScopeMode { Local, Global }

[Flags]
public enum InteractionTargets { None = 0, Character = 1, Vehicle = 2, Both = 3 }

/// <summary>
/// Tells when the first walker or car comes into a zone, when the last one has gone, and when somebody bumps into its thing. A zone that is switched off
/// forgets who is inside, and tells nobody.
/// </summary>
public sealed class CustomTriggerZone : Component
{
    private readonly List<Collider> visitors = [];
    private CollisionObject? bumped;

    public ScopeMode Scope { get; set; } = ScopeMode.Global;
    public InteractionTargets Targets { get; set; } = InteractionTargets.Both;

    /// <summary>A solid thing that may stand apart from the zone; none for a zone that is only walked and driven into.</summary>
    public CollisionObject? CollisionObject
    {
        get => bumped;
        set
        {
            bumped?.OnCollision -= Bump;
            bumped = value;
            bumped?.OnCollision += Bump;
        }
    }

    public event Action? OnTriggerEnterEvent, OnTriggerExitEvent, OnCollidedEvent;

    protected override void OnTriggerEnter(Collider other)
    {
        if (!IsValid(other)) return;
        visitors.Add(other);
        if (visitors.Count == 1) OnTriggerEnterEvent?.Invoke();
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (visitors.Remove(other) && visitors.Count == 0) OnTriggerExitEvent?.Invoke();
    }

    protected override void OnDisabled() => visitors.Clear();

    protected override void OnDestroyed() => CollisionObject = null;

    private void Bump(Contact contact)
    {
        if (IsValid(contact.Other)) OnCollidedEvent?.Invoke();
    }

    private bool IsValid(Collider other)
    {
        if (Targets.HasFlag(InteractionTargets.Character) && other.Object.Get<IMatchAvatar>() is { IsWalking: true } avatar)
            return Scope == ScopeMode.Global || avatar.IsLocal;
        return Targets.HasFlag(InteractionTargets.Vehicle) && CarTag.GetCarTagFromCollider(other) is { } car && (Scope == ScopeMode.Global || car.LerpCar.IsMine);
    }
}

/// <summary>Tells of everything that touches it.</summary>
public sealed class CollisionObject : Component
{
    public event Action<Contact>? OnCollision;

    protected override void OnContact(in Contact contact) => OnCollision?.Invoke(contact);
}
