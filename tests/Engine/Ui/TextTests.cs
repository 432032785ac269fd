/*
 * Checks how texts are read, measured and broken into lines, and how a text field takes keys,
 * letters, clicks and the clipboard. The label tests compare stripped text, natural widths and
 * line counts. The field tests begin typing by click or key, feed input and then look at the text,
 * the selection and the events. Stroke feeds a whole key press without playing a frame, so that
 * several can fall into one.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

public class TextTests : Interface
{
    /// <summary>
    /// Names count in either case, values may stand in quotes, and closing tags without an opening
    /// one vanish. A break becomes a new line and a sprite leaves no letters. A tag with an unknown
    /// name or an unreadable value, such as color=nothing, stays as written.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000>red</color> <#00FF00>green", "red green")]
    [InlineData("<SIZE=\"19\">a</Size><b>b</b></color></b><br/>c", "ab\nc")]
    [InlineData("<sprite=4>12<sprite name=\"GL\" color=#FFFFFF80/>", "12")]
    [InlineData("1 < 2, <3 and <what>", "1 < 2, <3 and <what>")]
    [InlineData("<color=nothing>a<size=x>", "<color=nothing>a<size=x>")]
    public void Tags_are_read_and_text_that_only_looks_like_one_stays(string text, string read) => Assert.Equal(read, RichText.Strip(text));

    [Fact]
    public void Tags_and_icons_change_the_width_and_a_plain_text_shows_them()
    {
        float Width(string text, bool plain = false) => Text(text, 20).With(label => label.Plain = plain).NaturalWidth!.Value;

        Assert.Equal(Width("abc"), Width("<color=red>abc</color>"));
        // 40 is twice the label's size of 20, so the width should about double; 1.9 leaves a
        // little room.
        Assert.True(Width("<size=40>abc</size>") > Width("abc") * 1.9f);
        Assert.True(Width("<sprite=4>abc") > Width("abc") + 15);
        // The plain label shows all 22 characters instead of 3, so even with narrow letters it is
        // far more than four times as wide.
        Assert.True(Width("<color=red>abc</color>", plain: true) > Width("abc") * 4);
        // Blanks at the end count in the width.
        Assert.True(Width("abc  ") > Width("abc"));
    }

    [Fact]
    public void All_digits_of_a_title_are_equally_wide()
    {
        // In many fonts 1 is narrower than 8, and a changing number would then shift what stands
        // beside it.
        var (ones, eights) = (Title("111"), Title("888"));
        Assert.Equal(ones.NaturalWidth, eights.NaturalWidth);
    }

    /// <summary>
    /// An empty line between two breaks counts, and an empty text still has one line. The no-break
    /// space keeps "a aa" together, so the last case gives "aa", "a aa", "aa" rather than filling
    /// the first line with the single a.
    /// </summary>
    [Theory]
    [InlineData("aaa bbb ccc", 3)]
    [InlineData("aaaaaaaaaaaa", 3)]
    [InlineData("a\n\nb", 3)]
    [InlineData("", 1)]
    [InlineData("aa 1 000", 2)]
    [InlineData("aa <sprite=4> 10", 2)]
    [InlineData("aa a\u00A0aa aa", 3)]
    public void Texts_break_at_blanks_and_too_long_words_anywhere(string text, int lines)
    {
        var label = Show(Text(text, 20).Wrapped().Width(55));
        Assert.Equal(lines, label.LineCount);
    }

    [Fact]
    public void Typing_replaces_the_selection_and_obeys_the_rules()
    {
        var input = Show(TextInput(maxLength: 8).Pin(Place.Middle));
        input.Allows = letter => letter != '!';
        Click(input);
        // The refused sign is left out, and the letters typed with it stay.
        Type("Hallo!");
        Assert.Equal("Hallo", input.Text);
        // The a is selected and replaced by e, which leaves the caret in the middle. End moves it
        // behind "Hello", where three of the eight o fit before the limit of 8.
        input.Select(1, 2);
        Type("e");
        Press(Key.End);
        Type("oooooooo");
        Assert.Equal("Helloooo", input.Text);
        Press(Key.Backspace, Key.Home, Key.Delete);
        Assert.Equal("ellooo", input.Text);

        // An accent written as a letter of its own, and a sign of two characters, go as one.
        input.Text = "e\u0301\U0001F697";
        Press(Key.End, Key.Backspace);
        Assert.Equal("e\u0301", input.Text);
        Press(Key.Backspace);
        Assert.Equal("", input.Text);

        // The first press into a suggestion selects it; the next one puts the caret.
        input.StopTyping();
        (input.OffersText, input.Text) = (true, "Old");
        Click(input);
        Type("New");
        // A pause keeps the two clicks apart. If the second one selected again, "er" would replace
        // "New" instead of following it.
        PlaySeconds(1);
        Click(input);
        Type("er");
        Assert.Equal("Newer", input.Text);
    }

    [Fact]
    public void The_clipboard_works_as_everywhere()
    {
        var input = Show(TextInput(text: "one two").Pin(Place.Middle));
        Click(input);
        Devices.Feed(Key.LeftControl, true);
        Press(Key.A, Key.X);
        Assert.Equal(("", "one two"), (input.Text, Clipboard.Text));
        Clipboard.Text = "a\r\nb";
        // A field of one line drops the break, so each paste adds "ab", the second behind the
        // first.
        Press(Key.V, Key.V);
        Devices.Feed(Key.LeftControl, false);
        Assert.Equal("abab", input.Text);

        // A quick hand has let go of Shift or Control before the next frame, and it counts. Shift that was let go before the other key selects
        // nothing.
        Strike(Key.LeftShift, Key.Home);
        Strike(Key.LeftControl, Key.C);
        Assert.Equal(("abab", (0, 4)), (Clipboard.Text, input.Selection));
        // Home drops the selection and puts the caret at 0. End then moves it to 4, and a Shift
        // still counted as held would give (0, 4).
        Press(Key.Home);
        Devices.Feed(Key.LeftShift, true);
        Devices.Feed(Key.LeftShift, false);
        Press(Key.End);
        Assert.Equal((4, 4), input.Selection);

        // A text as long as a book is cut off without a pause.
        Clipboard.Text = new string('x', 300_000);
        var before = Clock.ThreadMilliseconds;
        Devices.Feed(Key.LeftControl, true);
        Press(Key.A, Key.V);
        Devices.Feed(Key.LeftControl, false);
        // No limit was given to this field, and it cuts at 200. The time bound is wide, so it
        // catches only a cost that grows out of hand with the length.
        Assert.Equal((200, true), (input.Text.Length, Clock.ThreadMilliseconds - before < 20_000));
    }

    [Fact]
    public void Enter_sends_a_text_and_a_click_elsewhere_only_ends_it()
    {
        var heard = new List<string>();
        var input = Show(TextInput(submitted: text => heard.Add("sent " + text)).Pin(Place.Middle));
        input.Ended.Add(text => heard.Add("ended " + text));
        Click(input);
        Assert.True(Devices.IsTyping);
        Type("a");
        Press(Key.Enter);
        Assert.Equal(["sent a", "ended a"], heard);

        PlaySeconds(0.5);
        Click(input);
        Type("b");
        Click(new Vector2(5, 5));
        Assert.Equal("ended ab", heard[^1]);
        // "sent a", "ended a" and "ended ab" make three, so the click elsewhere sent nothing.
        Assert.Equal(3, heard.Count);
        Assert.False(Devices.IsTyping);

        PlaySeconds(0.5);
        Click(input);
        Type("c");
        // Escape takes back what was typed since the field was entered: "abc" returns to "ab".
        Press(Key.Escape);
        Assert.Equal("ab", input.Text);
    }

    [Fact]
    public void Keys_and_letters_of_one_frame_count_in_their_order()
    {
        var sent = new ActionMap("Chat").Add("Open", Key.Enter);
        var input = Show(TextInput(text: "old").Pin(Place.Middle));
        Press(Key.Tab, Key.Escape);
        Focus.Set(input);

        // The blank that opens the field does not replace what is in it.
        Stroke(Key.Space, " ");
        Play();
        Assert.Equal((true, "old"), (input.IsTyping, input.Text));

        // Opening by key selected the text, so h replaces "old" and i follows. Enter must be
        // handled after both letters of its frame, or they would be lost.
        Stroke(Key.H, "h");
        Stroke(Key.I, "i");
        Stroke(Key.Enter, "");
        Play();
        Assert.Equal((false, "hi"), (input.IsTyping, input.Text));
        Assert.False(sent.WasPressed, "The key that ended the text did something else as well.");
    }

    [Fact]
    public void In_a_chat_field_no_quick_message_is_lost_and_an_empty_line_ends_typing()
    {
        var sent = new List<string>();
        // The handler uses the field that is still being made, so the variable must exist before
        // it.
        TextInput input = null!;
        input = Show(TextInput(submitted: text =>
        {
            if (text.Length > 0) sent.Add(text);
            // Emptying the field inside the handler lets the next letter of the same frame start a
            // new message.
            input.SetSilently("");
        }).Pin(Place.Middle));
        input.WritesOn = true;
        Click(input);

        // All in one frame, as on a slow computer.
        foreach (var letter in "abc")
        {
            // The written letter comes from the text, not from the key, so one key serves for all
            // three.
            Stroke(Key.A, letter.ToString());
            Stroke(Key.Enter, "");
        }
        Play();
        Type("d");
        // The d is taken back and not sent.
        Press(Key.Escape);
        Assert.Equal(["a", "b", "c"], sent);
        Assert.Equal("", input.Text);

        // The first Enter opens the field. The second sends an empty text, which ends typing even
        // though the field otherwise writes on.
        Press(Key.Enter, Key.Enter);
        Assert.False(input.IsTyping);
    }

    /// <summary>
    /// The text is fed while its key is down, and an empty one stands for a key that writes
    /// nothing. The caller must play the frame.
    /// </summary>
    private static void Stroke(Key key, string text)
    {
        Devices.Feed(key, true);
        if (text.Length > 0) Devices.FeedText(text);
        Devices.Feed(key, false);
    }
}
