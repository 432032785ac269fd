/*
 * Checks how scene objects and their components live: when they wake, start, run, rest and end,
 * and what a fault in one of them does to the others. Small components write down their callbacks,
 * and the tests compare those notes after changing objects or letting frames pass with Play.
 * Adding, switching and destroying call back at once, while start and the frame callbacks wait for
 * a frame. Errors that are meant to happen must be announced with Expect, or the test fails when
 * it is disposed.
 */
using System.Runtime.CompilerServices;

namespace Orvo.Tests.Engine.Objects;

public sealed class LifeCycleTests : FreshGame
{
    /// <summary>
    /// Writes a word for each callback it gets.
    /// </summary>
    private sealed class Diary : Component
    {
        public readonly List<string> Lines = [];
        protected override void OnWake() => Lines.Add("wake");
        protected override void OnEnabled() => Lines.Add("on");
        protected override void OnStart() => Lines.Add("start");
        protected override void OnPhysicsStep() => Lines.Add("step");
        protected override void OnFrame() => Lines.Add("frame");
        protected override void OnLateFrame() => Lines.Add("late");
        protected override void OnDisabled() => Lines.Add("off");
        protected override void OnDestroyed() => Lines.Add("end");
        /// <summary>
        /// Empties the notes as it reads them, so a test sees only what happened since it last
        /// asked.
        /// </summary>
        public string Take()
        {
            var text = string.Join(" ", Lines);
            Lines.Clear();
            return text;
        }
    }

    [Fact]
    public void A_component_lives_in_order()
    {
        var thing = new SceneObject("Car");
        var diary = thing.Add<Diary>();
        Assert.Equal("wake on", diary.Take());
        Play();
        Assert.Equal("start step frame late", diary.Take());
        thing.Active = false;
        // Three frames at rest leave no word, and switching on again brings neither a second wake
        // nor a second start.
        Play(3);
        thing.Active = true;
        Assert.Equal("off on", diary.Take());
        thing.Destroy();
        Assert.Equal("off end", diary.Take());
        // The variable still refers to the component; Alive turns one that has been destroyed into
        // null.
        Assert.Null(diary.Alive());
        Play();
        Assert.Equal("", diary.Take());
        Assert.Empty(Scenes.All<Diary>(hidden: true));
    }

    [Fact]
    public void Nothing_wakes_below_a_hidden_parent()
    {
        var parent = new SceneObject("Garage") { Active = false };
        var child = new SceneObject("Car", parent);
        var diary = child.Add<Diary>();
        Play();
        Assert.Equal("", diary.Take());
        // Active is the child's own switch, ActiveInTree also asks its parents.
        Assert.True(child.Active);
        Assert.False(child.ActiveInTree);

        parent.Active = true;
        Assert.Equal("wake on", diary.Take());
        // Leaves the parent before that is hidden, so the child stays on and gets its first start.
        child.Transform.Parent = null;
        parent.Active = false;
        Play();
        Assert.Equal("start step frame late", diary.Take());
    }

    [Fact]
    public void A_component_added_switched_off_wakes_but_rests()
    {
        // The callback runs before the component wakes, so it is never on, not even for a moment.
        var diary = new SceneObject("Car").Add<Diary>(made => made.Enabled = false);
        Play();
        Assert.Equal("wake", diary.Take());
        diary.Enabled = true;
        Play();
        Assert.Equal("on start step frame late", diary.Take());
    }

    private sealed class Shy : Component
    {
        public readonly List<string> Lines = [];
        /// <summary>
        /// Switches itself off between waking and being switched on. Neither on nor off may be
        /// reported for that, since an off without an on would undo something that was never done.
        /// </summary>
        protected override void OnWake() => Enabled = false;
        protected override void OnEnabled() => Lines.Add("on");
        protected override void OnDisabled() => Lines.Add("off");
    }

    [Fact]
    public void A_component_that_switches_itself_off_while_it_wakes_was_never_on()
    {
        var shy = new SceneObject("Car").Add<Shy>();
        shy.Enabled = true;
        shy.Object.Active = false;
        // One on from the line that enables it, one off from hiding its object; waking left
        // nothing.
        Assert.Equal(["on", "off"], shy.Lines);
    }

    private sealed class Faulty : Component
    {
        protected override void OnFrame() => throw new InvalidOperationException("broken on purpose");
    }

    [Fact]
    public void A_fault_in_one_component_stops_nobody_else_and_is_logged_once_and_then_counted()
    {
        Expect("Faulty on Broken");
        var logged = new List<string>();
        // The end of a message tells how often the fault has come.
        void Listen(LogKind kind, string message, string? stack) => logged.Add(stack is null ? message[^11..] : "trace");
        Log.Written += Listen;
        new SceneObject("Broken").Add<Faulty>();
        var diary = new SceneObject("Car").Add<Diary>();
        // In 300 frames the fault is reported at its 1st, 10th and 100th time, so a fault in every
        // frame doesn't flood the log.
        Play(300);
        // The log is shared by the whole process, so the listener must not outlive the test.
        Log.Written -= Listen;
        Assert.Equal(300, diary.Lines.Count(line => line == "frame"));
        Assert.Equal(["trace", " (10 times)", "(100 times)"], logged);
    }

    [Fact]
    public void An_object_ends_completely_even_if_a_listener_to_its_end_fails()
    {
        Expect("on purpose");
        var (car, wheel) = (new SceneObject("Car"), new SceneObject("Wheel"));
        wheel.Transform.Parent = car.Transform;
        var (waiting, diary) = (wheel.Add<Diary>(), car.Add<Diary>());
        // Hangs on the child, so the failure comes in the midst of ending the car. Both must still
        // get their off and end.
        waiting.Destroyed.Register(() => throw new InvalidOperationException("on purpose"));
        car.Destroy();
        Play();
        Assert.Equal(("wake on off end", "wake on off end"), (waiting.Take(), diary.Take()));
        Assert.Null(Scenes.Find("Car", hidden: true));
    }

    [Fact]
    public void A_reference_to_part_of_a_destroyed_object_keeps_nothing_else_alive_and_knows_where_it_was()
    {
        var (wheel, others) = Crash();
        Play();
        GC.Collect();
        Assert.All(others, static other => Assert.False(other.IsAlive));
        // The car turns by 90 degrees, which takes the wheel's +X to -Z: (5, 0, 0) and 2 along -Z
        // give (5, 0, -2). The pose must be known although the car is already collected.
        Assert.Equal("<5, 0, -2> 90", $"{wheel.Position:0} {wheel.Angles.Y:0}");

        // Kept out of line so that its locals are gone when it returns; in the test's own frame
        // they could keep the objects alive through the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static (Transform Wheel, WeakReference[] Others) Crash()
        {
            var road = new SceneObject("Road");
            var (car, house) = (new SceneObject("Car", road), new SceneObject("House", road));
            car.Transform.SetPose(new Vector3(5, 0, 0), Maths.FromAngles(0, 90, 0));
            var wheel = new SceneObject("Wheel", car).Transform;
            wheel.LocalPosition = new Vector3(2, 0, 0);
            road.Destroy();
            return (wheel, [new(road), new(car), new(house)]);
        }
    }

    /// <summary>
    /// Copies its colour when it wakes, and so shows whether the colour had been set by then.
    /// </summary>
    private sealed class Lamp : Component
    {
        public string Colour = "";
        public string? Seen;
        protected override void OnWake() => Seen = Colour;
    }

    [Fact]
    public void What_a_template_makes_wakes_when_the_recipe_is_done()
    {
        Template.Register("Tests/Lamp", thing =>
        {
            // Add comes before the colour. If the lamp woke at once, as outside a recipe, Seen
            // would be empty.
            var lamp = thing.Add<Lamp>();
            lamp.Colour = "red";
            new SceneObject("Shade", thing).Add<Lamp>().Colour = "blue";
        });
        Template.Register("Tests/Broken", thing => throw new InvalidDataException("on purpose"));
        var garage = new SceneObject("Garage");
        var made = Template.Create("Tests/Lamp", garage)!;
        Assert.Equal(["red", "blue"], made.GetInChildren<Lamp>().Select(lamp => lamp.Seen));

        // The recipe's exception reaches the caller, and the half-made object must not stay in the
        // garage: its one child is the lamp made before.
        Assert.Throws<InvalidDataException>(() => Template.Create("Tests/Broken", garage));
        Play();
        Assert.Equal(1, garage.Transform.ChildCount);
    }

    private sealed class Hand : Component
    {
        public readonly List<string> Moments = [];
        /// <summary>
        /// Add and Remove each make a new delegate, but two for the same method and object are
        /// equal, so the right one can be found again.
        /// </summary>
        protected override void OnEnabled() => Loop.Add(Phase.Pose, Reach);
        protected override void OnDisabled() => Loop.Remove(Phase.Pose, Reach);
        protected override void OnLateFrame() => Moments.Add("late");
        private void Reach()
        {
            Moments.Add("reach");
            // The first reach leaves two notes and passes. The second finds five, after late,
            // reach, look, late and its own, and throws once it has written.
            if (Moments.Count > 2) throw new InvalidOperationException("cramp");
        }
    }

    [Fact]
    public void Limbs_reach_between_late_frames_and_cameras_and_a_fault_there_names_the_limb()
    {
        Expect("Hand on Driver");
        var hand = new SceneObject("Driver").Add<Hand>();
        // Kept in a variable because Remove needs the same delegate that was added.
        Action look = () => hand.Moments.Add("look");
        Loop.Add(Phase.View, look);
        Play(2);
        Loop.Remove(Phase.View, look);
        // The second look shows that a fault in one phase doesn't hold up the next.
        Assert.Equal(["late", "reach", "look", "late", "reach", "look"], hand.Moments);
    }

    /// <summary>Another test, which does not announce the error that comes.</summary>
    private sealed class CarelessTest : FreshGame;

    [Fact]
    public void A_test_fails_on_an_error_that_it_did_not_announce_and_on_an_announced_one_that_stays_away()
    {
        // Made before the fault, so that it is there to notice it. The announcement below counts
        // only for the test that makes it: the careless one fails on Dispose, this one passes.
        var careless = new CarelessTest();
        new SceneObject("Broken").Add<Faulty>();
        Expect("Faulty on Broken");
        Play();
        Assert.Contains("Faulty on Broken", Assert.ThrowsAny<Exception>(careless.Dispose).Message);

        var wrong = new FaultWatch();
        // The other way round: a fault that was announced but never came is an error too, or a
        // stale announcement would go unnoticed.
        wrong.Announce("Another fault");
        Assert.Contains("Another fault", Assert.ThrowsAny<Exception>(wrong.End).Message);
    }

    [Fact]
    public void A_child_moved_to_another_parent_keeps_its_place_in_the_world()
    {
        var old = new SceneObject("Old");
        old.Transform.SetPose(new Vector3(5, 0, 1), Maths.FromAngles(0, 90, 0));
        old.Transform.LocalScale = new Vector3(2);
        var next = new SceneObject("New");
        next.Transform.SetPose(new Vector3(-3, 2, 0), Maths.FromAngles(20, 0, 45));
        var child = new SceneObject("Child", old);
        child.Transform.LocalPosition = new Vector3(0, 0, 1);
        // The local step of 1 is doubled by the scale and turned from +Z to +X, so 5 becomes 7.
        Assert.True(Vector3.Distance(new Vector3(7, 0, 1), child.Transform.Position) < 1e-4f);

        var before = (child.Transform.Position, child.Transform.Rotation, child.Transform.Scale);
        // Setting the parent has to work out new local values, since the new parent differs in
        // place, turn and scale.
        child.Transform.Parent = next.Transform;
        Assert.True(Vector3.Distance(before.Position, child.Transform.Position) < 1e-4f);
        Assert.True(Maths.Angle(before.Rotation, child.Transform.Rotation) < 0.1f);
        Assert.True(Vector3.Distance(before.Scale, child.Transform.Scale) < 1e-4f);

        // Shows that the child really hangs on the new parent and doesn't just stand in the right
        // place.
        next.Transform.Position += Vector3.UnitY;
        Assert.True(Vector3.Distance(before.Position + Vector3.UnitY, child.Transform.Position) < 1e-4f);
        // A parent can't become the child of its own child; such a ring would have no top.
        Assert.Throws<InvalidOperationException>(() => next.Transform.Parent = child.Transform);
    }
}
