using Orvo.Engine.Audio;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Props;

/// <summary>What is heard at a moment of an animation.</summary>
/// <param name="Name">The name of the moment.</param>
/// <param name="IsStoppable">Whether the sound is cut off when the thing plays another one, is destroyed, or 15 seconds have passed.</param>
public sealed record AnimationEventHandler(string Name, string Sound, bool IsStoppable = false);

/// <summary>
/// Anything that opens and closes: a box out of which something springs, a pair of doors. Named moments of the movement play sounds, and are announced to
/// others.
/// </summary>
public sealed class ClownBoxController : Component
{
    /// <summary>Seconds after which a sound that can be cut off is cut off at the latest.</summary>
    private const float PushStopWaiting = 15;

    private readonly List<SoundInstance> waitingToStop = [];
    private IDisposable? stopWaiting;
    private float share;

    public bool IsOpen { get; private set; }

    /// <summary>Puts the parts in place, for 0, closed, to 1, open.</summary>
    public Action<float> Pose { get; set; } = static _ => { };

    /// <summary>Seconds that the movement takes.</summary>
    public float OpensIn { get; set; } = 1;
    public float ClosesIn { get; set; } = 1;

    /// <summary>Named moments of the movement, by how far open the thing is then.</summary>
    public IReadOnlyList<(float Share, string Name)> OpenMoments { get; set; } = [];
    public IReadOnlyList<(float Share, string Name)> CloseMoments { get; set; } = [];

    public IReadOnlyList<AnimationEventHandler> AnimationEvents { get; set; } = [];

    /// <summary>Metres to the player's car beyond which nothing is heard; null for any distance.</summary>
    public float? PlayDistance { get; set; }

    public event Action? OpenEvent, CloseEvent;

    /// <summary>Sent at each named moment.</summary>
    public event Action<string>? OnEvent;

    public void Open()
    {
        if (IsOpen) return;
        IsOpen = true;
        Go();
        OpenEvent?.Invoke();
    }

    public void Close()
    {
        if (!IsOpen) return;
        IsOpen = false;
        Go();
        CloseEvent?.Invoke();
    }

    public void OnAnimationEvent(string eventName)
    {
        OnEvent?.Invoke(eventName);
        foreach (var handler in AnimationEvents)
            if (handler.Name == eventName && IsHeard()) Play(handler);
    }

    protected override void OnStart() => Pose(share);

    protected override void OnDestroyed() => StopWaiting();

    private void Go()
    {
        StopRoutines();
        StartRoutine(Move());
    }

    private IEnumerator Move()
    {
        var (goal, seconds, moments) = IsOpen ? (1, OpensIn, OpenMoments) : (0, ClosesIn, CloseMoments);
        var before = share;
        // A moment comes when the movement passes it. One at the very beginning counts, too.
        var isFirst = true;
        do
        {
            share = Maths.MoveTowards(share, goal, Clock.FrameTime / MathF.Max(seconds, 0.01f));
            Pose(share);
            foreach (var (at, name) in moments)
                if (isFirst && at == before || at != before && (at - before) * (at - share) <= 0) OnAnimationEvent(name);
            (before, isFirst) = (share, false);
            yield return null;
        }
        while (share != goal);
    }

    private bool IsHeard() => MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive() is { } car
        && (PlayDistance is not { } farthest || Vector3.Distance(car.Position, Transform.Position) <= farthest);

    private void Play(AnimationEventHandler handler)
    {
        StopWaiting();
        var sound = Sound.Play(handler.Sound, Transform.Position);
        if (!handler.IsStoppable) return;
        waitingToStop.Add(sound);
        stopWaiting = After(PushStopWaiting, StopWaiting);
    }

    private void StopWaiting()
    {
        stopWaiting?.Dispose();
        foreach (var sound in waitingToStop) sound.Stop(fade: false);
        waitingToStop.Clear();
    }
}
