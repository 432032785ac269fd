using System.Text.Json.Serialization;

namespace Orvo.Contract;

public class GiftData
{
    public string? friendNickname;
    public string senderId = "";
    public string recipientId = "";
    /// <summary>What is given, as the shop names it.</summary>
    public string giftId = "";
    /// <summary>The recipient has unpacked it.</summary>
    public bool isReceive;
    public string? instanceId;
    public DateTime receivingDate;

    /// <summary>The friend's name, or the recipient's id if there is none.</summary>
    [JsonIgnore] public string FriendNickname => string.IsNullOrEmpty(friendNickname) ? recipientId : friendNickname;

    public bool IsSentBy(string playerId) => string.Equals(playerId, senderId, StringComparison.InvariantCultureIgnoreCase);
}

/// <summary>What one may know of a friend before sending a gift.</summary>
public class FriendGiftData
{
    /// <summary>Whether he has the race pass, the career pass, the club membership and the event pass, in this order.</summary>
    public bool[]? common;
    public string[]? cars;
}
