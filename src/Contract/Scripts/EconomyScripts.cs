using System.Text.Json.Serialization;

namespace Orvo.Contract.Scripts;

public static class ShopScripts
{
    public static readonly Script<ChestPurchase> BuyChest = new("shop", "bChest");
}

public static class GarageScripts
{
    public static readonly Script BuyCapacity = new("gar", "buyCap");
    /// <summary>The tools that the player owns.</summary>
    public static readonly Script GetExtensions = new("gar", "ext");

    /// <summary>The argument is the number of a <see cref="GarageExtension"/> alone.</summary>
    public static readonly Script<int> BuyExtension = new("gar", "buyExt");

    /// <summary>What tools and places for cars cost.</summary>
    public static readonly Script GetInfo = new("gar", "getInfo");
}

public static class PurchaseTotalScripts
{
    public static readonly Script GetUserData = new("totalDonate", "getUserData");
    public static readonly Script GetRewards = new("totalDonate", "getRewards");
    public static readonly Script<RewardChoice> TakeReward = new("totalDonate", "takeReward");
    public static readonly Script GetValue = new("totalDonate", "getTotalDonateValueInUSD");
}

public static class DailyRewardScripts
{
    public static readonly Script GetUserData = new("dailyReward", "getPlayerData");
    public static readonly Script GetData = new("dailyReward", "getData");
    public static readonly Script TakeReward = new("dailyReward", "takeReward");
}

public static class RouletteScripts
{
    public static readonly Script GetConfig = new("roulette", "getConfig");
    public static readonly Script GetUserData = new("roulette", "getUserData");
    public static readonly Script<RouletteSpin> Spin = new("roulette", "spin");
    /// <summary>Lets those roulettes begin again that the player has won to the end.</summary>
    public static readonly Script ClearUserData = new("roulette", "clearUserData");
}

public static class ClickerScripts
{
    public static readonly Script GetUserData = new("clicker", "getPlayerData");
    public static readonly Script GetData = new("clicker", "getData");
    public static readonly Script<Clicks> UpdateUserData = new("clicker", "updatePlayerData");
}

/// <param name="id">The car model that the cards are for.</param>
public sealed record ChestPurchase([property: JsonConverter(typeof(ByNumber<ChestRarity>))] ChestRarity r, Currency c, string id);

public sealed record RewardChoice(int id);

/// <param name="slotId">Ignored: the server draws the slot.</param>
public sealed record RouletteSpin(string id, int slotId);

public sealed record Clicks(int clickCount);
