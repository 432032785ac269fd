using LiteNetLib;
using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

public sealed partial class RoomService
{
    // Entering a room may cost many messages, so it may not be asked for at the same pace.
    private static double CostOf(RoomRequest request) => request switch
    {
        RoomRequest.CreateRoom or RoomRequest.JoinRoom or RoomRequest.JoinAnyRoom or RoomRequest.Rejoin => 50,
        RoomRequest.JoinLobby or RoomRequest.FindPlayers => 20,
        _ => 1,
    };

    private void Answer(Guest guest, RoomRequest request, ref PacketReader reader)
    {
        if (request > RoomRequest.State) throw new BadPacketException($"There is no request {request}.");
        switch (request)
        {
            case RoomRequest.Clock:
                guest.TellLoosely(packet.Clear().Byte((byte)RoomNotice.Clock).Double(reader.Double()).Double(Now));
                break;
            case RoomRequest.JoinLobby:
                if (guest.Seat is null) guest.Lobby.Watch(guest);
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
            default:
                // What is asked of a room that the guest has just lost comes too late and means nothing.
                if (guest.Seat is { } seat) AnswerInRoom(guest, seat, request, ref reader);
                break;
        }
    }

    private void AnswerInRoom(Guest guest, Member seat, RoomRequest request, ref PacketReader reader)
    {
        var room = seat.Room;
        switch (request)
        {
            case RoomRequest.LeaveRoom:
                room.Leave(seat, mayReturn: reader.Bool(), Now);
                CloseIfEmpty(guest.Lobby, room);
                guest.Tell(packet.Clear().Byte((byte)RoomNotice.RoomLeft));
                break;
            case RoomRequest.SetRoomOptions:
                room.SetOptions(seat, RoomOptions.Read(ref reader));
                break;
            case RoomRequest.SetRoomProperties:
                room.SetProperties(seat, PackedTable.Read(ref reader));
                break;
            case RoomRequest.SetPlayerProperties:
                room.SetPlayerProperties(seat, reader.Int(), PackedTable.Read(ref reader));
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
                room.SetMaster(seat, reader.Int());
                break;
            case RoomRequest.State:
                PassOnState(seat, ref reader);
                break;
        }
    }

    private void Create(Guest guest, ref PacketReader reader)
    {
        var name = Short(reader.Text());
        var options = RoomOptions.Read(ref reader);
        var listed = new string[reader.Count(1)];
        for (var i = 0; i < listed.Length; i++) listed[i] = reader.Text();
        var properties = PackedTable.Read(ref reader);
        var playerProperties = PackedTable.Read(ref reader);
        if (name.Length == 0) name = Guid.NewGuid().ToString();
        if (guest.Lobby.Rooms.ContainsKey(name))
        {
            Refuse(guest, JoinKind.Create, JoinFailure.NameTaken, "A room of this name exists already.");
            return;
        }
        var room = new Room(name, guest.Lobby, options, listed);
        room.SetProperties(null, properties);
        guest.Lobby.Rooms.Add(name, room);
        Enter(guest, room, playerProperties, JoinKind.Create);
    }

    private void Join(Guest guest, string name, string password, List<(string, byte[])> properties)
    {
        if (!guest.Lobby.Rooms.TryGetValue(name, out var room))
            Refuse(guest, JoinKind.Join, JoinFailure.Gone, "The room does not exist any more.");
        // Who was in the room a moment ago has his seat there still.
        else if (room.SeatOf(guest.UserId) is not null) Enter(guest, room, properties, JoinKind.Join);
        else if (!room.IsOpen) Refuse(guest, JoinKind.Join, JoinFailure.Closed, "The room is closed.");
        else if (room.IsFull) Refuse(guest, JoinKind.Join, JoinFailure.Full, "The room is full.");
        else if (!room.AcceptsPassword(password)) Refuse(guest, JoinKind.Join, JoinFailure.WrongPassword, "The password is wrong.");
        else Enter(guest, room, properties, JoinKind.Join);
    }

    private void JoinAny(Guest guest, List<(string, byte[])> properties)
    {
        var room = guest.Lobby.Rooms.Values.FirstOrDefault(room => room is { IsListed: true, IsOpen: true, IsFull: false, HasPassword: false });
        if (room is null) Refuse(guest, JoinKind.JoinAny, JoinFailure.NoMatch, "No room has a free place.");
        else Enter(guest, room, properties, JoinKind.JoinAny);
    }

    private void Rejoin(Guest guest, string name, uint lastKept)
    {
        if (guest.Lobby.Rooms.TryGetValue(name, out var room) && room.SeatOf(guest.UserId) is not null) Enter(guest, room, [], JoinKind.Rejoin, lastKept);
        else Refuse(guest, JoinKind.Rejoin, JoinFailure.Gone, "The room does not wait for this player any more.");
    }

    private void Enter(Guest guest, Room room, List<(string, byte[])> properties, JoinKind kind, uint lastKept = 0)
    {
        if (guest.Seat is { } seat && seat.Room != room)
        {
            seat.Room.Leave(seat, mayReturn: false, Now);
            CloseIfEmpty(guest.Lobby, seat.Room);
        }
        guest.Lobby.Unwatch(guest);
        room.Enter(guest, properties, kind, lastKept);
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
        reader.Blob();
        for (var left = reader.Count(1); left > 0; left--) Values.Skip(ref reader);
        if (reader.Left > 0) throw new BadPacketException("A call with something behind it.");
        if (!seat.Room.Call(seat, reach, target, sentAt, body, view))
            log.LogWarning("{Room} holds all the calls that it can keep; late joiners miss the newer ones", seat.Room.Name);
    }

    private static void PassOnState(Member seat, ref PacketReader reader)
    {
        var state = reader.Rest;
        if (state.Length > RoomLimits.State + 16) throw new BadPacketException("A state is too long.");
        reader.Int();
        reader.Raw(4);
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
            var found = guests.GetValueOrDefault(id);
            // A room of another region could not be entered from here.
            packet.Text(id).Bool(found is not null).Text(found?.Lobby == guest.Lobby ? found.Seat?.Room.Name : "");
        }
        guest.Tell(packet);
    }
}
