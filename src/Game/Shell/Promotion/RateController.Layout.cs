/*
 * Builds the pages of the rating question and ties their buttons to the answers. Create puts the
 * dialog on a canvas and offers it whenever the garage switches to its main screen; Show then
 * opens the question. Make creates the stars before the pages, since the first page takes them in.
 * A press on a star goes through SetRate to the feedback or the thank-you page, and OpenPage swaps
 * the pages.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Promotion;

public sealed partial class RateController
{
    private Component mainRateObj = null!;
    private Component feedbackObj = null!;
    private Component thankYouObj = null!;
    private TextInput feedbackIF = null!;
    /// <summary>
    /// Runs parallel to starButtons: the sign at index i lies in the button at index i, which gives
    /// i + 1 stars.
    /// </summary>
    private Label[] starsImages = [];
    private Button[] starButtons = [];

    /// <summary>For a garage: the player may be asked whenever he comes back to its main screen.</summary>
    public static void Create(IGarageScreens screens)
    {
        var made = Make();
        Canvas.Create("Rate", 2).Holds(made);
        // CanShow is handed over, not called here, because a yes from it resets the counts of
        // play. Calling it just to look would use up the occasion to ask.
        screens.Switched.Add(made, (screen, _) =>
        {
            if (screen == ScreenId.Main) screens.Offer(CanShow, made.Show);
        });
    }

    public static RateController Make()
    {
        var made = New<RateController>("Rate").Fill();
        made.starsImages = [.. Enumerable.Range(0, BestRate).Select(static _ => Sign(Icon.Star, 88, Theme.Line, "star"))];
        made.starButtons = [.. made.starsImages.Select((star, i) => made.StarButton(star, i + 1))];
        return made.On(Theme.Ink.WithAlpha(0.62f), catches: true).Holds(
            made.mainRateObj = Page("mainRate", "rateTitle", "rateText",
                Row(12, along: Align.Middle).Holds(made.starButtons),
                Row(20).Holds(
                    Button("", made.DontAsk, "rateNever").Says("rateNever").Share(),
                    Button("", made.Later, "rateLater").Says("rateLater").AsBack().Share())).Hidden(false),
            made.feedbackObj = Page("feedback", "feedbackTitle", "feedbackText",
                made.feedbackIF = TextBox(name: "feedbackIF"),
                Row(20).Holds(
                    Button("", made.Cancel, "feedbackBack").Says("updateLogBack").Height(Theme.MainTouch).AsBack().Share(),
                    MainButton("", made.SendFeedback, "feedbackSend").Says("send").Share())),
            made.thankYouObj = Page("thankYou", "thankYouTitle", "thankYouText",
                OrvoSettings.Instance.storePage.Length > 0 ? Button("", made.GoToMarketplace, "rateStore").Says("rateStore") : null,
                MainButton("", made.ContinueGame, "rateContinue").Says("continue"))).Hidden();
    }

    /// <summary>
    /// A page starts hidden, so Make has to reveal the first one itself. The content may hold null,
    /// as it does for the store button when no store page is set.
    /// </summary>
    private static Component Page(string name, string title, string text, params ReadOnlySpan<Component?> content) =>
        Column(28, (72, 56)).OnPanel().Width(900).Pin(Place.Middle).Appears().Named(name).Holds(
            Title(align: Align.Middle).Says(title),
            Text(color: Theme.Muted, align: Align.Middle).Wrapped().Says(text)).Holds(content).Hidden();

    private Button StarButton(Label star, int stars) => CardButton(() => SetRate(stars), $"star{stars}", padding: 8).Size(128, 128).Holds(star);

    // All stars up to the one that the player is about to press light up.
    protected override void OnFrame()
    {
        // With the pointer on the third star this is 2, so indexes 0 to 2 turn gold. It is -1 when
        // no star is chosen, which leaves them all dim. Focus counts only while it is shown.
        var last = Array.FindLastIndex(starButtons, static star => star.IsHovered || Focus.IsShown && Focus.Current == star);
        for (var i = 0; i < starsImages.Length; i++) starsImages[i].Color = i <= last ? Theme.Gold : Theme.Line;
    }

    private void OpenPage(Component page)
    {
        foreach (var each in new[] { mainRateObj, feedbackObj, thankYouObj }) each.Object.Active = each == page;
    }
}
