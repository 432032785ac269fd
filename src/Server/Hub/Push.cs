using Microsoft.AspNetCore.SignalR;

namespace Orvo.Server.Hub;

/// <summary>Tells players what changed, wherever in the game they are. Who is not connected misses it.</summary>
public interface IPush
{
    /// <param name="name">The message's name, which the client has a handler for.</param>
    /// <param name="json">Its one argument.</param>
    Task ToPlayer(string player, string name, string json);
    Task ToClan(string clan, string name, string json);
    Task ToAll(string name, string json);
}

internal sealed class Push(IHubContext<PushHub> hub, IClanMembers clans) : IPush
{
    public Task ToPlayer(string player, string name, string json) => hub.Clients.User(player).SendAsync(name, json);

    public async Task ToClan(string clan, string name, string json) =>
        await hub.Clients.Users([.. await clans.Of(clan)]).SendAsync(name, json);

    public Task ToAll(string name, string json) => hub.Clients.All.SendAsync(name, json);
}

/// <summary>Clients only listen here.</summary>
internal sealed class PushHub : Microsoft.AspNetCore.SignalR.Hub;

/// <summary>A connection belongs to the player of its session.</summary>
internal sealed class PlayerOfConnection(ISessions sessions) : IUserIdProvider
{
    public string? GetUserId(HubConnectionContext connection) => sessions.PlayerOf(connection.GetHttpContext()?.SessionToken());
}
