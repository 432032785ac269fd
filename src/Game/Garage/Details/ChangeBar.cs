using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Details;

/// <summary>A bar that shows beside its value what is gained or lost.</summary>
public sealed class ChangeBar : Component
{
    private Progress value = null!;
    private Image change = null!;
    private Tween? tween;
    private float current;

    public static ChangeBar Make(Color color, float height)
    {
        var track = Progress(0, color, height).AtLeast(100);
        var made = track.Object.Add<ChangeBar>();
        made.value = track;
        made.change = Shape(Theme.Good, height / 4, "Change").Fill().With(static strip => (strip.Way, strip.Lean) = (FillWay.Right, Theme.Lean));
        made.Holds(made.change);
        // The value lies over the change.
        made.change.Transform.SiblingIndex = 0;
        return made;
    }

    /// <summary>Shows a value at once, with no change beside it.</summary>
    public void Jump(float goal)
    {
        tween?.Stop();
        current = value.Value = goal;
        change.Amount = 0;
    }

    /// <summary>Shows beside the present value what it would become.</summary>
    public void Promise(float goal)
    {
        tween?.Stop();
        value.Value = Math.Min(current, goal);
        change.Amount = goal == current ? 0 : Math.Max(current, goal);
        change.Color = goal > current ? Theme.Good : Theme.Bad;
    }

    /// <summary>Moves to the new value: what is gained fills up, what is lost drains away.</summary>
    public void Settle(float goal, float seconds)
    {
        Promise(goal);
        var (from, isGain) = (current, goal > current);
        current = goal;
        if (from == goal) return;
        tween = Tween.Run(seconds, t =>
        {
            if (isGain) value.Value = from + (goal - from) * t;
            else change.Amount = from + (goal - from) * t;
        }, this).With(Ease.OutCubic).InRealTime();
    }
}
