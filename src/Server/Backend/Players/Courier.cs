namespace Orvo.Server.Backend.Players;

/// <summary>
/// Sees to it that a gift arrives although the server that carried it died, and its sender does not come back. Every server looks; news
/// that come twice count once.
/// </summary>
internal sealed class Courier(PlayerStore store, IGrainFactory grains, TimeProvider clock, ILogger<Courier> log) : BackgroundService
{
    private static readonly TimeSpan pause = TimeSpan.FromSeconds(30);

    protected override async Task ExecuteAsync(CancellationToken cancel)
    {
        using var timer = new PeriodicTimer(pause, clock);
        HashSet<string>? before = null;
        do
        {
            try
            {
                var telling = await store.FindTelling();
                // Later on, most have only just begun and need no help.
                foreach (var player in telling.Where(player => before?.Contains(player) != false)) await grains.GetGrain<IPlayerGrain>(player).SendNews();
                before = [.. telling];
            }
            catch (Exception problem)
            {
                log.LogWarning("Some news have to wait: {Problem}", problem.Message);
            }
        }
        while (await timer.WaitForNextTickAsync(cancel));
    }
}
