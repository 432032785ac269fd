using System.Collections.Concurrent;
using Orvo.Contract.Rooms;
using Orvo.Server.Cluster;

namespace Orvo.Server.Rooms;

// The room services of several servers look like one: each knows the lists and the guests of all, and sends a player to where his room is.
public sealed partial class RoomService
{
    /// <summary>Every room service reports once a second. No players are sent to one that has been silent for so many seconds.</summary>
    private const double LongestSilence = 4;

    // The room services of other servers, and when each was last heard. The web server's threads read this too.
    private readonly ConcurrentDictionary<string, (Place Place, double HeardAt)> places = new(StringComparer.Ordinal);
    // The guests of those services, by player.
    private readonly Dictionary<string, (string Server, DistantGuest Guest)> distant = new(StringComparer.Ordinal);

    // Guests of this service whose news the others have not heard yet.
    private readonly HashSet<string> unreported = new(StringComparer.Ordinal);
    // The guests at the last count, and the players who were sent here since. An estimate: a lost count does no harm.
    private volatile int load;

    // The voice channel of each player's room. The chat asks for it on its own threads.
    private readonly ConcurrentDictionary<string, string> voices = new(StringComparer.Ordinal);

    /// <summary>The name under which players find this service, when that is not the server's own.</summary>
    public string? Host { get; init; }

    /// <summary>The address under which players of other servers find this service, when there is no <see cref="Host"/>.</summary>
    public string? OwnAddress { get; init; }

    /// <summary>The regions that this service is meant for; none for all.</summary>
    public string[] Regions { get; init; } = [];

    /// <summary>Gives a signed-in player a pass to the least busy service of his region, and its address.</summary>
    /// <param name="server">The one to which he wants to return, if it is still there.</param>
    /// <param name="name">His account's name, if it has one.</param>
    public RoomPassReply Admit(string player, string? region, string? server, string? name = null)
    {
        if (server is null || server != Neighbours?.Own && Find(server) is null) server = Choose(region);
        // This service itself is not among the places.
        if (server is null || !places.TryGetValue(server, out var entry))
        {
            load++;
            return new RoomPassReply(Host, Port, Passes.Issue(player, name), Neighbours?.Own);
        }
        // Counts him there at once, so that not all who come in the same second are sent to one server.
        var place = entry.Place;
        places.TryUpdate(server, (place with { Guests = place.Guests + 1 }, entry.HeardAt), entry);
        return new RoomPassReply(place.Host, place.Port, Passes.Issue(player, name, NameAt(server)), server);
    }

    /// <returns>The chosen server; null for this one.</returns>
    private string? Choose(string? region)
    {
        if (places.IsEmpty) return null;
        var all = new List<(string? Server, Place Place)> { (null, Here) };
        foreach (var server in places.Keys)
            if (Find(server) is { } place) all.Add((server, place));
        var meant = all.FindAll(entry => entry.Place.Regions.Contains(region));
        if (meant.Count == 0) meant = all.FindAll(entry => entry.Place.Regions.Length == 0);
        return (meant.Count > 0 ? meant : all).MinBy(entry => entry.Place.Guests).Server;
    }

    private bool HasNeighbours => Neighbours is { IsAlone: false };

    private int Online => guests.Count + places.Values.Sum(static entry => entry.Place.Guests);

    private Place? Find(string server) =>
        places.TryGetValue(server, out var entry) && Now - entry.HeardAt < LongestSilence ? entry.Place : null;

    private Place Here => new(Host ?? OwnAddress, Port, Regions, load);

    private void Meet(INeighbours neighbours)
    {
        neighbours.Came += server => errands.Enqueue(() => Introduce(server));
        neighbours.Gone += server => errands.Enqueue(() => Lose(server));
        neighbours.Hear<Place>((server, place) => places[server] = (place, Now));
        neighbours.Hear<Dismissal>((_, news) => errands.Enqueue(() => Dismiss(news, enteredBefore: news.Before)));
        neighbours.Hear<LobbyNews>((server, news) => errands.Enqueue(() => LobbyOf(news.Lobby).Hear(server, news)));
        neighbours.Hear<GuestNews>((server, news) => errands.Enqueue(() =>
        {
            foreach (var guest in news.Guests) Hear(server, guest);
        }));
    }

    private void Introduce(string server)
    {
        Neighbours!.Tell(Here, server);
        foreach (var lobby in lobbies.Values) Neighbours.Tell(lobby.Describe(), server);
        Neighbours.Tell(new GuestNews([.. guests.Keys.Select(Describe)]), server);
    }

    private void Lose(string server)
    {
        places.TryRemove(server, out _);
        foreach (var lobby in lobbies.Values) lobby.Lose(server);
        foreach (var (player, entry) in distant)
            if (entry.Server == server) distant.Remove(player);
    }

    private void Hear(string server, DistantGuest guest)
    {
        NoteVoices(guest.Player, guest.Voices);
        if (guest.Lobby is null)
        {
            // He has left that server.
            if (distant.GetValueOrDefault(guest.Player).Server == server) distant.Remove(guest.Player);
            return;
        }
        if (distant.GetValueOrDefault(guest.Player).Guest is not { } known || known.Entered <= guest.Entered) distant[guest.Player] = (server, guest);
        if (guests.TryGetValue(guest.Player, out var own) && own.Entered < guest.Entered)
            TurnAway(own, Refusal.Replaced, "it connected to another server");
    }

    /// <summary>The other server that has a room. Rooms that no list shows are found by the players who sit in them.</summary>
    private string? ServerOf(Lobby lobby, string room) => lobby.ServerOf(room)
        ?? distant.Values.FirstOrDefault(entry => entry.Guest.Room == room && entry.Guest.Lobby == lobby.Key).Server;

    /// <summary>Whether a player sits in the room that a voice channel belongs to, or is waited for there. From any thread.</summary>
    public bool Hears(string player, string channel) => voices.GetValueOrDefault(player) == channel;

    /// <summary>Whether a player sits in a room, or is waited for there. From any thread.</summary>
    public bool HasSeat(string player) => voices.ContainsKey(player);

    private DistantGuest Describe(string player) => guests.TryGetValue(player, out var guest)
        ? new DistantGuest(player, guest.Lobby.Key, guest.Seat?.Room.Name, guest.Entered, guest.Seat?.Room.Voices)
        : new DistantGuest(player, null, null, 0, held.GetValueOrDefault(player)?.Room.Voices);

    /// <param name="elsewhere">The voice channel of his room at another server.</param>
    private void NoteVoices(string player, string? elsewhere)
    {
        var channel = Describe(player).Voices ?? elsewhere;
        if (channel is null) voices.TryRemove(player, out _);
        else voices[player] = channel;
    }

    private void TellOfRooms(Lobby lobby, List<Room> listed, IEnumerable<string> gone)
    {
        if (HasNeighbours) Neighbours!.Tell(lobby.Describe(listed, gone));
    }

    private void TellOfGuests()
    {
        if (unreported.Count == 0) return;
        if (HasNeighbours) Neighbours!.Tell(new GuestNews([.. unreported.Select(Describe)]));
        foreach (var player in unreported) NoteVoices(player, distant.GetValueOrDefault(player).Guest?.Voices);
        unreported.Clear();
    }

    /// <summary>Sends a player to the server where he finds what he asked for; his client asks there again.</summary>
    /// <returns>False when there is no such server.</returns>
    private bool SendOn(Guest guest, JoinKind kind, string? server)
    {
        if (server is null || Find(server) is null) return false;
        guest.Tell(packet.Clear().Byte((byte)RoomNotice.Elsewhere).Byte((byte)kind).Text(server));
        return true;
    }
}
