/*
 * Drives the confirmation dialog as a player would and checks what its callback hears. A question
 * runs as a routine on the caller component, the test clicks buttons that it finds in the scene by
 * name, and the callback writes the outcome into a shared list. Clicks are not answered on the
 * spot: Play has to let the game run on before an answer is in the list. Countdowns are started on
 * the dialog before the question they belong to.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

/// <summary>The dialog that asks the player for a yes, a price or a password.</summary>
public sealed class DialogTests : FreshGame
{
    private sealed class Caller : Component;

    private readonly ConfirmationController dialog;
    private readonly Caller caller;
    /// <summary>
    /// Holds "GL 20" for a yes at that price and "no" for a refusal. xUnit builds a new instance
    /// for each test, so the list starts empty.
    /// </summary>
    private readonly List<string> answers = [];

    /// <summary>
    /// English is set first because the tests compare button texts. With 3000 silver and 100 gold,
    /// prices of 1000 SL and 20 GL can be paid, while 5000 SL and 200 GL cannot.
    /// </summary>
    public DialogTests()
    {
        LocalizationService.Instance.Localization = "English";
        dialog = ConfirmationController.Create();
        caller = new SceneObject("caller").Add<Caller>();
        (Purse.Now.Silver, Purse.Now.Gold) = (3000, 100);
    }

    /// <summary>
    /// Hidden objects are searched too, so a button that is not offered can still be found. A wrong
    /// name fails here with a null reference.
    /// </summary>
    private static Button Find(string name) => Scenes.Find(name, hidden: true)!.Get<Button>()!;
    private static bool IsShown(string name) => Scenes.Find(name, hidden: true)!.ActiveInTree;

    /// <summary>
    /// The price is read on a yes alone, so a refusal may come without one. Play at the end lets
    /// the dialog open before the test looks at it or clicks.
    /// </summary>
    private void Ask(Price[]? prices, bool sell = false, string? message = "Sure?")
    {
        caller.StartRoutine(dialog.Confrimator(prices, (price, yes) => answers.Add(yes ? $"{price!.currency} {price.amount}" : "no"), sell, message));
        Play();
    }

    [Fact]
    public void Only_what_the_player_can_pay_is_offered()
    {
        // 5000 silver is more than the 3000 in the purse, 20 gold is within the 100. Gold is
        // therefore already chosen, and yes answers "GL 20" without a click on a currency.
        Ask([new Price(Currency.SL, 5000), new Price(Currency.GL, 20)]);
        Assert.Equal((false, true, true), (IsShown("SL"), IsShown("GL"), IsShown("yesButton")));
        Find("yesButton").Click();
        Play();
        // Now both prices are too high, so yes disappears and no is the way out.
        Ask([new Price(Currency.SL, 5000), new Price(Currency.GL, 200)]);
        Assert.False(IsShown("yesButton"));
        Find("noButton").Click();
        Play();
        Assert.Equal(["GL 20", "no"], answers);
        Assert.False(dialog.Object.ActiveInTree);
    }

    [Fact]
    public void The_player_chooses_between_currencies()
    {
        Ask([new Price(Currency.SL, 1000), new Price(Currency.GL, 20)]);
        Find("SL").Click();
        Find("yesButton").Click();
        Play();
        Assert.Equal(["SL 1000"], answers);
    }

    [Fact]
    public void Yes_and_no_at_once_never_buy()
    {
        Ask([new Price(Currency.GL, 20)]);
        // Both clicks fall before the next frame, and the no must win. The second question then
        // stays open for three frames, which shows that the early yes was not kept for it.
        Find("yesButton").Click();
        Find("noButton").Click();
        Play(3);
        Ask([new Price(Currency.GL, 30)]);
        Play(3);
        Assert.Equal(["no"], answers);
        Find("yesButton").Click();
        Play();
        Assert.Equal(["no", "GL 30"], answers);
    }

    /// <summary>Two screens may ask at the same moment. The player sees the second question, and his yes is for that one alone.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_question_answers_the_waiting_one_with_no(bool hasCountdown)
    {
        // This countdown would end with a yes.
        if (hasCountdown) dialog.StartTimer("{TIMER}", 3, value: true);
        // A null message leaves the text to the countdown, whose number is read from the label
        // further down.
        Ask([new Price(Currency.GL, 20)], message: hasCountdown ? null : "Buy?");
        // Too late: the next question is there before the answer is heard.
        Find("yesButton").Click();
        // The new countdown has to replace the one of 3 seconds, which would otherwise say yes to
        // the second question.
        dialog.StartTimer("{TIMER}", 60);
        Ask([new Price(Currency.SL, 1000)], message: null);
        // Ask has played on already, so the first question is answered by now, with no in spite of
        // the click on yes.
        Assert.Equal(["no"], answers);
        // Four seconds are more than the old 3, and the label must show 60 - 4 = 56 with the
        // question still open.
        PlaySeconds(4);
        Assert.Equal(("no", true, "56"), (string.Join(" ", answers), dialog.Object.ActiveInTree, Scenes.Find("text", hidden: true)!.Get<Label>()!.Text));
        Find("yesButton").Click();
        Play(3);
        Assert.Equal(["no", "SL 1000"], answers);
        Assert.False(dialog.Object.ActiveInTree);
    }

    [Fact]
    public void Closing_the_dialog_on_a_no_leaves_the_next_question_open()
    {
        dialog.Object.Active = true;
        // This callback hides the dialog while the second question is already taking its place.
        // The dialog must be visible afterwards all the same, or the second question could not be
        // answered.
        caller.StartRoutine(dialog.Confrimator(null, (_, yes) =>
        {
            answers.Add($"first {yes}");
            dialog.Object.Active = false;
        }, sell: true, needBack: false));
        caller.StartRoutine(dialog.Confrimator(null, (_, yes) => answers.Add($"second {yes}"), sell: true, needBack: false));
        Play();
        Assert.True(dialog.Object.ActiveInTree);
        Find("yesButton").Click();
        Play();
        Assert.Equal(["first False", "second True"], answers);
    }

    [Fact]
    public void The_keyboard_begins_at_yes_though_the_last_answer_was_no()
    {
        Ask([new Price(Currency.GL, 20)]);
        // Puts the focus on the no button, the place from which the next question must bring it
        // back to yes.
        Focus.Begin();
        Focus.Show(Find("noButton"));
        Find("noButton").Click();
        Play();
        Ask([new Price(Currency.GL, 20)]);
        PlaySeconds(0.5f);
        Assert.Equal("yesButton", Focus.Current?.Object.Name);
    }

    [Fact]
    public void A_countdown_answers_no()
    {
        dialog.StartTimer("Back in {TIMER} s", 5);
        Ask(null, sell: true, message: null);
        // After 2 of 5 seconds the text says 3. At 4.9 seconds there is still no answer, and at
        // 5.1 the no has come.
        PlaySeconds(2);
        Assert.Contains("Back in 3 s", Text());
        PlaySeconds(2.9);
        Assert.Empty(answers);
        PlaySeconds(0.2);
        Assert.Equal(["no"], answers);

        dialog.StartTimer("Back in {TIMER} s", 5);
        Ask(null, sell: true, message: null);
        // A yes given in time must also end the countdown: 7 seconds later there are two answers
        // in all, not a third from the timer.
        Find("yesButton").Click();
        PlaySeconds(7);
        Assert.Equal(2, answers.Count);

        static string Text() => Scenes.Find("text", hidden: true)!.Get<Label>()!.Text;
    }

    [Fact]
    public void A_sale_shows_what_it_brings()
    {
        // An empty purse shows that a sale is not measured against what the player owns: the price
        // stays visible with 0 silver.
        Purse.Now.Silver = 0;
        Ask([new Price(Currency.SL, 1500)], sell: true);
        Assert.True(IsShown("SL"));
        Assert.EndsWith("1 500", Scenes.Find("SL", hidden: true)!.FirstInChildren<Label>()!.Text);
        Find("yesButton").Click();
        Play();
        // The prices of a sale only inform, so the answer names no amount.
        Assert.Equal(["SL 0"], answers);
    }

    [Fact]
    public void A_typed_password_is_there_for_the_callback_and_then_gone()
    {
        var typed = "";
        // The callback copies the text while it runs, because the dialog empties TypedText
        // afterwards.
        caller.StartRoutine(dialog.Confrimator(null, (_, _) => typed = dialog.TypedText, sell: true, message: "Password", inputFieldNeeded: true));
        Play();
        Scenes.Find("inputField", hidden: true)!.Get<TextInput>()!.SetSilently("secret");
        // A question with an input field names its buttons Enter and Cancel. The ordinary question
        // below must get Yes and No back.
        Assert.Equal(("Enter", "Cancel"), Answers());
        Find("yesButton").Click();
        Play();
        Assert.Equal(("secret", ""), (typed, dialog.TypedText));
        Ask([new Price(Currency.GL, 20)]);
        Assert.Equal(("Yes", "No"), Answers());

        (string?, string?) Answers() => (Find("yesButton").Label?.Text, Find("noButton").Label?.Text);
    }

    [Fact]
    public void A_question_closes_with_the_screen_that_asked_it()
    {
        Ask([new Price(Currency.GL, 20)]);
        // The dialog closes at once, without a frame in between. The callback hears neither yes
        // nor no, even after the caller is active again.
        caller.Object.Active = false;
        Assert.False(dialog.Object.ActiveInTree);
        caller.Object.Active = true;
        Play();
        Assert.Empty(answers);
    }
}
