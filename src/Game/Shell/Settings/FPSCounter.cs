using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Shell.Settings;

/// <summary>Shows how many pictures a second there are, for players who want to know.</summary>
public sealed class FPSCounter : Component
{
    private const int OverScreens = 95;
    private static FPSCounter? known;

    // The texts up to 60 are made beforehand.
    private readonly CacheIntString cachedFPS = new(static number => number, static number => $"FPS: {number}", 0, 60, 1);
    private Label fpsText = null!;
    private Group canvasGroup = null!;
    private Routine? counting;

    public static FPSCounter? Instance => known.Alive();

    /// <summary>Seconds of game time between two measurements.</summary>
    public float updateInterval { get; set; } = 0.5f;

    /// <summary>
    /// If this is on show when the counter appears, the counter makes room for it. Nothing in the game sets it, so the counter stays in its corner.
    /// </summary>
    public SceneObject? _blockedObject { get; set; }

    /// <summary>Where the counter stands from the left, beside <see cref="_blockedObject"/> and without it.</summary>
    public Switcher<int> _positions { get; set; }

    public static FPSCounter Create()
    {
        var label = Kit.Text(size: Theme.Small, color: Theme.Text, name: "FPS").Shadowed().Pin(Place.TopLeft, 40, -6);
        label.FixedDigits = true;
        var counter = Kit.Area(name: "Frame counter").Fill().Holds(label).Object.Add<FPSCounter>();
        var canvas = Canvas.Create("Frame counter", OverScreens);
        canvas.TakesFocus = false;
        canvas.Holds(counter);
        return counter;
    }

    public void SetVisibility(bool state)
    {
        canvasGroup.Alpha = state ? 1 : 0;
        // The counter only counts while it is shown.
        Object.Active = state;
    }

    protected override void OnWake()
    {
        known = this;
        fpsText = Object.GetInChildren<Label>(hidden: true)[0];
        canvasGroup = Object.GetOrAdd<Group>();
        SetVisibility(Store.Main.GetInt(SettingKeys.FrameCounter) != 0);
    }

    protected override void OnEnabled()
    {
        counting = StartRoutine(CountFPS());
        if (_blockedObject is not { } blocked) return;
        fpsText.Rect.Position = fpsText.Rect.Position with { X = _positions.Get(blocked.ActiveInTree) };
    }

    protected override void OnDisabled() => counting?.Stop();

    protected override void OnDestroyed()
    {
        if (known == this) known = null;
    }

    private IEnumerator CountFPS()
    {
        while (true)
        {
            var (frames, time) = (Clock.Frame, Clock.RealTime);
            yield return Wait.Seconds(updateInterval);
            fpsText.Text = cachedFPS[(int)((Clock.Frame - frames) / Math.Max(Clock.RealTime - time, 1e-3))];
        }
    }
}
