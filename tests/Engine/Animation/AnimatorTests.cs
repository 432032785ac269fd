/*
 * Plays animations on a small figure and checks the rotation of its arm and the order of the
 * events. Most tests give their states to Begin, which builds the plan, adds an Animator to the
 * figure and writes what it reports into a list. Then they set numbers or switches, let game time
 * pass with Play or PlaySeconds from the base class, and compare. The last test needs no Animator:
 * it solves a Limb directly.
 */
using Orvo.Engine.Animation;

namespace Orvo.Tests.Engine.Animation;

public class AnimatorTests : FreshGame
{
    private readonly SceneObject figure;
    private readonly Transform arm;
    /// <summary>
    /// Holds "+Name" for a state entered, "-Name" for one left, and an event's name with its
    /// weight, in the order in which they came.
    /// </summary>
    private readonly List<string> told = [];

    public AnimatorTests()
    {
        figure = new SceneObject("Figure");
        // The arm hangs two levels below the figure, at the path "Body/Arm" that most tracks name.
        arm = new SceneObject("Arm", new SceneObject("Body", figure)).Transform;
    }

    /// <summary>
    /// The first state given is the one in which the animator begins. The handlers are added before
    /// the plan is set, so that entering this state is noted too.
    /// </summary>
    private Animator Begin(params AnimatorState[] states)
    {
        var plan = new AnimatorPlan();
        foreach (var state in states) plan.Add(state);
        var animator = figure.Add<Animator>();
        animator.Entered += state => told.Add("+" + state.Name);
        animator.Exited += state => told.Add("-" + state.Name);
        animator.ClipEvent += (name, weight) => told.Add($"{name} {weight:0.0}");
        animator.Plan = plan;
        return animator;
    }

    /// <summary>
    /// A clip that turns the arm about the Z axis from rest to the angle over its length.
    /// </summary>
    private static Clip Raise(string name, float angle, float length = 1, bool loops = true, params ClipEvent[] events) =>
        new(name, length, loops) { Tracks = [new ClipTrack("Body/Arm") { Turns = [Quaternion.Identity, Maths.FromAngles(0, 0, angle)] }], Events = events };

    [Fact]
    public void A_state_ends_before_the_next_begins_and_an_unknown_one_changes_nothing()
    {
        // Wave lasts 1 s and has 2 rounds, so it is still on after 1.5 s and over after 2. Its
        // exit has no condition and leads to Stand, which goes on to Sit once "Sits" is true.
        // "Fly" leaves no trace in the list.
        var animator = Begin(new AnimatorState("Stand", Raise("stand", 0)) { Exits = [new("Sit", static animator => animator.GetBool("Sits"))] },
            new AnimatorState("Sit", Raise("sit", 20)), new AnimatorState("Wave", Raise("wave", 60, loops: false)) { Exits = [new("Stand")], Rounds = 2 });
        Assert.False(animator.Play("Fly"));
        Assert.True(animator.Play("Wave"));
        PlaySeconds(1.5f);
        Assert.Equal("Wave", animator.State!.Name);
        PlaySeconds(0.5f);
        animator.SetBool("Sits", true);
        PlaySeconds(0.1f);
        Assert.Equal(["+Stand", "-Stand", "+Wave", "-Wave", "+Stand", "-Stand", "+Sit"], told);
    }

    /// <summary>
    /// The clips stand at 0, 1 and 3. A speed of 2 is half way from 1 to 3 and gives (40 + 80) / 2
    /// = 60 degrees; 9 lies beyond the last and keeps its 80.
    /// </summary>
    [Theory]
    [InlineData(0, 20)]
    [InlineData(1, 40)]
    [InlineData(0.5f, 30)]
    [InlineData(2, 60)]
    [InlineData(9, 80)]
    public void Movements_blend_by_the_value_of_a_number(float speed, float expected)
    {
        var animator = Begin(new AnimatorState("Go", Motion.Blend("Speed", (0, Pose(20)), (1, Pose(40)), (3, Pose(80)))));
        animator.SetFloat("Speed", speed);
        PlaySeconds(0.1f);
        Assert.Equal(expected, Maths.Angle(Quaternion.Identity, arm.LocalRotation), 0.5f);

        // With a single key the pose stays the same throughout the clip, so the angle depends on
        // the blend alone. The track names just "Arm", without the body above it, and must find it
        // all the same.
        static Clip Pose(float angle) => new("pose", 1, true) { Tracks = [new ClipTrack("Arm") { Turns = [Maths.FromAngles(0, 0, angle)] }] };
    }

    [Fact]
    public void Events_of_a_clip_come_once_a_round_with_its_share_in_the_movement()
    {
        // At 0.7 between stand at 0 and walk at 1, walk has a share of 0.7, which the event
        // carries. The clip is 1 s long and the event lies in its middle, so 3 s bring it three
        // times.
        var animator = Begin(new AnimatorState("Walk", Motion.Blend("Speed", (0, Raise("stand", 0)), (1, Raise("walk", 30, events: new ClipEvent(0.5f, "Step"))))));
        animator.SetFloat("Speed", 0.7f);
        PlaySeconds(3);
        Assert.Equal(["+Walk", "Step 0.7", "Step 0.7", "Step 0.7"], told);
    }

    [Fact]
    public void A_damped_number_gets_there_smoothly_and_a_hidden_figure_keeps_its_pose_while_time_goes_on()
    {
        var animator = Begin(new AnimatorState("Go", Raise("go", 90)));
        for (var i = 0; i < 30; i++)
        {
            // The number is set anew in each frame, and each call brings it only a part of the way
            // to 1. The id made from "Speed" and the name itself lead to the same number.
            animator.SetFloat(Animator.Id("Speed"), 1, 0.2f);
            Play();
            if (i == 5) Assert.InRange(animator.GetFloat("Speed"), 0.1f, 0.7f);
        }
        Assert.InRange(animator.GetFloat("Speed"), 0.9f, 1);
        var (pose, time) = (arm.LocalRotation, animator.NormalizedTime);
        // The renderer listed here has nothing to draw, so the figure counts as unseen: the arm
        // stays as it is while the time of the state moves on.
        animator.Shows = [new SceneObject("Unseen").Add<Orvo.Engine.Graphics.MeshRenderer>()];
        PlaySeconds(0.3f);
        Assert.Equal(pose, arm.LocalRotation);
        Assert.True(animator.NormalizedTime > time + 0.2f);
    }

    /// <summary>
    /// The figure is shown either by a posted action or by a Door late in the frame, after the
    /// animators' turn. In both cases a single frame must be enough for the pose.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_figure_that_appears_has_its_pose_in_the_first_picture(bool isEarly)
    {
        var hanging = Maths.FromAngles(0, 0, 70);
        Begin(new AnimatorState("Hang", new Clip("hang", 1) { Tracks = [new ClipTrack("Body/Arm") { Turns = [hanging, hanging] }] })).Shows =
            [new SceneObject("Skin", figure).Add<Orvo.Engine.Graphics.MeshRenderer>()];
        figure.Active = false;
        PlaySeconds(0.1f);
        if (isEarly) Loop.Post(() => figure.Active = true);
        else new SceneObject("Door").Add<Door>().Opens = figure;
        Play();
        Assert.Equal(70, Maths.Angle(Quaternion.Identity, arm.LocalRotation), 0.5f);
    }

    [Fact]
    public void After_a_rebind_the_new_arm_moves_and_not_the_one_that_it_replaced()
    {
        var hanging = Maths.FromAngles(0, 0, 70);
        var animator = Begin(new AnimatorState("Hang", new Clip("hang", 1) { Tracks = [new ClipTrack("Body/Arm") { Turns = [hanging, hanging] }] }));
        // This frame lets the animator take hold of the first arm. Only then does the test show
        // that Rebind looks up "Body/Arm" again and finds the new one.
        Play();
        arm.Parent!.Object.Destroy();
        var other = new SceneObject("Arm", new SceneObject("Body", figure)).Transform;
        animator.Rebind();
        PlaySeconds(0.1f);
        Assert.Equal(70, Maths.Angle(Quaternion.Identity, other.LocalRotation), 0.5f);
    }

    /// <summary>Shows an object late in a frame, when animators have had their turn.</summary>
    private sealed class Door : Component
    {
        /// <summary>
        /// Has to be set right after the component is added, since OnStart and OnLateFrame both use
        /// it.
        /// </summary>
        public SceneObject Opens = null!;
        protected override void OnLateFrame() => Opens.Active = true;
        protected override void OnStart() => Opens.Active = false;
    }

    [Fact]
    public void An_arm_reaches_its_target_with_the_elbow_towards_its_goal_and_stretches_when_it_is_too_far()
    {
        // Two bones of length 1 lie along X, so the limb reaches 2 at most.
        var upper = new SceneObject("Upper").Transform;
        var lower = Joint("Lower", upper, new(1, 0, 0));
        var hand = Joint("Hand", lower, new(2, 0, 0));
        var (target, goal) = (new SceneObject("Target").Transform, new SceneObject("Goal").Transform);
        // The target is about 1.41 away, so the elbow has to bend. It leaves the middle of the
        // line by √(1 − 0.5) ≈ 0.71, and the goal far below draws it down, hence Y below -0.5.
        target.SetPose(new Vector3(1, 0, 1), Maths.FromAngles(0, 90, 0));
        goal.Position = new Vector3(0.5f, -5, 0.5f);
        var limb = new Limb(upper, lower, hand, -Vector3.UnitZ) { Target = target, BendGoal = goal };
        limb.Solve(1);
        Assert.Equal(0, Vector3.Distance(target.Position, hand.Position), 0.001f);
        Assert.Equal(0, Maths.Angle(target.Rotation, hand.Rotation), 0.1f);
        Assert.True(lower.Position.Y < -0.5f);

        // At a distance of 9 the limb lies straight along Z with the hand at 2, and Missing tells
        // the remaining 7.
        target.Position = new Vector3(0, 0, 9);
        limb.Solve(1);
        Assert.Equal(7, limb.Missing, 0.1f);
        Assert.Equal(0, Vector3.Distance(new Vector3(0, 0, 2), hand.Position), 0.1f);

        static Transform Joint(string name, Transform above, Vector3 place)
        {
            var joint = new SceneObject(name, above.Object).Transform;
            joint.Position = place;
            return joint;
        }
    }
}
