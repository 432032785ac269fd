using System.Text.Json;
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;

namespace Orvo.Server.Clans;

/// <summary>What clans may be and do, from content/economy/clans.json.</summary>
internal sealed class ClanRules
{
    private readonly BannedWords bannedWords;

    public ClanRules(BackendOptions options, EconomyTables tables)
    {
        Data = tables.Clans;
        bannedWords = BannedWords.Read(options.Content);
    }

    public ClanTable Data { get; }

    public ClanRoleConfig Roles => Data.RoleConfig;

    /// <summary>0 for the leader, 1 for the role below, and so on. Plain members come last, as does an unknown role.</summary>
    public int RankOf(string role) =>
        Roles.IsLeaderRole(role) ? 0 : Roles.CustomRoles.FindIndex(known => known.Id == role) is >= 0 and var place ? place + 1 : int.MaxValue;

    /// <summary>The highest role below the leader's.</summary>
    public ClanRole BelowLeader => Roles.CustomRoles is [var first, ..] ? first : Roles.MemberRole;

    public ClanRole Role(string id) => Roles.TryGetRole(id, out var role) ? role : Roles.MemberRole;

    /// <summary>All that a clan of this level has for its members.</summary>
    /// <param name="bought">What the clan has bought beyond its levels.</param>
    public IEnumerable<Access> AccessesOf(int level, IReadOnlyList<SubLevel> bought) =>
        from reached in Data.LevelConfig.Levels
        where reached.Value <= level
        from access in reached.Accesses.Concat(reached.SubLevels.Where(sub => bought.Contains(new SubLevel(reached.Value, sub.Value))).SelectMany(sub => sub.Accesses))
        select access;

    /// <summary>How many members a clan may have. Each level names the whole number, so the highest counts.</summary>
    public int PlacesOf(int level, IReadOnlyList<SubLevel> bought) =>
        AccessesOf(level, bought).Where(access => access.Type == AccessType.MembersCount).Max(access => int.Parse(access.Value!));

    /// <summary>Refuses a name, tag or other text that breaks the rules or has a banned word in it.</summary>
    public void Check(StringValidator validator, string? text, ErrorCode code = ErrorCode.VALIDATION)
    {
        if (validator.Validate(text, IsClean).Error is { } error) throw new Refusal(code, error.Message!, error.InvalidField);
    }

    private bool IsClean(string text) => !bannedWords.AreIn(text);
}
