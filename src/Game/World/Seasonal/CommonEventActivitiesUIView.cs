/*
 * Shows two figures for the season's points: a count that is overwritten with the session's total,
 * and a panel whose sum starts again from zero once it has faded out. Make builds both on the
 * driving screen; after that EventActivitiesManager passes in the new total and then the points
 * gained. A gain either starts the routine Live, which fades the panel in, waits and fades it out,
 * or only moves the deadline shownUntil for which a running Live waits. Collected ties these
 * together: above zero it means that a panel is due or visible, and End sets it back.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.World.Seasonal;

/// <summary>
/// Points for the season's event on the driving screen: a count of all since the player entered the map, and a panel that appears with a gain, adds
/// up the gains that follow soon, and turns gold when the sum is large.
/// </summary>
public sealed class CommonEventActivitiesUIView : Component
{
    /// <summary>The sum from which the panel is gold.</summary>
    public const int GoldStateTarget = 25;

    private const float ShowAnimationDuration = 0.5f, ShowLastCollectedDuration = 0.5f, HideAnimationDuration = 3, ShowPointsDuration = 3;
    private const float SecondsOfStar = 1, SecondsOfStarFade = 0.5f, StarSize = 190;
    /// <summary>
    /// The two heights lie 160 units apart, so the panel needs 0.4 seconds from one to the other.
    /// </summary>
    private const float Height = -212, HeightBelowNews = -372, UnitsPerSecond = 400;
    private static readonly Vector2 LastPlace = new(0, -112), LastPointsOffset = new(0, -50);

    private TextPanelTMP count = null!;
    private Component panel = null!, lastRow = null!;
    private Group group = null!, lastGroup = null!, starGroup = null!;
    private Label total = null!, last = null!;
    private Component shine = null!;
    private Routine? life;
    private double shownUntil;
    private bool isLeaving, isGold;

    /// <summary>The sum on the panel; 0 while it is hidden.</summary>
    public int Collected { get; private set; }

    /// <summary>The last gain's name and points.</summary>
    public string LastPoints => last.Text;

    /// <summary>
    /// Only the inner panel is hidden at first: the view itself must stay active, since Begin
    /// starts Live only while it is Running.
    /// </summary>
    public static CommonEventActivitiesUIView Make(UIObject hud)
    {
        var made = New<CommonEventActivitiesUIView>("Season points").Size(560, 190).Pin(Place.Top, 0, Height);
        var color = Passes.Now.RunningEvent is { Event: var running } ? OrvoSettings.Instance.EventViewConfig.Of(running).Main : Theme.Event;
        made.Holds(made.panel = Area(name: "Panel").Fill().Hidden().Holds(
            made.shine = Shape(Theme.Gold.WithAlpha(0.45f), 60, "Shine").With(static light => light.Soft = 60).Size(380, 160).Pin(Place.Top, 0, 28),
            Shape(HudLook.Glass, Theme.CardRadius, "Plate").With(static plate => plate.Lean = Theme.Lean).Size(300, 104).Pin(Place.Top),
            Area(name: "Star").Size(StarSize, StarSize).Pin(Place.Top, 0, 43).With(star => (made.starGroup = star.Object.Add<Group>()).Alpha = 0).Holds(
                Sign(Icon.Star, StarSize, Theme.Gold.WithAlpha(0.45f)).Pin(Place.Middle)),
            made.total = Title("0", Theme.Big, Theme.Text, Align.Middle, "Sum").Shadowed().Size(300, 104).Pin(Place.Top),
            made.lastRow = Area(name: "Last").Size(560, 50).Pin(Place.Top, LastPlace.X, LastPlace.Y).Holds(
                made.last = Title("", Theme.Caption, Theme.Text, Align.Middle).Shadowed().Fill())));
        (made.group, made.lastGroup) = (made.panel.Object.Add<Group>(), made.lastRow.Object.Add<Group>());
        hud.gameUI.Get<Rect>()!.Holds(made);
        hud.rightTopLabels.Holds(made.count = TextPanelTMP.Make("Season", Icon.Star, "eventStars"));
        made.count.SetSign(Icon.Star, color);
        made.count.SetActive(true);
        made.UpdateCollectedSeasonPointsInSession(0);
        return made;
    }

    public void UpdateCollectedSeasonPointsInSession(int points) => count.SetText(points.ToString(CultureInfo.InvariantCulture));

    public void NotifySeasonPointsCollected(int points, SeasonPointsSource source)
    {
        // Must be read before the sum grows and before Begin clears isLeaving. A gain during the
        // fade-out keeps the old sum: with 8 on the leaving panel, 3 more bring it back with 11 in
        // both texts.
        var isNew = Collected == 0 || isLeaving;
        Collected += points;
        // Live compares the clock with this while it waits, so a gain two seconds into the wait
        // moves the fade-out to five seconds after the wait began.
        shownUntil = Clock.Time + ShowPointsDuration;
        // A panel that comes back begins with the whole sum.
        last.Text = $"{NameOf(source)} +{(isNew ? Collected : points)}";
        total.Text = Collected.ToString(CultureInfo.InvariantCulture);
        if (isNew) Begin();
        GildLargeSum(withStar: !isNew);
        // Two gains within half a second would otherwise have two tweens writing to one row. The
        // new tween lifts the row from -162 to -112 while it fades in.
        Tween.StopAll(lastGroup);
        Tween.Run(ShowLastCollectedDuration, t => (lastGroup.Alpha, lastRow.RectOf().Position) = (t, LastPlace + LastPointsOffset * (1 - t)), lastGroup).With(Ease.OutCubic);
        total.Pulse(1.2f);
    }

    // Points that came while another screen hid the road are shown when the road is back.
    protected override void OnEnabled()
    {
        if (Collected > 0) Begin();
    }

    protected override void OnDisabled()
    {
        // A sum that was already fading is dropped, so OnEnabled finds 0 and shows nothing. One
        // that was not yet leaving is kept and gets a whole new showing.
        if (isLeaving) End();
    }

    // The snowfall's panel appears in the same place, so this one moves below it meanwhile.
    protected override void OnFrame()
    {
        var (rect, wanted) = (this.RectOf(), Current<SnowFallPanelView>.It is { IsShown: true } ? HeightBelowNews : Height);
        if (rect.Position.Y != wanted) rect.Position = new Vector2(0, Maths.MoveTowards(rect.Position.Y, wanted, UnitsPerSecond * Clock.FrameTime));
    }

    private static string NameOf(SeasonPointsSource source) => source switch
    {
        SeasonPointsSource.ChristmasTree => Say("christmasTreePoint"),
        SeasonPointsSource.SnowMan => Say("snowManPoint"),
        SeasonPointsSource.Gift => Say("giftPoint"),
        _ => "",
    };

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void Begin()
    {
        // An old Live left running would reach End and set the new sum to 0.
        life?.Stop();
        isLeaving = false;
        if (Running) life = StartRoutine(Live());
    }

    private void End() => (panel.Object.Active, isLeaving, isGold, Collected) = (false, false, false, 0);

    private IEnumerator Live()
    {
        panel.Object.Active = true;
        // The fade-out of a stopped Live may still be under way, and would work against this
        // fade-in.
        Tween.StopAll(group);
        yield return group.FadeTo(1, ShowAnimationDuration);
        // Counted anew, so that the three seconds begin when the panel is fully visible.
        shownUntil = Clock.Time + ShowPointsDuration;
        while (Clock.Time < shownUntil) yield return null;
        isLeaving = true;
        yield return group.FadeTo(0, HideAnimationDuration);
        End();
    }

    /// <param name="withStar">Whether a star bursts behind the sum when it turns gold.</param>
    private void GildLargeSum(bool withStar)
    {
        // The star comes only as the sum crosses the target: 20 and then 10 make 30 and burst,
        // while a first gain of 30 is gold at once without a star.
        var wasGold = isGold;
        isGold = Collected >= GoldStateTarget;
        shine.Object.Active = isGold;
        total.Color = last.Color = isGold ? Theme.Gold : Theme.Text;
        if (isGold && !wasGold && withStar) Burst();
        else if (!isGold) starGroup.Alpha = 0;
    }

    private void Burst()
    {
        var star = starGroup.Transform;
        Tween.StopAll(starGroup);
        starGroup.FadeTo(1, SecondsOfStarFade);
        // Growing and shrinking write the same scale, so the second tween is made only when the
        // first is done.
        Tween.Run(SecondsOfStar, t => star.LocalScale = new Vector3(new Vector2(t), 1), starGroup).With(Ease.OutBack)
            .Then(() => Tween.Run(SecondsOfStarFade, t => (star.LocalScale, starGroup.Alpha) = (new Vector3(new Vector2(1 - t), 1), 1 - t), starGroup).After(SecondsOfStar));
    }
}
