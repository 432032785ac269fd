/*
 * Feeds MapClock.Lead a shifted copy of the time by hand, then watches MapClock.Now and Share
 * while the game loop runs.
 */
using Orvo.Game.Match;

namespace Orvo.Tests.Game.Match;

/// <summary>The clock by which things on a map move alike for all players.</summary>
public sealed class MapClockTests : FreshGame
{
    [Theory]
    [InlineData(0.1)]
    [InlineData(-0.9)]
    [InlineData(4)]
    public void A_map_clock_that_is_late_or_early_joins_the_others_without_a_leap(double late)
    {
        var (time, others) = (100.0, 100 + late);
        for (var second = 0.0; second < 30; second += Clock.PhysicsStep)
        {
            var next = MapClock.Lead(time, others += Clock.PhysicsStep);
            // A clock 4 s late gains at most 0.51 of a step per step, so it needs nearly 8 of the
            // 30 s, and an early one slows down but never runs backwards.
            Assert.InRange(next - time, Clock.PhysicsStep * 0.49, Clock.PhysicsStep * 1.51);
            time = next;
        }
        Assert.Equal(others, time, 0.02);
    }

    [Fact]
    public void Things_on_the_map_clock_move_evenly_however_frames_and_physics_steps_fall()
    {
        const double Frame = 1 / 72.0;
        Loop.Advance(1);
        for (var i = 0; i < 200; i++)
        {
            var before = MapClock.Now;
            Loop.Advance(Frame);
            Assert.Equal(Frame, MapClock.Now - before, 1e-4);
        }
        Assert.Equal((float)(MapClock.Now % 7 / 7), MapClock.Share(7), 1e-6f);
    }
}
