using Orvo.Contract;

namespace Orvo.Server.Backend.Storage;

/// <summary>Keeps daily copies, unless an operator makes backups of the database, and throws away what nobody will ask for again.</summary>
internal sealed class Housekeeping(
    IDatabase database, Sessions sessions, Meetings meetings, TimeProvider clock, ILogger<Housekeeping> log) : BackgroundService
{
    private static readonly TimeSpan pause = TimeSpan.FromHours(6);
    private static readonly TimeSpan eventLife = TimeSpan.FromDays(90);

    protected override async Task ExecuteAsync(CancellationToken cancel)
    {
        using var timer = new PeriodicTimer(pause, clock);
        // The start of the server need not wait.
        await Task.Yield();
        do
        {
            try
            {
                var now = clock.GetUtcNow();
                meetings.Tidy();
                await sessions.Tidy();
                await database.Write(connection => connection.Run("DELETE FROM requests WHERE until < $1", IsoDate.Write(now.UtcDateTime)));
                await database.Write(connection => connection.Run("DELETE FROM events WHERE at < $1", IsoDate.Write((now - eventLife).UtcDateTime)));
                // Last, because it fails when the disk is full, and the tidying may free some.
                await database.KeepCopy(now);
            }
            catch (Exception problem)
            {
                log.LogError(problem, "The copy of the day or the tidying failed");
            }
        }
        while (await timer.WaitForNextTickAsync(cancel));
    }
}
