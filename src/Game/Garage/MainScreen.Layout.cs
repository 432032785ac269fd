using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

public sealed partial class MainScreen
{
    /// <summary>Width of the column at the left: the daily doors, and what other parts of the game put below them.</summary>
    public const float DoorsWidth = 384;

    private const float DriveWidth = 310, DriveHeight = 108, PlaceWidth = 330, Gap = 14;
    private const float PlaceHeight = DriveHeight + 2 * (Gap + Theme.Touch);

    private readonly Image[] views = new Image[Destinations.All.Count];
    private Image chosen = null!;

    /// <summary>Where the invitation to a seasonal event may hang: below the offers, or beside the daily doors.</summary>
    private readonly Component[] previewParents =
    [
        Area(124, 124, "preview1").Pin(Place.TopRight, 0, -300), Area(124, 124, "preview2").Pin(Place.TopLeft, DoorsWidth + 22, -324),
    ];
    private ToggleGroup places = null!;
    private AnimatingNewMenu choice = null!;
    private Label make = null!, name = null!, rank = null!, place = null!;
    private Component car = null!, firstSteps = null!, training = null!;
    private Component? club;
    private WaitingSign waiting = null!;
    private Badge? done;

    private Component Layout() => Area(name: "Main").Fill().Holds(
        // Darkens the floor: its lines are white, and so are the letters before it.
        Shape(Theme.Ink.WithAlpha(0), name: "Dusk").Fill(-UiController.Side, 480, -UiController.Side, -UiController.Bottom)
            .With(static dusk => dusk.Bottom = Theme.Ink.WithAlpha(0.75f)),
        // This sign stands where the player's car will be, while the car is being built.
        waiting = WaitingSign.Make(84).Pin(Place.Middle, -60, 60),
        Column(22, across: Align.Start, name: "mainScreenBottomControls").Pin(Place.BottomLeft).Holds(
            car = Row(22, name: "Car").Holds(
                Row(0, (20, 2), Align.Middle, name: "Class").On(Theme.Accent, 6).Size(76, 76).With(static badge => badge.Object.Get<Image>()!.Lean = Theme.Lean)
                    .Holds(rank = Title(size: 56, color: Theme.Ink, align: Align.Middle)),
                Column(-10).Holds(make = Text().Shadowed(), name = Title(size: 76, name: "Car name").Shadowed())),
            Row(8, name: "Doors").Holds(
                Way(ScreenId.CarChoice, Icon.Car, "cars"),
                Way(ScreenId.Tuning, Icon.Wrench, "tuning"),
                Way(ScreenId.Details, Icon.Card, "cards"),
                Way(ScreenId.Extensions, Icon.Tools, "extensions")?.Width(164),
                Way(ScreenId.CarShop, Icon.Tag, "carShop"),
                Way(ScreenId.AvatarShop, Icon.Person, "wardrobe"),
                Way(ScreenId.Collections, Icon.Layers, "collections"),
                Way(ScreenId.Tasks, Icon.Check, "dailyTasks")?.Holds(done = Badge(0, Theme.Good)))),
        // What players look at every day.
        Column(12, name: "Daily doors").Pin(Place.TopLeft, 0, -324).Width(DoorsWidth).Holds(
            Row(12).Holds(
                Daily(ScreenId.DailyReward, Icon.Calendar, "dailyReward"),
                Daily(ScreenId.DailySpin, Icon.Turn, "dailySpin")),
            Row(12).Holds(
                Daily(ScreenId.Vip, Icon.Star, "vip")?.And<Component, VipMark>(),
                club = Daily(ScreenId.ClubMembership, Icon.Shield, "club"))),
        Row(Gap, across: Align.Stretch, name: "Way out").Pin(Place.BottomRight).Height(PlaceHeight).Holds(
            PlaceCard(),
            Column(Gap).Width(DriveWidth).Holds(
                // The lesson stands at the top, where the advice about it has room above.
                firstSteps = Button(" ", static () => SoloPlay.TryCourse(0), "firstSteps").Says("SkillsTest_0").Hidden(),
                MainButton(" ", Drive, "Drive").Says("drive").Height(DriveHeight),
                Button(" ", static () => UiController.instance!.SwitchScreen(ScreenId.RoomList), "Race").Says("playOnline"),
                training = Button(" ", static () => RoomListController.InsteadOfSearch(ModeWithBots.LoadindTraining, inOwnCar: false), "firstRace").Says("trainingRace"))),
        choice.menuPamel).Holds(previewParents);

    // Narrow enough for eight doors beside the buttons that lead to the road.
    private static Component? Way(int screen, string sign, string name) => Door.To(screen, sign, name)?.Width(132);

    // The doors of a row share its width, however many there are.
    private static Component? Daily(int screen, string sign, string name) => Door.To(screen, sign, name, isLow: true)?.Share();

    /// <summary>The card that shows where the next drive leads. Pressed, it offers the other places.</summary>
    private Component PlaceCard()
    {
        var card = CardButton(() => choice.MovePanelMenu(), "Places", padding: 0).Width(PlaceWidth);
        var arrow = Sign(Icon.Up, Theme.Small);
        choice = card.Object.Add<AnimatingNewMenu>(menu => (menu.Way, menu.Arrow, menu.menuPamel) = (new Vector2(0, -40), arrow.Transform, PlaceList()));
        return card.Holds(
            chosen = View().Fill(3, 3, 3, 3),
            Row(8, (16, 0), name: "Caption").On(Theme.Ink.WithAlpha(0.72f)).Fill(3, PlaceHeight - 51, 3, 3).Holds(
                place = Text(size: Theme.Small).Grow(), arrow));
    }

    private Rect PlaceList()
    {
        const int Columns = 3;
        const float CardWidth = PlaceWidth - 24, CardHeight = 196, Between = 10;
        places = Grid(Columns, CardWidth, CardHeight, Between).Object.Add<ToggleGroup>().Holds([.. Destinations.All.Index()
            .Select(entry => ChoiceCard(padding: 6, gap: 4, name: entry.Item.Scene).Holds(
                views[entry.Index] = View().Size(CardWidth - 12, CardHeight - 46),
                Text(size: Theme.Small, align: Align.Middle).Says(entry.Item.Text)))]);
        return Column(12, (12, 12), name: "Places").OnPanel().Width(CardWidth * Columns + Between * (Columns - 1) + 24)
            .Pin(Place.BottomRight, -DriveWidth - Gap, PlaceHeight + Gap)
            .Holds(Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says("whereTo"), places).RectOf();
    }

    private static Image View() => Picture(null, name: "View").With(static view => (view.Radius, view.KeepsShape) = (5, false)).Hidden();
}
