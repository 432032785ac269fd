/*
 * Plays the giver through the game's own client and the recipient through a second client, bob,
 * and compares what the game believes with what the server has stored. A present goes through two
 * steps, the purchase and the sending, and between them it is a lost gift: paid for, but without a
 * recipient. Several tests drop the server's answers through backend.Loses at one of these steps
 * and check that nothing is paid or delivered twice. SignIn has to come first in each test, and
 * Meet makes the friend whose id the gifts are sent to.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Friends;

/// <summary>Presents are bought and sent at the real server.</summary>
public sealed class GiftTests : SignInWorld
{
    private const string Gold = "donategold_0";

    /// <summary>
    /// A player of his own with his own connection, so his gifts are read from the server and not
    /// from the state of the game under test.
    /// </summary>
    private readonly BackendClient bob = new(GameServer.Address);

    /// <summary>
    /// Asks for GiftManager.Now at each use, so after Restart it is the manager of the new game and
    /// not a kept old one.
    /// </summary>
    private static GiftManager Gifts => GiftManager.Now;

    public override void Dispose()
    {
        bob.Dispose();
        base.Dispose();
    }

    [Fact]
    public void What_is_paid_for_survives_the_end_of_the_game_and_arrives_once()
    {
        SignIn();
        MoneyOffers.Choose(true);
        var friend = Meet();
        // The game ends between the purchase and the sending.
        backend.Loses = static name => name == BackendRoutes.TestPurchase;
        // Not waited for, because the answer to the purchase is dropped; the test follows the
        // purchase at the server instead.
        new SceneObject("Match").Add<Sender>().BuyGift(friend, "Bob", Gold).ByItself();
        Pay();
        PlayUntil(() => Bought() == 1);
        Restart();

        Assert.True(Gifts.HasLostGift);
        var lost = Assert.Single(Gifts.LostGifts);
        var sender = new SceneObject("Match").Add<Sender>();
        // The answer is lost on its way, and the client asks again.
        var lose = 1;
        // Exchange returns the old value and leaves 0, so only the first answer to a sendGift call
        // is dropped. The name is checked first, so that other calls don't use the one loss up.
        backend.Loses = name => name.StartsWith("gifts/sendGift") && Interlocked.Exchange(ref lose, 0) == 1;
        Assert.True(Answered(sender.SendGift(friend, "Bob", lost.instanceId!)));
        Assert.Equal((friend, Gold), sender.Sent);
        Assert.False(Gifts.HasLostGift);
        // The same instance can't be sent twice: the second try fails, and bob still has a single
        // gift.
        Assert.False(Answered(sender.SendGift(friend, "Bob", lost.instanceId!)));
        Assert.Single(GiftsOf(bob), gift => gift.recipientId == friend);

        int Bought() => GiftsOf(OnlineServices.Backend).Count(gift => gift.IsLost);
    }

    [Fact]
    public void A_present_whose_answer_was_lost_is_paid_once_though_the_player_gives_it_again()
    {
        SignIn();
        MoneyOffers.Choose(true);
        AnimationManager.Create();
        var friend = Meet();
        var sender = new SceneObject("Match").Add<Sender>();
        backend.Loses = static name => name.StartsWith("gifts/sendGift");
        // The task is kept and not awaited at once, because it can only end after Pay has
        // confirmed the payment.
        var given = sender.BuyGift(friend, "Bob", Gold);
        Pay();
        Assert.False(Answered(given));
        backend.Loses = static _ => false;
        // There is no Pay here: the repeated gift must succeed on the first payment, and bob must
        // end up with one present.
        Assert.True(Answered(sender.BuyGift(friend, "Bob", Gold)));
        Assert.Single(GiftsOf(bob), gift => gift.recipientId == friend);

        // Another one of the same kind is another present.
        given = sender.BuyGift(friend, "Bob", Gold);
        // The earlier present is settled by now, so this one needs a payment again.
        Pay();
        Assert.True(Answered(given));
        Assert.Equal(2, GiftsOf(bob).Count(gift => gift.recipientId == friend));
        Assert.False(Gifts.HasLostGift);
    }

    /// <summary>The latest stand first, so a new one moves all others down.</summary>
    [Fact]
    public void The_present_for_which_a_friend_is_chosen_is_the_one_that_he_gets_though_another_comes_meanwhile()
    {
        SignIn();
        MoneyOffers.Choose(true);
        var friend = Meet();
        Answered(Done(OnlineServices.Backend.AddFriend(friend)));
        var sender = new SceneObject("Match").Add<Sender>();
        Buy(Gold);
        var page = Kit.New<GiftsPanel>("Gifts").Fill();
        Canvas.Create("Garage").Holds(page);
        page.Open(new(ScreenId.Gifts, ScreenId.Main, null));
        Press("Choose a friend");
        // The second gift arrives after the choice for the first has begun and pushes it down the
        // list. A page that remembered the position would now send donategold_1.
        Buy("donategold_1");
        Press("Friend");
        Press("Send the gift");
        PlayUntil(() => sender.Sent.Friend == friend);
        Assert.Equal(Gold, sender.Sent.Gift);

        static void Buy(string gift)
        {
            // Buys straight at the server, past the shop, then has the manager fetch its data and
            // gives the page a few frames to show it.
            Answered(Done(OnlineServices.Backend.BuyForTest(new TestPurchase(gift, AsGift: true))));
            Assert.True(Answered(Gifts.GetData()));
            Play(3);
        }

        static void Press(string name)
        {
            Button? button = null;
            // Waits until an active button of that name exists, as the pages build theirs only
            // after some frames.
            PlayUntil(() => (button = Scenes.All<Button>().FirstOrDefault(found => found.Object.Name == name && found.Object.ActiveInTree)) is not null);
            button!.Click();
        }
    }

    [Fact]
    public void A_friend_gets_nothing_that_he_has_already()
    {
        SignIn();
        MoneyOffers.Choose(true);
        AnimationManager.Create();
        var friend = Meet();
        Answered(Done(bob.BuyForTest(new TestPurchase("donate_tokari_akumo_1"))));
        Answered(Done(bob.BuyForTest(new TestPurchase("club_membership"))));
        var sender = new SceneObject("Match").Add<Sender>();

        Assert.False(Answered(sender.BuyGift(friend, "<b>Bob</b>", "donate_tokari_akumo_1")));
        // The name comes with tags, so the search is only for "Bob" within the one label that
        // speaks of the car.
        Assert.Contains("Bob", AnimationManager.instance!.Object.GetInChildren<Label>(hidden: true).Select(static label => label.Text).Single(static text => text.Contains("this car")));
        Assert.False(Answered(sender.BuyGift(friend, "Bob", "club_membership")));
        // Both refusals must come before a purchase is asked for, or the player would pay for
        // something that can't be given. Bob's own purchases went through his client and don't
        // count here.
        Assert.DoesNotContain(backend.Asked, static name => name == BackendRoutes.TestPurchase);
        var given = sender.BuyGift(friend, "Bob", "donate_brannock_rampart_1");
        Pay();
        Assert.True(Answered(given));
    }

    [Fact]
    public void Presents_are_counted_by_the_day()
    {
        SignIn();
        var today = OnlineServices.Now;
        var own = Identity.Now.Id!;
        // Thirty presents may be sent in a day, and fifteen new ones may wait to be unpacked.
        Fill(29, own, "Bob", today);
        // Sent three days ago, so these five appear in none of the numbers below.
        Fill(5, own, "Bob", today.AddDays(-3));
        // A present that was paid for but has no recipient yet counts as lost.
        Fill(1, own, "", today);
        // 29 were sent today and 1 is lost, which makes 30 in NewProcessedGiftsCount. The lost one
        // doesn't count towards the daily limit, which is therefore not reached yet.
        Assert.Equal((29, 1, 0, 30, false, false),
            (Gifts.TodaySentGiftsCount, Gifts.LostGifts.Count(), Gifts.NewGiftsCount, Gifts.NewProcessedGiftsCount, Gifts.IsDailyLimitReached, Gifts.IsNewGiftLimitReached));
        Fill(1, own, "Bob", today);
        Assert.True(Gifts.IsDailyLimitReached);
        // New gifts that are not unpacked yet count in both numbers.
        Fill(14, "Bob", own, today.AddDays(-2));
        // 14 new ones, and 30 sent today + 1 lost + 14 new = 45. Their age of two days doesn't
        // matter, since new gifts count until they are unpacked.
        Assert.Equal((14, 45, false), (Gifts.NewGiftsCount, Gifts.NewProcessedGiftsCount, Gifts.IsNewGiftLimitReached));
        Fill(1, "Bob", own, today.AddDays(-4));
        Assert.True(Gifts.IsNewGiftLimitReached);

        // Writes into the game's own list and not to the server, so that dates and senders can be
        // chosen freely.
        static void Fill(int count, string from, string to, DateTime date) =>
            Social.Now.Gifts.AddRange(Enumerable.Range(0, count).Select(_ => new GiftData { senderId = from, recipientId = to, giftId = Gold, receivingDate = date }));
    }

    /// <summary>
    /// Gives a task without a result one, so that it can be handed to Answered like the others.
    /// </summary>
    private static async Task<bool> Done(Task asked)
    {
        await asked;
        return true;
    }

    private static List<GiftData> GiftsOf(BackendClient player) =>
        ContractJson.Read<List<GiftData>>(Answered(player.Run(GiftScripts.GetData)).Response!.d)!;

    /// <summary>
    /// Signs bob in with fresh random credentials, so each test has a friend without gifts or
    /// possessions from earlier runs.
    /// </summary>
    private string Meet() => Answered(bob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;

    /// <summary>
    /// Keeps the recipient and gift of the last sending that the controller reported, for the tests
    /// to compare.
    /// </summary>
    private sealed class Sender : GiftController
    {
        public (string Friend, string Gift) Sent { get; private set; }

        protected override void OnSendGift(string playerId, string nickName, string giftId) => Sent = (playerId, giftId);
    }
}
