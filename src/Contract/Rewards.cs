using System.Text.Json.Serialization;

namespace Orvo.Contract;

public enum CardType
{
    SL_01,
    SL_02,
    GL_01,
    GL_02,
    CommonKey,
    LegendaryKey,
    Cars,
    CarsDiscount,
    SP_01,
    SkinPart,
    Animation,
}

/// <summary>One card of the daily spin.</summary>
public class Card
{
    public CardType type;
    public int amount;
    public int weight;
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public CardItem[]? items;
}

public class CardItem
{
    public string id = "";
    public int weight;
}

/// <summary>The daily spin. The timers are the moments of the last free and the last advert spin.</summary>
public class DailySpinData
{
    [JsonPropertyName("t0")] public string? freeTimer;
    [JsonPropertyName("t1")] public string? adsTimer;
    public List<Card> cards = [];
    /// <summary>What a further spin costs in special points. The server would take them, but the game offers it for gold alone.</summary>
    [JsonPropertyName("SP")] public int spPrice;
    [JsonPropertyName("GL")] public int glPrice;
}

public class DailySpinResult
{
    public CardType type;
    public int amount;
    /// <summary>The id of what a card with items gave.</summary>
    public string? carId;
    [JsonPropertyName("t0")] public string? freeTimer;
    [JsonPropertyName("t1")] public string? adsTimer;
}

public enum DailyRewardType
{
    Currency,
    Discount,
    CarPack,
    SkinPart,
    Animation,
}

public class DailyReward
{
    public DailyRewardType type;
    /// <summary>A currency's code name or the item's id.</summary>
    public string id = "";
    public int amount;
}

public class DailyRewardUserData
{
    /// <summary>Which present of the row comes next, from 0.</summary>
    public int day;
    public string? recievedRewardDate;
    /// <summary>Today's reward waits for the player.</summary>
    public bool canRecieved;
    /// <summary>A car is given with this answer. Nothing in the game reads it.</summary>
    public bool isGrantCar;
    /// <summary>Days of this row that brought money in place of what the player had already.</summary>
    public Dictionary<int, CurrencyAmount> paid = [];
}

public class RouletteConfigs
{
    public List<RouletteConfig> roulettes = [];

    public IEnumerable<RouletteConfig> GetEnabled() => roulettes.Where(roulette => roulette.enabled);

    public bool TryGetById(string id, out RouletteConfig config)
    {
        config = roulettes.Find(roulette => roulette.id == id)!;
        return config != null;
    }
}

public class RouletteConfig
{
    public string id = "";
    public List<SlotInfo> slots = [];
    /// <summary>Gold for each spin, by how many slots were won before.</summary>
    public List<int> prices = [];
    public bool enabled;

    /// <summary>What the next spin costs. Beyond the list its last price goes on; none when everything is won.</summary>
    public int? PriceAfter(int won) => won >= slots.Count ? null : prices[Math.Min(won, prices.Count - 1)];

    /// <summary>Whether the roulette gives this tuning part, garment or move.</summary>
    public bool HasPrize(string item) => slots.Exists(slot => slot.reward.Type is not (RewardType.Currency or RewardType.CarPack) && slot.reward.Value == item);
}

public class SlotInfo
{
    public int id;
    public RewardDetail reward = new();
    /// <summary>The slot's share of the draw in percent.</summary>
    public float chance = 10;
}

public class RouletteUserDetail
{
    public List<UserRouletteInfo> rouletteInfos = [];

    public bool TryGetById(string id, out UserRouletteInfo info)
    {
        info = rouletteInfos.Find(entry => entry.rouletteId == id)!;
        return info != null;
    }
}

public class UserRouletteInfo
{
    public string rouletteId = "";
    /// <summary>Slots already won; may be null while there are none.</summary>
    public List<int>? claimedIds;
}

public class SpinResponse
{
    public string rouletteId = "";
    public int slotId;
    public int price;
    public ReceivedReward[] receivedRewards = [];
}

public class PopularityLevel
{
    private static readonly int[] defaultEmojis = [1, 2, 3, 4];

    /// <summary>The level's number, from 0. Players read one more.</summary>
    public string id = "";
    /// <summary>Likes that the player can give away each day.</summary>
    [JsonPropertyName("bc")] public int bankCapacity;
    /// <summary>Likes that a heart gathers in each tenth of a second while it is held.</summary>
    [JsonPropertyName("iv")] public float interval;
    /// <summary>The emoji that comes with the level; 0 for none.</summary>
    [JsonPropertyName("ei")] public int emojiId;
    /// <summary>Received likes that lead to the next level.</summary>
    [JsonPropertyName("lp")] public int levelPrice;
    /// <summary>Likes that the player can still give away today. Like all that follows, it is only there for his own level.</summary>
    [JsonPropertyName("b"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public int? bank;
    /// <summary>Likes that he has received on this level.</summary>
    [JsonPropertyName("p"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public int? progress;
    [JsonPropertyName("lut"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? lastUpdateTime;
    /// <summary>The emoji of each level, 0 for none.</summary>
    [JsonPropertyName("ae"), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public int[]? allEmojis;

    public List<int> GetAvailableEmojis() =>
        [.. defaultEmojis, .. (allEmojis ?? []).Take(int.Parse(id) + 1).Where(emoji => emoji != 0)];
}

public class ClickerData
{
    [JsonPropertyName("active")] public bool isActive;
    /// <summary>Avatar parts for the player who completes the last level.</summary>
    [JsonPropertyName("rIds")] public List<string> rewardsForMaxLevel = [];
    [JsonPropertyName("lvls")] public List<ClickerLevel> levels = [];
    /// <summary>Minutes that a player has to wait in between.</summary>
    [JsonPropertyName("rTime")] public int reloadTime;
}

public class ClickerLevel
{
    /// <summary>Clicks that complete the level.</summary>
    public int maxClick;
    /// <summary>Silver that each click adds to what the running match earns.</summary>
    [JsonPropertyName("clickR")] public int rewardOnClick;
    /// <summary>Clicks in a row before the player has to wait.</summary>
    [JsonPropertyName("rClick")] public int clickForReload;
}

public class ClickerPlayerData
{
    [JsonPropertyName("lvl")] public int level;
    public int clicks;
    /// <summary>Clicks that are left before he has to wait.</summary>
    [JsonPropertyName("rClick")] public int clicksToReload;
    /// <summary>The moment from which he may click again.</summary>
    [JsonPropertyName("rTime")] public DateTime timeToReload;
    public DateTime lastClickTime;
}

/// <summary>Challenges of the server's own table, which today's game does not ask for. The street challenges that players drive are not among them.</summary>
public class ChallengeGroup
{
    public Dictionary<string, Challenge> challenges = [];
}

public class Challenge
{
    public ChallengeStage bronze = new();
    public ChallengeStage silver = new();
    public ChallengeStage gold = new();
    public ChallengeProgress progress = new();
}

public class ChallengeStage
{
    /// <summary>Points that reach the stage.</summary>
    public int points;
    public CurrencyAmount reward = new();
}

public class ChallengeProgress
{
    public int points;
    public bool bronze;
    public bool silver;
    public bool gold;
}
