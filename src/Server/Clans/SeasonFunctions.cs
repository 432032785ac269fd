using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>Answers players' requests about the clans' seasons: points, rewards and the table of clans.</summary>
internal sealed class SeasonFunctions : ClanHandler
{
    public SeasonFunctions(ClanRules rules, ClanViews views, SeasonViews seasons, ClanNews news, IPeople people) : base(rules, views, news)
    {
        // A player's requests are stored one after another, so what he may bring now is still allowed when it is stored.
        Do(SocialFunctions.AddSeasonPoints, async (player, wish) =>
        {
            var points = await seasons.Allow(player.Id, wish.Points);
            // Clan points are won from players of other clans, and so only in rooms.
            if (points > 0) points = player.AcceptEarned("clanPoints", points);
            // Where nothing is allowed, the deed is asked for all points, and refuses them with the reason.
            AddDeed(player, deed => deed.AddSeasonPoints(points > 0 ? points : wish.Points));
            return Reply.Of(points);
        });
        Do(SocialFunctions.ClaimSeasonReward, async (player, wish) =>
        {
            var results = await seasons.ResultsOf(player.Id);
            if (results.Find(result => result.SeasonId == wish.SeasonId) is not { Reward: { IsClaimed: false } reward }) throw Deed.Claimed;
            foreach (var part in reward.Rewards.Where(part => !part.IsClanPoints)) player.Give(new RewardDetail { Type = part.Type, Value = part.Value, Amount = part.Amount });
            AddDeed(player, deed => deed.Claim(wish.SeasonId));
        }, async (player, _) => Reply.Of(new ModifyBalanceResult(player, [.. (await people.Find(player))!.Money.Select(entry => new CurrencyValue(entry.Key.ToString(), entry.Value))])));

        Ask(SocialFunctions.GetSeasonLeaderboardPagination, async (_, query) =>
        {
            var page = await seasons.Page((int)Math.Min((long)query.Page * query.Count, int.MaxValue), query.Count);
            if (query.LoadClans) page.ClanList = await views.Clans([.. page.Leaderboard.Select(line => line.Id)], ClanConstraints.Default);
            return Reply.Of(page);
        });
    }
}
