using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Car.Performance;

internal static class CarColliders
{
    /// <summary>The car that it belongs to.</summary>
    public static Tarvo_CarControllerV3? Car(this Collider collider) => collider.Body?.Object.Get<Tarvo_CarControllerV3>();
}

/// <summary>Plays an event when a car drives in, and then rests for a while.</summary>
public class OneShotTrigger : Component
{
    private float _timer;

    public string EventReference { get; set; } = "";

    /// <summary>Seconds.</summary>
    public float TimeOut { get; set; } = 5;

    protected override void OnFrame()
    {
        if (_timer > 0) _timer -= Clock.FrameTime;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_timer > 0 || other.Car() is null) return;
        Sound.Play(EventReference, Transform.Position);
        _timer = TimeOut;
    }
}

/// <summary>Plays an event whenever a car touches the object, however gently.</summary>
public class CollisionSounds : Component
{
    public string EventReference { get; set; } = "";

    protected override void OnContact(in Contact contact)
    {
        if (contact.Other.Car() is not null) Sound.Play(EventReference, Transform.Position);
    }
}

/// <summary>The sound of something that breaks. Pieces that break at once are heard as one.</summary>
public class DestructionSound : Component
{
    private SoundInstance? _eventInstance;
    private double readyAt;

    public string EventReference { get; set; } = "";

    /// <summary>Seconds.</summary>
    public float CoolDown { get; set; }

    public void Play()
    {
        if (Clock.Time < readyAt) return;
        readyAt = Clock.Time + CoolDown;
        _eventInstance = Sound.Play(EventReference, Object);
    }

    protected override void OnDestroyed() => _eventInstance?.Stop(fade: false);
}
