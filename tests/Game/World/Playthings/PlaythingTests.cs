/*
 * Checks things that act on bodies through physics: a zone that slows them, a ball on a chain, a
 * fort that rebuilds itself and blocks that come to rest. These tests build a small scene, give a
 * body a speed, let time run and compare speeds or places, often the extremes seen on the way.
 * Flat figures, fugitives and lost balls are decided by plain functions, which are called here
 * with numbers and without a scene.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Props;
using Orvo.Game.World.Activities;
using Orvo.Game.World.Playthings;
using Orvo.Game.World.Props;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.World.Playthings;

/// <summary>Things in the streets that move others, and the fugitive of a chase.</summary>
public sealed class PlaythingTests : TestTrack
{
    [Fact]
    public void In_thick_air_a_body_moves_slowly_and_behind_it_has_its_speed_back()
    {
        new SceneObject("Zone").Add<SphereCollider>(static zone => (zone.Radius, zone.IsTrigger) = (5, true)).Object.Add<TimeFreezer>();
        var body = new SceneObject("Thing").Add<SphereCollider>(static round => round.Radius = 0.5f).Object.Add<Body>(static body => body.UsesGravity = false);
        // A body with two colliders has left as soon as the first of them leaves.
        body.Object.Add<BoxCollider>(static shell => (shell.Size, shell.Center) = (new Vector3(0.5f), new Vector3(0, 0, -1)));
        // Three metres before the edge of the zone, so the body comes in at its full speed.
        body.Place(new Vector3(0, 0, -8), Quaternion.Identity);
        body.Velocity = new Vector3(0, 0, 10);
        var slowest = 10f;
        for (var time = 0f; time < 3; time += 0.02f)
        {
            PlaySeconds(0.02);
            // The low speed lasts only while the body is inside, so it has to be caught on the
            // way.
            slowest = Math.Min(slowest, body.Velocity.Z);
        }
        // Inside, 10 m/s become 5. Behind the zone nearly all of it is back, 9.8 after rounding.
        Assert.Equal((5, 9.8f), (MathF.Round(slowest, 2), MathF.Round(body.Velocity.Z, 2)));
    }

    /// <summary>
    /// With a radius of 12, a car at 60 is out of the zone and one at 4 is in it.
    /// </summary>
    [Theory]
    [InlineData(60)]
    [InlineData(4)]
    public void A_car_that_is_put_back_out_of_thick_air_or_into_it_stands_still(float away)
    {
        Ground();
        new SceneObject("Zone").Add<SphereCollider>(static zone => (zone.Radius, zone.IsTrigger) = (12, true)).Object.Add<TimeFreezer>();
        var car = Car(at: new Vector3(0, 0, -20));
        car.RigidBody.Velocity = new Vector3(0, 0, 30);
        // The edge is 8 m away and the far side 32 m, so after one second at 30 m/s or less the
        // car is still in the zone when it is put back.
        PlaySeconds(1);
        car.Respawn(new Transformation(new Vector3(0, 0, away), Quaternion.Identity));
        PlaySeconds(2);
        // A zone that gave the car back the speed it had taken would send it off from its new
        // place.
        Assert.InRange(car.RigidBody.Position.Z, away - 0.5f, away + 0.5f);
    }

    [Fact]
    public void A_ball_on_a_chain_swings_back_and_never_further_than_its_chain()
    {
        var ball = new SceneObject("Ball").Add<SphereCollider>().Object.Add<Body>(static body => body.Mass = 450);
        ball.Object.Add<SpringJoint>(static chain => (chain.ConnectedAnchor, chain.Length) = (new Vector3(0, 6, 0), 6));
        // Lets the ball come to rest at the end of its chain before it is pushed.
        PlaySeconds(0.5);
        ball.Velocity = new Vector3(6, 0, 0);
        var (longest, right, left) = (0f, 0f, 0f);
        for (var time = 0f; time < 12; time += 0.1f)
        {
            PlaySeconds(0.1);
            longest = Math.Max(longest, Vector3.Distance(ball.Position, new Vector3(0, 6, 0)));
            (right, left) = (Math.Max(right, ball.Position.X), Math.Min(left, ball.Position.X));
        }
        // The chain is a spring and may give a little beyond its 6 m.
        Assert.InRange(longest, 5.9f, 6.5f);
        // A push of 6 m/s lifts the ball by about 1.8 m, which on a chain of 6 m is about 4.3 m to
        // the side. The swing back may be smaller.
        Assert.True(right is > 3 and < 5 && left is < -2 and > -5, $"It swings from {left:0.0} to {right:0.0}.");
    }

    [Theory]
    [InlineData(6)]
    [InlineData(13)]
    [InlineData(22)]
    [InlineData(60)]
    public void A_fort_that_a_car_has_pushed_over_stands_whole_again_and_then_is_silent(float speed)
    {
        Ground();
        var fort = new SnowFortDesign().Stand();
        // The blocks settle first, as their places now are the measure for everything that
        // follows.
        PlaySeconds(3);
        var blocks = fort.GetInChildren<CollisionHandler>().ToArray();
        var places = Array.ConvertAll(blocks, static block => block.Transform.Position);
        var hits = 0;
        foreach (var block in blocks)
        {
            // Soft and hard hits are counted alike, since the fort must later make neither.
            block.OnLowVelocity += () => hits++;
            block.OnHighVelocity += () => hits++;
        }
        var car = Car(at: new Vector3(0.4f, 0, -5));
        // Time for 8 m at the given km/h and two seconds more: 4.8 + 2 s at 6 km/h, about 0.5 + 2
        // s at 60.
        for (var time = 0f; time < 2 + 8 / speed * 3.6f; time += Frame)
        {
            // The speed is set anew in every frame, so the blocks cannot stop a slow car. The
            // vertical part is left to gravity.
            car.RigidBody.Velocity = new Vector3(0, car.RigidBody.Velocity.Y, speed / 3.6f);
            Play();
        }
        Assert.True(Farthest() > 1 && hits > 0, $"The car moved nothing farther than {Farthest():0.00} m.");
        // Takes the car out of the way, so that it does not stand where blocks have to go.
        car.RigidBody.Place(new Vector3(80, 0, 0), Quaternion.Identity);
        PlaySeconds(80);
        // The hits so far belong to the crash and the rebuilding. From here on, one single hit
        // means that the fort does not rest.
        hits = 0;
        PlaySeconds(40);
        Assert.True(Farthest() < 0.08f && hits == 0, $"A block stands {Farthest():0.00} m off, and {hits} were hit.");

        // The distance of the block that is farthest from its place, so one stray block is enough
        // to fail.
        float Farthest() => blocks.Zip(places, static (block, place) => Vector3.Distance(block.Transform.Position, place)).Max();
    }

    [Fact]
    public void What_is_stacked_lies_still_where_it_lands_until_somebody_hits_it()
    {
        Ground();
        var block = new SceneObject("Block").Add<BoxCollider>().Object.Add<Body>(static body => body.Mass = 16);
        block.Object.Add<VelocityDisableOnCollision>();
        block.Place(new Vector3(0, 0.6f, 0), Quaternion.Identity);
        block.Velocity = new Vector3(5, 0, 0);
        PlaySeconds(0.3);
        // At 5 m/s the block would be 1.5 m away after 0.3 s. Less than 1 m shows that landing
        // took its speed.
        Assert.True(block.IsAsleep && block.Position.X < 1, $"It slides on at {block.Position}.");
        var other = new SceneObject("Other").Add<BoxCollider>().Object.Add<Body>(static body => body.Mass = 200);
        other.Place(block.Position - 2 * Vector3.UnitX, Quaternion.Identity);
        other.Velocity = new Vector3(8, 0, 0);
        PlaySeconds(1);
        // Sleeping must not nail the block down: a body of 200 kg at 8 m/s has to wake it and push
        // it on.
        Assert.True(block.Position.X > 2, $"It stays at {block.Position}.");
    }

    /// <summary>
    /// Five drawings cover half a turn, from 0 in front over 2 at the side to 4 behind. The other
    /// half uses the same drawings mirrored. The 0.01 puts the views from front and back just on
    /// the side that is not mirrored.
    /// </summary>
    [Theory]
    // Seen from the front, from behind, from its right and from its left.
    [InlineData(0.01f, 9, 0, false)]
    [InlineData(0.01f, -9, 4, false)]
    [InlineData(9, 0, 2, false)]
    [InlineData(-9, 0, 2, true)]
    public void A_flat_figure_shows_the_side_from_which_it_is_seen(float x, float z, int drawing, bool isMirrored) =>
        Assert.Equal((drawing, isMirrored), SetSpriteByCameraAngle.For(new Vector3(x, 2, z), drawings: 5));

    /// <summary>
    /// Courage sinks with distance and with time: full at 20 m in the beginning, at most 0.8 there
    /// after 200 seconds, and at most 0.6 at 400 m.
    /// </summary>
    [Theory]
    // The hunter right behind him, out of sight, and after a long chase.
    [InlineData(20, 0, 1, 1)]
    [InlineData(400, 0, 0.3f, 0.6f)]
    [InlineData(20, 200, 0.4f, 0.8f)]
    public void A_fugitive_drives_as_hard_as_he_has_to(float away, float seconds, float least, float most) => Assert.InRange(Fugitive.CourageAt(away, seconds), least, most);

    /// <summary>
    /// At 20 m a ball is lost only when it hardly moves, as one that rolls may be in play. At 1200
    /// m it is lost even while it moves, and at 5 m it may lie still.
    /// </summary>
    [Theory]
    [InlineData(5, 0, false)]
    [InlineData(20, 0.1f, true)]
    [InlineData(20, 3, false)]
    [InlineData(1200, 90, true)]
    public void A_ball_that_nobody_reaches_is_brought_back(float away, float moved, bool isLost) => Assert.Equal(isLost, FootballPitch.IsLost(away, moved));
}
