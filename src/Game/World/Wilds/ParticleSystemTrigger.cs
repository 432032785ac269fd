using Orvo.Engine.Audio;
using Orvo.Engine.Physics;

namespace Orvo.Game.World.Wilds;

/// <summary>Throws something into the air, with a sound, when something drives into it.</summary>
public sealed class ParticleSystemTrigger : Component
{
    private double readyAt;

    /// <summary>The layers of what sets it off.</summary>
    public int CollisionLayerMask { get; set; }

    public Particles ParticleSystemToActivate { get; set; } = null!;

    /// <summary>Particles that fly up at once; fewer at a low quality.</summary>
    public int Count { get; set; } = 60;
    public string Audio { get; set; } = "";

    /// <summary>Seconds until it can go off again.</summary>
    public float ReanableDelay { get; set; }

    /// <summary>Sent each time that it goes off.</summary>
    public event Action? Fired;

    protected override void OnTriggerEnter(Collider other)
    {
        if (Clock.Time < readyAt || (CollisionLayerMask & 1 << other.Object.Layer) == 0) return;
        readyAt = Clock.Time + ReanableDelay;
        Sound.Play(Audio, Transform.Position);
        ParticleSystemToActivate.Emit((int)(Count * Math.Clamp(Quality.Particles, 0.4f, 1)));
        Fired?.Invoke();
    }
}
