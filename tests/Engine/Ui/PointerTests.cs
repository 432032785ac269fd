/*
 * Plays a user's hands on lists, buttons, sliders and tooltips and checks who gets the press, the
 * drag or the click. Callbacks from Say and from Member rows write into heard, which the tests
 * compare with the words they expect, in order. MiddleOf reads a place once, when a gesture
 * begins, so whatever moves must be at rest by then. The tooltip tests measure overlap with
 * Covers, and others ask Eyes what a player could see.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

public class PointerTests : Interface
{
    private readonly List<string> heard = [];

    private Action Say(string what) => () => heard.Add(what);

    /// <summary>
    /// The hand's own way is 200, so 300 to 350 means that the list rolled on by another 100 to
    /// 150, whatever the rates of frames and reports.
    /// </summary>
    [Theory]
    [InlineData(30, 125)]
    [InlineData(60, 125)]
    [InlineData(144, 125)]
    [InlineData(144, 60)]
    public void A_thrown_list_rolls_as_far_on_every_screen(int frames, int reports)
    {
        var list = Show(Scroll(Column().Holds(Area(100, 9000))).Size(400, 800).Pin(Place.Middle));
        Throw(MiddleOf(list) - new Vector2(0, 100), new Vector2(0, 200), frames, reports);
        Assert.InRange(list.Offset.Y, 300, 350);
    }

    [Fact]
    public void A_drag_on_a_button_scrolls_the_list_and_is_no_click()
    {
        var buttons = Enumerable.Range(0, 20).Select(i => Button($"{i}", Say($"{i}"))).ToArray();
        var list = Show(Scroll(Column(10).Holds(buttons)).Size(400, 300).Pin(Place.Middle));
        Drag(buttons[2], 0, 100);
        Assert.Empty(heard);
        Assert.InRange(list.Offset.Y, 50, 200);

        // A thrown list rolls on, and Click reads the button's middle only once, so the list has
        // to come to rest first or the press could miss button 4.
        PlaySeconds(2);
        Click(buttons[4]);
        Assert.Equal(["4"], heard);
    }

    [Fact]
    public void Fifteen_quick_clicks_are_fifteen_however_slow_the_frames_are()
    {
        var next = Show(Button("Next", Say("next")).Pin(Place.Middle));
        Devices.FeedPointer(MiddleOf(next), Vector2.Zero);
        for (var i = 0; i < 15; i++)
        {
            Devices.Feed(MouseButton.Left, true);
            Devices.Feed(MouseButton.Left, false);
        }
        // All fifteen presses and releases are waiting when the first frame runs. Looking only at
        // the state of the mouse button, which is up by then, would find no click at all.
        Play(2, seconds: 0.5);
        Assert.Equal(15, heard.Count);
    }

    [Fact]
    public void What_is_shown_again_while_it_disappears_stays_and_can_be_pressed()
    {
        var next = Show(Button("Next", Say("next")).Pin(Place.Middle));
        next.FadeOut();
        PlaySeconds(Theme.Calm / 2);
        next.FadeIn();
        // Longer than the broken-off fade would still have needed, so if its end took the button
        // away after all, the click would show it.
        PlaySeconds(2 * Theme.Calm);
        Click(next);
        Assert.Equal(["next"], heard);
    }

    /// <summary>Bob leaves, and Carl moves up to his row.</summary>
    [Theory]
    [InlineData("press")]
    [InlineData("list")]
    [InlineData("list of other roles")]
    public void What_the_player_presses_or_chooses_in_a_row_is_for_the_one_whom_he_sees_there(string way)
    {
        List<string> names = ["ann", "bob", "carl", "dora"];
        var list = Show(List(() => Member.Make(heard), (row, place) => row.Name.Text = names[place], names.Count, rowHeight: 80).Size(800, 600).Pin(Place.Middle));
        Play(2);
        var bob = list.Object.GetInChildren<Member>().Single(static row => row.Name.Text == "bob");
        if (way == "press") Press(MiddleOf(bob.Kick));
        else Click(bob.Roles);
        // From here on the second place stands for carl, but the row in use has to show bob until
        // the press or the choice is over.
        names.Remove("bob");
        list.Count = names.Count;
        Play(3);
        if (way == "press") Release();
        else if (way == "list") Press(Key.Down, Key.Enter);
        else bob.Roles.Options = ["leader", "admin", "member"];
        // The callbacks read the row's name when they run, so "bob goes" and "bob: 1" prove that
        // the row was not refilled too early. Down moves the choice from 0 to 1 before Enter takes
        // it. New options close the list without a choice, so nothing is heard.
        Assert.Equal(way switch { "press" => ["bob goes"], "list" => ["bob: 1"], _ => [] }, heard);
        Play(3);
        Assert.Equal((false, "carl"), (bob.Roles.IsOpen, bob.Name.Text));
    }

    [Fact]
    public void A_list_scrolls_on_while_a_button_in_it_is_held_which_stays_in_its_row()
    {
        var count = 100;
        var list = Show(List(() => Member.Make(heard), (row, place) => row.Name.Text = $"{place} of {count}", count, rowHeight: 80).Size(800, 600).Pin(Place.Middle));
        Play(2);
        var held = Rows().Single(static row => row.Name.Text == "3 of 100");
        Press(MiddleOf(held.Kick));
        // The fill callback captures count, so both change together. Rows filled from now on say
        // "of 90", and one that still says "of 100" has not been refilled.
        list.Count = count = 90;
        // As far as that the row would be under the hand again, for another one.
        for (var turn = 0; turn < 22; turn++)
        {
            Devices.FeedWheel(new Vector2(0, -1));
            PlaySeconds(0.5);
            Assert.InRange(Rows().Count(IsInView), 7, 8);
        }
        Assert.Equal("3 of 100", held.Name.Text);
        Release();
        Assert.Empty(heard);
        Assert.All(Rows(), static row => Assert.EndsWith(" of 90", row.Name.Text));

        List<Member> Rows() => list.Object.GetInChildren<Member>();

        // The view is 600 high and a row 80, and Y grows upwards: a row counts until it lies
        // wholly below, at -600, or wholly above, at 80.
        bool IsInView(Member row) => list.View.Offset.Y + row.RectOf().Position.Y is > -600 and < 80;
    }

    [Fact]
    public void A_picture_in_a_list_takes_a_drag_only_when_somebody_listens()
    {
        var picture = Shape(Theme.Accent).Height(100).With(shape => shape.CatchesTouches = true).Object.Add<Touchable>();
        var list = Show(Scroll(Column().Holds(picture, Area(100, 2000))).Size(400, 300).Pin(Place.Middle));
        Drag(picture, 0, 60);
        Assert.NotEqual(0, list.Offset.Y);

        // Back at the start the same drag is tried with a listener: now the picture keeps it, and
        // the offset has to stay at 0.
        list.ToStart();
        picture.Dragged.Add(_ => heard.Add("turned"));
        Drag(picture, 0, 60);
        Assert.Equal(0, list.Offset.Y);
        Assert.Contains("turned", heard);
    }

    [Fact]
    public void A_press_beside_the_handle_of_a_scroll_bar_brings_the_list_there()
    {
        var list = Show(Scroll(Column().Holds(Area(100, 3000))).Size(400, 300).Pin(Place.Middle));
        // The list is at its start, so the middle of the bar lies off the handle, and a press
        // there asks for a position of about 0.5.
        Click(MiddleOf(list.Bar));
        Assert.InRange(list.Position.Y, 0.45f, 0.55f);
    }

    [Fact]
    public void A_window_closes_by_a_press_beside_it_and_not_within()
    {
        Label text;
        Show(Window("Settings", Say("closed"), 600, text = Text("Nothing to press here")));
        PlaySeconds(0.5f);
        Click(text);
        Assert.Empty(heard);
        Click(new Vector2(20, 20));
        Assert.Equal(["closed"], heard);
    }

    [Fact]
    public void A_slider_in_a_list_keeps_its_drag()
    {
        var slider = Slider(0, 1, 0);
        var list = Show(Scroll(Column().Holds(slider, Area(100, 2000))).Size(400, 300).Pin(Place.Middle));
        // A slanted drag: the list must ignore the 60 down while the slider follows the 150
        // across. A press on the middle alone would leave the value near a half, so more than 0.7
        // comes from the movement.
        Drag(slider, 150, -60);
        Assert.Equal(0, list.Offset.Y);
        Assert.True(slider.Value > 0.7f);
    }

    [Fact]
    public void Of_nested_buttons_the_innermost_takes_the_click()
    {
        Button repair;
        var card = Show(CardButton(Say("card")).Width(300).Pin(Place.Middle).Holds(Text("Car"), repair = Button("Repair", Say("repair"))));
        Click(repair);
        Click(MiddleOf(card) + new Vector2(0, 40));
        Assert.Equal(["repair", "card"], heard);
    }

    [Fact]
    public void A_disabled_button_swallows_the_press_and_a_group_can_let_it_through()
    {
        var below = Show(Button("below", Say("below")).Size(200, 100).Pin(Place.Middle));
        var above = Show(Button("above", Say("above")).Size(200, 100).Pin(Place.Middle));
        // Shown last, this button lies over the other in the same place. Disabled, it still takes
        // the click and drops it; only a group that catches no touches lets the click through to
        // the one below.
        above.Usable = false;
        Click(above);
        Assert.Empty(heard);

        above.Object.Add<Group>().CatchesTouches = false;
        Play();
        Click(above);
        Assert.Equal(["below"], heard);

        below.Object.Add<Group>().Usable = false;
        Play();
        Click(below);
        Assert.Equal(["below"], heard);
    }

    [Fact]
    public void A_hold_ends_with_the_finger_or_when_the_button_is_disabled()
    {
        var pedal = Show(Button("Gas").Pin(Place.Middle));
        pedal.Pressed.Add(_ => heard.Add("down"));
        pedal.Released.Add(_ => heard.Add("up"));
        Press(MiddleOf(pedal));
        Assert.Equal(["down"], heard);
        // Released is raised at once, without a frame, and letting go of the mouse later must not
        // raise it again.
        pedal.Usable = false;
        Assert.Equal(["down", "up"], heard);
        Release();
        Assert.Equal(["down", "up"], heard);
    }

    [Fact]
    public void A_drag_that_began_on_a_widget_belongs_to_it()
    {
        var button = Show(Button("x").Pin(Place.Middle));
        Press(MiddleOf(button));
        Devices.FeedPointer(new Vector2(5, 5), Vector2.Zero);
        Play();
        // Ownership follows the place where the press began: nothing lies under the pointer at (5,
        // 5), yet the drag is still the button's.
        Assert.True(Pointers.Owns(0));
        Assert.False(Pointers.IsOver(Devices.Pointer));
        Release();

        Press(new Vector2(5, 5));
        Assert.False(Pointers.Owns(0));
        Release();
    }

    /// <summary>
    /// Case 0 goes through the mouse, case 3 through a touch. The frame in which the hand lets go
    /// still carries a move of (2, 0), so Owns has to hold for that frame and end with the next;
    /// otherwise this last move would count as one beside the widget.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void The_last_movement_of_a_drag_belongs_to_the_widget_too(int finger)
    {
        var button = Show(Button("x", Say("x")).Pin(Place.Middle));
        Assert.True(IsOwnedAtItsEnd(MiddleOf(button)));
        Assert.False(IsOwnedAtItsEnd(new Vector2(50, 50)));
        Assert.Equal(["x"], heard);

        // A hand moves a little while it lets go.
        bool IsOwnedAtItsEnd(Vector2 place)
        {
            Feed(place, TouchPhase.Began);
            Play(2);
            Feed(place + new Vector2(2, 0), TouchPhase.Ended);
            Play();
            Assert.Equal((TouchPhase.Ended, new Vector2(2, 0)), (Devices.Touches[0].Phase, Devices.Touches[0].Move));
            var isOwned = Pointers.Owns(finger);
            Play();
            Assert.False(Pointers.Owns(finger));
            return isOwned;
        }

        void Feed(Vector2 place, TouchPhase phase)
        {
            if (finger > 0)
            {
                Devices.FeedTouch(finger, place, phase);
                return;
            }
            // The move is counted from where the pointer was, and the button changes after it, so
            // that it goes up at the new place.
            Devices.FeedPointer(place, place - Devices.Pointer);
            Devices.Feed(MouseButton.Left, phase == TouchPhase.Began);
        }
    }

    [Fact]
    public void Controls_give_feedback_to_the_hand_and_not_to_code()
    {
        void Hear(Feel feel) => heard.Add(feel.ToString());
        Button button, quiet;
        Toggle toggle;
        Slider slider;
        Show(Column().Width(500).Pin(Place.Middle).Holds(
            button = Button("a"), toggle = Toggle("b"), slider = Slider(0, 4, 0, whole: true), quiet = Button("c").And<Button, Hush>()));
        // Worked is static and outlives the test, so Hear has to come off again in the finally, or
        // controls of later tests would go on writing into this list.
        Control.Worked += Hear;
        try
        {
            button.Click();
            toggle.Value = true;
            slider.Value = 2;
            Click(quiet);
            Assert.Empty(heard);

            Click(button);
            Click(toggle);
            // Down goes from the clicked toggle to the slider below it, and Right moves that by a
            // step; of the two keys only the second is heard.
            Press(Key.Down, Key.Right);
            Assert.Equal(["Click", "Choose", "Step"], heard);
        }
        finally
        {
            Control.Worked -= Hear;
        }
    }

    [Fact]
    public void Removing_all_listeners_leaves_those_of_the_layout()
    {
        Expect("on purpose");
        var button = Show(Button("x", Say("layout")));
        // This listener throws between two others, and "code" is heard all the same, so one
        // failure does not stop the rest. Clear takes off what was added through Clicked, while
        // the action given to Button stays.
        button.Clicked.Add(_ => throw new InvalidOperationException("on purpose"));
        button.Clicked.Add(_ => heard.Add("code"));
        button.Click();
        button.Clicked.Clear();
        button.Click();
        Assert.Equal(["layout", "code", "layout"], heard);
    }

    [Fact]
    public void The_eyes_see_what_a_player_sees()
    {
        var button = Show(Button("<b>Buy</b> now", name: "buy").Pin(Place.Middle));
        Assert.True(Eyes.See("Buy now"));
        Assert.Equal(MiddleOf(button), Eyes.Find("buy"));

        var cover = Show(Area().Fill().On(Theme.Ink, catches: true));
        Assert.Null(Eyes.Find("buy"));
        cover.Object.Active = false;
        button.Object.Add<Group>().Alpha = 0;
        Play();
        Assert.False(Eyes.See("Buy now"));
    }

    [Fact]
    public void A_button_that_something_hides_in_part_is_a_flaw_and_one_behind_a_window_is_not()
    {
        var buy = Button("Buy", name: "Buy").Size(300, 80).Pin(Place.Middle);
        var shelf = Shape(Theme.Panel, name: "Shelf").Size(600, 100).Pin(Place.Middle, 0, -80).With(static shelf => shelf.CatchesTouches = true);
        Show(Area().Fill().Holds(buy, shelf));
        // Both are pinned by their middles. Buy reaches down to -40 and the shelf up to -80 + 50 =
        // -30, an overlap of 10 out of 80 that passes. At -60 it is 30 and a flaw. Once the shelf
        // fills the screen, Buy is hidden completely, which again is none.
        Assert.Equal([], Eyes.Flaws());
        shelf.Pin(Place.Middle, 0, -60);
        Play(2);
        Assert.Equal(["Buy lies partly under Shelf"], Eyes.Flaws());
        shelf.Fill();
        Play(2);
        Assert.Equal([], Eyes.Flaws());
    }

    [Fact]
    public void A_word_in_a_row_explains_itself_to_a_resting_mouse_and_to_a_tap()
    {
        var coins = Row().Holds(Text("12")).Tip("Event coins");
        Show(Column(name: "Purse").OnPanel().Pin(Place.Middle).Holds(coins));
        Devices.FeedPointer(MiddleOf(coins), Vector2.One);
        PlaySeconds(1);
        Assert.True(IsExplained());

        // A tap hides the tip that the resting mouse brought up. Tell shows it without any hand,
        // and four seconds later it has gone by itself.
        Click(coins);
        Assert.False(IsExplained());
        coins.Object.Get<Tooltip>()!.Tell();
        Assert.True(IsExplained());
        PlaySeconds(4);
        Assert.False(IsExplained());

        static bool IsExplained() => Scenes.All<Label>().Any(static label => label.Text == "Event coins");
    }

    [Fact]
    public void A_tip_covers_nothing_beside_its_button()
    {
        var copy = Button("", name: "Copy").Size(64, 64).Tip("Copy the address");
        var address = Text("1\n2\n3\n4", name: "Address");
        var title = Title("Friends", name: "Friends");
        Show(Column(4).Pin(Place.TopLeft).Holds(title, Row().Holds(copy, address)));
        // With the title above, the address to the right and the edge of the screen to the left,
        // the room below is what remains for the tip.
        copy.Object.Get<Tooltip>()!.Tell();
        Play(2);
        Assert.All<Component>([copy, address, title], static thing => Assert.False(Covers(thing), thing.Object.Name));
    }

    [Fact]
    public void A_tip_below_the_header_covers_neither_the_way_back_nor_its_neighbours_but_rather_a_card()
    {
        var (back, title) = (IconButton(Icon.Back, name: "Back").AsBack(), Title("Parts", name: "Title"));
        Component[] tabs = [.. "abc".Select(static letter => Button("", name: $"Tab {letter}").Size(64, 64).Tip("Suspension"))];
        var card = Button("", name: "Card").Size(200, 200);
        Show(Column(14).Pin(Place.TopLeft).Holds(Row(14).Holds(back, title), Row(8).Holds(tabs), card));
        foreach (var tab in tabs)
        {
            tab.Object.Get<Tooltip>()!.Tell();
            Play(2);
            // The card is left out of this check, since the tip may lie over it when the header
            // and the tabs leave no other room.
            Assert.All([back, title, .. tabs], static thing => Assert.False(Covers(thing), thing.Object.Name));
            tab.Object.Active = false;
            tab.Object.Active = true;
        }
    }

    [Fact]
    public void A_tip_in_a_corner_covers_neither_its_button_nor_the_ones_around_it()
    {
        Component coins = Text("27 000", name: "Coins"), cart = IconButton(Icon.Shop, name: "Cart").Tip("Shop"), gift = IconButton(Icon.Gift, name: "Gift");
        // The row ends (1920 - 1820) / 2 = 50 from the right edge and 40 + 64 = 104 below the top,
        // and the gift starts at 141, so the tip has little room on these sides.
        Show(Area().Fill().Holds(
            Row(14).Size(1820, 64).Pin(Place.Top, 0, -40).Holds(Title("Career"), Space(), coins, cart),
            gift.Pin(Place.TopRight, -70, -141)));
        cart.Object.Get<Tooltip>()!.Tell();
        Play(2);
        Assert.All([coins, cart, gift], static thing => Assert.False(Covers(thing), thing.Object.Name));
    }

    private static bool Covers(Component thing)
    {
        var (middle, half) = Focus.Bounds(Scenes.Find("Tooltip", hidden: false)!.Get<Rect>()!);
        var (its, itsHalf) = Focus.Bounds(thing.Object.Get<Rect>()!);
        // On each axis the gap is the distance of the middles less both halves. Rectangles overlap
        // only if both gaps are below zero, so the larger one decides: middles 100 apart with
        // halves of 40 and 50 leave 10, and nothing is covered. Edges that just touch count as
        // clear.
        var gap = Vector2.Abs(its - middle) - half - itsHalf;
        return MathF.Max(gap.X, gap.Y) < 0;
    }

    private sealed class Member : Component
    {
        public Label Name { get; } = Text().Width(200);
        public Button Kick { get; private set; } = null!;
        public DropDown Roles { get; private set; } = null!;

        /// <summary>
        /// Rows have to come from here: Name exists from construction on, but Kick and Roles are
        /// null until this sets them. The callbacks read Name.Text when they run, so a refilled row
        /// speaks for its new name.
        /// </summary>
        public static Member Make(List<string> heard)
        {
            var made = Row().Object.Add<Member>();
            return made.Holds(
                made.Name,
                made.Kick = Button("Kick", () => heard.Add($"{made.Name.Text} goes")),
                made.Roles = DropDown(["admin", "member"], 0, choice => heard.Add($"{made.Name.Text}: {choice}")).Width(300));
        }
    }
}
