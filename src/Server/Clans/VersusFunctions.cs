/*
 * Registers what the contest requests do to a clan and what they answer. The constructor wires it
 * all: the first lambda calls the deed, the last one reads the invitation or contest back through
 * VersusViews. Requests that need no such reading answer with Nothing or OwnClan.
 */
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>Answers players' requests about contests between two clans.</summary>
internal sealed class VersusFunctions : ClanHandler
{
    public VersusFunctions(ClanRules rules, ClanViews views, VersusViews contests, ClanNews news) : base(rules, views, news)
    {
        Act(SocialFunctions.SendVersusInvite, static (deed, wish) => deed.Challenge(wish.ReceiverId),
            async (player, wish) => Reply.Of(await contests.Invite(await views.ClanOf(player), wish.ReceiverId)));
        // The reply finds the contest through the player's own clan, not through wish.OpponentId,
        // and refuses with NoVersus if the clan's row names none.
        Act(SocialFunctions.AcceptVersusInvite, static (deed, wish) => deed.AcceptChallenge(wish.OpponentId),
            async (player, _) => Reply.Of(await contests.RunningOf(await views.ClanOf(player)) ?? throw VersusViews.NoVersus));
        Act(SocialFunctions.DeclineVersusInvite, static (deed, wish) => deed.DeclineChallenge(wish.OpponentId), Nothing);
        Act(SocialFunctions.StartQuickSearchOpponent, static deed => deed.Search(), OwnClan);
        Act(SocialFunctions.CancelQuickSearchOpponent, static deed => deed.StopSearch(), OwnClan);
        // This deed has to know, too, how long the player can have driven for his points.
        Do(SocialFunctions.AddVersusPoints, (player, wish) =>
        {
            // This lambda captures player, so unlike the deeds above it cannot be static.
            AddDeed(player, deed => deed.AddVersusPoints(wish.Points, player.Driven));
            return Task.CompletedTask;
        }, Nothing);
    }
}
