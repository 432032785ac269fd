using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby;

/// <summary>The garage's screens that lead into a match, by their numbers among all its screens.</summary>
public enum MatchScreen
{
    None = 0,
    /// <summary>The room in which the player waits for others.</summary>
    Room = 23,
    List = 24,
    Create = 25,
}

/// <summary>Leads the player into a match: by the list of rooms, by a room of his own, or by quick play.</summary>
public sealed partial class RoomListController : Component
{
    private const int OverGarage = 10;
    private const string GameTypeKey = "gameType";
    private static RoomListController? known;

    private RoomListPage list = null!;
    private CreateMenu menu = null!;
    private RoomLobby lobby = null!;

    /// <summary>Another mode was chosen.</summary>
    public event Action? GameTypeChanged;

    /// <summary>Another screen is shown, or none any more.</summary>
    public event Action<MatchScreen>? Switched;

    public static RoomListController? instance => known.Alive();

    /// <summary>The chosen mode: every way into a match leads there.</summary>
    public static GameType currentGameType { get; private set; } = GameType.FreeRoam;

    /// <summary>The street task at whose start the car is to stand; the match takes it.</summary>
    public static string? spawnConfig { get; set; }

    public MatchScreen Screen { get; private set; }

    /// <summary>Whoever leads through all screens of the garage is asked for each change, and calls <see cref="Show"/>.</summary>
    public Action<MatchScreen>? Router { get; set; }

    // The garage offers it once it is on show.
    private IRoomService roomService => field ??= Services.Find<IRoomService>()!;

    /// <summary>Puts the screens, closed, into the scene that is being made.</summary>
    public static RoomListController Create()
    {
        Services.Install(new GarageRoomInstaller());
        var screens = Make();
        Canvas.Create("Rooms", OverGarage).Holds(screens);
        return screens;
    }

    public static RoomListController Make()
    {
        var made = New<RoomListController>("Ways into a match").Fill();
        return made.Holds(
            made.list = RoomListPage.Make(made).Hidden(),
            made.menu = CreateMenu.Make(made).Hidden(),
            made.lobby = RoomLobby.Make(made).Hidden(),
            SearchNotice.Make(made));
    }

    public void SwitchScreen(MatchScreen screen)
    {
        if (Router is { } router) router(screen);
        else Show(screen);
    }

    public void Show(MatchScreen screen)
    {
        if (Screen == screen) return;
        // Who goes away from his room leaves it.
        if (Screen == MatchScreen.Room) roomService.LeaveRoom();
        Screen = screen;
        list.Object.Active = screen == MatchScreen.List;
        menu.Object.Active = screen == MatchScreen.Create;
        lobby.Object.Active = screen == MatchScreen.Room;
        Switched?.Invoke(screen);
    }

    /// <summary>Chooses a mode, unless a search for another one runs.</summary>
    public void SetGameType(GameType gameType)
    {
        if (search || gameType == currentGameType) return;
        if (gameType == GameType.Drift && OwnCar.IsFrontDriven)
        {
            Refuse("noFWDcars");
            return;
        }
        currentGameType = gameType;
        Store.Main.Set(GameTypeKey, (int)gameType);
        GameTypeChanged?.Invoke();
    }

    /// <summary>A room of the lobby, or none.</summary>
    public RoomModel? GetRoomByName(string roomName) => RoomClient.Current.Rooms.FirstOrDefault(room => room.Name == roomName && room.IsOpen) is { } found
        ? RoomModel.Of(found)
        : null;

    protected override void OnWake()
    {
        known = this;
        GameType[] offered = [.. ModePlaces.Offered];
        currentGameType = (GameType)Store.Main.GetInt(GameTypeKey, (int)GameType.FreeRoam);
        if (!offered.Contains(currentGameType)) currentGameType = offered.FirstOrDefault(GameType.FreeRoam);
    }

    protected override void OnStart() => StartRoutine(WaitingLoad());

    protected override void OnDestroyed()
    {
        if (known == this) known = null;
    }

    private static string TextOf(string key) => LocalizationService.Instance.GetTextByKey(key);

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(TextOf(key));

    private static void Refuse(string key)
    {
        Tell(key);
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.errorClip);
    }
}
