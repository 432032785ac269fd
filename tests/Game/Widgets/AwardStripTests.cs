/*
 * Checks a row of award cards in two ways. PlaceOf is tried as plain arithmetic that turns a value
 * into a place along the cards, and a whole strip is shown on a canvas to see where it opens and
 * how many cards it creates.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

/// <summary>
/// With marks in the middle, 10 stands at 0.5 and 30 at 1.5, so 20 is halfway between them at 1.
/// From the last target on, the handle is at the right end, which is 3 for three cards.
/// </summary>
public class AwardStripTests : FreshGame
{
    /// <summary>Places are counted in cards. A target's mark stands at the left edge of its card, at 0, or in its middle, at 0.5.</summary>
    [Theory]
    [InlineData(0, 0.5f, 0)]
    [InlineData(5, 0.5f, 0.25f)]
    [InlineData(10, 0.5f, 0.5f)]
    [InlineData(20, 0.5f, 1)]
    [InlineData(59, 0, 1.966f)]
    [InlineData(60, 0.5f, 3)]
    [InlineData(999, 0, 3)]
    public void The_handle_stands_between_the_targets_as_the_value_does(long value, float markAt, float place) =>
        Assert.Equal(place, AwardStrip.PlaceOf(value, [10, 30, 60], markAt), 2);

    [Fact]
    public void A_track_may_begin_at_nothing_and_have_equal_targets()
    {
        Assert.Equal(0, AwardStrip.PlaceOf(0, [0, 0, 100], 0));
        // Both targets of 0 are already reached, so 50 lies halfway from mark 1 to mark 2. The
        // equal pair has no distance between its targets and must not be divided by.
        Assert.Equal(1.5f, AwardStrip.PlaceOf(50, [0, 0, 100], 0));
        Assert.Equal(0, AwardStrip.PlaceOf(50, [], 0));
    }

    [Fact]
    public void A_long_strip_opens_at_the_value_and_makes_only_the_cards_in_sight()
    {
        var made = 0;
        var strip = AwardStrip.Make(Make, static (card, step) => card.Text = $"{step}", 200).Size(1000, 300);
        Canvas.Create("canvas").Holds(strip);
        // The value 505 belongs to card 50, whose target is 500.
        strip.Show([.. Enumerable.Range(0, 100).Select(static step => step * 10L)], 505);
        PlaySeconds(1);
        Assert.Equal("50", strip.CardOf(50)!.Text);
        var card = strip.CardOf(50)!.Rect;
        // The card's middle is carried over into the coordinates of the view, because the card
        // moves with the strip and the view does not.
        var middle = strip.View.Transform.PointToLocal(card.Transform.PointToWorld(new Vector3(card.Middle, 0)));
        Assert.Equal(strip.View.Rect.Middle.X, middle.X, 1f);
        // Five cards of 200 fill the width of 1000, and a few more may stand ready at the edges.
        Assert.InRange(made, 5, 12);

        strip.ScrollTo(99);
        PlaySeconds(1);
        Assert.Equal("99", strip.CardOf(99)!.Text);
        Assert.Null(strip.CardOf(50));
        // The far end needs at most a few new cards, since those that left the view are used
        // again.
        Assert.InRange(made, 5, 14);

        Label Make()
        {
            made++;
            return Kit.Text();
        }
    }
}
