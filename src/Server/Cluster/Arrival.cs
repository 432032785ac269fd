using System.Net.Sockets;

namespace Orvo.Server.Cluster;

/// <summary>
/// A server opens once it has reached all others, or they have been silent for a while, as after a power cut. This logs which ones it is waiting
/// for.
/// </summary>
internal sealed class Arrival(ILocalSiloDetails own, IMembershipTable table, ILogger<Arrival> log) : ILifecycleParticipant<ISiloLifecycle>
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    // Once this server's own services run, and before the library waits for the others without a word.
    public void Participate(ISiloLifecycle life) => life.Subscribe(nameof(Arrival), ServiceLifecycleStage.RuntimeGrainServices + 1, async end =>
    {
        var others = (await table.ReadAllAsync(end)).Members.Select(static row => row.Item1)
            .Where(member => member.Status == SiloStatus.Active && !member.SiloAddress.Equals(own.SiloAddress));
        await Task.WhenAll(others.Select(member => Greet(member.SiloAddress, end)));
    });

    private async Task Greet(SiloAddress server, CancellationToken end)
    {
        using var socket = new Socket(server.Endpoint.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await socket.ConnectAsync(server.Endpoint, end).AsTask().WaitAsync(patience, end);
        }
        catch (Exception problem) when (problem is SocketException or TimeoutException)
        {
            log.LogWarning("Waiting for the server at {Address}, which does not answer. If it has ended, this one opens in half a minute without it; "
                + "if it runs, there is no way to it.", server.Endpoint);
        }
    }
}
