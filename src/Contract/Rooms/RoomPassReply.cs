namespace Orvo.Contract.Rooms;

/// <summary>What a signed-in player gets who asks for the way to the room service.</summary>
/// <param name="Host">Where the service is; none for the host that he asked.</param>
public sealed record RoomPassReply(string? Host, int Port, string Pass)
{
    public const string Route = "/rooms/pass";
}
