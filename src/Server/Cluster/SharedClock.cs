using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Cluster;

/// <summary>
/// The time of the database that servers share. Their own clocks may be minutes apart, and a pass that one gives out for a minute has to open
/// the others.
/// </summary>
internal sealed class SharedClock : TimeProvider, IDisposable
{
    private static readonly TimeSpan pause = TimeSpan.FromMinutes(10);

    private readonly IDatabase database;
    private readonly ITimer timer;
    /// <summary>The shared time, in ticks, at which this machine's steady counter stood at zero.</summary>
    private long beginning;

    public SharedClock(IDatabase database)
    {
        this.database = database;
        // Machines' clocks drift apart, so the time is read again and again. While the database is away, this machine's own counter will do.
        timer = CreateTimer(_ => Set().Ignore(), null, pause, pause);
    }

    private long Counted => GetElapsedTime(0).Ticks;

    public override DateTimeOffset GetUtcNow() => new(Interlocked.Read(ref beginning) + Counted, TimeSpan.Zero);

    /// <summary>Reads the time from the database. Has to end before anybody asks for the time.</summary>
    public async Task Set()
    {
        var before = Counted;
        var databaseTime = await database.Now();
        // The database is taken to have answered halfway between the question and the arrival of its answer.
        Interlocked.Exchange(ref beginning, databaseTime.UtcTicks - (before + Counted) / 2);
    }

    public void Dispose() => timer.Dispose();
}
