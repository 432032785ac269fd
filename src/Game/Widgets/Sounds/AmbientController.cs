using Orvo.Engine.Audio;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>
/// Gives zones of a map their own sound: an ambience, an echo, and less of everything around them. The maps use only the echo: nothing in the game sets
/// UseAmbience or UseMute.
/// </summary>
public class AmbientController : Component
{
    /// <summary>How loud the surroundings are, for all events that follow it.</summary>
    public static readonly SoundParameter AmbienceLoudness = SoundParameter.Named("AmbienceLoudness");

    private const float Inaudible = 0.01f;

    /// <summary>Whether this controller sets the shared level itself.</summary>
    private bool _manualMuteUpdate = true;

    public AmbienceTrigger[] Triggers { get; set; } = [];
    public bool UseAmbience { get; set; }
    public bool UseReverb { get; set; }

    /// <summary>Whether the surroundings are lowered inside the zones, to <see cref="Loudness"/>.</summary>
    public bool UseMute { get; set; }
    public float Loudness { get; set; } = 1;

    /// <summary>How much the loudness of the surroundings changes in a second.</summary>
    public float Delta { get; set; } = 1;
    public SoundEmitter? AmbientEmitter { get; set; }
    public SoundEmitter? ReverbEmitter { get; set; }

    public float CurrentLoudness { get; private set; } = 1;

    /// <summary>Leaves the shared level to somebody else, who reads <see cref="CurrentLoudness"/>. Nothing in the game does so.</summary>
    public void DisableManualUpdateMute() => _manualMuteUpdate = false;

    protected override void OnWake()
    {
        if (AmbientEmitter is not null) AudioManager.Instance?.InitializeEventEmitter(AmbientEmitter);
        if (ReverbEmitter is not null) AudioManager.Instance?.InitializeEventEmitter(ReverbEmitter);
    }

    protected override void OnFrame()
    {
        if (Current<IMatch>.It?.Player is not { } player) return;
        // The player may be on foot, or in another car than before.
        foreach (var trigger in Triggers) trigger.Target = player;
        var inZone = Array.Exists(Triggers, static trigger => trigger.IsStayOnTrigger);
        if (UseReverb) Play(ReverbEmitter, inZone);
        if (UseAmbience) Play(AmbientEmitter, inZone);
        if (UseMute) Mute(inZone ? Loudness : 1);
    }

    private static void Play(SoundEmitter? emitter, bool on)
    {
        if (emitter is null || emitter.IsPlaying == on) return;
        if (on) emitter.Play();
        else emitter.Stop();
    }

    // All controllers share this level, so each goes on from where it is now.
    private void Mute(float target)
    {
        var level = _manualMuteUpdate ? Sound.Get(AmbienceLoudness) : CurrentLoudness;
        if (MathF.Abs(level - target) <= Inaudible) return;
        CurrentLoudness = Math.Clamp(Maths.MoveTowards(level, target, Delta * Clock.FrameTime), Loudness, 1);
        if (_manualMuteUpdate) Sound.Set(AmbienceLoudness, CurrentLoudness);
    }
}
