using System.Diagnostics;

namespace Orvo.Tests.Online;

/// <summary>Plays frames beside a whole server, which runs by the real clock.</summary>
internal static class RealTime
{
    /// <param name="seconds">How long an idle computer may take. Frames are counted, so a busy one, which needs longer for each, gets more time.</param>
    public static void Until(Func<bool> condition, double seconds = 30)
    {
        for (var frames = 500 * seconds; !condition(); Frame())
            if (frames-- <= 0) throw new TimeoutException("It did not happen in time.");
    }

    /// <summary>Asks again and again. A busy computer may need minutes for what takes a moment.</summary>
    public static async Task Until(Func<Task<bool>> condition)
    {
        for (var watch = Stopwatch.StartNew(); !await condition(); await Task.Delay(50, TestContext.Current.CancellationToken))
            if (watch.Elapsed.TotalMinutes > 5) throw new TimeoutException("It did not happen in time.");
    }

    public static void For(double seconds)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds;) Frame();
    }

    private static void Frame()
    {
        Loop.Advance(0.004);
        Thread.Sleep(2);
    }
}
