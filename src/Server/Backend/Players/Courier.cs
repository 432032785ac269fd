namespace Orvo.Server.Backend.Players;

/// <summary>
/// Delivers gifts and other news that got stuck when a server died, also if their sender never comes back. Every server looks for them; news that
/// arrive twice count once.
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
                // After the first look, only players whose news already waited at the last one: the others have just begun to send theirs.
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
