using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;

namespace Orvo.Tests.Engine.Physics;

/// <summary>Ground of thousands of triangles, which comes into the world in one go.</summary>
public sealed class GroundTests : FreshGame
{
    private const int Side = 60;

    private static float Height(float x, float z) => MathF.Sin(x * 0.3f) + MathF.Cos(z * 0.2f);

    private static MeshCollider Hills(float left)
    {
        var places = new Vector3[Side * Side];
        for (var i = 0; i < places.Length; i++) places[i] = new Vector3(i % Side, Height(i % Side, i / Side), i / Side);
        var triangles = new List<int>();
        for (var i = 0; i < Side * (Side - 1); i++)
            if (i % Side < Side - 1) triangles.AddRange([i, i + Side, i + 1, i + 1, i + Side, i + Side + 1]);
        var hills = new SceneObject("Hills");
        hills.Transform.Position = new Vector3(left, 0, 0);
        return hills.Add<MeshCollider>(ground => ground.Mesh = new Mesh { Positions = places, Triangles = [[.. triangles]] });
    }

    private static Body Ball(Vector3 at)
    {
        var ball = new SceneObject("Ball");
        ball.Transform.Position = at;
        ball.Add<SphereCollider>();
        return ball.Add<Body>();
    }

    /// <summary>The number of places where a ray from above does not find the hills at their height.</summary>
    private static int Holes(MeshCollider hills, Body ball)
    {
        var holes = 0;
        for (var x = 0.25f; x < Side - 1; x += 0.5f)
            for (var z = 0.25f; z < Side - 1; z += 0.5f)
            {
                var place = hills.Transform.Position + new Vector3(x, 0, z);
                if (!PhysicsWorld.Ray(place with { Y = 20 }, -Vector3.UnitY, 40, out var hit, without: ball) || hit.Collider != hills
                    || MathF.Abs(hit.Point.Y - Height(x, z)) > 0.05f) holes++;
            }
        return holes;
    }

    [Fact]
    public void A_body_that_was_there_first_lands_on_hills_added_later_and_falls_when_they_go()
    {
        var step = new SceneObject("Step");
        step.Transform.Position = new Vector3(30, 6, 30);
        step.Add<BoxCollider>();
        var ball = Ball(new Vector3(30, 7.1f, 30));
        PlaySeconds(3);
        Assert.True(ball.IsAsleep);

        var (first, second) = (Hills(0), Hills(Side));
        step.Destroy();
        Assert.Equal(0, Holes(first, ball) + Holes(second, ball));
        PlaySeconds(3);
        Assert.InRange(ball.Transform.Position.Y, -2, 3);

        first.Object.Destroy();
        Assert.Equal(0, Holes(second, ball));
        PlaySeconds(2);
        Assert.True(ball.Transform.Position.Y < -5);
    }

    [Fact]
    public void The_hills_of_a_scene_go_with_it_and_the_next_one_has_its_own()
    {
        MeshCollider hills = null!;
        Scenes.Register("Valley", () => hills = Hills(0));
        Scenes.Register("Sea", static () => { });
        for (var round = 0; round < 2; round++)
        {
            Scenes.Load("Valley");
            var ball = Ball(new Vector3(30, 5, 30));
            PlaySeconds(2);
            Assert.Equal(0, Holes(hills, ball));
            Assert.InRange(ball.Transform.Position.Y, -2, 3);
            Scenes.Load("Sea");
            Assert.False(PhysicsWorld.Ray(new Vector3(30, 20, 30), -Vector3.UnitY, 40, out _));
        }
    }
}
