using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

public sealed partial class EventPassPanel
{
    private const float CardWidth = 268, CardHeight = 430;

    private AwardStrip<AwardCard> strip = null!;
    private ScreenGround ground = null!;
    private Label star = null!;
    private Component page = null!, pause = null!, offer = null!;
    private Label title = null!, time = null!, how = null!, pauseText = null!;
    private RollingNumber points = null!;
    private Button watchAds = null!, buyPoints = null!, play = null!;
    private Sparks sparks = null!;

    private Component Layout() => Area(name: "Event").Fill().Holds(
        page = Column(Theme.Gap, name: "Pass").Fill().Holds(
            Row(28, name: "Heading").Height(178).Holds(
                Column(4, along: Align.Middle).Grow().Holds(
                    title = Title(size: 76, name: "Event's name").Shadowed(),
                    time = Text(color: Theme.Text).Shadowed(),
                    how = Text(size: Theme.Small).Shadowed()),
                sparks = Sparks(),
                Row(14, (28, 0), name: "Points").OnPanel().Height(84).Holds(
                    star = Sign(Icon.Star), points = Number(0, Theme.Title))),
            strip = AwardStrip.Make(static () => AwardCard.Make(CardWidth, CardHeight), Fill, CardWidth).Height(CardHeight + AwardStrip.BelowCards),
            // All buttons have the same height, and are aligned at the top because the offer has a line of text below its button.
            Row(20, across: Align.Start, name: "Ways to points").Height(120).Holds(
                watchAds = Button("", EventService.WatchAds, "Watch an advert").Height(Theme.MainTouch),
                buyPoints = Button("", () => this.Holds(PointsWindow.Make()), "Buy points").Height(Theme.MainTouch).Says("buyEventPoints"),
                Space(),
                offer = PassOffer.Make(Tokens.EventPass, "buyEventPass", static () => UiController.instance?.SwitchScreen(ScreenId.EventPass)),
                play = MainButton("", Play, "Play").Says("playEvent"))),
        pause = Column(20, 60, Align.Middle, name: "Pause").OnPanel().Width(820).Pin(Place.Middle).Holds(
            Sign(Icon.Calendar, Theme.Big, Theme.Event), pauseText = Title(size: Theme.Caption, align: Align.Middle).Wrapped()));

    // Each event has its place and its colours.
    private void Dress()
    {
        var look = Config.Of(shownEvent);
        strip.Color = look.Main;
        (title.Color, points.Color, star.Color) = (look.Main, look.Main, look.Main);
        ground.Show(look.Deep.WithAlpha(0.5f), look.Deep.WithAlpha(0.96f), $"PlacePictures/{look.Place}");
    }
}
