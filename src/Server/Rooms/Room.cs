using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>
/// One room: who sits in it, what its tables hold and which calls late joiners get. It passes things on in one order
/// for everybody and knows no rule of the game.
/// </summary>
internal sealed class Room(string name, Lobby lobby, RoomOptions options, string[] listedKeys)
{
    private readonly List<Member> members = [];
    private readonly List<KeptCall> kept = [];
    private readonly Dictionary<int, int> owners = [];
    private readonly PackedTable properties = new();
    private readonly PacketWriter packet = new();
    private string password = "";
    private Member? master;
    private int lastNumber;
    private int keptBytes;
    private bool isKeepingAll = true;

    // Kept calls and clearings are numbered in one row. A client who comes back tells the last one that it heard.
    private uint history;

    // Whose objects were taken away last when, and by whom.
    private readonly Dictionary<int, (uint Number, int By)> cleared = [];

    private sealed record KeptCall(uint Number, int Sender, int View, byte[] Notice);

    public string Name => name;
    public bool IsEmpty => members.Count == 0;
    public bool IsListed => options.IsVisible && !IsEmpty;
    public bool IsFull => options.MaxPlayers > 0 && members.Count >= options.MaxPlayers || members.Count >= RoomLimits.Players;
    public bool IsOpen => options.IsOpen;
    public bool HasPassword => password.Length > 0;

    public bool AcceptsPassword(string given) => password.Length == 0 || given == password;

    public Member? SeatOf(string userId) => members.Find(member => member.UserId == userId);

    // ---- Coming and going

    /// <summary>Seats a newcomer, or a player who was away in his old seat, and tells him all that the room holds.</summary>
    /// <param name="lastHeard">Up to where his client knows the room's history, when it was cut off.</param>
    public void Enter(Guest guest, List<(string, byte[])> playerProperties, JoinKind kind, uint lastHeard)
    {
        var seat = SeatOf(guest.UserId);
        var returns = seat is not null;
        seat ??= new Member(this, ++lastNumber, guest.UserId, guest.Name);
        if (!returns) members.Add(seat);
        seat.Guest = guest;
        seat.Name = guest.Name;
        seat.Properties.Merge(playerProperties);
        guest.Seat = seat;
        master ??= seat;
        // Only a client that was cut off goes on counting; any other begins anew, though its player may have a seat here.
        if (kind != JoinKind.Rejoin) seat.Taken = 0;
        seat.ToldTaken = seat.Taken;

        packet.Clear().Byte((byte)RoomNotice.RoomJoined).Byte((byte)kind).Int(seat.Number).Int(master.Number).Text(name);
        options.Write(packet);
        properties.Write(packet);
        packet.UInt((uint)members.Count);
        foreach (var member in members) WriteMember(member);
        packet.UInt((uint)owners.Count);
        foreach (var (view, owner) in owners) packet.Int(view).Int(owner);
        packet.UInt(seat.Taken);
        var isBack = kind == JoinKind.Rejoin;
        var away = cleared.Where(entry => isBack && entry.Value.Number > lastHeard && entry.Value.By != seat.Number).ToList();
        packet.UInt((uint)away.Count);
        foreach (var (number, _) in away) packet.Int(number);
        // All in one message: a game that is rebuilt by its calls must not run on between two of them.
        var calls = isBack ? kept.FindAll(call => call.Number > lastHeard && call.Sender != seat.Number) : kept;
        packet.UInt((uint)calls.Count);
        foreach (var call in calls) packet.Blob(call.Notice);
        guest.Tell(packet);

        if (returns)
        {
            TellOthers(seat, packet.Clear().Byte((byte)RoomNotice.PlayerBack).Int(seat.Number));
            if (playerProperties.Count > 0) SendProperties(seat, seat, playerProperties.Select(entry => entry.Item1));
        }
        else
        {
            packet.Clear().Byte((byte)RoomNotice.PlayerArrived);
            WriteMember(seat);
            TellOthers(seat, packet);
        }
        lobby.Changed(this);
    }

    /// <summary>Takes a player out, or keeps his seat for a while when the room waits for those who drop out.</summary>
    public void Leave(Member seat, bool mayReturn, double now)
    {
        if (seat.Guest is { } guest) guest.Seat = null;
        seat.Guest = null;
        var keepsSeat = mayReturn && options.PlayerLifetime > 0;
        if (keepsSeat) seat.Deadline = now + options.PlayerLifetime / 1000.0;
        else members.Remove(seat);
        if (!keepsSeat && options.ForgetsLeavers) Forget(call => call.Sender == seat.Number);
        if (master == seat) master = members.Find(member => member.IsActive);
        // One notice: whoever hears that the master is gone knows the new one.
        packet.Clear().Byte((byte)(keepsSeat ? RoomNotice.PlayerAway : RoomNotice.PlayerLeft)).Int(seat.Number).Int(master?.Number ?? 0);
        TellAll(packet);
        lobby.Changed(this);
    }

    /// <summary>Gives up the seats of players who stayed away too long.</summary>
    public void ExpireAbsent(double now)
    {
        for (var i = members.Count - 1; i >= 0; i--)
            if (!members[i].IsActive && members[i].Deadline <= now) Leave(members[i], mayReturn: false, now);
    }

    // ---- Settings and tables

    public void SetOptions(Member by, RoomOptions wanted)
    {
        // Every client of a room may run the same rule and send its result; only the master's counts.
        if (by != master) return;
        options = wanted with { ForgetsLeavers = options.ForgetsLeavers };
        packet.Clear().Byte((byte)RoomNotice.RoomOptions);
        options.Write(packet);
        TellOthers(by, packet);
        lobby.Changed(this);
    }

    public void SetProperties(Member? by, List<(string Key, byte[] Value)> entries)
    {
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i].Key != KnownProperties.Password) continue;
            var reader = new PacketReader(entries[i].Value);
            var given = Values.Read(ref reader) as string ?? "";
            // Who sends the whole table back sends the mark that he was shown, and means no change.
            if (given != KnownProperties.Hidden) password = given;
            entries[i] = (entries[i].Key, new PacketWriter().Value(HasPassword ? KnownProperties.Hidden : "").Written.ToArray());
        }
        properties.Merge(entries);
        if (by is null) return;
        // The writer hears it too: he drops what others wrote to these keys in between.
        packet.Clear().Byte((byte)RoomNotice.RoomProperties).Int(by.Number);
        properties.Write(packet, entries.Select(entry => entry.Key));
        TellAll(packet);
        if (entries.Exists(entry => listedKeys.Contains(entry.Key))) lobby.Changed(this);
    }

    public void SetPlayerProperties(Member by, int number, List<(string Key, byte[] Value)> entries)
    {
        if (Find(number) is not { } member) return;
        member.Properties.Merge(entries);
        SendProperties(by, member, entries.Select(entry => entry.Key));
    }

    public void SetMaster(Member by, int number)
    {
        if (Find(number) is not { IsActive: true } next || next == master || by != master && by != next) return;
        master = next;
        TellAll(packet.Clear().Byte((byte)RoomNotice.MasterChanged).Int(next.Number));
    }

    public void WriteListing(PacketWriter list)
    {
        list.Text(name).UInt((uint)members.Count);
        options.Write(list);
        properties.Write(list, listedKeys.Where(key => key != KnownProperties.Voice && properties[key] is not null));
    }

    // ---- Calls, objects and states

    /// <returns>False the first time that a call cannot be kept.</returns>
    public bool Call(Member by, CallReach reach, int target, double sentAt, ReadOnlySpan<byte> body, int view)
    {
        var marks = (by == master ? CallMarks.FromMaster : 0) | (reach == CallReach.AllKept ? CallMarks.Kept : 0);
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
                if (keptBytes + packet.Length > RoomLimits.RoomMemory)
                {
                    var wasKeepingAll = isKeepingAll;
                    isKeepingAll = false;
                    return !wasKeepingAll;
                }
                keptBytes += packet.Length;
                kept.Add(new KeptCall(history, by.Number, view, packet.Written.ToArray()));
                break;
            case CallReach.AllInOrder:
                TellAll(packet);
                break;
            case CallReach.Master:
                master?.Guest?.Tell(packet);
                break;
            case CallReach.One:
                Find(target)?.Guest?.Tell(packet);
                break;
        }
        return true;
    }

    public void ForgetCallsOfPlayer(Member by, int number)
    {
        if (by == master || by.Number == number) Forget(call => call.Sender == number);
    }

    public void ForgetCallsOfView(Member by, int view)
    {
        if (by == master || OwnerOf(view) == by) Forget(call => call.View == view);
    }

    public void DestroyObjects(Member by, int number)
    {
        if (by != master && by.Number != number || number < 1 || number > lastNumber) return;
        cleared[number] = (++history, by.Number);
        TellOthers(by, packet.Clear().Byte((byte)RoomNotice.DestroyObjects).UInt(history).Int(number));
    }

    public void SetOwner(Member by, int view, int number)
    {
        if (by != master && OwnerOf(view) != by || Find(number) is null) return;
        if (owners.Count >= ViewIds.PerPlayer && !owners.ContainsKey(view)) return;
        owners[view] = number;
        TellAll(packet.Clear().Byte((byte)RoomNotice.OwnerChanged).Int(view).Int(number));
    }

    public void PassOnState(Member by, ReadOnlySpan<byte> state)
    {
        packet.Clear().Byte((byte)RoomNotice.State).Int(by.Number).Raw(state);
        foreach (var member in members)
            if (member != by) member.Guest?.TellLoosely(packet);
    }

    // The owner of a view that nobody owns any more is the master.
    private Member? OwnerOf(int view) =>
        Find(owners.TryGetValue(view, out var number) ? number : ViewIds.PlayerOf(view)) ?? master;

    private Member? Find(int number) => members.Find(member => member.Number == number);

    private void SendProperties(Member by, Member of, IEnumerable<string> keys)
    {
        packet.Clear().Byte((byte)RoomNotice.PlayerProperties).Int(by.Number).Int(of.Number);
        of.Properties.Write(packet, keys);
        TellAll(packet);
    }

    private void Forget(Predicate<KeptCall> which) => kept.RemoveAll(call =>
    {
        if (!which(call)) return false;
        keptBytes -= call.Notice.Length;
        return true;
    });

    private void WriteMember(Member member)
    {
        packet.Int(member.Number).Text(member.UserId).Text(member.Name).Bool(member.IsActive);
        member.Properties.Write(packet);
    }

    private void TellAll(PacketWriter notice)
    {
        foreach (var member in members) member.Guest?.Tell(notice);
    }

    private void TellOthers(Member sender, PacketWriter notice)
    {
        foreach (var member in members)
            if (member != sender) member.Guest?.Tell(notice);
    }
}
