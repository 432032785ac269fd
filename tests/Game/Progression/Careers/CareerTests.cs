/*
 * Checks a player's career: standing, experience from matches, rewards, locked items and the
 * panels that show them. Calculations use the small Levels table or the shared Passes.Now
 * directly, while tests that call SignIn send requests to the test's backend. Those requests
 * change Purse.Now, Passes.Now and Journal.Now, which the assertions then read. Interface tests
 * put a widget on a canvas first and play frames until it shows the new state.
 */
using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Widgets;
using Orvo.Tests.Game.Account;
using Line = Orvo.Tests.Game.Account.Line;

namespace Orvo.Tests.Game.Progression.Careers;

public class CareerTests : SignInWorld
{
    /// <summary>Levels that cost 100, 200 and 300, with medals at the first and the third.</summary>
    private static readonly CareerLevel[] Levels =
        [new() { id = 0, levelUpPrice = 100 }, new() { id = 1, levelUpPrice = 200, iconId = -1 }, new() { id = 2, levelUpPrice = 300, iconId = 4 }];

    /// <summary>
    /// The thresholds add up to 100, 300 and 600. An experience of 350 is past 300, so it stands 50
    /// into level 3, which costs 300 and ends at 600. Level 2 has no medal of its own and keeps the
    /// earlier one. Past the last threshold the level stays at 3 while the experience within it
    /// grows, even beyond the range of an int.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 0, 100, 100)]
    [InlineData(99, 1, 0, 99, 100, 100)]
    [InlineData(100, 2, 0, 0, 200, 300)]
    [InlineData(350, 3, 4, 50, 300, 600)]
    [InlineData(5_000_000_000, 3, 4, 4_999_999_700, 300, 600)]
    public void Experience_decides_level_medal_and_what_the_next_level_costs(long experience, int level, int medal, long within, int price, long next) =>
        Assert.Equal(new CareerStanding(level, medal, within, price, next), CareerStanding.Of(experience, Levels));

    /// <summary>The last column has the experience for the place, the medal and the time, as far as there is any.</summary>
    [Theory]
    [InlineData(0, Medal.Gold, 120, 2, 1, 1, "300 200 60")]
    [InlineData(0, Medal.Gold, 120, 0.5f, 0.5f, 1, "37 100 60")]
    [InlineData(1, Medal.None, 120, 1, 1, 1, "130 60")]
    [InlineData(0, Medal.Bronze, 0, 1, 1, 1.5f, "225 150 0")]
    [InlineData(40, Medal.None, 1e9f, 1, 1, 1, "50 1000")]
    [InlineData(-1, Medal.None, 120, 2, 1, 1, "60")]
    public void A_match_is_worth_its_place_its_medal_and_its_time(int place, Medal medal, float seconds, float share, float way, float factor, string worth) =>
        Assert.Equal(worth, string.Join(' ', MatchExperience.Of(place, medal, seconds, share, way, factor, OrvoSettings.Instance).Select(static bonus => bonus.Experience)));

    [Fact]
    public void Rewards_wait_at_every_level_reached_and_twice_in_the_premium_career()
    {
        var passes = Passes.Now;
        passes.CareerLevels = new CareerReward { freeRewards = [.. Levels], premiumRewards = [.. Levels] };
        // An experience of 100 reaches the levels with ids 0 and 1. The free reward of 0 is taken,
        // so one waits.
        passes.Career = new Career { totalExperience = 100, freeRewardsReceived = [0] };
        Assert.Equal(1, CareerManager.CalculateAvailableRewardsCount());
        // Premium adds its own rewards for both levels, since what was taken in the free career
        // does not count against them: 1 + 2 = 3.
        passes.Career.premium = true;
        Assert.Equal(3, CareerManager.CalculateAvailableRewardsCount());
        // All three levels are reached now: two free rewards and three premium ones.
        passes.Career.totalExperience = 1_000_000;
        Assert.Equal(5, CareerManager.CalculateAvailableRewardsCount());
    }

    [Fact]
    public void What_a_level_opens_is_sold_only_after_its_reward_was_taken()
    {
        SignIn();
        const string Car = "VESSARI_NOTTURNA";
        var found = CareerLock.Of(Car)!;
        Assert.Equal((19, false), (found.Item.neededLvl, found.Item.needPrem));
        Assert.Equal("Your career has to go on before you can buy this.", Answered(ServerApi.Cars.BuyCar(Car, Currency.SL)).Message);
        // The lock looks for the needed level among the rewards received, so this entry lifts it
        // without any change to the experience.
        Passes.Now.Career!.freeRewardsReceived.Add(19);
        Assert.Null(CareerLock.Of(Car));
        Assert.Null(CareerLock.Of("HALVREN_PIM"));
    }

    [Fact]
    public void A_claim_while_the_server_is_away_says_so_changes_nothing_and_works_when_it_is_back()
    {
        // The message is searched for on the screen by its text, so the language has to be set
        // before it appears.
        LocalizationService.Instance.Localization = "English";
        AnimationManager.Create();
        SignIn();
        // Both are read before the claims, because the assertions compare the purse with this
        // state.
        var (before, reward) = (Purse.Now.Silver, Passes.Now.CareerLevels!.freeRewards[0].rewards[0].amount);
        // From here on each request fails. The function that returns null further down lets
        // requests through to the server again.
        backend.Answer = static _ => Line.Failure(BackendErrorCode.ServiceUnavailable);
        Assert.False(Answered(Client.GetCareerReward(0, free: true)));
        Play(2);
        Assert.True(Eyes.See(LocalizationService.Instance.GetTextByKey("serverSilent")));
        // The failed claim leaves the reward waiting, so it can be claimed later.
        Assert.Equal((before, 1), (Purse.Now.Silver, CareerManager.CalculateAvailableRewardsCount()));

        backend.Answer = static _ => null;
        Assert.True(Answered(Client.GetCareerReward(0, free: true)));
        // The second claim is refused, and the purse below grows by one reward and not by two.
        Assert.False(Answered(Client.GetCareerReward(0, free: true)));
        Assert.Equal((before + reward, 0), (Purse.Now.Silver, CareerManager.CalculateAvailableRewardsCount()));
    }

    [Fact]
    public void The_offer_of_the_premium_career_disappears_once_it_is_bought()
    {
        SignIn();
        MoneyOffers.Choose(true);
        var panel = Kit.New<CareerPanel>("Career");
        Canvas.Create("canvas").Holds(panel);
        panel.Open(default);
        // The button is looked up before the purchase, while it is shown. Single also fails if the
        // panel holds two of them.
        var offer = panel.Object.GetInChildren<Button>().Single(static button => button.Object.Name == "buy career_premium");
        offer.Click();
        Pay();
        // ActiveInTree also turns false when a parent of the button is hidden.
        PlayUntil(() => !offer.Object.ActiveInTree);
    }

    [Fact]
    public void A_lessons_card_notices_that_it_is_done_pays_for_it_and_shows_the_next_one()
    {
        SignIn();
        // Kept so that its id can be compared once the journal has put another lesson in its
        // place.
        var lesson = Journal.Now.Tasks[TaskDifficulty.Easy];
        var card = MissionCard.Make();
        Canvas.Create("canvas").Holds(card);
        card.Show(TaskDifficulty.Easy, lesson, before: 0);
        PlaySeconds(2);
        // The card's button stays unusable until the lesson is done. One counted feat is enough
        // for this lesson.
        Assert.False(card.Object.Get<Button>()!.Usable);
        Journal.Count(Feat.NewCar);
        PlayUntil(() => card.Object.Get<Button>()!.Usable);
        card.Object.Get<Button>()!.Click();
        PlayUntil(() => Journal.Now.Tasks[TaskDifficulty.Easy].Id != lesson.Id);
        // Built only after the journal's lesson has changed, or it would hold the old text. The
        // number 1 fills the place of the goal in the description.
        var next = LocalizationService.Instance.GetTextByKey(Journal.Now.Tasks[TaskDifficulty.Easy].Id + "desc").Replace("#VAL", "1");
        PlayUntil(() => card.Object.GetInChildren<Label>().Any(label => label.Text == next));
    }

    [Fact]
    public void Levels_unlock_only_items_that_exist_and_have_no_other_source()
    {
        var (economy, clothes) = (OrvoSettings.Economy, OrvoSettings.Economy.AvatarOffers);
        // OfType drops the levels that open nothing, as their Opens is null.
        foreach (var item in economy.Career.freeRewards.Concat(economy.Career.premiumRewards).Select(static level => level.Opens).OfType<string>())
        {
            var isCar = economy.Car(item) is { IsForSale: true };
            // The text splits at the first underscore, so "Male_Hat_2" gives "Male" and "Hat_2".
            // Without an underscore, IndexOf gives -1 and the part is the whole text.
            var (skin, part) = (item.Split('_')[0], item[(item.IndexOf('_') + 1)..]);
            // Anything that is neither a car for sale nor prefixed "Male" is sought among the
            // female items. The offer must have the default way of receiving it, and the item's
            // name is the message on failure.
            Assert.True(isCar || (skin == "Male" ? clothes.maleItems : clothes.femaleItems).Exists(offer => offer.id == part && offer.receivingType == default), item);
        }
    }
}
