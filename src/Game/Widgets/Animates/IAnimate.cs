using R3;

namespace Orvo.Game.Widgets.Animates;

/// <summary>
/// A step of an interface animation. Its stream runs it, from the present state of things, each time it is subscribed: one unit and the end when
/// the step is over. Disposing stops it where it is. Nothing in the game uses such steps: its own animations are tweens.
/// </summary>
public interface IAnimate
{
    Observable<Unit> Animate();
}

/// <summary>Steps that take a while: called every frame with their progress, and at last with exactly 1.</summary>
internal static class TimedAnimation
{
    /// <param name="begin">Reads the state at the start and answers what each frame does, by progress and seconds passed.</param>
    public static Observable<Unit> Run(float duration, Func<Action<float, float>> begin, bool realTime = false) =>
        Observable.Create<Unit>(observer =>
        {
            Action<float, float> step;
            try
            {
                step = begin();
            }
            catch (Exception fault)
            {
                observer.OnCompleted(R3.Result.Failure(fault));
                return Disposable.Empty;
            }
            var start = Now(realTime);
            return Observable.EveryUpdate(Engine.Streams.Frames).Subscribe(_ =>
            {
                var passed = (float)(Now(realTime) - start);
                var progress = duration > 0 ? Math.Clamp(passed / duration, 0, 1) : 1;
                // Sums of frame times are not exact, so a hair before the end counts as the end.
                if (progress > 1 - 1e-5f) progress = 1;
                step(progress, passed);
                if (progress < 1) return;
                observer.OnNext(Unit.Default);
                observer.OnCompleted();
            });
        });

    /// <summary>The way from 0 to 1, by a curve if there is one.</summary>
    public static float Along(Curve? curve, float progress) => Math.Clamp(curve?.Evaluate(progress) ?? progress, 0, 1);

    public static T Present<T>(T? target) where T : class => target ?? throw new NullReferenceException("Target transform is null");

    private static double Now(bool realTime) => realTime ? Clock.RealTime : Clock.Time;
}
