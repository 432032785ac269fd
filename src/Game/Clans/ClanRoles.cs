using Orvo.Contract.Social;
using Orvo.Game.Society.Clans;

namespace Orvo.Game.Clans;

/// <summary>Who in a clan may do what to whom.</summary>
internal static class ClanRoles
{
    private static IClanService Clans => SocialServices.Now.Clan;
    private static ClanRoleConfig Rules => Clans.MetaData.RoleConfig;

    public static string GetName(ClanRole role) => ClanLabels.Say($"clanRole_{role.Id}");

    /// <summary>The higher the role, the lower the number.</summary>
    public static int GetRolePriority(string roleId) => roleId switch { "leader" => 0, "admin" => 1, "moderator" => 2, _ => 3 };

    /// <summary>Nobody can kick himself or the leader.</summary>
    public static bool CanKick(ClanMember member) => Clans.HasLocalPermission(RolePermission.KickMember) && !member.IsLocal && !Rules.IsLeaderRole(member.Role.Value.Id);

    /// <summary>The roles that the player may give a member; none when he may not change it. Only who may disband the clan can hand it over.</summary>
    public static ClanRole[] GetOptions(ClanMember member) =>
        !Clans.HasLocalPermission(RolePermission.ChangeRole) || member.IsLocal || Rules.IsLeaderRole(member.Role.Value.Id) ? []
            : [.. Rules.GetAllRoles().Where(static role => !Rules.IsLeaderRole(role.Id) || Clans.HasLocalPermission(RolePermission.DisbandClan)).OrderBy(static role => GetRolePriority(role.Id))];
}
