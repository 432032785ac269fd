using R3;

namespace Orvo.Engine;

/// <summary>Makes the timers and frames of streams follow the main loop and its game time.</summary>
public static class Streams
{
    /// <summary>Game time: stretched by slow motion, standing still while the game does.</summary>
    public static TimeProvider GameTime { get; } = new LoopTime(() => Clock.Time);

    /// <summary>Time on the wall, as far as frames have passed.</summary>
    public static TimeProvider RealTime { get; } = new LoopTime(() => Clock.RealTime);

    /// <summary>Ticks once a frame, after the components' frames.</summary>
    public static FrameProvider Frames { get; } = new LoopFrames();

    public static void Start()
    {
        ObservableSystem.DefaultTimeProvider = GameTime;
        ObservableSystem.DefaultFrameProvider = Frames;
        ObservableSystem.RegisterUnhandledExceptionHandler(fault => Log.Fault(fault));
    }

    private sealed class LoopFrames : FrameProvider
    {
        private readonly List<IFrameRunnerWorkItem> items = [];
        private readonly List<IFrameRunnerWorkItem> next = [];
        private readonly Lock gate = new();

        public LoopFrames()
        {
            Loop.Add(Phase.Animate, Run);
            Loop.Restarted += Forget;
        }

        public override long GetFrameCount() => Clock.Frame;

        public override void Register(IFrameRunnerWorkItem item)
        {
            lock (gate) next.Add(item);
        }

        private void Forget()
        {
            lock (gate) next.Clear();
            items.Clear();
        }

        private void Run()
        {
            lock (gate)
            {
                items.AddRange(next);
                next.Clear();
            }
            items.RemoveAll(static item =>
            {
                try
                {
                    return !item.MoveNext(Clock.Frame);
                }
                catch (Exception fault)
                {
                    Log.Fault(fault);
                    return true;
                }
            });
        }
    }

    private sealed class LoopTime(Func<double> now) : TimeProvider
    {
        public override long TimestampFrequency => TimeSpan.TicksPerSecond;
        public override long GetTimestamp() => (long)(now() * TimeSpan.TicksPerSecond);

        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            new LoopTimer(now, callback, state, dueTime, period);
    }

    private sealed class LoopTimer : ITimer, IFrameRunnerWorkItem
    {
        private readonly Func<double> now;
        private readonly TimerCallback callback;
        private readonly object? state;
        private double due = double.PositiveInfinity;
        private TimeSpan period;
        private bool disposed;
        private bool waiting;

        public LoopTimer(Func<double> now, TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            this.now = now;
            this.callback = callback;
            this.state = state;
            Change(dueTime, period);
        }

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            if (disposed) return false;
            this.period = period;
            due = dueTime == Timeout.InfiniteTimeSpan ? double.PositiveInfinity : now() + dueTime.TotalSeconds;
            if (!waiting && !double.IsInfinity(due))
            {
                waiting = true;
                Frames.Register(this);
            }
            return true;
        }

        public bool MoveNext(long frame)
        {
            while (!disposed && now() >= due - 1e-6)
            {
                due = period > TimeSpan.Zero ? due + period.TotalSeconds : double.PositiveInfinity;
                callback(state);
            }
            return waiting = !disposed && !double.IsInfinity(due);
        }

        public void Dispose() => disposed = true;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
