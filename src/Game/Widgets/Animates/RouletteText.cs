using System.Globalization;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Animates;

/// <summary>An amount that runs to its new value, in another colour on its way.</summary>
public class RouletteText : Component
{
    private Label targetText = null!;
    private string value = "";
    private Routine? currAnimation;

    /// <summary>Seconds of a run.</summary>
    public float Time { get; set; } = 0.9f;
    public Color RollingColor { get; set; } = Theme.Accent;

    public bool IsPlaying => currAnimation is { IsDone: false };
    public string Value => value;

    /// <summary>Runs to a new amount. The task ends with the run, even if that is cut short.</summary>
    public Task SetValue(string value)
    {
        currAnimation?.Stop();
        if (!Running || Read(this.value) is not { } from || Read(value) is not { } to)
        {
            SetValueForced(value);
            return Task.CompletedTask;
        }
        this.value = value;
        var ended = new TaskCompletionSource();
        currAnimation = StartRoutine(Run(from, to, ended));
        return ended.Task;
    }

    /// <summary>Shows a text at once.</summary>
    public void SetValueForced(string value)
    {
        currAnimation?.Stop();
        targetText.Text = this.value = value;
    }

    protected override void OnWake() => targetText = Object.GetOrAdd<Label>();

    protected override void OnDisabled() => targetText.Text = value;

    private static long? Read(string text) =>
        long.TryParse(text.Replace(" ", ""), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : null;

    private IEnumerator Run(long from, long to, TaskCompletionSource ended)
    {
        try
        {
            for (var passed = 0f; passed < Time; passed += Clock.FrameTime)
            {
                var now = from + (long)((to - from) * (double)Ease.OutCubic(passed / Time));
                targetText.Text = $"<#{RollingColor.ToHex()}>{NumberFormatter.NiceNumber(now)}</color>";
                yield return null;
            }
            targetText.Text = value;
        }
        finally
        {
            ended.TrySetResult();
        }
    }
}
