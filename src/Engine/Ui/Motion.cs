using Orvo.Engine.Animation;

namespace Orvo.Engine.Ui;

/// <summary>Movements that every screen uses: <c>panel.FadeIn().Then(name.StartTyping);</c></summary>
public static class Motion
{
    /// <summary>Shows the object and lets it appear.</summary>
    public static Tween FadeIn(this Component thing, float seconds = Theme.Calm)
    {
        thing.Object.Active = true;
        var group = thing.Object.GetOrAdd<Group>();
        group.Alpha = 0;
        return group.FadeTo(1, seconds);
    }

    /// <summary>Fades the object out, then hides it. Touches pass through it from the start.</summary>
    public static Tween FadeOut(this Component thing, float seconds = Theme.Calm)
    {
        var group = thing.Object.GetOrAdd<Group>();
        var fading = group.FadeTo(0, seconds);
        group.CatchesTouches = false;
        return fading.Then(() => thing.Object.Active = false).Finally(() => group.CatchesTouches = true);
    }

    /// <summary>Fades from the present opacity and ends any earlier fade, so that an object shown again while it disappears stays.</summary>
    public static Tween FadeTo(this Group group, float alpha, float seconds = Theme.Calm)
    {
        Tween.StopAll(group);
        return Tween.To(() => group.Alpha, value => group.Alpha = value, alpha, seconds, group).With(Ease.OutCubic).InRealTime();
    }

    /// <summary>Moves the object from this distance to its own place.</summary>
    public static Tween SlideIn(this Component thing, float x, float y, float seconds = Theme.Calm)
    {
        var rect = thing.RectOf();
        var home = rect.Position;
        rect.Position = home + new Vector2(x, y);
        return Tween.To(() => rect.Position, value => rect.Position = value, home, seconds, rect).With(Ease.OutCubic).InRealTime();
    }

    /// <summary>Lets the object fade and grow in each time it is shown.</summary>
    public static T Appears<T>(this T thing) where T : Component => thing.And<T, Appearing>();

    /// <summary>Grows for a moment, to draw the eye.</summary>
    public static Tween Pulse(this Component thing, float scale = 1.12f) =>
        Tween.Run(Theme.Calm, t => thing.Transform.LocalScale = new Vector3(new Vector2(1 + (scale - 1) * MathF.Sin(t * MathF.PI)), 1), thing).InRealTime();
}

/// <summary>Lets its object fade and grow in whenever it is shown.</summary>
public sealed class Appearing : Component
{
    private const float Smallest = 0.96f;

    protected override void OnEnabled()
    {
        var group = Object.GetOrAdd<Group>();
        Step(0);
        Tween.Run(Theme.Calm, Step, this).With(Ease.OutCubic).InRealTime();

        void Step(float t)
        {
            group.Alpha = t;
            Transform.LocalScale = new Vector3(new Vector2(Smallest + (1 - Smallest) * t), 1);
        }
    }
}
