namespace Orvo.Desktop;

/// <summary>Notices that the computer slept: its clock beats beside the game, so it stops only with the computer and not in a long frame.</summary>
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
            // The next beat may be a second away, and until then the player would hear that the line is lost, but not why.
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
