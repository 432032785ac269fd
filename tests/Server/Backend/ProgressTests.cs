using Orvo.Contract;
using Orvo.Server.Backend.Players;

namespace Orvo.Tests.Server.Backend;

/// <summary>What players reach and get: tasks, the career, passes, draws, gifts, the club; and what reports do to them.</summary>
public class ProgressTests
{
    private readonly Bench bench = new();
    private readonly string ann;

    public ProgressTests()
    {
        ann = bench.Add("Ann");
        bench.Add("Bob");
    }

    private int Balance(Currency currency) => bench[ann].Money.GetValueOrDefault(currency);

    [Fact]
    public void Lessons_come_first_then_a_task_returns_a_day_after_it_was_given()
    {
        var tasks = bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks");
        Assert.Equal(Bench.Tables.Tasks.Learning.Take(3).Select(task => task.Id), tasks.Select(task => task.Id));
        Assert.All(tasks, task => Assert.True(task is { Progress: 0, Claimed: false, Reseted: false }));
        Assert.False(bench.Run(ann, "sh/task/claimReward", new { d = 0 }).Done);

        for (var lesson = 2; lesson < Bench.Tables.Tasks.Learning.Length; lesson++) Finish(0);
        var drawn = bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks")[0];
        Assert.True(drawn.chance > 0);

        var silver = Balance(Currency.SL);
        Finish(0);
        Assert.True(Balance(Currency.SL) > silver || drawn.Rewards[0].currency != Currency.SL);
        Assert.False(bench.Run(ann, "sh/task/claimReward", new { d = 0 }).Done);
        Assert.True(bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks")[0].Claimed);
        bench.Now = bench.Now.AddDays(1);
        Assert.False(bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks")[0].Claimed);

        void Finish(int slot)
        {
            var task = bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks")[slot];
            bench.Run(ann, "sh/task/setProgress", new { d = slot, v = task.Goal + 5 });
            Assert.True(bench.Run(ann, "sh/task/claimReward", new { d = slot }).Done);
        }
    }

    [Fact]
    public void A_clock_that_was_years_ahead_makes_nobody_wait_for_years()
    {
        var (today, car) = (bench.Now, bench.BuyCar(ann, "TOKARI_AKUMO"));
        bench[ann].LearningTasks = Bench.Tables.Tasks.Learning.Length;
        foreach (var date in new[] { today.AddYears(3), today })
        {
            bench.Now = date;
            ClaimFirst();
            UseUpTheDay();
        }

        void ClaimFirst()
        {
            var task = bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks")[0];
            bench.Run(ann, "sh/task/setProgress", new { d = 0, v = task.Goal });
            Assert.True(bench.Run(ann, "sh/task/claimReward", new { d = 0 }).Done);
        }

        // The likes, the free oil and the clicks of a day.
        void UseUpTheDay()
        {
            var likes = bench.Get<PopularityLevel?[]>(ann, "sh/p/getP")[0]!.bank;
            Assert.True(bench.Run(ann, "sh/p/addP", new { id = "Bob", val = likes }).Done);
            bench.Run(ann, "sh/user/beginAdvert", new { id = "changeOil" });
            bench.Now = bench.Now.AddSeconds(5);
            Assert.True(bench.Run(ann, "sh/car/fixOil", new { id = car, c = "RV" }).Done);
            var all = Bench.Tables.Rewards.Clicker.levels[0].clickForReload;
            Assert.True(bench.Run(ann, "sh/clicker/updatePlayerData", new { clickCount = all }).Done);
        }
    }

    [Fact]
    public void Level_tasks_ask_for_the_next_level_and_never_for_one_beyond_the_last()
    {
        bench[ann].LearningTasks = Bench.Tables.Tasks.Learning.Length;
        bench.Run(ann, "sh/c/addExp", new { val = 900 });
        var levels = Bench.Tables.Career.freeRewards;
        var own = bench[ann].Career.GetCurrentLevel(levels) + 1;
        // task_85 asks for a level of the career, task_91 for one of the race pass.
        Assert.Equal([own + 1], Goals("task_85"));
        Assert.Equal([1], Goals("task_91"));
        bench[ann].Career.totalExperience = levels.Sum(static level => (long)level.levelUpPrice);
        Assert.Empty(Goals("task_85"));

        IEnumerable<float> Goals(string id) => Enumerable.Range(0, 400).Select(_ =>
        {
            bench[ann].Tasks.Clear();
            return bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks")[1];
        }).Where(task => task.Id == id).Select(static task => task.Goal).Distinct();
    }

    [Fact]
    public void Nobody_is_asked_to_drift_with_a_car_that_cannot_or_to_find_gears_when_he_has_them_all()
    {
        Feat[] slides = [Feat.DriftMatch, Feat.DriftWin, Feat.DriftPoint, Feat.Donut];
        bench[ann].LearningTasks = Bench.Tables.Tasks.Learning.Length;
        bench.BuyCar(ann, "HALVREN_PIM");
        Assert.Contains(Feat.FoundGear, Asked());
        Assert.Empty(Asked().Intersect(slides));
        bench[ann].Collections.Add(TaskTable.Gears);
        bench.BuyCar(ann, "LUNEV_STEPA");
        Assert.DoesNotContain(Feat.FoundGear, Asked());
        Assert.Empty(slides.Except(Asked()));

        Feat[] Asked() => [.. Enumerable.Range(0, 400).SelectMany(_ =>
        {
            bench[ann].Tasks.Clear();
            return bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks");
        }).Select(static task => Bench.Tables.Tasks.Feats[task.Id]).Distinct()];
    }

    [Fact]
    public void A_player_who_plays_alone_is_never_asked_for_a_win_over_others()
    {
        bench[ann].LearningTasks = Bench.Tables.Tasks.Learning.Length;
        Assert.Contains(Drawn(), Bench.Tables.Tasks.InCompany.Contains);
        bench.Deserted = true;
        Assert.DoesNotContain(Drawn(), Bench.Tables.Tasks.InCompany.Contains);

        string[] Drawn() => [.. Enumerable.Range(0, 60).SelectMany(_ =>
        {
            bench[ann].Tasks.Clear();
            return bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks");
        }).Select(static task => task.Id)];
    }

    [Fact]
    public void Vip_time_brings_more_tasks_and_counts_experience()
    {
        var price = bench.Run(ann, "sh/vip/getStatus");
        Assert.Equal(Bench.Tables.Vip.Price.amount, ContractJson.Read<CurrencyAmount>(price.Note)!.amount);
        var vip = bench.Get<VIP>(ann, "sh/vip/updateVIP", new { ft = false });
        Assert.True(vip.status);
        Assert.Equal(5 * 86400_000ul, vip.duration);

        // Enough for a VIP level that brings a fourth task.
        bench[ann].Vip.Experience = 400_000;
        Assert.Equal(4, bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks").Length);
        bench.Run(ann, "sh/c/addExp", new { val = 700 });
        Assert.Equal(400_700ul, bench[ann].Vip.Experience);
        bench.Now = bench.Now.AddDays(6);
        Assert.Equal(3, bench.Get<Contract.Tasks.Task[]>(ann, "sh/task/getTasks").Length);

        // VIP time that a task has earned is there at the next start, though the line broke before the game fetched it.
        bench[ann].Vip.Gifts = 1;
        Assert.True(bench.Get<VIP>(ann, "sh/vip/getStatus").status);
    }

    [Fact]
    public void Career_rewards_are_taken_once_when_their_level_is_reached()
    {
        Assert.True(bench.Run(ann, "sh/c/getR", new { lvl = 0, free = true }).Done);
        Assert.False(bench.Run(ann, "sh/c/getR", new { lvl = 0, free = true }).Done);
        Assert.False(bench.Run(ann, "sh/c/getR", new { lvl = 1, free = true }).Done);
        bench.Run(ann, "sh/c/addExp", new { val = Bench.Tables.Career.freeRewards[0].levelUpPrice });
        Assert.True(bench.Run(ann, "sh/c/getR", new { lvl = 1, free = true }).Done);
        bench.Run(ann, "player/testPurchase", new TestPurchase("career_premium"));
        Assert.True(bench.Get<Career>(ann, "sh/c/updateStatus").premium);
        Assert.True(bench.Run(ann, "sh/c/getR", new { lvl = 1, free = false }).Done);
    }

    [Fact]
    public void Race_pass_points_stop_at_the_daily_limit_and_begin_anew_with_the_season()
    {
        var limit = Bench.Tables.RacePass.DailyPoints;
        Assert.Equal(limit, bench.Get<BattlePassStatus>(ann, "sh/battlePass/earnEP", new { v = limit * 3 }).dailyEarnedEP);
        Assert.False(bench.Run(ann, "sh/battlePass/earnEP", new { v = 5 }).Done);
        Assert.True(bench.Run(ann, "sh/battlePass/takeAward", new { free = true, index = 0 }).Done);
        Assert.False(bench.Run(ann, "sh/battlePass/takeAward", new { free = true, index = 0 }).Done);
        bench.Run(ann, "player/testPurchase", new TestPurchase("racepass_premium"));
        Assert.True(bench.Run(ann, "sh/battlePass/takeAward", new { free = false, index = 0 }).Done);

        var pack = bench.Get<string[]>(ann, "sh/car/checkPacks");
        var tuning = bench.Get<CarInstanceTuning>(ann, "sh/tune/getCarTunung", new { cid = pack[0] });
        Assert.True(bench[ann].Items.ContainsKey(tuning.bodyFront ?? tuning.spoiler!));

        bench.Now = bench.Now.AddDays(Bench.Tables.RacePass.Days);
        // The game asks for the balances first.
        Assert.Equal(0, bench.Get<int[]>(ann, "sh/user/getUserC")[Currencies.BalanceOrder.ToList().IndexOf(Currency.EP)]);
        var status = bench.Get<BattlePassStatus>(ann, "sh/battlePass/getStatus");
        Assert.Equal((false, 0), (status.premium, status.freeAwardsRecieved.Count));
    }

    [Theory]
    [InlineData(70)]
    [InlineData(365)]
    [InlineData(-365)]
    public void A_start_with_a_wrong_date_takes_no_pass_away(int days)
    {
        foreach (var pass in (string[])["racepass_premium", "event_premium"]) bench.Run(ann, "player/testPurchase", new TestPurchase(pass));
        bench.Run(ann, "sh/eventPass/buyPremium");
        var points = Bench.Tables.RacePass.DailyPoints;
        bench.Run(ann, "sh/battlePass/earnEP", new { v = points });
        bench.Run(ann, "sh/battlePass/takeAward", new { free = false, index = 0 });
        bench.Run(ann, "sh/eventPass/addPointsForActivity", new { points = 20 });
        var before = Passes();
        Assert.Equal((true, 1, points, true, 20), before);
        foreach (var date in (int[])[days, 3 * days])
        {
            bench.Now = bench.Now.AddDays(date);
            Assert.NotEqual(before, Passes());
            // Somebody plays meanwhile.
            bench.Run(ann, "sh/battlePass/earnEP", new { v = 5 });
            bench.Run(ann, "sh/eventPass/addPointsForActivity", new { points = 5 });
            bench.Now = bench.Now.AddDays(-date);
            Assert.Equal(before, Passes());
        }

        (bool, int, int, bool, int) Passes()
        {
            var (race, season) = (bench.Get<BattlePassStatus>(ann, "sh/battlePass/getStatus"), bench.Get<UserEventDetail>(ann, "sh/eventPass/getUserData"));
            return (race.premium, race.premiumAwardsRecieved.Count, Balance(Currency.EP), season.HasPremium, season.CurrentPoints);
        }
    }

    [Theory]
    [InlineData(BattlePassAwardType.SkinPart)]
    [InlineData(BattlePassAwardType.Animation)]
    public void A_player_who_has_bought_what_the_race_pass_brings_gets_his_money_back(BattlePassAwardType type)
    {
        bench.Run(ann, "player/testPurchase", new TestPurchase("racepass_premium"));
        var season = Bench.Tables.RacePass.Current(bench.Now)!;
        var index = season.premiumAwards.FindIndex(award => award.type == type);
        bench[ann].Money[Currency.EP] = season.targetEP[index];
        var (prize, silver) = (season.premiumAwards[index].value, Balance(Currency.SL));
        Assert.True((type == BattlePassAwardType.Animation
            ? bench.Run(ann, "sh/character/buyAnimation", new { id = prize })
            : bench.Run(ann, "sh/character/buyItem", new { skin = prize.Split('_', 2)[0], id = prize.Split('_', 2)[1] })).Done);
        Assert.True(Balance(Currency.SL) < silver);
        var price = silver - Balance(Currency.SL);
        Assert.Null(bench.Run(ann, "sh/battlePass/takeAward", new { free = false, index }).Note);
        Assert.Equal((silver, price), (Balance(Currency.SL), bench.Get<BattlePassStatus>(ann, "sh/battlePass/getStatus").premiumAwardsPaid[index].amount));
    }

    [Fact]
    public void What_VIP_players_find_on_a_map_is_worth_more_for_the_event()
    {
        bench[ann].Vip = new VipTime { Experience = 2_000_000, Ends = bench.Now.AddDays(1) };
        var factor = Bench.Tables.Vip.Levels[^1].eventPointsCoef;
        Assert.True(factor > 1);
        Assert.Equal((int)MathF.Round(30 * factor), bench.Get<UserEventDetail>(ann, "sh/eventPass/addPointsForActivity", new { points = 30 }).CurrentPoints);
    }

    [Fact]
    public void Event_levels_give_their_rewards_once_and_a_substitute_for_what_the_player_has_already()
    {
        var pass = bench.Get<EventPassTable>(ann, "sh/eventPass/getEventPassTable").EventPass.Find(entry => entry.IsActive(bench.Now, out _))!;
        Assert.Equal(pass.Event, bench.Get<UserEventDetail>(ann, "sh/eventPass/addPoints", new { medal = 0, place = 0, time = 100000 }).Event);
        Assert.Equal(pass.LimitPointsPerGame + pass.PointsPerMedal[0], bench[ann].Event.CurrentPoints);
        Assert.Equal(pass.DailyPointsLimit, bench.Get<UserEventDetail>(ann, "sh/eventPass/addPointsForActivity", new { points = 100000 }).EarnedPointsPerDay);
        Assert.Equal("POINTS_LIMIT_REACHED", bench.Run(ann, "sh/eventPass/addPointsForActivity", new { points = 1 }).Note);
        // The first reward of a day needs no advert.
        Assert.True(bench.Run(ann, "sh/eventPass/watchAdsReward").Done);
        Assert.False(bench.Run(ann, "sh/eventPass/watchAdsReward").Done);
        for (var i = 0; i < 2; i++)
        {
            bench.Watch(ann, "eventPoints");
            Assert.True(bench.Run(ann, "sh/eventPass/watchAdsReward").Done);
        }
        Assert.Equal("ADS_LIMIT_REACHED", bench.Run(ann, "sh/eventPass/watchAdsReward").Note);

        Assert.True(bench.Run(ann, "sh/eventPass/buyPoints", new { points = pass.LastLevelPoints - bench[ann].Event.CurrentPoints }).Done);
        bench.Run(ann, "player/testPurchase", new TestPurchase("event_premium"));
        Assert.True(bench.Run(ann, "sh/eventPass/buyPremium").Done);
        var part = pass.LevelTable!.Levels.Find(level => level.Rewards[0].Type == RewardType.Tuning)!;
        bench[ann].Items["mine"] = new Item { Id = part.Rewards[0].Value };
        foreach (var level in pass.LevelTable.Levels)
        {
            var (done, _, note) = bench.Run(ann, "sh/eventPass/claimReward", new { lvl = level.Level });
            Assert.True(done, note);
            if (level == part) Assert.Equal(RewardType.Currency, ContractJson.Read<ReceivedReward[]>(note)![0].Type);
        }
        Assert.Equal("REWARD_ALREADY_CLAIMED", bench.Run(ann, "sh/eventPass/claimReward", new { lvl = 1 }).Note);
    }

    [Fact]
    public void A_whole_look_as_a_prize_gives_each_of_its_garments()
    {
        var prize = new RewardDetail { Type = RewardType.SkinPart, Value = "preset-Male_1", ReplaceReward = new(Currency.GL, 7) };
        var given = ContractJson.Read<string[]>(bench.As(ann).Give(prize).ItemId)!;
        Assert.Equal(["Male_Helmet_0", "Male_Costume_0", "Male_Gloves_1"], given);
        Assert.All(given, part => Assert.Contains(part["Male_".Length..], bench[ann].Avatar.maleItems));
        var instead = bench.As(ann).Give(prize);
        Assert.Equal(("GL", 7), (instead.Value, instead.Amount));
    }

    [Fact]
    public void A_roulette_gives_every_slot_once_for_rising_prices()
    {
        var roulette = Bench.Tables.Roulettes.roulettes[0];
        var before = Balance(Currency.GL);
        var spins = roulette.slots.ConvertAll(_ => bench.Get<SpinResponse>(ann, "sh/roulette/spin", new { id = roulette.id, slotId = roulette.slots[0].id }));
        Assert.Equal(roulette.slots.Select(slot => slot.id), spins.Select(spin => spin.slotId).Order());
        Assert.Equal(roulette.prices, spins.Select(spin => spin.price));
        var won = spins.Sum(spin => spin.receivedRewards.Where(reward => reward.Value == "GL").Sum(reward => reward.Amount));
        Assert.Equal(before - roulette.prices.Sum() + won, Balance(Currency.GL));
        Assert.False(bench.Run(ann, "sh/roulette/spin", new { id = roulette.id, slotId = 0 }).Done);

        // Slots may be taken out of the table, or replaced, after somebody has won them.
        const int Former = -1;
        bench[ann].Roulettes.rouletteInfos[0].claimedIds![0] = Former;
        bench[ann].Money[Currency.GL] = 100_000;
        bench.Run(ann, "sh/roulette/clearUserData");
        Assert.True(bench.Run(ann, "sh/roulette/spin", new { id = roulette.id, slotId = 0 }).Done);
        Assert.Equal(roulette.slots.Count + 1, bench[ann].Roulettes.rouletteInfos[0].claimedIds!.Count);
        bench.Run(ann, "sh/roulette/clearUserData");
        Assert.Empty(bench[ann].Roulettes.rouletteInfos);
    }

    [Fact]
    public void One_free_spin_one_for_an_advert_and_one_reward_a_day()
    {
        foreach (var _ in new[] { 1, 2 })
        {
            Assert.True(SpinFreely().Done);
            Assert.Equal("Watch the advert to its end first.", SpinFreely().Note);
            bench.Watch(ann, "dailySpin");
            Assert.True(SpinFreely().Done);
            Assert.Equal("Today's free spins are used.", SpinFreely().Note);
            Assert.True(bench.Run(ann, "sh/dailyReward/takeReward").Done);
            Assert.False(bench.Run(ann, "sh/dailyReward/takeReward").Done);
            bench.Now = bench.Now.Date.AddDays(1);
        }
        Assert.Equal(2, bench.Get<DailyRewardUserData>(ann, "sh/dailyReward/getPlayerData").day);

        (bool Done, string? Data, string? Note) SpinFreely() => bench.Run(ann, "sh/user/dailySpin", new { f = true, c = "SL" });
    }

    [Fact]
    public void In_the_second_month_daily_rewards_pay_for_items_that_the_first_has_given()
    {
        var days = Bench.Tables.Rewards.Daily;
        var paid = Enumerable.Range(0, 2 * days.Count).Select(_ =>
        {
            bench.Now = bench.Now.Date.AddDays(1);
            var worth = ContractJson.Read<CurrencyAmount>(bench.Run(ann, "sh/dailyReward/takeReward").Note);
            bench.Run(ann, "sh/car/checkPacks");
            return worth?.amount ?? 0;
        }).ToList();
        Assert.All(paid[..days.Count], static worth => Assert.Equal(0, worth));
        Assert.Equal([.. days.Where(static day => day.type is not (DailyRewardType.Currency or DailyRewardType.Discount)).Select(static day => day.id)],
            days.Where((_, day) => paid[days.Count + day] > 0).Select(static day => day.id));
        Assert.Equal(paid[days.Count..].Where(static worth => worth > 0),
            bench.Get<DailyRewardUserData>(ann, "sh/dailyReward/getPlayerData").paid.OrderBy(static day => day.Key).Select(static day => day.Value.amount));
        Assert.Single(bench[ann].Cars);
    }

    [Fact]
    public void Likes_leave_the_bank_and_raise_the_other_player()
    {
        var bank = bench.Get<List<PopularityLevel>>(ann, "sh/p/getP")[0].bank!.Value;
        for (var day = 0; day < 3; day++)
        {
            Assert.Equal(0, bench.Get<PopularityLevel>(ann, "sh/p/addP", new { id = "Bob", val = bank }).bank);
            Assert.False(bench.Run(ann, "sh/p/addP", new { id = "Bob", val = 1 }).Done);
            bench.Now = bench.Now.AddDays(1);
        }
        var bob = bench.Get<List<PopularityLevel>>("Bob", "sh/p/getP")[0];
        Assert.Equal(("1", bank * 3 - Bench.Tables.Rewards.Popularity[0].levelPrice), (bob.id, bob.progress));
    }

    [Fact]
    public void A_gift_is_bought_sent_and_unpacked_once()
    {
        bench.Run(ann, "player/testPurchase", new TestPurchase("donategold_1", AsGift: true));
        var lost = Assert.Single(bench.Get<List<GiftData>>(ann, "sh/gifts/getData"));
        Assert.Equal("", lost.recipientId);
        Assert.False(bench.Run(ann, "sh/gifts/sendGift", new { friendId = "Nobody", nickname = "", giftId = lost.instanceId, isItemId = true }).Done);
        Assert.True(bench.Run(ann, "sh/gifts/sendGift", new { friendId = "Bob", nickname = "", giftId = lost.instanceId, isItemId = true }).Done);
        Assert.False(bench.Run(ann, "sh/gifts/sendGift", new { friendId = "Bob", nickname = "", giftId = lost.instanceId, isItemId = true }).Done);

        var gold = bench["Bob"].Money[Currency.GL];
        var gift = Assert.Single(bench.Get<List<GiftData>>("Bob", "sh/gifts/checkReceivingGift"));
        // Ann has not chosen a name yet, so her id stands in its place.
        Assert.Equal(ann, gift.FriendNickname);
        Assert.True(bench.Run("Bob", "sh/gifts/receiveGift", new { gift.giftId, gift.instanceId }).Done);
        Assert.False(bench.Run("Bob", "sh/gifts/receiveGift", new { gift.giftId, gift.instanceId }).Done);
        Assert.Equal(gold + 200, bench["Bob"].Money[Currency.GL]);
    }

    [Fact]
    public void Gifts_of_cars_for_which_there_is_no_place_hold_up_no_other_gift()
    {
        const string Car = "donate_brannock_rampart_1", Gold = "donategold_1";
        bench["Bob"].Gifts.AddRange(Enumerable.Range(0, 60).Select(static i => new GiftData { senderId = "Zed", recipientId = "Bob", giftId = Car, instanceId = $"{i}" }));
        bench["Bob"].Capacity = 0;
        Assert.Contains("no place", bench.Run("Bob", "sh/gifts/receiveGift", new { giftId = Car, instanceId = "0" }).Note);
        foreach (var (gift, arrives) in new[] { (Car, false), (Gold, true) })
        {
            bench.Run(ann, "player/testPurchase", new TestPurchase(gift, AsGift: true));
            Assert.Equal(arrives, bench.Run(ann, "sh/gifts/sendGift", new { friendId = "Bob", nickname = "", giftId = gift, isItemId = false }).Done);
        }
        Assert.Equal(61, bench["Bob"].Gifts.Count);
    }

    [Theory]
    [InlineData("career_premium")]
    [InlineData("racepass_premium")]
    [InlineData("donate_brannock_rampart_1")]
    public void The_same_gift_from_two_friends_arrives_once_and_the_other_friend_gets_his_back(string gift)
    {
        foreach (var friend in new[] { ann, bench.Add("Zed") }) bench.Run(friend, "player/testPurchase", new TestPurchase(gift, AsGift: true));
        var late = bench["Zed"].Gifts[0];
        Assert.True(Send(ann).Done);
        Assert.Equal("Your friend has this already.", Send("Zed").Note);
        // Both gifts were on their way before the first one had arrived.
        Assert.False(bench.Run("Bob", "news/gift", new GiftData { senderId = "Zed", recipientId = "Bob", giftId = gift, instanceId = late.instanceId }).Done);
        Assert.Equal("", bench["Zed"].Gifts[0].recipientId);
        Assert.Contains(bench.Get<List<GiftData>>("Zed", "sh/gifts/checkReceivingGift"), present => present.instanceId == late.instanceId);

        // Nor can Bob buy what he already has as a wrapped gift, or be given another one after he has opened it.
        Assert.False(bench.Run("Bob", "player/testPurchase", new TestPurchase(gift)).Done);
        var present = Assert.Single(bench["Bob"].Gifts);
        Assert.True(bench.Run("Bob", "sh/gifts/receiveGift", new { present.giftId, present.instanceId }).Done);
        Assert.False(Send("Zed").Done);

        (bool Done, string? Data, string? Note) Send(string sender) => bench.Run(sender, "sh/gifts/sendGift", new { friendId = "Bob", nickname = "", giftId = gift, isItemId = false });
    }

    [Fact]
    public void Months_in_the_club_that_are_paid_for_arrive_and_add_up()
    {
        bench.Run("Bob", "player/testPurchase", new TestPurchase("club_membership"));
        bench.Get<ClubMembershipStatus>("Bob", "sh/clubMembership/getStatus");
        foreach (var friend in new[] { ann, bench.Add("Zed") })
        {
            bench.Run(friend, "player/testPurchase", new TestPurchase("club_membership", AsGift: true));
            Assert.True(bench.Run(friend, "sh/gifts/sendGift", new { friendId = "Bob", nickname = "", giftId = "club_membership", isItemId = false }).Done);
        }
        // A month that is still wrapped doesn't keep Bob from buying another one.
        Assert.True(bench.Run("Bob", "player/testPurchase", new TestPurchase("club_membership")).Done);
        foreach (var present in bench["Bob"].Gifts.ToArray()) bench.Run("Bob", "sh/gifts/receiveGift", new { present.giftId, present.instanceId });
        bench.Get<ClubMembershipStatus>("Bob", "sh/clubMembership/getStatus");
        Assert.Equal(bench.Now.AddDays(4 * 30), bench["Bob"].Membership.Ends);
    }

    [Fact]
    public void The_club_hands_over_its_car_and_pays_for_missed_weeks()
    {
        Assert.False(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getStatus").status);
        bench.Run(ann, "player/testPurchase", new TestPurchase("club_membership"));
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getStatus") is { status: true, isCarGrantNow: false });
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/updateStatus") is { status: true, isCarGrantNow: true, missedPeriodCount: 1 });
        Assert.False(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/updateStatus").isCarGrantNow);
        var car = bench.Get<string[]>(ann, "sh/car/checkPacks");
        Assert.Contains("present", bench.Run(ann, "sh/car/sell", new { id = car[0] }).Note);
        bench.Now = bench.Now.AddDays(15);
        var gold = Balance(Currency.GL);
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getWeeklyAwards") is { missedPeriodCount: 0, weeks: 3 });
        Assert.Equal(gold + 3 * Bench.Tables.Rewards.Membership.wAwards[0].amount, Balance(Currency.GL));
        // What the weeks have brought stays when the time is over.
        bench.Now = bench.Now.AddDays(60);
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getStatus") is { status: false, weeks: 3 });
        Assert.Equal(Bench.Tables.Services.DetailLimit + Bench.Tables.Services.DetailLimitForMembers[2], bench.As(ann).CardLimit);

        // Two more weeks of the thirty days were never taken: they wait, and joining again adds the first of the new ones.
        Assert.Equal(2, bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getStatus").missedPeriodCount);
        bench.Run(ann, "player/testPurchase", new TestPurchase("club_membership"));
        Assert.Equal(3, bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getStatus").missedPeriodCount);
        bench.Now = bench.Now.AddDays(7);
        Assert.True(bench.Get<ClubMembershipStatus>(ann, "sh/clubMembership/getWeeklyAwards") is { missedPeriodCount: 0, weeks: 7 });
        Assert.Contains("due", bench.Run(ann, "sh/clubMembership/getWeeklyAwards").Note);
    }

    [Fact]
    public void The_first_name_is_free_and_the_next_one_is_not_whatever_the_game_says()
    {
        var gold = Balance(Currency.GL);
        var price = Bench.Tables.Services.Nickname;
        foreach (var (name, fine, cost) in new[]
        {
            ("Ann_1.b", true, 0), ("Än", false, 0), ("", false, 0), ("sixteenletters16", false, 0), ("Anna", true, price),
        })
        {
            Assert.Equal(fine, bench.Run(ann, "sh/user/changeUserId", new { uid = name, free = true }).Done);
            Assert.Equal(gold - cost, Balance(Currency.GL));
        }
        Assert.Equal("Anna", bench[ann].Name);
    }

    [Fact]
    public void Enough_reports_for_the_same_reason_end_in_a_ban()
    {
        var enough = Bench.Tables.Rewards.Reports.ReportsForCheatingBan;
        // However many accounts one address has, they count once.
        for (var i = 0; i < 2 * enough; i++)
        {
            var sock = bench.Add($"S{i}");
            bench.Household.Add(sock);
            (bench[sock].Career.totalExperience, bench[sock].Created) = (10_000, bench.Now.AddDays(-3));
            Assert.True(bench.Run(sock, "sh/user/reportPlayer", new { id = "Bob", reason = "Cheating" }).Done);
        }
        Assert.Empty(bench["Bob"].Bans);
        // Reports that were stored before homes were told apart count as one, too.
        bench["Bob"].ReportedBy["Cheating"].AddRange(Enumerable.Range(0, enough).Select(static number => $"B{number}@{number}"));
        enough -= 2;
        for (var i = 0; i < enough; i++)
        {
            var reporter = bench.Add($"R{i}");
            if (i == 0) Assert.Contains("level", bench.Run(reporter, "sh/user/reportPlayer", new { id = "Bob", reason = "Cheating" }).Note);
            bench[reporter].Career.totalExperience = 10_000;
            if (i == 0) Assert.Contains("3 days", bench.Run(reporter, "sh/user/reportPlayer", new { id = "Bob", reason = "Cheating" }).Note);
            bench[reporter].Created = bench.Now.AddDays(-3);
            bench.Strangers = true;
            Assert.Contains("met", bench.Run(reporter, "sh/user/reportPlayer", new { id = "Bob", reason = "Cheating" }).Note);
            bench.Strangers = false;
            Assert.True(bench.Run(reporter, "sh/user/reportPlayer", new { id = "Bob", reason = "Cheating" }).Done);
            Assert.False(bench.Run(reporter, "sh/user/reportPlayer", new { id = "Bob", reason = "Cheating" }).Done);
            Assert.Equal(i == enough - 1 ? 1 : 0, bench["Bob"].Bans.GetValueOrDefault("Cheating"));
        }
    }
}
