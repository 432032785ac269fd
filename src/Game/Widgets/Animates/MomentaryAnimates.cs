using Orvo.Engine.Audio;
using R3;

namespace Orvo.Game.Widgets.Animates;

/// <summary>Calls something when it is asked for its stream. Nothing in the game uses it.</summary>
public class MakeActionAnimate(Action action) : IAnimate
{
    public Observable<Unit> Animate()
    {
        action();
        return Observable.Return(Unit.Default);
    }
}

/// <summary>Shows pictures one after another.</summary>
public class FramesAnimate : IAnimate
{
    private readonly Sprite[] _frames;
    private readonly Action<Sprite> _updateFrameView;
    private readonly float _delay;
    private readonly bool _loop;

    public FramesAnimate(IEnumerable<Sprite> frames, Action<Sprite> updateFrameView, float delay, bool loop)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(delay);
        ArgumentNullException.ThrowIfNull(frames);
        ArgumentNullException.ThrowIfNull(updateFrameView);
        (_frames, _updateFrameView, _delay, _loop) = ([.. frames], updateFrameView, delay, loop);
    }

    public Observable<Unit> Animate() => Observable.Defer(() =>
    {
        var index = 0;
        var shown = Observable.Interval(TimeSpan.FromSeconds(_delay), Engine.Streams.GameTime).Do(_ =>
        {
            _updateFrameView(_frames[index]);
            index = (index + 1) % _frames.Length;
        });
        return _loop ? shown.IgnoreElements() : shown.Take(_frames.Length).TakeLast(1);
    });
}
