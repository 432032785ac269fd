using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Server.Backend;

namespace Orvo.Server.Clans;

// A clan invites a player, or he asks to join. There is one row for each such pair: the side that was asked answers it, and may do so by asking in
// turn. "answered" is 0 while it waits, 1 after a refusal, and 2 if the player joined or founded a clan before there was an answer.
internal sealed partial class Deed
{
    /// <summary>How many players a clan may have asked, or clans a player, without an answer yet.</summary>
    private const int MostOpen = 50;
    private static readonly TimeSpan inviteLife = TimeSpan.FromDays(3);

    private static Refusal NotOpen => new(ErrorCode.NOT_FOUND, "This invitation is no longer open.");

    public async Task Invite(string? guest)
    {
        var clan = await OwnFor(RolePermission.AcceptingJoinRequest);
        if (guest == null || await connection.One<long>("SELECT 1 FROM profiles WHERE player = $1", guest) == 0)
            throw new Refusal(ErrorCode.PROFILE_NOT_FOUND, "There is no such player.");
        if ((await Membership(guest)).Clan != null) throw new Refusal(ErrorCode.ALREADY_EXISTS_CLAN, "This player is in a clan.");
        if (await TryAccept(guest, clan, byPlayer: true))
        {
            await LetIn(guest, clan);
            return;
        }
        var invite = await Ask(guest, clan, byPlayer: false);
        TellPlayer(guest, SocialSignals.ClanInviteReceived, new(invite));
        Tell(clan, SocialSignals.ClanInviteSend, new(invite), except: player);
    }

    public async Task AskToJoin(string? clan)
    {
        if (clan == null || await connection.One<long>("SELECT 1 FROM clans WHERE id = $1", clan) == 0) throw ClanViews.NoClan;
        if ((await Membership(player)).Clan != null) throw HasClan;
        if (await TryAccept(player, clan, byPlayer: false))
        {
            await GoIn(clan);
            return;
        }
        await CheckKeptAway(clan);
        Tell(clan, SocialSignals.JoinRequestReceived, new(await Ask(player, clan, byPlayer: true)));
    }

    /// <summary>The player joins a clan that has invited him.</summary>
    public async Task AcceptInvite(string? clan)
    {
        if (!await TryAccept(player, clan, byPlayer: false)) throw NotOpen;
        await GoIn(clan!);
    }

    /// <summary>The player's clan accepts somebody's request to join.</summary>
    public async Task AcceptRequest(string? guest)
    {
        var clan = await OwnFor(RolePermission.AcceptingJoinRequest);
        if (!await TryAccept(guest, clan, byPlayer: true)) throw NotOpen;
        await LetIn(guest!, clan);
    }

    public async Task DeclineInvite(string? clan)
    {
        await Decline(player, clan, byPlayer: false);
        Tell(clan!, SocialSignals.InviteToClanRemoved, new(player, clan!));
    }

    public async Task DeclineRequest(string? guest)
    {
        var clan = await OwnFor(RolePermission.AcceptingJoinRequest);
        await Decline(guest, clan, byPlayer: true);
        var removed = new InviteRemovedSignal(guest!, clan);
        TellPlayer(guest!, SocialSignals.JoinRequestRemoved, removed);
        Tell(clan, SocialSignals.JoinRequestRemoved, removed, except: player);
    }

    /// <summary>Ends an invitation that nobody has answered in time.</summary>
    /// <param name="key">The player's id and the clan's, with a space in between.</param>
    public async Task<bool> EndInvite(string key)
    {
        var (guest, clan) = (key.Split(' ')[0], key.Split(' ')[1]);
        var byPlayer = await connection.One<long>("SELECT by_player FROM invites WHERE player = $1 AND clan = $2", guest, clan) == 1;
        if (await connection.Run("DELETE FROM invites WHERE player = $1 AND clan = $2 AND answered = 0 AND ends <= $3", guest, clan, Now) == 0) return false;
        var (signal, removed) = (byPlayer ? SocialSignals.JoinRequestRemoved : SocialSignals.InviteToClanRemoved, new InviteRemovedSignal(guest, clan));
        TellPlayer(guest, signal, removed);
        Tell(clan, signal, removed);
        return true;
    }

    /// <summary>Stores a new invitation, or a request to join.</summary>
    /// <param name="byPlayer">Whether the player asks the clan, and not the clan the player.</param>
    private async Task<Invite> Ask(string guest, string clan, bool byPlayer)
    {
        var longAgo = IsoDate.Write(rules.Data.ClanConfig.GetValidDateToSendRequest(now));
        var open = await connection.One<long>(
            $"SELECT count(*) FROM invites WHERE {(byPlayer ? "player" : "clan")} = $1 AND by_player = $2 AND answered = 0 AND ends > $3",
            byPlayer ? guest : clan, byPlayer ? 1 : 0, Now);
        if (open >= MostOpen) throw new Refusal(ErrorCode.LIMIT, "Too many invitations are open. Wait for some answers.");

        var invite = new Invite(byPlayer ? guest : clan, byPlayer ? clan : guest, IsoDate.Read(Now)!.Value, IsoDate.Read(IsoDate.Write(now + inviteLife))!.Value);
        // After an answer the other side may ask at once; the same one only if it has asked long ago.
        if (await connection.Run(
            """
            INSERT INTO invites (player, clan, by_player, created, ends, answered) VALUES ($1, $2, $3, $4, $5, 0)
            ON CONFLICT (player, clan) DO UPDATE SET by_player = excluded.by_player, created = excluded.created, ends = excluded.ends, answered = 0
            WHERE invites.ends <= $4 OR invites.answered > 0 AND (invites.created <= $6 OR invites.by_player <> excluded.by_player)
            """,
            guest, clan, byPlayer ? 1 : 0, Now, IsoDate.Write(now + inviteLife), longAgo) == 0)
            throw new Refusal(ErrorCode.ALREADY_EXISTS_INVITE, await connection.One<long>("SELECT answered FROM invites WHERE player = $1 AND clan = $2", guest, clan) == 1
                ? "They have declined. Ask again later." : "They have been asked already.");
        return invite;
    }

    /// <summary>The player himself goes into a clan, and hears that he is in.</summary>
    private async Task GoIn(string clan)
    {
        await AddMember(player, clan);
        tidings.Add(() => news.Joined(player));
    }

    /// <summary>The player's clan takes in another player. He is shown the clan before he hears that he is a member.</summary>
    private async Task LetIn(string guest, string clan)
    {
        tidings.Add(() => news.LetIn(guest, clan));
        await AddMember(guest, clan);
    }

    /// <summary>
    /// Accepts an open invitation, and tells whether there was one. That deletes it, so that the two may ask each other again if they part later.
    /// </summary>
    /// <param name="byPlayer">Whether the player had asked the clan, and not the clan the player.</param>
    private async Task<bool> TryAccept(string? guest, string? clan, bool byPlayer) => await connection.Run(
        "DELETE FROM invites WHERE player = $1 AND clan = $2 AND by_player = $3 AND answered = 0 AND ends > $4", guest, clan, byPlayer ? 1 : 0, Now) == 1;

    /// <summary>Declines an open invitation. That is stored until the same side may ask again.</summary>
    private async Task Decline(string? guest, string? clan, bool byPlayer)
    {
        var asked = await connection.One<string>(
            "SELECT created FROM invites WHERE player = $1 AND clan = $2 AND by_player = $3 AND answered = 0 AND ends > $4", guest, clan, byPlayer ? 1 : 0, Now)
            ?? throw NotOpen;
        await connection.Run("UPDATE invites SET answered = 1, ends = $3 WHERE player = $1 AND clan = $2",
            guest, clan, IsoDate.Write(IsoDate.Read(asked)!.Value.AddMinutes(rules.Data.ClanConfig.SendRequestCooldown)));
    }
}
