namespace Orvo.Engine;

/// <summary>
/// Things a routine can wait for. It may also yield a task or another routine to wait for, an iterator that runs as a part of it, or null to wait for the
/// next frame.
/// </summary>
public abstract class Wait
{
    public static readonly Wait PhysicsStep = new PhaseWait();
    public static readonly Wait EndOfFrame = new PhaseWait();

    internal abstract bool IsOver { get; }

    /// <summary>Waits in game time, which slow motion stretches.</summary>
    public static Wait Seconds(float seconds) => TimeWait.Till(Clock.Time + seconds, real: false);

    public static Wait RealSeconds(float seconds) => TimeWait.Till(Clock.RealTime + seconds, real: true);

    /// <summary>
    /// Waits for a moment of <see cref="Clock.Time"/>, as for a steady beat: waits for seconds, one after the other, would each add the rest of a
    /// frame.
    /// </summary>
    public static Wait Till(double moment) => TimeWait.Till(moment, real: false);

    public static Wait Until(Func<bool> condition) => new ConditionWait(condition);

    /// <summary>Waits for work that is done elsewhere; its error, if any, is thrown in the routine.</summary>
    public static Wait For(Task task) => new TaskWait(task);

    /// <summary>A routine has yielded it.</summary>
    internal virtual void Begin() { }

    /// <summary>The routine goes on.</summary>
    internal virtual void End() { }

    private sealed class PhaseWait : Wait
    {
        // The routine is only asked at this point of the frame.
        internal override bool IsOver => true;
    }

    private sealed class TimeWait : Wait
    {
        // Used again, since many routines look around ten times a second for as long as a match lasts.
        private static readonly Stack<TimeWait> Spare = new();

        private bool real, isYielded;
        private double end;

        internal override bool IsOver => (real ? Clock.RealTime : Clock.Time) >= end - 1e-6;

        public static TimeWait Till(double moment, bool real)
        {
            if (!Spare.TryPop(out var wait)) wait = new TimeWait();
            (wait.real, wait.isYielded, wait.end) = (real, false, moment);
            return wait;
        }

        // A wait for a time is used again when it is over, and may then belong to another routine.
        internal override void Begin()
        {
            if (isYielded) throw new InvalidOperationException("A wait for a time can be yielded only once.");
            isYielded = true;
        }

        internal override void End() => Spare.Push(this);
    }

    private sealed class ConditionWait(Func<bool> condition) : Wait
    {
        internal override bool IsOver => condition();
    }

    private sealed class TaskWait(Task task) : Wait
    {
        internal override bool IsOver
        {
            get
            {
                if (!task.IsCompleted) return false;
                task.GetAwaiter().GetResult();
                return true;
            }
        }
    }
}

/// <summary>A running iterator and the handle to stop it.</summary>
public sealed class Routine
{
    private readonly Component owner;
    private readonly Stack<IEnumerator> calls = new();
    private object? waiting;
    private bool stepping;
    private bool stopped;

    internal Routine(Component owner, IEnumerator steps)
    {
        this.owner = owner;
        calls.Push(steps);
    }

    public bool IsDone { get; private set; }

    public Exception? Fault { get; private set; }

    internal object? Waiting => waiting;

    /// <summary>Ends it where it stands; its finally blocks run.</summary>
    public void Stop()
    {
        if (IsDone) return;
        stopped = true;
        if (!stepping) Close();
    }

    internal void Resume()
    {
        if (IsDone || stepping) return;
        try
        {
            switch (waiting)
            {
                case Wait wait when !wait.IsOver: return;
                case Routine { IsDone: false }: return;
                case Routine { Fault: { } fault }: throw new InvalidOperationException("The awaited routine failed.", fault);
                case Wait over: over.End(); break;
            }
            waiting = null;
            Step();
        }
        catch (Exception fault)
        {
            Fail(fault);
        }
    }

    internal void Begin()
    {
        try
        {
            Step();
        }
        catch (Exception fault)
        {
            Fail(fault);
        }
    }

    private void Step()
    {
        stepping = true;
        try
        {
            while (!stopped && calls.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    (calls.Pop() as IDisposable)?.Dispose();
                    continue;
                }
                if (steps.Current is IEnumerator nested)
                {
                    calls.Push(nested);
                    continue;
                }
                (steps.Current as Wait)?.Begin();
                waiting = steps.Current is Task task ? Wait.For(task) : steps.Current;
                if (!stopped) return;
            }
        }
        finally
        {
            stepping = false;
        }
        Close();
    }

    private void Fail(Exception fault)
    {
        Fault = fault;
        Log.Fault(fault, owner);
        Close();
    }

    private void Close()
    {
        if (IsDone) return;
        IsDone = true;
        while (calls.TryPop(out var steps))
        {
            try
            {
                (steps as IDisposable)?.Dispose();
            }
            catch (Exception fault)
            {
                Log.Fault(fault, owner);
            }
        }
    }
}

/// <summary>The routines of one component.</summary>
internal sealed class RoutineList(Component owner)
{
    private readonly List<Routine> routines = [];
    private bool listed;

    public Routine Start(IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        routine.Begin();
        if (routine.IsDone) return routine;
        routines.Add(routine);
        if (!listed) Loop.Enlist(this);
        listed = true;
        return routine;
    }

    /// <summary>Moves on the routines that wait for this point of the frame; false once none is left.</summary>
    /// <param name="point">
    /// <see cref="Wait.PhysicsStep"/>, <see cref="Wait.EndOfFrame"/>, or null for the point after the components' frames, where all that wait for anything
    /// else are asked.
    /// </param>
    public bool Resume(Wait? point)
    {
        // Routines that start meanwhile have run their first piece already.
        var count = routines.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = routines[i];
            var atPhase = routine.Waiting == Wait.PhysicsStep || routine.Waiting == Wait.EndOfFrame;
            if (atPhase ? routine.Waiting == point : point is null) routine.Resume();
        }
        routines.RemoveAll(static routine => routine.IsDone);
        return listed = routines.Count > 0;
    }

    public void StopAll()
    {
        for (var i = routines.Count - 1; i >= 0 && i < routines.Count; i--) routines[i].Stop();
    }
}
