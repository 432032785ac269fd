using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

public sealed partial class RoomService
{
    // What causes many messages or much work may be asked for less often than the rest.
    private static double CostOf(Guest guest, RoomRequest request) => request switch
    {
        RoomRequest.CreateRoom or RoomRequest.JoinRoom or RoomRequest.JoinAnyRoom or RoomRequest.Rejoin => 50,
        RoomRequest.JoinLobby or RoomRequest.FindPlayers => 20,
        RoomRequest.ForgetCallsOfPlayer or RoomRequest.ForgetCallsOfView => 1 + (guest.Seat?.Room.KeptBytes ?? 0) / 50_000.0,
        _ => 1,
    };

    private void Answer(Guest guest, RoomRequest request, ref PacketReader reader)
    {
        // State is the last kind of request.
        if (request > RoomRequest.State) throw new BadPacketException($"There is no request {request}.");
        switch (request)
        {
            case RoomRequest.Clock:
                guest.TellLoosely(packet.Clear().Byte((byte)RoomNotice.Clock).Double(reader.Double()).Double(Now));
                break;
            case RoomRequest.JoinLobby:
                guest.Lobby.Watch(guest);
                break;
            case RoomRequest.LeaveLobby:
                if (guest.Lobby.Unwatch(guest)) guest.Tell(packet.Clear().Byte((byte)RoomNotice.LobbyLeft));
                break;
            case RoomRequest.CreateRoom:
                Create(guest, ref reader);
                break;
            case RoomRequest.JoinRoom:
                Join(guest, Short(reader.Text()), reader.Text(), PackedTable.Read(ref reader));
                break;
            case RoomRequest.JoinAnyRoom:
                JoinAny(guest, PackedTable.Read(ref reader));
                break;
            case RoomRequest.Rejoin:
                Rejoin(guest, Short(reader.Text()), reader.UInt());
                break;
            case RoomRequest.FindPlayers:
                Find(guest, ref reader);
                break;
            case RoomRequest.LeaveRoom:
                // A client who gave up joining asks too, though it may never have got a seat.
                if (guest.Seat is { } left) Leave(left, mayReturn: reader.Bool());
                guest.Tell(packet.Clear().Byte((byte)RoomNotice.RoomLeft));
                break;
            default:
                // Without a seat the guest has just lost the room that this is about: the request comes too late and is ignored.
                if (guest.Seat is { } seat) AnswerInRoom(guest, seat, request, ref reader);
                break;
        }
    }

    private void AnswerInRoom(Guest guest, Member seat, RoomRequest request, ref PacketReader reader)
    {
        var room = seat.Room;
        if (!MaySay(guest, room, request, reader)) return;
        switch (request)
        {
            case RoomRequest.SetRoomOptions:
                room.SetOptions(seat, RoomOptions.Read(ref reader));
                break;
            case RoomRequest.SetRoomProperties:
                room.SetProperties(seat, PackedTable.Read(ref reader));
                break;
            case RoomRequest.SetPlayerProperties:
                room.SetPlayerProperties(seat, reader.Int(), PackedTable.Read(ref reader));
                break;
            case RoomRequest.ExchangeProperties:
                room.ExchangeProperties(seat, reader.Int(), PackedTable.Read(ref reader), PackedTable.Read(ref reader));
                break;
            case RoomRequest.Call:
                Call(seat, ref reader);
                break;
            case RoomRequest.ForgetCallsOfPlayer:
                room.ForgetCallsOfPlayer(seat, reader.Int());
                break;
            case RoomRequest.ForgetCallsOfView:
                room.ForgetCallsOfView(seat, reader.Int());
                break;
            case RoomRequest.DestroyObjects:
                room.DestroyObjects(seat, reader.Int());
                break;
            case RoomRequest.SetOwner:
                room.SetOwner(seat, reader.Int(), reader.Int());
                break;
            case RoomRequest.SetMaster:
                room.SetMaster(seat, reader.Int(), Now);
                break;
            case RoomRequest.State:
                PassOnState(seat, ref reader);
                break;
        }
    }

    /// <summary>
    /// Charges a client for all that is passed on for it, so that a flood is stopped at its source and not where a connection is slow.
    /// </summary>
    /// <param name="message">A copy of the caller's reader, which stays at the beginning of the request.</param>
    private bool MaySay(Guest guest, Room room, RoomRequest request, PacketReader message)
    {
        // Even an empty message costs something.
        const int Head = 32;
        var isForOne = request == RoomRequest.Call && message.Left > 0 && (CallReach)message.Byte() is CallReach.One or CallReach.Master;
        var bytes = (Head + message.Left) * (isForOne ? 1.0 : room.Seats);
        // States may get lost on any connection, so those beyond the allowance are simply dropped.
        if (request == RoomRequest.State) return guest.Allowances.States.Spend(bytes, Now);
        if (guest.Allowances.News.Spend(bytes, Now)) return true;
        TurnAway(guest, Refusal.Misbehaved, "it floods its room");
        return false;
    }

    private void Create(Guest guest, ref PacketReader reader)
    {
        var name = Short(reader.Text());
        // Rooms' names are shown in logs and terminals too, where control characters do harm.
        if (name.Any(char.IsControl)) throw new BadPacketException("A room's name is no text.");
        var options = RoomOptions.Read(ref reader);
        var listed = new HashSet<string>(StringComparer.Ordinal);
        for (var left = reader.Count(1); left > 0; left--)
            if (listed.Add(reader.Text()) && listed.Count > RoomLimits.ListedKeys) throw new BadPacketException("The lobby would show too much of a room.");
        var properties = PackedTable.Read(ref reader);
        var playerProperties = PackedTable.Read(ref reader);
        if (name.Length == 0) name = Guid.NewGuid().ToString();
        if (!MayJoin(guest, JoinKind.Create)) return;
        if (guest.Lobby.Rooms.ContainsKey(name) || ServerOf(guest.Lobby, name) is not null)
        {
            Refuse(guest, JoinKind.Create, JoinFailure.NameTaken, "A room of this name exists already.");
            return;
        }
        var room = new Room(name, guest.Lobby, options, listed);
        room.Furnish(properties);
        guest.Lobby.Rooms.Add(name, room);
        Enter(guest, room, playerProperties, JoinKind.Create);
    }

    private void Join(Guest guest, string name, string password, List<(string, byte[])> properties)
    {
        if (!MayJoin(guest, JoinKind.Join)) return;
        if (!guest.Lobby.Rooms.TryGetValue(name, out var room))
        {
            if (!SendOn(guest, JoinKind.Join, ServerOf(guest.Lobby, name)))
                Refuse(guest, JoinKind.Join, JoinFailure.Gone, "The room does not exist any more.");
        }
        // A player who was in the room a moment ago still has his seat there.
        else if (room.SeatOf(guest.UserId) is not null) Enter(guest, room, properties, JoinKind.Join);
        else if (!room.IsOpen) Refuse(guest, JoinKind.Join, JoinFailure.Closed, "The room is closed.");
        else if (room.IsFull) Refuse(guest, JoinKind.Join, JoinFailure.Full, "The room is full.");
        else if (!room.MayGuess(guest.UserId, Now)) Refuse(guest, JoinKind.Join, JoinFailure.TooManyGuesses, "After so many wrong passwords one has to wait.");
        else if (!room.Accepts(guest.UserId, password, Now)) Refuse(guest, JoinKind.Join, JoinFailure.WrongPassword, "The password is wrong.");
        else Enter(guest, room, properties, JoinKind.Join);
    }

    private void JoinAny(Guest guest, List<(string, byte[])> properties)
    {
        if (!MayJoin(guest, JoinKind.JoinAny)) return;
        if (guest.Lobby.Rooms.Values.FirstOrDefault(room => room.IsForAnybody) is { } room) Enter(guest, room, properties, JoinKind.JoinAny);
        else if (!SendOn(guest, JoinKind.JoinAny, guest.Lobby.ServerOfAny()))
            Refuse(guest, JoinKind.JoinAny, JoinFailure.NoMatch, "No room has a free place.");
    }

    private void Rejoin(Guest guest, string name, uint lastHeard)
    {
        if (!MayJoin(guest, JoinKind.Rejoin)) return;
        if (guest.Lobby.Rooms.TryGetValue(name, out var room) && room.SeatOf(guest.UserId) is not null) Enter(guest, room, [], JoinKind.Rejoin, lastHeard);
        else Refuse(guest, JoinKind.Rejoin, JoinFailure.Gone, "The room does not wait for this player any more.");
    }

    private void Enter(Guest guest, Room room, List<(string, byte[])> properties, JoinKind kind, uint lastHeard = 0)
    {
        if (guest.Seat is { } seat && seat.Room != room) Leave(seat, mayReturn: false);
        if (held.GetValueOrDefault(guest.UserId)?.Room == room) held.Remove(guest.UserId);
        guest.Lobby.Unwatch(guest);
        unreported.Add(guest.UserId);
        var before = guest.Outbox.Told;
        room.Enter(guest, properties, kind, lastHeard);
        Met?.Invoke(guest.UserId, room.Others(guest.Seat!));
        guest.Allowances.Arrivals.Spend(properties.Sum(static entry => entry.Item1.Length + entry.Item2.Length) * (double)room.Seats, Now);
        guest.JoinAnswer = (before, guest.Outbox.Told);
        guest.Allowances.Joins.Spend(guest.Outbox.Told - before, Now);
    }

    /// <summary>All that a room holds may be long, so a client is sent one room at a time, and only so many bytes of them a second.</summary>
    private bool MayJoin(Guest guest, JoinKind kind)
    {
        if (guest.JoinAnswerLeft == 0 && guest.Allowances.Joins.Spend(0, Now) && guest.Allowances.Arrivals.Spend(0, Now)) return true;
        Refuse(guest, kind, JoinFailure.TooFast, "The last room is still being told. Try again in a moment.");
        return false;
    }

    private void Refuse(Guest guest, JoinKind kind, JoinFailure code, string text) =>
        guest.Tell(packet.Clear().Byte((byte)RoomNotice.JoinFailed).Byte((byte)kind).Int((int)code).Text(text));

    private void Call(Member seat, ref PacketReader reader)
    {
        var reach = (CallReach)reader.Byte();
        var target = reader.Int();
        var sentAt = Math.Min(reader.Double(), Now);
        if (!double.IsFinite(sentAt)) throw new BadPacketException("A call from no time.");
        var body = reader.Rest;
        var view = reader.Int();
        var name = reader.Text();
        for (var left = reader.Count(1); left > 0; left--) Values.Skip(ref reader);
        if (reader.Left > 0) throw new BadPacketException("A call with something behind it.");
        if (KnownCalls.OfMaster.Contains(name) && !seat.Room.IsMaster(seat)) return;
        if (!seat.Room.Call(seat, reach, target, sentAt, body, view))
            log.LogWarning("{Room} keeps no more calls of {Player}; late joiners miss his newer ones", seat.Room.Name, seat.UserId);
    }

    private void PassOnState(Member seat, ref PacketReader reader)
    {
        var state = reader.Rest;
        // The view's number and the sender's time, which take up to 16 bytes, stand before the state itself.
        if (state.Length > RoomLimits.State + 16) throw new BadPacketException("A state is too long.");
        var view = reader.Int();
        reader.Raw(4); // The sender's time.
        seat.Watch(view, reader.Rest, Now);
        // Makes sure that all parts of the state can be read.
        while (reader.Left > 0)
        {
            reader.Byte();
            reader.Blob();
        }
        seat.Room.PassOnState(seat, state);
    }

    private void Find(Guest guest, ref PacketReader reader)
    {
        var count = Math.Min(reader.Count(1), 1000);
        packet.Clear().Byte((byte)RoomNotice.PlayersFound).UInt((uint)count);
        for (var i = 0; i < count; i++)
        {
            var id = reader.Text();
            var (lobby, room, mode) = guests.TryGetValue(id, out var own) ? ((LobbyKey?)own.Lobby.Key, own.Seat?.Room.Name, own.Seat?.Room.Mode)
                : distant.TryGetValue(id, out var other) ? (other.Guest.Lobby, other.Guest.Room, null)
                : (null, null, null);
            // The name of a room in another lobby is left out, because it can't be entered from here. -1 stands for no known kind of match.
            packet.Text(id).Bool(lobby is not null).Text(lobby == guest.Lobby.Key ? room : "").Int(mode ?? -1);
        }
        guest.Tell(packet);
    }
}
