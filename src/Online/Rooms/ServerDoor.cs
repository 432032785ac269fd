using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>Asks the server where the player is signed in for the room service's address, and for a pass to it.</summary>
public static class ServerDoor
{
    // Answering this takes a server no time. One that needs longer counts as dead, and the next one is asked.
    private static readonly HttpClient Http = new(ServerTrust.NewHandler()) { Timeout = TimeSpan.FromSeconds(5) };

    /// <param name="server">The server's address; it is asked as soon as that is known.</param>
    /// <param name="session">The player's session at the time of asking.</param>
    public static Func<RoomWish, Task<RoomPass>> At(ServerAddress server, Func<string?> session) => async wish =>
    {
        var address = await server.Get().WaitAsync(wish.End).ConfigureAwait(false);
        var query = $"?region={Uri.EscapeDataString(wish.Region)}{(wish.Server is { } last ? $"&server={Uri.EscapeDataString(last)}" : "")}";
        using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(address, RoomPassReply.Route + query));
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", session());
        using var response = await Send(request).ConfigureAwait(false);
        if (response.StatusCode == HttpStatusCode.Unauthorized) throw new UnauthorizedAccessException("The session has ended.");
        response.EnsureSuccessStatusCode();
        var reply = await response.Content.ReadFromJsonAsync<RoomPassReply>(wish.End).ConfigureAwait(false);
        return new RoomPass(reply!.Host is { Length: > 0 } host ? host : address.Host, reply.Port, reply.Pass, reply.Server);

        async Task<HttpResponseMessage> Send(HttpRequestMessage request)
        {
            try
            {
                return await Http.SendAsync(request, wish.End).ConfigureAwait(false);
            }
            catch (Exception problem) when (problem is HttpRequestException or TaskCanceledException)
            {
                server.Miss(address);
                throw;
            }
        }
    };
}
