using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Society;

/// <summary>A present that is paid for, and whom it is for.</summary>
public sealed record BufferGiftData(string recipientId, string giftId);

/// <summary>Presents that the player has given, has been given, and has bought for somebody. The server keeps them; the list here follows its answers.</summary>
public sealed class GiftManager : PlayerState<GiftManager>
{
    /// <summary>How many presents the player can give in a day.</summary>
    public const int DAILY_GIFT_LIMIT = 30;
    /// <summary>
    /// With so many presents in his list, those not unpacked and those of the last days together, the player can give no other. One that is both counts
    /// twice.
    /// </summary>
    public const int GIFT_LIMIT = 60;

    private const int DaysOfNews = 2;

    static GiftManager() => Loop.Restarted += Changed.Clear;

    public static Signal Changed { get; } = new();

    /// <summary>A present that is paid for, and may not have arrived: it is sent again.</summary>
    public BufferGiftData? BufferGiftData { get; set; }

    /// <summary>The latest first.</summary>
    public List<GiftData> PlayerGiftData => Social.Now.Gifts;

    /// <summary>Presents that the player has bought, and not given to anybody yet.</summary>
    public IEnumerable<GiftData> LostGifts => PlayerGiftData.Where(static gift => gift.IsLost);
    public bool HasLostGift => LostGifts.Any();

    /// <summary>Presents that the player has received, and not unpacked yet.</summary>
    public int NewGiftsCount => PlayerGiftData.Count(static gift => gift.IsNew);

    /// <summary>Presents given today, by the server's day.</summary>
    public int TodaySentGiftsCount => PlayerGiftData.Count(static gift => gift is { IsSender: true, IsLost: false } && gift.receivingDate.Date == Today);

    /// <summary>Presents of the last days, given or received.</summary>
    public int NewProcessedGiftsCount => PlayerGiftData.Count(static gift => gift.receivingDate.Date >= Today.AddDays(-DaysOfNews));

    public bool IsDailyLimitReached => TodaySentGiftsCount >= DAILY_GIFT_LIMIT;
    public bool IsNewGiftLimitReached => NewGiftsCount + NewProcessedGiftsCount >= GIFT_LIMIT;

    private static DateTime Today => OnlineServices.Now.Date;

    /// <summary>The key of the text that tells why a friend has no use for a present; null when he has.</summary>
    public static string? GetObjection(string giftId, FriendGiftData friend)
    {
        // The numbers are the places of these passes in what the server tells of a friend.
        return OrvoSettings.Instance.GetGiftCategory(giftId) switch
        {
            GiftCategory.BattlePass when Has(0) => "friendAlreadyHasBp",
            GiftCategory.CareerPass when Has(1) => "friendAlreadyHasCareer",
            GiftCategory.ClubMembership when Has(2) => "friendAlreadyHasClub",
            GiftCategory.EventPass when Has(3) => "friendAlreadyHasEventPass",
            GiftCategory.Bundle when friend.cars?.Contains(OrvoSettings.Economy.Product(giftId)!.CarPack) == true => "friendAlreadyHasCar",
            _ => null,
        };

        bool Has(int pass) => friend.common?.ElementAtOrDefault(pass) == true;
    }

    /// <summary>Loads the whole list.</summary>
    /// <returns>Whether the server has answered.</returns>
    public async Task<bool> GetData() => Take(await ServerApi.Gift.GetData());

    /// <summary>Loads the list if a present waits to be unpacked or to be given.</summary>
    /// <returns>Whether one does.</returns>
    public async Task<bool> CheckReceivingGift() => Take(await ServerApi.Gift.CheckReceivingGift());

    /// <summary>Gives a present that was bought before.</summary>
    /// <param name="isInstanceId">True when <c>giftId</c> is one present's id, false when it is a kind of present.</param>
    public async Task<Reply> SendGift(string playerId, string giftId, bool isInstanceId)
    {
        var answer = await ServerApi.Gift.SendGift(playerId, Identity.Now.DisplayName, giftId, isInstanceId);
        Take(answer);
        return answer;
    }

    /// <summary>Unpacks a present. What was in it is the player's then.</summary>
    public async Task<Reply> ReceiveGift(GiftData gift)
    {
        var answer = await ServerApi.Gift.ReceiveGift(gift.giftId, gift.instanceId ?? "");
        if (!answer.Success) return answer;
        // The list may have come anew meanwhile.
        foreach (var known in PlayerGiftData.Where(known => known.IsNew && known.instanceId == gift.instanceId)) known.isReceive = true;
        Changed.Raise();
        return answer;
    }

    private bool Take(Reply<List<GiftData>> answer)
    {
        if (!answer.Success || Now != this) return answer.Success;
        Social.Now.Gifts = answer.Data;
        Changed.Raise();
        return true;
    }
}
