using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A light that grows and fades. Nothing in the game uses it, nor the two animations below.</summary>
public class LightAnimation : IAnimation
{
    private Tween? _tween;

    public Graphic Light { get; set; } = null!;

    /// <summary>The light's opacity at first and at last.</summary>
    public Vector2 AlphaRange { get; set; } = new(0, 1);

    /// <summary>Seconds from the first opacity to the last.</summary>
    public float Duration { get; set; } = 2;
    public bool Loop { get; set; } = true;
    public Func<float, float> Ease { get; set; } = Engine.Animation.Ease.InOutSine;

    public Tween Play()
    {
        Kill();
        Light.SetAlpha(AlphaRange.X);
        _tween = Tween.Run(Duration, t => Light.SetAlpha(Maths.LerpFree(AlphaRange.X, AlphaRange.Y, t)), Light).With(Ease);
        return Loop ? _tween.Repeat(back: true) : _tween;
    }

    public void Kill() => _tween?.Stop();
}

/// <summary>A streak of light that runs across a panel now and then. The panel masks it.</summary>
public class RunningLightAnimation : IAnimation
{
    private Tween? _sequence;

    /// <summary>Hangs at the left side of the panel.</summary>
    public Image Light { get; set; } = null!;
    public Rect Panel { get; set; } = null!;
    public float Duration { get; set; } = 1;
    public Func<float, float> EaseMove { get; set; } = Ease.Linear;
    public bool Loop { get; set; } = true;

    /// <summary>Seconds between two crossings.</summary>
    public float Interval { get; set; } = 2;

    /// <summary>The streak's strength along the way, 0 to 1.</summary>
    public Curve? FlashCurve { get; set; }

    public Tween Play()
    {
        Kill();
        var crossing = Tween.Run(Duration, t =>
        {
            Place(Maths.LerpFree(-Light.Rect.Width, Panel.Width, EaseMove(t)));
            if (FlashCurve is not null) Light.SetAlpha(FlashCurve.Evaluate(t));
        }).Then(Reset);
        var sequence = new Sequence(Light).Append(crossing);
        return _sequence = Loop ? sequence.Pause(Interval).Repeat() : sequence;
    }

    public void Kill()
    {
        _sequence?.Stop();
        Reset();
    }

    private void Reset() => Place(-Light.Rect.Width);
    private void Place(float x) => Light.Rect.Position = new Vector2(x, 0);
}

/// <summary>Shakes something to draw the eye: out, to and fro, and back.</summary>
public class ShakeAnimation : IAnimation
{
    private Tween? _sequence;

    public Rect Graphics { get; set; } = null!;

    /// <summary>Seconds in all.</summary>
    public float Duration { get; set; } = 2;
    public float Angle { get; set; } = 10;
    public int ShakeCount { get; set; } = 1;
    public Func<float, float> EasePreset { get; set; } = Ease.Linear;

    /// <summary>The strength of each swing, by its number from 0.</summary>
    public Curve AngleCurve { get; set; } = Curve.Constant(1);

    public Tween Play()
    {
        Kill();
        var step = Duration / (ShakeCount + 1);
        var shake = new Sequence(Graphics);
        var from = 0f;
        Swing(Angle, step / 2);
        for (var i = 0; i < ShakeCount; i++) Swing((i % 2 == 0 ? -Angle : Angle) * AngleCurve.Evaluate(i), step);
        Swing(0, step / 2);
        return _sequence = shake;

        void Swing(float to, float seconds)
        {
            var start = from;
            shake.Append(Tween.Run(seconds, t => Turn(Maths.LerpFree(start, to, t))).With(EasePreset));
            from = to;
        }
    }

    public void Kill()
    {
        _sequence?.Stop();
        Turn(0);
    }

    private void Turn(float angle) => Graphics.Transform.LocalRotation = Maths.FromAngles(0, 0, angle);
}
