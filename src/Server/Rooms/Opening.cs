using Orvo.Server.Cluster;

namespace Orvo.Server.Rooms;

/// <summary>
/// Opens a datagram service with the server, and closes it with it. Its settings are "Port", 0 for any free UDP port, which players are
/// told, and "Address", the one address of this machine to listen at, by default all.
/// </summary>
internal sealed class Opening(DatagramService service, IConfigurationSection settings, Secrets secrets, SharedClock clock) : IHostedService
{
    public async Task StartAsync(CancellationToken cancellation)
    {
        await clock.Set();
        service.Start(settings.Port() ?? 0, settings.Address(), await secrets.PassKey, clock);
    }

    public Task StopAsync(CancellationToken cancellation)
    {
        service.Dispose();
        return Task.CompletedTask;
    }
}
