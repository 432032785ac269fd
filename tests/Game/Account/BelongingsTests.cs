/*
 * Runs the client's purchases, paint jobs, card sales and statistics against the test's backend,
 * whose Loses, Instead and Answer settings decide which answers reach the game. Most tests sign
 * in, buy a car through BuyCar, lose one answer, ask again, and then compare purse and belongings.
 * Restart makes the game load its state anew, so values to compare must be read before it.
 * Requests go on while frames are played, which is why tasks are awaited through Wait, Answered or
 * PlayUntil.
 */
using System.Net;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Shell;
using Orvo.Online;

namespace Orvo.Tests.Game.Account;

/// <summary>What a player owns, on this computer and at the server.</summary>
public sealed class BelongingsTests : SignInWorld
{
    private const string Model = "HALVREN_PIM";

    [Fact]
    public void A_newcomer_gets_money_for_his_first_car_and_finds_all_he_owns_at_his_next_start()
    {
        SignIn();
        var id = Identity.Now.Id;
        var price = PlayfabController.GetCarPrice(Model, withDiscount: true);
        // The price must lie above zero and within the newcomer's silver, or the purchase below
        // would prove nothing about money.
        Assert.InRange(price.amount, 1, Purse.Now.Silver);
        var car = BuyCar();
        var silver = Purse.Now.Silver;
        Wait(Client.StartSaveOilAndTiresEn(car, 0.5f, 0.25f, 12));
        var cards = Cards(car);

        Restart();
        Assert.Equal((id, LoadingSteps, silver), (Identity.Now.Id, Identity.Now.LoadedSteps.Count, Purse.Now.Silver));
        var owned = CarPark.Now.Current!;
        Assert.Equal((car, Model, 0.5f, 0.25f, 12f), (owned.carId, owned.carName, owned.oil, owned.tires, owned.odometer));
        // The number is checked apart from the contents, because two equally empty lists would
        // also pass the comparison below.
        Assert.Equal(9, cards.Length);
        Assert.Equal(cards, Cards(car));
        Assert.NotNull(CarPark.Now.Tuning[car].paint);
        Assert.Equal(WheelType.FWD, CarPark.Now.DriveTypes[car]);
    }

    /// <summary>In place of the server's answer comes another one, or with status 0 none at all.</summary>
    [Theory]
    [InlineData(0, "")]
    [InlineData(502, "<html><h1>502 Bad Gateway</h1></html>")]
    [InlineData(503, "")]
    [InlineData(200, "{\"Response\":{\"s\":tr")]
    [InlineData(500, "{\"code\":\"InternalServerError\",\"message\":\"The server could not do this.\"}")]
    [InlineData(200, "{\"Error\":{\"Error\":\"ScriptFailed\",\"Message\":\"The server could not do this.\"},\"Logs\":[]}")]
    public void A_purchase_repeated_because_no_answer_came_is_paid_once(int status, string text)
    {
        SignIn();
        backend.Instead = status == 0 ? null : ((HttpStatusCode)status, text);
        var price = PlayfabController.GetCarPrice(Model, withDiscount: true).amount;
        // Worked out before the purchase, because the balance fetched later already has the price
        // taken off.
        var left = Purse.Now.Silver - price;
        backend.Loses = static name => name.StartsWith("car/buy");
        Assert.False(Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Success);
        backend.Loses = static _ => false;
        // Meanwhile the balances come from the server, with the purchase already deducted.
        Wait(Client.GetUserVirtualCurrency());
        BuyCar();
        // A second charge would leave the purse at left minus price. The check after the restart
        // also rules out a second car.
        PlayUntil(() => Purse.Now.Silver == left);

        Restart();
        Assert.Equal((1, left), (CarPark.Now.Cars.Count, Purse.Now.Silver));
    }

    [Fact]
    public void Paint_whose_answer_is_lost_is_paid_once_unless_the_car_has_worn_another_since()
    {
        SignIn();
        var (car, left) = (BuyCar(), Purse.Now.Silver);
        Paint("FF0000", isAnswerLost: true);
        // The same colour again counts as a repetition of the lost request: both calls together
        // cost 2,000 and not 4,000.
        Paint("FF0000");
        // A coat of paint costs 2,000 silver.
        PlayUntil(() => Purse.Now.Silver == left - 2000);

        Paint("0000FF", isAnswerLost: true);
        Paint("00FF00");
        // The car has worn green since the lost blue, so this blue is a new purchase. Red, blue,
        // green and blue make four paid coats, 8,000 silver in all.
        Paint("0000FF");
        Restart();
        Assert.Equal((left - 4 * 2000, "0000FF"), (Purse.Now.Silver, CarPark.Now.Tuning[car].paint!.color));

        void Paint(string color, bool isAnswerLost = false)
        {
            // Set anew by each call, so a loss asked for by one coat does not carry over to the
            // next.
            backend.Loses = name => isAnswerLost && name.StartsWith("tune/setCarColor");
            Assert.Equal(!isAnswerLost, Answered(ServerApi.Cars.Tuning.SetCarColor(car, PaintType.Gloss, color)).Success);
        }
    }

    [Fact]
    public void A_purchase_for_dollars_is_made_once_though_the_first_answer_was_lost()
    {
        SignIn();
        backend.Loses = static name => name == BackendRoutes.TestPurchase;
        Assert.False(Answered(MoneyShop.Buy("donategold_4")));
        backend.Loses = static _ => false;
        Assert.True(Answered(MoneyShop.Buy("donategold_4")));
        // The whole gold balance is compared, so this relies on a newcomer having no gold. A
        // purchase made twice would show double the amount.
        Assert.Equal(OrvoSettings.Economy.Product("donategold_4")!.Currencies[0].amount, Purse.Now.Gold);
    }

    [Fact]
    public void A_first_name_whose_answer_was_lost_is_kept_and_the_next_try_costs_no_gold()
    {
        SignIn();
        backend.Loses = static name => name.StartsWith("user/changeUserId");
        // Nickname.Change answers with the text of the error, or with null when it has succeeded.
        Assert.StartsWith("The server does not answer.", Answered(Nickname.Change("Heard_once")));
        backend.Loses = static _ => false;
        Assert.Null(Answered(Nickname.Change("Heard_twice")));
        // The second try succeeds, yet the name is the first one: the server had accepted it
        // although its answer never came.
        Assert.Equal("Heard_once", Identity.Now.DisplayName);
    }

    [Fact]
    public void Cards_sold_with_a_lost_answer_do_not_block_the_next_sale()
    {
        SignIn();
        BuyCar();
        // The chest below is paid for in gold, which this purchase brings.
        Wait(OnlineServices.Backend.BuyForTest(new TestPurchase("donategold_4")));
        Assert.True(Answered(Client.BuyChest(ChestRarity.Legendary, Currency.GL, Model)));
        var cards = Inventory.Now.Cards.Values.ToList();
        backend.Loses = static name => name.StartsWith("car/sellPackDetail");
        Assert.False(Answered(Client.SellDetails([cards[0]])).Success);
        backend.Loses = static _ => false;
        // By now the player has chosen one more card to sell.
        Assert.False(Answered(Client.SellDetails(cards[..2])).Success);
        // The sale of cards 0 and 1 was refused because card 0 had already been sold. The refusal
        // has taken card 0 out of the inventory and left card 1 there, so the sale of the rest can
        // succeed.
        Assert.Equal(cards[1..].Select(static card => card.itemID).Order(), Inventory.Now.Cards.Keys.Order());
        Assert.True(Answered(Client.SellDetails(cards[1..])).Success);
    }

    [Fact]
    public void A_drive_that_ends_with_the_game_counts_like_any_other()
    {
        SignIn();
        // A goal of at least 1 makes sure that the progress compared at the end can't be right by
        // being zero.
        var (car, task) = (BuyCar(), Journal.Now.Tasks.Values.First(static task => task.Goal >= 1));
        App.Ending += () =>
        {
            // Nothing here is awaited and the handler returns a finished task, so App.Finish
            // itself has to see these requests through before the restart.
            Client.StartSaveOilAndTiresEn(car, 0.5f, 0.25f, 12).ByItself();
            PlayfabController.UpdatePlayerStatistics("totaldistance", 120);
            Journal.Count(OrvoSettings.Economy.Tasks.Feats[task.Id], task.Goal);
            return Task.CompletedTask;
        };
        Wait(App.Finish());
        Restart();
        Assert.Equal((12, 120, task.Goal), (CarPark.Now.Current!.odometer, PlayfabController.GetPlayerStatisticsByKey("totaldistance"),
            Journal.Now.Tasks.Values.First(known => known.Id == task.Id).Progress));
    }

    [Fact]
    public void Sixty_cards_go_in_three_groups_and_bring_what_the_server_pays()
    {
        SignIn();
        BuyCar();
        Wait(OnlineServices.Backend.BuyForTest(new TestPurchase("donategold_4")));
        while (Inventory.Now.Cards.Count < 60) Assert.True(Answered(Client.BuyChest(ChestRarity.Legendary, Currency.GL, Model)));
        Wait(Client.GetUserVirtualCurrency());
        var before = Purse.Now.Silver;
        // Filling the inventory has also asked the backend, so the record is emptied to leave the
        // requests of the sale alone.
        backend.Asked.Clear();

        var (success, sold) = Answered(Client.SellDetails(Inventory.Now.Cards.Values.Take(60)));
        Assert.Equal((true, 60), (success, sold.Count));
        // The size of each group is read from the commas in the recorded request: 24 commas
        // separate 25 cards. The 60 cards thus make 25, 25 and 10.
        Assert.Equal([25, 25, 10], backend.Asked.Select(static name => name.Count(static sign => sign == ',') + 1));
        Assert.NotEqual(before, Purse.Now.Silver);

        // The cards are gone, and selling them again brings nothing.
        Assert.False(Answered(Client.SellDetails(sold)).Success);
        var silver = Purse.Now.Silver;
        Restart();
        Assert.Equal(silver, Purse.Now.Silver);
        Assert.DoesNotContain(sold[0].itemID, Inventory.Now.Cards.Keys);
    }

    [Fact]
    public void Data_that_cannot_be_refreshed_stays_as_it_was()
    {
        SignIn();
        // The objects themselves are kept, because the checks below ask for the same instances and
        // not just for equal contents.
        var (levels, rewards) = (Bonuses.Now.PurchaseLevels, Bonuses.Now.DailyRewards);
        // From here on every request fails, whichever data it asks for.
        backend.Answer = static _ => Line.Failure(BackendErrorCode.InternalServerError);
        Wait(Client.Refresh(Client.GetTotaldonateRewards));
        Wait(Client.Refresh(Client.GetDailyRewardData));
        Wait(Client.Refresh(Client.GetUserCars));
        // Guards the comparison: the levels must have been loaded at sign-in, or there would be
        // nothing to preserve.
        Assert.NotEmpty(levels);
        Assert.Same(levels, Bonuses.Now.PurchaseLevels);
        Assert.Same(rewards, Bonuses.Now.DailyRewards);
    }

    [Fact]
    public void Statistics_count_when_the_server_has_them_and_never_against_the_games_own_drivers()
    {
        SignIn();
        PlayfabController.UpdatePlayerStatistics("totalraces", 3);
        PlayfabController.UpdatePlayerStatistics("totalracewins", 1);
        PlayUntil(static () => PlayfabController.GetPlayerStatisticsByKey("totalracewins") == 1
            && PlayfabController.GetPlayerStatisticsByKey("totalraces") == 3);
        GameRun.AgainstBots = true;
        PlayfabController.UpdatePlayerStatistics("totalraces", 1);
        // Gives an unwanted count ten frames to show up. If the race against bots counted, there
        // would be 4 races instead of 3.
        Play(10);

        var shown = Answered(Client.FriendPlayerStatistics(Identity.Now.Id!))!;
        // One win in three races is 33 percent in whole numbers. The last value was never reported
        // and must read as zero.
        Assert.Equal((3, 1, 33, 0), (shown[StatKey.TotalRaces], shown[StatKey.TotalWins], shown[StatKey.PercentWins], shown[StatKey.TotalTimeInBomb]));
        Assert.Equal(shown, PlayfabController.playerStatisticsResult!.ForProfile());
    }

    [Fact]
    public void Cars_for_sale_are_shown_as_they_leave_the_works()
    {
        SignIn();
        Wait(Client.GetAvailableCars());
        // Both sides are sorted, since only the set of models matters and not the order in which
        // they came.
        Assert.Equal(Catalogue.Now.Cars.Keys.Order(), Catalogue.Now.Models!.Order());
        Assert.All(Catalogue.Now.Cars.Values, static car => Assert.Equal(9, car.carInstalledCards.Count));
        Assert.Equal(Catalogue.Now.Models!.Length, Catalogue.Now.CarColors.Count);
    }

    [Fact]
    public void Videos_are_counted_by_the_day()
    {
        // The 7 videos bear yesterday's date, so they read as 0, and the two updates below give 2
        // and not 9.
        Store.Main.Set("WatchedVideoData", new WatchedVideoData { date = DateTime.UtcNow.AddDays(-1), watchedVideoCount = 7 });
        Assert.Equal(0, PlayfabController.GetWatchedVideoData().watchedVideoCount);
        PlayfabController.UpdateWatchedVideoData();
        PlayfabController.UpdateWatchedVideoData();
        Assert.Equal(2, PlayfabController.GetWatchedVideoData().watchedVideoCount);
    }

    /// <summary>
    /// Buys the car at the server, then has the client add it under the id from the answer. Without
    /// the second step the answer alone would be all that the test has. The purchase must succeed,
    /// since its Data is used unchecked.
    /// </summary>
    private string BuyCar()
    {
        var car = Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Data;
        Wait(Client.AddUserCarRoutine(car, Model, newCar: true));
        return car;
    }

    /// <summary>
    /// Describes each installed card by id, name and stats. Sorting makes two loads comparable
    /// whatever order the cards arrive in.
    /// </summary>
    private static string[] Cards(string car) =>
        [.. CarPark.Now.Cars[car].carInstalledCards.Values.Select(static card => $"{card.itemID} {card.itemName} {card.Stats}").Order()];

    /// <summary>
    /// Plays frames until the task has ended. GetResult then returns at once and rethrows the
    /// exception of a failed task; called earlier, it would block the thread that plays the frames.
    /// </summary>
    private static void Wait(Task task)
    {
        PlayUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }
}
