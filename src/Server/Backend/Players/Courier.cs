namespace Orvo.Server.Backend.Players;

/// <summary>
/// Delivers gifts and other news between players that got stuck, as when a server died, also if their sender never comes back. Every server looks for
/// them; news that arrive twice count once.
/// </summary>
internal sealed class Courier(PlayerStore store, IGrainFactory grains, TimeProvider clock, ILogger<Courier> log) : BackgroundService
{
    private static readonly TimeSpan pause = TimeSpan.FromSeconds(30);

    protected override async Task ExecuteAsync(CancellationToken cancel)
    {
        using var timer = new PeriodicTimer(pause, clock);
        HashSet<string>? sendersBefore = null;
        do
        {
            try
            {
                var senders = await store.FindSenders();
                // From the second look on, only players whose news waited at the look before, too: the others have just begun to send theirs.
                foreach (var sender in senders.Where(sender => sendersBefore == null || sendersBefore.Contains(sender)))
                    await grains.GetGrain<IPlayerGrain>(sender).SendNews();
                sendersBefore = [.. senders];
            }
            catch (Exception problem)
            {
                log.LogWarning("Some news have to wait: {Problem}", problem.Message);
            }
        }
        while (await timer.WaitForNextTickAsync(cancel));
    }
}
