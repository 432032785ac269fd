using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>The room before the match: what will be driven, who is there, and what is waited for.</summary>
[OnScreens(ScreenId.Room)]
internal sealed class RoomLobby : Component
{
    private const int MostSeats = 10;
    private const float PictureWidth = 860, RouteSide = 250;

    private readonly PlayerInRoom[] seats = new PlayerInRoom[MostSeats];
    private LatePicture previewInRoom = null!, pathConfigInRoom = null!;
    private Label roomNameText = null!, roomGameTypeText = null!, roomMapText = null!, lapsText = null!, aboutText = null!, rulesText = null!, roomPlayersCountText = null!;
    private Label state = null!, record = null!;
    private Component passwordIcon = null!, startButton = null!;

    private static RoomClient Client => RoomClient.Current;

    protected override void OnWake()
    {
        for (var i = 0; i < MostSeats; i++) seats[i] = PlayerInRoom.Make();
        this.Holds(Layout());
    }

    protected override void OnEnabled()
    {
        Client.PlayerArrived += ShowPlayers;
        Client.PlayerLeft += ShowPlayers;
        Client.PlayerPropertiesChanged += ShowPlayers;
        Client.MasterChanged += ShowPlayers;
        Client.RoomLeft += OnRoomLost;
        Client.Disconnected += OnDisconnected;
        if (Client.Room is { } room) Show(RoomModel.Of(room));
        ShowPlayers();
    }

    protected override void OnDisabled()
    {
        Client.PlayerArrived -= ShowPlayers;
        Client.PlayerLeft -= ShowPlayers;
        Client.PlayerPropertiesChanged -= ShowPlayers;
        Client.MasterChanged -= ShowPlayers;
        Client.RoomLeft -= OnRoomLost;
        Client.Disconnected -= OnDisconnected;
    }

    protected override void OnFrame()
    {
        if (Client.Room is not { } room) return;
        var start = PhotonConnectManager.Instance;
        startButton.Object.Active = start is { MayStart: true };
        // A player who waits for others while nobody else is at the service reads who drives alone, and how to meet them.
        state.Text = start?.BeginsAt is { } time
            ? $"{RoomTexts.Of("startsIn")} {(int)Math.Max(0, Math.Ceiling(time - Clock.RealTime))}"
            : room.PlayerCount < room.MaxPlayers && SoloPlay.IsAlone && Elsewhere.Now.Alone.How is { Length: > 0 } others ? others
            : RoomTexts.Of(start?.WaitsFor ?? "getReady");
    }

    private Component Layout() => Row(24, across: Align.Stretch).Fill().Holds(
        Column(20, 24).OnPanel().Width(PictureWidth + 48).Holds(
            previewInRoom = LatePicture.Make(PictureWidth, PictureWidth * 9 / 16),
            Row(24, across: Align.Start).Holds(
                pathConfigInRoom = LatePicture.Make(RouteSide, RouteSide),
                Column(4).Grow().Holds(
                    roomGameTypeText = Title(size: 64).With(static name => name.Overflow = Overflow.Shrink),
                    roomMapText = Text(size: Theme.Caption),
                    lapsText = Title(size: Theme.Caption, color: Theme.Accent),
                    aboutText = Text().Wrapped(),
                    rulesText = Text(color: Theme.Muted).Wrapped(),
                    record = Text(color: Theme.Muted).Wrapped()))),
        Column(16, 24).OnPanel().Grow().Holds(
            Row().Holds(
                roomNameText = Title(name: "Room name").With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Grow(),
                passwordIcon = Sign(Icon.Lock, Theme.Caption, Theme.Gold),
                roomPlayersCountText = Title(color: Theme.Accent)),
            Scroll(Column(10, name: "Seats").Holds(seats)).Grow(),
            startButton = MainButton("", static () => PhotonConnectManager.Instance?.StartNow(), "Start now").Says("startNow").Hidden(),
            Row(20, (4, 8)).Holds(New<LoadingStripes>("icon").Size(88, 24), state = Text(size: Theme.Caption, name: "Room state").Wrapped().Grow())));

    private void Show(RoomModel room)
    {
        var card = GameManager.Modes[room.GameType];
        roomNameText.Text = RoomTexts.NameOf(room.Name);
        passwordIcon.Object.Active = room.HasPassword;
        roomGameTypeText.Text = card.NameOf(room.MiniGame);
        roomMapText.Text = $"{RoomTexts.PlaceOf(room)} · {RoomTexts.LanguageOf(room)}";
        previewInRoom.Path = ModePlaces.PictureOf(room.Map);
        pathConfigInRoom.Object.Active = card.HasRoutes;
        if (card.HasRoutes) pathConfigInRoom.Path = card.PictureOf(room.Map, Math.Max(0, room.PathId));
        var laps = card.HasRoutes ? ModePlaces.LapsOf(room.Map, room.PathId) : 0;
        lapsText.Text = laps > 1 ? $"{laps} {RoomTexts.Of("laps")}" : "";
        lapsText.Object.Active = laps > 1;
        aboutText.Text = card.About(Client.Room?.Properties);
        rulesText.Text = RoomTexts.ClassesOf(room) is { Length: > 0 } classes ? $"{RoomTexts.Of(classes.Length > 1 ? "onlyForClasses" : "onlyForClass")} {classes}" : "";
        rulesText.Object.Active = rulesText.Text.Length > 0;
        record.Text = card.RecordOf(room.Map, room.PathId);
        record.Object.Active = record.Text.Length > 0;
    }

    private void ShowPlayers(RoomPlayer player) => ShowPlayers();
    private void ShowPlayers(RoomPlayer player, PropertyTable changes) => ShowPlayers();

    private void ShowPlayers()
    {
        if (Client.Room is not { } room) return;
        var count = Math.Clamp(Math.Max(room.MaxPlayers, room.PlayerCount), 1, MostSeats);
        for (var i = 0; i < MostSeats; i++)
        {
            seats[i].Object.Active = i < count;
            if (i < count) seats[i].Show(room.Players.ElementAtOrDefault(i));
        }
        roomPlayersCountText.Text = $"{room.PlayerCount} / {room.MaxPlayers}";
    }

    private static void OnDisconnected(DisconnectCause cause)
    {
        var lost = Client.Room;
        OnRoomLost();
        if (cause != DisconnectCause.ByClient && lost is not null) RoomListController.ComeBack(lost);
    }

    private static void OnRoomLost() => Current<IGarageScreens>.It?.Close(ScreenId.Room);
}
