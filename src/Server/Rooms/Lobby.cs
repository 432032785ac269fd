using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>The rooms of one region and game version, and the clients who watch their list.</summary>
/// <param name="tellOthers">Is told which of this service's own rooms have changed in the list or are new there, and the names of those that left it.</param>
internal sealed class Lobby(LobbyKey key, Action<Lobby, List<Room>, IEnumerable<string>> tellOthers)
{
    // Since the last news: the own rooms that have changed, and the names of those that have left the list.
    private readonly HashSet<Room> changed = [];
    private readonly HashSet<string> removed = [];
    private readonly HashSet<Guest> watchers = [];
    private readonly HashSet<Guest> newcomers = [];
    private readonly PacketWriter packet = new();

    // Rooms of other servers, by name.
    private readonly Dictionary<string, (string Server, DistantRoom Room)> distant = new(StringComparer.Ordinal);
    // The names of those whose changes the watchers have not heard yet.
    private readonly HashSet<string> distantChanges = new(StringComparer.Ordinal);

    public LobbyKey Key => key;

    public Dictionary<string, Room> Rooms { get; } = new(StringComparer.Ordinal);

    /// <summary>The connected clients who belong here, in a room or not.</summary>
    public int Guests { get; set; }

    public bool IsNeeded => Guests > 0 || Rooms.Count > 0 || distant.Count > 0 || changed.Count > 0 || removed.Count > 0;

    /// <summary>Lets a client in. It gets the list with the next news, together with all others who came meanwhile.</summary>
    public void Watch(Guest guest)
    {
        guest.Tell(packet.Clear().Byte((byte)RoomNotice.LobbyJoined));
        if (!watchers.Contains(guest)) newcomers.Add(guest);
    }

    /// <summary>Tells a client no more of the list. False when it wasn't told of it before.</summary>
    // The single bar makes sure that the client leaves both sets.
    public bool Unwatch(Guest guest) => watchers.Remove(guest) | newcomers.Remove(guest);

    public void Changed(Room room) => changed.Add(room);

    public void Close(Room room)
    {
        Rooms.Remove(room.Name);
        changed.Remove(room);
        removed.Add(room.Name);
    }

    /// <summary>The server that has the room.</summary>
    public string? ServerOf(string room) => distant.TryGetValue(room, out var entry) ? entry.Server : null;

    /// <summary>A server that has a room for a player who wants any.</summary>
    public string? ServerOfAny() => distant.Values.FirstOrDefault(entry => entry.Room.IsForAnybody).Server;

    public void Hear(string server, LobbyNews news)
    {
        foreach (var room in news.Listed)
        {
            distant[room.Name] = (server, room);
            distantChanges.Add(room.Name);
        }
        foreach (var name in news.Gone)
            if (ServerOf(name) == server) Forget(name);
    }

    /// <summary>Another server has ended, and its rooms with it.</summary>
    public void Lose(string server)
    {
        foreach (var name in distant.Keys)
            if (ServerOf(name) == server) Forget(name);
    }

    /// <summary>Tells the watchers what has changed since the last time, and newcomers the whole list.</summary>
    public void Publish()
    {
        if (changed.Count > 0 || removed.Count > 0 || distantChanges.Count > 0) PublishChanges();
        if (newcomers.Count == 0) return;
        var whole = new Pages(List(complete: true, Rooms.Values.Where(room => room.IsListed).ToList(), [], distant.Keys).Written);
        foreach (var guest in newcomers) guest.Outbox.Add([], whole);
        watchers.UnionWith(newcomers);
        newcomers.Clear();
    }

    /// <summary>All listed rooms of this service.</summary>
    public LobbyNews Describe() => Describe(Rooms.Values.Where(room => room.IsListed), []);

    public LobbyNews Describe(IEnumerable<Room> listed, IEnumerable<string> gone) => new(key, [.. listed.Select(Describe)], [.. gone]);

    private DistantRoom Describe(Room room)
    {
        room.WriteListing(packet.Clear());
        return new DistantRoom(room.Name, room.IsForAnybody, packet.Written.ToArray());
    }

    private void Forget(string name)
    {
        distant.Remove(name);
        distantChanges.Add(name);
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
        if (listed.Count > 0 || removed.Count > 0) tellOthers(this, listed, removed);
        if (watchers.Count > 0)
        {
            removed.UnionWith(distantChanges.Where(name => !distant.ContainsKey(name)));
            var news = List(complete: false, listed, removed, distantChanges.Where(distant.ContainsKey).ToList());
            foreach (var guest in watchers) guest.Tell(news);
        }
        removed.Clear();
        distantChanges.Clear();
    }

    private PacketWriter List(bool complete, List<Room> listed, IReadOnlyCollection<string> gone, IReadOnlyCollection<string> elsewhere)
    {
        packet.Clear().Byte((byte)RoomNotice.RoomList).Bool(complete).UInt((uint)gone.Count);
        foreach (var name in gone) packet.Text(name);
        packet.UInt((uint)(listed.Count + elsewhere.Count));
        foreach (var room in listed) room.WriteListing(packet);
        foreach (var name in elsewhere) packet.Raw(distant[name].Room.Listing);
        return packet;
    }
}
