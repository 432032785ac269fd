using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

// Dropping out of a room and coming back: what must last is neither lost nor done twice, and what was missed is told.
public sealed partial class RoomClient
{
    // Requests that must not get lost are counted (see CountedRequest). These are the ones that the service may not have taken yet, in order.
    private readonly Queue<Counted> untaken = new();
    private string? roomToRejoin;
    // The numbers of the newest counted request, and of the last one that has gone out.
    private uint lastCounted;
    private uint lastSent;

    // How far this client knows the room's history: the number of the last kept call, or removal of a player's objects, that it has heard of.
    private uint lastHeard;

    /// <summary>The number of this client's last request to its room that must not get lost, such as a kept call.</summary>
    public uint LastRequest => lastCounted;

    /// <summary>
    /// Whether the room has taken all requests up to this <see cref="LastRequest"/>, and this client has run all kept calls that were there when it joined.
    /// </summary>
    public bool HasTaken(uint request) => InRoom && keptCalls.Count == 0 && (!untaken.TryPeek(out var oldest) || oldest.Number > request);

    private sealed record Counted(uint Number, byte[] Request, SharedKeys? Table, PropertyTable? Changes);

    /// <summary>
    /// Connects again after a drop and takes the old seat in the room. Kept calls, tables and owners that changed here
    /// meanwhile go out then. Asking again meanwhile changes nothing.
    /// </summary>
    public bool ReconnectAndRejoin()
    {
        if (offline || State != ClientState.Disconnected || Room is null) return false;
        roomToRejoin = Room.Name;
        State = ClientState.Connecting;
        Enter(server);
        return true;
    }

    private void SendCounted(PacketWriter request, SharedKeys? table = null, PropertyTable? changes = null)
    {
        if (Room is null || offline) return;
        var bytes = Checked(request).Written.ToArray();
        bytes[0] |= CountedRequest.Mark;
        untaken.Enqueue(new Counted(++lastCounted, bytes, table, changes));
        if (!InRoom) return;
        link?.Send(bytes);
        lastSent = lastCounted;
    }

    // Sends what was asked while the room was out of reach, or on the way into another room that did not let this client in.
    private void SendWaiting()
    {
        foreach (var waiting in untaken)
            if (waiting.Number > lastSent) link?.Send(waiting.Request);
        lastSent = lastCounted;
    }

    private void HearTaken(uint count)
    {
        while (untaken.TryPeek(out var oldest) && oldest.Number <= count) untaken.Dequeue();
    }

    private void SendUntaken()
    {
        // The tables have just been loaded from the service, which doesn't know these changes yet.
        foreach (var (_, _, table, changes) in untaken)
            if (changes is not null) table!.Write(changes, isSent: true);
        lastSent = 0;
        SendWaiting();
    }

    // Tells the game what happened in the room while this client was away, as if it happened now.
    private void TellMissed(Room room, Seen before)
    {
        if (room.Master is { } master && master != before.Master) notices.Enqueue(() => MasterChanged?.Invoke(master));
        foreach (var player in before.Players.Keys)
            if (!room.Players.Contains(player)) notices.Enqueue(() => PlayerLeft?.Invoke(player));
        foreach (var player in room.Players)
        {
            if (!before.Players.TryGetValue(player, out var old))
            {
                notices.Enqueue(() => Welcome(player));
                continue;
            }
            if (player.IsInactive != old.IsInactive) notices.Enqueue(() => PlayerActivityChanged?.Invoke(player));
            if (player.Properties.ChangesSince(old.Properties) is { Count: > 0 } changes)
                notices.Enqueue(() => PlayerPropertiesChanged?.Invoke(player, changes));
        }
        if (room.Properties.ChangesSince(before.Properties) is { Count: > 0 } news) notices.Enqueue(() => RoomPropertiesChanged?.Invoke(news));
    }

    /// <summary>A room as this client knew it.</summary>
    private sealed class Seen(Room room)
    {
        public RoomPlayer? Master { get; } = room.Master;
        public PropertyTable Properties { get; } = new(room.Properties);
        public Dictionary<RoomPlayer, (bool IsInactive, PropertyTable Properties)> Players { get; } =
            room.Players.ToDictionary(player => player, player => (player.IsInactive, new PropertyTable(player.Properties)));
    }
}
