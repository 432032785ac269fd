namespace Orvo.Engine.Animation;

/// <summary>
/// Changes something little by little, over some seconds. It plays by itself, from the next <see cref="Phase.Animate"/> on, and ends with its owner.
/// <code>Tween.Run(0.3f, t => panel.Alpha = t, panel).With(Ease.OutQuad).Then(panel.Focus);</code>
/// A routine may yield it to wait for its end.
/// </summary>
public class Tween : Wait
{
    private static readonly List<Tween> Playing = [];

    private readonly Action? begin;
    private readonly Action<float>? step;
    private readonly float seconds;
    private IMortal? owner;
    private Func<float, float> ease = Ease.Linear;
    private float delay;
    private int rounds = 1;
    private bool toAndFro;
    private bool realTime;
    private double time;
    private bool begun;
    /// <summary>A sequence plays it.</summary>
    private bool nested;
    private Action? completed;
    private Action? ended;

    static Tween()
    {
        Loop.Add(Phase.Animate, PlayAll);
        Loop.Restarted += Playing.Clear;
    }

    protected Tween(float seconds, Action? begin, Action<float>? step, IMortal? owner)
    {
        this.seconds = Math.Max(0, seconds);
        this.begin = begin;
        this.step = step;
        this.owner = owner;
        Playing.Add(this);
    }

    /// <summary>Neither ended nor stopped yet.</summary>
    public bool IsPlaying { get; private set; } = true;
    /// <summary>Nothing in the game sets it.</summary>
    public bool IsPaused { get; set; }

    internal override bool IsOver => !IsPlaying;

    /// <summary>Seconds that one round lasts.</summary>
    protected virtual float Length => seconds;

    /// <summary>Seconds that all of it lasts, with the delay before the first round.</summary>
    internal double Total => rounds < 0 ? double.PositiveInfinity : delay + (double)Length * rounds;

    /// <summary>Calls step with 0 to 1 over some seconds.</summary>
    public static Tween Run(float seconds, Action<float> step, IMortal? owner = null) => new(seconds, null, step, owner);

    /// <summary>Leads a number from where it stands at the start to a goal.</summary>
    public static Tween To(Func<float> read, Action<float> write, float goal, float seconds, IMortal? owner = null)
    {
        var from = 0f;
        return new Tween(seconds, () => from = read(), t => write(Maths.LerpFree(from, goal, t)), owner);
    }

    public static Tween To(Func<Vector3> read, Action<Vector3> write, Vector3 goal, float seconds, IMortal? owner = null)
    {
        var from = Vector3.Zero;
        return new Tween(seconds, () => from = read(), t => write(from + (goal - from) * t), owner);
    }

    public static Tween To(Func<Vector2> read, Action<Vector2> write, Vector2 goal, float seconds, IMortal? owner = null)
    {
        var from = Vector2.Zero;
        return new Tween(seconds, () => from = read(), t => write(from + (goal - from) * t), owner);
    }

    public static Tween To(Func<Color> read, Action<Color> write, Color goal, float seconds, IMortal? owner = null)
    {
        var from = Color.White;
        return new Tween(seconds, () => from = read(), t => write(Color.Lerp(from, goal, t)), owner);
    }

    public static Tween To(Func<Quaternion> read, Action<Quaternion> write, Quaternion goal, float seconds, IMortal? owner = null)
    {
        var from = Quaternion.Identity;
        return new Tween(seconds, () => from = read(), t => write(Quaternion.Slerp(from, goal, t)), owner);
    }

    /// <summary>Does nothing for a while; a pause in a sequence.</summary>
    public static Tween Pause(float seconds) => new(seconds, null, null, null);

    /// <summary>Stops all tweens of this owner where they are.</summary>
    public static void StopAll(IMortal owner)
    {
        foreach (var tween in Playing.ToArray())
            if (tween.owner == owner) tween.Stop();
    }

    public Tween With(Func<float, float> way)
    {
        ease = way;
        return this;
    }

    public Tween With(Curve curve) => With(Ease.Along(curve));

    public Tween After(float wait)
    {
        delay = wait;
        return this;
    }

    /// <summary>
    /// Plays several rounds, for ever by default; with <paramref name="back"/>, every second one runs backwards. A <see cref="Sequence"/> can be repeated,
    /// but not backwards: its parts end once a round.
    /// </summary>
    public Tween Repeat(int times = -1, bool back = false)
    {
        rounds = times;
        toAndFro = back;
        return this;
    }

    /// <summary>Goes on in slow motion and while the game is paused.</summary>
    public Tween InRealTime()
    {
        realTime = true;
        return this;
    }

    public Tween OwnedBy(IMortal thing)
    {
        owner = thing;
        return this;
    }

    /// <summary>Called when it has reached its end, not when it was stopped.</summary>
    public Tween Then(Action action)
    {
        completed += action;
        return this;
    }

    /// <summary>Called in any case: at the end, when it was stopped, or with its owner.</summary>
    public Tween Finally(Action action)
    {
        ended += action;
        return this;
    }

    /// <summary>Ends the tween where it is.</summary>
    public void Stop()
    {
        if (!IsPlaying) return;
        IsPlaying = false;
        ended?.Invoke();
    }

    /// <summary>Goes to a time, in seconds from the beginning of the delay, and ends if that is the last moment.</summary>
    internal void Seek(double to)
    {
        if (!IsPlaying) return;
        time = to;
        if (time < delay) return;
        if (!begun)
        {
            begun = true;
            begin?.Invoke();
        }
        var length = Length;
        // A sequence counts the time of its parts in floats, which may fall a little short of the end.
        var done = time >= Total - 1e-5;
        var round = length <= 0 ? 1 : (time - delay) / length;
        var index = done ? rounds - 1 : (int)Math.Floor(round);
        var part = done ? 1 : (float)(round - index);
        Play(toAndFro && index % 2 == 1 ? 1 - part : part, index);
        if (!done || !IsPlaying) return;
        IsPlaying = false;
        completed?.Invoke();
        ended?.Invoke();
    }

    /// <summary>Shows a point of a round, 0 to 1.</summary>
    protected virtual void Play(float part, int round) => step?.Invoke(ease(part));

    /// <summary>Makes it ready to be played again by the sequence that holds it.</summary>
    protected internal virtual void Rewind()
    {
        IsPlaying = true;
        begun = false;
        time = 0;
    }

    protected void Adopt(Tween child)
    {
        child.nested = true;
        Playing.Remove(child);
    }

    private static void PlayAll()
    {
        var count = Playing.Count;
        for (var i = 0; i < count && i < Playing.Count; i++)
        {
            var tween = Playing[i];
            if (!tween.IsPlaying || tween.IsPaused || tween.nested) continue;
            if (tween.owner is { IsDestroyed: true })
            {
                tween.Stop();
                continue;
            }
            try
            {
                tween.Seek(tween.time + (tween.realTime ? Clock.RealFrameTime : Clock.FrameTime));
            }
            catch (Exception fault)
            {
                Log.Fault(fault, tween.owner);
                tween.Stop();
            }
        }
        Playing.RemoveAll(static tween => !tween.IsPlaying || tween.nested);
    }
}

/// <summary>
/// Tweens one after another and side by side. The sequence plays them; they need no care of their own.
/// <code>new Sequence(panel).Append(a).Join(b).Pause(0.2f).Append(c);</code>
/// </summary>
public sealed class Sequence(IMortal? owner = null) : Tween(0, null, null, owner)
{
    private readonly List<(float Start, Tween Tween)> parts = [];
    private float length;
    private float lastStart;
    private int playedRound;

    protected override float Length => length;

    /// <summary>Plays after everything so far.</summary>
    public Sequence Append(Tween tween) => Insert(length, tween);

    /// <summary>Plays together with the part before it.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    public Sequence Insert(float start, Tween tween)
    {
        if (double.IsInfinity(tween.Total))
            throw new ArgumentException("An endless part leaves no place for an end; repeat the sequence instead.", nameof(tween));
        Adopt(tween);
        parts.Add((start, tween));
        lastStart = start;
        length = Math.Max(length, start + (float)tween.Total);
        return this;
    }

    public new Sequence Pause(float seconds)
    {
        length += seconds;
        return this;
    }

    public Sequence Call(Action action) => Append(Tween.Pause(0).Then(action));

    protected internal override void Rewind()
    {
        base.Rewind();
        foreach (var (_, tween) in parts) tween.Rewind();
    }

    protected override void Play(float part, int round)
    {
        if (round != playedRound)
        {
            // The last frame of the round before rarely falls on its end.
            PlayParts(length);
            playedRound = round;
            foreach (var (_, tween) in parts) tween.Rewind();
        }
        PlayParts(part * length);
    }

    private void PlayParts(float time)
    {
        foreach (var (start, tween) in parts)
            if (time >= start) tween.Seek(time - start);
    }
}

/// <summary>Tweens for things in the world.</summary>
public static class TransformTweens
{
    public static Tween LocalMoveTo(this Transform transform, Vector3 goal, float seconds) =>
        Tween.To(() => transform.LocalPosition, value => transform.LocalPosition = value, goal, seconds, transform.Object);

    public static Tween LocalTurnTo(this Transform transform, Quaternion goal, float seconds) =>
        Tween.To(() => transform.LocalRotation, value => transform.LocalRotation = value, goal, seconds, transform.Object);

    public static Tween ScaleTo(this Transform transform, Vector3 goal, float seconds) =>
        Tween.To(() => transform.LocalScale, value => transform.LocalScale = value, goal, seconds, transform.Object);
}
