namespace Orvo.Contract.Rooms;

/// <summary>The answer to a signed-in player who asks for the way to the room service.</summary>
/// <param name="Host">Where the service is; none for the host that he asked.</param>
/// <param name="Server">What to ask for to come back to the same service, when there are several.</param>
public sealed record RoomPassReply(string? Host, int Port, string Pass, string? Server = null)
{
    /// <summary>Its query may name a "region" and the "server" of the last pass.</summary>
    public const string Route = "/rooms/pass";
}
