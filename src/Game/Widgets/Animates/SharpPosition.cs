using R3;

namespace Orvo.Game.Widgets.Animates;

/// <summary>Jumps about within a border, a number of times a second, for ever.</summary>
public class SharpPositionAnimate : IAnimate
{
    private readonly Transform _target;
    private readonly Vector2 _borders;
    private readonly float _frequency;
    private readonly Vector2 _startPosition;

    public SharpPositionAnimate(Transform target, Vector2 borders, float frequency)
    {
        ArgumentNullException.ThrowIfNull(target);
        ArgumentOutOfRangeException.ThrowIfNegative(frequency);
        (_target, _borders, _frequency) = (target, borders, frequency);
        _startPosition = new Vector2(target.Position.X, target.Position.Y);
    }

    public Observable<Unit> Animate() => _frequency == 0
        ? Observable.Never<Unit>()
        : Observable.Interval(TimeSpan.FromSeconds(1 / _frequency), Engine.Streams.GameTime).Do(_ => _target.Position = new Vector3(
            _startPosition.X + Draw.Float(-_borders.X, _borders.X),
            _startPosition.Y + Draw.Float(-_borders.Y, _borders.Y), 0));
}

/// <summary>Makes its object jitter while it is shown. Nothing in the game uses it.</summary>
public class SharpPosition : Component
{
    private Vector2 _startPos;
    private IDisposable? _playing;

    public Vector2 Borders { get; set; } = new(15, 15);

    /// <summary>Jumps a second.</summary>
    public float Frequency { get; set; } = 15;

    protected override void OnEnabled() => StartRoutine(Play());

    protected override void OnDisabled()
    {
        if (_playing is null) return;
        _playing.Dispose();
        _playing = null;
        Transform.Position = new Vector3(_startPos, 0);
    }

    private IEnumerator Play()
    {
        // Widgets get their places in the first frame.
        yield return null;
        _startPos = new Vector2(Transform.Position.X, Transform.Position.Y);
        _playing = new LoopedAnimateDecorator(new SharpPositionAnimate(Transform, Borders, Frequency)).Animate().Subscribe();
    }
}
