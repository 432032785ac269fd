/*
 * Tests what the game puts between the player and his play: rewarded adverts, banners, and the
 * question whether he likes the game. Adverts are driven through their buttons and through time.
 * For the question, the tests fill the statistics and the stored dates and then ask
 * RateController, whose asking also uses up the count. Garage plays the garage's part, so that a
 * change of screen can be raised by hand.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Promotion;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Shell;

/// <summary>Adverts, banners, and the question for the player's opinion.</summary>
public sealed class PromotionTests : SignInWorld
{
    [Fact]
    public async Task An_advert_pays_when_it_is_watched_to_its_end_and_answers_also_when_it_is_closed()
    {
        var adverts = ADS_Manager.Instance;
        var paid = new List<AdvertReward>();
        adverts.RewardedReceived += paid.Add;

        // The task stays open while the advert is on the screen. Closing early completes it with
        // null and raises no RewardedReceived, which is why paid holds a single reward at the end.
        var closed = adverts.ShowRewardedADS("silverAfterRace");
        Play(2);
        Assert.False(adverts.IsRewardedLoaded);
        Assert.True(Eyes.See("Close without the reward"));
        Scenes.Find("closeAdvert", hidden: false)!.Get<Button>()!.Click();
        PlayUntil(() => closed.IsCompleted);
        Assert.Null(await closed);

        var watched = adverts.ShowRewardedADS("silverAfterRace");
        // The game's clock may run faster than the server's.
        FreshGame.PlaySeconds(20);
        Assert.False(watched.IsCompleted);
        PlayUntil(() => watched.IsCompleted);
        var silver = new AdvertReward("SL", OrvoSettings.Instance.silverBonusAfterRace);
        Assert.Equal(silver, await watched);
        Assert.Equal([silver], paid);
        Assert.Null(Scenes.First<AdvertScreen>());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Each_maker_has_a_picture_a_name_and_a_promise(int maker)
    {
        var advert = AdvertScreen.Make(new Advert("repair", TimeSpan.FromSeconds(15), pays: true), maker);
        Assert.NotNull(advert.Object.Find("poster")!.Get<Image>()!.Sprite);
        // A missing name or text is an error, which fails the test.
        Play();
    }

    // Seconds played in all, times put off, hours since; then what was done since, and whether he is asked.
    [Theory]
    [InlineData(3599, 0, 0, "TotalWins", 9, false)]
    [InlineData(3600, 0, 0, "TotalWins", 1, true)]
    [InlineData(3600, 0, 0, "FreeRoam_TimeInSession", 599, false)]
    [InlineData(3600, 0, 0, "FreeRoam_TimeInSession", 600, true)]
    [InlineData(3600, 1, 4.9, "FreeRoam_TimeInSession", 2000, false)]
    [InlineData(3600, 1, 5.1, "BuyCarInSession", 1, true)]
    [InlineData(3600, 2, 5.1, "BuyCarInSession", 1, false)]
    [InlineData(3600, 2, 5.1, "TotalGoldInSession", 1, true)]
    [InlineData(99999, 3, 99, "TotalWins", 99, false)]
    public void Players_who_enjoy_the_game_are_asked_for_their_opinion(int seconds, int later, double hours, string key, int value, bool isAsked)
    {
        // An hour of play in all is the first condition. After that count the times put off, about
        // five hours since the last one, and enough play of the right kind: put off once, a new
        // car is enough; put off twice, it isn't but gold is; after three times even 99 wins don't
        // help.
        Social.Now.Statistics = new PlayerStatistics { Statistics = [new StatisticValue("totaltime", seconds)] };
        Store.Main.Set("laterReviewNumber", later);
        if (later > 0) Store.Main.Set("laterReview", DateTime.UtcNow.AddHours(-hours).ToString("o", CultureInfo.InvariantCulture));
        StatisticsManager.IncreaseStatisticValue(key, value, isGlobal: true);
        Assert.Equal(isAsked, RateController.CanShow());
        // Asking begins a new count, so the next time needs new play.
        Assert.False(RateController.CanShow());
    }

    [Fact]
    public void The_question_waits_for_the_garages_main_screen()
    {
        var garage = new Garage();
        RateController.Create(garage);
        Social.Now.Statistics = new PlayerStatistics { Statistics = [new StatisticValue("totaltime", 3600)] };
        StatisticsManager.IncreaseStatisticValue(StatisticKeys.TOTAL_WINS, 1);
        garage.SwitchScreen(ScreenId.CarShop);
        Assert.Null(Scenes.Find("mainRate", hidden: false));
        garage.SwitchScreen(ScreenId.Main);
        Assert.NotNull(Scenes.Find("mainRate", hidden: false));
    }

    [Fact]
    public void For_a_quarter_of_an_hour_after_a_player_has_put_off_his_opinion_nothing_counts_towards_the_next_question()
    {
        StatisticsManager.IncreaseStatisticValue(StatisticKeys.TOTAL_WINS, 1, isGlobal: true);
        StatisticsManager.PutOff();
        // This win comes within the quarter of an hour and is dropped, which leaves the count at
        // 1.
        StatisticsManager.IncreaseStatisticValue(StatisticKeys.TOTAL_WINS, 1, isGlobal: true);
        // Sixteen minutes ago is just past the pause, so statistics count again without a wait.
        Store.Main.Set("laterReview", DateTime.UtcNow.AddMinutes(-16).ToString("o", CultureInfo.InvariantCulture));
        var time = StatisticKeys.GetModeTimeInSessionKey(GameType.FreeRoam);
        // Raising keeps the highest value: 30, then 600, and the later 60 changes nothing.
        foreach (var seconds in new[] { 30, 600, 60 }) StatisticsManager.RaiseStatisticValue(time, seconds);
        Assert.Equal((1, 600),
            (StatisticsManager.GetStatisticValue(StatisticKeys.TOTAL_WINS, isGlobal: true), StatisticsManager.GetStatisticValue(time, false)));
        // The session's values go back to 0, while the global ones stay.
        StatisticsManager.ResetLocalStatistic();
        Assert.Equal((1, 0), (StatisticsManager.GetStatisticValue(StatisticKeys.TOTAL_WINS, isGlobal: true), StatisticsManager.GetStatisticValue(time, false)));
    }

    [Fact]
    public void A_date_in_the_computers_own_format_is_still_read()
    {
        Store.Main.Set("laterReviewNumber", 1);
        // Six hours is past the wait after putting off once, so the answer depends on whether the
        // date can be read.
        Store.Main.Set("laterReview", DateTime.UtcNow.AddHours(-6).ToString(CultureInfo.CurrentCulture));
        StatisticsManager.IncreaseStatisticValue("BuyCarInSession", 1);
        Assert.True(RateController.CanShow());
        // The new car would be reason enough to ask again; the stored wish not to be asked
        // outweighs it.
        Store.Main.Set("dontAskReview", true);
        StatisticsManager.IncreaseStatisticValue("BuyCarInSession", 1);
        Assert.False(RateController.CanShow());
    }

    [Fact]
    public void A_banner_comes_as_often_as_the_server_allows_and_the_game_always_goes_on()
    {
        RemoteConfigProvider.Add<BannerServiceConfig>("""{"b":[{"key":"VelmoraAfterGame","link":"https://velmora.example","enable":true,"delay":0,"dayLimit":5,"sessionLimit":1},{"key":"Other"}]}""");
        var banners = BannerService.Instance;
        var closed = 0;
        // This banner is not in the configuration, so nothing is shown and the callback runs at
        // once. Callers can thus put the next step of the game into it.
        Assert.False(banners.TryShow(Banner.VelmoraBeforeStart, () => closed++));
        Assert.Equal(1, closed);

        Assert.True(banners.TryShow(Banner.VelmoraAfterGame, () => closed++));
        Play(2);
        Assert.Equal((1, true), (closed, banners.IsBannerShown));
        Scenes.Find("closeBanner", hidden: false)!.Get<Button>()!.Click();
        Assert.Equal((2, false), (closed, banners.IsBannerShown));
        // The session limit of 1 is used up, though the day limit of 5 is not. The callback still
        // runs, making it three.
        Assert.False(banners.TryShow(Banner.VelmoraAfterGame, () => closed++));
        Assert.Equal(3, closed);
    }

    private sealed class Garage : IGarageScreens
    {
        public Signal<int, int> Switched { get; } = new();
        public Signal<int, int> GroundSwitched => Switched;
        /// <summary>
        /// It stays at Main even after SwitchScreen, so a listener has to go by the first number of
        /// the signal.
        /// </summary>
        public int CurrentScreen => ScreenId.Main;
        public void SwitchScreen(int screenId) => Switched.Raise(screenId, ScreenId.Main);
        public void BackButtonClick() { }
        public void Close(int screenId) { }

        public void Offer(Func<bool> isDue, Action open)
        {
            if (isDue()) open();
        }
    }
}
