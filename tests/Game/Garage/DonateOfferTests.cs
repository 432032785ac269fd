/*
 * Checks what happens when a player's purse falls short: which currency packs are picked, how one
 * is bought, and where offers in dollars are withheld. The pack choice is tested on the catalogue
 * alone, while the other tests sign in through `Enter` and then drive the interface by pressing
 * buttons by name. `backend.Answer` can put a reply in place of the server's, and `backend.Asked`
 * records which routes were called. Purse, money choice and sign-in answer are shared state, so
 * the order of the steps within a test matters.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Widgets;
using Orvo.Tests.Game.Account;
using R3;

namespace Orvo.Tests.Game.Garage;

/// <summary>What a player who can't pay is offered, with the real server.</summary>
public sealed class DonateOfferTests : SignInWorld
{
    /// <summary>
    /// Looked up anew on each use, so it needs the `UiController` that `Enter` creates.
    /// </summary>
    private static DonateOfferPanel Panel => UiController.instance!.donateOfferPanel;

    [Fact]
    public void Packs_cover_what_is_missing_or_come_as_near_as_they_can()
    {
        // The amount 1100 is sold twice on purpose: a price of 5000, which no pack covers, must
        // yield 450 and 1100 and not 1100 two times.
        Sell(Currency.GL, "donategold", 100, 220, 450, 1100, 1100);
        Sell(Currency.SL, "donatesilver", 70_000, 200_000, 450_000, 1_200_000);
        // One missing currency gives two packs, the smallest that covers it and the next larger.
        // With 450_001 silver just one pack is large enough, so the one below it fills the pair.
        AssertOffered([100, 220], new Price(Currency.GL, 50));
        AssertOffered([450, 1100], new Price(Currency.GL, 450));
        AssertOffered([450_000, 1_200_000], new Price(Currency.SL, 450_001));
        AssertOffered([450, 1100], new Price(Currency.GL, 5000));
        // Two missing currencies give one pack for each, in the order of the prices: 70_001 silver
        // needs the pack of 200_000, and 221 gold just misses the pack of 220.
        AssertOffered([200_000, 450], new Price(Currency.SL, 70_001), new Price(Currency.GL, 221));
        AssertOffered([1100, 70_000], new Price(Currency.GL, 5000), new Price(Currency.SL, 1));
        AssertOffered([]);

        void Sell(Currency currency, string name, params int[] amounts)
        {
            for (var i = 0; i < amounts.Length; i++) Catalogue.Now.Bundles[$"{name}_{i}"] = new([], new() { [currency] = amounts[i] });
        }

        void AssertOffered(int[] amounts, params Price[] missing) => Assert.Equal(amounts, CurrencyPack.For(missing).Select(static pack => pack.Content.amount));
    }

    [Fact]
    public void A_bought_pack_comes_from_the_server_and_the_offer_closes_once_it_is_enough()
    {
        Enter();
        // Answers the question about offers in dollars beforehand; otherwise the first press on a
        // price would open that question instead of the payment.
        MoneyOffers.Choose(true);
        var gold = Purse.Now.Gold;
        // A price equal to the purse lacks nothing, so the call returns false. With 250 more, the
        // pack bought below has to bring at least 250 for the panel to close by itself.
        Assert.False(UiController.ShowDonateOffer(Currency.GL, gold));
        Assert.True(UiController.ShowDonateOffer(Currency.GL, gold + 250));
        Assert.True(Panel.Object.Active);

        // Refuses the purchase alone; null for other routes leaves them to the server.
        backend.Answer = static name => name == BackendRoutes.TestPurchase ? Account.Line.Failure(BackendErrorCode.Refused) : null;
        Press("buy donategold_2");
        Pay();
        PlayUntil(() => backend.Asked.Contains(BackendRoutes.TestPurchase));
        // The request is noted before its refusal has run through the game, so a few more frames
        // pass before checking that neither purse nor panel changed.
        Play(5);
        Assert.Equal((gold, true), (Purse.Now.Gold, Panel.Object.Active));

        backend.Answer = static _ => null;
        Press("buy donategold_2");
        Pay();
        PlayUntil(static () => !Panel.Object.Active);
        Assert.Equal(gold + OrvoSettings.Economy.Product("donategold_2")!.Currencies[0].amount, Purse.Now.Gold);
    }

    [Fact]
    public void The_shop_is_offered_where_there_is_one_and_special_points_never_are()
    {
        Enter();
        // True says that the player can't pay, not that a panel opened: special points among the
        // missing prices keep it shut, even though gold is missing too.
        Assert.True(UiController.ShowDonateOffer([new Price(Currency.GL, int.MaxValue), new Price(Currency.SP, int.MaxValue)]));
        Assert.False(Panel.Object.Active);

        var tabs = new List<int>();
        var left = 0;
        // Nobody listens for `OpenShopRequested` yet, so the panel has no button to the shop. The
        // same call within the subscription below does show it.
        UiController.ShowDonateOffer(Currency.SL, int.MaxValue);
        Assert.DoesNotContain(Scenes.All<Button>(), static button => button.Object.Name == "allOffers");
        using (MessageBroker.Default.Receive<OpenShopRequested>().Subscribe(request => tabs.Add(request.Tab)))
        {
            UiController.ShowDonateOffer(Currency.SL, int.MaxValue, () => left++);
            Press("allOffers");
        }
        // The shop's page with silver.
        Assert.Equal([2], tabs);
        // Going to the shop runs the callback once and closes the panel.
        Assert.Equal((1, false), (left, Panel.Object.Active));
        Assert.False(MessageBroker.Default.IsHeard<OpenShopRequested>());
    }

    [Fact]
    public void The_first_price_in_dollars_asks_whether_the_player_wants_any_and_each_purchase_is_confirmed()
    {
        Enter();
        var gold = Purse.Now.Gold;
        UiController.ShowDonateOffer(Currency.GL, gold + 250);
        Press("buy donategold_2");
        Press("withoutOffers");
        Play(2);
        // Declining leaves the panel open but takes away its prices in dollars, and the shop's
        // shelf loses them too.
        Assert.Equal((true, false, false), (Panel.Object.Active, Sells("buy donategold_2"), ShopShelf.Fill().Exists(static offer => offer.Cents > 0)));

        // He has changed his mind, and is asked no more.
        MoneyOffers.Choose(true);
        Press("buy donategold_2");
        Press("cancelPurchase");
        Play(2);
        // Cancelling must stop before the server is asked, so the route may not have been called
        // at this point.
        Assert.DoesNotContain(BackendRoutes.TestPurchase, backend.Asked);
        Press("buy donategold_2");
        Press("confirmPurchase");
        PlayUntil(static () => !Panel.Object.Active);
        Assert.True(Purse.Now.Gold > gold);

        static bool Sells(string button) => Scenes.All<Button>().Any(shown => shown.Object.Name == button);
    }

    [Fact]
    public void A_server_that_sells_nothing_leaves_no_price_in_dollars_and_no_way_to_the_club()
    {
        Enter();
        // Shows that there are dollar prices to begin with; without this the check after the
        // change would also pass on an empty shelf.
        Assert.Contains(ShopShelf.Fill(), static offer => offer.Cents > 0);
        Identity.Now.SignInAnswer = Identity.Now.SignInAnswer! with { Sells = false };
        Assert.DoesNotContain(ShopShelf.Fill(), static offer => offer.Cents > 0 || offer.Prize?.Giver is LockedBy.Purchases or LockedBy.Club);
        UiController.instance!.SwitchScreen(ScreenId.ClubMembership);
        Assert.NotEqual(ScreenId.ClubMembership, UiController.instance.currentScreenID);
        // A membership that already runs opens the club's screen even though the server still
        // sells nothing.
        Passes.Now.Membership = new ClubMembershipStatus { status = true };
        UiController.instance.SwitchScreen(ScreenId.ClubMembership);
        Assert.Equal(ScreenId.ClubMembership, UiController.instance.currentScreenID);
    }

    private static void Press(string button)
    {
        // Lets the previous step take effect before looking for the button. `Single` then throws
        // if two buttons of that name are shown.
        Play(2);
        PlayUntil(() => Scenes.All<Button>().Any(shown => shown.Object.Name == button));
        Scenes.All<Button>().Single(shown => shown.Object.Name == button).Click();
    }

    /// <summary>
    /// Signs in before the interface is created, then plays two frames so that both can settle.
    /// Tests that touch `Panel` must call this first.
    /// </summary>
    private void Enter()
    {
        SignIn();
        UiController.Create();
        AnimationManager.Create();
        Play(2);
    }
}
