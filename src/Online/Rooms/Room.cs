using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>The room that this client is in, or dropped out of a moment ago.</summary>
public sealed class Room
{
    /// <summary>
    /// How many players who left are still remembered. By the time that so many others have left, nothing that a player sent is still on its way.
    /// </summary>
    private const int RememberedLeavers = 30;

    private readonly RoomClient client;
    private readonly List<RoomPlayer> players = [];
    private readonly Dictionary<int, RoomPlayer> known = [];
    private readonly Queue<int> leavers = [];

    internal Room(RoomClient client, string name)
    {
        this.client = client;
        Name = name;
        Shared = new SharedKeys(Properties);
        Phase = name.Sum(static letter => letter) * 0.618 % 1;
    }

    public string Name { get; }

    /// <summary>Everybody with a seat, in the order of joining: the same on all clients.</summary>
    public IReadOnlyList<RoomPlayer> Players => players;
    public int PlayerCount => players.Count;
    public RoomPlayer? Master { get; internal set; }

    /// <summary>This client's copy of the room's table. What is written into it is not sent.</summary>
    public PropertyTable Properties { get; } = [];

    /// <summary>0 stands for as many as any room can hold. This and the settings below count only when the master sets them.</summary>
    public int MaxPlayers
    {
        get => Options.MaxPlayers;
        set => client.SetRoomOptions(Options with { MaxPlayers = value });
    }

    /// <summary>Whether newcomers may enter.</summary>
    public bool IsOpen
    {
        get => Options.IsOpen;
        set => client.SetRoomOptions(Options with { IsOpen = value });
    }

    /// <summary>Whether the lobby lists the room.</summary>
    public bool IsVisible
    {
        get => Options.IsVisible;
        set => client.SetRoomOptions(Options with { IsVisible = value });
    }

    /// <summary>How long the room waits for a player who drops out, in milliseconds.</summary>
    public int PlayerLifetime
    {
        get => Options.PlayerLifetime;
        set => client.SetRoomOptions(Options with { PlayerLifetime = value });
    }

    internal RoomOptions Options { get; set; }

    /// <summary>When within a tick this room's clients send their states, 0 to 1: the same for all of them.</summary>
    internal double Phase { get; }
    internal SharedKeys Shared { get; }

    /// <summary>
    /// The owners of the views that were handed over, by the view's id. Any other view belongs to the player whose number is in its id.
    /// </summary>
    internal Dictionary<int, int> Owners { get; } = [];

    // A plain loop makes no garbage: cars ask several times a frame whose they are.
    public RoomPlayer? Find(int number)
    {
        foreach (var player in players)
            if (player.Number == number) return player;
        return null;
    }

    /// <summary>The player with this account, if he is here.</summary>
    public RoomPlayer? Find(string? userId) => players.Find(player => player.UserId == userId);

    /// <summary>
    /// Changes the given keys for everybody, here at once. A null removes its key. Of several keys only those travel whose
    /// value is new, so that a whole table may be sent back. What a guest may not write comes back as it was: see <see cref="TableRights"/>.
    /// </summary>
    public void SetProperties(PropertyTable changes) => client.SetRoomProperties(changes);

    /// <summary>
    /// Changes the given keys only if the table still holds the expected values; null stands for a missing key. This client's copy changes only with
    /// the answer, too.
    /// </summary>
    /// <returns>Whether it happened. If not, <see cref="Properties"/> holds by then what was there instead.</returns>
    public Task<bool> SetProperties(PropertyTable changes, PropertyTable expected) => client.Exchange(null, changes, expected);

    /// <summary>
    /// Makes a new value out of the present one, as in <c>room.Change&lt;int&gt;("gifts", count => count + 1)</c>. However many do
    /// so at once, nobody's change is lost.
    /// </summary>
    /// <param name="change">Is asked again, with the newer value, when somebody else was faster.</param>
    /// <returns>False if this client left the room meanwhile, or may not change this value.</returns>
    public Task<bool> Change<T>(string key, Func<T?, T?> change) => client.Change(null, key, change);

    public void SetProperty(string key, object? value) => SetProperties(new PropertyTable { [key] = value });

    /// <summary>The player of this number, also when he has left a while ago: what he sent may still be on its way.</summary>
    internal RoomPlayer PlayerNumbered(int number)
    {
        if (client.LocalPlayer.Number == number) return client.LocalPlayer;
        if (!known.TryGetValue(number, out var player)) known[number] = player = new RoomPlayer(client, number);
        return player;
    }

    internal void Seat(RoomPlayer player)
    {
        if (players.Contains(player)) return;
        players.Add(player);
        players.Sort(static (a, b) => a.Number.CompareTo(b.Number));
    }

    internal void Unseat(RoomPlayer player)
    {
        if (!players.Remove(player)) return;
        leavers.Enqueue(player.Number);
        if (leavers.Count > RememberedLeavers) known.Remove(leavers.Dequeue());
    }

    internal void KeepOnly(HashSet<int> numbers)
    {
        foreach (var gone in players.FindAll(player => !numbers.Contains(player.Number))) Unseat(gone);
    }
}

/// <summary>A room as the lobby lists it.</summary>
public sealed class ListedRoom(string name, int playerCount, RoomOptions options, PropertyTable properties)
{
    public string Name => name;
    public int PlayerCount => playerCount;
    public int MaxPlayers => options.MaxPlayers;
    public bool IsOpen => options.IsOpen;
    public bool IsVisible => options.IsVisible;

    /// <summary>The properties that the room shows in the lobby. A password reads as "*".</summary>
    public PropertyTable Properties => properties;
}

/// <summary>Where a player who was looked up is.</summary>
/// <param name="Mode">The kind of match in his room, even if the lobby no longer lists the room; null if the service does not know.</param>
public sealed record FoundPlayer(string UserId, bool IsOnline, string RoomName, int? Mode = null)
{
    public bool IsInRoom => RoomName.Length > 0;
}
