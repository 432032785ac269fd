/*
 * Checks the rules for a player's name and the two ways to choose one: the field that asks for
 * confirmation and charges gold, and the question put to a newcomer. The backend is answered by a
 * function that the tests steer through a captured variable, answer or taken. Names go through the
 * real widgets, and the tests then compare the identity, the purse and the wishes the server
 * received.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Shell;

public sealed class NicknameTests : SignInWorld
{
    /// <summary>
    /// The name the server grants, whatever was asked for. Empty makes it refuse with an error
    /// instead.
    /// </summary>
    private string answer = "Ann.2";

    // Nickname.Price is 0 for a player's first name.
    public NicknameTests() => backend.Answer = asked => asked.StartsWith("user/changeUserId")
        ? new ScriptResult { Response = answer.Length > 0 ? new() { s = true, d = answer, paid = new() { [Currency.GL] = Nickname.Price } } : new() { e = "no" } }
        : null;

    /// <summary>
    /// Fifteen characters pass and sixteen don't. The line break at the end is a case of its own,
    /// because a pattern that ends in $ would let it through.
    /// </summary>
    [Theory]
    [InlineData("Ann_2.x", null)]
    [InlineData("FifteenLetters1", null)]
    [InlineData("SixteenLetters12", "veryLongNick")]
    [InlineData("Ann-2", "nickNameSymbolsError")]
    [InlineData("Аня", "nickNameSymbolsError")]
    [InlineData("", "nickNameSymbolsError")]
    [InlineData("Ann\n", "nickNameSymbolsError")]
    [InlineData("xxFUCKxx", "nickNameFilteredError")]
    public void A_name_is_short_clean_and_written_in_latin_letters(string name, string? fault) => Assert.Equal(fault, Nickname.Check(name));

    [Fact]
    public void The_first_name_is_free_and_later_ones_cost_gold_once_the_server_has_agreed()
    {
        SignIn();
        var price = OrvoSettings.Instance.changeNicknamePrice;
        // Enough for one paid change, after which 5 gold are left.
        Purse.Now.Gold = price + 5;
        var field = NicknameField.Make();
        ConfirmationController.Create();
        AnimationManager.Create();
        Canvas.Create("canvas").Holds(field);
        Play();

        Change("Ann.2");
        Assert.Equal(("Ann.2", price + 5), (Identity.Now.DisplayName, Purse.Now.Gold));

        answer = "";
        Change("Bob");
        Assert.Equal(("Ann.2", price + 5), (Shown(), Purse.Now.Gold));

        answer = "Bob";
        Change("Bob");
        Assert.Equal(("Bob", 5), (Shown(), Purse.Now.Gold));

        // A player who can't pay is not asked to confirm.
        field.SetNickname("Cid");
        Play(2);
        Assert.Equal(("Bob", 5, null), (Shown(), Purse.Now.Gold, Scenes.Find("yesButton", hidden: false)));

        TextInput Input() => field.Object.FirstInChildren<TextInput>()!;

        string Shown() => Input().Text;

        void Change(string name)
        {
            field.SetNickname(name);
            Play(2);
            Scenes.Find("yesButton", hidden: false)!.Get<Button>()!.Click();
            // The dialog closes, and the field rests until the server has answered.
            PlaySeconds(1);
            PlayUntil(() => Input().Usable);
        }
    }

    [Fact]
    public void A_suggested_name_is_varied_until_it_is_free_but_a_newcomer_is_told_when_his_own_choice_is_taken()
    {
        var wishes = new List<string>();
        var taken = 1;
        backend.Answer = asked =>
        {
            if (!asked.StartsWith("user/changeUserId")) return null;
            // A request is its path, a space and the JSON body. The reader skips the leading
            // space.
            wishes.Add(ContractJson.Read<NameChange>(asked[asked.IndexOf(' ')..])!.uid);
            // The wish is counted before it is judged, so with taken at 1 the first is refused,
            // and with 4 the fifth is the first to be granted.
            return new ScriptResult { Response = wishes.Count > taken ? new() { s = true, d = wishes[^1] } : new() { e = "This name is taken." } };
        };
        SignIn();
        var question = new FirstName();
        Canvas.Create("canvas").Holds(question.Question);
        var asking = question.Ask();
        Assert.True(asking.MoveNext());
        var field = question.Question.Object.FirstInChildren<TextInput>()!;
        var suggested = field.Text;

        field.Text = "Ann";
        Take();
        Assert.True(Eyes.See("This name is taken"));
        Assert.Equal(["Ann"], wishes);

        (field.Text, taken) = (suggested, 4);
        Take();
        // The five wishes are Ann, the suggestion as it stood and three variants. The question is
        // over once a name is granted, so its iterator has no next step.
        Assert.Equal((5, suggested, wishes[^1], false), (wishes.Count, wishes[1], Identity.Now.DisplayName, asking.MoveNext()));
        Assert.All(wishes[1..], wish => Assert.Equal((suggested.Split('_')[0], null), (wish.Split('_')[0], Nickname.Check(wish))));

        void Take()
        {
            var button = Scenes.Find("takeName", hidden: false)!.Get<Button>()!;
            button.Click();
            Play(2);
            PlayUntil(() => button.Usable);
        }
    }
}
