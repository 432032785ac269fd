/*
 * Registers the functions through which players read and change clans. Functions that only read go
 * through Ask, which answers from ClanViews or ClanRules. Functions that change something go
 * through Act: its first lambda runs on a Deed inside the player's stored change, and its last
 * argument makes the answer once that is done. The answer is therefore read anew from the database
 * and shows the clan as the deed left it.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>What players ask of clans, and do in them.</summary>
internal sealed class ClanFunctions : ClanHandler
{
    public ClanFunctions(ClanRules rules, ClanViews views, ClanNews news) : base(rules, views, news)
    {
        Ask(ClanScripts.GetMetaData, player => Reply.Of(rules.Data.At(player.Now)));

        // A player without a clan gives a null id here, which views.Clan refuses with
        // CLAN_NOT_FOUND.
        Ask(SocialFunctions.GetUserClanDetail, async (_, query) => Reply.Of(await views.Clan(await views.ClanOf(query.ProfileId), query.Constraints)));
        Ask(SocialFunctions.GetClanDetail, async (_, query) => Reply.Of(await views.Clan(query.ClanId, query.Constraints)));
        Ask(SocialFunctions.GetClansDetails, async (_, query) => Reply.Of(await views.Clans(query.ClanIds, query.Constraints)));
        Ask(SocialFunctions.GetClansDetailByFilter, async (_, query) =>
            Reply.Of(await views.Find(query.Filter, query.Constraints, query.PageSize, query.ContinuationToken)));
        Ask(SocialFunctions.ValidateTag, async (_, query) =>
        {
            // The form of the text is checked before the database is asked. Both steps only read,
            // so a good answer keeps the tag for nobody.
            rules.Check(StringValidator.Tag, query.Tag);
            return await views.IsTagTaken(query.Tag) ? throw new Refusal(ErrorCode.VALIDATION, "Another clan has this tag.", "tag") : Reply.Done;
        });
        Ask(SocialFunctions.ValidateName, async (_, query) =>
        {
            rules.Check(StringValidator.Name, query.Name);
            return await views.IsNameTaken(query.Name) ? throw new Refusal(ErrorCode.VALIDATION, "Another clan has this name.", "name") : Reply.Done;
        });

        Act(SocialFunctions.CreateClan, static (deed, wish) => deed.Found(wish), OwnClan);
        Act(SocialFunctions.JoinToClan, static (deed, wish) => deed.Join(wish.ClanId), OwnClan);
        // The answer is Nothing because OwnClan looks up the player's clan, and for a player who
        // has none that ends in a refusal.
        Act(SocialFunctions.LeaveClan, static (deed, _) => deed.Leave(), Nothing);

        Act(SocialFunctions.AcceptInviteToClan, static (deed, wish) => deed.AcceptInvite(wish.ClanId), OwnClan);
        Act(SocialFunctions.DeclineInviteToClan, static (deed, wish) => deed.DeclineInvite(wish.ClanId), Nothing);
        Act(SocialFunctions.SendJoinRequestToClan, static (deed, wish) => deed.AskToJoin(wish.ClanId),
            async (player, wish) => Reply.Of(await views.Invite(player, wish.ClanId!)));

        // In the answer, player is the one who sends the invitation, so the clan is looked up from
        // him while the invited player comes from the wish.
        Act(SocialFunctions.SendInviteToClan, static (deed, wish) => deed.Invite(wish.ProfileId),
            async (player, wish) => Reply.Of(await views.Invite(wish.ProfileId!, await views.ClanOf(player) ?? "")));
        Act(SocialFunctions.AcceptJoinRequest, static (deed, wish) => deed.AcceptRequest(wish.ProfileId), OwnClan);
        Act(SocialFunctions.DeclineJoinRequest, static (deed, wish) => deed.DeclineRequest(wish.ProfileId), Nothing);

        Act(SocialFunctions.KickMember, static (deed, wish) => deed.Kick(wish), Nothing);
        Act(SocialFunctions.ChangeMemberRole, static (deed, wish) => deed.ChangeRole(wish), Nothing);
        Act(SocialFunctions.ChangeVisibility, static (deed, wish) => deed.ChangeVisibility(wish.Visibility), Nothing);
        Act(SocialFunctions.ChangeRegion, static (deed, wish) => deed.ChangeRegion(wish.Region), Nothing);
        Act(SocialFunctions.Customize, static (deed, wish) => deed.Customize(wish), OwnClan);
    }
}
