namespace Orvo.Desktop;

/// <summary>Notices that the computer slept: then a clock that beats beside the game stood still, too, which a long frame cannot do.</summary>
internal sealed class SleepWatch : IDisposable
{
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(1), Longest = TimeSpan.FromSeconds(30);

    private readonly Timer heart;
    private readonly Lock counting = new();
    private DateTime last = DateTime.UtcNow;
    private bool seen;

    public SleepWatch() => heart = new Timer(_ => Count(), null, Beat, Beat);

    /// <summary>Tells each sleep once.</summary>
    public bool WasSeen()
    {
        lock (counting)
        {
            // Until the next beat the player could hear of a lost line, and not why.
            Count();
            var told = seen;
            seen = false;
            return told;
        }
    }

    public void Dispose() => heart.Dispose();

    // The time on the wall goes on while a computer sleeps; other clocks may not.
    private void Count()
    {
        lock (counting)
        {
            var now = DateTime.UtcNow;
            if (now - last > Longest) seen = true;
            last = now;
        }
    }
}
