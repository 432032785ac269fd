/*
 * Checks the points, rewards and price of an event's pass. EventService works on the events and
 * the player's progress in Passes.Now, which some tests fill by hand and others obtain by signing
 * in. The backend can run ahead of the local clock or lose its answers, and these settings have to
 * be made before the calls that they should affect. Several tests compare the local points with
 * those that the server reports, since both have to agree.
 */
using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Progression;
using Orvo.Game.Progression.EventPasses;
using Orvo.Online;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Progression;

/// <summary>The pass of a seasonal event: its points, rewards and price.</summary>
public sealed class EventServiceTests : SignInWorld
{
    /// <summary>
    /// The limit is 100 a day. With 80 earned today, 20 of 50 more points count. With 100 or 120
    /// none do, and the result does not go below zero. Points dated yesterday leave the whole limit
    /// free, so all 50 count.
    /// </summary>
    [Theory]
    [InlineData(80, 0, 50, 20)]
    [InlineData(100, 0, 50, 0)]
    [InlineData(120, 0, 50, 0)]
    [InlineData(100, -1, 50, 50)]
    public void A_day_brings_only_so_many_points(int earned, int daysAgo, int more, int counted)
    {
        // No event runs yet.
        Assert.False(EventService.CanEarnPoints(more, out _));
        var season = new EventDetail { Event = SpecialEvent.BeachParty, EndDate = DateTime.UtcNow.AddDays(9), DailyPointsLimit = 100 };
        Passes.Now.EventPasses = new() { EventPass = [season] };
        // The pass names the same event as the season above, and PointsDate tells to which day the
        // earned points belong.
        Passes.Now.EventPass = new() { Event = SpecialEvent.BeachParty, EarnedPointsPerDay = earned, PointsDate = DateTime.UtcNow.AddDays(daysAgo) };
        Assert.Equal(counted > 0, EventService.CanEarnPoints(more, out var available));
        Assert.Equal(counted, available);
    }

    [Fact]
    public void Points_found_on_a_map_count_at_once()
    {
        // The player's clock is an hour late.
        backend.Ahead = TimeSpan.FromHours(1);
        SignIn();
        Assert.True(EventService.TryGetCurrentEventDetail(out var running));
        // The remaining time follows the server's clock: local time, plus the hour, plus TimeToEnd
        // gives the end. Ten seconds allow for the time that the test itself takes.
        Assert.Equal(running.EndDate, DateTime.UtcNow.AddHours(1) + EventService.TimeToEnd, TimeSpan.FromSeconds(10));
        Assert.True(Answered(EventService.AddPoint(7)));
        Assert.Equal((7, 7), (EventService.CurrentPoints, Answered(ServerApi.EventPass.GetUserData()).Data.CurrentPoints));
    }

    [Fact]
    public void A_game_counts_once_though_the_line_broke_before_the_answer()
    {
        SignIn();
        // The server receives these requests but their answers are lost, so the client cannot know
        // whether the points were counted.
        backend.Loses = static name => name.StartsWith("eventPass/addPoints", StringComparison.Ordinal);
        var told = EventService.AddPoint(place: 0, totalSeconds: 60, medal: Medal.Gold);
        // A count above one shows that the client asks again by itself while its first call is
        // still waiting.
        PlayUntil(() => backend.Asked.Count(static name => name.StartsWith("eventPass/addPoints", StringComparison.Ordinal)) > 1);
        Assert.Equal((false, 0), (told.IsCompleted, EventService.CurrentPoints));
        backend.Loses = static _ => false;
        Assert.True(Answered(told));
        var once = EventService.CurrentPoints;
        // The server's total equals the local one although it was asked several times, so the
        // repeats were not added.
        Assert.Equal((true, once), (once > 0, Answered(ServerApi.EventPass.GetUserData()).Data.CurrentPoints));
        // An equal game in a new call does count again, so a repeat is not recognised merely by
        // its place, time and medal.
        Answered(EventService.AddPoint(place: 0, totalSeconds: 60, medal: Medal.Gold));
        Assert.Equal(2 * once, EventService.CurrentPoints);
    }

    [Fact]
    public void A_level_gives_its_reward_once_and_only_owners_of_the_pass_get_theirs()
    {
        SignIn();
        Assert.True(Answered(EventService.AddPoint(200)));
        var (free, closed) = (EventService.Levels[0], EventService.Levels[1]);
        // A level that needs the pass is not part of the count of unclaimed rewards.
        Assert.Equal((AwardState.Ready, AwardState.NeedsPass, 1), (EventService.StateOf(free), EventService.StateOf(closed), EventService.UnclaimedRewardsCount));
        // Refused claims give null and not an empty list.
        Assert.Null(Answered(EventService.ClaimReward(closed.Level)));

        var before = Purse.Now.SpecialPoints;
        Assert.Single(Answered(EventService.ClaimReward(free.Level))!);
        Assert.Equal((before + free.Rewards[0].Amount, AwardState.Taken), (Purse.Now.SpecialPoints, EventService.StateOf(free)));
        Assert.Null(Answered(EventService.ClaimReward(free.Level)));
    }

    [Fact]
    public void A_pass_that_was_paid_for_opens_later_if_the_line_breaks_right_after()
    {
        SignIn();
        // The purchase is made straight at the backend, so the running game does not learn of it
        // until it restarts.
        var bought = OnlineServices.Backend.BuyForTest(new TestPurchase(Tokens.EventPass));
        // Waits for success, so a failed purchase cannot slip through as a finished one.
        PlayUntil(() => bought.IsCompletedSuccessfully);
        Assert.False(EventService.HasPremium);
        Restart();
        Assert.True(EventService.HasPremium);
    }

    [Fact]
    public void The_first_advert_of_the_day_is_a_present_and_points_cost_what_is_shown()
    {
        SignIn();
        Assert.True(EventService.CanWatchAds);
        Assert.True(Answered(EventService.WatchAds()));
        Assert.True(EventService.TryGetCurrentEventDetail(out var running));
        Assert.Equal((running.AdsPoints, 1), (EventService.CurrentPoints, EventService.AdsRewardCount));

        // Each begun portion of ExchangeRate points costs one gold. At a rate of 10, 21 points
        // would cost 3. The gold is noted before Earn adds 3, so it has to be back at this amount
        // after the purchase.
        var (points, gold) = (running.ExchangeRate * 2 + 1, Purse.Now.Gold);
        Assert.Equal(3, EventService.CalculatePriceForPoints(points));
        Assert.True(Answered(Earn(3)));
        Assert.True(Answered(EventService.BuyPoints(points)));
        Assert.Equal((running.AdsPoints + points, gold), (EventService.CurrentPoints, Purse.Now.Gold));

        async Task<bool> Earn(int amount)
        {
            await GameServer.Give(Identity.Now.Id!, new(Currency.GL, amount));
            // The gift is made on the server, and this request brings the new balance into the
            // purse that the next line reads.
            await Client.GetUserVirtualCurrency();
            return Purse.Now.Gold == gold + amount;
        }
    }

    [Fact]
    public void The_next_event_is_the_one_that_begins_first_wherever_it_stands()
    {
        // The right event is neither the first in the list nor the one with the earliest date,
        // which began nine days ago and ended four days ago.
        Passes.Now.EventPasses = new() { EventPass = [At(SpecialEvent.BeachParty, 60), At(SpecialEvent.SoccerEvent2026, 20), At(SpecialEvent.Halloween2025, -9)] };
        Assert.True(EventService.TryGetNextEventDetail(out var next));
        Assert.Equal(SpecialEvent.SoccerEvent2026, next.Event);

        static EventDetail At(SpecialEvent kind, int days) =>
            new() { Event = kind, StartDate = DateTime.UtcNow.AddDays(days), EndDate = DateTime.UtcNow.AddDays(days + 5) };
    }

    /// <summary>
    /// The two GL rewards join into 100 + 50 = 150 and stand before SL, the car pack moves ahead of
    /// the tuning part, and amounts are printed only above 1.
    /// </summary>
    [Fact]
    public void The_offer_of_the_pass_shows_things_first_and_each_currency_once() => Assert.Equal("halvren_pim_0 Any_discs_1_1 GL:150 SL:10",
        string.Join(' ', EventPassOffer.Merge([Give(RewardType.Tuning, "Any_discs_1_1"), Give(RewardType.Currency, "GL", 100), Give(RewardType.CarPack, "halvren_pim_0"),
            Give(RewardType.Currency, "SL", 10), Give(RewardType.Currency, "GL", 50)]).Select(static reward => reward.Amount > 1 ? $"{reward.Id}:{reward.Amount}" : reward.Id)));

    private static RewardDetail Give(RewardType type, string value, int amount = 1) => new() { Type = type, Value = value, Amount = amount };
}
