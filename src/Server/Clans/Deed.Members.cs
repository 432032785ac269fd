using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Clans;

// Coming and going.
internal sealed partial class Deed
{
    /// <summary>How long a player who was kicked can't join that clan again, unless it invites him.</summary>
    private static readonly TimeSpan pauseAfterKick = TimeSpan.FromDays(1);
    /// <summary>The same for a player who has left an open clan: by coming and going he would fill its chat with notices.</summary>
    private static readonly TimeSpan pauseAfterLeaving = TimeSpan.FromHours(1);
    /// <summary>
    /// Invitations are deleted with their clan. Its founder has to wait before he founds the next one, or he could invite the same players again
    /// and again.
    /// </summary>
    private static readonly TimeSpan pauseAfterFounding = TimeSpan.FromMinutes(10);
    /// <summary>Takes the place of a clan's id in the row that keeps a player from founding the next clan at once.</summary>
    private const string OwnClan = "";

    public async Task Found(CreateClanCommand wish)
    {
        rules.Check(StringValidator.Tag, wish.Tag, ErrorCode.INVALID_TAG);
        rules.Check(StringValidator.Name, wish.DisplayName, ErrorCode.INVALID_DISPLAY_NAME);
        CheckLook(wish.LogoId, wish.BackId, wish.ColorId);
        CheckRegion(wish.Region);
        if (await IsKeptAway(OwnClan)) throw new Refusal(ErrorCode.CONDITION_FAILED, "You founded a clan a short time ago. Wait a few minutes before the next one.");
        await KeepAway(player, OwnClan, pauseAfterFounding);
        var clan = Player.NewId();
        var asked = await Enter(player, clan, rules.Roles.LeaderRole.Id);
        var level = rules.Data.LevelConfig.Levels[0].Value;
        if (await connection.Run(
            """
            INSERT INTO clans (id, name, tag, logo, background, color, visibility, region, founded, level, places, members, balance, accesses)
            VALUES ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, 1, 0, '[]') ON CONFLICT DO NOTHING
            """,
            clan, wish.DisplayName, wish.Tag, wish.LogoId, wish.BackId, wish.ColorId, (int)wish.Visibility, wish.Region, Now, level, rules.PlacesOf(level, [])) == 0)
            throw await IsTagTaken(wish.Tag) ? TagTaken : NameTaken;
        await Index(clan, wish.DisplayName, wish.Tag);
        tidings.Add(() => news.Founded(player));
        TellAsked(player, asked);
    }

    /// <summary>The player joins an open clan, which needs no invitation.</summary>
    public async Task Join(string clan)
    {
        if (await connection.All("SELECT visibility FROM clans WHERE id = $1", row => (ClanVisibility)row.GetInt32(0), clan) is not [var visibility]) throw ClanViews.NoClan;
        if (visibility != ClanVisibility.Open) throw new Refusal(ErrorCode.CONDITION_FAILED, "This clan is closed. Ask to be let in.");
        await CheckKeptAway(clan);
        await GoIn(clan);
    }

    public async Task Leave()
    {
        var (clan, role) = await Own();
        Tell(clan, SocialSignals.ClanMemberLeaved, new(clan, player));
        if (await connection.One<long>("SELECT visibility FROM clans WHERE id = $1", clan) == (long)ClanVisibility.Open) await KeepAway(player, clan, pauseAfterLeaving);
        await Remove(player, clan, role, SystemType.Leave);
    }

    public async Task Kick(KickMemberCommand wish)
    {
        var clan = await OwnFor(RolePermission.KickMember);
        var role = await RoleOf(wish.MemberId, clan);
        if (rules.Roles.IsLeaderRole(role)) throw new Refusal(ErrorCode.NOT_ENOUGHT_PERMISSION, "Nobody can send the leader away.");
        var reason = wish.Reason is { Length: > 64 } ? wish.Reason[..64] : wish.Reason;
        await KeepAway(wish.MemberId, clan, pauseAfterKick);
        Tell(clan, SocialSignals.ClanMemberKicked, new(player, clan, wish.MemberId, reason));
        TellPlayer(wish.MemberId, SocialSignals.KickedFromClan, new(wish.MemberId, clan, reason));
        await Remove(wish.MemberId, clan, role, SystemType.Kick);
    }

    /// <summary>Only the leader can pass on his role; he then gets the highest one below it.</summary>
    public async Task ChangeRole(ChangeMemberRoleCommand wish)
    {
        var clan = await OwnFor(RolePermission.ChangeRole);
        var (_, own) = await Own();
        if (!rules.Roles.TryGetRole(wish.RoleId, out var role)) throw new Refusal(ErrorCode.NOT_FOUND, "There is no such role.");
        var isLeader = rules.Roles.IsLeaderRole(own);
        var isPassedOn = rules.Roles.IsLeaderRole(role.Id);
        if (rules.Roles.IsLeaderRole(await RoleOf(wish.MemberId, clan)) || isPassedOn && !isLeader)
            throw new Refusal(ErrorCode.NOT_ENOUGHT_PERMISSION, "Only the leader can pass on his role.");
        if (isPassedOn) await SetRole(player, clan, rules.BelowLeader.Id);
        await SetRole(wish.MemberId, clan, role.Id);
        await Note(clan, SystemType.ChangeRole, wish.MemberId, role.Name);
    }

    /// <summary>Makes a player a member if the clan has a free place, and tells the others.</summary>
    private async Task AddMember(string newcomer, string clan)
    {
        var asked = await Enter(newcomer, clan, rules.Roles.MemberRole.Id);
        if (await connection.Run("UPDATE clans SET members = members + 1 WHERE id = $1 AND members < places", clan) == 0)
            throw new Refusal(ErrorCode.MAX_MEMBERS, "This clan is full.");
        tidings.Add(() => news.Entered(newcomer, clan));
        TellAsked(newcomer, asked.Where(other => other != clan));
        await Note(clan, SystemType.Join, newcomer);
    }

    /// <summary>
    /// Writes a player into the list of members. Returns the clans with which he had an open invitation, because they have to be told that it is void.
    /// </summary>
    private async Task<List<string>> Enter(string newcomer, string clan, string role)
    {
        if (await connection.Run("INSERT INTO members (player, clan, role, since) VALUES ($1, $2, $3, $4) ON CONFLICT DO NOTHING", newcomer, clan, role, Now) == 0)
            throw HasClan;
        var asked = await connection.All("SELECT clan FROM invites WHERE player = $1 AND answered = 0", row => row.GetString(0), newcomer);
        // 2 stands for settled without an answer. It is kept for a while: a player who soon leaves again can't be asked, or ask, again and again.
        await connection.Run("UPDATE invites SET answered = 2, ends = $2 WHERE player = $1 AND answered = 0",
            newcomer, IsoDate.Write(now.AddMinutes(rules.Data.ClanConfig.SendRequestCooldown)));
        return asked;
    }

    private void TellAsked(string newcomer, IEnumerable<string> clans)
    {
        foreach (var clan in clans) Tell(clan, SocialSignals.AllInviteFromProfileRemoved, new(newcomer, clan));
    }

    /// <summary>Keeps a player out of a clan, or from founding one, for some time. A longer wait that has begun already stays.</summary>
    private Task KeepAway(string member, string clan, TimeSpan span) => connection.Run(
        """
        INSERT INTO kicked (player, clan, until) VALUES ($1, $2, $3)
        ON CONFLICT (player, clan) DO UPDATE SET until = CASE WHEN kicked.until > excluded.until THEN kicked.until ELSE excluded.until END
        """,
        member, clan, IsoDate.Write(now + span));

    private async Task CheckKeptAway(string clan)
    {
        if (await IsKeptAway(clan))
            throw new Refusal(ErrorCode.RECENTLY_KICK, "You were in this clan a short time ago. Come back later, or let it invite you.");
    }

    private async Task<bool> IsKeptAway(string clan) =>
        IsoDate.Read(await connection.One<string>("SELECT until FROM kicked WHERE player = $1 AND clan = $2", player, clan)) > now;

    private async Task<string> RoleOf(string member, string clan) => await Membership(member) is var membership && membership.Clan == clan
        ? membership.Role
        : throw new Refusal(ErrorCode.MEMBER_NOT_FOUND, "There is no such member.");

    private async Task SetRole(string member, string clan, string role)
    {
        await connection.Run("UPDATE members SET role = $2 WHERE player = $1", member, role);
        Tell(clan, SocialSignals.MemberRoleChanged, new(clan, role, member));
    }

    /// <summary>
    /// Takes a member out of his clan. If he led it, the member with the highest role follows him, or of several the one who joined first. A clan
    /// without members ends.
    /// </summary>
    /// <param name="how">The notice that the others get: he has left, or was kicked.</param>
    private async Task Remove(string member, string clan, string role, SystemType how)
    {
        await connection.Run("DELETE FROM members WHERE player = $1", member);
        await connection.Run("UPDATE clans SET members = members - 1 WHERE id = $1", clan);
        tidings.Add(() => news.Gone(member, clan));
        await Note(clan, how, member);
        if (!rules.Roles.IsLeaderRole(role)) return;

        var others = await connection.All("SELECT player, role FROM members WHERE clan = $1 ORDER BY since", row => (Player: row.GetString(0), Role: row.GetString(1)), clan);
        if (others.Count == 0)
        {
            await End(clan);
            return;
        }
        var next = others.MinBy(other => rules.RankOf(other.Role)).Player;
        await SetRole(next, clan, rules.Roles.LeaderRole.Id);
        await Note(clan, SystemType.AutoChangeLeader, next);
    }

    private async Task End(string clan)
    {
        foreach (var asked in await connection.All("SELECT player FROM invites WHERE clan = $1 AND answered = 0", row => row.GetString(0), clan))
            TellPlayer(asked, SocialSignals.AllInviteFromProfileRemoved, new(asked, clan));
        await GiveUpVersus(clan);
        await EndChallenges(clan, clan);
        await connection.Run("DELETE FROM season_lines WHERE id = $1", clan);
        foreach (var table in (string[])["invites", "kicked", "clan_words", "searches"]) await connection.Run($"DELETE FROM {table} WHERE clan = $1", clan);
        await connection.Run("DELETE FROM clans WHERE id = $1", clan);
    }
}
