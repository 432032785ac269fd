using Orvo.Contract;

namespace Orvo.Game.Data;

// Passes, prices and limits.
public partial class OrvoSettings
{
    /// <summary>Nothing reads this: the seasons come from the server.</summary>
    public List<BattlePassSeason> battlePassSeasons = [];
    /// <summary>In cents of real money, like the three prices after it. Nothing in the game reads these four.</summary>
    public int clubmembershipPrice = 349;
    public int eventPassPrice = 749;
    public int battlePassPremiumPrice = 749;
    public int premiumCareerPrice = 349;
    /// <summary>Nothing in the game reads it.</summary>
    public ClubMembershipBonus[] clubmembershipBonuses = [];
    /// <summary>In gold.</summary>
    public int wheelTypeChangePrice;
    /// <summary>In silver, like the next one.</summary>
    public int oilChangePrice;
    public int tiresChangePrice;
    /// <summary>This and the next by the card's rarity. Nothing reads these four here: <see cref="ItemSettings.Rates"/> has the same values.</summary>
    public int[] speedUpDetailRepairPrices = [];
    public float[] detailRepairCoef = [1, 1, 1, 1];
    public float sellDetailCoef = 1;
    public float sellCarCoef = 1;
    public int simpleChestCasePointsPrice;
    public int rareChestCasePointsPrice;
    public int legendaryChestCasePointsPrice;
    public int legendaryChestGoldPrice;
    /// <summary>Nothing in the game reads these four.</summary>
    public int rareChestGoldPrice;
    public int rareChestDetailsCount;
    public int legendaryChestDetailsCount;
    public int engineElementRepairPrice;
    /// <summary>In gold.</summary>
    public int changeNicknamePrice = 1;
    /// <summary>In silver.</summary>
    public int awardForSubscription = 5000;
    /// <summary>In gold.</summary>
    public int awardForReview = 5;
    /// <summary>Nothing reads this.</summary>
    public int awardForfriend = 5;
    /// <summary>Places in the inventory without a membership.</summary>
    public int playerItemsLimit = 250;
    /// <summary>Places that a membership adds, by its weeks.</summary>
    public int[] playerItemsLimitTable = [];
    public List<GiftStoreData> giftStoreData = [];

    public GiftCategory GetGiftCategory(string giftId) =>
        giftStoreData.Find(gift => gift.giftId == giftId)?.category ?? throw new ArgumentException($"Gift with ID: {giftId} not found");
}

public enum GiftCategory
{
    BattlePass,
    CareerPass,
    ClubMembership,
    Currency,
    EventPass,
    Bundle,
    Roulette,
}

/// <summary>The pages of the gift screen.</summary>
public enum GiftFilterType
{
    None,
    Silver,
    Gold,
    BattlePass,
    Other,
}

/// <summary>A gift that one player can send another.</summary>
public class GiftStoreData
{
    public string giftId = "";
    /// <summary>In cents of real money.</summary>
    public int price;
    /// <summary>By how many per cent the price is already lowered.</summary>
    public int discount;
    public bool allowOnlyForEvent;
    public GiftCategory category;
    public List<GiftFilterType> filterType = [];
}
