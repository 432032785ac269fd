namespace Orvo.Contract.Scripts;

public static class GiftScripts
{
    public static readonly Script<Parcel> Send = new("gifts", "sendGift");
    public static readonly Script<Receipt> Receive = new("gifts", "receiveGift");
    public static readonly Script CheckReceiving = new("gifts", "checkReceivingGift");
    /// <summary>Which of the things that can be given a friend has already.</summary>
    public static readonly Script<ByFriend> GetFriendData = new("gifts", "getFriendData");
    public static readonly Script GetData = new("gifts", "getData");
}

public static class CollectionScripts
{
    public static readonly Script<ByIds> Complete = new("collection", "completeCollections");
    public static readonly Script GetCompleted = new("collection", "getCompletedCollections");
}

/// <summary>The player's avatar. What the backend itself calls characters are his cars: see <see cref="Character"/>.</summary>
public static class CharacterScripts
{
    public static readonly Script GetUserData = new("character", "getPlayerData");
    public static readonly Script<SkinPurchase> BuyItem = new("character", "buyItem");
    public static readonly Script<SkinPurchases> BuyItems = new("character", "buyItems");
    public static readonly Script<ById> BuyAnimation = new("character", "buyAnimation");

    /// <summary>Buys one more slot for a saved look, with the clothes that the slot begins with.</summary>
    public static readonly Script<SampleChoice> IncreaseSamplesCount = new("character", "increaseSamplesCount");
}

public static class ClanScripts
{
    public static readonly Script GetMetaData = new("clan", "getMetaData");
}

/// <param name="giftId">The gift to be sent: its own id, or a kind of which any will do.</param>
/// <param name="isItemId">Whether the id is that of one certain gift, and not a kind.</param>
public sealed record Parcel(string friendId, string? nickname, string giftId, bool isItemId);

public sealed record Receipt(string giftId, string instanceId);

public sealed record ByFriend(string friendId);

public sealed record SkinPurchase(SkinType skin, string id);

public sealed record SkinPurchases(SkinType skin, string[] ids);

/// <param name="id">The number of the slot.</param>
public sealed record SampleChoice(int id);
