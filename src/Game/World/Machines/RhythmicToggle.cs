using Orvo.Game.Match;

namespace Orvo.Game.World.Machines;

/// <summary>Shows and hides things in a rhythm, for all players alike: one light that blinks, two that take turns, or a light that runs along a row.</summary>
public sealed class RhythmicToggle : Component
{
    private int shownStep = -1;

    public IReadOnlyList<MeshRenderer> targets { get; set; } = [];

    /// <summary>For each step whether the things are shown; then it begins again.</summary>
    public IReadOnlyList<bool> pattern { get; set; } = [];

    /// <summary>Seconds.</summary>
    public float stepDuration { get; set; } = 0.5f;

    /// <summary>Steps by which each thing is behind the one before it.</summary>
    public int Lag { get; set; }

    protected override void OnFrame()
    {
        var step = (int)(MapClock.Share(pattern.Count * stepDuration) * pattern.Count);
        if (step == shownStep) return;
        shownStep = step;
        for (var i = 0; i < targets.Count; i++) targets[i].Enabled = IsShown(pattern, step, i * Lag);
    }

    protected override void OnDisabled()
    {
        shownStep = -1;
        foreach (var target in targets) target.Enabled = false;
    }

    public static bool IsShown(IReadOnlyList<bool> pattern, int step, int behind) => pattern[((step - behind) % pattern.Count + pattern.Count) % pattern.Count];
}
