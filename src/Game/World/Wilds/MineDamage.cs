using Orvo.Engine.Physics;

namespace Orvo.Game.World.Wilds;

/// <summary>Shows the damage as soon as the first particle of its own system comes down on something.</summary>
public sealed class MineDamage : Component
{
    public SceneObject Damage { get; set; } = null!;

    protected override void OnWake() => Object.Get<Particles>()!.Landed += Reveal;

    private void Reveal(Hit hit) => Damage.Active = true;
}
