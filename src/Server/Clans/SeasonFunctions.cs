using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>The clans' seasons.</summary>
internal sealed class SeasonFunctions : ClanHandler
{
    private readonly SeasonViews seasons;
    private readonly ClanViews views;

    public SeasonFunctions(ClanRules rules, ClanViews views, SeasonViews seasons, ClanNews news, IPeople people) : base(rules, views, news)
    {
        (this.seasons, this.views) = (seasons, views);
        // His requests are stored one after another: what he may bring now he may still bring then.
        Do(SocialFunctions.AddSeasonPoints, async (player, wish) =>
        {
            Do(player, deed => deed.AddSeasonPoints(wish.Points));
            return Reply.Of(await seasons.Allow(player.Id, wish.Points));
        });
        Do(SocialFunctions.ClaimSeasonReward, async player =>
        {
            if (await seasons.ResultOf(player.Id) is not { Reward: { IsClaimed: false } reward } result) throw Deed.Claimed;
            foreach (var part in reward.Rewards.Where(part => !part.IsClanPoints)) player.Give(new RewardDetail { Type = part.Type, Value = part.Value, Amount = part.Amount });
            Do(player, deed => deed.Claim(result.SeasonId));
        }, async player => Reply.Of(new ModifyBalanceResult(player, [.. (await people.Find(player))!.Money.Select(entry => new CurrencyValue(entry.Key.ToString(), entry.Value))])));

        Ask(SocialFunctions.GetSeasonHistory, async (_, query) => Reply.Of(await seasons.History(query.SeasonsIds)));
        Ask(SocialFunctions.GetTopSeasonLeaderboard, (_, query) => Page(0, query.TopCount, query.LoadClans));
        Ask(SocialFunctions.GetSeasonLeaderboardPagination, (_, query) => Page((int)Math.Min((long)query.Page * query.Count, int.MaxValue), query.Count, query.LoadClans));
        Ask(SocialFunctions.GetSeasonLeaderboardFromParticipant, async (_, query) =>
        {
            var range = Math.Clamp(query.Range, 0, 25);
            var first = Math.Max(0, await seasons.PlaceOf(query.ParticipantId) - range);
            return await Page(first, range * 2 + 1, query.LoadClans);
        });
    }

    private async Task<Reply> Page(int from, int count, bool withClans)
    {
        var page = await seasons.Page(from, count);
        if (withClans) page.ClanList = await views.Clans([.. page.Leaderboard.Select(line => line.Id)], ClanConstraints.Default);
        return Reply.Of(page);
    }
}
