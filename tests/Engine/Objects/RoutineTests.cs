/*
 * Tests routines, the iterators that a component runs piece by piece, along with awaited tasks,
 * delayed calls and the physics step. The constructor gives each test a new object with a Worker
 * on it. Routines write words into the shared diary, and Take reads and empties it, so an
 * assertion sees just what was written since the last Take. Game time moves on through Play and
 * PlaySeconds, so the order of those calls is part of what is tested.
 */
using System.Diagnostics;

namespace Orvo.Tests.Engine.Objects;

public sealed class RoutineTests : FreshGame
{
    private sealed class Worker : Component;

    private readonly List<string> diary = [];
    private readonly SceneObject thing;
    private readonly Worker worker;

    public RoutineTests()
    {
        thing = new SceneObject("Worker");
        worker = thing.Add<Worker>();
    }

    /// <summary>
    /// Writes one numbered word for each piece. The finally block adds "over" both when the loop
    /// ends and when the iterator is disposed midway, which lets a test see that cleanup ran.
    /// </summary>
    private IEnumerator Count(string name, int to)
    {
        try
        {
            for (var i = 1; i <= to; i++)
            {
                diary.Add(name + i);
                yield return null;
            }
        }
        finally
        {
            diary.Add(name + " over");
        }
    }

    private string Take()
    {
        var text = string.Join(" ", diary);
        diary.Clear();
        return text;
    }

    [Fact]
    public void The_first_piece_runs_at_once_and_one_more_each_frame()
    {
        var routine = worker.StartRoutine(Count("a", 3));
        Assert.Equal("a1", Take());
        Play();
        Assert.Equal("a2", Take());
        // The first of these two frames writes a3. The second leaves the loop, so the finally
        // block runs and the routine is done.
        Play(2);
        Assert.Equal("a3 a over", Take());
        Assert.True(routine.IsDone);
    }

    [Theory]
    [InlineData("stop")]
    [InlineData("hide")]
    [InlineData("destroy")]
    public void However_a_routine_ends_its_finally_blocks_run(string how)
    {
        var routine = worker.StartRoutine(Nested());
        Play();
        Take();
        if (how == "stop") routine.Stop();
        if (how == "hide") thing.Active = false;
        if (how == "destroy") thing.Destroy();
        // No frame is played between the ending and this check, so the finally blocks must run
        // within the call that ends the routine, the inner iterator's before the outer's.
        Assert.Equal("inner over outer over", Take());
        Play(3);
        Assert.Equal("", Take());
        // Stopping a routine leaves its worker shown and able to start another, so the refusal is
        // expected just for the hidden and the destroyed one.
        if (how != "stop") Assert.Throws<InvalidOperationException>(() => worker.StartRoutine(Count("b", 1)));

        IEnumerator Nested()
        {
            try
            {
                yield return Count("inner", 9);
            }
            finally
            {
                diary.Add("outer over");
            }
        }
    }

    [Fact]
    public void A_routine_waits_for_time_conditions_other_routines_and_work()
    {
        var ready = false;
        var work = new TaskCompletionSource();
        worker.StartRoutine(Steps());
        Clock.Speed = 0.5f;
        // PlaySeconds counts real time. At half speed 0.9 s is 0.45 s of game time, short of the
        // 0.5 s wait; 0.2 s more makes it 0.55 s.
        PlaySeconds(0.9);
        Assert.Equal("", Take());
        PlaySeconds(0.2);
        Assert.Equal("game", Take());
        PlaySeconds(0.3);
        Assert.Equal("real", Take());
        ready = true;
        // One frame is enough for both words, because a routine started inside another also runs
        // its first piece at once.
        Play();
        Assert.Equal("ready x1", Take());
        Play(3);
        Assert.Equal("x2 x over other", Take());
        work.SetResult();
        Play(2);
        Assert.Equal("work", Take());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(0.5f);
            diary.Add("game");
            yield return Wait.RealSeconds(0.2f);
            diary.Add("real");
            yield return Wait.Until(() => ready);
            diary.Add("ready");
            yield return worker.StartRoutine(Count("x", 2));
            diary.Add("other");
            yield return work.Task;
            diary.Add("work");
        }
    }

    [Fact]
    public void A_wait_yielded_twice_is_a_fault_and_disturbs_no_other_routine()
    {
        Expect("yielded only once");
        var careless = worker.StartRoutine(Careless());
        worker.StartRoutine(Say("long", 1));
        PlaySeconds(0.3);
        Assert.NotNull(careless.Fault);
        // Later routines are not disturbed: each waits its own time.
        worker.StartRoutine(Say("soon", 0.1f));
        worker.StartRoutine(Say("later", 0.5f));
        // Counted from the start of the test, "soon" is due at 0.4 s, "later" at 0.8 s and "long"
        // at 1 s. The checks come at 0.5, 0.9 and 1.2 s, so a wait that took over another's time
        // would show up in the wrong one.
        PlaySeconds(0.2);
        Assert.Equal("soon", Take());
        PlaySeconds(0.4);
        Assert.Equal("later", Take());
        PlaySeconds(0.3);
        Assert.Equal("long", Take());

        static IEnumerator Careless()
        {
            var wait = Wait.Seconds(0.1f);
            while (true) yield return wait;
        }

        IEnumerator Say(string word, float after)
        {
            yield return Wait.Seconds(after);
            diary.Add(word);
        }
    }

    [Fact]
    public void Awaited_work_goes_on_on_the_main_loop_and_delayed_calls_end_with_their_owner()
    {
        Loop.TakeThread();
        var main = Environment.CurrentManagedThreadId;
        var thread = 0;
        async Task Work()
        {
            await Task.Run(() => Thread.Sleep(5));
            thread = Environment.CurrentManagedThreadId;
        }
        var task = Work();
        // The rest of Work runs inside Play, so blocking on the task here would hang. The limit of
        // two minutes ends the loop if the task does not finish.
        for (var watch = Stopwatch.StartNew(); !task.IsCompleted && watch.Elapsed.TotalMinutes < 2;)
        {
            Play();
            Thread.Sleep(2);
        }
        SynchronizationContext.SetSynchronizationContext(null);
        Assert.Equal(main, thread);

        worker.After(0.1f, () => diary.Add("kept"));
        var other = new SceneObject("Other").Add<Worker>();
        other.After(0.1f, () => diary.Add("lost"));
        other.Object.Destroy();
        PlaySeconds(0.2);
        Assert.Equal("kept", Take());
    }

    [Fact]
    public void Physics_keeps_its_step_whatever_the_frames_do()
    {
        var steps = 0;
        worker.StartRoutine(Tick());
        // Together 0.16 s, which is eight steps.
        foreach (var seconds in new[] { 0.005, 0.005, 0.005, 0.005, 0.1, 0.033, 0.007 }) Play(1, seconds);
        // After four short frames one step is due, the 0.1 s frame owes five more, and the last
        // two bring the sum to 0.153 s and 0.16 s, for the seventh and eighth.
        Assert.Equal(8, steps);
        Assert.Equal(8, Clock.PhysicsSteps);

        IEnumerator Tick()
        {
            while (true)
            {
                yield return Wait.PhysicsStep;
                Assert.Equal(Clock.PhysicsStep, Clock.FrameTime);
                steps++;
            }
        }
    }
}
