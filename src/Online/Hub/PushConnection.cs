using System.Net.Http.Headers;
using Microsoft.AspNetCore.SignalR.Client;
using Orvo.Contract;
using Orvo.Contract.Hub;

namespace Orvo.Online.Hub;

/// <summary>
/// Hears the server's push messages: each has a name and one JSON text. Handlers and notices run on the connection's
/// own threads. After a drop of less than a minute, the missed messages follow in order.
/// </summary>
public sealed class PushConnection : IAsyncDisposable
{
    private static readonly HttpClient Http = new(ServerTrust.NewHandler());

    /// <summary>The seconds before each try to come back.</summary>
    private static readonly int[] Pauses = [0, 2, 10, 30];

    private readonly string address, token;
    /// <summary>The server's generation for which the token is meant: see <see cref="ServerTrust.GenerationOf"/>.</summary>
    private readonly int generation;
    private readonly List<(string Name, Action<string> Take)> handlers = [];
    private readonly Lock hearing = new();
    private CancellationTokenSource stopping = new();
    private HubConnection? line;
    /// <summary>The number of the last message that has come.</summary>
    private long heard;

    /// <param name="token">Shown at every connect, also after a drop.</param>
    public PushConnection(string address, string token) => (this.address, this.token, generation) = (address, token, ServerTrust.GenerationOf(new Uri(address)));

    /// <summary>The connection has ended and will not come back by itself; with the fault, if one ended it.</summary>
    public event Action<Exception?>? Closed;
    /// <summary>The connection broke, and is opened again. The game listens neither to this nor to <see cref="Reconnected"/>.</summary>
    public event Action<Exception?>? Reconnecting;

    /// <summary>The connection came back by itself, under a new id.</summary>
    public event Action<string?>? Reconnected;

    /// <summary>Some messages are lost for good: what they would have told should be loaded anew.</summary>
    public event Action? Missed;

    /// <summary>Asks the server where its hub is. Throws when the session does not belong to this player.</summary>
    public static async Task<NegotiateReply> Negotiate(Uri endpoint, string userId, string session, CancellationToken end = default)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, endpoint);
        request.Headers.Add(HubRoutes.UserHeader, userId);
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session);
        using var response = await Http.SendAsync(request, end).ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        var packed = await response.Content.ReadAsStringAsync(end).ConfigureAwait(false);
        return ContractJson.Read<NegotiateReply>(Compressor.Decompress(packed)) ?? throw new InvalidDataException("The hub's address is missing.");
    }

    /// <summary>Handlers have to be added before the start.</summary>
    public void On(string name, Action<string> handler) => handlers.Add((name, handler));

    public async Task Start(CancellationToken end = default)
    {
        stopping = new CancellationTokenSource();
        var ended = await Open(end).ConfigureAwait(false);
        Keep(ended, stopping.Token).ByItself("The line to the server's news");
    }

    public async Task Stop()
    {
        await stopping.CancelAsync().ConfigureAwait(false);
        if (line is { } last) await last.DisposeAsync().ConfigureAwait(false);
    }

    public ValueTask DisposeAsync() => new(Stop());

    /// <summary>Opens a new connection each time, so that its messages can be told from late ones of the connection before.</summary>
    /// <returns>A task that ends with the connection and tells how it ended.</returns>
    private async Task<Task<Ending>> Open(CancellationToken end)
    {
        var cut = new Cut();
        var next = new HubConnectionBuilder()
            .WithUrl(address, options =>
            {
                ServerTrust.Apply(options);
                options.AccessTokenProvider = () => Task.FromResult<string?>(token);
            })
            .WithServerTimeout(HubRoutes.Pulse * 3)
            .WithAutomaticReconnect(cut)
            .Build();
        var ended = new TaskCompletionSource<Ending>(TaskCreationOptions.RunContinuationsAsynchronously);
        next.Closed += fault =>
        {
            ended.TrySetResult(new(fault, cut.HasHappened));
            return Task.CompletedTask;
        };
        next.On<string, long>(HubRoutes.Mark, (_, number) => Hear(next, number));
        foreach (var (name, take) in handlers) next.On<string, long>(name, (json, number) => Hear(next, number, take, json));
        try
        {
            await next.StartAsync(end).ConfigureAwait(false);
            HubConnection? last;
            long known;
            lock (hearing) (last, line, known) = (line, next, heard);
            if (last is not null) await last.DisposeAsync().ConfigureAwait(false);
            if (!await next.InvokeAsync<bool>(nameof(IPushHub.Listen), known, end).ConfigureAwait(false)) Missed?.Invoke();
            return ended.Task;
        }
        catch
        {
            await next.DisposeAsync().ConfigureAwait(false);
            throw;
        }
    }

    /// <summary>
    /// The last messages of a broken connection may still come in while the next one repeats them: then only those of the next one count.
    /// </summary>
    private void Hear(HubConnection speaker, long number, Action<string>? take = null, string json = "")
    {
        lock (hearing)
        {
            if (speaker != line) return;
            heard = number;
            take?.Invoke(json);
        }
    }

    /// <summary>Opens a new connection whenever one breaks, until the server closes it, it can't be reached any more, or the game stops it.</summary>
    private async Task Keep(Task<Ending>? ended, CancellationToken stopped)
    {
        Exception? fault = null;
        while (ended is not null)
        {
            (fault, var isCut) = await ended.ConfigureAwait(false);
            if (!isCut || stopped.IsCancellationRequested) break;
            Reconnecting?.Invoke(fault);
            ended = await Return(stopped).ConfigureAwait(false);
            if (ended is not null) Reconnected?.Invoke(line?.ConnectionId);
        }
        Closed?.Invoke(fault);
    }

    /// <returns>The end of the new connection, as <see cref="Open"/> tells it; null if there is none.</returns>
    private async Task<Task<Ending>?> Return(CancellationToken stopped)
    {
        foreach (var pause in Pauses)
        {
            try
            {
                await Task.Delay(TimeSpan.FromSeconds(pause), stopped).ConfigureAwait(false);
                // Another server that has taken this one's place must not see the token.
                if (generation != ServerTrust.GenerationOf(new Uri(address))) return null;
                return await Open(stopped).ConfigureAwait(false);
            }
            catch (Exception) when (stopped.IsCancellationRequested)
            {
                // The connection was stopped meanwhile.
                return null;
            }
            catch (Exception fault)
            {
                Log.Info($"The server's news can't be reached: {fault.Message}");
            }
        }
        return null;
    }

    /// <param name="IsCut">Whether the connection broke; false when the server closed it, as it does when the session ends.</param>
    private readonly record struct Ending(Exception? Fault, bool IsCut);

    /// <summary>Notes that the connection broke, and keeps it from coming back by itself: a new one takes its place.</summary>
    private sealed class Cut : IRetryPolicy
    {
        public bool HasHappened { get; private set; }

        public TimeSpan? NextRetryDelay(RetryContext retryContext)
        {
            HasHappened = true;
            return null;
        }
    }
}
