using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>The rooms of one region and game version, and the clients who watch their list.</summary>
internal sealed class Lobby
{
    private readonly HashSet<Room> changed = [];
    private readonly HashSet<string> removed = [];
    private readonly HashSet<Guest> watchers = [];
    private readonly HashSet<Guest> newcomers = [];
    private readonly PacketWriter packet = new();

    public Dictionary<string, Room> Rooms { get; } = new(StringComparer.Ordinal);

    /// <summary>The connected clients who belong here, in a room or not.</summary>
    public int Guests { get; set; }

    /// <summary>Lets a client in. The list follows with the next news, for all who came meanwhile at once.</summary>
    public void Watch(Guest guest)
    {
        guest.Tell(packet.Clear().Byte((byte)RoomNotice.LobbyJoined));
        if (!watchers.Contains(guest)) newcomers.Add(guest);
    }

    public bool Unwatch(Guest guest) => watchers.Remove(guest) | newcomers.Remove(guest);

    public void Changed(Room room) => changed.Add(room);

    public void Close(Room room)
    {
        Rooms.Remove(room.Name);
        changed.Remove(room);
        removed.Add(room.Name);
    }

    /// <summary>Tells the watchers what changed since the last time, and newcomers all.</summary>
    public void Publish()
    {
        if (changed.Count > 0 || removed.Count > 0) PublishChanges();
        if (newcomers.Count == 0) return;
        var whole = new Pages(List(complete: true, Rooms.Values.Where(room => room.IsListed).ToList(), []).Written);
        foreach (var guest in newcomers) guest.Outbox.Add([], whole);
        watchers.UnionWith(newcomers);
        newcomers.Clear();
    }

    private void PublishChanges()
    {
        var listed = new List<Room>();
        foreach (var room in changed)
            if (room.IsListed)
            {
                removed.Remove(room.Name);
                listed.Add(room);
            }
            else removed.Add(room.Name);
        changed.Clear();
        if (watchers.Count > 0)
        {
            var news = List(complete: false, listed, removed);
            foreach (var guest in watchers) guest.Tell(news);
        }
        removed.Clear();
    }

    private PacketWriter List(bool complete, List<Room> listed, IReadOnlyCollection<string> gone)
    {
        packet.Clear().Byte((byte)RoomNotice.RoomList).Bool(complete).UInt((uint)gone.Count);
        foreach (var name in gone) packet.Text(name);
        packet.UInt((uint)listed.Count);
        foreach (var room in listed) room.WriteListing(packet);
        return packet;
    }
}
