using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

// The ways into a room that the player chooses himself.
public sealed partial class RoomListController
{
    private Task<JoinAnswer>? entry;

    /// <summary>The player has chosen a way into a match and has no answer yet, even if no room was asked for so far.</summary>
    private bool IsEntering => entry is { IsCompleted: false };

    /// <summary>
    /// Enters a listed room, if the player's car and membership allow it. If it has a password, the player is asked for it, and the service checks
    /// it.
    /// </summary>
    /// <param name="friend">The id of the friend whom the player wants to meet there.</param>
    public static void JoinRoom(RoomModel room, string? friend = null)
    {
        if (instance is not { } lobby) return;
        if ((RoomAdmission.RefusalOf(CarPark.Now.Current) ?? RefusalOf(room)) is { } reason) Refuse(reason);
        else if (room.HasPassword) lobby.AskPassword(room, friend).ByItself();
        else EnterFromList(room.GameType, () => lobby.RoomService.JoinRoom(room.Name), friend);
    }

    /// <summary>Drives freely on a map where there is something to do or to find.</summary>
    /// <param name="taskConfigId">The name of the task or other thing at whose start the car is to stand; none for a mere visit.</param>
    public static void CustomJoin(string? taskConfigId, string map)
    {
        if (instance is not { } lobby || !Enum.TryParse<Maps>(map, out var wanted)) return;
        InsteadOfSearch(() =>
        {
            lobby.SetGameType(GameType.FreeRoam);
            Enter(lobby.JoinOrOpen(lobby.SearchOf([wanted])), taskConfigId).ByItself();
        });
    }

    /// <summary>Makes a room of the player's own, as he has set it up.</summary>
    public void CreateRoom(CreateRoomSettings settings)
    {
        password = settings.Password;
        if (RoomAdmission.RefusalOf(CarPark.Now.Current) is { } reason) Refuse(reason);
        else EnterFromList(settings.GameType, () => RoomService.CreateRoom(settings));
    }

    /// <summary>The player is a member of the club; this has nothing to do with clans.</summary>
    internal static bool IsMember => Passes.Now.Membership is { status: true };

    private static string? RefusalOf(RoomModel room) =>
        RoomAdmission.RefusalOf(room, OwnCar.Class, OwnCar.IsFrontDriven, IsMember, SocialServices.Now.Clan.UserClan.CurrentValue?.Id);

    private async Task AskPassword(RoomModel room, string? friend)
    {
        if (await Deal.Types(this, "passwordInput") is not { } typed) return;
        password = typed;
        EnterFromList(room.GameType, () => RoomService.JoinRoom(room.Name, typed), friend);
    }

    private static void EnterFromList(GameType mode, Func<Task<JoinAnswer>> way, string? friend = null) => InsteadOfSearch(() =>
    {
        GameManager.Modes[mode].Report("RoomScreen");
        Enter(way(), friend: friend).ByItself();
    });

    // A player who got in is led on by PhotonConnectManager. One who did not is told why.
    private static async Task Enter(Task<JoinAnswer> way, string? task = null, string? friend = null)
    {
        (spawnConfig, friendToMeet) = (task, friend);
        instance?.entry = way;
        var answer = await way.WithSign();
        if (answer.IsIn) return;
        Log.Info($"No way into the room: {answer.Failure}, {answer.Text}");
        Refuse(answer.Failure switch
        {
            JoinFailure.WrongPassword => "wrongPassword",
            JoinFailure.TooManyGuesses => "tooManyPasswords",
            JoinFailure.Full => "gameFullError",
            JoinFailure.Gone or JoinFailure.Closed => "roomGone",
            _ => PhotonConnectManager.WhyNotConnected,
        });
    }
}
