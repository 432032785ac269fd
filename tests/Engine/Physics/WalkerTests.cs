using Orvo.Engine.Physics;

namespace Orvo.Tests.Engine.Physics;

public sealed class WalkerTests : FreshGame
{
    private readonly Walker walker;

    public WalkerTests()
    {
        Block("Ground", new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60));
        walker = new SceneObject("Walker").Add<Walker>();
        walker.Transform.Position = new Vector3(0, 0.3f, 0);
        Walk(Vector3.Zero, 0.5f);
    }

    private static SceneObject Block(string name, Vector3 at, Vector3 size, float pitch = 0)
    {
        var block = new SceneObject(name);
        block.Transform.SetPose(at, Maths.FromAngles(pitch, 0, 0));
        block.Add<BoxCollider>(box => box.Size = size);
        return block;
    }

    private void Walk(Vector3 speed, float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame)
        {
            Play();
            walker.Move((speed + new Vector3(0, -4, 0)) * Frame);
        }
    }

    [Fact]
    public void A_walker_stands_climbs_steps_and_slides_along_walls()
    {
        Assert.True(walker.IsGrounded);
        Assert.Equal(0.02f, walker.Transform.Position.Y, 0.02f);

        Block("Step", new Vector3(0, 0.125f, 3), new Vector3(10, 0.25f, 2));
        Walk(new Vector3(0, 0, 3), 1);
        Assert.Equal(0.27f, walker.Transform.Position.Y, 0.03f);
        Assert.Equal(3, walker.Velocity.Z, 0.3f);
        Walk(new Vector3(0, 0, 3), 1);
        Assert.Equal(0.02f, walker.Transform.Position.Y, 0.03f);

        Block("Wall", new Vector3(0, 2, 8), new Vector3(40, 4, 0.4f));
        var ran = "";
        walker.RanInto += (hit, _) => ran = hit.Collider.Object.Name;
        Walk(new Vector3(2, 0, 3), 2);
        Assert.Equal("Wall", ran);
        // The wall's face, less the walker's radius of 0.3 m and the 2 cm that he keeps from everything.
        Assert.Equal(7.8f - 0.32f, walker.Transform.Position.Z, 0.05f);
        Assert.Equal(4, walker.Transform.Position.X, 0.3f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-0.01f)]
    [InlineData(-0.2f)]
    public void A_walker_walks_on_from_wherever_it_was_put(float height)
    {
        walker.Object.Get<Body>()!.Position = new Vector3(5, height, 0);
        Walk(new Vector3(0, 0, 2), 1);
        Assert.Equal(2, walker.Transform.Position.Z, 0.1f);
        Assert.Equal(0.02f, walker.Transform.Position.Y, 0.02f);
        Assert.True(walker.IsGrounded);
    }

    [Fact]
    public void A_walker_climbs_gentle_slopes_only()
    {
        Block("Gentle", new Vector3(0, 0, 5), new Vector3(6, 0.2f, 8), pitch: -25);
        Walk(new Vector3(0, 0, 2), 4);
        Assert.True(walker.Transform.Position.Y > 0.7f);

        walker.Object.Get<Body>()!.Position = new Vector3(20, 0.05f, 0);
        Block("Steep", new Vector3(20, 0, 5), new Vector3(6, 0.2f, 8), pitch: -65);
        Walk(new Vector3(0, 0, 2), 4);
        Assert.True(walker.Transform.Position.Y < 0.6f, $"It climbed to {walker.Transform.Position}.");
    }

    [Fact]
    public void Without_collision_detection_only_triggers_notice_a_walker()
    {
        var zone = new SceneObject("Zone");
        zone.Add<BoxCollider>(box => (box.Size, box.IsTrigger) = (new Vector3(3), true));
        var visitors = zone.Add<Visitors>();
        Assert.True(PhysicsWorld.Ray(new Vector3(0, 1, -5), Vector3.UnitZ, 10, out var hit) && hit.Collider.Object == walker.Object);
        walker.DetectsCollisions = false;
        Play(2);
        Assert.False(PhysicsWorld.Ray(new Vector3(0, 1, -5), Vector3.UnitZ, 10, out _));
        Assert.Equal(1, visitors.Count);
    }

    private sealed class Visitors : Component
    {
        public int Count { get; private set; }
        protected override void OnTriggerEnter(Collider other) => Count++;
    }
}
