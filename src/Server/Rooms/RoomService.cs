using System.Collections.Concurrent;
using LiteNetLib;
using Orvo.Contract.Rooms;
using Orvo.Server.Cluster;

namespace Orvo.Server.Rooms;

/// <summary>Runs the lobbies and rooms in which the game's clients meet.</summary>
public sealed partial class RoomService : DatagramService
{
    // Seconds between two reports of the lobbies' lists, and between two looks after everything else.
    private const double ListInterval = 0.2;
    private const double HouseholdInterval = 1;

    /// <summary>A client that lets this many bytes pile up no longer listens. Even the fullest room takes fewer.</summary>
    private const int LongestOutbox = 16 * 1024 * 1024;

    private readonly ILogger<RoomService> log;
    private readonly Dictionary<LobbyKey, Lobby> lobbies = [];
    private readonly Dictionary<string, Guest> guests = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Allowances> allowances = new(StringComparer.Ordinal);
    private readonly PacketWriter packet = new();
    private readonly PacketWriter piece = new();
    private readonly HashSet<Outbox> busy = [];
    private readonly List<Guest> withStates = [];

    // Work from other threads, done in the next round.
    private readonly ConcurrentQueue<Action> errands = new();

    // The seat that is kept for each absent player.
    private readonly Dictionary<string, Member> held = new(StringComparer.Ordinal);
    private double nextList;
    private double nextAttendance;
    private double nextHousehold;
    private int toldOnline;

    public RoomService(ILogger<RoomService> log, TimeProvider time, INeighbours? neighbours = null) : base(log, time, neighbours)
    {
        this.log = log;
        if (neighbours is not null) Meet(neighbours);
    }

    /// <summary>Is told, on the service's thread, who comes into a room or leaves it, and whom he meets there.</summary>
    public Action<string, string[]>? Met { get; set; }

    /// <summary>Is told now and then who sits in rooms, and which of them have moved lately and are not alone there.</summary>
    public Action<string[], string[]>? Attended { get; set; }

    private protected override bool IsIdle => guests.Count == 0;

    /// <summary>Ends the connection of a player who is no longer signed in. From any thread.</summary>
    public void Dismiss(string player) => errands.Enqueue(() =>
    {
        var news = new Dismissal(player, Passes.Next);
        // This server may already have given him passes to other servers' rooms.
        Neighbours?.Tell(news);
        Dismiss(news, enteredBefore: long.MaxValue);
    });

    /// <param name="enteredBefore">A player who came at this moment or later may stay.</param>
    private void Dismiss(Dismissal news, long enteredBefore)
    {
        Passes.Withdraw(news.Player, news.Before);
        if (guests.TryGetValue(news.Player, out var guest) && guest.Entered < enteredBefore) TurnAway(guest, Refusal.BadPass, "he is signed out");
    }

    private protected override void Household()
    {
        var now = Now;
        while (errands.TryDequeue(out var errand)) Guard(errand);
        if (now >= nextList)
        {
            nextList = now + ListInterval;
            foreach (var lobby in lobbies.Values) Guard(lobby.Publish);
            TellOfGuests();
            foreach (var guest in guests.Values)
                if (guest.Outbox.IsFlooded) Guard(() => Room.Relieve(guest));
        }
        if (now >= nextAttendance && Attended is { } attended)
        {
            nextAttendance = now + Meetings.Step.TotalSeconds;
            var seats = guests.Values.Where(guest => guest.IsPresent(now)).Select(static guest => guest.Seat).OfType<Member>().ToArray();
            attended([.. seats.Select(static seat => seat.UserId)],
                [.. seats.Where(seat => now - seat.MovedAt < Meetings.Step.TotalSeconds && seat.Room.Others(seat).Length > 0).Select(static seat => seat.UserId)]);
        }
        if (now < nextHousehold) return;
        nextHousehold = now + HouseholdInterval;
        foreach (var seat in held.Values.ToList())
            if (seat.Deadline <= now) GiveUp(seat);
        foreach (var (key, lobby) in lobbies)
        {
            foreach (var room in lobby.Rooms.Values) room.ReplaceAbsentMaster(now);
            if (!lobby.IsNeeded) lobbies.Remove(key);
        }
        foreach (var guest in guests.Values.ToList())
            if (!guest.Outbox.IsHeard() || guest.Outbox.Waiting > LongestOutbox) TurnAway(guest, Refusal.Misbehaved, "it does not listen");
            else if (guest.Seat is { } seat && seat.RequestsTold != seat.RequestsTaken)
                guest.Tell(packet.Clear().Byte((byte)RoomNotice.Taken).UInt(seat.RequestsTold = seat.RequestsTaken));
        foreach (var (player, left) in allowances)
            if (!guests.ContainsKey(player) && left.AreWhole(now)) allowances.Remove(player);
        load = guests.Count;
        Neighbours?.Tell(Here);
        var online = Online;
        if (toldOnline == online) return;
        toldOnline = online;
        packet.Clear().Byte((byte)RoomNotice.PlayersOnline).Int(toldOnline);
        foreach (var guest in guests.Values) guest.Tell(packet);
    }

    private protected override void Send()
    {
        foreach (var outbox in busy) outbox.Send(piece);
        foreach (var guest in withStates) guest.SendStates();
        withStates.Clear();
        busy.RemoveWhere(static outbox => outbox.IsEmpty);
    }

    private protected override void Welcome(ConnectionRequest request, ref PacketReader hello)
    {
        if (Check(request, ref hello) is not { Player: var player } pass) return;
        var lobby = LobbyOf(new LobbyKey(Short(hello.Text()), Short(hello.Text()), Short(hello.Text())));
        var name = (pass.Name.Length > 0 ? pass.Name : player).ToUpperInvariant();
        if (guests.TryGetValue(player, out var old)) TurnAway(old, Refusal.Replaced, "it connected again");
        if (!allowances.TryGetValue(player, out var left)) allowances[player] = left = new Allowances();
        var guest = new Guest(request.Accept(), player, name, lobby, left, busy, withStates) { Entered = pass.Moment, HeardAt = Now };
        guest.Peer.Tag = guest;
        guests[player] = guest;
        lobby.Guests++;
        unreported.Add(player);
        // Makes sure that everybody is told the number of players again: those who came just before him have heard a smaller one.
        toldOnline = 0;
        guest.Tell(packet.Clear().Byte((byte)RoomNotice.Welcome).Text(player).Int(Online).Double(Now));
    }

    private protected override void Receive(NetPeer peer, ReadOnlySpan<byte> message)
    {
        if (peer.Tag is not Guest guest) return;
        var reader = new PacketReader(message);
        var now = guest.HeardAt = Now;
        try
        {
            var first = reader.Byte();
            var request = (RoomRequest)(first & ~CountedRequest.Mark);
            if ((first & CountedRequest.Mark) != 0 && guest.Seat is { } seat) seat.RequestsTaken++;
            if (!guest.Allowances.Requests.Spend(CostOf(guest, request), now)) TurnAway(guest, Refusal.Misbehaved, "it sends too much");
            else Answer(guest, request, ref reader);
            if (guest.Outbox.Waiting > LongestOutbox && peer.Tag == guest) TurnAway(guest, Refusal.Misbehaved, "it asks for more than it takes");
        }
        catch (BadPacketException fault)
        {
            TurnAway(guest, Refusal.Misbehaved, fault.Message);
        }
    }

    private protected override void Part(NetPeer peer)
    {
        if (peer.Tag is Guest guest) Part(guest);
    }

    private void Part(Guest guest)
    {
        if (guests.GetValueOrDefault(guest.UserId) == guest) guests.Remove(guest.UserId);
        guest.Lobby.Unwatch(guest);
        guest.Lobby.Guests--;
        unreported.Add(guest.UserId);
        // A client that was cut off while a room was sent to it doesn't pay for the part that it didn't get.
        guest.Allowances.Joins.Spend(-guest.JoinAnswerLeft, Now);
        guest.Outbox.Forget();
        if (guest.Seat is { } seat) Leave(seat, mayReturn: true);
    }

    private void Leave(Member seat, bool mayReturn)
    {
        unreported.Add(seat.UserId);
        Met?.Invoke(seat.UserId, seat.Room.Others(seat));
        if (!seat.Room.Leave(seat, mayReturn, Now))
        {
            CloseIfEmpty(seat.Room);
            return;
        }
        if (held.TryGetValue(seat.UserId, out var other)) GiveUp(other);
        held[seat.UserId] = seat;
    }

    private void GiveUp(Member seat)
    {
        held.Remove(seat.UserId);
        seat.Room.Leave(seat, mayReturn: false, Now);
        CloseIfEmpty(seat.Room);
    }

    private void TurnAway(Guest guest, Refusal reason, string why)
    {
        log.LogWarning("The room service turns {Player} away: {Why}", guest.UserId, why);
        // The seat has to be free before the same player sits down again. The library reports the connection's end later, and finds no guest then.
        guest.Peer.Tag = null;
        Part(guest);
        guest.Peer.Disconnect([(byte)reason]);
    }

    private Lobby LobbyOf(LobbyKey key)
    {
        if (!lobbies.TryGetValue(key, out var lobby)) lobbies[key] = lobby = new Lobby(key, TellOfRooms);
        return lobby;
    }

    private static void CloseIfEmpty(Room room)
    {
        if (room.IsEmpty) room.Lobby.Close(room);
    }

    /// <summary>Refuses a name that is too long.</summary>
    private static string Short(string text) =>
        text.Length <= RoomLimits.Name ? text : throw new BadPacketException("A name is too long.");
}
