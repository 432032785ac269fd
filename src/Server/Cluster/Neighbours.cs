using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Orleans.Runtime.Services;
using Orleans.Services;

namespace Orvo.Server.Cluster;

/// <summary>Finds the other servers in the cluster's list of members and keeps a line to each.</summary>
internal sealed class Neighbours(IServiceProvider services, ILocalSiloDetails own, IClusterMembershipService members, ILogger<Neighbours> log)
    : BackgroundService, INeighbours
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    private readonly Lock gate = new();
    private readonly Dictionary<string, Line> lines = new(StringComparer.Ordinal);
    private readonly HashSet<string> ended = new(StringComparer.Ordinal);
    // The number of the last bundle from each server.
    private readonly ConcurrentDictionary<string, long> heard = new(StringComparer.Ordinal);
    private readonly ConcurrentDictionary<Type, Action<string, object>> takers = [];
    // Replaced as a whole with every change, so that news can be told without the lock.
    private Line[] open = [];

    public event Action<string>? Came;
    public event Action<string>? Gone;

    public string Own { get; } = own.SiloAddress.ToParsableString();

    public bool IsAlone => open.Length == 0;

    public void Hear<T>(Action<string, T> take) => takers[typeof(T)] = (server, news) => take(server, (T)news);

    public void Tell(object news, string? server = null)
    {
        foreach (var line in open)
            if (server == null || line.Server == server) line.Waiting.Writer.TryWrite(news);
    }

    /// <summary>Takes in a bundle of news. The sender repeats it when the answer was lost.</summary>
    public void Take(string server, long number, object[] bundle)
    {
        lock (gate)
            if (ended.Contains(server)) return;
        if (heard.GetValueOrDefault(server) >= number) return;
        heard[server] = number;
        foreach (var news in bundle) Guard(() => takers.GetValueOrDefault(news.GetType())?.Invoke(server, news));
    }

    protected override async Task ExecuteAsync(CancellationToken end)
    {
        try
        {
            await foreach (var view in members.MembershipUpdates.WithCancellation(end))
                foreach (var member in view.Members.Values)
                    if (!member.SiloAddress.Equals(own.SiloAddress)) Look(member, end);
        }
        catch (OperationCanceledException)
        {
            // The server is closing.
        }
    }

    /// <summary>Opens a line to a server that has joined, and closes that to one that has ended.</summary>
    private void Look(ClusterMember member, CancellationToken end)
    {
        var server = member.SiloAddress.ToParsableString();
        if (member.Status == SiloStatus.Active)
        {
            Line line;
            lock (gate)
            {
                if (ended.Contains(server) || lines.ContainsKey(server)) return;
                lines[server] = line = new Line(server, CancellationTokenSource.CreateLinkedTokenSource(end));
                open = [.. lines.Values];
            }
            log.LogInformation("The server {Server} is there", server);
            _ = Carry(line, member.SiloAddress);
            Guard(() => Came?.Invoke(server));
        }
        else if (member.Status == SiloStatus.Dead)
        {
            lock (gate)
            {
                if (!ended.Add(server) || !lines.Remove(server, out var line)) return;
                open = [.. lines.Values];
                line.Ended.Cancel();
            }
            log.LogWarning("The server {Server} has ended", server);
            Guard(() => Gone?.Invoke(server));
        }
    }

    /// <summary>Sends all waiting news in bundles, and repeats a bundle until it is answered.</summary>
    private async Task Carry(Line line, SiloAddress server)
    {
        const int MostAtOnce = 500;
        var (there, end, bundle) = (new Door(services).Of(server), line.Ended.Token, new List<object>());
        try
        {
            for (var number = 1L; await line.Waiting.Reader.WaitToReadAsync(end); number++)
            {
                bundle.Clear();
                while (bundle.Count < MostAtOnce && line.Waiting.Reader.TryRead(out var news)) bundle.Add(news);
                while (!await Deliver(there.Take(Own, number, [.. bundle]), server)) await Task.Delay(100, end);
            }
        }
        catch (OperationCanceledException)
        {
            // Nobody is left to hear the rest.
        }
    }

    private async Task<bool> Deliver(Task taken, SiloAddress server)
    {
        while (await Task.WhenAny(taken, Task.Delay(patience)) != taken) await Doubt(server);
        if (taken.IsCompletedSuccessfully) return true;
        log.LogInformation(taken.Exception, "A server does not take its news; they will be told again");
        await Doubt(server);
        return false;
    }

    /// <summary>
    /// If the other server refuses connections, its process has ended. It is declared dead at once, so that its players need not wait for the cluster
    /// to notice.
    /// </summary>
    private async Task Doubt(SiloAddress server)
    {
        using var socket = new Socket(server.Endpoint.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            await socket.ConnectAsync(server.Endpoint).WaitAsync(patience);
        }
        catch (SocketException problem) when (problem.SocketErrorCode == SocketError.ConnectionRefused)
        {
            await members.TryKill(server);
        }
        catch (Exception problem) when (problem is SocketException or TimeoutException)
        {
            // The other server may still run, and only the line to it be broken.
        }
    }

    /// <summary>A service that fails to take in news must not keep them from the others.</summary>
    private void Guard(Action work)
    {
        try
        {
            work();
        }
        catch (Exception problem)
        {
            log.LogError(problem, "News of another server could not be taken in");
        }
    }

    private sealed record Line(string Server, CancellationTokenSource Ended)
    {
        public Channel<object> Waiting { get; } = Channel.CreateUnbounded<object>(new UnboundedChannelOptions { SingleReader = true });
    }

    private sealed class Door(IServiceProvider services) : GrainServiceClient<IPostbox>(services)
    {
        public IPostbox Of(SiloAddress server) => GetGrainService(server);
    }
}

/// <summary>Receives the news that other servers send to this one.</summary>
internal interface IPostbox : IGrainService
{
    /// <param name="number">Counts the bundles of this sender.</param>
    Task Take(string server, long number, object[] news);
}

internal sealed class Postbox(GrainId id, Silo silo, ILoggerFactory logs, Neighbours neighbours) : GrainService(id, silo, logs), IPostbox
{
    public Task Take(string server, long number, object[] news)
    {
        neighbours.Take(server, number, news);
        return Task.CompletedTask;
    }
}
