using System.Net.Http.Headers;
using Microsoft.AspNetCore.SignalR.Client;
using Orvo.Contract;
using Orvo.Contract.Hub;

namespace Orvo.Online.Hub;

/// <summary>
/// Hears the server's push messages: each has a name and one JSON text. Handlers and notices run on the connection's
/// own threads. After a drop of less than a minute come the messages that were missed, in order.
/// </summary>
public sealed class PushConnection : IAsyncDisposable
{
    private static readonly HttpClient Http = new(ServerTrust.NewHandler());
    private readonly HubConnection connection;
    private long heard;

    /// <param name="token">Shown at every connect, also after a drop.</param>
    public PushConnection(string address, string token)
    {
        connection = new HubConnectionBuilder()
            .WithUrl(address, options =>
            {
                ServerTrust.Apply(options);
                options.AccessTokenProvider = () => Task.FromResult<string?>(token);
            })
            .WithServerTimeout(HubRoutes.Pulse * 3)
            .WithAutomaticReconnect()
            .Build();
        connection.Closed += fault => Tell(Closed, fault);
        connection.Reconnecting += fault => Tell(Reconnecting, fault);
        connection.Reconnected += async id =>
        {
            Reconnected?.Invoke(id);
            await Listen();
        };
        connection.On<string, long>(HubRoutes.Mark, (_, number) => heard = number);
    }

    /// <summary>The connection has ended and will not come back by itself; with the fault, if one ended it.</summary>
    public event Action<Exception?>? Closed;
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

    public void On(string name, Action<string> handler) => connection.On<string, long>(name, (json, number) =>
    {
        heard = number;
        handler(json);
    });

    public async Task Start(CancellationToken end = default)
    {
        await connection.StartAsync(end).ConfigureAwait(false);
        await Listen(end).ConfigureAwait(false);
    }

    public Task Stop() => connection.StopAsync();

    public ValueTask DisposeAsync() => connection.DisposeAsync();

    private async Task Listen(CancellationToken end = default)
    {
        if (!await connection.InvokeAsync<bool>(nameof(IPushHub.Listen), heard, end).ConfigureAwait(false)) Missed?.Invoke();
    }

    private static Task Tell<T>(Action<T>? notice, T value)
    {
        notice?.Invoke(value);
        return Task.CompletedTask;
    }
}
