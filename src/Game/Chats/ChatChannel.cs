using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

/// <summary>What was said in one place: to the whole room, or between the player and one other.</summary>
/// <param name="partner">The other player; none for the whole room.</param>
public sealed class ChatChannel(RoomPlayer? partner = null)
{
    /// <summary>Still known when he has left the room.</summary>
    public RoomPlayer? Partner => partner;
    public string PartnerId { get; } = partner?.UserId ?? "";
    public string PartnerName { get; } = partner is null ? "" : ChatController.NameOf(partner);
    public bool IsPrivate => partner is not null;

    /// <summary>The oldest first.</summary>
    public List<Message> Messages { get; } = [];

    public int Unread => Messages.Count(static message => message is { readed: false, IsHidden: false });
}
