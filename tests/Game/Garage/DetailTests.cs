/*
 * Tests how detail cards are fitted, repaired and listed, from the buttons on the screen down to
 * the server's answers. Enter brings a new player as far as a garage with one car and a few free
 * cards; OpenList and Press then work the screens, while other tests call DetailWorkshop directly.
 * Backend.Answer can replace a single reply of the server, and null lets the call go its usual
 * way. Car and Inventory.Now hold the player's side of things, which several tests compare with
 * the server or with the state after a restart. The last tests need no player and check lists,
 * times and texts by themselves.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Details;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Garage;

/// <summary>Detail cards in the garage, with the real server.</summary>
public sealed class DetailTests : SignInWorld
{
    private const string Model = "HALVREN_PIM";

    /// <summary>
    /// Looked up anew at each use, so it is also right after a restart has loaded the car again.
    /// </summary>
    private static CarInfo Car => CarPark.Now.Current!;

    /// <summary>
    /// Only cards that are running count, so those of a hidden screen are not found by Press and
    /// the checks.
    /// </summary>
    private static IEnumerable<ItemUiSettings> Shown => Scenes.All<ItemUiSettings>().Where(static card => card.Running);

    [Fact]
    public void A_card_is_fitted_once_even_when_the_player_leaves_the_screen_meanwhile()
    {
        Enter();
        var (first, second) = (Inventory.Now.Cards.Values.First(), Inventory.Now.Cards.Values.Last());
        // The delay starts only after Enter and keeps the request open long enough for the next
        // two presses and the change of screen to fall into it.
        backend.Slowness = TimeSpan.FromSeconds(0.3);
        OpenList(first.typeID);
        Press(first.itemID);
        Press(first.itemID);
        Press(first.itemID);
        Assert.True(DetailWorkshop.InstallInProgress);
        UiController.instance!.SwitchScreen(ScreenId.Main);
        PlayUntil(static () => !DetailWorkshop.InstallInProgress);
        backend.Slowness = default;
        // Three presses may lead to one request only. A fitted card changes places with the one on
        // the car, so neither count moves.
        Assert.Single(backend.Asked, static name => name.StartsWith("car/equipDetail"));
        // Nine places on the car, and as many free cards as the chest has brought.
        Assert.Equal((9, 4), (Car.carInstalledCards.Count, Inventory.Now.Cards.Count));

        OpenList(first.typeID);
        Assert.Equal(first.itemID, Shown.Single(static card => card.currentState == ItemUiSettings.CurrentState.enabled).sourceItem.itemID);
        // A second card can be fitted, which shows that the first installation has ended properly
        // although its screen was gone.
        Assert.True(Answered(DetailWorkshop.Install(Car, second)));
        // The server sees the same car.
        var known = Answered(ServerApi.Cars.GetEquippedDetails(Car.carId, Model)).Data.Select(static item => item.ItemInstanceId);
        // Both sides are sorted, since only the set of cards has to agree and not their order.
        Assert.Equal(known.Order(), Car.carInstalledCards.Keys.Order());
    }

    [Fact]
    public void A_refused_card_stays_where_it_is_and_the_next_one_is_fitted()
    {
        Enter();
        var card = Inventory.Now.Cards.Values.First();
        var before = Car.carInstalledCards.Keys.ToArray();
        // Only the call that fits a card is refused; for other names null leaves the answer to the
        // backend.
        backend.Answer = static name => name.StartsWith("car/equipDetail") ? new ScriptResult { Response = new ServerResponse { e = "no" } } : null;
        Assert.False(Answered(DetailWorkshop.Install(Car, card)));
        // A refusal must leave both sides alone: the car has the same cards in the same order, and
        // the free card is still in the inventory.
        Assert.Equal(before, Car.carInstalledCards.Keys);
        Assert.True(Inventory.Now.Cards.ContainsKey(card.itemID));
        backend.Answer = static _ => null;
        Assert.True(Answered(DetailWorkshop.Install(Car, card)));
    }

    /// <summary>The club or a clan may lock its car while the player's best cards are on it.</summary>
    [Fact]
    public void Good_cards_can_be_taken_from_a_locked_car_but_no_better_ones_fitted()
    {
        Enter();
        var good = Inventory.Now.Cards.Values.First();
        // Both cards belong to the same place, so fitting one always sends the other back to the
        // inventory. That lets the test swap a better card for a worse one and back.
        var plain = Car.carInstalledCards.Values.Single(card => card.typeID == good.typeID);
        (good.rarity, plain.rarity) = ((int)Rarity.Collectional, (int)Rarity.Common);
        Assert.True(Answered(DetailWorkshop.Install(Car, good)));
        Locks.Register(LockedBy.Clan, static _ => new ItemLock(LockedBy.Clan));
        // The lock comes after the good card is on the car. Putting the plain card in its place is
        // allowed and brings the good one back.
        Assert.True(Answered(DetailWorkshop.Install(Car, plain)));
        Assert.True(Inventory.Now.Cards.ContainsKey(good.itemID));
        Assert.False(Answered(DetailWorkshop.Install(Car, good)));
        // The place is emptied by hand, without the workshop: even with nothing to compare with,
        // the good card stays out of a locked car.
        Car.carInstalledCards.Remove(plain.itemID);
        Assert.False(Answered(DetailWorkshop.Install(Car, good)));
    }

    [Fact]
    public void A_repair_goes_on_while_the_game_is_closed()
    {
        Enter();
        Assert.True(Answered(ServerApi.Cars.ReduceDetailCondition(Car.carId)).Success);
        // The server has worn one card down, and the client learns of it only by fetching the
        // cards again.
        PlayUntil(Client.GetCarEquippedDetails(Car.carId));
        var worn = Car.carInstalledCards.Values.Single(static card => card.condition < 100);
        // Read before the repair is ordered, so that the price can be checked against what has
        // gone from the purse.
        var silver = Purse.Now.Silver;
        OpenList(worn.typeID);
        Press(worn.itemID);
        Play(2);
        Button("repairBtn").Click();
        Play(2);
        Assert.True(Eyes.See("Repair this part?"));
        Button("yesButton").Click();
        // The card is looked up by its id each time, because the answer may put a new object in
        // the place of worn.
        PlayUntil(() => Car.carInstalledCards[worn.itemID].repairs);
        var card = Car.carInstalledCards[worn.itemID];
        Assert.Equal(silver - worn.GetRepairPrice(), Purse.Now.Silver);
        Play(2);
        Assert.True(Button("speedUpForGoldBtn").Running);
        // One fixed moment serves both before and after the restart. The time left can then be
        // compared exactly, and any difference would come from a start time that was not kept.
        var now = DateTime.UtcNow;
        var left = DetailRepairs.TimeLeft(card, now);
        Assert.True(left > TimeSpan.Zero);
        // It is too early to fetch the card.
        Assert.False(Answered(DetailWorkshop.CheckDetailRepair(Car, card)));

        Restart();
        card = Car.carInstalledCards[worn.itemID];
        Assert.True(card.repairs);
        Assert.Equal(left, DetailRepairs.TimeLeft(card, now));
    }

    /// <summary>The server's clock may be behind the player's.</summary>
    [Fact]
    public void A_card_whose_time_is_up_is_asked_for_until_the_server_gives_it()
    {
        Enter();
        var card = Inventory.Now.Cards.Values.First();
        (card.repairs, card.condition, card.repairsStartTime) = (true, 50, DateTime.UtcNow.AddDays(-9));
        // Counts the requests for this card. The first is refused, and only the second brings the
        // repaired card.
        var asked = 0;
        backend.Answer = name => !name.StartsWith("car/checkDetailRepair") ? null
            : new ScriptResult { Response = ++asked == 1 ? new ServerResponse { e = "no" } : new ServerResponse { s = true, d = Renewed(card) } };
        // Nothing is pressed here: with this screen open, the card that is due is asked for
        // without the player's doing.
        UiController.instance!.SwitchScreen(ScreenId.Details);
        PlayUntil(() => !Inventory.Now.Cards[card.itemID].repairs);
        // The card had a condition of 50, so the 100 can only come from the server's answer.
        Assert.Equal((2, 100), (asked, Inventory.Now.Cards[card.itemID].condition));

        static string Renewed(ItemSettings card) => ContractJson.Write(new ItemInstance
        {
            ItemId = card.itemName,
            ItemInstanceId = card.itemID,
            CustomData = new() { ["acom"] = ContractJson.Write(new ACOM()), ["r"] = "0" },
        });
    }

    /// <summary>His VIP status has ended meanwhile, and with it the quick repair of the first card.</summary>
    [Fact]
    public void A_card_that_takes_longer_does_not_hold_up_the_next()
    {
        Enter();
        var (slow, next) = (Inventory.Now.Cards.Values.First(), Inventory.Now.Cards.Values.Last());
        var asked = 0;
        // Each request is refused and counted, so the slow card stays under repair to the end of
        // the test.
        backend.Answer = name => !name.StartsWith("car/checkDetailRepair") ? null : new ScriptResult { Response = new ServerResponse { e = $"no {++asked}" } };
        (slow.repairs, slow.condition, slow.repairsStartTime) = (true, 50, DateTime.UtcNow.AddDays(-9));
        UiController.instance!.SwitchScreen(ScreenId.Details);
        // The first card is refused for 100 seconds before the second becomes due. Then 3 seconds
        // must be enough for the new one to be asked for, and neither may be asked for twice in
        // that time.
        PlaySeconds(100);
        var before = asked;
        (next.repairs, next.condition, next.repairsStartTime) = (true, 50, DateTime.UtcNow.AddDays(-8));
        PlaySeconds(3);
        // Once for each of the two.
        Assert.Equal(before + 2, asked);
    }

    /// <summary>Nobody has to open one place after the other to find them.</summary>
    [Fact]
    public void Cards_show_that_they_have_a_perk_and_places_that_a_card_for_them_is_under_repair()
    {
        Enter();
        var worn = Inventory.Now.Cards.Values.First();
        (worn.repairs, worn.condition, worn.repairsStartTime) = (true, 50, DateTime.UtcNow);
        Inventory.Now.Cards["able"] = Card("able", Model, worn.typeID, perk: DetailPerk.NitroTempReduce);
        Inventory.Now.Cards["plain"] = Card("plain", Model, worn.typeID);
        UiController.instance!.SwitchScreen(ScreenId.Details);
        Play(2);
        // The screen of places shows one mark, at the place whose free card is under repair. The
        // two cards added for the same place are whole and bring no mark of their own.
        Assert.Equal([worn.typeID], Signed("Mark").Select(static place => place.typeID));
        OpenList(worn.typeID);
        // The chest may have brought other cards with a perk, so the test looks for these two and
        // does not compare the whole list.
        Assert.Contains("able", Signed("Perk").Select(static card => card.itemID));
        Assert.DoesNotContain("plain", Signed("Perk").Select(static card => card.itemID));

        // The sign is sought two levels below the card and has to be active, as a hidden one tells
        // the player nothing.
        static IEnumerable<ItemSettings> Signed(string sign) => Shown
            .Where(card => card.Object.Transform.Children.SelectMany(static part => part.Children).Any(part => part.Object.Name == sign && part.Object.Active))
            .Select(static card => card.sourceItem);
    }

    /// <summary>He has gone to the shop from his parts of the same kind, which lie open below it.</summary>
    [Fact]
    public void What_a_chest_brings_is_new_until_the_player_sees_it_among_his_parts()
    {
        Enter();
        var place = Inventory.Now.Cards.Values.First().typeID;
        // The list is opened first and stays below the shop. The card thus arrives in a list that
        // is open but not seen, and that must not count as seen.
        OpenList(place);
        UiController.instance!.SwitchScreen(ScreenId.Shop);
        Inventory.Now.OpenChest([Card("found", Model, place, stat: 99)]);
        Play(2);
        Assert.True(IsNew());
        // Now the list is really shown, which takes the sign away from its place.
        OpenList(place);
        Assert.False(IsNew());

        bool IsNew()
        {
            UiController.instance!.SwitchScreen(ScreenId.Details);
            Play(2);
            return Shown.Single(card => card.sourceItem.typeID == place).BringsMore;
        }
    }

    [Fact]
    public void Cards_for_other_cars_come_in_steps_of_25()
    {
        Enter();
        // Sixty cards for another model, all for one place: none of them fits this car, so they
        // are shown as locked.
        for (var i = 0; i < 60; i++) Inventory.Now.Cards[$"{i}"] = Card($"{i}", "TOKARI_SARN", CarDetailClass.Ecu, stat: i);
        OpenList(CarDetailClass.Ecu);
        List<int> steps = [Others()];
        while (steps[^1] < 60)
        {
            var more = Button("showOtherDetailButton");
            // The button names what the next click brings: 25, 25 and at last 60 - 50 = 10.
            Assert.Equal($"Show more {Math.Min(25, 60 - steps[^1])}", more.Text);
            more.Click();
            Play(2);
            steps.Add(Others());
        }
        Assert.Equal([0, 25, 50, 60], steps);
        // With all 60 on show there is nothing more to offer, so the button has to be gone.
        Assert.False(Eyes.See("Show more"));

        static int Others() => Shown.Count(static card => card.currentState == ItemUiSettings.CurrentState.locked);
    }

    [Fact]
    public void A_list_begins_with_the_card_on_the_car_and_then_the_best_that_fit()
    {
        var car = new CarInfo { carId = "mine", carName = Model, carInstalledCards = new() { ["on"] = Card("on", Model) } };
        ItemSettings[] free =
        [
            Card("weak", Model), Card("strong", Model, stat: 9), Card("any", ""), Card("set", "TOKARI_SARN", rarity: Rarity.Collectional),
            Card("A", "ALPHA"), Card("B", "BETA"), Card("rare B", "BETA", rarity: Rarity.Rare), Card("elsewhere", Model, CarDetailClass.Piston),
        ];
        var list = DetailList.Of(car, free, CarDetailClass.Ecu);
        // The card on the car leads whatever its worth. A collectional card fits though it names
        // another model, and of the two for this model the stat of 9 comes before 1.
        Assert.Equal(["on", "set", "strong", "weak", "any"], list.Fitting.Select(static card => card.itemID));
        // The rare card leads, and the plain one of its model follows it, ahead of A, which was
        // handed in earlier. The card for another place is in neither list.
        Assert.Equal(["rare B", "B", "A"], list.Others.Select(static card => card.itemID));
    }

    /// <summary>
    /// The rows fit a product of wear, factor and a full time by rarity: 1 hour for common, 1.5 for
    /// rare and 3 for collectional. Thus 60% wear x 2 x 1.5 hours gives 1:48, and 1% x 0.25 x 1
    /// hour gives 9 seconds.
    /// </summary>
    [Theory]
    [InlineData(Rarity.Rare, 2, 40, "01:48:00")]
    [InlineData(Rarity.Collectional, 10, 0, "30:00:00")]
    [InlineData(Rarity.Common, 0.25, 99, "00:00:09")]
    public void A_repair_takes_its_time_by_wear_and_rarity(Rarity rarity, float factor, byte condition, string left)
    {
        var start = new DateTime(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        var card = new ItemSettings("Ecu", "id", "", "", CarDetailClass.Ecu, DetailPerk.None, (int)rarity, 1, 1, 1, 1, condition, repairs: true, start, factor);
        // The start also serves as the present moment, so the whole time of the repair is still
        // left.
        Assert.Equal(left, DetailRepairs.Write(DetailRepairs.TimeLeft(card, start)));
    }

    /// <summary>
    /// The rows fit classes that begin at 1, 101, 201 and 351: 250 gives (250 - 201) / 150. A
    /// rating of 100.5 is already in the class from 101, where it would come to a little below
    /// zero, and is held at 0. Above 500 the bar is full.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(100.5f, 0)]
    [InlineData(200, 0.99f)]
    [InlineData(250, 49 / 150f)]
    [InlineData(350.5f, 0)]
    [InlineData(501, 1)]
    public void The_class_bar_fills_from_one_class_to_the_next(float rating, float fill) =>
        Assert.Equal(fill, CarClasses.Progress(CarClasses.Of(rating), rating), 0.001f);

    [Fact]
    public void A_card_tells_its_perk_and_what_its_set_brings()
    {
        ItemSettings[] set = [Card("1", "", set: "2"), Card("2", "", set: "2"), Card("3", "", set: "2"), Card("4", "", set: "1")];
        var bonus = OrvoSettings.Instance.collections[2].bonus;
        // Three of the four cards belong to set 2, so the third bonus applies, which has index 2.
        Assert.Equal($"+{bonus[2]} <sprite=2> set 3/{bonus.Length}", CardTexts.GetCollectionsCountAndBonus(2, set));
        // None of the cards belongs to set 3, so there is no text at all rather than a count of
        // zero.
        Assert.Null(CardTexts.GetCollectionsCountAndBonus(3, set));
        var perk = OrvoSettings.Instance.GetPerk(DetailPerk.OverheatSilverBoost)!;
        // In texts this perk has the number 203.
        Assert.Equal($"{perk.value} at {perk.chance}%, <PERK:999:VAL>",
            CardTexts.FindAndReplaceKeysInPerkDescription("<PERK:203:VAL> at <PERK:203:CHA>, <PERK:999:VAL>"));
        // Any of these words left in a description would mean that a key was not replaced.
        Assert.All(OrvoSettings.Instance.perks, static perk => Assert.DoesNotMatch("PERK|KMH|ERROR", CardTexts.Describe(Card("", "", perk: perk.perkType), [])));
    }

    /// <summary>
    /// Makes a whole card that is not under repair. Only the first of its four stats can be chosen,
    /// so cards made here differ in worth by that one and by rarity.
    /// </summary>
    private static ItemSettings Card(string id, string model, CarDetailClass place = CarDetailClass.Ecu, Rarity rarity = Rarity.Common, int stat = 1,
        string set = "", DetailPerk perk = DetailPerk.None) =>
        new(place.ToString(), id, model, set, place, perk, (int)rarity, stat, 1, 1, 1, condition: 100, repairs: false, default, mechanicFactor: 1);

    /// <summary>A newcomer with his first car and the cards of a chest stands in his garage.</summary>
    private void Enter()
    {
        // The order matters: the car is bought on the server before it is added to the client
        // under the id from the answer, and the purchase brings the gold that pays for the chest.
        // The screens are made last, when there is something to show.
        SignIn();
        var id = Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Needed;
        PlayUntil(Client.AddUserCarRoutine(id, Model, newCar: true));
        PlayUntil(OnlineServices.Backend.BuyForTest(new TestPurchase("donategold_0")));
        Assert.True(Answered(Client.BuyChest(ChestRarity.Rare, Currency.GL, Model)));
        UiController.Create();
        ConfirmationController.Create();
        Play(2);
    }

    private static void OpenList(CarDetailClass place)
    {
        UiController.instance!.SwitchScreen(ScreenId.Details);
        Play(2);
        // Works only for a place that has exactly one card on the car, since that card is the one
        // pressed to open the list. Going to Details first makes it work from any screen.
        Press(Car.carInstalledCards.Values.Single(card => card.typeID == place).itemID);
        Play(2);
        Assert.Equal(ScreenId.DetailCards, UiController.instance!.currentScreenID);
    }

    /// <summary>
    /// Single makes the test fail when no button or more than one has this name.
    /// </summary>
    private static Button Button(string name) => Scenes.All<Button>().Single(button => button.Object.Name == name);

    private static void Press(string card) => Shown.Single(shown => shown.sourceItem.itemID == card).Object.Get<Button>()!.Click();

    private static void PlayUntil(Task done)
    {
        PlayUntil(() => done.IsCompleted);
        // Reading the result throws the error of a failed task, which would otherwise pass
        // unnoticed because a failed task is completed too.
        done.GetAwaiter().GetResult();
    }
}
