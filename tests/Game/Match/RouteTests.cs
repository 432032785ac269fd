/*
 * Checks how RouteProgress follows a driver from the places it is shown. The constructor chooses a
 * straight route and begins it 4 m before the first post, and each test then calls Look, alone or
 * through Drive, and reads the state left behind. Progress depends on the order of the looks, so a
 * leap and a steady drive to the same spot give different results.
 */
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Tests.Game.Match;

/// <summary>How far a driver has come on his route, and whether he has left it.</summary>
public class RouteTests
{
    private readonly RouteProgress progress = new();

    // 100 posts on each side of a straight road of 12 m, one every 8 m.
    public RouteTests()
    {
        var finish = new SceneObject("Finish").Transform;
        progress.Choose(new PathConfig { leftBorderSpline = Edge(-6), rightBorderSpline = Edge(6), finishPoint = finish });
        progress.Begin(new Vector3(0, 0, -4));

        // The last post stands at 99 * 8 = 792 m, so 400 m is about half of the route.
        static BorderSpline Edge(float x) => new([.. Enumerable.Range(0, 100).Select(i => new Vector3(x, 0, i * 8))]);
    }

    [Fact]
    public void Progress_grows_along_the_road_and_waits_for_a_driver_who_leaves_it()
    {
        Drive(0, 400);
        Assert.True(progress is { HasStarted: true, IsLost: false });
        Assert.Equal(0.5f, progress.Value, 0.02f);
        // With two wheels over the outer kerb one is still on the way; on the grass one is only beside it.
        progress.Look(new Vector3(7.5f, 0, 404));
        Assert.False(progress.IsLost);
        progress.Look(new Vector3(12, 0, 404));
        Assert.True(progress is { IsOnRoad: false, IsLost: true, IsBesideRoad: true });
        progress.Look(new Vector3(40, 0, 440));
        Assert.True(progress is { IsOnRoad: false, IsLost: true });
        Assert.Equal(0.5f, progress.Value, 0.02f);
    }

    [Fact]
    public void Turning_back_counts_only_after_some_posts()
    {
        Drive(0, 400);
        // Going back 44 m, between five and six posts, is still forgiven; 70 m is not.
        Drive(400, 356);
        Assert.False(progress.IsBackwards);
        Drive(356, 330);
        Assert.True(progress is { IsBackwards: true, IsLost: true });
    }

    [Fact]
    public void A_short_cut_brings_nothing_and_leads_back_to_where_it_began()
    {
        Drive(0, 200);
        // A leap of 70 m in one look, without leaving the road, is what makes it a cut.
        progress.Look(new Vector3(0, 0, 270));
        Assert.True(progress.IsCutting);
        // The driver is at 800 by now, yet the place returned lies near 200, where the cut began.
        var place = progress.PlaceToReturn(new Vector3(0, 0, 800));
        Assert.InRange(place.Position.Z, 190, 210);
        Assert.True(Vector3.Distance(Vector3.UnitZ, Vector3.Transform(Vector3.UnitZ, place.Rotation)) < 0.01f);
    }

    [Fact]
    public void Sliding_off_and_coming_back_farther_on_is_no_short_cut()
    {
        Drive(0, 200);
        // Small steps beside the road keep the link to it, so 284 of 792 m count.
        for (var z = 200; z <= 280; z += 4) progress.Look(new Vector3(20, 0, z));
        Assert.True(progress is { IsLost: true, IsBesideRoad: true });
        progress.Look(new Vector3(3, 0, 284));
        Assert.False(progress.IsLost);
        Assert.Equal(0.35f, progress.Value, 0.02f);
    }

    [Fact]
    public void A_driver_who_turns_away_before_the_start_is_lost_too()
    {
        progress.Look(new Vector3(0, 0, -12));
        Assert.True(progress is { HasStarted: false, IsLost: true });
    }

    private void Drive(float from, float to)
    {
        // Looks 21 times with both ends included, so 400 m are covered in steps of 20 m.
        for (var i = 0; i <= 20; i++) progress.Look(new Vector3(0, 0, Maths.Lerp(from, to, i / 20f)));
    }
}
