/*
 * Builds the news screen with one page and one mark for each piece of news, in the same order, so
 * that one index finds both. Make opens no page: ShowUpdateLog does that, and needs at least one
 * piece of news, as it starts with page 0. The closing button and the last one both switch the
 * object off, and OnDisabled then drops the pictures and raises OnClosed.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

public partial class UpdateLogController
{
    private Component pageContainer = null!;
    private UpdateLogPage[] updatePages = [];
    /// <summary>
    /// Show colours these up to and including the current page: on the second of three, two are
    /// lit.
    /// </summary>
    private Image[] pageMarks = [];
    private Button nextPageButtonGO = null!;
    private Button previousPageButtonGO = null!;
    private Component farewell = null!;
    /// <summary>
    /// Borrows the last page's picture in NextPage, and is emptied together with the pages.
    /// </summary>
    private Image farewellPicture = null!;
    private Button letsgoGO = null!;

    public static UpdateLogController Make(IReadOnlyList<UpdateLogNews> news)
    {
        var made = New<UpdateLogController>("UpdateLog").Fill();
        made.updatePages = [.. news.Select(Page)];
        made.pageMarks = [.. news.Select(static (_, page) => Shape(Theme.Line, 2, $"mark{page}").Size(64, 8).With(mark => mark.Lean = Theme.Lean))];
        // Later children are drawn over earlier ones, so the buttons lie over the pages. Show
        // moves a page to the end only within its container, which keeps it below them.
        return made.On(Theme.Ink, catches: true).Holds(
            made.farewell = Area(name: "farewell").Fill().Holds(
                made.farewellPicture = Background(),
                Shape(Theme.Ink.WithAlpha(0.55f), name: "shade").Fill(),
                Title(size: Theme.Big, align: Align.Middle).Says("updateLogEnd").Pin(Place.Middle, 0, 110)).Hidden(),
            made.pageContainer = Area(name: "pages").Fill().Holds([.. made.updatePages]),
            Row(12, name: "scrollbar").Pin(Place.Bottom, 0, 84).Holds([.. made.pageMarks]),
            made.previousPageButtonGO = Button("", made.PreviousPage, "previousPage").Says("updateLogBack").Height(Theme.MainTouch)
                .Pin(Place.BottomLeft, 80, 48),
            made.nextPageButtonGO = MainButton("", made.NextPage, "nextPage").Says("updateLogNext").Pin(Place.BottomRight, -80, 48),
            IconButton(Icon.Close, () => made.Object.Active = false, "Close news").AsBack().Pin(Place.TopRight, -48, -40),
            made.letsgoGO = MainButton("", () => made.Object.Active = false, "letsgo").Says("updateLogGo").Pin(Place.Middle, 0, -40).Hidden());
    }

    /// <summary>
    /// Starts without a picture; a page loads its own when it is shown.
    /// </summary>
    private static Image Background() => Picture(null, name: "background").Fill().With(static picture => picture.Covers = true);

    private static UpdateLogPage Page(UpdateLogNews news, int index)
    {
        // Show slides the words to this same distance, so they come to rest where they are pinned
        // here: the headline goes from 170 to 120.
        const float Left = UpdateLogPage.TextLeft;
        var page = New<Rect>($"page{index}").Fill().Object.Add<UpdateLogPage>();
        // The group sits on the page's own object, so fading it takes picture, shade and words
        // along.
        page.Group = page.Object.Add<Group>();
        return page.Holds(
            page.BackgroundImage = Background(),
            Shape(Theme.Ink, name: "shade").Fill().With(shade =>
            {
                (shade.Color, shade.Bottom) = (Theme.Ink.WithAlpha(0), Theme.Ink.WithAlpha(0.94f));
                // The shade covers the lower 60 percent of the page and darkens from clear to
                // nearly opaque towards the bottom, behind the words.
                shade.Rect.AnchorMax = new Vector2(1, 0.6f);
            }),
            page.Title = Title("", Theme.Big, name: "title").Says(news.Title).Pin(Place.BottomLeft, Left, 270),
            page.Text = Text("", Theme.Caption, Theme.Muted, name: "text").Wrapped().Says(news.Text).Pin(Place.BottomLeft, Left, 170).Width(1200));
    }
}
