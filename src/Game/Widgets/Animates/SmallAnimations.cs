using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A wave that grows and fades behind an icon.</summary>
public class SkillWaveAnimation : Component
{
    private Image _image = null!;
    private Routine? _currentAnimation;

    public Color Color { get; set; } = Theme.Accent;
    public float MaxScale { get; set; } = 1.5f;

    /// <summary>Seconds of a round, and of a wave that comes once.</summary>
    public float Time { get; set; } = 0.3f;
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

/// <summary>Changes size and colour along curves, once, whenever it is shown.</summary>
public class SimpleAnimation : Component
{
    private Vector3 startScale;
    private Color startColor;
    private Image? image;
    private Routine? routine;

    /// <summary>0 is the start, 1 the goal; more and less overshoot.</summary>
    public Curve? ScaleToCurve { get; set; }
    public Vector3 ScaleToVector { get; set; } = Vector3.One;
    public Curve? ColorToCurve { get; set; }
    public Color ColorTo { get; set; } = Color.White;

    public void Play()
    {
        routine?.Stop();
        Reset();
        routine = StartRoutine(Run());
    }

    /// <summary>Puts size and colour back.</summary>
    public void Reset()
    {
        Transform.LocalScale = startScale;
        if (image is not null) image.Color = startColor;
    }

    protected override void OnWake()
    {
        image = Object.Get<Image>();
        startScale = Transform.LocalScale;
        startColor = image?.Color ?? Color.White;
    }

    protected override void OnEnabled() => Play();

    private IEnumerator Run()
    {
        var length = MathF.Max(ScaleToCurve?.Length ?? 0, ColorToCurve?.Length ?? 0);
        for (var time = 0f; time <= length; time += Clock.FrameTime)
        {
            if (ScaleToCurve is not null) Transform.LocalScale = startScale + (ScaleToVector - startScale) * ScaleToCurve.Evaluate(time);
            if (ColorToCurve is not null && image is not null) image.Color = Blend(startColor, ColorTo, ColorToCurve.Evaluate(time));
            yield return null;
        }
    }

    private static Color Blend(Color from, Color to, float t) =>
        new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
}

/// <summary>A picture that moves: shows its sprites one after another.</summary>
public class SpriteAnim : Component
{
    /// <summary>Seconds a sprite.</summary>
    public float AnimationSpeed { get; set; } = 0.3f;
    public Sprite[] Image2d { get; set; } = [];
    public Image Picture { get; set; } = null!;

    protected override void OnEnabled() => StartRoutine(Loop());

    private IEnumerator Loop()
    {
        for (var i = 0; Image2d.Length > 0; i = (i + 1) % Image2d.Length)
        {
            Picture.Sprite = Image2d[i];
            yield return Wait.Seconds(AnimationSpeed);
        }
    }
}

/// <summary>Leaves fading copies of something behind.</summary>
public class EchoEffect : Component
{
    private const float FadeSeconds = 0.2f;

    /// <summary>Seconds between two copies.</summary>
    public float TimeBetweenSpawns { get; set; } = 0.05f;

    /// <summary>After the first one.</summary>
    public int NumberOfClones { get; set; } = 5;

    /// <summary>Makes a copy; it is put where the original stands.</summary>
    public Func<Component> Echo { get; set; } = null!;

    protected override void OnStart() => StartRoutine(Spawn());

    private IEnumerator Spawn()
    {
        for (var i = 0; i <= NumberOfClones; i++)
        {
            var copy = Echo();
            copy.Transform.SetParent(Transform.Parent, keepWorld: false);
            copy.Transform.Position = Transform.Position;
            copy.Transform.ToFirst();
            copy.Object.GetOrAdd<Group>().FadeTo(0, FadeSeconds).Then(copy.Object.Destroy);
            yield return Wait.Seconds(TimeBetweenSpawns);
        }
    }
}

/// <summary>Rolls a text that is too long for its place to its end, and starts again.</summary>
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

/// <summary>Slides something between two places.</summary>
public class LocalLerpPos(Transform target, Vector3 left, Vector3 right, Component coroutineStarter)
{
    private const float SpeedChangeLerp = 3;

    private float _nowLerp;
    private Routine? _movingToTarget;

    /// <summary>0 is the left place, 1 the right one.</summary>
    public void GoToLerp(float targetValue01)
    {
        _movingToTarget?.Stop();
        _movingToTarget = coroutineStarter.StartRoutine(Move(targetValue01));
    }

    private IEnumerator Move(float goal)
    {
        while (_nowLerp != goal)
        {
            _nowLerp = Maths.MoveTowards(_nowLerp, goal, Clock.FrameTime * SpeedChangeLerp);
            target.LocalPosition = Vector3.Lerp(left, right, Math.Clamp(_nowLerp, 0, 1));
            yield return null;
        }
    }
}
