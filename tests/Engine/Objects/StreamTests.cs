/*
 * Tests that R3 timers run on game time and frame streams on frames once Streams.Start has been
 * called.
 */
using R3;

namespace Orvo.Tests.Engine.Objects;

public sealed class StreamTests : FreshGame
{
    [Fact]
    public void Timers_and_frames_follow_the_game()
    {
        Streams.Start();
        var ticks = 0;
        var once = 0;
        var frames = 0;
        using var interval = Observable.Interval(TimeSpan.FromSeconds(0.1)).Subscribe(_ => ticks++);
        using var timer = Observable.Timer(TimeSpan.FromSeconds(0.25)).Subscribe(_ => once++);
        using var everyFrame = Observable.EveryUpdate().Subscribe(_ => frames++);
        Clock.Speed = 0.5f;
        PlaySeconds(1);
        // At half speed one real second is 0.5 s of game time: five intervals of 0.1 s, one timer
        // of 0.25 s, and 50 frames.
        Assert.Equal((5, 1, 50), (ticks, once, frames));
        Clock.Speed = 0;
        PlaySeconds(1);
        Assert.Equal(5, ticks);
        interval.Dispose();
        Clock.Speed = 1;
        PlaySeconds(1);
        Assert.Equal((5, 1), (ticks, once));
    }
}
