using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;

namespace Orvo.Tests.Engine.Physics;

public sealed class NavigationTests : FreshGame
{
    private static void Block(Vector3 at, Vector3 size)
    {
        var block = new SceneObject("Block");
        block.Transform.Position = at;
        block.Add<BoxCollider>(box => box.Size = size);
    }

    [Fact]
    public void An_agent_finds_the_way_round_a_wall_and_arrives()
    {
        Block(new Vector3(0, -0.5f, 0), new Vector3(80, 1, 80));
        // A wall with one gap at its right end.
        Block(new Vector3(-10, 2, 0), new Vector3(80, 4, 2));
        var surface = NavSurface.Measure(new Bounds(new Vector3(-40, -2, -40), new Vector3(40, 10, 40)), cell: 1);
        var path = new List<Vector3>();
        Assert.True(surface.FindPath(new Vector3(0, 0, -20), new Vector3(0, 0, 20), path));
        Assert.Contains(path, corner => corner.X > 30);
        Assert.InRange(path.Count, 2, 8);
        Assert.Equal(new Vector3(0, 0, 20), path[^1]);

        var agent = new SceneObject("Agent").Add<NavAgent>(agent => (agent.Surface, agent.Speed, agent.MovesObject) = (surface, 8, true));
        Assert.True(agent.Warp(new Vector3(0, 0, -20)));
        agent.Destination = new Vector3(0, 0, 20);
        var length = agent.RemainingDistance;
        for (var time = 0f; time < 30 && agent.HasPath; time += Frame)
        {
            Play();
            Assert.True(agent.IsOnSurface, $"It left the ground at {agent.Transform.Position}.");
        }
        Assert.InRange(length, 70, 90);
        Assert.True(Vector3.Distance(agent.Transform.Position, new Vector3(0, 0, 20)) < 1);
    }

    [Fact]
    public void The_same_goal_keeps_its_path_until_the_agent_was_carried_away()
    {
        Block(new Vector3(0, -0.5f, 0), new Vector3(80, 1, 80));
        var surface = NavSurface.Measure(new Bounds(new Vector3(-40, -2, -40), new Vector3(40, 10, 40)), cell: 1);
        var agent = new SceneObject("Agent").Add<NavAgent>(agent => (agent.Surface, agent.Speed, agent.MovesObject) = (surface, 8, true));
        var goal = new Vector3(0, 0, 20);
        agent.Destination = goal;
        var begun = Clock.ThreadMilliseconds;
        for (var i = 0; i < 100_000; i++) agent.Destination = goal;
        var taken = Clock.ThreadMilliseconds - begun;
        Assert.True(taken < 500, $"100,000 times the same goal took {taken} ms.");
        for (var time = 0f; time < 10; time += Frame)
        {
            agent.Destination = goal;
            Play();
        }
        Assert.False(agent.HasPath);

        agent.Transform.Position = new Vector3(30, 0, -30);
        agent.Destination = goal;
        Assert.True(agent.HasPath);
    }

    [Fact]
    public void The_way_leads_through_a_tunnel_but_not_through_a_house()
    {
        var ground = Surface.Named("Road");
        Block(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40));
        foreach (var floor in Scenes.All<BoxCollider>()) floor.Surface = ground;
        new SceneObject("Roof").Add<MeshCollider>(roof =>
            roof.Mesh = new Mesh { Positions = [new(-20, 5, -5), new(-20, 5, 5), new(0, 5, 5), new(0, 5, -5)], Triangles = [[0, 1, 2, 0, 2, 3]] });
        Block(new Vector3(10, 2, 0), new Vector3(20, 6, 10));
        var surface = NavSurface.Measure(new Bounds(new Vector3(-20, -2, -20), new Vector3(20, 10, 20)), cell: 1,
            allows: collider => collider.Surface == ground);
        Assert.True(surface.IsOn(new Vector3(-10, 0, 0)));
        Assert.False(surface.IsOn(new Vector3(10, 0, 0)));
    }

    [Fact]
    public void Below_a_bridge_the_way_leads_out_between_its_walls_and_up_the_ramp()
    {
        Block(new Vector3(0, -0.5f, 0), new Vector3(100, 1, 100));
        Block(new Vector3(0, 4.5f, 0), new Vector3(24, 1, 24));
        // The nearest ground lies behind this wall.
        Block(new Vector3(9, 2, 0), new Vector3(1, 4, 24));
        var ramp = new SceneObject("Ramp");
        ramp.Transform.Position = new Vector3(0, 2.5f, 24.5f);
        ramp.Transform.Rotation = Maths.FromAngles(MathF.Atan(0.2f) * Maths.ToDegrees, 0, 0);
        ramp.Add<BoxCollider>(box => (box.Size, box.Center) = (new Vector3(8, 3, 25.5f), new Vector3(0, -1.5f, 0)));
        var surface = NavSurface.Measure(new Bounds(new Vector3(-45, -2, -45), new Vector3(45, 10, 45)), cell: 3, step: 0.9f);
        var (below, above, path) = (new Vector3(6, 0, 0), new Vector3(6, 5, 0), new List<Vector3>());

        Assert.True(surface.FindPath(below, above, path));
        Assert.Equal(above, path[^1]);
        Assert.True(path[0] is { Y: < 1 } and ({ X: < -12 } or { Z: < -12 or > 12 }), $"It begins at {path[0]}.");
        Assert.Contains(path, static corner => corner.Z > 30);

        Assert.True(surface.FindPath(above, below, path));
        Assert.Equal(below, path[^1]);
        Assert.True(path[^2] is { Y: < 1 } and ({ X: < -12 } or { Z: < -12 or > 12 }), $"It enters at {path[^2]}.");

        Assert.True(surface.FindPath(below, new Vector3(-6, 0, 5), path));
        Assert.Equal([new Vector3(-6, 0, 5)], path);
    }

    [Theory]
    [InlineData("ramp")]
    [InlineData("fence")]
    public void No_way_leads_through_the_low_side_of_a_ramp_or_a_thin_fence(string what)
    {
        Block(new Vector3(0, -0.5f, 0), new Vector3(80, 1, 80));
        if (what == "fence")
        {
            Block(new Vector3(0.1f, 0.5f, 0), new Vector3(0.1f, 1, 60));
        }
        else
        {
            // It rises by 0.15 a metre from its foot at z = 15, so that near it one cell is hardly higher than its neighbour.
            var ramp = new SceneObject("Ramp");
            ramp.Transform.Position = new Vector3(0, 2.25f, 0);
            ramp.Transform.Rotation = Maths.FromAngles(MathF.Atan(0.15f) * Maths.ToDegrees, 0, 0);
            ramp.Add<BoxCollider>(box => (box.Size, box.Center) = (new Vector3(12, 6, 42), new Vector3(0, -3, 0)));
        }
        var surface = NavSurface.Measure(new Bounds(new Vector3(-39, -2, -39), new Vector3(39, 10, 39)), cell: 3, step: 0.9f);
        var (path, goal) = (new List<Vector3>(), what == "ramp" ? new Vector3(0, 2.25f, 0) : new Vector3(15, 0, 0));
        Assert.True(surface.FindPath(new Vector3(-15, 0, 0), goal, path));
        var from = new Vector3(-15, 0, 0);
        foreach (var corner in path)
        {
            // Steps so short that none leaps over the fence or the ramp's side, which is at x = -6.
            for (var t = 0f; t <= 1; t += 0.005f)
            {
                var place = Vector3.Lerp(from, corner, t);
                if (what == "fence") Assert.False(MathF.Abs(place.X) < 0.5f && MathF.Abs(place.Z) < 28, $"It leads through the fence at {place}.");
                else if (from.X < -6 && corner.X > -6 && place.X is > -6.2f and < -5.8f) Assert.InRange(place.Z, 12.5f, 18);
            }
            from = corner;
        }
    }

    [Fact]
    public void What_cannot_be_reached_has_no_path()
    {
        Block(new Vector3(0, -0.5f, 0), new Vector3(20, 1, 20));
        Block(new Vector3(30, -0.5f, 0), new Vector3(20, 1, 20));
        Block(new Vector3(0, 2.5f, 5), new Vector3(4, 5, 4));
        var surface = NavSurface.Measure(new Bounds(new Vector3(-10, -2, -10), new Vector3(40, 10, 10)), cell: 1);
        var path = new List<Vector3>();
        Assert.False(surface.FindPath(Vector3.Zero, new Vector3(30, 0, 0), path));
        Assert.Empty(path);
        Assert.False(surface.IsOn(new Vector3(15, 0, 0)));
        Assert.True(surface.Nearest(new Vector3(13, 0, 0), 5, out var near) && near.X < 10);
    }
}
