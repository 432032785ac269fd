using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

internal sealed partial class RoomListPage
{
    private RoomTypeButton[] modeButtons = [];
    private ToggleGroup modes = null!;
    private Scroll modeShelf = null!;
    private TextInput nameFilter = null!;
    private SelectiveDropdown mapFilter = null!;
    private Engine.Ui.ListView<RoomRow> list = null!;
    private Component filters = null!, emptyNote = null!, aloneNote = null!;
    private Label aboutText = null!, emptyText = null!, onlineCountLabel = null!;
    private Button playButton = null!, createButton = null!;

    private Component Layout()
    {
        modeButtons = [.. ModePlaces.Offered.Select(RoomTypeButton.Make)];
        return Column(24).Fill().Holds(
            Row(24, across: Align.Stretch).Grow().Holds(
                Column().Width(RoomTypeButton.Width + 32).Holds(
                    modeShelf = Scroll(modes = Column(10, 4, name: "Modes").OneOf(ChooseMode).Holds(modeButtons)).Grow()),
                Column(16, 24).OnPanel().Grow().Holds(
                    filters = Filters(),
                    Area().Grow().Holds(
                        (list = List(RoomRow.Make, (row, place) => row.Show(rooms[place]), rowHeight: RoomRow.Height, name: "Room list")).View.Fill(),
                        emptyNote = Column(12, across: Align.Middle).Pin(Place.Middle).Holds(
                            Sign(Icon.Road, Theme.Big, Theme.Disabled),
                            aboutText = Text(align: Align.Middle),
                            emptyText = Text(color: Theme.Muted, align: Align.Middle).Wrapped().With(static text => text.RectOf().MaxWidth = 1100)),
                        aloneNote = AloneNote.Make().Hidden()))),
            Row(24).Holds(
                ConnectionDropdown.Make().Width(RoomTypeButton.Width).Height(Theme.MainTouch),
                onlineCountLabel = Text(name: "Online").Shadowed().With(static text => (text.Outline, text.OutlineWidth) = (Theme.Ink, 4)).Grow(),
                createButton = Button("", ways.OnCreateRoomClicked, "Create a room").Says("createRoom").Width(340).Height(Theme.MainTouch),
                playButton = MainButton("", ways.OnPlayClicked, "Play").Says("play").Width(420)));
    }

    private Component Filters() => Row(12).Holds(
        nameFilter = TextInput(RoomTexts.Of("searchByName"), name: "Room name").Grow().With(field => field.Changed.Bind(text => Narrow(filter with { Name = text }))),
        (mapFilter = SelectiveDropdown.Make([""], name: "Map")).Width(240)
            .With(choice => choice.OnParamChanged.Bind(place => Narrow(filter with { Map = place == 0 ? null : maps[place - 1] }))),
        SelectiveDropdown.Make([RoomTexts.Of("allClasses"), .. Enum.GetNames<CarClass>()], name: "Class").Width(260)
            .With(choice => choice.OnParamChanged.Bind(place => Narrow(filter with { Class = ClassAt(place) }))),
        Choice("", filter.HidesFull, HideFull, "Free seats").Says("freeSeats"),
        Choice("", filter.HidesLocked, isOn => Narrow(filter with { HidesLocked = isOn }), "No password").Says("noPassword"));

    private void ChooseMode(int place)
    {
        ways.SetGameType(modeButtons[place].gameType);
        // If the mode was refused, the mark goes back to the one that stays chosen.
        modes.SetSilently(Array.FindIndex(modeButtons, static button => button.gameType == RoomListController.currentGameType));
    }
}
