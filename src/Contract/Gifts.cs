using System.Text.Json.Serialization;

namespace Orvo.Contract;

/// <summary>A gift in a player's list: one that he has bought for a friend, or one that a friend has sent him.</summary>
public class GiftData
{
    /// <summary>The friend's name: the recipient's in the sender's list, the sender's in the recipient's.</summary>
    public string? friendNickname;
    public string senderId = "";
    /// <summary>Empty until the buyer sends the gift.</summary>
    public string recipientId = "";
    /// <summary>What is given, as the shop names it.</summary>
    public string giftId = "";
    /// <summary>The recipient has unpacked it.</summary>
    public bool isReceive;
    /// <summary>The id of this very gift, the same in both lists.</summary>
    public string? instanceId;
    /// <summary>When the gift was sent; until then, when it was bought.</summary>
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
    /// <summary>The packs and models of his cars, with those that still wait for him.</summary>
    public string[]? cars;
}
