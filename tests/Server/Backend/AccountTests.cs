/*
 * Plays the account's script methods as the game would call them and compares the answers and the
 * stored state with the economy tables. xUnit builds a new object for each test, so each starts
 * with its own Bench and with Ann and Bob as fresh, rich players. Run tells whether a call was
 * done or refused, while Get reads the answer and throws on a refusal. Some tests write straight
 * to bench[ann] to set up a situation, or turn bench.Now to let time pass. The tables are static
 * and shared between tests, so no test may change them.
 */
using Orvo.Contract;

namespace Orvo.Tests.Server.Backend;

/// <summary>The account and its smaller features: data that the game keeps, the passes' tasks, the avatar, the small games.</summary>
public class AccountTests
{
    private readonly Bench bench = new();
    private readonly string ann;

    public AccountTests()
    {
        ann = bench.Add("Ann");
        bench.Add("Bob");
    }

    /// <summary>
    /// Fetches the state anew each time, and a currency that the player doesn't hold counts as 0.
    /// </summary>
    private int Balance(Currency currency) => bench[ann].Money.GetValueOrDefault(currency);

    [Fact]
    public void The_game_keeps_its_own_notes_with_the_player()
    {
        bench.Run(ann, "sh/user/updateTS", new { v = 2 });
        bench.Run(ann, "sh/user/updateWipeId", new { v = 10 });
        bench.Run(ann, "sh/user/updateABTests", new { v = """[{"id":"garage","status":1}]""" });
        bench.Run(ann, "sh/user/updateMoneyOffers", new { v = false });
        bench.Run(ann, "sh/user/updateUniqueMetrics", new { metricTypes = new[] { "CarsCount" } });
        // CarsCount comes a second time here; the stored list must hold it once, so the metrics
        // are merged, neither replaced nor appended.
        bench.Run(ann, "sh/user/updateUniqueMetrics", new { metricTypes = new[] { "Inventory", "CarsCount" } });
        // donatePacks is asked for though nothing has written it, to show that such a note is left
        // out of the answer and not sent as null.
        var notes = bench.Get<Dictionary<string, string>>(ann, "player/data", new[] { "TS", "wipeID", "ABTests", "uMetrics", "donatePacks", "moneyOffers" });
        Assert.Equal(("2", "10", """[{"id":"garage","status":1}]"""), (notes["TS"], notes["wipeID"], notes["ABTests"]));
        Assert.Equal("False", notes["moneyOffers"]);
        Assert.Equal(["CarsCount", "Inventory"], ContractJson.Read<string[]>(notes["uMetrics"])!.Order());
        Assert.False(notes.ContainsKey("donatePacks"));
        Assert.False(bench.Run(ann, "sh/user/updateABTests", new { v = "[{" }).Done);
        bench.Run(ann, "sh/user/resetTraining");
        Assert.Equal("0", bench.Get<Dictionary<string, string>>(ann, "player/data", new[] { "TS" })["TS"]);
    }

    [Fact]
    public void An_old_version_is_told_to_update()
    {
        Assert.True(bench.Run(ann, "sh/user/checkVersion", new { v = "1.0", p = true }).Done);
        Assert.Contains("too old", bench.Run(ann, "sh/user/checkVersion", new { v = "0.0.9", p = true }).Note);
    }

    [Fact]
    public void Starting_anew_takes_everything_but_the_name_and_what_was_paid_for()
    {
        bench[ann].Name = "Comet";
        bench.BuyCar(ann, "HALVREN_PIM");
        bench.Run(ann, "sh/user/updateStatsNew", new { sid = "totalraces", v = 2 });
        Assert.Equal(2, Statistics());
        bench.Run(ann, "player/testPurchase", new TestPurchase("club_membership"));
        // The first question uses up the grant of the club's car, so a grant after the reset can
        // only mean that the car is owed again.
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/updateStatus").status);
        bench.Run(ann, "player/testPurchase", new TestPurchase("career_premium"));
        bench.Run(ann, "sh/p/addP", new { id = "Bob", val = 50 });
        Assert.True(bench.Run(ann, "sh/dailyReward/takeReward").Done);
        Assert.True(bench.Run(ann, "sh/user/dailySpin", new { f = true, c = "GL" }).Done);

        Assert.True(bench.Run(ann, "sh/user/resetUser").Done);
        // Add had given her 10,000,000 silver on top of a beginner's state; the reset leaves 0,
        // not that sum.
        Assert.Equal(("Comet", 0, 0), (bench[ann].Name, bench[ann].Cars.Count, Balance(Currency.SL)));
        Assert.Equal(0, Statistics());
        // She is still a member, so the club's car comes again in place of the one that she has lost.
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/updateStatus") is { status: true, isCarGrantNow: true });
        Assert.False(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/updateStatus").isCarGrantNow);
        Assert.True(bench.Get<Career>(ann, "sh/c/getC").premium);
        // Even 1 for Bob is refused after the 50 from before the reset, so starting anew opens no
        // second round here either.
        Assert.False(bench.Run(ann, "sh/p/addP", new { id = "Bob", val = 1 }).Done);
        Assert.True(bench.Run(ann, "sh/user/checkUserEmpty").Done);
        // Today's rewards stay taken, or she could start anew until she has drawn the best prize.
        Assert.False(bench.Run(ann, "sh/dailyReward/takeReward").Done);
        Assert.False(bench.Run(ann, "sh/user/dailySpin", new { f = true, c = "GL" }).Done);

        // All of Ann's statistics together, as Bob sees them.
        long Statistics() => bench.Get<PlayerStatistics>("Bob", "sh/user/getUserStats", "\"Ann\"").Statistics.Sum(entry => (long)entry.Value);
    }

    [Fact]
    public void A_pass_task_brings_points_once_and_another_the_next_day()
    {
        // A progress of 1 is too little for an award and 1000 is enough, which holds only while
        // the goal lies above 1 and not above 1000.
        bench.Run(ann, "sh/battlePass/setProgress", new { val = 1.0 });
        Assert.False(bench.Run(ann, "sh/battlePass/takeTaskAward").Done);
        bench.Run(ann, "sh/battlePass/setProgress", new { val = 1000.0 });
        Assert.InRange(bench.Get<BattlePassStatus>(ann, "sh/battlePass/takeTaskAward").dailyEarnedEP, 15, 30);
        Assert.False(bench.Run(ann, "sh/battlePass/takeTaskAward").Done);
        Assert.False(bench.Run(ann, "sh/battlePass/resetTask").Done);
        bench.Now = bench.Now.AddDays(1);
        Assert.True(bench.Run(ann, "sh/battlePass/resetTask").Done);

        var tasks = bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks");
        // A refusal puts an unpacked copy in the place of Ann's state, so the next step must fetch
        // it through bench[ann] again; a reference from before would change nothing.
        Assert.False(bench.Run(ann, "sh/task/reset", new { d = 0 }).Done);
        // A lesson can't be replaced, but a task with a chance can.
        bench[ann].Tasks[0].chance = 5;
        bench.Now = bench.Now.AddDays(1);
        Assert.NotEqual(tasks[0].Id, bench.Get<Contract.Tasks.Task>(ann, "sh/task/reset", new { d = 0 }).Id);
    }

    [Fact]
    public void A_pass_task_whose_goal_was_lowered_below_what_was_reached_is_done()
    {
        // This call must come before the direct write below, which takes for granted that
        // RacePassTask isn't null.
        bench.Run(ann, "sh/battlePass/setProgress", new { val = 1 });
        bench[ann].RacePassTask!.Progress = 1000;
        // Reports 1 while 1000 is already stored: the smaller number must neither be refused nor
        // undo what was reached, or no award would follow.
        Assert.True(bench.Run(ann, "sh/battlePass/setProgress", new { val = 1 }).Done);
        Assert.True(bench.Run(ann, "sh/battlePass/takeTaskAward").Done);
    }

    [Fact]
    public void Whoever_stands_beyond_the_end_of_a_table_that_became_shorter_goes_on()
    {
        // The state may be held in a variable here because it is only written before the first
        // call; later checks go through bench[ann].
        var (rewards, player) = (Bench.Tables.Rewards, bench[ann]);
        player.DailyRewardDay = rewards.Daily.Count + 5;
        player.Popularity.Level = rewards.Popularity.Count + 5;
        (player.Clicker.level, player.Clicker.clicks) = (rewards.Clicker.levels.Count + 5, 1_000_000);
        // Past its end the daily table starts over: the day reads 0 and, once the reward is taken,
        // 1. Popularity and the clicker stay at their last level instead.
        Assert.Equal(0, bench.Get<DailyRewardUserData>(ann, "sh/dailyReward/getPlayerData").day);
        Assert.Equal(1, bench.Get<DailyRewardUserData>(ann, "sh/dailyReward/takeReward").day);
        Assert.Equal(rewards.Popularity[^1].id, bench.Get<PopularityLevel?[]>(ann, "sh/p/getP")[0]!.id);
        // The click that is left brings what the last level promises.
        Assert.Equal(rewards.Clicker.levels[^1].maxClick, bench.Get<ClickerPlayerData>(ann, "sh/clicker/updatePlayerData", new { clickCount = 1 }).clicks);
        // Cuts off the skin at the first underscore, so "Male_Default_0" gives "Default_0". The
        // two lists are joined, so the part may be in either.
        Assert.All(rewards.Clicker.rewardsForMaxLevel, part =>
            Assert.Contains(part[(part.IndexOf('_') + 1)..], bench[ann].Avatar.maleItems.Concat(bench[ann].Avatar.femaleItems)));
    }

    [Fact]
    public void Rewards_for_the_purchase_total_name_the_new_part()
    {
        // This one purchase makes a total of 29.99, enough for level 2 and too little for level 3.
        bench.Run(ann, "player/testPurchase", new TestPurchase("donategold_4"));
        Assert.Equal(29.99f, bench.Get<float>(ann, "sh/totalDonate/getTotalDonateValueInUSD"));
        Assert.False(bench.Run(ann, "sh/totalDonate/takeReward", new { id = 3 }).Done);
        var level = Bench.Tables.Rewards.PurchaseTotal.Find(entry => entry.id == 2)!;
        var (_, data, note) = bench.Run(ann, "sh/totalDonate/takeReward", new { id = 2 });
        Assert.Equal([2], ContractJson.Read<UserTotalDonate>(data)!.rewards);
        // The note's entries, split at the underscores, stand in the order of level.rewards. So
        // the index of the first tuning reward also finds its entry, which is the new item's key
        // in Items, while Id there is the catalogue's id.
        var part = Array.FindIndex(level.rewards, reward => reward.type == EventRewardType.Tuning);
        Assert.Equal(level.rewards[part].rewardValue, bench[ann].Items[note!.Split('_')[part]].Id);
        Assert.False(bench.Run(ann, "sh/totalDonate/takeReward", new { id = 2 }).Done);
        // A car comes with its place, as the game shows it.
        var places = bench[ann].Capacity;
        bench[ann].Paid = 100;
        Assert.True(bench.Run(ann, "sh/totalDonate/takeReward", new { id = 4 }).Done);
        Assert.Equal((places + 1, 1), (bench[ann].Capacity, bench[ann].Packs.Count));
    }

    [Fact]
    public void Each_network_and_challenge_stage_pays_once()
    {
        var before = Balance(Currency.SL);
        var networks = ContractJson.Read<Dictionary<string, string>>(bench.Run(ann, "sh/user/setSubscriptions", new { id = "Discord" }).Data)!;
        Assert.Equal("true", networks["Discord"]);
        Assert.False(bench.Run(ann, "sh/user/setSubscriptions", new { id = "Discord" }).Done);
        Assert.Equal(Bench.Tables.Rewards.Subscriptions["Discord"].amount, Balance(Currency.SL) - before);

        // Measured anew, so that the payment for the network doesn't count towards the challenge.
        before = Balance(Currency.SL);
        var speed = Bench.Tables.Challenges["drive"].challenges["speed"];
        // Reaching silver at once also pays for bronze, so the sum below has both rewards.
        Assert.True(bench.Get<bool>(ann, "sh/challenge/saveChallenge", new { g = "drive", c = "speed", p = speed.silver.points }));
        // A lower score is answered with false and isn't refused; a refusal would make Get throw.
        Assert.False(bench.Get<bool>(ann, "sh/challenge/saveChallenge", new { g = "drive", c = "speed", p = speed.bronze.points }));
        Assert.Equal(speed.bronze.reward.amount + speed.silver.reward.amount, Balance(Currency.SL) - before);
        var progress = bench.Get<Dictionary<string, ChallengeGroup>>(ann, "sh/challenge/getChallenges")["drive"].challenges["speed"].progress;
        Assert.True(progress is { bronze: true, silver: true, gold: false });
    }

    [Fact]
    public void An_avatar_buys_each_thing_once_and_places_for_looks_up_to_a_limit()
    {
        var offers = Bench.Tables.AvatarOffers;
        // The hat must cost silver, as only that balance is compared, and must not be among the
        // first parts, or its price might not be taken.
        var (hat, dance) = (offers.maleItems.First(item => item.price.currency == Currency.SL && !Bench.Tables.Avatar.FirstParts.Contains(item.id)),
            offers.animations.First(item => item.price.amount > 0));
        var before = Balance(Currency.SL);
        Assert.Equal(["Default_0", hat.id], bench.Get<string[]>(ann, "sh/character/buyItems", new { skin = "Male", ids = new[] { "Default_0", hat.id } }));
        // Both ids came back, but only the hat's price is gone: Default_0 costs her nothing.
        Assert.Equal(hat.price.amount, before - Balance(Currency.SL));
        Assert.Equal("already owned", bench.Run(ann, "sh/character/buyItem", new { skin = "Male", hat.id }).Note);
        Assert.Equal(dance.id, bench.Run(ann, "sh/character/buyAnimation", new { dance.id }).Data);
        // Prizes are not sold.
        var prize = offers.animations.Find(static item => item.receivingType == ReceivingType.Collection)!.id;
        Assert.Equal("This isn't for sale.", bench.Run(ann, "sh/character/buyAnimation", new { id = prize }).Note);
        // Opens places 1 to MostSlots - 1 in order; with a limit of 5 that would be four calls,
        // and id 5 is refused.
        for (var place = 1; place < Bench.Tables.Avatar.MostSlots; place++)
            Assert.True(bench.Run(ann, "sh/character/increaseSamplesCount", new { id = place }).Done);
        Assert.False(bench.Run(ann, "sh/character/increaseSamplesCount", new { id = Bench.Tables.Avatar.MostSlots }).Done);
        // Each place has brought what its look wears.
        var owned = bench.Get<CustomizationPlayerData>(ann, "sh/character/getPlayerData");
        Assert.All(Bench.Tables.Avatar.Samples, look =>
            Assert.Subset((look.Skin == SkinType.Male ? owned.maleItems : owned.femaleItems).ToHashSet(), look.Parts.ToHashSet()));

        Assert.Equal(Bench.Tables.Rewards.EventSet, bench.Get<string[]>(ann, "sh/eventPass/grantRazaruSet"));
        Assert.Empty(bench.Get<string[]>(ann, "sh/eventPass/grantRazaruSet"));
    }

    [Fact]
    public void The_clicker_counts_no_faster_than_fingers_tap_and_then_rests()
    {
        var level = Bench.Tables.Rewards.Clicker.levels[0];
        Assert.Equal(level.clickForReload, bench.Get<ClickerPlayerData>(ann, "sh/clicker/getPlayerData").clicksToReload);
        Assert.Equal(100, bench.Get<ClickerPlayerData>(ann, "sh/clicker/updatePlayerData", new { clickCount = 100 }).clicks);
        // Two seconds allow 2 × 15 = 30 more clicks, so 100 becomes 130 whatever the 5000 claims.
        bench.Now = bench.Now.AddSeconds(2);
        // Fifteen clicks a second are believed.
        Assert.Equal(130, bench.Get<ClickerPlayerData>(ann, "sh/clicker/updatePlayerData", new { clickCount = 5000 }).clicks);
        bench.Now = bench.Now.AddMinutes(5);
        // Five minutes allow 300 × 15 = 4500 clicks, which must cover what is left until the rest;
        // the remainder stops at 0 and doesn't go below it.
        Assert.Equal(0, bench.Get<ClickerPlayerData>(ann, "sh/clicker/updatePlayerData", new { clickCount = 5000 }).clicksToReload);
        Assert.False(bench.Run(ann, "sh/clicker/updatePlayerData", new { clickCount = 1 }).Done);
        bench.Now = bench.Now.AddMinutes(Bench.Tables.Rewards.Clicker.reloadTime + 1);
        Assert.Equal(level.clickForReload, bench.Get<ClickerPlayerData>(ann, "sh/clicker/getPlayerData").clicksToReload);
    }

    [Fact]
    public void Others_see_passes_and_cars_but_no_profile()
    {
        bench.BuyCar(ann, "HALVREN_PIM");
        bench.Run(ann, "player/testPurchase", new TestPurchase("racepass_premium"));
        var seen = bench.Get<FriendGiftData>("Bob", "sh/gifts/getFriendData", new { friendId = ann });
        Assert.Equal([true, false, false, false], seen.common!);
        Assert.Equal(["HALVREN_PIM"], seen.cars!);
        // A string argument is passed on as JSON, so the name needs quotes of its own.
        Assert.False(bench.Run("Bob", "player/profile", "\"Ann\"").Done);
    }
}
