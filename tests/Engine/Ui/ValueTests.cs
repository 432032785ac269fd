/*
 * Checks the controls that hold a value: what they tell their listeners, how they keep the value
 * in its bounds, and what long lists and countdowns show. Most tests let the control add each
 * value it reports to heard, then change it by code, key, click or drag and compare that list with
 * the control's state. A value set silently must leave heard empty.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

public class ValueTests : Interface
{
    private readonly List<object> heard = [];

    [Theory]
    [InlineData("toggle")]
    [InlineData("slider")]
    [InlineData("range")]
    [InlineData("drop-down")]
    [InlineData("input")]
    [InlineData("color")]
    public void A_silent_set_tells_nobody_and_a_loud_one_tells_once(string kind)
    {
        var (loud, silent) = Make(kind);
        silent();
        Assert.Empty(heard);
        loud();
        // The second call sets the value that is already there, so it must not be told again.
        loud();
        Assert.Single(heard);
    }

    /// <summary>
    /// The silent value differs from both the first and the loud one. For the toggle this matters
    /// most: it starts off, and only the silent change to on makes setting it off a change at all.
    /// </summary>
    private (Action Loud, Action Silent) Make(string kind)
    {
        switch (kind)
        {
            case "toggle":
                var toggle = Show(Toggle("x", false, value => heard.Add(value)));
                return (() => toggle.Value = false, () => toggle.SetSilently(true));
            case "slider":
                var slider = Show(Slider(0, 10, 0, value => heard.Add(value)));
                return (() => slider.Value = 3, () => slider.SetSilently(5));
            case "range":
                var range = Show(RangeSlider(0, 10, (0, 10), value => heard.Add(value)));
                return (() => range.Value = (1, 2), () => range.SetSilently((3, 4)));
            case "drop-down":
                var drop = Show(DropDown(["a", "b", "c"], 0, value => heard.Add(value)));
                return (() => drop.Value = 2, () => drop.SetSilently(1));
            case "input":
                var input = Show(TextInput());
                input.Changed.Add(heard.Add);
                return (() => input.Text = "b", () => input.SetSilently("a"));
            default:
                var picker = Show(ColorPicker(Theme.Good, value => heard.Add(value)));
                return (() => picker.Value = Theme.Gold, () => picker.SetSilently(Theme.Bad));
        }
    }

    [Fact]
    public void Narrowing_a_slider_brings_its_value_in_and_says_so()
    {
        var slider = Show(Slider(0, 10, 8, value => heard.Add(value), whole: true));
        // 8 is pulled to 5 and told. Widening to 10 leaves 5 alone and tells nothing, and the
        // lower end of 7 then lifts it to 7.
        slider.Max = 5;
        slider.Max = 10;
        slider.Min = 7;
        Assert.Equal([5f, 7f], heard);
    }

    [Fact]
    public void A_slider_whose_ends_move_shows_its_value_between_them()
    {
        var slider = Show(Slider(0, 1, 0));
        (slider.Min, slider.Max) = (-0.5f, 0.5f);
        // The value stays 0 and only the ends move, so the look has to follow them: (0 + 0.5) / 1
        // = 0.5.
        Assert.Equal(0.5f, slider.Object.Get<SliderLook>()!.Shown.To);
    }

    [Fact]
    public void By_keys_a_range_moves_the_handle_that_can_go_that_way()
    {
        RangeSlider range = null!;
        // The handler puts the lower end back to 0 after each change, so it must capture the range
        // before it is made. Setting silently keeps it from calling itself.
        range = Show(RangeSlider(0, 4, (0, 4), value => range.SetSilently((0, value.High)), whole: true));
        // The upper handle is at its end, so the lower one goes to 1 and the handler returns it to
        // 0.
        range.Take(Key.Right);
        Assert.Equal((0, 4), range.Value);
        // Left twice takes the upper handle from 4 to 2, and Right brings it to 3. If Right moved
        // the lower handle instead, the handler would undo it and 2 would remain.
        range.Take(Key.Left);
        range.Take(Key.Left);
        range.Take(Key.Right);
        Assert.Equal((0, 3), range.Value);
    }

    [Fact]
    public void The_handles_of_a_range_never_cross()
    {
        var range = Show(RangeSlider(0, 10, (2, 6), whole: true).Width(400).Pin(Place.Middle));
        // From the lower handle, past the upper one.
        Drag(MiddleOf(range) + new Vector2(-110, 0), new Vector2(300, 0));
        Assert.Equal((6, 6), range.Value);
        // From the right of both, which now stand in one place.
        Drag(MiddleOf(range) + new Vector2(50, 0), new Vector2(90, 0));
        Assert.Equal(6, range.Value.Low);
        Assert.True(range.Value.High > 6);
    }

    /// <summary>
    /// Red starts with full saturation, but white has none, so the second case shows that the held
    /// saturation does not come from the starting colour.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, 1)]
    public void A_held_saturation_stays_wherever_one_picks(float red, float others)
    {
        var picker = Show(ColorPicker(Theme.Good).Size(400, 400).Pin(Place.Middle));
        picker.SetSilently(new Color(red, others, others));
        picker.HoldsSaturation = true;
        Drag(MiddleOf(picker), new Vector2(-150, 20));
        var (_, saturation, brightness) = picker.Value.ToHsv();
        Assert.Equal(1, saturation);
        Assert.InRange(brightness, 0.3f, 0.7f);
    }

    [Fact]
    public void Of_a_group_one_toggle_is_on()
    {
        var group = Show(Choices(0, value => heard.Add(value), "a", "b", "c"));
        var third = group.Object.GetInChildren<Toggle>()[2];
        var again = 0;
        group.PressedAgain.Add(_ => again++);
        Click(third);
        // Pressing the chosen toggle again leaves it on. It is told through PressedAgain and not
        // as a new value.
        Click(third);
        Assert.Equal((2, 1), (group.Value, again));
        Assert.Equal([2], heard);
        Assert.Equal([false, false, true], group.Object.GetInChildren<Toggle>().Select(toggle => toggle.Value));

        // A list can be filled anew within a frame.
        group.Object.DestroyChildren();
        // The old toggles were destroyed in this same frame and must not be counted, or index 1
        // would not mean the second new one.
        group.Holds(Choice("d"), Choice("e"));
        group.SetSilently(1);
        Assert.Equal([false, true], group.Object.GetInChildren<Toggle>().Select(toggle => toggle.Value));
    }

    [Fact]
    public void Pages_tell_every_paging_to_a_page_that_exists()
    {
        var pages = Show(Pages(page => heard.Add(page)).Size(400, 200).Pin(Place.Middle));
        pages.GoTo(0);
        Assert.Empty(heard);

        for (var i = 0; i < 3; i++) pages.Add(Area());
        // Going to page 1 is told twice, even though the second call changes nothing. Page 3 does
        // not exist beside 0, 1 and 2, and the silent return to 0 is not heard.
        pages.GoTo(1);
        pages.GoTo(1);
        pages.GoTo(3);
        pages.SetSilently(0);
        Assert.Equal([1, 1], heard);

        // The new pages need a frame for their layout before they can be dragged.
        Play();
        Drag(pages, -250, 0);
        Assert.Equal((1, 3), (pages.Current, heard.Count));
        PlaySeconds(1);
        // Once the motion has ended, the middle of page 1 lies on the middle of the view.
        Assert.Equal(0, pages[1].Transform.LocalPosition.X + pages[1].Middle.X - pages.Rect.Middle.X, 1f);

        pages.Clear();
        pages.GoTo(0);
        Assert.Equal((0, 3), (pages.Count, heard.Count));
    }

    [Fact]
    public void A_long_list_makes_only_the_rows_that_are_seen()
    {
        var made = 0;
        var list = Show(List(
            () =>
            {
                made++;
                return Text();
            },
            (row, index) => row.Text = $"Row {index}",
            10_000).Size(400, 600).Pin(Place.Middle));
        Assert.True(Eyes.See("Row 3"));
        // Only enough rows for a height of 600 were built, not 10,000.
        Assert.InRange(made, 8, 12);

        list.ScrollTo(9999);
        Play(2);
        Assert.True(Eyes.See("Row 9999"));
        Assert.False(Eyes.See("Row 3"));
        // Jumping to the end may add two rows at most, so the rows already there are filled anew.
        Assert.InRange(made, 8, 14);

        // The view stands near row 9999, so it also has to come back to where the two remaining
        // rows are.
        list.Count = 2;
        Play(2);
        Assert.True(Eyes.See("Row 1"));
        Assert.False(Eyes.See("Row 9999"));
    }

    /// <summary>
    /// 3725 is 3600 + 2 * 60 + 5. 266525 is three days of 86400 and 7325 more, which is 2:02:05.
    /// Hours get a leading zero only behind days.
    /// </summary>
    [Theory]
    [InlineData(5, "0:05")]
    [InlineData(3725, "1:02:05")]
    [InlineData(266525, "3d 02:02:05")]
    public void A_countdown_writes_what_is_left(long seconds, string written) => Assert.Equal(written, Orvo.Engine.Ui.Countdown.Write(seconds));

    [Fact]
    public void A_countdown_ends_once()
    {
        var countdown = Show(Countdown(1, () => heard.Add("end")));
        Assert.True(Eyes.See("0:01"));
        // Playing well past the one second shows that the end is not told again in later frames.
        PlaySeconds(3);
        Assert.Single(heard);
    }
}
