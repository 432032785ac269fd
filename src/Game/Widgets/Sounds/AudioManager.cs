using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>
/// The volume of everything, which the <see cref="VoiceManager"/> lowers while players talk, and the sounds that objects of the scene make. The
/// volumes in the settings are others.
/// </summary>
public class AudioManager : Component
{
    /// <summary>All sound events flow through this bus.</summary>
    public const string MasterBus = "bus:/";
    /// <summary>Plain clips do not: those of effects and interface follow this parameter.</summary>
    public const string MasterParameter = "masterVol";

    // Differences that nobody hears.
    private const float Inaudible = 0.01f;

    private readonly List<SoundEmitter> _eventEmitters = [];
    private float _currentVolume;

    public static AudioManager? Instance => Current<AudioManager>.It;

    /// <summary>Notes a sound of the scene, which stops when the scene ends.</summary>
    public void InitializeEventEmitter(SoundEmitter eventEmitter)
    {
        _eventEmitters.RemoveAll(static emitter => emitter.IsDestroyed);
        _eventEmitters.Add(eventEmitter);
    }

    public void SetMasterVolume(float value)
    {
        if (MathF.Abs(_currentVolume - value) < Inaudible) return;
        Set(value);
    }

    protected override void OnWake()
    {
        Current<AudioManager>.It = this;
        // The manager of the scene before may still be there, and have lowered the volume.
        _currentVolume = Sound.Bus(MasterBus)?.Volume ?? 1;
    }

    // Nothing of the scene is heard in the next one, and nothing stays lowered.
    protected override void OnDestroyed()
    {
        foreach (var emitter in _eventEmitters)
        {
            emitter.FadesOut = false;
            emitter.Stop();
        }
        if (Instance is null) Set(1);
    }

    private void Set(float value)
    {
        _currentVolume = value;
        if (Sound.Bus(MasterBus) is { } bus) bus.Volume = value;
        Sound.Mixer.Set(MasterParameter, ToDecibels(value));
    }

    public static float ToDecibels(float volume) => volume < Inaudible ? Loudness.Silence : Loudness.ToDecibels(volume);
}
