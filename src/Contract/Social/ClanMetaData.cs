using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>The rules that clans live by.</summary>
public class ClanMetaData
{
    [JsonPropertyName("roleConfig")] public ClanRoleConfig RoleConfig = new();
    [JsonPropertyName("lvlConfig")] public ClanLevelConfig LevelConfig = new();
    [JsonPropertyName("seasonConfig")] public ClanSeasonConfig SeasonConfig = new();
    [JsonPropertyName("vsConfig")] public VersusConfig VersusConfig = new();
    [JsonPropertyName("mechanicConfig")] public ClanMechanicConfig MechanicConfig = new();
    [JsonPropertyName("clanConfig")] public ClanConfig ClanConfig = new();
    [JsonPropertyName("lookConfig")] public ClanLookConfig LookConfig = new();
}

/// <summary>Which clans suit a player, and how often he may ask to be let in.</summary>
public sealed class ClanConfig
{
    public List<LevelRange> RecommendedLevels = [];
    /// <summary>How full a clan should be, from 0 to 1.</summary>
    public float MinRecommendedPercentage;
    public int MinRecommendedRankRarity;
    /// <summary>Minutes between two requests of a player to the same clan, and between two invitations of a clan to the same player.</summary>
    public int SendRequestCooldown;

    /// <summary>The clan levels for players of a career level; any where none are set.</summary>
    public RangeValue<int> GetRecommendedClanLevel(int userLevel) =>
        RecommendedLevels.Find(entry => entry.UserLevels.Min <= userLevel && userLevel <= entry.UserLevels.Max)?.RecommendedLevel ?? new(0, int.MaxValue);

    public RangeValue<int> GetRecommendedClanRank() => new(MinRecommendedRankRarity, int.MaxValue);

    /// <summary>Whoever has sent the last request or invitation later than this, and was answered, has to wait.</summary>
    public DateTime GetValidDateToSendRequest(DateTime now) => now.AddMinutes(-SendRequestCooldown);
}

/// <summary>What a clan pays for another emblem, in clan points from its bank.</summary>
public sealed class ClanLookConfig
{
    /// <summary>A clan younger than this pays nothing.</summary>
    public int FreeDays;
    public int Logo;
    public int Background;
    public int Color;

    public bool IsFree(DateTime founded, DateTime now) => now < founded.AddDays(FreeDays);

    /// <summary>The price of a new emblem. Only the parts that become different cost something.</summary>
    public int PriceOf(Avatar old, Avatar wanted) =>
        (old.LogoId == wanted.LogoId ? 0 : Logo) + (old.BackgroundId == wanted.BackgroundId ? 0 : Background) + (old.ColorId == wanted.ColorId ? 0 : Color);
}

/// <summary>The clan levels that suit players of some career levels.</summary>
public sealed record LevelRange(RangeValue<int> UserLevels, RangeValue<int> RecommendedLevel);

/// <summary>The clan's mechanic, who repairs worn cards of its members for a while.</summary>
public sealed class ClanMechanicConfig
{
    /// <summary>Minutes.</summary>
    public int Duration;
    /// <summary>The price of one such span, from the clan's bank.</summary>
    public int Price;
    /// <summary>He takes cards in this condition or a worse one.</summary>
    public int RepairCondition;
    /// <summary>His repairs take this part of the usual time.</summary>
    public float TimeFactor;
}

public sealed class ClanLevelConfig
{
    public List<ClanLevelInfo> Levels = [];

    public ClanLevelInfo? GetLevel(int value) => Levels.Find(level => level.Value == value);

    /// <summary>Finds something that can be bought once a level is reached.</summary>
    public bool TryGetLevel(int value, int subValue, [NotNullWhen(true)] out ClanLevelInfo? level) =>
        (level = GetLevel(value)?.GetSubLevel(subValue)) is not null;
}

/// <summary>A clan's level, or one of the things that can be bought once it is reached.</summary>
public sealed class ClanLevelInfo
{
    /// <summary>The level that offers this; none if this is a level itself.</summary>
    public int? Parent;
    public int Value;
    /// <summary>Clan points from the bank.</summary>
    public int Price;
    public List<Access> Accesses = [];
    public List<ClanLevelInfo> SubLevels = [];

    public ClanLevelInfo? GetSubLevel(int value) => SubLevels.Find(level => level.Value == value);
}

public enum AccessType
{
    MembersCount,
    Mechanic,
    Car,
}

/// <summary>What a clan has opened for its members.</summary>
/// <param name="Value">How many members, or which car.</param>
public readonly record struct Access(AccessType Type, string? Value);

public readonly record struct ClanRole(string Id, string Name);

public enum RolePermission
{
    HandleVersus,
    AcceptingJoinRequest,
    ChangeMetaData,
    KickMember,
    ChangeRole,
    DisbandClan,
    BuyLevel,
}

public sealed class RolePermissionsConfig
{
    public string RoleId = "";
    public List<RolePermission> Permissions = [];
}

public sealed class ClanRoleConfig
{
    public ClanRole LeaderRole;
    public ClanRole MemberRole;
    /// <summary>The roles between the leader's and a plain member's.</summary>
    public List<ClanRole> CustomRoles = [];
    public List<RolePermissionsConfig> Permissions = [];

    /// <summary>The leader may do everything.</summary>
    public bool HasPermissionForAction(string roleId, RolePermission permission) => IsLeaderRole(roleId) || GetRolePermissions(roleId).Contains(permission);

    /// <summary>What is listed for the role.</summary>
    public IReadOnlyList<RolePermission> GetRolePermissions(string roleId) => Permissions.Find(entry => entry.RoleId == roleId)?.Permissions ?? [];

    public IReadOnlyList<ClanRole> GetAllRoles() => [.. CustomRoles.Append(LeaderRole).Append(MemberRole).DistinctBy(role => role.Id)];

    public bool TryGetRole(string roleId, out ClanRole role)
    {
        foreach (var known in GetAllRoles())
        {
            role = known;
            if (known.Id == roleId) return true;
        }
        role = default;
        return false;
    }

    public bool IsLeaderRole(string roleId) => roleId == LeaderRole.Id;

    public static bool IsModeratorRole(string roleId) => roleId == "moderator";
}
