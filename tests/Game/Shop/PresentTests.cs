/*
 * Checks daily rewards, purchase rewards, club membership and taps on the charm through the game's
 * own managers. Tests that need screens begin with Enter, which signs in, then creates the screens
 * and lets them play. Rewards are taken through calls wrapped in Answered, and a second attempt at
 * the same one is expected to fail. What the player has is then read from shared state such as
 * Purse.Now and Bonuses.Now, so amounts to compare with are noted before the call that changes
 * them.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Match.Hud;
using Orvo.Game.Shell.Reminders;
using Orvo.Game.Shop;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Shop;

/// <summary>What players get for each day, for purchases, as club members and for taps on the charm. The server is the real one.</summary>
public sealed class PresentTests : SignInWorld
{
    [Fact]
    public void Todays_present_is_taken_once_and_the_next_one_waits_for_midnight()
    {
        Enter();
        // No time for the next present means that one can be taken now; after the taking it is the
        // start of the next day.
        Assert.Null(DailyRewardManager.Next);
        var (silver, reward) = (Purse.Now.Silver, Bonuses.Now.DailyRewards[0]);
        // Only players of a higher level are reminded of their rewards.
        Passes.Now.Career!.totalExperience = 1_000_000;
        NotificationManager.Instance.RegisterPushNotifications();
        Assert.True(Answered(DailyRewardManager.TakeReward()));
        Assert.False(Answered(DailyRewardManager.TakeReward()));
        Assert.Equal(silver + reward.amount, Purse.Now.Silver);
        Assert.Equal(OnlineServices.Now.Date.AddDays(1), DailyRewardManager.Next);
        // Today's reward is taken, so the next reminder comes tomorrow.
        Assert.Contains(NotificationManager.Instance.Planned, static planned => planned.FireTime == NotificationManager.DailyRewardTime(DateTime.UtcNow, waits: false));
    }

    [Fact]
    public void A_daily_reward_that_the_player_already_owns_is_shown_and_paid_as_its_worth()
    {
        Enter();
        var days = Bonuses.Now.DailyRewards;
        string[] items = ["Female_Cap_2", "Dance_4", "lunev_stepa_1"];
        Wardrobe.Now.Add(items[0]);
        Wardrobe.Now.AddMove(items[1]);
        // The car is kept under a key unlike the reward's id; it is the pack that carries this id.
        CarPark.Now.Cars["present"] = new CarInfo { carName = "LUNEV_STEPA", pack = items[2] };
        var economy = OrvoSettings.Economy;
        Reward[] worth = [economy.AvatarOffers.PriceOf(items[0])!, economy.AvatarOffers.PriceOf(items[1])!, new CurrencyAmount(Currency.SL, 37_500)];
        Assert.Equal(worth, items.Select(Present));
        // The player does not own this cap, so the present stays the item itself.
        Assert.Equal("Male_Cap_2", Present("Male_Cap_2").Id);

        // Afterwards the day shows what it brought: the dance itself, or money for it.
        var taken = Bonuses.Now.DailyRewardsTaken = new DailyRewardUserData { day = days.Count };
        // The day counts as taken and has no entry in paid, so it shows the dance, although the
        // player owns it by now.
        Assert.Equal(items[1], Present(items[1]).Id);
        // An entry in paid, under the index of the day, says that money was given in place of the
        // item.
        taken.paid[days.FindIndex(day => day.id == items[1])] = economy.AvatarOffers.PriceOf(items[1])!;
        Assert.Equal(worth[1], Present(items[1]));

        // Rewards are named by item here, while PresentOf wants the index of the day.
        Reward Present(string item) => DailyRewardManager.PresentOf(days.FindIndex(day => day.id == item));
    }

    [Fact]
    public void A_daily_reward_that_is_still_to_come_is_not_for_sale()
    {
        Enter().And<UiController, DailyRewardManager>();
        string[] items = ["TOKARI_AKUMO", "Male_Cap_2", "Dance_4"];
        Assert.Equal([null, LockedBy.DailyReward, LockedBy.DailyReward], items.Select(static item => Locks.Of(item)?.By));
        // The field day holds how many days are taken, hence index + 1. The cap's own day is then
        // included and its lock goes, while the dance comes on a later day and stays locked.
        Bonuses.Now.DailyRewardsTaken!.day = Bonuses.Now.DailyRewards.FindIndex(static reward => reward.id == "Male_Cap_2") + 1;
        Assert.Equal([null, null, LockedBy.DailyReward], items.Select(static item => Locks.Of(item)?.By));
    }

    [Fact]
    public void Purchases_add_up_to_rewards_that_are_there_at_once()
    {
        Enter();
        Assert.True(PurchaseRewards.Promises("Any_discs_6_4"));
        Assert.True(Answered(MoneyShop.Buy("donategold_4")));
        // This one purchase reaches the levels at index 0 and 1; both are taken below.
        var level = Bonuses.Now.PurchaseLevels[1];
        Assert.True(PurchaseRewards.IsReached(level) && PurchaseRewards.AreWaiting);
        var (gold, light) = (Purse.Now.Gold, PurchaseLight.Make());
        Canvas.Create("Shop").Holds(light);
        Play(2);
        Assert.Single(light.Object.GetInChildren<Image>());
        Assert.True(Answered(PurchaseRewards.Take(level)));
        // The second attempt must fail, and the gold below has grown by 100 only once.
        Assert.False(Answered(PurchaseRewards.Take(level)));
        Assert.Equal((gold + 100, true, false), (Purse.Now.Gold, Inventory.Now.Parts.ContainsKey("Any_discs_6_4"), PurchaseRewards.Promises("Any_discs_6_4")));
        // The level at index 0 was still waiting and kept the light on, so the light goes out only
        // after this one is taken too.
        Assert.True(Answered(PurchaseRewards.Take(Bonuses.Now.PurchaseLevels[0])));
        Play(2);
        Assert.Empty(light.Object.GetInChildren<Image>());
    }

    [Fact]
    public void A_new_member_gets_the_clubs_car_a_place_for_it_and_the_first_weeks_award()
    {
        Enter().And<UiController, ClubMembershipManager>();
        // Waits until the membership is known and not active, so that the capacity noted next is
        // the one from before the purchase.
        PlayUntil(static () => Passes.Now.Membership is { status: false });
        var capacity = CarPark.Now.Capacity;
        Assert.True(Answered(MoneyShop.Buy(Tokens.Membership)));
        // The place for the car can arrive later than the answer to the purchase, so the test
        // plays on until it is there.
        PlayUntil(() => CarPark.Now.Capacity > capacity);
        Assert.True(CarPark.Now.RequestToLoadCarPack);
        Assert.Equal(OrvoSettings.Instance.playerItemsLimitTable[0], ClubMembershipManager.PlacesToCome(Passes.Now.Membership!));
        var (gold, limit) = (Purse.Now.Gold, Inventory.Now.Limit);
        Assert.True(Answered(ClubMembershipManager.GetWeeklyAwards()));
        Assert.Equal((gold + 40, limit + 30), (Purse.Now.Gold, Inventory.Now.Limit));
        Assert.False(Answered(ClubMembershipManager.GetWeeklyAwards()));
        // The award raises the limit of the inventory by 30; the car park keeps the single place
        // gained before, also after the refused second call.
        Assert.Equal(capacity + 1, CarPark.Now.Capacity);
    }

    [Fact]
    public void A_car_wears_a_members_look_if_its_paint_or_its_smoke_is_of_a_kind_for_members()
    {
        var paint = new Paint { type = (int)PaintType.Flakes };
        // The first look has paint and smoke of the default type. Each of the others sets just one
        // of the two, so either alone must be enough.
        CarInstanceTuning[] looks = [new() { paint = new Paint(), cloud = new Cloud() }, new() { paint = paint }, new() { cloud = new Cloud { type = 1 } }];
        Assert.Equal([false, true, true], looks.Select(ClubMembershipManager.WearsMembersLook));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Taps_on_the_charm_count_once_though_the_player_leaves_the_road_while_others_are_underway(bool isAnswerLost)
    {
        SignIn();
        // In the second case the answers to these calls get lost, so the game cannot tell from an
        // answer whether its taps were counted.
        backend.Loses = name => isAnswerLost && name.StartsWith("clicker/updatePlayerData", StringComparison.Ordinal);
        UIObject.Create();
        ClickerButton.Create();
        var charm = Scenes.Find("clicker", hidden: true)!;
        PlayUntil(() => charm.Active);
        var hold = new TaskCompletionSource();
        // The server counts only as many taps as a hand can manage in that time.
        (backend.Hold, backend.Slowness) = (hold.Task, TimeSpan.FromSeconds(0.3));
        // Hold is set before these taps, so this batch stays underway while the next 7 taps are
        // made and the charm is destroyed.
        Tap(100);
        Play(2);
        Assert.True(Bonuses.Now.AreTapsUnderway);
        Tap(7);
        // The 7 later taps must outlive the button; the counts are read from Bonuses.Now, not from
        // the charm.
        charm.Destroy();
        hold.SetResult();
        PlayUntil(static () => !Bonuses.Now.AreTapsUnderway);
        backend.Loses = static _ => false;
        // 100 + 7 = 107. Were the first batch counted again after a lost answer, the sum would be
        // 207.
        PlayUntil(static () => Bonuses.Now.ClickerProgress!.clicks == 107);
        Assert.Equal(0, Bonuses.Now.UnsentTaps);

        void Tap(int times)
        {
            for (var i = 0; i < times; i++) charm.Get<Button>()!.Click();
        }
    }

    private UiController Enter()
    {
        SignIn();
        AnimationManager.Create();
        var screens = UiController.Create();
        Play(2);
        return screens;
    }
}
