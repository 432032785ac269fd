/*
 * Steers the avatar by key states and checks his speed, heading, jumps and return after a fall.
 * The constructor builds a camera, a floor and a walker, then plays one second so that each test
 * begins with him standing near the origin. A key that is fed as pressed stays down until it is
 * fed as released, so tests set keys, play time and then compare Place.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Physics;
using Orvo.Game.People;
using Orvo.Game.People.Movement;
using Orvo.Game.People.Walking;

namespace Orvo.Tests.Game.People;

/// <summary>The player's avatar on foot, by keyboard: the view looks north.</summary>
public sealed class WalkingTests : FreshGame
{
    private readonly ThirdPersonController walking;

    public WalkingTests()
    {
        new SceneObject("Camera").Add<Camera>();
        // The middle lies half a unit down, so the floor's top is at height 0. Its edges are 20
        // units from the origin, which the test of the fall relies on.
        Box(new Vector3(40, 1, 40), new Vector3(0, -0.5f, 0));
        var avatar = CharacterFactory.Create(0);
        avatar.ComponentHelper.SetComponents(CharacterComponentHelper.StatesType.Walker);
        walking = avatar.ThirdPersonController;
        walking.Init();
        walking.Begin(Vector3.Zero);
        PlaySeconds(1);
    }

    private Vector3 Place => walking.Transform.Position;

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 6)]
    public void He_trots_where_the_view_looks_and_runs_with_shift(bool runs, float speed)
    {
        Devices.Feed(Key.LeftShift, runs);
        Devices.Feed(Key.W, true);
        // This second is for gathering speed and turning. The distance covered in the next one is
        // then the speed in units per second.
        PlaySeconds(1);
        var from = Place;
        PlaySeconds(1);
        Assert.InRange(Place.Z - from.Z, speed - 0.2f, speed + 0.1f);
        Assert.True(walking.Transform.Forward.Z > 0.99f);

        Devices.Feed(Key.W, false);
        Devices.Feed(Key.D, true);
        PlaySeconds(1);
        // A forward part above 0.99 allows about eight degrees of deviation.
        Assert.True(walking.Transform.Forward.X > 0.99f);
    }

    [Fact]
    public void He_walks_up_a_ramp_and_jumps_as_high_as_his_hip_once_for_each_press()
    {
        // Tilted by 20 degrees, the ramp's near end sinks below the floor and its far end rises,
        // so he meets a slope and no step.
        var ramp = Box(new Vector3(4, 1, 10), new Vector3(0, 0.35f, 8));
        ramp.Transform.Rotation = Maths.FromAngles(-20, 0, 0);
        Devices.Feed(Key.W, true);
        PlaySeconds(3);
        Devices.Feed(Key.W, false);
        PlaySeconds(1);
        Assert.True(Place.Y > 1 && walking.Grounded, $"He stands at {Place}.");

        var (ground, jumps, highest) = (Place.Y, 0, 0f);
        walking.Jumped += () => jumps++;
        // The key stays down for the whole two seconds, so a count of one also shows that holding
        // it does not repeat the jump.
        Devices.Feed(Key.Space, true);
        for (var time = 0f; time < 2; time += Frame)
        {
            Play();
            highest = Math.Max(highest, Place.Y - ground);
        }
        Assert.Equal(1, jumps);
        Assert.InRange(highest, 1, 1.25f);
        Assert.Equal(ground, Place.Y, 0.1f);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(144)]
    public void He_jumps_equally_high_at_every_frame_rate(int frames)
    {
        var highest = 0f;
        Devices.Feed(Key.Space, true);
        for (var frame = 0; frame < frames; frame++)
        {
            // Both cases play one second in all, in steps of about 0.067 or 0.007 seconds. The
            // peak is read between frames, hence the tolerance.
            Play(seconds: 1.0 / frames);
            highest = Math.Max(highest, Place.Y);
        }
        Assert.Equal(1.2f, highest, 0.04f);
    }

    [Fact]
    public void A_player_who_falls_off_the_map_is_back_where_he_last_stood_within_eight_seconds()
    {
        Devices.Feed(Key.W, true);
        // At 3 units per second the edge is about seven seconds away. The limit of 15 keeps the
        // loop from running forever if he never leaves the floor.
        for (var time = 0f; walking.Grounded && time < 15; time += Frame) Play();
        Devices.Feed(Key.W, false);
        PlaySeconds(3);
        Assert.True(Place.Y < -30);
        PlaySeconds(5);
        // A place beyond 19 shows that he returns close to the edge he left and not to the origin
        // where he began.
        Assert.True(walking.Grounded && MathF.Abs(Place.Y) < 0.1f && Place.Z > 19, $"He is at {Place}.");
    }

    private static SceneObject Box(Vector3 size, Vector3 middle)
    {
        var box = new SceneObject("Box");
        box.Transform.Position = middle;
        box.Add<BoxCollider>(collider => collider.Size = size);
        return box;
    }
}
