/*
 * Drives the screen keyboard through fed gamepad buttons and checks the field's text, the open
 * state and the order of what the field reports. Opened shows a field, opens it with the pad and
 * logs its events in heard, so a test gets it back ready for writing. Strike then focuses keys by
 * name and presses South through Pad, which plays a frame after each change of a button. The
 * language is static state, set before each test because some of them change it.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

public class ScreenKeyboardTests : Interface
{
    private readonly List<string> heard = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so Russian set by one test does not reach the
    /// next.
    /// </summary>
    public ScreenKeyboardTests() => ScreenKeyboard.Language = "English";

    /// <summary>A field that was opened with a gamepad.</summary>
    private TextInput Opened(TextInput field)
    {
        // The words "sent" and "ended" let one list prove both which event came and in what order.
        field.Submitted.Add(text => heard.Add("sent " + text));
        field.Ended.Add(text => heard.Add("ended " + text));
        Show(field.Pin(Place.Middle));
        // Down brings the focus to the field and South opens it. Without the first step South
        // would have nothing to press.
        Pad(PadButton.Down, PadButton.South);
        return field;
    }

    private static void Pad(params ReadOnlySpan<PadButton> buttons)
    {
        foreach (var button in buttons)
        {
            // Press and release each get a frame of their own. Buttons given together are pressed
            // one after another, never held at the same time.
            Devices.Feed(button, true);
            Play();
            Devices.Feed(button, false);
            Play();
        }
    }

    /// <summary>
    /// A key that is not on the screen makes this throw, so Strike also proves that its keys are
    /// shown.
    /// </summary>
    private static Button KeyOf(string name) => Scenes.Find(name, hidden: false)!.Get<Button>()!;

    private static void Strike(params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
        {
            // Setting the focus directly keeps the texts independent of where the keys lie. Each
            // key is looked up only when its turn comes, because Shift, Language and Signs change
            // what is shown.
            Focus.Set(KeyOf(key));
            Pad(PadButton.South);
        }
    }

    [Fact]
    public void A_gamepad_alone_writes_a_text()
    {
        // The map listens to the same button that later ends the text, to show whether that press
        // leaks through.
        var settings = new ActionMap("Screens").Add("Settings", PadButton.Start);
        var field = Opened(TextInput());
        Assert.True(ScreenKeyboard.IsOpen);

        // From the middle of the letters: g, h, y, and then with the buttons that are near the thumbs.
        Pad(PadButton.South, PadButton.Right, PadButton.South, PadButton.Up, PadButton.South);
        Assert.Equal("ghy", field.Text);
        // North writes a blank, the shoulders move the caret, and West deletes.
        Pad(PadButton.North, PadButton.LeftShoulder, PadButton.LeftShoulder, PadButton.West, PadButton.RightShoulder, PadButton.South);
        // "ghy" becomes "ghy ", two steps left put the caret behind h, and West takes h. One step
        // right passes y, and South writes y again because the focus never left that key: "gyy ".
        Assert.Equal("gyy ", field.Text);

        // The caret stands behind the second y. Holding West repeats the deletion until nothing is
        // left before the caret, so the blank behind it survives.
        Devices.Feed(PadButton.West, true);
        PlaySeconds(1.5);
        Devices.Feed(PadButton.West, false);
        Assert.Equal(" ", field.Text);

        Devices.Feed(PadButton.Start, true);
        // Start stays down for these frames, so that the map could see it as held if the keyboard
        // had not used it up.
        Play(2);
        Assert.Equal(["sent  ", "ended  "], heard);
        Assert.Equal((false, false, field), (ScreenKeyboard.IsOpen, Devices.IsTyping, Focus.Current));
        Assert.False(settings.IsHeld, "The button that ended the text did something else as well.");
        // Only after a release does a new press of Start belong to the map again.
        Devices.Feed(PadButton.Start, false);
        Play();
        Devices.Feed(PadButton.Start, true);
        Play();
        Assert.True(settings.WasPressed);
    }

    [Fact]
    public void The_screen_keyboard_opens_only_for_a_gamepad()
    {
        var field = Show(TextInput(text: "a").Pin(Place.Top));
        Click(field);
        // Escape ends the typing that the click began, and Enter starts it again by key. Neither
        // way may bring up the screen keyboard.
        Press(Key.Escape, Key.Enter);
        Assert.Equal((true, false), (field.IsTyping, ScreenKeyboard.IsOpen));
        Press(Key.Escape);

        // A player who changes to real keys goes on where he was.
        Pad(PadButton.South);
        Strike("b");
        Press(Key.C);
        Type("c");
        Assert.Equal(("abc", true, false), (field.Text, field.IsTyping, ScreenKeyboard.IsOpen));

        // The field is still being typed in, so South here has to bring the keyboard back rather
        // than begin anew.
        Pad(PadButton.South);
        Assert.True(ScreenKeyboard.IsOpen);
        // A click outside the field ends the typing and closes the keyboard, but keeps the text.
        Click(new Vector2(5, 1000));
        Assert.Equal(("abc", false, false), (field.Text, field.IsTyping, ScreenKeyboard.IsOpen));
    }

    [Fact]
    public void The_screen_keyboard_offers_only_what_the_field_takes()
    {
        ScreenKeyboard.Language = "Russian";
        // The rule refuses Russian letters, blanks and signs. Latin keys must therefore appear
        // although the language is Russian, and the keys that switch language or signs have no
        // use.
        var plate = Opened(TextInput(text: "AB", maxLength: 4).With(static field => field.Allows = char.IsAsciiLetterOrDigit));
        Assert.Equal((true, false, false), (KeyOf("q").IsUsable, KeyOf("-").IsUsable, KeyOf("Space").IsUsable));
        Assert.Null(Scenes.Find("Language", hidden: false));
        Assert.Null(Scenes.Find("Signs", hidden: false));
        // The blank that North would write is refused too, so the text is still "AB" afterwards.
        Pad(PadButton.North);
        // Two letters are there and four are allowed: q and 1 fill the field, and w is dropped.
        Strike("q", "1", "w");
        Assert.Equal("ABq1", plate.Text);
        Assert.True(Eyes.See("4/4"));
    }

    [Fact]
    public void Letters_of_every_language_capitals_and_signs_are_at_hand()
    {
        ScreenKeyboard.Language = "Russian";
        var field = Opened(TextInput());
        // One Shift holds for one letter: Ж, then у. Two in a row lock capitals for A and B until
        // the next Shift, and Signs goes there and back. Keys keep their small names while Shift
        // is on, which is why "ж" finds the key that writes Ж.
        Strike("Shift", "ж", "у", "Language", "Shift", "Shift", "a", "b", "Shift", "c", "Signs", "?", "Signs", "d");
        Assert.Equal("ЖуABc?d", field.Text);
        Assert.Empty(Focus.Unreached());
    }

    /// <summary>Players, clans and plates have names that all can read.</summary>
    [Fact]
    public void A_name_has_only_Latin_letters_in_every_language()
    {
        ScreenKeyboard.Language = "Russian";
        var name = Opened(TextInput().With(static field => field.IsLatin = true));
        // Unlike a field that refuses signs, this one still has the Signs key, and it leads to the
        // underscore.
        Strike("a", "7", "Signs", "_");
        Assert.Equal("a7_", name.Text);
        Assert.Null(Scenes.Find("Language", hidden: false));
    }

    [Fact]
    public void Several_lines_have_a_key_for_the_next_one()
    {
        var box = Opened(TextBox());
        Strike("a", "New line", "b");
        Pad(PadButton.Start);
        Assert.Equal("a\nb", box.Text);
        // Start ends a text of several lines without sending it: Opened listens for both events,
        // and "sent" is missing.
        Assert.Equal(["ended a\nb"], heard);
    }

    [Fact]
    public void After_a_long_text_in_a_dialog_the_focus_returns_to_the_button_that_opened_it()
    {
        Component? dialog = null;
        Show(Row().Pin(Place.Top).Holds(Button("other"), Button("rename", () => Canvas.Holds(dialog = Area().Fill().On(Theme.Ink, catches: true)))));
        // The last press runs the button's action, which fills dialog. Before this it is null.
        Pad(PadButton.Down, PadButton.Right, PadButton.South);
        var field = TextInput();
        dialog!.Holds(field.Pin(Place.Middle));
        PlaySeconds(0.5);
        // No Down is needed here, because the focus has moved into the dialog by itself.
        Pad(PadButton.South);
        // Nineteen keys take the focus in turn, and the button must still be remembered after
        // them.
        Strike([.. "qwertyuiopasdfghjkl".Select(static letter => letter.ToString())]);
        Pad(PadButton.Start);
        Assert.Equal("qwertyuiopasdfghjkl", field.Text);
        dialog!.Object.Destroy();
        PlaySeconds(0.5);
        Assert.Equal("rename", Focus.Current?.Object.Name);
    }

    [Theory]
    [InlineData("back")]
    [InlineData("the screen closes")]
    [InlineData("a dialog comes")]
    [InlineData("the keys go with their scene")]
    public void No_text_is_lost_when_the_screen_keyboard_closes(string how)
    {
        var field = Opened(TextInput(text: "old "));
        // The caret starts behind the given text, so this makes "old a", which each way of closing
        // has to keep.
        Strike("a");
        switch (how)
        {
            case "back":
                Pad(PadButton.East);
                break;
            case "the screen closes":
                field.Object.Active = false;
                break;
            case "a dialog comes":
                Canvas.Create("Dialogs", 9).Holds(Area().Fill().On(Theme.Ink, catches: true).Holds(Button("Yes").Pin(Place.Middle)));
                PlaySeconds(0.5);
                Assert.Equal("Yes", Focus.Current?.Object.Name);
                break;
            default:
                Scenes.Find("Keyboard", hidden: false)!.Destroy();
                break;
        }
        Play(2);
        // The end is told once and nothing is sent, however the keyboard went away.
        Assert.Equal(["ended old a"], heard);
        Assert.Equal(("old a", false, false), (field.Text, ScreenKeyboard.IsOpen, Devices.IsTyping));
    }
}
