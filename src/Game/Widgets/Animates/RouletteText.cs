using System.Text;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A text whose digits spin like those of a slot machine until they stop at the new value, from left to right.</summary>
public class RouletteText : Component
{
    // A 1 is too narrow to spin well.
    private const string numbers = "023456789";

    private readonly StringBuilder written = new();
    private Label targetText = null!;
    private string value = "";
    private Routine? currAnimation;

    /// <summary>Half the seconds of a step.</summary>
    public float Speed { get; set; } = 0.1f;
    public Color RollingColor { get; set; } = Theme.Accent;

    public bool IsPlaying => currAnimation is { IsDone: false };
    public string Value => value;

    /// <summary>Rolls to a new text. The task ends with the roll, also when that is cut short.</summary>
    public Task SetValue(string value)
    {
        currAnimation?.Stop();
        if (!Running)
        {
            SetValueForced(value);
            return Task.CompletedTask;
        }
        var ended = new TaskCompletionSource();
        currAnimation = StartRoutine(Roll(value, ended));
        return ended.Task;
    }

    /// <summary>Shows a text at once.</summary>
    public void SetValueForced(string value)
    {
        this.value = value;
        Show(value, value.Length);
    }

    protected override void OnWake() => targetText = Object.GetOrAdd<Label>();

    protected override void OnDisabled() => Show(value, value.Length);

    /// <summary>The first place at which two texts differ; all of it when they differ in length, and when they are the same.</summary>
    internal static int FirstDifference(string old, string next)
    {
        if (old.Length != next.Length) return 0;
        for (var i = 0; i < old.Length; i++)
            if (old[i] != next[i]) return i;
        return 0;
    }

    private IEnumerator Roll(string next, TaskCompletionSource ended)
    {
        try
        {
            var first = FirstDifference(value, next);
            yield return Wait.Seconds(2 * Speed);
            for (var settled = value.Length - 1; settled >= first; settled--)
            {
                Show(value, settled);
                yield return Wait.Seconds(2 * Speed);
            }
            value = next;
            for (var settled = first; settled <= next.Length; settled++)
            {
                Show(value, settled);
                yield return Wait.Seconds(2 * Speed);
            }
        }
        finally
        {
            ended.TrySetResult();
        }
    }

    // What stands behind the settled part spins: another digit at every step.
    private void Show(string text, int settled)
    {
        written.Clear().Append(text, 0, Math.Min(settled, text.Length));
        if (settled < text.Length)
        {
            written.Append("<#").Append(RollingColor.ToHex()).Append('>');
            for (var i = settled; i < text.Length; i++) written.Append(text[i] == ' ' ? ' ' : numbers[Draw.Int(0, numbers.Length)]);
            written.Append("</color>");
        }
        targetText.Text = written.ToString();
    }
}
