using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

/// <summary>Gifts between friends. Lists begin with the latest.</summary>
public sealed class GiftsApi
{
    /// <param name="giftId">The id of one gift that the player has, or a kind of gift.</param>
    /// <param name="isInstanceId">True for one gift's id, false for a kind.</param>
    public Task<Reply<List<GiftData>>> SendGift(string playerId, string? nickname, string giftId, bool isInstanceId) =>
        Once(GiftScripts.Send, new(playerId, nickname, giftId, isInstanceId)).Read(LatestFirst);

    /// <summary>Unpacks a gift.</summary>
    /// <param name="giftId">Its kind.</param>
    public Task<Reply<GiftData>> ReceiveGift(string giftId, string instanceId) => Once(GiftScripts.Receive, new(giftId, instanceId)).Read<GiftData>();

    /// <summary>Declined while no gift waits to be unpacked or to be given.</summary>
    public Task<Reply<List<GiftData>>> CheckReceivingGift() => Run(GiftScripts.CheckReceiving).Read(LatestFirst);

    /// <summary>What a friend already has.</summary>
    public Task<Reply<FriendGiftData>> GetFriendsData(string playerId) => Run(GiftScripts.GetFriendData, new(playerId)).Read<FriendGiftData>();

    public Task<Reply<List<GiftData>>> GetData() => Run(GiftScripts.GetData).Read(LatestFirst);

    private static List<GiftData>? LatestFirst(ServerResponse answer)
    {
        var gifts = ContractJson.Read<List<GiftData>>(answer.d);
        gifts?.Sort(static (one, other) => other.receivingDate.CompareTo(one.receivingDate));
        return gifts;
    }
}

/// <summary>Collections of things to do and to find in the free ride. All answer with the ids of the completed ones.</summary>
public sealed class CollectionsApi
{
    public Task<Reply<List<string>>> CompleteCollections(string[] ids) => Run(CollectionScripts.Complete, new(ids)).Read<List<string>>();

    public Task<Reply<List<string>>> GetCompletedCollections() => Run(CollectionScripts.GetCompleted).Read<List<string>>();
}

/// <summary>What the player's avatar owns.</summary>
public sealed class CharacterApi
{
    public Task<Reply<CustomizationPlayerData>> GetCustomizationPlayerData() => Run(CharacterScripts.GetUserData).Read<CustomizationPlayerData>();

    public Task<Reply<string>> BuyCustomizationItem(SkinType skin, string id) => Once(CharacterScripts.BuyItem, new(skin, id)).Text();

    /// <summary>Buys all or nothing.</summary>
    public Task<Reply<List<string>>> BuyCustomizationItems(SkinType skin, string[] ids) => Once(CharacterScripts.BuyItems, new(skin, ids)).Read<List<string>>();

    public Task<Reply<string>> BuyAnimation(string id) => Once(CharacterScripts.BuyAnimation, new(id)).Text();

    /// <summary>Buys a place for one more saved outfit.</summary>
    /// <param name="id">The index of the new place.</param>
    public Task<Reply<CustomizationPlayerData>> IncreaseSamplesCount(int id) =>
        Once(CharacterScripts.IncreaseSamplesCount, new(id)).Read<CustomizationPlayerData>();
}

public sealed class ClanApi
{
    /// <summary>The rules for all clans.</summary>
    public Task<Reply<ClanMetaData>> GetMetaData() => Run(ClanScripts.GetMetaData).Read<ClanMetaData>();
}
