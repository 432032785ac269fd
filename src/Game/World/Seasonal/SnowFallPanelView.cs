using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.World.Seasonal;

/// <summary>
/// Announces a snowfall with presents or Santa: the panel counts the last seconds before it, says that it has begun, and in the end that it is over.
/// A small clock at the edge of the screen always shows the time until the snowfall begins or ends.
/// </summary>
public sealed class SnowFallPanelView : Component
{
    /// <summary>Seconds before the start in which the panel counts down.</summary>
    internal const int StartTiming = 15;

    internal const float SlideSeconds = 3, ShowSeconds = 0.5f, HideDelay = 3;

    private const float SlideDistance = 50, Width = 760;

    private Flow banner = null!;
    private Group group = null!, startedBack = null!;
    private Label title = null!, left = null!, right = null!;
    private TextPanelTMP clock = null!;
    private Tween? movement;
    private State state;
    private bool isCounting;

    /// <summary>What the panel tells. Until the next countdown, while it is hidden, the state is Timing, too.</summary>
    private enum State { Timing, Started, Ended }

    public bool IsShown => banner.Object.Active;

    /// <summary>Puts panel and clock on the screen of a match.</summary>
    public static SnowFallPanelView Make(UIObject hud)
    {
        var made = New<SnowFallPanelView>("Snowfall").Size(Width, 120).Pin(Place.Top, 0, -240).QuietOnRoad(0.9f, 0.75f);
        made.clock = TextPanelTMP.Make("Time to the snowfall", Icon.Gift, "snowfallPresents");
        hud.rightTopLabels.Holds(made.clock);
        Current<SnowFallPanelView>.It = made;
        hud.gameUI.Get<Rect>()!.Holds(made.Holds(made.Layout()));
        return made;
    }

    /// <param name="remain">Seconds until the snowfall begins, or until it ends.</param>
    public void UpdateRemain(int remain, bool isStarted)
    {
        clock.SetActive(true);
        clock.SetSign(Icon.Gift, isStarted ? Theme.Gold : Theme.Muted);
        clock.SetText(UIObject.CachedNiceTime(remain));
        if (state != State.Timing || isStarted || remain > StartTiming) return;
        if (!isCounting)
        {
            isCounting = true;
            Say("snowfallSoon", "snowfallBeginsIn");
            startedBack.Alpha = 0;
            SlideIn();
        }
        right.Text = UIObject.CachedNiceTime(remain);
    }

    /// <param name="withSanta">Whether Santa comes in place of the presents.</param>
    public void OnActivityStarted(bool withSanta = false)
    {
        if (state != State.Timing) return;
        state = State.Started;
        Say(withSanta ? "santaArrives" : "snowfallStarted", withSanta ? "santaArrivesInfo" : "snowfallStartedInfo");
        Put(height: 0, alpha: 1);
        movement = new Sequence(this).Append(Tween.Run(ShowSeconds, t => startedBack.Alpha = t)).Pause(HideDelay).Append(Away()).Call(Rest);
    }

    public void OnActivityEnded(bool withSanta = false)
    {
        if (state != State.Timing) return;
        state = State.Ended;
        Say(withSanta ? "santaLeft" : "snowfallEnded", withSanta ? "santaLeftInfo" : "snowfallEndedInfo");
        startedBack.Alpha = 0;
        SlideIn();
        movement = new Sequence(this).Append(movement!).Pause(HideDelay).Append(Away()).Call(Rest);
    }

    protected override void OnDestroyed() => clock.Alive()?.Object.Destroy();

    // Hides the panel until the next countdown.
    private void Rest()
    {
        (state, isCounting) = (State.Timing, false);
        banner.Object.Active = false;
    }

    private void Say(string caption, string text)
    {
        (title.Text, left.Text, right.Text) = (Find(caption), Find(text), "");

        static string Find(string key) => LocalizationService.Instance.GetTextByKey(key);
    }

    private void SlideIn()
    {
        Put(-2 * SlideDistance, alpha: 0);
        movement = Tween.Run(SlideSeconds, t => Move(-2 * SlideDistance * (1 - t), Math.Min(3 * t, 1)), this).With(Ease.OutCubic);
    }

    private Tween Away() => Tween.Run(SlideSeconds, t => Move(-SlideDistance * t, 1 - t)).With(Ease.InCubic);

    private void Put(float height, float alpha)
    {
        movement?.Stop();
        banner.Object.Active = true;
        Move(height, alpha);
    }

    private void Move(float height, float alpha)
    {
        banner.RectOf().Position = new Vector2(0, height);
        group.Alpha = alpha;
    }

    private Component Layout() => banner = Row(20, new Edges(34, 16, 40, 16), name: "Banner").On(Theme.Panel, Theme.CardRadius).Pin(Place.Middle).Hidden()
        .With(back =>
        {
            group = back.Object.Add<Group>();
            back.Object.Get<Image>()!.Lean = Theme.Lean;
        })
        .Holds(
            startedBack = Shape(Color.White, Theme.CardRadius, "Lit").With(static lit => (lit.Color, lit.Bottom, lit.Lean) = (Color.Hex("#2C6BE6"), Color.Hex("#123A8C"), Theme.Lean))
                .Fill().Object.Add<Group>(),
            Sign(Icon.Gift, Theme.Title, Theme.Gold),
            Column(2).Holds(title = Title("", Theme.Caption), left = Text("", Theme.Normal, Theme.Silver)),
            right = Title("", Theme.Title, Theme.Gold));
}
