/*
 * Shows the end of a season, once with a gold rank and once with the default one, by storing a
 * season result in the player's profile before SeasonOver is made.
 */
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

// What a season leaves behind.
internal static partial class ClanSamples
{
    [Sample("Clan.SeasonOver")]
    private static Component SeasonEnd() => End(new(RankRarity.Gold, 1));

    [Sample("Clan.SeasonForNothing")]
    private static Component SeasonForNothing() => End(default);

    private static Component End(SeasonRank rank)
    {
        Fill();
        SocialServices.Now.Profile.TryGetProfile(Identity.Now.Id, out var own);
        var season = OrvoSettings.Economy.Clans.At(OnlineServices.Now).SeasonConfig.Seasons[0];
        // The profile is there because Fill has just supplied it. The reward is calculated from
        // the same rank, so both agree.
        own!.SetLastSeasonResult(new() { Id = own.Id, SeasonId = season.SeasonId, Rank = rank, Reward = new() { Rewards = season.CalculateReward(rank) } });
        return New<SeasonOver>("Garage").Fill();
    }
}
