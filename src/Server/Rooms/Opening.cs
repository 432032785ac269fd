using System.Net;
using Orvo.Server.Cluster;

namespace Orvo.Server.Rooms;

/// <summary>
/// Opens a datagram service when the server starts, and closes it when the server stops. Its settings are "Port", 0 for any free UDP port, which
/// players are told, and "Address", the one address of this machine to listen at, by default all.
/// </summary>
internal sealed class Opening(DatagramService service, IConfiguration settings, Secrets secrets, SharedClock clock) : IHostedService
{
    public async Task StartAsync(CancellationToken cancellation)
    {
        await clock.Set();
        var address = settings["Address"] is { Length: > 0 } given ? IPAddress.Parse(given) : null;
        service.Start(settings.GetValue<int>("Port"), address, await secrets.PassKey, clock);
    }

    public Task StopAsync(CancellationToken cancellation)
    {
        service.Dispose();
        return Task.CompletedTask;
    }
}
