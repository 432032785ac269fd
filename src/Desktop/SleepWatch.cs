namespace Orvo.Desktop;

/// <summary>Notices that the computer slept. Its timer runs on another thread than the game, so a long frame does not look like sleep.</summary>
internal sealed class SleepWatch : IDisposable
{
    /// <summary>How often the timer looks at the clock. A gap of more than <see cref="Longest"/> between two looks was sleep.</summary>
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(1), Longest = TimeSpan.FromSeconds(30);

    private readonly Timer heart;
    private readonly Lock looking = new();
    private DateTime last = DateTime.UtcNow;
    private bool seen;

    public SleepWatch() => heart = new Timer(_ => Look(), null, Beat, Beat);

    /// <summary>Whether the computer has slept since the last call.</summary>
    public bool WasSeen()
    {
        lock (looking)
        {
            // The next beat may be a second away, and until then the player would only be told that the connection is lost, but not why.
            Look();
            var told = seen;
            seen = false;
            return told;
        }
    }

    public void Dispose() => heart.Dispose();

    // By the date, because that goes on while a computer sleeps; other clocks may not.
    private void Look()
    {
        lock (looking)
        {
            var now = DateTime.UtcNow;
            if (now - last > Longest) seen = true;
            last = now;
        }
    }
}
