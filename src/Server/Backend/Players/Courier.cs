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
                foreach (var sender in senders.Where(sender => sendersBefore == null || sendersBefore.Contains(sender))) await Deliver(sender);
                sendersBefore = [.. senders];
            }
            catch (Exception problem)
            {
                log.LogWarning("Nobody can be asked for news now: {Problem}", problem.Message);
            }
        }
        while (await timer.WaitForNextTickAsync(cancel));
    }

    // A sender who can't be read holds nobody else up.
    private async Task Deliver(string sender)
    {
        try
        {
            await grains.GetGrain<IPlayerGrain>(sender).SendNews();
        }
        catch (Exception problem)
        {
            log.LogWarning("News from {Player} have to wait: {Problem}", sender, problem.Message);
        }
    }
}
