/*
 * Checks how the garage treats parts and cars that come from the race pass, events, roulettes,
 * purchases or the club. The constructor fills the shared tables with prizes from running and not
 * running sources and opens the tuning screen. Tests ask `Locks.Of` who gives an item, where null
 * means that it is not locked, and pass the answer to `UiController.Explain`, which either opens
 * the matching screen or shows a message. Staying on the tuning screen is thus the sign that
 * nothing was opened.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Progression;
using Orvo.Game.Roulettes;
using Orvo.Game.Shop;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Garage;

/// <summary>What the race pass, an event or a roulette gives is not sold; the garage tells how to come by it.</summary>
public sealed class PrizeLockTests : FreshGame
{
    /// <summary>
    /// The points needed for the second award of a season, which is where `Season` puts its parts.
    /// </summary>
    private const int Target = 300;

    public PrizeLockTests()
    {
        Loop.TakeThread();
        // Fixed because the tests look for English text on the screen.
        LocalizationService.Instance.Localization = "English";
        AnimationManager.Create();
        ProgressionServices.Start();
        RouletteServices.Start();
        Passes.Now.RacePass = new BattlePassStatus { id = "now" };
        Passes.Now.RacePassSeasons = [Season("now", 0, "Any_vnl_0_1", "Any_vnl_0_2"), Season("next", 1, "Any_vnl_0_3", "Any_vnl_0_4")];
        Passes.Now.EventPasses = new EventPassTable { EventPass = [Event(0, "Any_vnl_2_1"), Event(1, "Any_vnl_2_6")] };
        Bonuses.Now.Roulettes = new RouletteConfigs
        {
            roulettes = [new() { id = "running", enabled = true, slots = [Slot("Any_vnl_2_3")], prices = [10] }, new() { slots = [Slot("Any_vnl_2_4")] }],
        };
        var screens = UiController.Create().And<UiController, ShopController>().And<UiController, ClubMembershipManager>();
        Play(1);
        // Gives the tests a known screen from which any move can be told.
        screens.SwitchScreen(ScreenId.Tuning);
    }

    /// <summary>
    /// The free part opens the pass at exactly 300 points and not at 299. A premium part leads
    /// there even with 0 points while the player lacks the premium pass; once he has it, the points
    /// decide. A part from the next season just gets a message.
    /// </summary>
    [Theory]
    [InlineData("Any_vnl_0_1", false, Target, true, null)]
    [InlineData("Any_vnl_0_1", false, Target - 1, false, "You still need")]
    [InlineData("Any_vnl_0_2", false, 0, true, null)]
    [InlineData("Any_vnl_0_2", true, 0, false, "You still need")]
    [InlineData("Any_vnl_0_2", true, Target, true, null)]
    [InlineData("Any_vnl_0_3", true, Target, false, "A prize from another race pass season")]
    public void A_prize_leads_to_the_pass_or_tells_what_is_missing(string item, bool hasPremium, int points, bool opens, string? told)
    {
        Passes.Now.RacePass!.premium = hasPremium;
        Purse.Now[Currency.EP] = points;
        UiController.instance!.Explain(Locks.Of(item)!);
        Play(1);
        Assert.Equal(opens ? ScreenId.RacePass : ScreenId.Tuning, UiController.instance!.currentScreenID);
        if (told is not null) Assert.True(Eyes.See(told));
    }

    [Theory]
    [InlineData("Any_vnl_2_1", ScreenId.EventPass, null)]
    [InlineData("Any_vnl_2_6", ScreenId.Tuning, "\"Halloween\" is over")]
    public void Prizes_of_events_lead_to_what_gives_them_now(string item, int screen, string? told)
    {
        var locked = Locks.Of(item)!;
        // Both prizes count as locked by an event, running or not; the difference shows only in
        // what `Explain` does with them.
        Assert.Equal(LockedBy.Event, locked.By);
        UiController.instance!.Explain(locked);
        Play(1);
        Assert.Equal(screen, UiController.instance!.currentScreenID);
        if (told is not null) Assert.True(Eyes.See(told));
    }

    [Fact]
    public void A_prize_of_a_roulette_leads_to_its_wheel_until_it_is_won()
    {
        // Registers an empty scene under the roulette's name, so that `Explain` has something to
        // switch to.
        Scenes.Register(OrvoSettings.Instance.rouletteSceneName, static () => { });
        // A roulette that does not run now gives nothing.
        Assert.Null(Locks.Of("Any_vnl_2_4"));
        var locked = Locks.Of("Any_vnl_2_3")!;
        Assert.Equal(LockedBy.Roulette, locked.By);
        UiController.instance!.Explain(locked);
        // Changing the scene takes several frames, unlike the single one that suffices for a
        // change of screen.
        Play(20);
        Assert.Equal(("running", OrvoSettings.Instance.rouletteSceneName), (RouletteService.SelectedId, Scenes.Active.Name));
        // Owning the part lifts the lock at the next question, although the roulette still runs.
        Inventory.Now.Parts["Any_vnl_2_3"] = "own";
        Assert.Null(Locks.Of("Any_vnl_2_3"));
    }

    [Fact]
    public void Rewards_for_purchases_open_with_their_level_and_the_clubs_car_with_the_membership()
    {
        var club = OrvoSettings.Economy.Packs.First(static pack => pack.group == CarPackData.CarPackGroup.ClubMembership);
        // Two cars of the same model, of which just the first carries the club's pack. The lock
        // must follow the pack and not the model, so the second is free from the start.
        CarPark.Now.Cars["club"] = new CarInfo { carId = "club", carName = club.GetCarId(), pack = club.id };
        CarPark.Now.Cars["own"] = new CarInfo { carId = "own", carName = club.GetCarId() };
        Bonuses.Now.PurchaseLevels = [new() { id = 2, rewards = [new() { type = EventRewardType.Tuning, rewardValue = "Any_discs_6_4" }] }];
        Assert.Equal([LockedBy.Club, null, LockedBy.Purchases], Givers());
        Passes.Now.Membership = new ClubMembershipStatus { status = true };
        // Holds the id of the purchase level whose reward is the part; with level 2 taken, the
        // part is no longer locked.
        Bonuses.Now.PurchaseLevelsTaken = new UserTotalDonate { rewards = [2] };
        Assert.Equal([null, null, null], Givers());

        // Asks `Locks.Of` anew on each call, so the second comparison sees the changed membership
        // and level.
        static IEnumerable<LockedBy?> Givers() => new[] { "club", "own", "Any_discs_6_4" }.Select(static item => Locks.Of(item)?.By);
    }

    [Theory]
    [InlineData(false, ScreenId.ClubMembership)]
    [InlineData(true, ScreenId.ClubDrone)]
    public void Only_members_photograph_with_the_clubs_drone(bool isMember, int opened)
    {
        Passes.Now.Membership = new ClubMembershipStatus { status = isMember };
        // Asking for the drone without a membership ends on the membership screen instead of being
        // ignored.
        UiController.instance!.SwitchScreen(ScreenId.ClubDrone);
        Assert.Equal(opened, UiController.instance.currentScreenID);
    }

    [Fact]
    public void A_part_that_no_season_gives_is_not_locked_and_opens_no_screen()
    {
        Assert.Null(Locks.Of("Any_vnl_0_9"));
        // An unknown part must pass through without an exception and without a change of screen.
        UiController.instance!.ShowBattlePassDonateOffer("Any_vnl_0_9");
        Assert.Equal(ScreenId.Tuning, UiController.instance!.currentScreenID);
    }

    /// <summary>
    /// Month 0 runs from yesterday to tomorrow; month 1 lies 29 to 31 days ahead and so isn't
    /// running during the test.
    /// </summary>
    private static EventDetail Event(int month, string prize) => new()
    {
        Event = SpecialEvent.Halloween2025,
        StartDate = DateTime.UtcNow.AddDays(30 * month - 1),
        EndDate = DateTime.UtcNow.AddDays(30 * month + 1),
        LevelTable = new LevelTable { Levels = [new() { Rewards = [new() { Type = RewardType.Tuning, Value = prize }] }] },
    };

    private static SlotInfo Slot(string prize) => new() { reward = new() { Type = RewardType.Tuning, Value = prize } };

    /// <summary>
    /// The part is the second award of its track and needs `Target` points, after a filler of
    /// silver at 100. Number 0 runs from yesterday for 30 days and number 1 begins where it ends,
    /// so exactly one of the two is current.
    /// </summary>
    private static BattlePassSeason Season(string id, int number, string free, string premium) => new()
    {
        id = id,
        freeAwards = [new() { type = BattlePassAwardType.SL, value = "100" }, new() { type = BattlePassAwardType.Item, value = free }],
        premiumAwards = [new() { type = BattlePassAwardType.SL, value = "100" }, new() { type = BattlePassAwardType.Item, value = premium }],
        targetEP = [100, Target],
        startDate = IsoDate.Write(DateTime.UtcNow.AddDays(30 * number - 1)),
        endDate = IsoDate.Write(DateTime.UtcNow.AddDays(30 * number + 29)),
    };
}
