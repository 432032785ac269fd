/*
 * Checks doors, boxes, liquids, rings and passing ships. The tests build one prop, set its fields
 * in the action given to Add, let time run and look at what it shows. The door and the box report
 * through events, which are written to the list told, so that their order and number can be
 * compared. Walker builds the people for the door: a small body with a Figure, which tells the
 * zone whether somebody is on foot.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.World.Props;

namespace Orvo.Tests.Game.World.Props;

/// <summary>What stands on maps and moves by itself, or for whoever comes near.</summary>
public sealed class PropTests : FreshGame
{
    /// <summary>
    /// xUnit makes a new object of the class for each test, so the list starts empty.
    /// </summary>
    private readonly List<string> told = [];

    [Fact]
    public void A_door_opens_for_the_first_who_comes_and_closes_behind_the_last()
    {
        var zone = new SceneObject("Zone").Add<BoxCollider>(static box => (box.IsTrigger, box.Size) = (true, new Vector3(10))).Object.Add<CustomTriggerZone>();
        zone.OnTriggerEnterEvent += () => told.Add("open");
        zone.OnTriggerExitEvent += () => told.Add("close");
        var (one, other, driver) = (Walker(), Walker(), Walker());
        // Somebody who does not walk must not open the door, nor keep it open.
        driver.IsWalking = false;
        // The driver comes and nothing happens, one opens the door, and other finds it open. When
        // one leaves, other is still inside, so the door closes only with the last step. The
        // driver stays in the zone all the time.
        foreach (var (who, x) in new[] { (driver, 0f), (one, 0), (other, 2), (one, 40), (other, 40) })
        {
            who.Transform.Position = new Vector3(x, 0, 0);
            PlaySeconds(0.1);
        }
        Assert.Equal(["open", "close"], told);
    }

    [Fact]
    public void A_box_tells_each_moment_once_on_its_way_and_turns_back_where_it_is()
    {
        var share = 0f;
        var box = new SceneObject("Box").Add<ClownBoxController>(box =>
        {
            (box.OpensIn, box.ClosesIn, box.Pose) = (1, 1, at => share = at);
            (box.OpenMoments, box.CloseMoments) = ([(0, "lid"), (0.5f, "laugh"), (1, "out")], [(0.5f, "sigh"), (0, "shut")]);
        });
        box.OnEvent += told.Add;
        // A box that is closed already has no way to go and tells nothing.
        box.Close();
        PlaySeconds(0.2);
        Assert.Empty(told);
        box.Open();
        // A second call on the way must neither start again nor tell the lid twice.
        box.Open();
        PlaySeconds(1.5);
        Assert.Equal(["lid", "laugh", "out"], told);
        box.Close();
        PlaySeconds(0.3);
        // After 0.3 s of closing the share is about 0.7. On the way back up the laugh at 0.5 is
        // already behind, and only the end at 1 is passed again.
        box.Open();
        PlaySeconds(1);
        // The box was opened again before it came to the sigh.
        Assert.Equal(["lid", "laugh", "out", "out"], told);
        Assert.Equal(1, share);
    }

    [Fact]
    public void A_liquid_stands_level_and_a_vessel_without_volume_breaks_nothing()
    {
        // The volume is 1 × 2 × 3 = 6, and moving the mesh must not change it.
        Assert.Equal(6, Liquid.VolumeOfMesh(Shapes.Box(new Vector3(1, 2, 3)), Matrix4x4.CreateTranslation(40, 0, 9)), 0.001f);
        // The plane has no volume, and must still end with the same numbers as the box.
        foreach (var mesh in new[] { Shapes.Box(Vector3.One), Shapes.Plane(1, 1) })
        {
            var vessel = new SceneObject("Vessel").Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, new Material("Liquid")));
            vessel.Transform.Position = new Vector3(0, 3, 0);
            vessel.Object.Add<Liquid>();
            PlaySeconds(0.5);
            // The first three numbers point straight up and the last is the height with its sign
            // turned: a level surface at y = 3, where the vessel stands.
            Assert.Equal(new Vector4(0, 1, 0, -3), vessel.Material!.GetVector("_Plane"));
        }
    }

    [Fact]
    public void A_ring_is_gone_at_once_when_it_is_switched_off()
    {
        var ring = new SceneObject("Ring").Add<MeshRenderer>();
        var pulse = new SceneObject("Pulse").Add<RingPulse>(made => (made.Ring, made.Interval, made.Duration) = (ring, new Spread(0.3f, 0.1f), 5));
        Assert.False(ring.Enabled);
        PlaySeconds(0.6);
        Assert.True(ring.Enabled);
        // The pulse would last 5 seconds, and no time is played before the check, so the ring has
        // to go at the switch itself.
        pulse.Enabled = false;
        Assert.False(ring.Enabled);
    }

    [Fact]
    public void What_passes_by_comes_again_from_where_it_began()
    {
        // Ten metres at a speed of 10 take one second, and another second passes before the next
        // run.
        var ship = new SceneObject("Ship").Add<SimpleBackgroundMover>(static mover => (mover.Way, mover.Speed, mover.RepeatDelay) = (new Vector3(10, 0, 0), 10, 1));
        PlaySeconds(0.5);
        Assert.Equal(5, ship.Transform.Position.X, 0.5f);
        PlaySeconds(1);
        // At 1.5 s the ship waits out the delay, already back at its start.
        Assert.Equal(0, ship.Transform.Position.X);
        PlaySeconds(1);
        // At 2.5 s it is half a second into the second run. Whole frames make the turn a little
        // inexact.
        Assert.Equal(5, ship.Transform.Position.X, 0.6f);
    }

    private static Figure Walker()
    {
        var figure = new SceneObject("Somebody");
        // Far outside the door's zone, so that setting up the people sets nothing off.
        figure.Transform.Position = new Vector3(0, 0, 60);
        figure.Add<SphereCollider>(static body => body.Radius = 0.4f);
        figure.Add<Body>(static body => body.Kinematic = true);
        return figure.Add<Figure>();
    }

    private sealed class Figure : Component, IMatchAvatar
    {
        public bool IsLocal => true;
        /// <summary>
        /// Can be set, so that a test can make a driver out of a walker.
        /// </summary>
        public bool IsWalking { get; set; } = true;
        public Vector3 Velocity => Vector3.Zero;
    }
}
