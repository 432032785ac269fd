using System.Buffers.Binary;
using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

// What travels between the copies of an object: calls, tables, states.
public sealed partial class RoomClient
{
    private readonly Dictionary<int, NetworkView> views = [];
    private readonly List<NetworkView> ticking = [];
    // The names of the dropped calls that the log tells already, by their sender's id on the backend.
    private readonly Dictionary<string, HashSet<string>> loggedDrops = new(StringComparer.Ordinal);
    // Apart from the packet for all other messages, because components may send calls while they write their states into this one.
    private readonly PacketWriter statePacket = new();
    private int lastViewNumber;
    private long lastTick;

    /// <summary>An id that no other view of the room has or gets.</summary>
    public int ReserveViewId()
    {
        int id;
        do
        {
            lastViewNumber = lastViewNumber % (ViewIds.PerPlayer - 1) + 1;
            id = LocalPlayer.Number * ViewIds.PerPlayer + lastViewNumber;
        }
        while (FindView(id) is not null);
        return id;
    }

    public NetworkView? FindView(int id) => views.GetValueOrDefault(id).Alive();

    /// <summary>
    /// Makes a player the master. The master may choose any other; everybody else only himself, and only while the master's
    /// game does not run. It takes effect with <see cref="MasterChanged"/>, or not at all.
    /// </summary>
    public void SetMaster(RoomPlayer player)
    {
        if (InRoom && !offline) Send(packet.Clear().Byte((byte)RoomRequest.SetMaster).Int(player.Number));
    }

    /// <summary>Late joiners will not get this player's kept calls. The master may do it for anybody.</summary>
    public void ForgetCallsOf(RoomPlayer player)
    {
        SendCounted(packet.Clear().Byte((byte)RoomRequest.ForgetCallsOfPlayer).Int(player.Number));
    }

    /// <summary>Late joiners will not get the kept calls that went through this view.</summary>
    public void ForgetCallsOf(NetworkView view)
    {
        SendCounted(packet.Clear().Byte((byte)RoomRequest.ForgetCallsOfView).Int(view.Id));
    }

    /// <summary>
    /// Takes away, on all clients, the objects that a player owns; what was handed over to others stays. The master may do
    /// it for anybody.
    /// </summary>
    public void DestroyObjectsOf(RoomPlayer player)
    {
        if (!player.IsLocal && !LocalPlayer.IsMaster) return;
        DestroyViewsOf(player.Number);
        SendCounted(packet.Clear().Byte((byte)RoomRequest.DestroyObjects).Int(player.Number));
    }

    internal void Register(NetworkView view)
    {
        if (FindView(view.Id) is { } other && other != view) Log.Warn($"{view.Object} takes the network id {view.Id} from {other.Object}.");
        views[view.Id] = view;
        // A component whose object was never shown has never woken, so its OnDestroyed is not called. This token is cancelled in any case.
        view.Destroyed.Register(() => Unregister(view));
    }

    internal void Unregister(NetworkView view)
    {
        if (views.GetValueOrDefault(view.Id) == view) views.Remove(view.Id);
    }

    internal void HandOver(NetworkView view, RoomPlayer player)
    {
        if (Room is null || !view.IsMine && !LocalPlayer.IsMaster) return;
        Room.Owners[view.Id] = player.Number;
        SendCounted(packet.Clear().Byte((byte)RoomRequest.SetOwner).Int(view.Id).Int(player.Number));
    }

    internal void SetPlayerProperties(RoomPlayer player, PropertyTable wanted)
    {
        if (wanted.Count > RoomLimits.Keys)
        {
            foreach (var part in wanted.Chunk(RoomLimits.Keys)) SetPlayerProperties(player, new PropertyTable(part));
            return;
        }
        // A copy, because the game may change its table afterwards, or may have given the very table that is changed here.
        var changes = new PropertyTable(wanted);
        packet.Clear().Byte((byte)RoomRequest.SetPlayerProperties).Int(player.Number);
        Values.WriteTable(packet, changes);
        SendCounted(packet, player.Shared, changes);
        // Written on the way into a room, after the table was sent: it follows as soon as the room is there.
        if (player.IsLocal && State == ClientState.Joining)
            foreach (var (key, value) in changes) lateEntries[key] = value;
        player.Shared.Write(changes, isSent: Room is not null && !offline);
        if (Room is not null) Safely(() => PlayerPropertiesChanged?.Invoke(player, changes));
    }

    internal void SetRoomProperties(PropertyTable wanted)
    {
        if (Room is null) return;
        var changes = wanted.Count > 1 ? Room.Shared.ChangesIn(wanted) : new PropertyTable(wanted);
        if (changes.Count > RoomLimits.Keys)
        {
            foreach (var part in changes.Chunk(RoomLimits.Keys)) SetRoomProperties(new PropertyTable(part));
            return;
        }
        if (changes.Count == 0) return;
        packet.Clear().Byte((byte)RoomRequest.SetRoomProperties);
        Values.WriteTable(packet, changes);
        SendCounted(packet, Room.Shared, changes);
        Room.Shared.Write(changes, isSent: !offline);
        Safely(() => RoomPropertiesChanged?.Invoke(changes));
    }

    internal void Call(NetworkView view, Receivers to, string name, object?[] arguments)
    {
        var now = ServerTime;
        var toOneself = to.Player?.IsLocal == true || to.Reach == CallReach.Master && LocalPlayer.IsMaster;
        if (!offline && !toOneself && Room is not null)
        {
            packet.Clear().Byte((byte)RoomRequest.Call).Byte((byte)to.Reach).Int(to.Player?.Number ?? 0).Double(now);
            packet.Int(view.Id).Text(name).UInt((uint)arguments.Length);
            foreach (var argument in arguments) packet.Value(argument);
            if (to.Reach == CallReach.AllKept) SendCounted(packet);
            else if (InRoom) Send(Checked(packet));
        }
        // Run here only after it was sent, so that the others also get this call before those that it leads to.
        if (toOneself || to.Reach is CallReach.All or CallReach.AllKept || offline && to.Reach == CallReach.AllInOrder)
            view.Receive(name, arguments, new CallInfo(LocalPlayer, now, view, LocalPlayer.IsMaster, view.IsMine));
    }

    private static PacketWriter Checked(PacketWriter message) => message.Length <= RoomLimits.Message
        ? message
        : throw new ArgumentException($"{message.Length} bytes are too much for one message to other players.");

    private void HearCall(Room room, ref PacketReader message)
    {
        var marks = (CallMarks)message.Byte();
        if (marks.HasFlag(CallMarks.Kept)) lastHeard = message.UInt();
        var sender = room.PlayerNumbered(message.Int());
        var sentAt = message.Double();
        var id = message.Int();
        var name = message.Text();
        var arguments = new object?[message.Count(1)];
        for (var i = 0; i < arguments.Length; i++) arguments[i] = Values.Read(ref message, room.PlayerNumbered);
        if (FindView(id) is { } view)
            view.Receive(name, arguments, new CallInfo(sender, sentAt, view, marks.HasFlag(CallMarks.FromMaster), marks.HasFlag(CallMarks.FromOwner)));
        else NoteDropped(name, sender, $"there is no object {id} here", isUsual: true);
    }

    /// <summary>
    /// Logs a call that leads nowhere, once for each sender and name, and not for every name: a cheater may make up any number of them.
    /// </summary>
    /// <param name="isUsual">It also happens among honest players.</param>
    internal void NoteDropped(string name, RoomPlayer sender, string why, bool isUsual = false)
    {
        const int MostNames = 20, MostLetters = 40;
        if (!loggedDrops.TryGetValue(sender.UserId, out var names)) loggedDrops[sender.UserId] = names = [];
        name = new string([.. name.Where(static letter => !char.IsControl(letter)).Take(MostLetters)]);
        if (names.Count >= MostNames || !names.Add(name)) return;
        var text = $"\"{name}\" from {sender} is dropped: {why}.";
        if (isUsual) Log.Info(text);
        else Log.Warn(text);
    }

    private void DestroyViewsOf(int number)
    {
        foreach (var view in views.Values.ToList())
        {
            if (view.IsDestroyed || view.IsOfScene || view.OwnerNumber != number) continue;
            // What belongs to others, such as somebody who rides along, stays.
            foreach (var guest in view.Object.GetInChildren<NetworkView>(hidden: true))
                if (guest.OwnerNumber != number) guest.Transform.SetParent(null);
            view.Object.Destroy();
        }
    }

    // All clients of a room tick together, so that the service can put their states into one datagram for each receiver.
    // Rooms tick at different moments.
    private void SendStates()
    {
        if (!InRoom || offline || Paused || link is null) return;
        var now = ServerTime;
        var tick = (long)(now * RoomLimits.Ticks + Room!.Phase);
        if (tick == lastTick) return;
        lastTick = tick;
        ticking.Clear();
        foreach (var view in views.Values)
            if (!view.IsDestroyed && view.IsMine) ticking.Add(view);
        foreach (var view in ticking)
        {
            statePacket.Clear().Byte((byte)RoomRequest.State).Int(view.Id).Raw(Stamp(now));
            var head = statePacket.Length;
            view.WriteStates(statePacket);
            if (statePacket.Length == head) continue;
            if (statePacket.Length - head <= RoomLimits.State) link?.Send(statePacket.Written, reliable: false);
            else Log.Error($"The state of {view.Object} is too large to travel: {statePacket.Length - head} bytes.");
        }
        // Views that stayed in this list would keep their whole map in memory until the next match.
        ticking.Clear();
    }

    private void HearState(Room room, PacketReader message)
    {
        var sender = room.PlayerNumbered(message.Int());
        var view = FindView(message.Int());
        // A state can't be from the future, whatever its sender says.
        var sentAt = Math.Min(Moment(message.Raw(4)), ServerTime);
        if (view is not null && view.IsControlledBy(sender)) view.ReadStates(ref message, sentAt);
    }

    // Milliseconds of service time, as far as four bytes hold them: the receiver knows the rest.
    private readonly byte[] stamp = new byte[4];

    private ReadOnlySpan<byte> Stamp(double time)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(stamp, (uint)(ulong)(time * 1000));
        return stamp;
    }

    private double Moment(ReadOnlySpan<byte> stamp)
    {
        var now = (long)(ServerTime * 1000);
        return (now + (int)(BinaryPrimitives.ReadUInt32LittleEndian(stamp) - (uint)(ulong)now)) / 1000.0;
    }
}
