/*
 * Checks that a list with rows of different heights keeps its place while lines come, go or change
 * their height. The rows read their text from lines, so a test changes lines first, then tells the
 * list the same index and count, and then plays frames for the layout. The helpers measure on the
 * screen: offsets grow downwards, while the positions of rows fall below zero.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Tests.Engine.Ui;

/// <summary>A chat whose lines are one to six rows tall.</summary>
public class UnevenListTests : Interface
{
    private readonly List<string> lines = [.. Enumerable.Range(0, 300).Select(Line)];
    private readonly UnevenList<Label> list;
    /// <summary>
    /// Counts the rows that were built, to show that they are used again for other lines.
    /// </summary>
    private int made;

    public UnevenListTests() => list = Show(UnevenList(
        () =>
        {
            made++;
            return Text().Wrapped();
        },
        (row, index) => row.Text = lines[index], lines.Count).Size(600, 800).Pin(Place.Middle));

    /// <summary>
    /// The text repeats 1 to 11 times: number 0 gives 1, number 3 gives 1 + 21 % 11 = 11. The
    /// number in front makes each line unique, which finding a row by its text relies on.
    /// </summary>
    private static string Line(int number) => $"{number}: " + string.Concat(Enumerable.Repeat("who drives with me to the canyon? ", 1 + number * 7 % 11));

    [Fact]
    public void A_chat_stays_at_its_end_until_the_player_scrolls_up()
    {
        Assert.Equal(0, AwayFromEnd(), 0.5f);
        Say("new");
        Assert.Equal((0, true), (MathF.Round(AwayFromEnd()), list.IsAtEnd));

        Drag(list, 0, -300);
        // The list needs time to come to rest, or its own motion would look like a shift caused by
        // the new line.
        PlaySeconds(3);
        var read = PlaceOfMiddle();
        Say("unheard");
        Assert.Equal((read, false), (PlaceOfMiddle(), list.IsAtEnd));
        list.ToEnd();
        Say("heard");
        Assert.Equal(0, AwayFromEnd(), 0.5f);
        // More than 300 lines were served by at most 60 rows.
        Assert.InRange(made, 5, 60);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3000)]
    public void Lines_added_or_removed_above_do_not_move_the_line_being_read(float offset)
    {
        list.View.Offset = new Vector2(0, offset);
        Play(3);
        var read = PlaceOfMiddle();
        lines.InsertRange(0, Enumerable.Range(1000, 50).Select(Line));
        list.Insert(0, 50);
        Play(3);
        Assert.Equal(read, PlaceOfMiddle());
        // These are 20 of the 50 lines just added, so they too lie above the line being read.
        lines.RemoveRange(0, 20);
        list.Remove(0, 20);
        Play(3);
        Assert.Equal(read, PlaceOfMiddle());

        // And so on the whole way up, past lines whose height nobody knows yet.
        for (var i = 0; i < 100 && list.View.Offset.Y > 60; i++)
        {
            var before = PlaceOfMiddle();
            list.View.Offset -= new Vector2(0, 50);
            Play();
            // Scrolling up by 50 must move the line down by 50, even if a row above turns out
            // taller or lower than assumed. The tolerance covers the rounding in PlaceOfMiddle.
            Assert.Equal(before.Place + 50, PlaceOf(before.Line), 1f);
        }
    }

    [Fact]
    public void Rows_stand_close_in_any_width()
    {
        foreach (var width in (float[])[600, 350, 900])
        {
            // Another width breaks the lines anew and changes their heights, yet the list has to
            // stay at its end.
            list.Size(width, 800);
            Play(3);
            Assert.Equal(0, AwayFromEnd(), 0.5f);
            var rows = Rows().OrderByDescending(static row => row.Position.Y).ToArray();
            Assert.True(rows.Length > 3);
            // Each row starts one gap below the row above: one at -100 that is 50 tall, with a gap
            // of 4, puts the next at -154.
            for (var i = 1; i < rows.Length; i++)
                Assert.Equal(rows[i - 1].Position.Y - rows[i - 1].Height - list.Gap, rows[i].Position.Y, 0.1f);
        }
    }

    [Fact]
    public void Going_to_the_end_shows_its_lines_even_when_no_new_one_has_come()
    {
        list.View.Offset = default;
        Play(3);
        list.ToEnd();
        Play(3);
        Assert.True(list.RowOf(lines.Count - 1) is { Running: true });
        // A line put in far above must not pull the view away from the end.
        lines.Insert(50, "late");
        list.Insert(50);
        Play(3);
        Assert.True(list.RowOf(lines.Count - 1) is { Running: true });
        Assert.Equal(0, AwayFromEnd(), 0.5f);
    }

    private void Say(string line)
    {
        lines.Add(line);
        // The list has not counted the new line yet, so its Count is the index of that line.
        list.Insert(list.Count);
        Play(3);
    }

    /// <summary>
    /// Children that are switched off show no line and would spoil the measurements.
    /// </summary>
    private IEnumerable<Rect> Rows() => list.View.Content.Transform.Children.Where(static row => row.Object.Active).Select(static row => row.Object.Get<Rect>()!);

    /// <summary>From the last line's lower edge to that of the view.</summary>
    private float AwayFromEnd() => list.View.Content.Height - list.View.Rect.Height - list.View.Offset.Y;

    /// <summary>The line in the middle of the view, and how far below the view's upper edge it begins.</summary>
    private (string Line, int Place) PlaceOfMiddle()
    {
        // 400 is half the view's height of 800. The row whose upper edge is nearest to it wins,
        // since MaxBy takes the smallest distance with its sign turned.
        var row = Rows().MaxBy(row => -MathF.Abs(-row.Position.Y - list.View.Offset.Y - 400))!;
        var line = row.Object.Get<Label>()!.Text;
        return (line, (int)MathF.Round(PlaceOf(line)));
    }

    /// <summary>
    /// A row at -1250 with an offset of 1000 begins 250 below the view's upper edge. Single throws
    /// if the line is not shown or is shown twice.
    /// </summary>
    private float PlaceOf(string line) => -Rows().Single(row => row.Object.Get<Label>()!.Text == line).Position.Y - list.View.Offset.Y;
}
