using System.Collections.Concurrent;

namespace Orvo.Engine;

/// <summary>Points of a frame at which whole systems take their turn, in this order.</summary>
public enum Phase
{
    /// <summary>Before anything else: input, messages from services.</summary>
    Begin,
    /// <summary>Once before the physics steps, in frames that have any: bodies return from where they were drawn.</summary>
    BeforeSteps,
    /// <summary>Inside each physics step, after the components': the solver and its contacts.</summary>
    Physics,
    /// <summary>Once after the physics steps, also in a frame without any: bodies take their places between two steps.</summary>
    AfterSteps,
    /// <summary>After the components' frames and routines: tweens, timelines.</summary>
    Animate,
    /// <summary>After the late frames, when everything stands where it will be seen: limbs reach for wheels, handles and the ground.</summary>
    Pose,
    /// <summary>Cameras take their places. What goes by their view comes next, in the components' view frames.</summary>
    View,
    /// <summary>Layout, sound positions.</summary>
    Settle,
    Draw,
}

/// <summary>The main loop: calls every component and system in order, once a frame.</summary>
public static class Loop
{
    private static readonly Roster<Component> Frames = new();
    private static readonly Roster<Component> LateFrames = new();
    private static readonly Roster<Component> ViewFrames = new();
    private static readonly Roster<Component> Steps = new();
    private static readonly Roster<RoutineList> Routines = new();
    private static readonly Queue<Component> Starting = new();
    /// <summary>Destroyed objects, which leave the tree at the end of the frame.</summary>
    private static readonly List<SceneObject> Buried = [];
    private static readonly List<DelayedCall> Delayed = [];
    private static readonly ConcurrentQueue<Action> Posted = new();
    private static readonly List<Action>[] Systems = [.. Enum.GetValues<Phase>().Select(_ => new List<Action>())];
    /// <summary>Physics steps that are due by now; a part of one waits for the next frame.</summary>
    private static double pendingSteps;

    // Each run has a context of its own, so that nothing continues here that an earlier run was waiting for.
    private static MainLoopContext run = new();

    /// <summary>The game begins anew: classes that keep something beyond the scenes forget it here.</summary>
    public static event Action? Restarted;

    /// <summary>Adds a system that takes its turn in every frame from now on.</summary>
    public static void Add(Phase phase, Action turn) => Systems[(int)phase].Add(turn);

    public static void Remove(Phase phase, Action turn) => Systems[(int)phase].Remove(turn);

    /// <summary>Runs something on the main loop at the start of the next frame; may be called from any thread.</summary>
    public static void Post(Action action) => Posted.Enqueue(action);

    /// <summary>Ends when the next frame begins: for work that is spread over frames, or that checks once a frame whether it may go on.</summary>
    public static Task NextFrame()
    {
        var done = new TaskCompletionSource();
        Post(done.SetResult);
        return done.Task;
    }

    /// <summary>Runs a task on the main loop for another thread, which waits for its answer.</summary>
    public static Task<T> Ask<T>(Func<Task<T>> deed)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() => Answer().ByItself());
        return answer.Task;

        async Task Answer()
        {
            try
            {
                answer.SetResult(await deed());
            }
            catch (Exception fault)
            {
                answer.SetException(fault);
            }
        }
    }

    /// <summary>Calls something later in game time, unless its owner has ended by then.</summary>
    public static IDisposable Delay(float seconds, Action action, IMortal? owner = null)
    {
        var call = new DelayedCall(Clock.Time + seconds, action, owner);
        Delayed.Add(call);
        return call;
    }

    /// <summary>Makes <c>await</c> in the calling thread continue on the main loop.</summary>
    public static void TakeThread() => SynchronizationContext.SetSynchronizationContext(run);

    /// <summary>Plays one frame that stands for this much real time.</summary>
    public static void Advance(double realSeconds)
    {
        Clock.BeginFrame(realSeconds);
        Run(Phase.Begin);
        RunPosted();
        RunDelayed();
        RunStarts();

        pendingSteps += Clock.FrameTime / Clock.PhysicsStep;
        if (pendingSteps >= 1 - 1e-6) Run(Phase.BeforeSteps);
        while (pendingSteps >= 1 - 1e-6)
        {
            pendingSteps = Math.Max(0, pendingSteps - 1);
            Clock.BeginStep();
            Call(Steps, static component => component.CallPhysicsStep());
            Run(Phase.Physics);
            Resume(Wait.PhysicsStep);
            Clock.EndStep();
            RunStarts();
        }
        Clock.PhysicsBlend = (float)pendingSteps;
        Run(Phase.AfterSteps);

        Call(Frames, static component => component.CallFrame());
        Resume(point: null);
        Run(Phase.Animate);
        Call(LateFrames, static component => component.CallLateFrame());
        Run(Phase.Pose);
        Run(Phase.View);
        Call(ViewFrames, static component => component.CallViewFrame(), areNewIn: true);
        Run(Phase.Settle);
        Run(Phase.Draw);
        Resume(Wait.EndOfFrame);
        ClearBuried();
    }

    /// <summary>Forgets everything but the systems: the state of a program that has just started.</summary>
    public static void Reset()
    {
        Scenes.Reset();
        ClearBuried();
        Frames.Clear();
        LateFrames.Clear();
        ViewFrames.Clear();
        Steps.Clear();
        Routines.Clear();
        Starting.Clear();
        Delayed.Clear();
        run = new MainLoopContext();
        if (SynchronizationContext.Current is MainLoopContext) TakeThread();
        Posted.Clear();
        pendingSteps = 0;
        Clock.Reset();
        Restarted?.Invoke();
    }

    internal static void Enlist(Component component)
    {
        var kind = component.Overrides;
        if (!component.Started) Starting.Enqueue(component);
        if (kind.Has(Duties.Frame)) Frames.Add(component);
        if (kind.Has(Duties.LateFrame)) LateFrames.Add(component);
        if (kind.Has(Duties.ViewFrame)) ViewFrames.Add(component);
        if (kind.Has(Duties.PhysicsStep)) Steps.Add(component);
    }

    internal static void Dismiss(Component component)
    {
        var kind = component.Overrides;
        if (kind.Has(Duties.Frame)) Frames.Remove(component);
        if (kind.Has(Duties.LateFrame)) LateFrames.Remove(component);
        if (kind.Has(Duties.ViewFrame)) ViewFrames.Remove(component);
        if (kind.Has(Duties.PhysicsStep)) Steps.Remove(component);
    }

    internal static void Enlist(RoutineList routines) => Routines.Add(routines);

    internal static void Bury(SceneObject thing) => Buried.Add(thing);

    private static void Run(Phase phase)
    {
        var systems = Systems[(int)phase];
        for (var i = 0; i < systems.Count; i++)
        {
            var turn = systems[i];
            try
            {
                turn();
            }
            catch (Exception fault)
            {
                Log.Fault(fault, turn.Target as Component ?? (object)phase);
            }
        }
    }

    /// <param name="areNewIn">Whether components are called that were made in this frame and have not started yet: they are about to be seen.</param>
    private static void Call(Roster<Component> roster, Action<Component> call, bool areNewIn = false)
    {
        roster.Begin();
        for (var i = 0; i < roster.Count; i++)
        {
            if (roster[i] is not { } component || !(component.Started || areNewIn)) continue;
            try
            {
                call(component);
            }
            catch (Exception fault)
            {
                Log.Fault(fault, component);
            }
        }
    }

    /// <inheritdoc cref="RoutineList.Resume"/>
    private static void Resume(Wait? point)
    {
        Routines.Begin();
        for (var i = 0; i < Routines.Count; i++)
            if (Routines[i] is { } routines && !routines.Resume(point)) Routines.Remove(routines);
    }

    internal static void RunStarts()
    {
        while (Starting.TryDequeue(out var component))
        {
            if (component.Started || !component.Running) continue;
            component.Started = true;
            if (!component.Overrides.Has(Duties.Start)) continue;
            try
            {
                component.CallStart();
            }
            catch (Exception fault)
            {
                Log.Fault(fault, component);
            }
        }
    }

    internal static void RunPosted()
    {
        // What the posted actions post themselves waits for the next frame.
        for (var left = Posted.Count; left > 0 && Posted.TryDequeue(out var action); left--)
        {
            try
            {
                action();
            }
            catch (Exception fault)
            {
                Log.Fault(fault);
            }
        }
    }

    private static void RunDelayed()
    {
        var count = Delayed.Count;
        for (var i = 0; i < count && i < Delayed.Count; i++)
        {
            if (Delayed[i].Due > Clock.Time) continue;
            try
            {
                Delayed[i].Run();
            }
            catch (Exception fault)
            {
                Log.Fault(fault);
            }
        }
        Delayed.RemoveAll(static call => call.IsOver);
    }

    private static void ClearBuried()
    {
        for (var i = 0; i < Buried.Count; i++) Buried[i].Unlink();
        Buried.Clear();
    }

    private sealed class DelayedCall(double due, Action action, IMortal? owner) : IDisposable
    {
        private bool isOver;

        public double Due => due;

        /// <summary>A call is over as soon as its owner is destroyed. Otherwise it would keep the owner in memory until it is due.</summary>
        public bool IsOver => isOver || owner is { IsDestroyed: true };

        public void Run()
        {
            if (IsOver) return;
            isOver = true;
            action();
        }

        public void Dispose() => isOver = true;
    }

    private sealed class MainLoopContext : SynchronizationContext
    {
        public override void Post(SendOrPostCallback call, object? state)
        {
            if (this == run) Loop.Post(() => call(state));
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}

/// <summary>A list that may be changed while it is walked: newcomers wait for the next round, leavers are skipped.</summary>
internal sealed class Roster<T> where T : class
{
    private readonly List<T?> members = [];
    private readonly Dictionary<T, int> places = [];
    private int end;
    /// <summary>How many members have left. Their places are closed before the next round.</summary>
    private int gaps;

    public int Count => end;
    public T? this[int index] => members[index];

    public void Add(T member)
    {
        if (places.TryAdd(member, members.Count)) members.Add(member);
    }

    public void Remove(T member)
    {
        if (!places.Remove(member, out var place)) return;
        members[place] = null;
        gaps++;
    }

    public void Begin()
    {
        if (gaps > 0) CloseGaps();
        end = members.Count;
    }

    public void Clear()
    {
        members.Clear();
        places.Clear();
        end = gaps = 0;
    }

    private void CloseGaps()
    {
        var next = 0;
        for (var i = 0; i < members.Count; i++)
        {
            if (members[i] is not { } member) continue;
            members[next] = member;
            places[member] = next++;
        }
        members.RemoveRange(next, members.Count - next);
        gaps = 0;
    }
}
