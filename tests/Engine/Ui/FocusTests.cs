using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

public class FocusTests : Interface
{
    private readonly List<string> heard = [];

    private Button Named(string name) => Button(name, () => heard.Add(name)).Width(200);

    [Fact]
    public void Arrows_go_to_the_neighbour_in_that_direction()
    {
        Show(Grid(3, 200, 64).Pin(Place.Middle).Holds([.. "abcdefghi".Select(letter => Named(letter.ToString()))]));
        Press(Key.Down, Key.Enter);
        Press(Key.Right, Key.Enter, Key.Down, Key.Enter, Key.Left, Key.Enter, Key.Up, Key.Enter, Key.Up, Key.Enter);
        Strike(Key.LeftShift, Key.Tab);
        Press(Key.Enter);
        // Above the first row there is nothing, and one step back from the first button stands the last.
        Assert.Equal("a b e d a a i", string.Join(' ', heard));
    }

    [Fact]
    public void What_stands_over_a_wide_button_is_reached_by_going_up_only()
    {
        Show(Column().Width(600).Pin(Place.Middle)
            .Holds(Row().Holds([.. "abcd".Select(letter => Named(letter.ToString()).Width(90))]), Named("wide").Width(600).With(wide => wide.IsMain = true)));
        Press(Key.Down, Key.Right, Key.Enter, Key.Left, Key.Enter, Key.Up, Key.Enter);
        Assert.Equal(["wide", "wide"], heard[..2]);
        Assert.Single(heard[2]);
    }

    [Fact]
    public void Sideways_arrows_stay_in_the_row_however_far_its_next_button_is()
    {
        Show(Area().Fill().Holds(
            Named("left").Pin(Place.TopLeft), Named("right").Pin(Place.TopRight).With(right => right.IsMain = true), Named("near").Pin(Place.TopRight, -220, -100)));
        Press(Key.Down, Key.Left, Key.Enter, Key.Right, Key.Enter, Key.Down, Key.Enter);
        Assert.Equal(["left", "right", "near"], heard);
    }

    [Fact]
    public void The_gamepad_moves_and_presses_too()
    {
        Show(Row().Pin(Place.Middle).Holds(Named("a"), Named("b"), Named("c")));
        foreach (var button in new[] { PadButton.Right, PadButton.Right, PadButton.South })
        {
            Devices.Feed(button, true);
            Play(2);
            Devices.Feed(button, false);
            Play(2);
        }
        Assert.Equal(["b"], heard);
    }

    [Fact]
    public void Under_a_dialog_nothing_is_reached_and_escape_presses_its_back_button()
    {
        Show(Named("below").Pin(Place.TopLeft).With(button => button.GoesBack = true));
        var dialog = Show(Area().Fill().On(Theme.Ink, catches: true).Holds(
            Row().Pin(Place.Middle).Holds(Named("no").With(no => no.GoesBack = true), Named("yes").With(yes => yes.IsMain = true))));
        Press(Key.Tab, Key.Enter, Key.Tab, Key.Enter, Key.Up, Key.Up, Key.Enter, Key.Escape);
        Assert.Equal("yes no no no", string.Join(' ', heard));

        dialog.Object.Destroy();
        Play(2);
        Press(Key.Escape);
        Assert.Equal("below", heard[^1]);

        Show(Named("costly").Pin(Place.TopRight).With(static button => (button.GoesBack, button.TakesFocus) = (true, false)));
        Press(Key.Up, Key.Up, Key.Enter, Key.Escape);
        Assert.Equal(["below", "costly"], heard[^2..]);
    }

    [Theory]
    [InlineData(Key.Enter)]
    [InlineData(Key.KeypadEnter)]
    [InlineData(Key.Space)]
    [InlineData(Key.Escape)]
    public void A_key_held_too_long_does_not_answer_the_dialog_that_it_opened(Key key)
    {
        void Ask()
        {
            heard.Add("buy");
            Canvas.Holds(Area().Fill().On(Theme.Ink, catches: true).Holds(Named("yes").Pin(Place.Middle).With(static yes => (yes.IsMain, yes.GoesBack) = (true, true))));
        }

        Show(Row().Pin(Place.Middle).Holds(Named("other"), Button("buy", Ask).With(static buy => buy.GoesBack = true)));
        // Tab goes on while it is held: three times round.
        Hold(Key.Tab, 5);
        Hold(key, repeats: 50);
        Assert.Equal(["buy"], heard);
        Hold(key);
        Assert.Equal(["buy", "yes"], heard);
    }

    [Fact]
    public void A_held_key_writes_only_where_it_went_down()
    {
        TextInput line, lines;
        Show(Column().Width(500).Pin(Place.Middle).Holds(line = TextInput(text: "Player 1"), lines = TextInput(text: "Hello").With(static field => field.HasLines = true)));

        // A key of the game opened the field, as the chat's does.
        Devices.Feed(Key.T, true);
        Play();
        line.StartTyping();
        Repeat(Key.T, 3, "t");
        Assert.Equal("Player 1", line.Text);
        Hold(Key.A, 4, "a");
        Hold(Key.Backspace, 1);
        Assert.Equal("aaa", line.Text);
        Hold(Key.Enter);
        Assert.False(line.IsTyping);

        // The handbrake is held while the focus comes to a field.
        Devices.Feed(Key.Space, true);
        Play();
        Focus.Show(lines);
        Repeat(Key.Space, 3, " ");
        Hold(Key.Enter);
        Assert.Equal(("Hello", true), (lines.Text, lines.IsTyping));
        Press(Key.End);
        Hold(Key.Enter, 2);
        Assert.Equal("Hello\n\n\n", lines.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dialog_takes_the_focus_at_once_and_gives_it_back(bool standsAside)
    {
        Component? dialog = null;
        Show(Row().Pin(Place.Middle).Holds(Named("other"), Button("buy", () =>
        {
            heard.Add("buy");
            Canvas.Holds(dialog = Area().Fill().On(Theme.Ink, catches: true).Holds(Named("yes").Pin(Place.Middle).With(yes => yes.IsMain = true)));
        }).With(buy => buy.IsAside = standsAside)));
        Press(Key.Tab, Key.Tab, Key.Enter);
        // Too quick for the dialog: what lies below it is not pressed a second time.
        Press(Key.Enter);
        PlaySeconds(0.5f);
        Assert.Equal((true, "yes"), (Focus.IsShown, Focus.Current?.Object.Name));
        Press(Key.Enter);
        dialog!.Object.Destroy();
        PlaySeconds(0.5f);
        Assert.Equal("buy", Focus.Current?.Object.Name);
        Assert.Equal(["buy", "yes"], heard);
    }

    [Fact]
    public void Each_screen_remembers_where_the_focus_was_and_a_new_one_begins_with_its_content()
    {
        const int Hall = 1, Shop = 2;
        Show(Named("back").Pin(Place.TopLeft).With(back => back.GoesBack = true));
        Component? content = null;
        Open(Hall, "a b c");
        Press(Key.Down, Key.Right, Key.Right);
        Open(Shop, "d e");
        Assert.Equal("d", Focus.Current?.Object.Name);
        // The way back is the same button on both screens.
        Press(Key.Up, Key.Enter);
        Open(Hall, "a b c");
        Assert.Equal("c", Focus.Current?.Object.Name);

        void Open(int screen, string names)
        {
            Focus.Enter(screen);
            content?.Object.Destroy();
            content = Show(Row().Pin(Place.Middle).Holds([.. names.Split(' ').Select(Named)]));
            PlaySeconds(0.5f);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Keys_begin_with_the_button_that_the_screen_advises_and_never_with_the_way_back_or_one_set_aside(bool isWayBack)
    {
        Button advised = null!, buy = null!;
        Show(Area().Fill().Holds(
            Named("cart").Pin(Place.TopRight).With(cart => (cart.IsAside, cart.GoesBack) = (!isWayBack, isWayBack)),
            Row().Pin(Place.BottomLeft).Holds(Named("item"), advised = Named("advised")),
            buy = Named("buy").Pin(Place.TopRight, 0, -100)));
        Focus.Lead(advised);
        // Up past the cart to "buy", which vanishes when it has been pressed.
        Press(Key.Down, Key.Enter, Key.Up, Key.Up, Key.Down, Key.Enter);
        Assert.Equal(["advised", "buy"], heard);
        buy.Object.Active = false;
        Play(2);
        Press(Key.Enter, Key.Enter);
        Assert.Equal("advised", heard[^1]);
    }

    [Fact]
    public void The_advised_button_gets_the_focus_when_the_curtain_before_it_is_gone()
    {
        Button advised = null!;
        Show(Row().Pin(Place.Middle).Holds(Named("buy").With(static buy => buy.IsMain = true), advised = Named("advised")));
        Press(Key.Down);
        var curtain = Show(Area().Fill().On(Theme.Ink, catches: true));
        Focus.Lead(advised);
        PlaySeconds(1);
        curtain.Object.Destroy();
        PlaySeconds(1);
        Assert.Equal("advised", Focus.Current?.Object.Name);
    }

    [Fact]
    public void Tabs_begin_with_the_one_that_is_open()
    {
        var tabs = Show(Choices(1, null, "a", "b", "c").Pin(Place.Middle));
        Press(Key.Down);
        Assert.Equal("b", ((Toggle)Focus.Current!).Object.FirstInChildren<Label>()!.Text);
        // The next time the screen opens with another one.
        Focus.Enter(1);
        tabs.Object.Get<ToggleGroup>()!.SetSilently(2);
        Focus.Enter(0);
        PlaySeconds(0.5f);
        Assert.Equal("c", ((Toggle)Focus.Current!).Object.FirstInChildren<Label>()!.Text);
    }

    [Fact]
    public void Going_up_to_the_tabs_reaches_the_open_one_and_arrows_stay_inside_the_panel()
    {
        Show(Named("outside").Pin(Place.Right));
        Show(Column(10).Width(900).Pin(Place.Left).And<Flow, FocusFence>().Holds(Choices(1, null, "a", "b", "c", "d"), Row().Holds(Space(), Named("low"))));
        Press(Key.Down, Key.Down, Key.Up);
        Assert.Equal("b", Focus.Current!.Object.FirstInChildren<Label>()!.Text);
        Press(Key.Right, Key.Right, Key.Right, Key.Right);
        Assert.NotEqual("outside", Focus.Current.Object.Name);
    }

    [Fact]
    public void Arrows_pass_a_colour_picker_by_until_Enter_opens_it()
    {
        ColorPicker picker;
        Show(Column().Width(400).Pin(Place.Middle).Holds(Named("above"), picker = ColorPicker(new Color(1, 0, 0)).Height(300), Named("below")));
        Press(Key.Tab, Key.Down, Key.Down, Key.Enter, Key.Up);
        Assert.Equal(("below", new Color(1, 0, 0)), (heard[^1], picker.Value));

        // Shades, then hues, then on.
        Press(Key.Enter, Key.Left, Key.Down, Key.Enter, Key.Right);
        var (hue, saturation, brightness) = picker.Value.ToHsv();
        Assert.True(hue > 0.01f && saturation < 0.99f && brightness < 0.99f, $"{hue} {saturation} {brightness}");
        Press(Key.Escape, Key.Up, Key.Enter);
        Assert.Equal("above", heard[^1]);
    }

    [Fact]
    public void A_list_follows_the_focus_out_of_sight()
    {
        var buttons = Enumerable.Range(0, 20).Select(i => Named($"{i}")).ToArray();
        var list = Show(Scroll(Column(10).Holds(buttons)).Size(400, 300).Pin(Place.Middle));
        Press(Key.Down);
        for (var i = 0; i < 12; i++) Press(Key.Down);
        PlaySeconds(1);
        Press(Key.Enter);
        Assert.Equal(["12"], heard);
        Assert.True(Eyes.Find("12") is not null);
        Assert.InRange(list.Offset.Y, 600, 1000);
    }

    [Fact]
    public void From_outside_a_list_arrows_reach_only_its_visible_buttons()
    {
        Show(Scroll(Row(10).Holds([.. Enumerable.Range(0, 20).Select(i => Named($"{i}"))])).With(static list => (list.Horizontal, list.Vertical) = (true, false))
            .Size(700, 64).Pin(Place.BottomLeft));
        Show(Named("buy").Pin(Place.BottomRight).With(static buy => buy.IsMain = true));
        Show(Named("cart").Pin(Place.Top));
        Press(Key.Down, Key.Up, Key.Right);
        Assert.Equal("buy", Focus.Current?.Object.Name);
        Press(Key.Left);
        Assert.InRange(int.Parse(Focus.Current!.Object.Name), 2, 3);
    }

    [Fact]
    public void A_caption_and_its_control_are_one_line_for_arrows()
    {
        Show(Column(10).Width(900).Pin(Place.Middle).Holds(
            Row().Holds(Named("tab").With(static tab => tab.IsMain = true)),
            Row().Holds(Text("Language").Grow(), Named("list")).AsLine(),
            Named("switch").Width(900)));
        Press(Key.Down, Key.Down, Key.Enter, Key.Down, Key.Enter, Key.Up, Key.Enter);
        Assert.Equal(["list", "switch", "list"], heard);
    }

    [Fact]
    public void Arrows_scroll_a_text_to_its_end_before_they_go_on()
    {
        var view = Show(Scroll(Column(10).Holds(Named("first"), Text(string.Join('\n', Enumerable.Range(0, 60)), name: "words"))).Size(400, 300).Pin(Place.Middle));
        Show(Named("close").Pin(Place.Top));
        Show(Named("leave").Pin(Place.Bottom));
        Press(Key.Down, Key.Down);
        Assert.Equal("first", Focus.Current?.Object.Name);
        for (var i = 0; i < 20 && Focus.Current?.Object.Name == "first"; i++) Press(Key.Down);
        PlaySeconds(1);
        Assert.Equal(("leave", true), (Focus.Current?.Object.Name, view.Offset.Y > view.Range.Y - Theme.Touch));
    }

    [Fact]
    public void Arrows_outside_a_list_of_buttons_do_not_scroll_it()
    {
        var list = Show(Scroll(Column(10).Holds([.. Enumerable.Range(0, 20).Select(i => Row().Holds(Text($"camera {i}").Grow(), Named($"{i}")))]))
            .Size(1000, 600).Pin(Place.BottomRight));
        Show(Named("tab").Pin(Place.Top, -300).With(static tab => tab.IsMain = true));
        Show(Named("prize").Pin(Place.BottomLeft));
        Press(Key.Down, Key.Down);
        PlaySeconds(1);
        Assert.Equal(("prize", 0), (Focus.Current?.Object.Name, list.Offset.Y));
    }

    [Fact]
    public void Arrows_scroll_a_strip_without_buttons()
    {
        var view = Show(Scroll(Row(10).Holds([.. Enumerable.Range(0, 20).Select(i => Text($"{i}").Width(200))]), horizontal: true).Size(700, 200).Pin(Place.Middle));
        view.Object.Add<PageTurner>();
        Show(Named("back").Pin(Place.TopLeft).With(static back => back.IsMain = true));
        Press(Key.Down, Key.Down, Key.Right);
        PlaySeconds(1);
        Assert.InRange(view.Offset.X, 300, 700);
        Press(Key.Left, Key.Up, Key.Enter);
        PlaySeconds(1);
        Assert.Equal((0, "back"), (view.Offset.X, heard.Single()));
    }

    [Fact]
    public void A_hint_goes_with_the_focus_however_short_it_stayed()
    {
        Show(Row().Pin(Place.Middle).Holds(Named("a").With(static a => a.IsMain = true), Named("b").Tip("hint"), Named("c")));
        Press(Key.Down, Key.Right, Key.Right);
        PlaySeconds(1);
        Assert.DoesNotContain("hint", Eyes.Read());
        Press(Key.Left);
        PlaySeconds(1);
        Assert.Contains("hint", Eyes.Read());
    }

    [Fact]
    public void A_held_cross_moves_faster_and_faster_through_a_long_list()
    {
        Show(Scroll(Column(10).Holds([.. Enumerable.Range(0, 200).Select(i => Named($"{i}"))])).Size(400, 300).Pin(Place.Middle));
        Devices.Feed(PadButton.Down, true);
        PlaySeconds(1.4f);
        Assert.InRange(int.Parse(Focus.Current!.Object.Name), 5, 14);
        PlaySeconds(6.6f);
        Devices.Feed(PadButton.Down, false);
        Assert.InRange(int.Parse(Focus.Current!.Object.Name), 100, 199);
    }

    [Fact]
    public void A_form_is_filled_by_keyboard_alone()
    {
        TextInput name;
        DropDown car;
        Toggle lights;
        Slider laps;
        Show(Column().Width(500).Pin(Place.Middle).Holds(
            name = TextInput("Name"),
            car = DropDown(["Vesper", "Lyra", "Mistral"]),
            lights = Toggle("Lights"),
            laps = Slider(1, 9, 3, whole: true),
            Named("Start")));
        Press(Key.Tab);
        Type("Ann");
        Press(Key.Tab, Key.Enter, Key.Down, Key.Down, Key.Enter);
        Press(Key.Tab, Key.Space, Key.Tab, Key.Right, Key.Right, Key.Down, Key.Enter);
        Assert.Equal(("Ann", 2, true, 5f), (name.Text, car.Value, lights.Value, laps.Value));
        Assert.Equal(["Start"], heard);
    }

    [Fact]
    public void A_field_reached_by_arrows_takes_letters_at_once()
    {
        TextInput name;
        Show(Column().Width(500).Pin(Place.Middle).Holds(Named("above"), name = TextInput("Name"), Named("below")));
        name.SetSilently("Player 1");
        Press(Key.Down, Key.Down);
        Assert.False(name.IsTyping);
        Type("Ann");
        Press(Key.Down, Key.Enter);
        Assert.Equal("Ann", name.Text);
        Assert.Equal(["below"], heard);

        // A click and Enter leave the field: the key that drives on writes nothing into it.
        Click(name);
        Press(Key.Enter);
        Type("w");
        Assert.Equal("Ann", name.Text);
    }

    [Fact]
    public void A_button_that_disables_itself_hands_the_focus_to_its_neighbour()
    {
        Show(Column().Pin(Place.Middle).Holds(Named("other"), Row().Holds([.. "abcd".Select(letter => Named(letter.ToString()).With(award => award.Clicked.Add(one => one.Usable = false)))])));
        Press(Key.Down, Key.Down, Key.Right, Key.Right, Key.Right, Key.Enter);
        PlaySeconds(0.5f);
        Assert.Equal("c", Focus.Current?.Object.Name);
    }

    [Fact]
    public void The_focus_leaves_the_back_button_for_content_that_comes_later_unless_the_player_chose_it()
    {
        var page = Show(Column().Pin(Place.Middle).Holds(Named("back").AsBack(), Named("coins").With(static coins => coins.IsAside = true)));
        Press(Key.Down);
        PlaySeconds(1);
        Assert.Equal("back", Focus.Current?.Object.Name);
        page.Holds(Named("spin"));
        PlaySeconds(0.5f);
        Assert.Equal("spin", Focus.Current?.Object.Name);
        Press(Key.Up, Key.Up);
        PlaySeconds(1);
        Assert.Equal("back", Focus.Current?.Object.Name);
    }

    [Fact]
    public void A_display_for_driving_leaves_the_keys_alone()
    {
        Canvas.TakesFocus = false;
        var button = Show(Named("horn").Pin(Place.Middle));
        Click(button);
        Press(Key.Right, Key.Space);
        Assert.Equal(["horn"], heard);
        Assert.Null(Focus.Current);

        // A list is chosen from by mouse alone, and the next key does not open it again.
        var list = Show(DropDown(["Vesper", "Lyra"]).Width(300).Pin(Place.Top));
        Click(list);
        Assert.True(list.IsOpen);
        Click(Canvas.Object.GetInChildren<Label>().Single(static label => label.Text == "Lyra"));
        Press(Key.Enter);
        Assert.Equal((1, false), (list.Value, list.IsOpen));
        Assert.Null(Focus.Current);
    }
}
