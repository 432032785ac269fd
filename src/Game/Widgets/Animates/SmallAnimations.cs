using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A wave that grows and fades behind an icon. Nothing in the game uses it.</summary>
public class SkillWaveAnimation : Component
{
    private Image _image = null!;
    private Routine? _currentAnimation;

    public Color Color { get; set; } = Theme.Accent;
    public float MaxScale { get; set; } = 1.5f;

    /// <summary>Seconds of a round.</summary>
    public float Time { get; set; } = 0.3f;
    /// <summary>Seconds of a wave that comes once.</summary>
    public float OneTime { get; set; } = 0.7f;

    public bool IsPlaying => _currentAnimation is { IsDone: false };

    public void Play(bool isOneTime, Action? callback = null)
    {
        Stop();
        _currentAnimation = StartRoutine(Wave(isOneTime, callback));
    }

    public void Stop()
    {
        _currentAnimation?.Stop();
        _currentAnimation = null;
        Transform.LocalScale = Vector3.One;
        _image.Color = Color.Black.WithAlpha(0);
    }

    protected override void OnWake()
    {
        _image = Object.GetOrAdd<Image>();
        _image.Color = Color.Black.WithAlpha(0);
    }

    protected override void OnDisabled() => Stop();

    private IEnumerator Wave(bool isOneTime, Action? callback)
    {
        var length = isOneTime ? OneTime : Time;
        do
        {
            for (var passed = 0f; passed < length; passed += Clock.FrameTime)
            {
                var part = Math.Clamp(passed / length, 0, 1);
                Transform.LocalScale = Vector3.One * (1 + part * (MaxScale - 1));
                _image.Color = Color.WithAlpha(1 - part);
                yield return null;
            }
        }
        while (!isOneTime && length > 0);
        callback?.Invoke();
        Stop();
    }
}

/// <summary>Rolls a text that is too long for its place to its end, and starts again. Nothing in the game uses it.</summary>
public class TextMover : Component
{
    /// <summary>Units a second.</summary>
    public float Speed { get; set; } = 40;

    /// <summary>Seconds to read the beginning and the end.</summary>
    public float Delay { get; set; } = 4;

    /// <summary>The place for the text; it hangs at its left side and is masked.</summary>
    public float Window { get; set; } = 330;

    protected override void OnEnabled() => StartRoutine(Move());

    private IEnumerator Move()
    {
        var rect = Object.GetOrAdd<Rect>();
        while (true)
        {
            rect.Position = rect.Position with { X = 0 };
            yield return Wait.Seconds(Delay);
            if (rect.Width <= Window + 1) continue;
            while (rect.Position.X > Window - rect.Width)
            {
                rect.Position = rect.Position with { X = MathF.Max(Window - rect.Width, rect.Position.X - Speed * Clock.FrameTime) };
                yield return null;
            }
            yield return Wait.Seconds(Delay);
        }
    }
}
