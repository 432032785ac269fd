/*
 * Checks the arithmetic and order behind the clan screens by calling their static helpers
 * directly, with no screen built. Rank cards are tested against the real rank table, so a change
 * to that table can break a test here. The contest tests cover the shared bar, the order of
 * members and the signed result.
 */
using Orvo.Contract.Social;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Clans.Home;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;

namespace Orvo.Tests.Game.Clans;

/// <summary>How the screens show a clan's rank and the points of a contest.</summary>
public sealed class SeasonTests
{
    private static readonly SeasonRankConfig[] Ranks = OrvoSettings.Economy.Clans.Calendar.Ranks;

    /// <summary>
    /// Between targets 1000 and 2000, 1500 points are (1500 - 1000) / 1000 = 0.5. Points below the
    /// present rank give 0 and points beyond the next one give 1, so the bar never leaves its
    /// range.
    /// </summary>
    [Theory]
    [InlineData(1500, 0.5f)]
    [InlineData(900, 0)]
    [InlineData(2600, 1)]
    public void Progress_to_the_next_rank_counts_from_the_present_one(long points, float part) =>
        Assert.Equal(part, SeasonStanding.ProgressOf(points, new() { Target = 1000 }, new() { Target = 2000 }));

    [Fact]
    public void Each_rank_is_one_step_further_and_the_present_one_separates_reached_ranks_from_the_rest()
    {
        var targets = ClanRankTab.TargetsOf(Ranks);
        // Distinct makes this fail on a repeated target as well as on a wrong order.
        Assert.Equal(targets.Distinct().Order(), targets);
        var states = Ranks.Select(static rank => RankCard.StateOf(rank.ConvertToRank(), new(RankRarity.Silver, 1))).ToArray();
        var held = Array.IndexOf(states, RankState.Held);
        Assert.Equal(new SeasonRank(RankRarity.Silver, 1), Ranks[held].ConvertToRank());
        Assert.All(states[..held], static state => Assert.Equal(RankState.Reached, state));
        Assert.All(states[(held + 1)..], static state => Assert.Equal(RankState.Ahead, state));
    }

    /// <summary>
    /// Two clans without points share evenly instead of dividing zero by zero. Two billion each add
    /// up to more than an int can hold, so the sum needs a wider type.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0.5f)]
    [InlineData(30, 10, 0.75f)]
    [InlineData(2_000_000_000, 2_000_000_000, 0.5f)]
    [InlineData(2_000_000_000, 1_000_000_000, 0.667f)]
    public void Two_clans_share_the_bar_as_their_points(int own, int rival, float share) => Assert.Equal(share, VersusScore.ShareOf(own, rival), 0.001f);

    [Fact]
    public void Among_members_with_equal_points_the_first_one_stays_ahead()
    {
        var clan = new VersusParticipant("foxes");
        foreach (var (id, points) in new[] { ("ann", 120), ("bob", 300), ("cat", 300) }) clan.Patch(new() { Id = id, Points = points });
        Assert.Equal(["bob", "cat", "ann"], VersusMembers.Rank(clan).Select(static member => member.Id));
        // A second patch with a known id changes that member's points; 301 is just enough to pass
        // the tied 300.
        clan.Patch(new() { Id = "ann", Points = 301 });
        Assert.Equal("ann", VersusMembers.Rank(clan)[0].Id);
    }

    [Theory]
    [InlineData(150, "+ 150")]
    [InlineData(-1234567, "- 1 234 567")]
    [InlineData(0, "+ 0")]
    public void What_a_contest_brought_has_its_sign(int points, string text) => Assert.Equal(text, VersusHistoryPanel.WriteDifference(points));
}
