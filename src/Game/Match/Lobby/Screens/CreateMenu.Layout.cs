using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

internal sealed partial class CreateMenu
{
    private const float MapWidth = 340, RouteSide = 200, CourseWidth = 336;
    private const int LongestName = 24, LongestPassword = 24;

    private ToggleGroup mapCards = null!, routeCards = null!;
    private Component routeSection = null!, classRow = null!;
    private Label modeText = null!, classText = null!;
    private SeatCount seats = null!;
    private TextInput nameInput = null!, passwordInput = null!;
    private Toggle passwordToggle = null!, collisionToggle = null!, premiumToggle = null!;
    private RangeSlider classSlider = null!;

    private Component Layout() => Row(24, across: Align.Stretch).Fill().Holds(
        Column(0, new Edges(24, 8, 8, 8)).OnPanel().Grow().Holds(Scroll(Column(16, (0, 16)).Holds(
            modeText = Title(color: Theme.Accent),
            Title(size: Theme.Caption).Says("map"),
            mapCards = Wrap(16, name: "Maps").With(static maps => maps.Across = Align.Stretch).OneOf(ChangeMapInCreateMenu),
            routeSection = Column(16).Holds(
                Title(size: Theme.Caption).Says("route"),
                routeCards = Wrap(16, name: "Routes").OneOf()))).Grow()),
        Column(20, (32, 24)).OnPanel().Width(640).Holds(
            Scroll(Column(18, new Edges(0, 0, 12, 0)).Holds(
                nameInput = TextInput(RoomTexts.Of("roomName"), maxLength: LongestName, name: "Name of the room").With(static field => field.OffersText = true),
                seats = SeatCount.Make(),
                Line(),
                classRow = Column(18).Holds(
                    Column(0).Holds(
                        Row().Holds(Text().Says("carClasses").Grow(), classText = Title(size: Theme.Caption, color: Theme.Accent)),
                        classSlider = RangeSlider((int)CarClass.D, (int)CarClass.S, ((int)CarClass.D, (int)CarClass.S), SetClasses, whole: true,
                            name: "Classes")),
                    Line()),
                passwordToggle = Toggle(" ", false, ShowPassword, "Password").Says("withPassword"),
                passwordInput = TextInput(RoomTexts.Of("password"), maxLength: LongestPassword, name: "Password of the room").Hidden(),
                collisionToggle = Toggle(" ", false, ExplainCollisions, "Collisions").Says("collisionsOff"),
                premiumToggle = Toggle(" ", false, CheckPremium, "Members only").Says("membersOnly"))).Grow(),
            MainButton("", CreateRoom, "Create").Says("createRoom")));

    /// <param name="games">What is played there, where that is not the same on all maps.</param>
    private static Component MapCard(Maps map, string games) => ChoiceCard(padding: 8, gap: 4, name: map.ToString()).Holds(
        LatePicture.Make(MapWidth, MapWidth * 9 / 16, radius: 5).With(picture => picture.Path = ModePlaces.PictureOf(map)),
        Title(size: Theme.Caption).Says(map.ToString()),
        games.Length == 0 ? null : Text(games, Theme.Small, Theme.Muted).Wrapped().Width(MapWidth));

    private Component RouteCard(Maps map, int route)
    {
        var laps = ModePlaces.LapsOf(map, route);
        return ChoiceCard(padding: 8, gap: 0, name: $"Route {route + 1}").Holds(
            LatePicture.Make(RouteSide, RouteSide, radius: 5).With(picture => picture.Path = mode.PictureOf(map, route)),
            Text($"{RoomTexts.Of("route")} {route + 1}"),
            Text(laps > 1 ? $"{laps} {RoomTexts.Of("laps")}" : RoomTexts.Of("oneWay"), Theme.Small, Theme.Muted));
    }

    /// <summary>For a mode that has courses of its own, with names and records, in place of the map's routes.</summary>
    private Component CourseCard(Maps map, int course) => ChoiceCard(padding: 8, gap: 0, name: $"Route {course + 1}").Holds(
        LatePicture.Make(CourseWidth, CourseWidth * 9 / 16, radius: 5).With(picture => picture.Path = mode.PictureOf(map, course)),
        Title(mode.PlaceOf(map, course), Theme.Normal),
        Text(mode.RecordOf(map, course), Theme.Small, Theme.Muted));
}
