using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// One room: who sits in it, what its tables hold and which calls late joiners get. It passes things on in one order
/// for everybody and knows no rule of the game.
/// </summary>
/// <param name="listedKeys">Which entries of the room's table the lobby shows.</param>
internal sealed class Room(string name, Lobby lobby, RoomOptions options, IReadOnlySet<string> listedKeys)
{
    /// <summary>How the names of all rooms' voice channels begin.</summary>
    public const string VoicePrefix = "vc.";

    /// <summary>How many objects one account may hand over that nobody handed over before. Objects of the scene are few and don't count.</summary>
    private const int HandOversOfOne = 250;

    /// <summary>How many new keys one player may write into the room's table. They hold best results, and no map has as many of those.</summary>
    private const int FirstEntriesOfOne = 100;

    /// <summary>How many keys of one table are told again after a flood. No honest table has more.</summary>
    private const int MostKeysToldAgain = 1000;

    /// <summary>So many wrong passwords an account may try before it has to wait, and for how long.</summary>
    private const int MostGuesses = 5, SecondsToWait = 60;

    private readonly List<Member> members = [];
    private readonly KeptCalls kept = new();
    /// <summary>Views that were handed over, each with the number of the player who has it now.</summary>
    private readonly Dictionary<int, int> owners = [];
    /// <summary>By account: how many views, besides those of the scene, it was the first to hand over.</summary>
    private readonly Dictionary<string, int> handOvers = [];
    /// <summary>By account: how many keys it has added to the room's table.</summary>
    private readonly Dictionary<string, int> firstEntries = [];
    private readonly PackedTable properties = new(RoomLimits.RoomTable);
    private readonly PacketWriter packet = new();
    /// <summary>By account: wrong passwords since it last had to wait, and until when it has to.</summary>
    private readonly Dictionary<string, (int Wrong, double WaitsUntil)> guesses = new(StringComparer.Ordinal);
    private string password = "";
    private Member? master;
    private int lastNumber;
    // Until a call finds no space among the kept ones.
    private bool isKeepingAll = true;

    // Kept calls and removals of objects are numbered together. A client that comes back names the last number that it heard.
    private uint history;

    // For each player whose objects were taken away: the number of that removal, and who ordered it.
    private readonly Dictionary<int, (uint Number, int By)> cleared = [];

    public string Name => name;
    public Lobby Lobby => lobby;
    public bool IsEmpty => members.Count == 0;
    public bool IsListed => options.IsVisible && members.Exists(member => member.IsActive);
    /// <summary>How many seats are taken, with those of players who are waited for.</summary>
    public int Seats => members.Count;
    public int KeptBytes => kept.Length;
    public bool IsFull => members.Count >= MostSeats;
    public bool IsOpen => options.IsOpen;
    public bool HasPassword => password.Length > 0;
    public bool IsForAnybody => IsListed && IsOpen && !IsFull && !HasPassword;

    /// <summary>The number of the kind of match, as the room's players have written it.</summary>
    public int? Mode => Values.IntOf(properties[KnownProperties.Mode]);

    /// <summary>The channel in which the room's players talk. The server names it, so that nobody can give it the name of another room's.</summary>
    public string Voices { get; } = $"{VoicePrefix}{Guid.NewGuid():N}";

    /// <summary>Whether a player who has tried wrong passwords may try one more.</summary>
    public bool MayGuess(string userId, double now) => !HasPassword || now >= guesses.GetValueOrDefault(userId).WaitsUntil;

    /// <summary>Whether a password is right. A wrong one is counted.</summary>
    public bool Accepts(string userId, string given, double now)
    {
        if (password.Length == 0 || given == password) return true;
        var wrong = guesses.GetValueOrDefault(userId).Wrong + 1;
        guesses[userId] = wrong < MostGuesses ? (wrong, 0) : (0, now + SecondsToWait);
        return false;
    }

    private int MostSeats => options.MaxPlayers > 0 ? options.MaxPlayers : RoomLimits.Players;

    public bool IsMaster(Member seat) => seat == master;

    /// <summary>The ids of all others who are there.</summary>
    public string[] Others(Member seat) => [.. members.Where(member => member != seat && member.IsActive).Select(static member => member.UserId)];

    public Member? SeatOf(string userId) => members.Find(member => member.UserId == userId);

    // ---- Coming and going

    /// <summary>Seats a newcomer, or gives a player who was away his old seat back, and tells him all that the room holds.</summary>
    /// <param name="lastHeard">Up to where his client knows the room's history, when it was cut off.</param>
    public void Enter(Guest guest, List<(string Key, byte[] Value)> playerProperties, JoinKind kind, uint lastHeard)
    {
        // Such a client still knows the room as it was. Any other begins anew, though its player may have a seat here.
        var wasCutOff = kind == JoinKind.Rejoin;
        var seat = SeatOf(guest.UserId);
        var hadSeat = seat is not null;
        seat ??= new Member(this, ++lastNumber, guest.UserId, guest.Name);
        if (!hadSeat) members.Add(seat);
        seat.Guest = guest;
        seat.Name = guest.Name;
        guest.Seat = seat;
        master ??= seat;
        if (seat != master) playerProperties.RemoveAll(static entry => TableRights.IsDealt(entry.Key));
        seat.Properties.Merge(playerProperties);
        if (!wasCutOff) seat.BeginCount();
        seat.RequestsTold = seat.RequestsTaken;

        packet.Clear().Byte((byte)RoomNotice.RoomJoined).Byte((byte)kind).Int(seat.Number).Int(master.Number).Text(name);
        options.Write(packet);
        properties.Write(packet);
        packet.UInt((uint)members.Count);
        foreach (var member in members) WriteMember(member);
        packet.UInt((uint)owners.Count);
        foreach (var (view, owner) in owners) packet.Int(view).Int(owner);
        packet.UInt(seat.RequestsTaken);
        seat.WriteExchanges(packet);
        // The players whose objects were taken away while the client was cut off.
        var missed = cleared.Where(entry => wasCutOff && entry.Value.Number > lastHeard && entry.Value.By != seat.Number).ToList();
        packet.UInt((uint)missed.Count);
        foreach (var (number, _) in missed) packet.Int(number);
        // All in one message: a game that is rebuilt by its calls must not run on between two of them.
        if (wasCutOff)
        {
            kept.Write(packet, lastHeard, except: seat.Number);
            guest.Tell(packet);
        }
        else guest.Outbox.Add(packet.UInt((uint)kept.Count).Written, kept.Bytes);

        if (hadSeat)
        {
            TellOthers(seat, packet.Clear().Byte((byte)RoomNotice.PlayerBack).Int(seat.Number));
            if (playerProperties.Count > 0) TellAll(seat, PlayerNews(seat.Number, seat, Keys(playerProperties)));
        }
        else
        {
            seat.Properties.Write(packet.Clear());
            seat.Look.Add(packet.Written);
            WriteName(seat, packet.Clear().Byte((byte)RoomNotice.PlayerArrived));
            foreach (var member in members)
                if (member != seat) member.Guest?.Outbox.Add(packet.Written, seat.Look, seat.UserId);
        }
        lobby.Changed(this);
    }

    /// <summary>Takes a player out, or keeps his seat for a while when the room waits for those who drop out.</summary>
    /// <returns>Whether the seat is kept.</returns>
    public bool Leave(Member seat, bool mayReturn, double now)
    {
        if (seat.Guest is { } guest) guest.Seat = null;
        seat.Guest = null;
        var keepsSeat = mayReturn && options.PlayerLifetime > 0;
        if (keepsSeat) seat.Deadline = now + options.PlayerLifetime / 1000.0;
        else
        {
            members.Remove(seat);
            // The looks of a player who has left are no longer told to those who have yet to hear of him: by coming and going he could flood them.
            seat.Look.Replace(PackedTable.Empty);
        }
        // Only where no seats are kept do a player's calls leave with him.
        if (options.PlayerLifetime == 0) kept.Forget(call => call.Sender == seat.Number);
        if (master == seat) master = members.Find(member => member.IsPresent(now)) ?? members.Find(member => member.IsActive);
        // One notice for both, so that no client knows that the master is gone without knowing the new one.
        packet.Clear().Byte((byte)(keepsSeat ? RoomNotice.PlayerAway : RoomNotice.PlayerLeft)).Int(seat.Number).Int(master?.Number ?? 0);
        TellAll(seat, packet);
        lobby.Changed(this);
        return keepsSeat;
    }

    /// <summary>Passes the master's role on when his client is connected but no longer answers.</summary>
    public void ReplaceAbsentMaster(double now)
    {
        if (master?.IsPresent(now) == false && members.Find(member => member.IsPresent(now)) is { } next) Appoint(next);
    }

    /// <summary>
    /// Drops what waits for a flooded player from those who flood him. Of the tables that they changed he is told the present values instead.
    /// </summary>
    public static void Relieve(Guest guest)
    {
        var room = guest.Seat?.Room;
        // The keys that were written, by table: the number of the player whose it is, or 0 for the room's.
        var written = new Dictionary<int, HashSet<string>>();
        foreach (var entry in guest.Outbox.Shorten())
        {
            var notice = new PacketReader(entry.Notice);
            var kind = (RoomNotice)notice.Byte();
            if (kind == RoomNotice.Call) continue;
            var number = notice.Int();
            var table = kind switch { RoomNotice.PlayerArrived => number, RoomNotice.PlayerProperties => notice.Int(), _ => 0 };
            if (!written.TryGetValue(table, out var keys)) written[table] = keys = new(StringComparer.Ordinal);
            foreach (var key in kind == RoomNotice.PlayerArrived ? room?.Find(table)?.Properties.Keys ?? [] : Keys(PackedTable.Read(ref notice)))
                if (keys.Count < MostKeysToldAgain && key.Length <= RoomLimits.Name) keys.Add(key);
        }
        foreach (var (table, keys) in written) room?.TellAgain(guest, table, keys);
    }

    private void TellAgain(Guest guest, int table, IEnumerable<string> keys)
    {
        foreach (var some in keys.Chunk(RoomLimits.Keys))
            // Nobody in particular has said this, but it can be left out like what players say.
            if (table == 0) guest.Outbox.Add(RoomNews(0, some).Written, by: "");
            else if (Find(table) is { } member) guest.Outbox.Add(PlayerNews(0, member, some).Written, member.UserId);
    }

    // ---- Settings and tables

    public void SetOptions(Member by, RoomOptions wanted)
    {
        // Every client of a room may run the same rule and send its result; only the master's counts.
        if (by != master) return;
        options = wanted;
        packet.Clear().Byte((byte)RoomNotice.RoomOptions);
        options.Write(packet);
        TellOthers(by, packet);
        lobby.Changed(this);
    }

    /// <summary>Writes the table of a new room.</summary>
    public void Furnish(List<(string Key, byte[] Value)> entries) => Write([.. entries, (KnownProperties.Voice, [])]);

    public void SetProperties(Member by, List<(string Key, byte[] Value)> entries)
    {
        var isAllowed = MayWrite(by, entries) && Write(entries);
        // The writer is told too, so that he ends up with the same values as all others. If he may not write, he alone is told the present ones.
        if (isAllowed) TellAll(by, RoomNews(by.Number, Keys(entries)));
        else by.Guest!.Tell(RoomNews(by.Number, Keys(entries)));
    }

    public void SetPlayerProperties(Member by, int number, List<(string Key, byte[] Value)> entries)
    {
        if (Find(number) is not { } member) return;
        var isAllowed = MayWrite(by, member, entries) && member.Properties.Merge(entries);
        if (isAllowed) TellAll(by, PlayerNews(by.Number, member, Keys(entries)));
        else by.Guest!.Tell(PlayerNews(by.Number, member, Keys(entries)));
    }

    /// <summary>
    /// Changes the room's table or a player's, if it still holds what the client expects. The client is told in any case what it holds then.
    /// </summary>
    /// <param name="of">The player's number, 0 for the room.</param>
    public void ExchangeProperties(Member by, int of, List<(string Key, byte[] Value)> expected, List<(string Key, byte[] Value)> entries)
    {
        var member = Find(of);
        var table = of == 0 ? properties : member?.Properties;
        var isDone = table?.Holds(expected) == true
            && (of == 0 ? MayWrite(by, entries) && Write(entries) : MayWrite(by, member!, entries) && table.Merge(entries));
        by.EndExchange(isDone);
        if (isDone) TellOthers(by, of == 0 ? RoomNews(by.Number, Keys(entries)) : PlayerNews(by.Number, member!, Keys(entries)));
        packet.Clear().Byte((byte)RoomNotice.PropertiesExchanged).UInt(by.RequestsTaken).Bool(isDone).Int(of);
        if (table is null) packet.UInt(0);
        else table.Write(packet, expected.Concat(entries).Select(entry => entry.Key).Distinct());
        by.Guest!.Tell(packet);
    }

    private bool MayWrite(Member by, List<(string Key, byte[] Value)> entries)
    {
        if (by == master) return true;
        // The second half of the table is for the master alone: if others could fill it, no match would come to its end.
        if (properties.Length > RoomLimits.RoomTable / 2) return false;
        if (!entries.TrueForAll(entry => TableRights.MayWriteOfRoom(entry.Key, entry.Value, properties[entry.Key]))) return false;
        var count = firstEntries.GetValueOrDefault(by.UserId) + entries.Count(entry => properties[entry.Key] is null);
        if (count > FirstEntriesOfOne) return false;
        firstEntries[by.UserId] = count;
        return true;
    }

    private bool MayWrite(Member by, Member of, List<(string Key, byte[] Value)> entries) => entries.TrueForAll(entry =>
        by == of ? by == master || !TableRights.IsDealt(entry.Key) : TableRights.MayWriteOfOther(entry.Key, entry.Value, by == master));

    /// <summary>
    /// Writes into the room's table, if there is space. The name of the voice channel is always the server's own, and a password is kept elsewhere.
    /// </summary>
    private bool Write(List<(string Key, byte[] Value)> entries)
    {
        var wanted = password;
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i].Key == KnownProperties.Voice) entries[i] = (entries[i].Key, new PacketWriter().Value(Voices).Written.ToArray());
            if (entries[i].Key != KnownProperties.Password) continue;
            var given = Values.TextOf(entries[i].Value) ?? "";
            // Clients are shown a mark instead of the password. One that sends the whole table back sends this mark, and means no change.
            if (given != KnownProperties.Hidden) wanted = given;
            entries[i] = (entries[i].Key, new PacketWriter().Value(wanted.Length > 0 ? KnownProperties.Hidden : "").Written.ToArray());
        }
        if (!properties.Merge(entries)) return false;
        password = wanted;
        if (entries.Exists(entry => listedKeys.Contains(entry.Key))) lobby.Changed(this);
        return true;
    }

    /// <summary>Lets the master give his role away; others may take it when he is not there.</summary>
    public void SetMaster(Member by, int number, double now)
    {
        if (Find(number) is not { IsActive: true } next || next == master) return;
        if (by == master || by == next && master?.IsPresent(now) != true) Appoint(next);
    }

    private void Appoint(Member next)
    {
        master = next;
        TellAll(next, packet.Clear().Byte((byte)RoomNotice.MasterChanged).Int(next.Number));
    }

    public void WriteListing(PacketWriter list)
    {
        list.Text(name).UInt((uint)members.Count);
        options.Write(list);
        var left = RoomLimits.Listing;
        properties.Write(list, listedKeys.Where(key => key != KnownProperties.Voice && properties[key] is { } value && Fits(key.Length + value.Length)));

        // A value that is too long is left out, and takes no place from the others.
        bool Fits(int length)
        {
            if (length > left) return false;
            left -= length;
            return true;
        }
    }

    // ---- Calls, objects and states

    /// <returns>False the first time that a call cannot be kept.</returns>
    public bool Call(Member by, CallReach reach, int target, double sentAt, ReadOnlySpan<byte> body, int view)
    {
        var marks = (by == master ? CallMarks.FromMaster : 0) | (OwnerOf(view) == by ? CallMarks.FromOwner : 0)
            | (reach == CallReach.AllKept ? CallMarks.Kept : 0);
        packet.Clear().Byte((byte)RoomNotice.Call).Byte((byte)marks);
        if (reach == CallReach.AllKept) packet.UInt(++history);
        packet.Int(by.Number).Double(sentAt).Raw(body);
        switch (reach)
        {
            case CallReach.All or CallReach.Others:
                TellOthers(by, packet);
                break;
            case CallReach.AllKept:
                TellOthers(by, packet);
                if (kept.TryAdd(history, by, view, packet.Written, MostSeats)) break;
                var wasKeepingAll = isKeepingAll;
                isKeepingAll = false;
                return !wasKeepingAll;
            case CallReach.AllInOrder:
                TellAll(by, packet);
                break;
            case CallReach.Master:
                master?.Guest?.Tell(packet, by);
                break;
            case CallReach.One:
                Find(target)?.Guest?.Tell(packet, by);
                break;
        }
        return true;
    }

    public void ForgetCallsOfPlayer(Member by, int number)
    {
        if (MayDecideFor(by, number)) kept.Forget(call => call.Sender == number);
    }

    public void ForgetCallsOfView(Member by, int view)
    {
        if (OwnerOf(view) == by || MayDecideFor(by, ViewIds.PlayerOf(view))) kept.Forget(call => call.View == view);
    }

    public void DestroyObjects(Member by, int number)
    {
        if (!MayDecideFor(by, number) || number < 1 || number > lastNumber) return;
        cleared[number] = (++history, by.Number);
        TellOthers(by, packet.Clear().Byte((byte)RoomNotice.DestroyObjects).UInt(history).Int(number));
    }

    public void SetOwner(Member by, int view, int number)
    {
        if (OwnerOf(view) != by && !MayDecideFor(by, ViewIds.PlayerOf(view)) || Find(number) is null) return;
        // The scene's views are those from 0 to below PerPlayer.
        if (!owners.ContainsKey(view) && view is < 0 or >= ViewIds.PerPlayer)
        {
            var count = handOvers.GetValueOrDefault(by.UserId);
            if (count >= HandOversOfOne || owners.Count >= ViewIds.PerPlayer) return;
            handOvers[by.UserId] = count + 1;
        }
        owners[view] = number;
        TellAll(by, packet.Clear().Byte((byte)RoomNotice.OwnerChanged).Int(view).Int(number));
    }

    public void PassOnState(Member by, ReadOnlySpan<byte> state)
    {
        packet.Clear().Int(by.Number).Raw(state);
        foreach (var member in members)
            if (member != by) member.Guest?.TellState(packet.Written);
    }

    /// <summary>
    /// Whether a player may decide over another's objects. Everybody may over his own, and the master over those of the scene and of absent players.
    /// </summary>
    private bool MayDecideFor(Member by, int number) => by.Number == number || by == master && Find(number) is not { IsActive: true };

    // The master owns those views of the scene that nobody was given, and those of players who have left.
    private Member? OwnerOf(int view) =>
        Find(owners.TryGetValue(view, out var number) ? number : ViewIds.PlayerOf(view)) ?? master;

    private Member? Find(int number) => members.Find(member => member.Number == number);

    private PacketWriter RoomNews(int by, IEnumerable<string> keys)
    {
        properties.Write(packet.Clear().Byte((byte)RoomNotice.RoomProperties).Int(by), keys);
        return packet;
    }

    private PacketWriter PlayerNews(int by, Member of, IEnumerable<string> keys)
    {
        of.Properties.Write(packet.Clear().Byte((byte)RoomNotice.PlayerProperties).Int(by).Int(of.Number), keys);
        return packet;
    }

    private static IEnumerable<string> Keys(List<(string Key, byte[] Value)> entries) => entries.Select(static entry => entry.Key).Distinct();

    private void WriteMember(Member member)
    {
        WriteName(member, packet);
        member.Properties.Write(packet);
    }

    private static void WriteName(Member member, PacketWriter packet) =>
        packet.Int(member.Number).Text(member.UserId).Text(member.Name).Bool(member.IsActive);

    private void TellAll(Member by, PacketWriter notice)
    {
        foreach (var member in members) member.Guest?.Tell(notice, by);
    }

    private void TellOthers(Member sender, PacketWriter notice)
    {
        foreach (var member in members)
            if (member != sender) member.Guest?.Tell(notice, sender);
    }
}
