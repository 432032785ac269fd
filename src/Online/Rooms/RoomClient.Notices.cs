/*
 * Takes in one message from the service and turns it into changes of state and events for the
 * game. Hear reads the first byte and handles what concerns the connection, the lobby and joining;
 * anything else goes to HearInRoom, and only while there is a Room. The reader is passed on by
 * reference, so each handler must read its fields in the order in which they were written. State
 * is changed before the game is told, and some events go through the notices queue so that they
 * come after those raised directly.
 */
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

// What the service tells, one message after the other.
public sealed partial class RoomClient
{
    /// <summary>
    /// Raised by Welcome, just before the newcomer is due for NewcomerWaits. After a return to the
    /// room, TellMissed also brings it for players who came meanwhile.
    /// </summary>
    public event Action<RoomPlayer>? PlayerArrived;
    public event Action<RoomPlayer>? PlayerLeft;

    /// <summary>A player dropped out, and the room waits for him; or he is back.</summary>
    public event Action<RoomPlayer>? PlayerActivityChanged;
    public event Action<RoomPlayer>? MasterChanged;
    public event Action<PropertyTable>? RoomPropertiesChanged;
    public event Action<RoomPlayer, PropertyTable>? PlayerPropertiesChanged;

    private void Hear(ReadOnlySpan<byte> bytes)
    {
        var message = new PacketReader(bytes);
        var notice = (RoomNotice)message.Byte();
        switch (notice)
        {
            case RoomNotice.Welcome:
                HearWelcome(ref message);
                break;
            case RoomNotice.PlayersOnline:
                PlayersOnline = message.Int();
                break;
            case RoomNotice.LobbyJoined:
                // On its way into a room, this client only notes where it will be if it gets none.
                if (State == ClientState.Joining)
                {
                    // A client that set out from another room keeps InRoom here, because that
                    // room, not the lobby, is where it is if the join fails.
                    if (stateBefore != ClientState.InRoom) stateBefore = ClientState.InLobby;
                }
                else if (State == ClientState.Connected) State = ClientState.InLobby;
                else break;
                // Reached only from Joining and Connected. In any other state the message changes
                // nothing and raises no event.
                LobbyJoined?.Invoke();
                break;
            case RoomNotice.LobbyLeft:
                // The state changes only if it was the lobby's, so a client that is already
                // joining a room is not set back. The list is emptied in either case.
                if (InLobby) State = ClientState.Connected;
                listed.Clear();
                LobbyLeft?.Invoke();
                break;
            case RoomNotice.RoomList:
                HearLobbyList(ref message);
                break;
            case RoomNotice.PlayersFound:
                HearPlayersFound(ref message);
                break;
            case RoomNotice.RoomJoined:
                HearRoomJoined(ref message);
                break;
            case RoomNotice.JoinFailed:
                HearJoinFailed(ref message);
                break;
            case RoomNotice.Elsewhere:
                HearElsewhere(ref message);
                break;
            case RoomNotice.RoomLeft:
                // Must be read before ForgetRoom. Without a room the client still ends up
                // Connected and asks for the lobby, but RoomLeft is not raised.
                var wasIn = Room is not null;
                ForgetRoom();
                State = ClientState.Connected;
                JoinLobby();
                if (wasIn) RoomLeft?.Invoke();
                break;
            default:
                if (Room is not null) HearInRoom(Room, notice, ref message);
                break;
        }
    }

    private void HearWelcome(ref PacketReader message)
    {
        LocalPlayer.UserId = message.Text();
        PlayersOnline = message.Int();
        clock.Meet(message.Double());
        clockQuestions = 0;
        nextClockQuestion = 0;
        if (State == ClientState.Joining)
        {
            // The room is at another service, which this client has just reached. It enters the lobby first, so that it is in one if the room has no place for
            // it.
            Send(packet.Clear().Byte((byte)RoomRequest.JoinLobby));
            link?.Send(joinRequest);
            silentSince = ServerClock.Local;
            return;
        }
        if (roomToRejoin is not null)
        {
            SetOut(JoinKind.Rejoin);
            // ReconnectAndRejoin has set the name. lastHeard tells how far this client knows the
            // room's history, so that what it missed can be told from what it has already run.
            Send(packet.Clear().Byte((byte)RoomRequest.Rejoin).Text(roomToRejoin).UInt(lastHeard));
        }
        else
        {
            State = ClientState.Connected;
            JoinLobby();
        }
        // Cleared once used, or a later welcome would lead back to this room.
        roomToRejoin = null;
        Connected?.Invoke();
    }

    private void HearInRoom(Room room, RoomNotice notice, ref PacketReader message)
    {
        switch (notice)
        {
            case RoomNotice.PlayerArrived:
                Welcome(HearMember(ref message));
                break;
            case RoomNotice.PlayerLeft:
                // Arguments are evaluated from left to right: the leaver's number comes first,
                // then the master's. Find may give null, which means that the room has no master
                // now.
                HearLeave(room, room.PlayerNumbered(message.Int()), room.Find(message.Int()));
                break;
            case RoomNotice.PlayerAway:
                HearDrop(room, room.PlayerNumbered(message.Int()), room.Find(message.Int()));
                break;
            case RoomNotice.PlayerBack:
                var returner = room.PlayerNumbered(message.Int());
                returner.IsInactive = false;
                PlayerActivityChanged?.Invoke(returner);
                break;
            case RoomNotice.MasterChanged:
                HearMaster(room, room.Find(message.Int()));
                break;
            case RoomNotice.Taken:
                HearTaken(message.UInt());
                break;
            case RoomNotice.RoomOptions:
                room.Options = RoomOptions.Read(ref message);
                break;
            case RoomNotice.RoomProperties:
                HearRoomProperties(room, ref message);
                break;
            case RoomNotice.PlayerProperties:
                HearPlayerProperties(room, ref message);
                break;
            case RoomNotice.PropertiesExchanged:
                HearExchanged(room, ref message);
                break;
            case RoomNotice.Call:
                HearCall(room, ref message);
                break;
            case RoomNotice.DestroyObjects:
                lastHeard = message.UInt();
                DestroyViewsOf(message.Int());
                break;
            case RoomNotice.OwnerChanged:
                // The index is read before the value, so the view's id comes first and its new
                // owner's number second, as HandOver writes them.
                room.Owners[message.Int()] = message.Int();
                break;
            // One message may hold the states of several views. Each gets a reader of its own, so
            // a state that is ignored or only partly read doesn't shift the next one.
            case RoomNotice.State:
                while (message.Left > 0) HearState(room, new PacketReader(message.Blob()));
                break;
        }
    }

    private void HearLeave(Room room, RoomPlayer leaver, RoomPlayer? master)
    {
        room.Unseat(leaver);
        // Waits until a change of master has been told: a new master tidies up after whoever left, and must know his task by then.
        notices.Enqueue(() => PlayerLeft?.Invoke(leaver));
        // Raises its event directly, ahead of the queued one: if master 3 leaves and 1 follows
        // him, the game hears MasterChanged for 1, then PlayerLeft for 3.
        HearMaster(room, master);
    }

    private void HearDrop(Room room, RoomPlayer absent, RoomPlayer? master)
    {
        absent.IsInactive = true;
        notices.Enqueue(() => PlayerActivityChanged?.Invoke(absent));
        HearMaster(room, master);
    }

    private void HearMaster(Room room, RoomPlayer? master)
    {
        // Leaves and drops name the master even if he is still the same; then there is nothing to
        // tell.
        if (room.Master == master) return;
        room.Master = master;
        if (master is not null) MasterChanged?.Invoke(master);
    }

    private void HearRoomProperties(Room room, ref PacketReader message)
    {
        var isOwn = message.Int() == LocalPlayer.Number;
        var news = room.Shared.Hear(Values.ReadTable(ref message, room.PlayerNumbered), isOwn);
        if (news.Count > 0) RoomPropertiesChanged?.Invoke(news);
    }

    /// <summary>
    /// Two numbers come first: who made the change, then whose table it is. They differ if one
    /// player writes to another's table, and isOwn depends on the first.
    /// </summary>
    private void HearPlayerProperties(Room room, ref PacketReader message)
    {
        var isOwn = message.Int() == LocalPlayer.Number;
        var player = room.PlayerNumbered(message.Int());
        var news = player.Shared.Hear(Values.ReadTable(ref message, room.PlayerNumbered), isOwn);
        // This client's own writes were told when SetPlayerProperties made them, so a message
        // without news stays silent.
        if (news.Count > 0) PlayerPropertiesChanged?.Invoke(player, news);
    }
}
