using Orvo.Game.Match.Hud;

namespace Orvo.Game.Chats;

/// <summary>What was said in one place: to the whole room, or between the player and one other.</summary>
/// <param name="partnerId">The other's id on the backend; empty for the room.</param>
public sealed class ChatChannel(string partnerId = "", string partnerName = "")
{
    public string PartnerId => partnerId;
    public string PartnerName => partnerName;
    public bool IsPrivate => partnerId.Length > 0;

    /// <summary>The oldest first.</summary>
    public List<Message> Messages { get; } = [];

    public int Unread => Messages.Count(static message => !message.readed);
}
