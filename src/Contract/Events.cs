using System.Text.Json;
using System.Text.Json.Serialization;

namespace Orvo.Contract;

public enum SpecialEvent
{
    None = 0,
    Halloween_2020 = 1,
    Christmas_2020 = 2,
    Halloween_2021 = 3,
    Christmas_2021 = 4,
    Halloween_2022 = 5,
    FirstApril_2025 = 6,
    Unknown = 7,
    BeachParty = 8,
    Halloween2025 = 9,
    TuningChristmas2026 = 10,
    SoccerEvent2026 = 11,
}

/// <summary>Nothing uses it: ask an <see cref="EventDetail"/> whether it is active or waiting.</summary>
public enum EventState
{
    Waiting,
    Active,
    Expired,
}

/// <summary>One event's pass. Both ends of its time belong to it.</summary>
public class EventDetail
{
    /// <summary>Points for a gold coin.</summary>
    [JsonPropertyName("eRate")] public int ExchangeRate;
    [JsonPropertyName("dPoints")] public int DailyPointsLimit;
    /// <summary>Points for watching an advert. The first time of each day they are a present, and there is no advert.</summary>
    [JsonPropertyName("ads")] public int AdsPoints;
    /// <summary>Points for each second of a mini game, by place.</summary>
    [JsonPropertyName("pFactor")] public List<float> PlacePointsFactors = [];
    /// <summary>By medal, as <see cref="Scripts.GameResult"/> counts them.</summary>
    [JsonPropertyName("medalP")] public List<int> PointsPerMedal = [];
    /// <summary>The most that the seconds of one game bring.</summary>
    [JsonPropertyName("gLimitP")] public int LimitPointsPerGame;
    [JsonConverter(typeof(SpecialEventSafeConverter))] public SpecialEvent Event;
    public DateTime StartDate;
    public DateTime EndDate;
    public LevelTable? LevelTable;

    [JsonIgnore] public int LastLevelPoints => LevelTable!.Levels[^1].TargetPoints;

    public bool IsActive(DateTime now, out TimeSpan timeToEnd)
    {
        var active = StartDate <= now && now <= EndDate;
        timeToEnd = active ? EndDate - now : TimeSpan.Zero;
        return active;
    }

    public bool IsWaiting(DateTime now, out TimeSpan timeToStart)
    {
        var waiting = now < StartDate;
        timeToStart = waiting ? StartDate - now : TimeSpan.Zero;
        return waiting;
    }

    /// <summary>Nothing asks this: <see cref="IsWaiting"/> tells the same time.</summary>
    public TimeSpan GetTimeToStart(DateTime now) => StartDate - now;

    public TimeSpan GetTimeToEnd(DateTime now) => EndDate - now;

    public bool CanTakeReward(int level, int points) => LevelTable?.CanTakeReward(level, points) ?? false;

    /// <summary>Tuning that the event gives. Nobody sells it.</summary>
    [JsonIgnore]
    public IEnumerable<string> Tuning => (LevelTable?.Levels ?? []).SelectMany(static level => level.Rewards)
        .Where(static reward => reward.Type == RewardType.Tuning).Select(static reward => reward.Value);
}

public class LevelTable
{
    public List<LevelDetail> Levels = [];

    public bool TryGetLevel(int level, out LevelDetail detail)
    {
        detail = Levels.Find(entry => entry.Level == level)!;
        return detail != null;
    }

    public bool CanTakeReward(int level, int points) => TryGetLevel(level, out var detail) && detail.ExistPoints(points);
}

public class LevelDetail
{
    [JsonPropertyName("lvl")] public int Level;
    [JsonPropertyName("exp")] public int TargetPoints;
    [JsonPropertyName("r")] public List<RewardDetail> Rewards = [];
    /// <summary>Only for owners of the premium pass.</summary>
    [JsonPropertyName("prem")] public bool Premium;

    /// <summary>Whether so many points reach the level.</summary>
    public bool ExistPoints(int points) => points >= TargetPoints;
}

public enum RewardType
{
    Currency,
    CarPack,
    Tuning,
    SkinPart,
    Animation,
}

public class RewardDetail
{
    [JsonPropertyName("t")] public RewardType Type;
    /// <summary>A currency's code name or the item's id.</summary>
    [JsonPropertyName("v")] public string Value = "";
    [JsonPropertyName("a")] public int Amount;
    /// <summary>Given in place of an item that the player already has.</summary>
    [JsonPropertyName("replace")] public CurrencyAmount? ReplaceReward;
}

public class ReceivedReward : RewardDetail
{
    /// <summary>
    /// For a tuning part the id under which the player owns it; for a garment or a move its own id; for a whole look the ids of its garments, as a JSON
    /// list. Null for money and cars.
    /// </summary>
    public string? ItemId;
}

/// <summary>The player's state in an event.</summary>
public class UserEventDetail
{
    [JsonConverter(typeof(SpecialEventSafeConverter))] public SpecialEvent Event;
    [JsonPropertyName("points")] public int CurrentPoints;
    [JsonPropertyName("prem")] public bool HasPremium;
    /// <summary>Levels whose rewards were taken.</summary>
    [JsonPropertyName("r")] public int[] ClaimedRewards = [];
    /// <summary>Levels that brought money in place of what the player had already.</summary>
    [JsonPropertyName("paid")] public Dictionary<int, CurrencyAmount> PaidRewards = [];
    /// <summary>The day for which points and adverts are counted here.</summary>
    [JsonPropertyName("pDate")] public DateTime PointsDate;
    [JsonPropertyName("dPoints")] public int EarnedPointsPerDay;
    [JsonPropertyName("ads")] public int AdsRewardCount;
}

/// <summary>Nothing uses it: the server answers with a <see cref="UserEventDetail"/>.</summary>
public readonly record struct EventPassResult(bool Success, string? Message, UserEventDetail? UserEventDetail);

/// <summary>All event passes that this version knows; others are dropped when it is read.</summary>
public class EventPassTable : IJsonOnDeserialized
{
    public List<EventDetail> EventPass = [];

    /// <summary>Nothing in the game or the server asks this.</summary>
    public bool TryGetEventPass(SpecialEvent specialEvent, out EventDetail detail)
    {
        detail = EventPass.Find(entry => entry.Event == specialEvent)!;
        return detail != null;
    }

    void IJsonOnDeserialized.OnDeserialized()
    {
        EventPass ??= [];
        EventPass.RemoveAll(entry => entry == null || entry.Event == SpecialEvent.Unknown);
    }
}

/// <summary>Reads an event by exact name or number; one that this version doesn't know becomes Unknown instead of an error.</summary>
public class SpecialEventSafeConverter : JsonConverter<SpecialEvent>
{
    public override bool HandleNull => true;

    public override SpecialEvent Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Number && reader.TryGetInt32(out var number) && Enum.IsDefined((SpecialEvent)number))
            return (SpecialEvent)number;
        if (reader.TokenType == JsonTokenType.String && Enum.TryParse<SpecialEvent>(reader.GetString(), out var named) && Enum.IsDefined(named))
            return named;

        using var value = JsonDocument.ParseValue(ref reader);
        ContractJson.Report($"Invalid SpecialEvent value: {value.RootElement}, type: {value.RootElement.ValueKind}");
        return SpecialEvent.Unknown;
    }

    public override void Write(Utf8JsonWriter writer, SpecialEvent value, JsonSerializerOptions options) => writer.WriteNumberValue((int)value);
}
