/*
 * Checks how chests are priced, refused, paid, opened and sold. The long test walks through the
 * screens as a player would: Enter signs in and creates them, Open asks for a shop tab by message,
 * and Press waits for a button before clicking it. The other two set purse, cards and last advert
 * by hand, then ask ChestDeal or the confirmation dialog directly. Adverts takes the place of the
 * advert service and has one loaded at any time, so the time since the last one decides.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Shop;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Shop;

/// <summary>Chests, with the real server.</summary>
public sealed class ShopTests : SignInWorld
{
    /// <summary>
    /// Usable only after Enter has created the UiController.
    /// </summary>
    private static int Shown => UiController.instance!.currentScreenID;

    [Fact]
    public void A_chest_is_paid_when_it_opens_and_a_refused_one_costs_nothing()
    {
        Enter();
        Assert.True(Answered(MoneyShop.Buy("donategold_2")));
        // Gold is noted after the purchase that provides it, so every later comparison starts from
        // this amount.
        var (gold, price) = (Purse.Now.Gold, OrvoSettings.Instance.legendaryChestGoldPrice);
        Open(ShopTab.Chests);
        Assert.Equal(ScreenId.Shop, Shown);

        Press("open Legendary");
        // Declining must leave the shop as it was, so the same chest can be pressed again right
        // away.
        Press("noButton");
        // Only buying a chest is refused. For other calls the function gives null, which lets the
        // server answer, as the reset to null below does for all of them.
        backend.Answer = static name => name.Contains(ShopScripts.BuyChest.Method) ? Account.Line.Failure(BackendErrorCode.Refused) : null;
        Press("open Legendary");
        Press("yesButton");
        PlayUntil(static () => Scenes.First<ChestOpening>() is null);
        Assert.Equal((ScreenId.Shop, gold, 0), (Shown, Purse.Now.Gold, Inventory.Now.Cards.Count));

        backend.Answer = static _ => null;
        Press("open Legendary");
        Press("yesButton");
        // Each tap moves on to the next card at once.
        PlayUntil(static () =>
        {
            // The opening may not have appeared yet or may be gone already, hence the check for
            // null on each round.
            Scenes.First<ChestOpening>()?.Object.Get<Button>()!.Click();
            return Shown == ScreenId.ChestContent && Scenes.First<ChestOpening>() is null;
        }, 90);
        Assert.Equal((gold - price, 5), (Purse.Now.Gold, Inventory.Now.Cards.Count));

        // All of them can be sold at once, also one that fits any car; then there is nothing left to look at.
        var silver = Purse.Now.Silver;
        Inventory.Now.ChestCards.Values.First().carID = "";
        // The first press comes before the cards are selected, the second asks to sell the
        // selection, and yesButton confirms it.
        Press("sellButton");
        Scenes.All<Toggle>().Single(static all => all.Object.Name == "selectAllToggle").Value = true;
        Press("sellButton");
        Press("yesButton");
        PlayUntil(static () => Shown == ScreenId.Shop);
        Assert.Equal((0, true), (Inventory.Now.Cards.Count, Purse.Now.Silver > silver));
    }

    /// <summary>
    /// In these rows a key goes first, even when an advert is ready. Without a key, an advert is
    /// offered 5 hours after the last one but not after 1. Otherwise the price of 90 is named,
    /// whether the player has the points or not.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 0, 1, "Free  <sprite=RK> 1", null)]
    [InlineData(0, 0, 0, 5, "Free  <sprite=RV>", null)]
    [InlineData(0, 90, 0, 1, "90 <sprite=CP>", null)]
    [InlineData(0, 0, 0, 1, "90 <sprite=CP>", null)]
    [InlineData(1, 0, 1000, 5, "Free  <sprite=RK> 1", "There is no room for more parts")]
    public void The_shelf_tells_the_cheapest_way_to_a_rare_chest(int keys, int points, int cards, int hoursSinceAdvert, string label, string? refusal)
    {
        Current<IAdverts>.It = new Adverts();
        (Purse.Now.RareKeys, Purse.Now.CasePoints) = (keys, points);
        Bonuses.Now.VideoCars = new CarRewardedVideoData { chestLastDate = IsoDate.Write(DateTime.UtcNow.AddHours(-hoursSinceAdvert)) };
        for (var i = 0; i < cards; i++) Inventory.Now.Cards[$"{i}"] = new CardData { itemName = "Piston" };
        var deal = new ChestDeal(ChestRarity.Rare);
        // The deal is made once and read before and after the car is added, so its texts must
        // follow the current state and not that of its creation.
        Assert.StartsWith("Buy a car first", deal.Refusal);
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = "HALVREN_PIM" };
        Assert.Equal(label, deal.Label);
        // Only the beginning of the refusal is compared. Without a refusal the range is not
        // evaluated, so a null expectation works; an unexpected refusal makes the test fail.
        Assert.Equal(refusal, deal.Refusal?[..refusal!.Length]);
    }

    /// <summary>A question without prices, such as the one before leaving the game, hides the row of prices.</summary>
    [Fact]
    public void A_key_opens_a_chest_while_the_next_advert_has_to_wait_whatever_was_asked_before()
    {
        Current<IAdverts>.It = new Adverts();
        Purse.Now.RareKeys = 1;
        // The last advert was just now, so the key is the way left that costs nothing.
        Bonuses.Now.VideoCars = new CarRewardedVideoData { chestLastDate = IsoDate.Write(DateTime.UtcNow) };
        var dialog = ConfirmationController.Create();
        var shop = new SceneObject("Shop").Add<Caller>();
        var answers = new List<Currency?>();
        // The same dialog is asked first without prices and then with them, so the row hidden by
        // the first question has to come back.
        foreach (var prices in new[] { null, new ChestDeal(ChestRarity.Rare).Prices })
        {
            shop.StartRoutine(dialog.Confrimator(prices, (price, _) => answers.Add(price?.currency), sell: prices is null, adsReward: AdsReward.Chest));
            Play(2);
            Press("yesButton");
        }
        // Only the last answer matters; the question without prices has no currency to report.
        Assert.Equal(Currency.RK, answers[^1]);
        Assert.False(dialog.Object.ActiveInTree);
    }

    private static void Open(int tab)
    {
        MessageBroker.Default.Publish(new OpenShopRequested(tab));
        Play(2);
    }

    private static void Press(string button)
    {
        // Buttons of a dialog or a new screen appear some time after the step before, so a click
        // has to wait until one is shown and usable.
        PlayUntil(() => Scenes.All<Button>().Any(shown => shown.Object.Name == button && shown.Usable));
        Scenes.All<Button>().First(shown => shown.Object.Name == button).Click();
        Play(3);
    }

    private void Enter()
    {
        SignIn();
        // Without a car a chest is refused, so one is added before the shop is created.
        CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = "HALVREN_PIM" };
        UiController.Create().And<UiController, ShopController>();
        ConfirmationController.Create();
        AnimationManager.Create();
        Play(2);
    }

    /// <summary>
    /// Has no behaviour of its own; it is there to run the dialog's routine.
    /// </summary>
    private sealed class Caller : Component;

    private sealed class Adverts : IAdverts
    {
        public bool IsRewardedLoaded => true;

        public Task<bool> ShowInterstitialADS() => Task.FromResult(false);
    }
}
