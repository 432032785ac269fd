using Orvo.Engine.Audio;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>The soft sounds of buttons, toggles, tabs and sliders. Where the screen has just made a sound of its own, they keep quiet.</summary>
public static class ControlSounds
{
    /// <summary>Seconds between two sounds: a slider that is drawn along its stops ticks, and does not buzz.</summary>
    private const double ShortestPause = 0.05;

    private static double next;

    static ControlSounds() => Loop.Restarted += static () => next = 0;

    public static void Play(Feel feel)
    {
        if (Clock.RealTime < next || SoundManager.instance is { HasJustPlayed: true }) return;
        next = Clock.RealTime + ShortestPause;
        Sound.Play($"event:/Interface/{feel}");
    }
}
