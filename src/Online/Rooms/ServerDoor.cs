using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>Fetches the way into the room service from the server where the player is signed in.</summary>
public static class ServerDoor
{
    private static readonly HttpClient Http = new();

    /// <param name="session">The player's session at the time of asking.</param>
    public static Func<CancellationToken, Task<RoomPass>> At(Uri server, Func<string?> session) => async end =>
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(server, RoomPassReply.Route));
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session());
        using var response = await Http.SendAsync(request, end).ConfigureAwait(false);
        if (response.StatusCode == HttpStatusCode.Unauthorized) throw new UnauthorizedAccessException("The session has ended.");
        response.EnsureSuccessStatusCode();
        var reply = await response.Content.ReadFromJsonAsync<RoomPassReply>(end).ConfigureAwait(false);
        return new RoomPass(server.Host, reply!.Port, reply.Pass);
    };
}
