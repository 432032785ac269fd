using System.Text.Json.Serialization;

namespace Orvo.Contract;

/// <summary>The player's career.</summary>
public class Career
{
    [JsonPropertyName("texp")] public long totalExperience;
    /// <summary>Levels whose free reward was taken.</summary>
    [JsonPropertyName("ar")] public List<int> freeRewardsReceived = [];
    [JsonPropertyName("par")] public List<int> premRewardsReceived = [];
    /// <summary>The player has named the friend who brought him here.</summary>
    [JsonPropertyName("pr")] public bool promo;
    [JsonPropertyName("prem")] public bool premium;

    /// <summary>The first level whose summed price is above the experience; the last one when none is.</summary>
    public int GetCurrentLevel(List<CareerLevel> levels)
    {
        var sum = 0u;
        for (var i = 0; i < levels.Count; i++)
        {
            sum += (uint)levels[i].levelUpPrice;
            if (sum > totalExperience) return i;
        }
        return levels.Count - 1;
    }

    /// <summary>Whether the reward that opens something was taken.</summary>
    public bool HasOpened(CareerLockItem item) =>
        item.needPrem ? premium && premRewardsReceived.Contains(item.neededLvl) : freeRewardsReceived.Contains(item.neededLvl);

    /// <summary>The experience at which a level begins.</summary>
    public uint GetExpValueByLevel(List<CareerLevel> levels, int level) => (uint)levels.Take(level).Sum(entry => entry.levelUpPrice);
}

public class CareerLevel
{
    public int id;
    [JsonPropertyName("lup")] public int levelUpPrice;
    [JsonPropertyName("r")] public CurrencyAmount[] rewards = [];
    [JsonPropertyName("iid")] public int iconId;
    /// <summary>What this level's reward opens in the shop: "car-VESSARI_FOLGA" or "wear-Male_Cap_3"; may be empty.</summary>
    [JsonPropertyName("cid")] public string? carId;

    /// <summary>The car model or the garment without the word before it.</summary>
    [JsonIgnore] public string? Opens => carId?.IndexOf('-') is >= 0 and var cut ? carId[(cut + 1)..] : null;
}

/// <summary>The whole career: a list of levels for each track. What a level takes is read from the free track alone.</summary>
public class CareerReward
{
    [JsonPropertyName("fr")] public List<CareerLevel> freeRewards = [];
    [JsonPropertyName("pr")] public List<CareerLevel> premiumRewards = [];

    /// <summary>The experience, in all, that completes a level of the free track. Only tests ask for it.</summary>
    public int GetTargetCP(int index) => freeRewards.Take(index + 1).Sum(level => level.levelUpPrice);

    /// <summary>Which level's reward opens a car or a garment for sale; none for what everybody can buy.</summary>
    public CareerLockItem? LockOf(string item)
    {
        var level = freeRewards.FindIndex(entry => entry.Opens == item);
        if (level >= 0) return new(item, level, needPrem: false);
        level = premiumRewards.FindIndex(entry => entry.Opens == item);
        return level >= 0 ? new(item, level, needPrem: true) : null;
    }
}

/// <summary>An item that a career level unlocks.</summary>
public class CareerLockItem(string id, int neededLvl, bool needPrem)
{
    public string id = id;
    /// <summary>The level's place in the list of rewards: one less than its number on the screen.</summary>
    public int neededLvl = neededLvl;
    public bool needPrem = needPrem;
}

public class VIP
{
    /// <summary>Whether VIP time ran when the server answered. It may be over by now.</summary>
    public bool status;
    [JsonPropertyName("texp")] public ulong totalExperience;
    /// <summary>Milliseconds left at <see cref="lastChangeTime"/>.</summary>
    public ulong duration;
    public string? lastChangeTime;
    public CurrencyAmount? vipPrice;

    /// <summary>The last level whose summed requirement the experience reaches; none without levels.</summary>
    public VIPLevel? GetVIPLevel(List<VIPLevel>? levels)
    {
        if (levels == null || levels.Count == 0) return null;
        var (reached, sum) = (0, 0ul);
        for (var i = 0; i < levels.Count; i++)
        {
            sum += (ulong)levels[i].requiredExp;
            if (sum <= totalExperience) reached = i;
        }
        return levels[reached];
    }
}

/// <summary>
/// What a VIP level brings: factors for what the player earns, for the time that repairs take and for the wear of oil and tyres, and daily tasks in
/// addition to the usual three.
/// </summary>
public class VIPLevel
{
    public int id;
    [JsonPropertyName("expC")] public float experienceCoef;
    [JsonPropertyName("curC")] public float currencyCoef;
    [JsonPropertyName("eventC")] public float eventPointsCoef;
    [JsonPropertyName("repC")] public float repairCoef;
    [JsonPropertyName("oatC")] public float oilAndTirCoef;
    [JsonPropertyName("etC")] public int extraTasksCount;
    /// <summary>Added to the requirements of the levels before.</summary>
    [JsonPropertyName("reqE")] public int requiredExp;

    /// <summary>What points that were found on a map are worth for the event.</summary>
    public int EventPointsFor(int found) => (int)MathF.Round(found * eventPointsCoef);
}

public enum BattlePassAwardType
{
    SL,
    CP,
    GL,
    RK,
    LK,
    Discount,
    CarPack,
    Item,
    SkinPart,
    Animation,
}

public class BattlePassAward
{
    [JsonPropertyName("t")] public BattlePassAwardType type;
    /// <summary>An amount, or the id of what is given.</summary>
    [JsonPropertyName("v")] public string value = "";

    public bool Is(string item) => value.Equals(item, StringComparison.OrdinalIgnoreCase);
}

public class BattlePassSeason
{
    public string id = "";
    [JsonPropertyName("num")] public int number;
    /// <summary>Points that a day can bring.</summary>
    [JsonPropertyName("epLim")] public int epLimit;
    [JsonPropertyName("fa")] public List<BattlePassAward> freeAwards = [];
    [JsonPropertyName("pa")] public List<BattlePassAward> premiumAwards = [];
    /// <summary>Points that each level needs.</summary>
    [JsonPropertyName("tep")] public List<int> targetEP = [];
    [JsonPropertyName("sd")] public string? startDate;
    [JsonPropertyName("ed")] public string? endDate;

    /// <summary>Whether the season gives this car or tuning part, which is then not for sale.</summary>
    public bool HasPrize(string item) => freeAwards.Concat(premiumAwards)
        .Any(award => award.type is BattlePassAwardType.CarPack or BattlePassAwardType.Item && award.Is(item));

    /// <summary>Finds the award that gives an item, looking among the premium ones first.</summary>
    public bool TryFindAward(string item, out int level, out bool isPremium)
    {
        isPremium = (level = premiumAwards.FindIndex(award => award.Is(item))) >= 0;
        if (!isPremium) level = freeAwards.FindIndex(award => award.Is(item));
        return level >= 0 && level < targetEP.Count;
    }
}

public class BattlePassStatus
{
    /// <summary>The season.</summary>
    public string id = "";
    [JsonPropertyName("prem")] public bool premium;
    [JsonPropertyName("far")] public List<int> freeAwardsRecieved = [];
    [JsonPropertyName("par")] public List<int> premiumAwardsRecieved = [];
    /// <summary>Awards that brought money in place of what the player had already.</summary>
    [JsonPropertyName("fp")] public Dictionary<int, CurrencyAmount> freeAwardsPaid = [];
    [JsonPropertyName("pp")] public Dictionary<int, CurrencyAmount> premiumAwardsPaid = [];
    /// <summary>Points earned on the last day on which there were any, and that day.</summary>
    [JsonPropertyName("earnedEP")] public int dailyEarnedEP;
    [JsonPropertyName("dateEP")] public string? dailyEPDate;
}

/// <summary>A task of a battle pass. Nothing in the game uses it: the tasks that players get are of the kind <see cref="Tasks.Task"/>.</summary>
public class BattlePassTask
{
    public int id;
    [JsonPropertyName("cfg")] public string? config;
    [JsonPropertyName("rs")] public List<int> rewards = [];
    [JsonPropertyName("gTime"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? given;
}

public enum EventRewardType
{
    Currency,
    CarPack,
    Tuning,
    SkinPart,
    Animation,
}

/// <summary>A level of the purchase total.</summary>
public class TotalDonateLvl
{
    public int id;
    /// <summary>US dollars paid in all.</summary>
    [JsonPropertyName("donate")] public int neededDonateValue;
    [JsonPropertyName("r")] public TotalDonateReward[] rewards = [];
    [JsonPropertyName("sId")] public string? spriteId;

    /// <summary>Whether the level gives this tuning part, which is then not for sale.</summary>
    public bool HasPrize(string item) => Array.Exists(rewards, reward => reward.type == EventRewardType.Tuning && reward.rewardValue == item);
}

public class TotalDonateReward
{
    [JsonPropertyName("t")] public EventRewardType type;
    [JsonPropertyName("v")] public string rewardValue = "";
    [JsonPropertyName("a")] public int amount;
}

public class UserTotalDonate
{
    /// <summary>Levels whose rewards were taken.</summary>
    [JsonPropertyName("r")] public int[] rewards = [];
    /// <summary>Always empty: nothing fills or reads it.</summary>
    [JsonPropertyName("e")] public int[] receivedEmoji = [];
}

public class ClubMembershipStatus
{
    public bool status;
    public string? dateTo;
    /// <summary>The server sends it, and nothing in the game reads it.</summary>
    public string? lastAwardsDate;
    /// <summary>Weekly awards that the player has taken.</summary>
    public int weeks;
    /// <summary>Weekly awards that wait for him.</summary>
    public int missedPeriodCount;
    /// <summary>The membership's car is granted with this answer.</summary>
    public bool isCarGrantNow;
    public bool canRecievedAward;
    /// <summary>Nothing fills or reads it.</summary>
    public string? receipt;
}

public class ClubMembershipAward
{
    public string carPack = "";
    /// <summary>The weekly awards.</summary>
    public ClubMembershipBonus[] wAwards = [];
}

public class ClubMembershipBonus
{
    public Currency currency;
    public int amount;
}
