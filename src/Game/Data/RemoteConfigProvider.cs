using System.Text.Json.Serialization;
using Orvo.Contract;

namespace Orvo.Game.Data;

/// <summary>Settings that the server hands out at sign-in, by their type. They stay for the run; before the sign-in there are none.</summary>
public static class RemoteConfigProvider
{
    private static readonly Dictionary<Type, object> Known = [];

    static RemoteConfigProvider() => Loop.Restarted += Known.Clear;

    public static T? GetConfig<T>() where T : class => Known.GetValueOrDefault(typeof(T)) as T;

    /// <summary>Reads a type's settings from their text. Settings that are there already stay, because others may have read them.</summary>
    public static void Add<T>(string json) where T : class
    {
        if (ContractJson.Read<T>(json) is { } config) Known.TryAdd(typeof(T), config);
    }
}

/// <summary>Nothing in the game reads it.</summary>
public record AlternativeGarageConfig([property: JsonPropertyName("enabled")] bool AbTestEnabled);

/// <summary>Seconds for which a quick search waits for more players, by mode.</summary>
public record SearchGameConfig(List<SearchGameModeConfig> gameModes);

public record SearchGameModeConfig(int gameMode, int timer);

public record PushNotificationConfig(
    bool playerAbsence1Enabled, bool playerAbsence2Enabled, bool playerAbsence3Enabled, bool playerAbsence4Enabled, bool dailyRewardEnabled,
    bool vipEnabled, bool eventEnabled, bool clubEnabled, bool bpEnabled, bool clanSeasonEnabled);

/// <summary>A trial: whether players see their daily tasks as soon as the game has started.</summary>
/// <param name="StopLevel">The career level from which one group of players no longer does.</param>
public record DailyTasksTestConfig([property: JsonPropertyName("enabled")] bool Enabled = false, [property: JsonPropertyName("stopLevel")] int StopLevel = 0);

/// <summary>How many rewards in how many seconds bring the advice to go for a drive. The two limits take turns.</summary>
public record RewardLimitConfig(int MaxRewardsPerPeriod, int PeriodSeconds, int MaxRewardsPerPeriodSecondAlert, int PeriodSecondsSecondAlert);

public record BannerServiceConfig([property: JsonPropertyName("b")] List<BannerConfig> banners);

public record BannerConfig(
    string key,
    string link,
    [property: JsonPropertyName("enable")] bool available,
    [property: JsonPropertyName("delay")] int showDelayMinutes,
    [property: JsonPropertyName("dayLimit")] int maxShowPerDay,
    [property: JsonPropertyName("sessionLimit")] int maxShowPerSession);

/// <summary>Where the rooms of new and of settled players are, by country.</summary>
public record ServerConnectionConfig(
    [property: JsonPropertyName("default")] string defaultCloudRegion,
    [property: JsonPropertyName("ver"), JsonConverter(typeof(IntStringConverter))] int version,
    [property: JsonPropertyName("dayForNew")] int daysForNewPlayer,
    [property: JsonPropertyName("newUserReg")] List<RegionConnectionData> regionsDataForNewUser,
    [property: JsonPropertyName("reg")] List<RegionConnectionData> regionsData)
{
    /// <summary>The region for a player of this country, and the version of the rule that says so.</summary>
    public (string Region, int Version) GetConnectionRegion(string? countryCode, bool newUser) =>
        (newUser ? regionsDataForNewUser : regionsData).Find(rule => rule.countryCode == countryCode) is { } own
            ? (own.serverRegionCode, own.version)
            : (defaultCloudRegion, version);
}

public record RegionConnectionData(string countryCode, string serverRegionCode, int version);

/// <summary>How far back reports of failed calls reach, and how long the next one waits; minutes.</summary>
public record ErrorsConfig(
    [property: JsonPropertyName("historyM")] int MinutesHistory = 60, [property: JsonPropertyName("cdSendingM")] int MinutesSendingCooldown = 60);
