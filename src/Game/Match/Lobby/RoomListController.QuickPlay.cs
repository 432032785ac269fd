using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

// Quick play: the best open room of the chosen mode, or one of the player's own, until there is a match.
public sealed partial class RoomListController
{
    private const float SecondsBeforeSearch = 2, SecondsBetweenTries = 1;

    /// <summary>Seconds for which a search takes only the course that the player would like best.</summary>
    private const float SecondsForCourse = 10;

    /// <summary>Seconds after which a player who waits alone need not expect others to come to him.</summary>
    private const float SecondsToBeFound = 10;

    private Routine? searchGameRoutine;
    private Routine? turningBack;

    /// <summary>A search began or ended.</summary>
    public Signal SearchChanged { get; } = new();

    public bool search => searchGameRoutine is { IsDone: false };

    /// <summary>The player has ended his search. A room that he still comes into is left again, and must not take him to its match.</summary>
    internal static bool IsTurningBack => instance is { turningBack.IsDone: false };

    /// <summary>Begins a search, or ends the one that runs.</summary>
    /// <param name="fromGarage">The player asked for it in the garage.</param>
    /// <param name="availableMaps">The only maps to drive on; none for any.</param>
    public void Play(bool fromGarage, IReadOnlyCollection<Maps>? availableMaps) => Play(fromGarage, availableMaps, course: null);

    /// <param name="course">The course of a skills test that the player would like best.</param>
    private void Play(bool fromGarage, IReadOnlyCollection<Maps>? availableMaps, int? course)
    {
        if (search)
        {
            if (!CanTurnBack)
            {
                turningBack = StartRoutine(EndSearchSoon());
                return;
            }
            searchGameRoutine!.Stop();
            RoomClient.Current.LeaveRoom();
        }
        else if (RoomAdmission.RefusalOf(CarPark.Now.Current) is { } reason)
        {
            Refuse(reason);
            return;
        }
        else
        {
            spawnConfig = friendToMeet = null;
            if (fromGarage) Card.Report("Garage");
            searchGameRoutine = StartRoutine(SearchGameRoutine(availableMaps, course));
        }
        SearchChanged.Raise();
    }

    /// <summary>The button begins a search, or ends the one that runs.</summary>
    public void OnPlayClicked()
    {
        if (search) Play(fromGarage: true, availableMaps: null);
        else TryShowBanners(() => Play(fromGarage: true, availableMaps: null));
    }

    /// <summary>
    /// Takes another way into a match: a running search ends first, and its room is left. It is refused if the club or a clan has taken back the
    /// player's car.
    /// </summary>
    /// <param name="inOwnCar">False for the training race, which lends the player a car.</param>
    public static void InsteadOfSearch(Action way, bool inOwnCar = true)
    {
        if (inOwnCar && CarPark.Now.Current is { } car && RoomAdmission.RefusalOf(car) is { } reason) Refuse(reason);
        else if (instance is { search: true } lobby) lobby.turningBack = lobby.StartRoutine(lobby.EndSearch(way));
        else way();
    }

    /// <summary>
    /// Whether a running search forbids what the player wants to do; if so, he is told. Ask only before what changes the car for which a match is
    /// looked for, or would keep the player from its start: he may do everything else meanwhile. Another way into a match takes the place of the
    /// search.
    /// </summary>
    /// <seealso cref="InsteadOfSearch"/>
    public static bool SearchForbids()
    {
        if (instance is not { search: true }) return false;
        Tell("cancelSearch");
        return true;
    }

    bool IMatchSearch.Forbids() => SearchForbids();

    public void OnCreateRoomClicked() => TryShowBanners(() => Current<IGarageScreens>.It?.SwitchScreen(ScreenId.RoomCreation));

    /// <summary>Some kinds of match have something to show first.</summary>
    internal static void TryShowBanners(Action completed) => Card.BeforeStart(completed);

    // Despite full rooms and a broken connection the search goes on until there is a match, which ends the garage and with it this routine, or until the
    // player may no longer drive his car.
    private IEnumerator SearchGameRoutine(IReadOnlyCollection<Maps>? availableMaps, int? course)
    {
        var client = RoomClient.Current;
        yield return Wait.RealSeconds(SecondsBeforeSearch);
        // While the player waits in a room, his friends can find him there. He also goes on hearing of other rooms, and moves to one with company.
        client.FollowsLobby = true;
        try
        {
            var (startedAt, aloneSince) = (Clock.RealTime, Clock.RealTime);
            // The first try of the search, or the first one after a wait in vain.
            var isFirstTry = true;
            var wasInVain = false;
            while (Refusal is null)
            {
                while (!client.InLobby && !client.InRoom) yield return null;
                var wish = SearchOf(availableMaps) with { Course = Clock.RealTime - startedAt < SecondsForCourse ? course : null, TakesFirst = wasInVain };
                if (!client.InRoom)
                {
                    // The search itself waits: when the player ends it meanwhile, nobody asks for a room any more.
                    if (isFirstTry && !wasInVain) yield return Wait.RealSeconds((float)SecondsToHear(wish));
                    // The fullest room may be another one that never begins. So after a wait in vain the player opens his own, under a name that
                    // others who gave up with him find, too.
                    yield return wasInVain && isFirstTry ? OpenWithOthers(QuickRoom.For(wish, client.ServerTime)) : JoinRandomRoom(wish, isFirstTry);
                    aloneSince = Clock.RealTime;
                    isFirstTry = false;
                }
                else if (PhotonConnectManager.Instance is { IsInVain: true })
                {
                    // Others who are searching in this room give up at the same moment.
                    VainRooms.Now.Leave(client.Room!);
                    client.LeaveRoom();
                    Tell("nobodyStarts");
                    isFirstTry = wasInVain = true;
                }
                else if (client.Room is not { PlayerCount: 1, IsOpen: true }) aloneSince = Clock.RealTime;
                else if (PhotonConnectManager.CanLeaveRoom && (!wasInVain || Clock.RealTime - aloneSince > SecondsToBeFound)
                    && wish.ChooseInstead(client.Room.Name, Hopeful, Clock.RealTime - aloneSince > SecondsToBeFound) is { } better)
                    yield return RoomService.JoinRoom(better.Name);
                yield return Wait.RealSeconds(SecondsBetweenTries);
            }
        }
        finally
        {
            client.FollowsLobby = false;
        }
        // The club or the clan has taken the car back meanwhile.
        RoomClient.Current.LeaveRoom();
        Refuse(Refusal!);
        Loop.Post(SearchChanged.Raise);
    }

    private static IEnumerable<RoomModel> Hopeful => RoomModel.Listed.Where(VainRooms.Now.HasHope).OrderBy(VainRooms.Now.TurnOf);

    private static string? Refusal => RoomAdmission.RefusalOf(CarPark.Now.Current);

    /// <summary>Whether the search can end now: no room is being entered, and none was entered just before.</summary>
    private static bool CanTurnBack =>
        RoomClient.Current is var client && (!client.IsConnected || (client.IsReady && (!client.InRoom || PhotonConnectManager.CanLeaveRoom)));

    private IEnumerator EndSearchSoon()
    {
        using (AnimationManager.ShowWaiting())
            while (search && !CanTurnBack) yield return null;
        // This ends the search, as one is running.
        if (search) Play(fromGarage: true, availableMaps: null);
    }

    private IEnumerator EndSearch(Action way)
    {
        var client = RoomClient.Current;
        searchGameRoutine!.Stop();
        SearchChanged.Raise();
        // The sign to wait keeps the player from choosing yet another way meanwhile.
        using (AnimationManager.ShowWaiting())
        {
            while (!CanTurnBack) yield return null;
            client.LeaveRoom();
            while (client.IsConnected && (!client.IsReady || client.InRoom)) yield return null;
        }
        way();
    }

    private RoomSearch SearchOf(IReadOnlyCollection<Maps>? maps) => new(currentGameType, OwnCar.Class)
    {
        AsMember = IsMember,
        OnlyOn = maps,
        Online = RoomClient.Current.PlayersOnline,
        Country = Store.Main.GetInt(SettingKeys.Country),
        CareerLevel = Passes.Now.CareerLevel,
        IsFirstDay = Store.Main.GetBool(SettingKeys.FirstDay),
    };

    // How long a player who finds no room may still hear of one that a friend has just opened.
    private static double SecondsToHear(RoomSearch wish) => wish.Choose(Hopeful) is null ? QuickRoom.UntilHeard(RoomClient.Current.ServerTime) : 0;

    // If a friend opens a room of the same name at the same moment, this try fails, and the next one finds his room.
    private Task<JoinAnswer> JoinRandomRoom(RoomSearch wish, bool isFirstTry) => wish.Choose(Hopeful) is { } found
        ? RoomService.JoinRoom(found.Name)
        : RoomService.CreateRoom(QuickRoom.For(wish, isFirstTry ? RoomClient.Current.ServerTime : null));

    private async Task<JoinAnswer> OpenWithOthers(CreateRoomSettings room)
    {
        var answer = await RoomService.CreateRoom(room);
        return answer.Failure == JoinFailure.NameTaken ? await RoomService.JoinRoom(room.GetFilteredRoomName()) : answer;
    }

    // For a player who does not search, and so has no next try: if the last seat has just been taken, a room is opened for him.
    private async Task<JoinAnswer> JoinOrOpen(RoomSearch wish)
    {
        await Task.Delay(TimeSpan.FromSeconds(SecondsToHear(wish)), Streams.RealTime);
        var answer = await JoinRandomRoom(wish, isFirstTry: true);
        if (answer.Failure == JoinFailure.NameTaken)
        {
            await Task.Delay(TimeSpan.FromSeconds(SecondsBetweenTries), Streams.RealTime);
            answer = await JoinRandomRoom(wish, isFirstTry: false);
        }
        return answer.Failure is JoinFailure.Full or JoinFailure.Closed or JoinFailure.Gone
            ? await RoomService.CreateRoom(QuickRoom.For(wish))
            : answer;
    }
}
