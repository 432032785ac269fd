using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>Which parts of a clan are asked for, and which an answer holds.</summary>
/// <param name="LoadMainDetails">All that is in no other part.</param>
/// <param name="LoadMembers">The members with their profiles.</param>
/// <param name="LoadInvites">The clan's invites to players, and players' requests to join it.</param>
/// <param name="LoadProfileInvites">The invites of the members' profiles. Nothing reads it yet.</param>
/// <param name="LoadCurrentSeasonDetails">The season's points of the clan and, where members are loaded, of these.</param>
public readonly record struct ClanConstraints(
    bool LoadMainDetails, bool LoadVersus, bool LoadBalance, bool LoadMembers, bool LoadInvites, bool LoadProfileInvites, bool LoadCurrentSeasonDetails)
{
    public static readonly ClanConstraints Full = new(true, true, true, true, true, true, true);
    /// <summary>For a visitor.</summary>
    public static readonly ClanConstraints ForAboutScreen = Full with { LoadVersus = false };
    public static readonly ClanConstraints Default = new() { LoadMainDetails = true };
    public static readonly ClanConstraints ForList = Default with { LoadCurrentSeasonDetails = true };
}

public readonly record struct Name(
    [property: JsonPropertyName("name")] string DisplayName,
    [property: JsonPropertyName("tag")] string Tag,
    [property: JsonPropertyName("description")] string? Description = null);

/// <summary>The clan's emblem.</summary>
public readonly record struct Avatar(
    [property: JsonPropertyName("logo")] int LogoId,
    [property: JsonPropertyName("back")] int BackgroundId,
    [property: JsonPropertyName("color")] int ColorId);

public enum ClanVisibility
{
    /// <summary>Everybody may join.</summary>
    Open,
    /// <summary>Players ask to be let in.</summary>
    Closed,
}

/// <summary>Whether the clan is looking for an opponent.</summary>
public readonly record struct Search(
    [property: JsonPropertyName("active")] bool IsActive,
    [property: JsonPropertyName("taskId")] string? TaskInstanceId = null);

/// <summary>Something that was bought within a level.</summary>
public readonly record struct SubLevel([property: JsonPropertyName("parent")] int Parent, [property: JsonPropertyName("value")] int Value);

/// <summary>The level that a clan has reached, and what it has bought within this and earlier ones.</summary>
public sealed class ClanLevel
{
    [JsonPropertyName("value")] public int Value;
    [JsonPropertyName("access")] public List<SubLevel> AccessLevels = [];
}

/// <summary>What the clan's level and purchases open for its members.</summary>
public sealed class AccessList
{
    [JsonPropertyName("value")] public List<Access> Values = [];
}

/// <summary>A man who repairs the members' cards faster while the clan has hired him.</summary>
public sealed record ClanMechanic
{
    /// <summary>The time for which he is hired, or was hired last.</summary>
    [JsonPropertyName("period")] public Period? Period;
    [JsonPropertyName("timeFactor")] public float TimeFactor;
    /// <summary>Whether the clan may hire one.</summary>
    [JsonPropertyName("unlock")] public bool IsUnlock;

    public bool IsActive(DateTime moment) => IsUnlock && Period is { } period && period.In(moment);
}

public sealed record ClanMemberDetail(string Id, ClanRole Role);

/// <summary>A clan as the server tells of it. Parts that were not asked for are empty.</summary>
public sealed class ClanDetail
{
    public string Id = "";
    public Name Name;
    public Avatar Avatar;
    public ClanVisibility Visibility;
    /// <summary>The contest that it is in, if any.</summary>
    public string? VersusId;
    public int Balance;
    public InviteList VersusInvites = new();
    /// <summary>Players' requests to be let in, and what the clan has sent to players.</summary>
    public InviteList Invites = new();
    public Counter MemberCounter = new(0, 0);
    public ClanLevel Level = new();
    public AccessList Accesses = new();
    public List<ClanMemberDetail> Members = [];
    public Search VersusSearch;
    /// <summary>The clan's country, by its id. It is no region of the room service.</summary>
    public string Region = "";
    public SeasonRank SeasonRank;
    public ClanMechanic Mechanic = new();
    public SeasonHistory SeasonHistory = new();
    public VersusHistory VersusHistory = new();
    public DateTime CreatedAt;
}

public sealed class ClanDetailsDto
{
    public string Id = "";
    public ClanDetail ClanEntity = new();
    public ClanConstraints ClanConstraints;
    /// <summary>The contest that the clan is in, if any.</summary>
    public VersusDto? VersusDto;
    /// <summary>The members' profiles.</summary>
    public ProfileListDto ProfileListDto = new();
    public SeasonDto SeasonDto = new();
}

public sealed class ClanListDto
{
    public List<ClanDetail> Clans = [];
    public List<SeasonParticipantDetail> SeasonParticipants = [];
    public ClanConstraints Constraints;
    /// <summary>Asks for the next page; none after the last one.</summary>
    public string? ContinuationToken;
}

/// <summary>Somebody who has just joined.</summary>
public sealed class ClanMemberDto
{
    public string Id = "";
    public string ClanId = "";
    public required ClanMemberDetail MemberEntity;
    public ProfileDetail ProfileEntity = new();
    /// <summary>His line in the clan's contest. Nothing fills it in or reads it.</summary>
    public VersusParticipantDetail? VsParticipantEntity;
    public ProfileConstraints Constraints;
}

/// <summary>Something to search by, or nothing.</summary>
public sealed record FilterParam<T>(bool IsEmpty, T? Value)
{
    public static FilterParam<T> Empty() => new(true, default);

    public static FilterParam<T> WithValue(T value) => new(false, value);
}

/// <summary>What a clan has to be like to be found. What is not set finds all.</summary>
public sealed class ClanFilter
{
    /// <summary>A text in the clan's name or tag.</summary>
    public FilterParam<string> Signature = FilterParam<string>.Empty();
    public FilterParam<string> IgnoreId = FilterParam<string>.Empty();
    /// <summary>Full clans are found, too; false leaves them out.</summary>
    public FilterParam<bool> IncludeFull = FilterParam<bool>.Empty();
    public FilterParam<RangeValue<int>> Level = FilterParam<RangeValue<int>>.Empty();
    public FilterParam<string> Region = FilterParam<string>.Empty();
    public FilterParam<ClanVisibility> Visibility = FilterParam<ClanVisibility>.Empty();
    public FilterParam<bool> ActiveVersus = FilterParam<bool>.Empty();
    public FilterParam<bool> ActiveVsSearch = FilterParam<bool>.Empty();
    /// <summary>At least this part of its places is taken, from 0 to 1.</summary>
    public FilterParam<float> MembersPercentage = FilterParam<float>.Empty();
    /// <summary>The rarity of its rank in the season.</summary>
    public FilterParam<RangeValue<int>> SeasonRank = FilterParam<RangeValue<int>>.Empty();
}

/// <summary>What a clan wants to change about itself. The rest stays as it is.</summary>
public sealed class ClanCustomizationRequest
{
    public string? Name;
    public string? Description;
    public int? LogoId;
    public int? ColorId;
    public int? BackgroundId;
    /// <summary>The price for another emblem as the player was shown it. The clan never pays more than that.</summary>
    public int Payment;
    /// <summary>Whether the description changes, too: then a missing one takes the clan's old one away.</summary>
    public bool ChangeDescription;

    /// <summary>Whether another emblem is wanted.</summary>
    public bool ChangedAvatar() => LogoId is not null || ColorId is not null || BackgroundId is not null;

    /// <summary>Whether a new name or description is given. Taking the description away, by <see cref="ChangeDescription"/>, does not count.</summary>
    public bool ChangedName() => !string.IsNullOrWhiteSpace(Name) || !string.IsNullOrWhiteSpace(Description);

    public bool IsEmpty() => !ChangedAvatar() && !ChangedName();
}
