using Orvo.Engine.Physics;

namespace Orvo.Game.World.Wilds;

/// <summary>Shows a mine's crater as soon as the first of the clods that it threw up comes down on something.</summary>
public sealed class MineDamage : Component
{
    /// <summary>The crater, hidden until then.</summary>
    public SceneObject Damage { get; set; } = null!;

    protected override void OnWake() => Object.Get<Particles>()!.Landed += Reveal;

    private void Reveal(Hit hit) => Damage.Active = true;
}
