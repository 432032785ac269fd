namespace Orvo.Game.Match.Props;

/// <summary>Whirls up what lies around a thing, leaves or snow, when the thing is hit.</summary>
public sealed class ParticleVelocityModifier : Component
{
    public Particles ParticleSystem { get; set; } = null!;

    /// <summary>The part of the blow that a particle takes along, by its distance in metres.</summary>
    public Curve EffectStrength { get; set; } = new(new CurveKey(0, 1), new CurveKey(5, 0));

    /// <summary>How much of a blow along the ground goes upwards.</summary>
    public float Lift { get; set; }

    public void ModifyParticlesVelocity(Vector3 collisionPoint, Vector3 collisionVelocity)
    {
        collisionVelocity.Y += Lift * collisionVelocity.Length();
        if (!ParticleSystem.InWorld)
        {
            var emitter = ParticleSystem.Transform;
            (collisionPoint, collisionVelocity) = (emitter.PointToLocal(collisionPoint), emitter.DirectionToLocal(collisionVelocity));
        }
        foreach (ref var particle in ParticleSystem.Live)
            particle.Velocity += collisionVelocity * EffectStrength.Evaluate(Vector3.Distance(particle.Position, collisionPoint));
    }
}
