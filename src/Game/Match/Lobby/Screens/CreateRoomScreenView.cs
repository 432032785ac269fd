using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>A room for the player's clan: pictures of the maps to leaf through, a name, the seats.</summary>
[OnScreens(ScreenId.ClanRoomCreation)]
public sealed class CreateRoomScreenView : PassiveView<CreateRoomScreenView>
{
    private const float PictureWidth = 1040;
    private const int LongestName = 24;

    internal Label ClanName { get; private set; } = null!;
    internal Pages MapPreviews { get; private set; } = null!;
    internal ToggleGroup MapButtons { get; private set; } = null!;
    internal TextInput NameInput { get; private set; } = null!;
    internal SeatCount Capacity { get; private set; } = null!;
    internal Toggle CollisionToggle { get; private set; } = null!;
    internal Button CreateButton { get; private set; } = null!;

    internal void ShowMaps(IEnumerable<Maps> maps)
    {
        foreach (var map in maps)
        {
            MapPreviews.Add(LatePicture.Make(PictureWidth, PictureWidth * 9 / 16).With(picture => picture.Path = ModePlaces.PictureOf(map)));
            MapButtons.Holds(Choice(RoomTexts.Of(map.ToString()), name: map.ToString()));
        }
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        PresentedBy<CreateRoomScreenPresenter>();
        base.OnWake();
    }

    private Component Layout() => Row(24, across: Align.Stretch).Fill().Holds(
        Column(24, (0, 24), Align.Middle).OnPanel().Grow().Holds(
            (MapPreviews = Pages()).Height(PictureWidth * 9 / 16).With(static pages => pages.PageWidth = PictureWidth),
            MapButtons = Wrap(12, (32, 0), Align.Middle, "Maps").OneOf()),
        Column(20, (32, 24)).OnPanel().Width(640).Holds(
            ClanName = Title(color: Theme.Accent).With(static name => name.Plain = true),
            NameInput = TextInput(RoomTexts.Of("roomName"), maxLength: LongestName, name: "Name of the room"),
            Capacity = SeatCount.Make(),
            Line(),
            CollisionToggle = Toggle(" ", name: "Collisions").Says("collisionsOff"),
            Space(),
            CreateButton = MainButton("", name: "Create").Says("createRoom")));
}
