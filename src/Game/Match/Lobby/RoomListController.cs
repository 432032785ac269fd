using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Leads the player into a match: by the list of rooms, by a room of his own, or by quick play.</summary>
public sealed partial class RoomListController : Component, IMatchSearch
{
    // The canvas's order.
    private const int OverScreens = 15;
    private const string GameTypeKey = "gameType";
    private static RoomListController? latest;

    /// <summary>Another mode was chosen.</summary>
    public Signal GameTypeChanged { get; } = new();

    public static RoomListController? instance => latest.Alive();

    /// <summary>The chosen mode: every way into a match leads there.</summary>
    public static GameType currentGameType { get; private set; } = GameType.FreeRoam;

    /// <summary>What distinguishes that mode from others.</summary>
    public static ModeCard Card => GameManager.Modes[currentGameType];

    /// <summary>The name of the street task, or other thing on the map, at whose start the car is to stand; the match takes it.</summary>
    public static string? spawnConfig { get; set; }

    /// <summary>The id of the friend beside whom the car is to stand; the match takes it, too.</summary>
    public static string? friendToMeet { get; set; }

    internal RoomService RoomService { get; set; } = new();

    public static RoomListController Create()
    {
        var made = new SceneObject("Ways into a match").Add<RoomListController>();
        Canvas.Create("Search", OverScreens).Holds(SearchNotice.Make(made));
        return made;
    }

    /// <summary>Chooses a mode, unless a search for another one runs.</summary>
    public void SetGameType(GameType gameType)
    {
        if (gameType == currentGameType || SearchForbids()) return;
        if (GameManager.Modes[gameType].IsForSliding && OwnCar.IsFrontDriven)
        {
            Refuse("noFWDcars");
            return;
        }
        currentGameType = gameType;
        Store.Main.Set(GameTypeKey, (int)gameType);
        GameTypeChanged.Raise();
    }

    /// <summary>The room of this name, if the lobby lists it, it is open, and this game has what is played there.</summary>
    public RoomModel? GetRoomByName(string roomName) =>
        RoomClient.Current.Rooms.Where(room => room.Name == roomName && room.IsOpen).Select(RoomModel.Of).FirstOrDefault(static room => room.IsPlayable);

    protected override void OnWake()
    {
        latest = this;
        Current<IMatchSearch>.It = this;
        var last = (GameType)Store.Main.GetInt(GameTypeKey, (int)GameType.FreeRoam);
        // Some modes have to be chosen anew each time, except for a rematch.
        var isOver = !GameManager.Modes[last].StaysChosen && !Store.Main.GetBool(RematchKey);
        currentGameType = !isOver && ModePlaces.Offered.Contains(last) ? last : GameType.FreeRoam;
    }

    protected override void OnStart()
    {
        Current<IGarageScreens>.It?.GroundSwitched.Add(this, OnScreenSwitched);
        // The player may still sit in a room from a search that was running when the garage was left. It would take him along to its match.
        RoomClient.Current.LeaveRoom();
        StartRoutine(WaitingLoad());
    }

    protected override void OnDestroyed()
    {
        if (latest == this) latest = null;
    }

    // A player who goes from his room's screen to another one leaves the room.
    private void OnScreenSwitched(int screen, int from)
    {
        if (from == ScreenId.Room && !search) RoomClient.Current.LeaveRoom();
    }

    private static string TextOf(string key) => LocalizationService.Instance.GetTextByKey(key);

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(TextOf(key));

    private static void Refuse(string key)
    {
        // The club's screen tells how the player can drive its cars again.
        if (key == RoomAdmission.NeedsClub) Current<IGarageScreens>.It?.SwitchScreen(ScreenId.ClubMembership);
        AnimationManager.ShowRefusal(RoomAdmission.Explain(key));
    }
}
