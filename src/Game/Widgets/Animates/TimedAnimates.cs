using Orvo.Engine.Ui;
using Orvo.Game.Base;
using R3;

namespace Orvo.Game.Widgets.Animates;

/// <summary>Nothing in the game uses it.</summary>
public class DelayAnimate(float delay) : IAnimate
{
    public Observable<Unit> Animate() => Observable.Timer(TimeSpan.FromSeconds(delay), Engine.Streams.GameTime);
}

/// <summary>Fades a graphic, a group, or both. Nothing in the game uses it.</summary>
public class FadeAnimate(Graphic? fader, Group? group, float startAlpha, float targetAlpha, float duration) : IAnimate
{
    public Observable<Unit> Animate() => TimedAnimation.Run(duration, () => (progress, _) =>
    {
        var alpha = Maths.Lerp(startAlpha, targetAlpha, progress);
        fader?.SetAlpha(alpha);
        if (group is not null) group.Alpha = alpha;
    });
}

/// <summary>Fills an image. Nothing in the game uses it.</summary>
public class FillerAnimate(Image filler, float start, float target, float duration) : IAnimate
{
    public Observable<Unit> Animate() => TimedAnimation.Run(duration, () => (progress, _) => filler.SetFill(Maths.Lerp(start, target, progress)));
}

/// <summary>Comes from beside its place to where it stood at the start. Nothing in the game uses it.</summary>
public class MoveToOriginalAnimate(
    Transform? target, Vector3 startOffset, float duration, Curve? curve, MoveToOriginalAnimate.SpaceMode space, bool useUnscaledTime) : IAnimate
{
    public enum SpaceMode
    {
        World,
        Local,
    }

    public Observable<Unit> Animate() => TimedAnimation.Run(duration, () =>
    {
        var moved = TimedAnimation.Present(target);
        moved.GivePlace();
        var home = space == SpaceMode.World ? moved.Position : moved.LocalPosition;
        return (progress, _) =>
        {
            var place = progress < 1 ? Vector3.Lerp(home + startOffset, home, TimedAnimation.Along(curve, progress)) : home;
            if (space == SpaceMode.World) moved.Position = place;
            else moved.LocalPosition = place;
        };
    }, useUnscaledTime);
}

/// <summary>Grows or shrinks between two parts of the size that it had at the start. Nothing in the game uses it.</summary>
public class ScaleToOriginalAnimate(
    Transform? target, float modifierFrom, float modifierTo, float duration, Curve? curve, bool useUnscaledTime) : IAnimate
{
    public Observable<Unit> Animate() => TimedAnimation.Run(duration, () =>
    {
        var scaled = TimedAnimation.Present(target);
        var size = scaled.LocalScale;
        return (progress, _) => scaled.LocalScale =
            progress < 1 ? Vector3.Lerp(size * modifierFrom, size * modifierTo, TimedAnimation.Along(curve, progress)) : size * modifierTo;
    }, useUnscaledTime);
}

/// <summary>Shakes something flat, less and less, and leaves it as it was. Nothing in the game uses it.</summary>
public class Rotate2DShakerAnimate(Transform? target, float rangeRotate, float duration, float frequency, Curve? curve) : IAnimate
{
    public Observable<Unit> Animate() => TimedAnimation.Run(duration, () =>
    {
        var shaken = TimedAnimation.Present(target);
        var start = shaken.Rotation;
        var angle = shaken.Angles.Z;
        return (progress, passed) =>
        {
            var strength = curve?.Evaluate(progress) ?? MathF.Pow(1 - progress, 3);
            var swing = MathF.Sin(MathF.Tau * frequency * passed + MathF.PI / 2);
            shaken.Rotation = progress < 1 ? Maths.FromAngles(0, 0, angle + strength * rangeRotate * swing) : start;
        };
    });
}
