using R3;

namespace Orvo.Game.Widgets.Animates;

/// <summary>
/// Steps one after another. All are asked for their streams at the start, so a step that acts at once does so then; put such steps first, or
/// into a group. Nothing in the game uses it.
/// </summary>
public class CompositeConsistentAnimate : IAnimate
{
    private readonly IAnimate[] _animates;

    public CompositeConsistentAnimate(params IAnimate[] animates)
    {
        ArgumentNullException.ThrowIfNull(animates);
        _animates = animates;
    }

    public Observable<Unit> Animate()
    {
        if (_animates.Length == 0) throw new InvalidOperationException("A sequence needs a step.");
        return Observable.Concat([.. _animates.Select(step => step.Animate())]).TakeLast(1);
    }
}

/// <summary>Steps side by side; over when the last of them is. Nothing in the game uses it.</summary>
public class CompositeParallelAnimate(params IAnimate[] animates) : IAnimate
{
    public Observable<Unit> Animate() => Observable.Defer(() =>
        Observable.Merge(animates.Select(step => step.Animate())).IgnoreElements().Concat(Observable.Return(Unit.Default)));
}

/// <summary>Repeats a step that takes time, for ever. Nothing in the game uses it.</summary>
public class LoopedAnimateDecorator : IAnimate
{
    private readonly IAnimate _animate;

    public LoopedAnimateDecorator(IAnimate animate)
    {
        ArgumentNullException.ThrowIfNull(animate);
        _animate = animate;
    }

    public Observable<Unit> Animate()
    {
        var rounds = _animate.Animate();
        return Observable.Create<Unit>(observer =>
        {
            var round = new SerialDisposable();
            Play();
            return round;

            void Play()
            {
                if (round.IsDisposed) return;
                round.Disposable = rounds.Subscribe(observer.OnNext, observer.OnErrorResume, result =>
                {
                    if (result.IsFailure) observer.OnCompleted(result);
                    else Play();
                });
            }
        });
    }
}
