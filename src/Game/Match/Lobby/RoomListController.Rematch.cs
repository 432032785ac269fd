using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

// After a match its players may want another one at once.
public sealed partial class RoomListController
{
    private const string RematchKey = "playAgain";
    private const float SecondsToSettle = 1, SecondsToConnect = 10, SecondsToReturn = 30;

    private static Rematch rematch = new(null, null, null);

    /// <summary>The password of the player's last room. The service tells it to nobody.</summary>
    private static string password = "";

    /// <summary>The player only passes through the garage, on his way to the next match.</summary>
    public static bool IsRematchAsked => Store.Main.GetBool(RematchKey);

    /// <summary>
    /// Makes the garage look for another match like the one that ends now. A player who drove a course alone gets the same one again until he has
    /// gold there. Players who had a room of their own meet in a new one like it. A player who has lost an endless drive with his connection goes
    /// back to the others.
    /// </summary>
    /// <param name="wasCut">The match was cut off before its end.</param>
    public static void AskRematch(bool wasCut)
    {
        var room = SoloPlay.PlayedRoom;
        var played = room?.Properties.Get(RoomPropsKey.GAME_TYPE_KEY, currentGameType) ?? currentGameType;
        var isOffered = ModePlaces.Offered.Contains(played);
        if (isOffered) Store.Main.Set(GameTypeKey, (int)played);
        var goesOn = wasCut && GameManager.Modes[played].IsEndless;
        rematch = new(
            isOffered && IsShared(room) && (goesOn || IsOwn(room!)) ? CreateRoomSettings.Again(room!, password, goesOn) : null,
            SoloPlay.IsNextEarned && !wasCut ? SoloPlay.NextCourse : SoloPlay.Course,
            GameManager.Modes[played].HasCourses ? room?.Properties.Get<int>(RoomPropsKey.PATH_KEY) : null);
        Store.Main.Set(RematchKey, true);
    }

    private static bool IsShared(Room? room) => room is { MaxPlayers: > 1 } && !RoomClient.Current.Offline;

    /// <summary>The room was chosen by its players, and not for them by a search.</summary>
    private static bool IsOwn(Room room) => !room.Properties.ContainsKey(RoomPropsKey.FROM_SEARCH_KEY);

    /// <summary>The player has left the garage's main screen for another one.</summary>
    private static bool IsElsewhere => Current<IGarageScreens>.It is { CurrentScreen: not ScreenId.Main };

    /// <summary>Leads the player to the match that <see cref="AskRematch"/> asked for, once the garage is there and connected.</summary>
    private IEnumerator WaitingLoad()
    {
        if (!IsRematchAsked) yield break;
        try
        {
            while (IsElsewhere) yield return null;
            yield return Wait.RealSeconds(SecondsToSettle);
            var patience = Clock.RealTime + SecondsToConnect;
            while (!IsEntering && RoomClient.Current is { InLobby: false, InRoom: false } && Clock.RealTime < patience) yield return null;
        }
        finally
        {
            // Also when the player is quicker and drives off another way: otherwise he would be taken to the old match when he comes back.
            Store.Main.Set(RematchKey, false);
        }
        // The player may have found something else to do meanwhile, such as a room of his own, or is choosing it on another screen.
        if (search || IsTurningBack || IsEntering || IsElsewhere || RoomClient.Current.InRoom || InPlaceSceneLoader.IsLoading) yield break;
        if (rematch.Solo is { } course) SoloPlay.TryCourse(course);
        else if (rematch.Room is null) Play(fromGarage: true, availableMaps: null, rematch.Course);
        else if (RoomAdmission.RefusalOf(CarPark.Now.Current) is { } reason) Refuse(reason);
        else EnterFromList(rematch.Room.GameType, () => OpenAgain(rematch.Room));
    }

    /// <summary>
    /// Leads the player back into the room in which he waited for a match when the connection broke. If the room has ended with its server, all who were
    /// there meet in a new one.
    /// </summary>
    internal static void ComeBack(Room room) => instance?.StartRoutine(instance.Return(CreateRoomSettings.Again(room, password, goesOn: true)));

    private IEnumerator Return(CreateRoomSettings room)
    {
        var screen = Current<IGarageScreens>.It?.CurrentScreen;
        for (var patience = Clock.RealTime + SecondsToReturn; !RoomClient.Current.InLobby && Clock.RealTime < patience;) yield return null;
        if (RoomClient.Current.InLobby && !search && !IsEntering && Current<IGarageScreens>.It?.CurrentScreen == screen)
            EnterFromList(room.GameType, () => OpenAgain(room));
    }

    /// <summary>
    /// The first player to come opens the room, and the others join him. A player who comes too late, or finds strangers under that name, opens a
    /// room under another name.
    /// </summary>
    private async Task<JoinAnswer> OpenAgain(CreateRoomSettings room)
    {
        var answer = await RoomService.CreateRoom(room);
        if (answer.Failure == JoinFailure.NameTaken) answer = await RoomService.JoinRoom(room.GetFilteredRoomName(), room.Password);
        if (answer.Failure is not (JoinFailure.Full or JoinFailure.Closed or JoinFailure.Gone or JoinFailure.WrongPassword)) return answer;
        room.Number = null;
        return await RoomService.CreateRoom(room);
    }

    /// <summary>What "Play again" is to bring.</summary>
    /// <param name="Room">The players' own room, to be opened once more.</param>
    /// <param name="Solo">The course that the player drives alone.</param>
    /// <param name="Course">The course that the player would like best in a match with others.</param>
    private sealed record Rematch(CreateRoomSettings? Room, int? Solo, int? Course);
}
