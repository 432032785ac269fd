namespace Orvo.Contract.Rooms;

/// <summary>What a signed-in player gets who asks for the way to the room service, on the host that he asked.</summary>
public sealed record RoomPassReply(int Port, string Pass)
{
    public const string Route = "/rooms/pass";
}
