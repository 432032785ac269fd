/*
 * Turns messages from one push line into changes of the clans, profiles, seasons and contests held
 * by the social services. SocialConnection makes a new instance for each line it opens and calls
 * Follow before the line starts, so the handlers are in place for the first message. On reads the
 * JSON where the line calls, then posts the handler to the main loop. Handlers keep no state here:
 * they look up the clan or the player's profile when they run, since either may have changed after
 * the message came.
 */
using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Online.Hub;
using static Orvo.Contract.Social.SocialSignals;

namespace Orvo.Game.Society.Clans;

/// <summary>Takes the news that the server sends, and changes the clans, profiles, seasons and contests that they are about.</summary>
internal sealed class SocialNews(SocialServices all, PushConnection line)
{
    /// <summary>
    /// Null while the player has no clan; handlers that go through it with ?. then drop their news.
    /// </summary>
    private Clan? Own => all.Clans.UserClan.CurrentValue;

    public void Follow()
    {
        On(ClanMemberJoined, news =>
        {
            all.Profiles.Take(news.Dto.ProfileEntity, news.Dto.Constraints);
            ForgetInvites(news.Dto.Id, news.Dto.ClanId);
            all.Clans.AddMember(news.Dto);
        });
        On(ClanMemberLeaved, news => RemoveMember(news.ClanId, news.MemberId));
        On(ClanMemberKicked, news => RemoveMember(news.ClanId, news.MemberId));
        On(KickedFromClan, news => RemoveMember(news.ClanId, news.ProfileId));
        On(MembersCountChanged, news => In(news.ClanId, clan => clan.MembersCounter.Value = news.MemberCounter));
        On(MemberRoleChanged, news => In(news.ClanId, clan => all.Clans.ChangeRole(clan, news.MemberId, news.RoleId)));

        On(ClanCreation, Enter);
        On(JoiningClan, Enter);
        On(ClanDetailChanged, news => all.Clans.Take(news.Dto));
        On(VisibilityChanged, news => In(news.ClanId, clan => clan.Visibility.Value = news.Visibility));
        On(RegionChanged, news => In(news.ClanId, clan => clan.Region.Value = news.Region));
        On(ProfileDetailChanged, news => all.Profiles.Take(news.Dto.ProfileEntity, news.Dto.Constraints));

        On(ClanInviteReceived, news => all.Profile.UserProfile.CurrentValue?.ReceivedInviteToClanList.Take(news.Invite));
        On(ClanInviteSend, news => Own?.SendingInvites.Take(news.Invite));
        On(JoinRequestReceived, news => Own?.RequestToJoin.Take(news.Invite));
        // Whichever side ended it, the invite and the join request between this player and this
        // clan are both removed.
        On(InviteToClanRemoved, news => ForgetInvites(news.ProfileId, news.ClanId));
        On(JoinRequestRemoved, news => ForgetInvites(news.ProfileId, news.ClanId));
        On(AllInviteFromProfileRemoved, news => ForgetInvites(news.ProfileId, news.ClanId));

        On(SeasonParticipantChanged, all.Seasons.Take);
        On(SeasonFinished, Finish);
        // Start may wait for the server to send a newer calendar, so it runs on its own. A
        // repeated message does no harm, because Start returns at once if that season is already
        // current.
        On(SeasonStarted, news => all.Seasons.Start(news.SeasonId).ByItself());

        On(VsInviteReceived, news => Own?.ReceivedVersusInvites.Take(news.Invite));
        On(VsInviteDeclined, news =>
        {
            // One declined challenge is held twice: as received by ClanId and as sent by
            // OpponentId. Each side is cleared only if that clan is known here.
            In(news.ClanId, clan => clan.ReceivedVersusInvites.RemoveFrom(news.OpponentId));
            In(news.OpponentId, clan => clan.SendingVersusInvites.RemoveTo(news.ClanId));
        });
        On(VsSearchStateChanged, news => In(news.ClanId, clan =>
        {
            clan.SetVsSearchState(new(news.Value));
            clan.IsSearchVain.Value = news.IsVain;
        }));
        On(VersusCreatingProcess, news => In(news.ClanId, clan => clan.VersusCreateProcess.Value = news.InProcessCreating));
        On(VersusStarted, news => all.Contests.Start(news.Dto));
        On(VersusFinished, all.Contests.Finish);
        On(VsParticipantChanged, all.Contests.Take);
        On(VsSubParticipantAdded, news => all.Contests.AddMember(news.Participant));
        On(VsSubParticipantRemoved, all.Contests.RemoveMembers);

        On(MoneyGiven, static news => Till.Read(news.Currency).ByItself());
    }

    /// <summary>The line calls on its own threads, in the order of the messages: the main loop takes them in that order.</summary>
    private void On<T>(PushSignal<T> signal, Action<T> take) => line.On(signal.Name, json =>
    {
        var news = ContractJson.Read<T>(json)!;
        Loop.Post(() => take(news));
    });

    /// <summary>
    /// Skips news of a clan that the game has not loaded.
    /// </summary>
    private void In(string clanId, Action<Clan> change)
    {
        if (all.Clans.TryGetClan(clanId, out var clan)) change(clan);
    }

    /// <summary>The player is in a clan. He knows it already, unless the answer to his own request was lost.</summary>
    private void Enter(ClanResultSignal news)
    {
        var result = ContractJson.Read<Result<ClanDetailsDto>>(Compressor.Decompress(news.ResultCompressed));
        // A result without a value changes nothing.
        if (news.SenderId == Identity.Now.Id && result?.Value is { } clan) all.Clans.TakeOwn(clan);
    }

    private void RemoveMember(string clanId, string memberId)
    {
        all.Profiles.LeaveClan(memberId);
        all.Clans.RemoveMember(clanId, memberId);
    }

    /// <summary>What a clan and a player wanted of each other is settled.</summary>
    private void ForgetInvites(string profileId, string clanId)
    {
        // The same pair is seen from two ends. If clan C invited player P, P's list holds an
        // invite from C and C's list one to P; a join request runs the other way, so From and To
        // swap.
        if (profileId == Identity.Now.Id && all.Profile.UserProfile.CurrentValue is { } own)
        {
            own.ReceivedInviteToClanList.RemoveFrom(clanId);
            own.SendingInviteToClanList.RemoveTo(clanId);
        }
        In(clanId, clan =>
        {
            clan.SendingInvites.RemoveTo(profileId);
            clan.RequestToJoin.RemoveFrom(profileId);
        });
    }

    private void Finish(FinishSeasonSignal news)
    {
        all.Seasons.Finish(news);
        // The season itself ends for news of any clan; the result and balance below concern only
        // the player's own.
        if (Own?.Id != news.ClanId) return;
        // The reward of an earlier season may still wait for the player, so the server is asked which result to show.
        all.Profiles.LoadSeasonResult().ByItself();
        // The balance is loaded again only if the clan's final rank in this season brings clan
        // points.
        if (all.MetaData.SeasonConfig.TryGetSeason(news.SeasonId, out var season) && season.HasClanPointsReward(news.History.Rank))
            all.Clan.LoadLocalClan(new() { LoadBalance = true }).ByItself();
    }
}
