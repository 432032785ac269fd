/*
 * Checks the Deal questions put to the player, the waiting sign and messages around server
 * requests, and the purse when answers are late or lost. A question is a task that ends when a
 * button is pressed, the asker is hidden or the dialog goes, so tests ask, play a frame, act, and
 * then take the result through Answered. The constructor creates the dialog and animation
 * controllers that the tests reach through static instances. Later tests steer the backend through
 * Loses, Answer, Slowness and Ahead.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online;

namespace Orvo.Tests.Game.Account;

/// <summary>Asking the player and the server, as every purchase does.</summary>
public sealed class DealTests : SignInWorld
{
    private readonly Asker asker;
    private readonly Price price = new(Currency.SL, 30);

    public DealTests()
    {
        ConfirmationController.Create();
        AnimationManager.Create();
        asker = new SceneObject("asker").Add<Asker>();
        // 100 silver covers the usual price of 30 but not the 120 asked elsewhere, which decides
        // between a question and an offer.
        Purse.Now.Silver = 100;
        Play();
    }

    /// <summary>
    /// Looked up among hidden objects too, because the sign must also be found while it is switched
    /// off.
    /// </summary>
    private static bool Waits => Scenes.Find("LoadingBar", hidden: true)!.ActiveInTree;
    private static string Told => Scenes.Find("popUpText", hidden: true)!.Get<Label>()!.Text;

    [Fact]
    public void Questions_about_leaving_or_selling_begin_with_no_and_others_with_yes()
    {
        Assert.Equal("noButton", BeginOf(() => Deal.Agrees(asker, "leaveGameQ")));
        Assert.Equal("noButton", BeginOf(() => Deal.Sells(asker, "sellCarResponse", price)));
        Assert.Equal("yesButton", BeginOf(() => Deal.Wants(asker, "applyWTQ")));
        Assert.Equal("yesButton", BeginOf(() => Deal.Agrees(asker, "buyExtQuest", price)));

        // Takes a function, so that each question is asked only when the one before is closed.
        // Pressing no and checking the answer leaves no dialog open for the next.
        static string BeginOf(Func<Task<bool>> ask)
        {
            var answer = ask();
            Play();
            Focus.Begin();
            var first = Focus.Current!.Object.Name;
            Press("noButton");
            Assert.False(Answered(answer));
            return first;
        }
    }

    [Fact]
    public void Every_question_has_one_answer_whatever_becomes_of_it()
    {
        Assert.True(Agrees(static () => Press("yesButton")));
        Assert.False(Agrees(static () => Press("noButton")));
        Assert.False(Agrees(() => asker.Object.Active = false));
        // A hidden component can't ask.
        Assert.False(Answered(Deal.Agrees(asker, "buyExtQuest", price)));
        // Needed for the questions that follow, since a hidden asker gets no for an answer at
        // once.
        asker.Object.Active = true;

        // Of two questions the player sees the second, and means that one.
        var first = Deal.Agrees(asker, "buyExtQuest", price);
        var second = Deal.Chooses(asker, "fixOilResponse", [price, new Price(Currency.GL, 1)]);
        Play();
        Press("yesButton");
        // The replaced question ends as a no. The yes belongs to the second one and yields its
        // first price, 30 silver.
        Assert.Equal((false, 30), (Answered(first), Answered(second)!.amount));

        var typed = Deal.Types(asker, "passwordInput");
        Play();
        Scenes.Find("inputField", hidden: true)!.Get<TextInput>()!.SetSilently("secret");
        Press("yesButton");
        Assert.Equal("secret", Answered(typed));

        // Another scene has begun, and its dialog is another one.
        Assert.False(Agrees(static () =>
        {
            ConfirmationController.instance!.Object.Destroy();
            Play(2);
        }));

        bool Agrees(Action answer)
        {
            var asked = Deal.Agrees(asker, "buyExtQuest", price);
            Play();
            answer();
            return Answered(asked);
        }
    }

    [Fact]
    public void A_player_who_cannot_pay_is_offered_what_he_lacks_and_not_asked()
    {
        // The purse of 100 covers 40 but not 120, so one price out of reach is enough to keep the
        // question from being asked.
        Price[] prices = [new(Currency.SL, 120), new(Currency.SL, 40)];
        Assert.False(Answered(Deal.Agrees(asker, "buyExtQuest", prices)));
        Assert.StartsWith("You still need", Told);
        var offers = new Offers();
        Current<IDonateOffers>.It = offers;
        Assert.False(Answered(Deal.Agrees(asker, "buyExtQuest", prices)));
        Assert.Null(Answered(Deal.Chooses(asker, "fixOilResponse", [prices[0]])));
        // The first call came before there was anyone to make offers and left only a message. The
        // second adds 120 and 40, and Chooses adds its single 120.
        Assert.Equal([120, 40, 120], offers.Wanted);
        Assert.Null(Scenes.Find("yesButton", hidden: false));

        // A sale brings the price in, so a sum of 120 may be asked about with only 100 in the
        // purse.
        var sold = Deal.Sells(asker, "sellCarResponse", prices[0]);
        Play();
        Press("yesButton");
        Assert.True(Answered(sold));
    }

    [Theory]
    [InlineData(BackendErrorCode.ServiceUnavailable, "The server does not answer. Please try again.")]
    [InlineData(BackendErrorCode.StorageFull, "There is no room to keep anything new.")]
    [InlineData(BackendErrorCode.StorageDamaged, "The file with everything you own is damaged")]
    [InlineData(BackendErrorCode.Refused, "Refused")]
    [InlineData(BackendErrorCode.LinkedAccountAlreadyClaimed, "This account belongs to another player.")]
    public void A_failed_purchase_is_explained_costs_nothing_and_leaves_no_waiting_sign(BackendErrorCode code, string words)
    {
        // Keeps both requests open long enough for the waiting sign to be seen right after they
        // start.
        backend.Slowness = TimeSpan.FromMilliseconds(50);
        backend.Answer = _ => Line.Failure(code);
        var (one, other) = (ServerApi.Garage.ExtendGarageCapacity().Told(), OnlineServices.Backend.GetInventory().Told());
        Assert.True(Waits);
        Assert.Equal((false, false), (Answered(one).Success, Answered(other)));
        Assert.StartsWith(words, Told);
        Assert.Equal((false, 100), (Waits, Purse.Now.Silver));
        // Clears the message, or the last check could pass on the words left by the first two
        // failures.
        AnimationManager.instance!.ShowPopUpMessage("");
        Assert.False(Answered(OnlineServices.Backend.Run(SocialFunctions.ValidateTag, new TagQuery("ORV")).Told()).IsSuccess);
        Assert.StartsWith(words, Told);
    }

    [Fact]
    public void The_waiting_sign_stays_until_the_last_request_has_ended_or_failed()
    {
        // Completion sources let the test end each request by hand, and in the order it needs.
        var (one, other) = (new TaskCompletionSource<Reply>(), new TaskCompletionSource<Reply>());
        var (first, second) = (one.Task.Told(), other.Task.Told());
        one.SetException(new InvalidOperationException("It broke."));
        // Hiding the sign by hand does not take it from those who still wait.
        AnimationManager.instance!.ShowLoadingBar(false);
        Play();
        // The first request has failed, but the second still waits, so the sign must stay.
        Assert.True(first.IsFaulted && Waits);
        other.SetResult(new Reply(null, null));
        Play();
        Assert.True(Answered(second).Success && !Waits);
    }

    [Fact]
    public void What_the_server_charges_leaves_the_purse_once_even_when_its_first_answer_is_lost()
    {
        SignIn();
        var (silver, lost) = (Purse.Now.Silver, 0);
        // The counter rises with each purchase request, and only the first finds it at 0 and loses
        // its answer. The total of 2 below shows one repetition.
        backend.Loses = name => name.StartsWith("car/buy") && lost++ == 0;
        Assert.True(Answered(ServerApi.Cars.BuyCar("HALVREN_PIM", Currency.SL)));
        Assert.Equal((2, true), (lost, Purse.Now.Silver < silver));
        // Balances come in an order of their own, silver first.
        Assert.Equal(Answered(ServerApi.User.GetUserVirtualCurrency()).Needed[0], Purse.Now.Silver);
    }

    /// <summary>What play has earned is reported while the player buys, and one of the answers comes late.</summary>
    [Theory]
    [InlineData("car/buy")]
    [InlineData("user/addCurrency")]
    public void The_purse_is_right_after_answers_that_have_crossed(string late)
    {
        SignIn();
        var lost = 0;
        backend.Loses = name => name.StartsWith(late) && lost++ == 0;
        // Both requests are wrapped as functions of the same type, so that the late one can be
        // started first in either case.
        Func<Task<bool>> buy = async () => await ServerApi.Cars.BuyCar("HALVREN_PIM", Currency.SL), earn = async () => await ServerApi.User.AddCurrency(Currency.SL, 5);
        var (first, second) = late == "car/buy" ? (buy, earn) : (earn, buy);
        var waiting = first();
        // Waits until the first answer has been lost, so that the second request can overtake the
        // repetition.
        PlayUntil(() => lost == 1);
        Assert.True(Answered(second()));
        // Proves that the answers have really crossed; otherwise the balance below would say
        // nothing about their order.
        Assert.False(waiting.IsCompleted);
        Assert.True(Answered(waiting));
        Assert.Equal(Answered(ServerApi.User.GetUserVirtualCurrency()).Needed[0], Purse.Now.Silver);
    }

    /// <summary>The player's clock is an hour ahead: for him the date has passed, and for the server it has not.</summary>
    [Fact]
    public void The_servers_clock_says_when_to_ask_and_a_late_answer_is_asked_for_more_and_more_rarely()
    {
        (backend.Ahead, backend.Answer) = (TimeSpan.FromHours(-1), static _ => Line.Done);
        // The game learns the server's time from an answer, so one must arrive first. By a clock
        // one hour behind, a date 30 minutes ago is still 30 minutes ahead.
        Assert.True(Answered(ServerApi.Tasks.ClaimReward(default)));
        DateTime? due = DateTime.UtcNow - TimeSpan.FromMinutes(30);
        var asked = 0;
        asker.StartRoutine(ServerDate.Follow(() => due, () =>
        {
            // Leaves due as it is, as if the answer had brought no new date, so the routine has
            // reason to ask again.
            asked++;
            return Task.CompletedTask;
        }));
        PlaySeconds(30);
        Assert.Equal(0, asked);

        backend.Ahead = default;
        // Another answer is needed to carry the corrected time. By it the date is 30 minutes past,
        // and asking begins.
        Assert.True(Answered(ServerApi.Tasks.ClaimReward(default)));
        PlaySeconds(2);
        Assert.Equal(1, asked);
        PlaySeconds(80);
        // Four more requests in 80 seconds: the date is still overdue, but the pauses have grown.
        Assert.Equal(5, asked);
        // Without a date nothing is asked, however long the game plays. The new date below brings
        // a request within 3 seconds, without the long pauses of before.
        due = null;
        PlaySeconds(600);
        Assert.Equal(5, asked);
        due = DateTime.UtcNow;
        PlaySeconds(3);
        Assert.Equal(6, asked);
    }

    /// <summary>
    /// Finds visible buttons only, so a press fails the test if the dialog is not shown. The two
    /// frames let the click take effect.
    /// </summary>
    private static void Press(string button)
    {
        Scenes.Find(button, hidden: false)!.Get<Button>()!.Click();
        Play(2);
    }

    private sealed class Asker : Component;

    private sealed class Offers : IDonateOffers
    {
        public List<int> Wanted { get; } = [];

        /// <summary>
        /// Notes the amounts it was called with, in order, and reports that an offer was shown.
        /// </summary>
        public bool ShowDonateOffer(IEnumerable<Price> prices)
        {
            Wanted.AddRange(prices.Select(static price => price.amount));
            return true;
        }
    }
}
