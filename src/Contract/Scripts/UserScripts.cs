namespace Orvo.Contract.Scripts;

/// <summary>
/// The account as a whole: money, name, statistics, the daily spin, reports. The server answers all of these, but the game never sends
/// <see cref="GetDetails"/>, <see cref="GetTunings"/>, <see cref="Reset"/>, <see cref="ResetTraining"/> and <see cref="UpdateUniqueMetrics"/>.
/// </summary>
public static class UserScripts
{
    /// <summary>The player's performance cards.</summary>
    public static readonly Script GetDetails = new("user", "getDetails");
    /// <summary>His tuning parts.</summary>
    public static readonly Script GetTunings = new("user", "getTunings");
    public static readonly Script<VersionCheck> CheckVersion = new("user", "checkVersion");
    public static readonly Script<Report> ReportPlayer = new("user", "reportPlayer");
    /// <summary>Gives somebody who has nothing yet the money for his first car.</summary>
    public static readonly Script CheckEmpty = new("user", "checkUserEmpty");
    /// <summary>Takes the player back to his first day. What he has paid for stays.</summary>
    public static readonly Script Reset = new("user", "resetUser");
    public static readonly Script ResetTraining = new("user", "resetTraining");
    public static readonly Script<NameChange> ChangeName = new("user", "changeUserId");
    public static readonly Script<CurrencyGrant> AddCurrency = new("user", "addCurrency");
    public static readonly Script<StatisticChange> UpdateStatistic = new("user", "updateStatsNew");

    /// <summary>The argument is the player's id alone.</summary>
    public static readonly Script<string> GetStatistics = new("user", "getUserStats");

    /// <summary>For each network, whether the player has taken his reward. The next script gives it to him.</summary>
    public static readonly Script CheckSubscriptions = new("user", "checkSubscriptions");
    public static readonly Script<ById> SetSubscription = new("user", "setSubscriptions");
    public static readonly Script GetSpecialEvent = new("user", "getSpecialEvent");
    public static readonly Script GetBalances = new("user", "getUserC");
    public static readonly Script GetSpinData = new("user", "getSpinData");
    /// <summary>The player begins to watch an advert that pays; the argument is what it is shown for, see <see cref="AdvertPlacement"/>.</summary>
    public static readonly Script<ById> BeginAdvert = new("user", "beginAdvert");

    /// <summary>What was already taken for watching adverts.</summary>
    public static readonly Script GetRewardedVideoData = new("user", "getRewardedVideoData");
    public static readonly Script<DailySpin> DailySpin = new("user", "dailySpin");
    /// <summary>Special points belong to a generation, and become void when a newer one begins. This notes the generation of the player's points.</summary>
    public static readonly Script<Value<int>> UpdateWipeId = new("user", "updateWipeId");
    /// <summary>How far the player is with the lessons.</summary>
    public static readonly Script<Value<int>> UpdateTrainingStep = new("user", "updateTS");
    /// <summary>Whether the player wants to be offered what costs real money.</summary>
    public static readonly Script<Value<bool>> UpdateMoneyOffers = new("user", "updateMoneyOffers");
    public static readonly Script<UniqueMetrics> UpdateUniqueMetrics = new("user", "updateUniqueMetrics");

    /// <summary>The value is the JSON text of a list of <see cref="TestGroup"/>.</summary>
    public static readonly Script<Value<string>> UpdateTests = new("user", "updateABTests");
}

/// <param name="v">The game's version.</param>
/// <param name="p">The kind of device. The server treats all alike.</param>
public sealed record VersionCheck(string v, bool p);

/// <summary>What the player gets for watching an advert.</summary>
public static class AdvertPlacement
{
    public const string Repair = "repair", Oil = "changeOil", Tires = "changeTires", Spin = "dailySpin", Chest = "chest", EventPoints = "eventPoints";
}

public sealed record Report(string id, ReportReason reason);

public enum ReportReason
{
    Cheating,
    Bullying,
    Spam,
}

/// <param name="uid">The new name. Whether it is free is for the server to know.</param>
public sealed record NameChange(string uid);

/// <param name="a">What play has earned. The server gives as much of it as it believes.</param>
public sealed record CurrencyGrant(Currency c, int a);

/// <param name="v">What is added.</param>
public sealed record StatisticChange(string sid, int v);

/// <param name="f">The spin is free or paid by an advert.</param>
/// <param name="c">What any other spin is paid with: gold or special points.</param>
public sealed record DailySpin(bool f, Currency c);

public sealed record UniqueMetrics(UniqueMetricsType[] metricTypes);

/// <summary>Facts about the player that are reported once.</summary>
public enum UniqueMetricsType
{
    LegacyItems,
    CarsCount,
    Inventory,
}

public sealed record TestGroup(string id, int status);
