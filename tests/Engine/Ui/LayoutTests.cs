/*
 * Checks where rows, columns, grids, wraps and pinned rectangles put their children. The tests
 * build a small tree, show it on the canvas and compare sizes or the texts of PlaceOf, which count
 * from the parent's top left. After a change to the tree the layout has to run again, by Play or
 * LayOutNow, before a place is read.
 */
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

public class LayoutTests : Interface
{
    private static Rect Box(float width, float height = 50) => Area(width, height);

    /// <summary>Left, top, width and height in the parent, counted from its top left.</summary>
    private static string PlaceOf(Rect rect)
    {
        var (left, low, width, height) = rect.Local;
        var above = rect.Above!.Local;
        var place = rect.Transform.LocalPosition;
        var x = place.X + left - above.Left;
        // Y grows upwards in the rectangles, so this is the parent's upper edge less the child's:
        // 100 less 80 gives 20.
        var y = above.Bottom + above.Height - (place.Y + low + height);
        return FormattableString.Invariant($"{x:0.#} {y:0.#} {width:0.#} {height:0.#}");
    }

    [Fact]
    public void Children_stand_one_after_the_other_and_hidden_ones_take_no_space()
    {
        Rect a, b, hidden;
        var row = Show(Row(10, 5).Holds(a = Box(100), hidden = Box(300), b = Box(100, 80)).Pin(Place.TopLeft));
        // While the third box shows, b starts at 5 + 100 + 10 + 300 + 10 = 425. The highest child
        // sets the row's height, so a, 50 high beside 80, is centred at 5 + 15 = 20.
        Assert.Equal(("5 20 100 50", "425 5 100 80"), (PlaceOf(a), PlaceOf(b)));

        hidden.Object.Active = false;
        Play();
        Assert.Equal("115 5 100 80", PlaceOf(b));
        Assert.Equal(new Vector2(220, 90), row.RectOf().Size);

        b.Transform.ToFirst();
        Play();
        Assert.Equal(("5 5 100 80", "115 20 100 50"), (PlaceOf(b), PlaceOf(a)));
    }

    /// <summary>The header of a screen comes and goes with what is below it.</summary>
    [Fact]
    public void A_new_part_fills_its_place_even_when_its_surroundings_move_in_the_same_frame()
    {
        Component header, page;
        Rect part;
        Show(Column(0).Fill().Holds(header = Box(100, 80).Hidden(), Area().Grow().Holds(page = Area().Fill())));
        // Both changes come before a single frame, so one layout has to bring the page to 1080 -
        // 80 = 1000 and the new part with it.
        header.Object.Active = true;
        page.Holds(part = Area().Fill());
        Play();
        Assert.Equal("0 0 1920 1000", PlaceOf(part));
    }

    /// <summary>
    /// The growing box gets 600 - 2 * 10 - 2 * 50 = 480 in the column and 300 - 2 * 10 - 120 = 160
    /// in the row. Grid cells are (300 - 10) / 2 = 145 wide. A wrap hands out no free room, so
    /// there the growing box stays 0 wide.
    /// </summary>
    [Theory]
    [InlineData("column", "0 0 300 50", "0 60 120 50", "0 120 300 480")]
    [InlineData("row", "0 275 0 50", "10 275 120 50", "140 275 160 50")]
    [InlineData("grid", "0 0 145 295", "155 0 145 295", "0 305 145 295")]
    [InlineData("wrap", "0 0 0 50", "10 0 120 50", "140 0 0 50")]
    public void Free_room_is_shared_as_the_flow_says(string kind, string first, string second, string third)
    {
        var flow = kind switch
        {
            "column" => Column(10),
            "row" => Row(10),
            "grid" => Grid(2, gap: 10, cellHeight: 295),
            _ => Wrap(10),
        };
        Rect hugging = Area(height: 50), fixedWidth = Box(120), growing = Area(height: 50).Grow();
        if (kind == "grid") foreach (var rect in new[] { hugging, fixedWidth, growing }) rect.Hugging();
        Show(flow.Size(300, 600).Pin(Place.TopLeft).Holds(hugging, fixedWidth, growing));
        Assert.Equal([first, second, third], [PlaceOf(hugging), PlaceOf(fixedWidth), PlaceOf(growing)]);
    }

    /// <summary>
    /// The pinned badge takes no cell. As a third cell it would begin a second line and make the
    /// grid 50 + 10 + 50 = 110 high.
    /// </summary>
    [Fact]
    public void A_badge_after_the_last_cell_of_a_full_line_makes_a_grid_no_higher()
    {
        var grid = Show(Grid(2, cellWidth: 100, cellHeight: 50, gap: 10).Pin(Place.TopLeft).Holds(Box(100), Box(100), Box(20, 20).Pin(Place.TopRight)));
        Assert.Equal(new Vector2(210, 50), grid.RectOf().Size);
    }

    [Fact]
    public void In_a_narrow_row_only_what_gives_way_becomes_narrower()
    {
        Rect soft, name, tag, last;
        Show(Row(10).Size(300, 50).Pin(Place.TopLeft).Holds(
            soft = Row(0).Holds(name = Row(0).Holds(Box(160)).RectOf(), tag = Box(40)).RectOf(), Area(height: 50).Grow(), last = Box(150)));
        soft.GivesWay = name.GivesWay = true;
        Play();
        // The row wants 200 + 10 + 0 + 10 + 150 = 370 and has 300. The missing 70 come off soft,
        // and within it off name, 160 to 90, while tag keeps its 40.
        Assert.Equal(("0 0 130 50", "0 0 90 50", "90 0 40 50", "150 0 150 50"), (PlaceOf(soft), PlaceOf(name), PlaceOf(tag), PlaceOf(last)));
    }

    /// <summary>
    /// Four boxes need 4 * 50 + 3 * 10 = 230 and just fit. A fifth goes alone to the next line;
    /// with Evens the lines hold three and two, so the last one stands second, at 60.
    /// </summary>
    [Theory]
    [InlineData(5, false, "0 60")]
    [InlineData(5, true, "60 60")]
    [InlineData(4, true, "180 0")]
    public void Even_lines_share_what_does_not_fit_into_one(int count, bool evens, string last)
    {
        var boxes = Enumerable.Range(0, count).Select(static _ => Box(50, 50)).ToArray();
        Show(Wrap(10).With(flow => flow.Evens = evens).Width(230).Pin(Place.TopLeft).Holds(boxes));
        Assert.StartsWith(last, PlaceOf(boxes[^1]));
    }

    [Fact]
    public void A_wrapped_text_makes_its_panel_as_high_as_it_needs()
    {
        Label text;
        var panel = Show(Column(0, 20).Width(400).Pin(Place.TopLeft).Holds(text = Text("one", 20).Wrapped()));
        // A line is 1.25 times as high as its letters, and the panel leaves 20 free above and below.
        Assert.Equal(65, panel.RectOf().Height);

        text.Text = "a text that is much longer than the four hundred units that the panel has";
        panel.RectOf().LayOutNow();
        Assert.Equal(20 * 1.25f * text.LineCount + 40, panel.RectOf().Height);
        Assert.True(text.LineCount > 1);
    }

    [Fact]
    public void Anchors_follow_the_parent_and_a_width_can_be_set_alone()
    {
        Rect corner, filling;
        var parent = Show(Area(400, 200).Pin(Place.Middle).Holds(corner = Box(40, 40).Pin(Place.BottomRight, -10, 10), filling = Area().Fill(10, 20, 30, 40)));
        Assert.Equal(("350 150 40 40", "10 20 360 140"), (PlaceOf(corner), PlaceOf(filling)));

        parent.Width = 600;
        corner.Width = 80;
        Play();
        Assert.Equal(("510 150 80 40", "10 20 560 140"), (PlaceOf(corner), PlaceOf(filling)));
    }

    [Fact]
    public void Moving_the_transform_moves_the_rectangle_for_good()
    {
        Rect child;
        var parent = Show(Area(400, 200).Pin(Place.Middle).Holds(child = Box(40, 40).Pin(Place.TopLeft, 10, -10)));
        // The move has to survive the layout that the parent's new height sets off: the child
        // keeps 10 + 100 from the left and 10 from the top.
        child.Transform.LocalPosition += new Vector3(100, 0, 0);
        parent.Height = 300;
        Play();
        Assert.Equal("110 10 40 40", PlaceOf(child));

        // Under another parent it stays in the same place on the screen.
        var place = child.Transform.Position;
        child.Transform.SetParent(Canvas.Transform);
        Canvas.Rect.Changed();
        Play();
        Assert.Equal(0, Vector3.Distance(place, child.Transform.Position), 0.01f);
    }

    /// <summary>
    /// The tighter side of the window sets the scale, so that 1920 x 1080 units still fit. At 1024
    /// x 768 this is the width: 1920 / 1024 = 1.875, and 768 * 1.875 = 1440.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(2560, 1080, 2560, 1080)]
    [InlineData(1024, 768, 1920, 1440)]
    public void Every_corner_stays_in_reach_in_any_window(int width, int height, float unitsWide, float unitsHigh)
    {
        var clicks = 0;
        Vector2[] corners = [Place.TopLeft, Place.TopRight, Place.BottomLeft, Place.BottomRight];
        foreach (var corner in corners) Show(Button("x", () => clicks++).Pin(corner));
        Screen.Resize(width, height);
        Play(2);
        Assert.Equal(new Vector2(unitsWide, unitsHigh), Canvas.Rect.Size);
        foreach (var corner in corners)
            Click(Vector2.Clamp(corner * new Vector2(width, height), new Vector2(20), new Vector2(width, height) - new Vector2(20)));
        Assert.Equal(4, clicks);
    }
}
