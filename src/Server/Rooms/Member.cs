using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>A player's seat in a room. It outlasts his connection for as long as the room waits for him.</summary>
internal sealed class Member(Room room, int number, string userId, string name)
{
    /// <summary>
    /// How many results of <see cref="Room.ExchangeProperties"/> are remembered for a client that is cut off. It takes older exchanges for failed.
    /// </summary>
    private const int RememberedExchanges = 256;

    /// <summary>How many things of a player are watched: his car, his avatar, and what he pushes.</summary>
    private const int WatchedThings = 4;

    private readonly Queue<(uint Request, bool IsDone)> exchanges = new();
    /// <summary>A hash of the last state of each thing that is watched, by its view.</summary>
    private readonly Dictionary<int, int> states = [];

    public Room Room => room;
    public int Number => number;
    public string UserId => userId;
    public string Name { get; set; } = name;
    /// <summary>His client, while it is connected.</summary>
    public Guest? Guest { get; set; }
    public bool IsActive => Guest is not null;

    /// <summary>When the seat of an absent player is given up, in service time.</summary>
    public double Deadline { get; set; }

    /// <summary>How many counted requests of this player's client have been taken.</summary>
    public uint RequestsTaken { get; set; }
    /// <summary>The number of them that it was last told.</summary>
    public uint RequestsTold { get; set; }
    public PackedTable Properties { get; } = new(RoomLimits.PlayerTable);

    /// <summary>The properties with which he came, as they are told to the players who were there already.</summary>
    public Pages Look { get; } = new();

    /// <summary>When something of his has moved last, in service time.</summary>
    public double MovedAt { get; private set; } = double.NegativeInfinity;

    /// <summary>Compares the state of one of his things with the last one, to know when something of his last moved.</summary>
    public void Watch(int view, ReadOnlySpan<byte> state, double now)
    {
        var hash = new HashCode();
        hash.AddBytes(state);
        var code = hash.ToHashCode();
        if (states.TryGetValue(view, out var before))
        {
            if (before != code) MovedAt = now;
        }
        else if (states.Count >= WatchedThings)
        {
            return;
        }
        states[view] = code;
    }

    /// <summary>Whether his client is connected and answers. One that hangs decides nothing for the room.</summary>
    public bool IsPresent(double now) => Guest?.IsPresent(now) == true;

    /// <summary>Remembers whether the present request has changed a table, for a client that is cut off before it gets the answer.</summary>
    public void EndExchange(bool isDone)
    {
        if (exchanges.Count == RememberedExchanges) exchanges.Dequeue();
        exchanges.Enqueue((RequestsTaken, isDone));
    }

    public void WriteExchanges(PacketWriter packet)
    {
        packet.UInt((uint)exchanges.Count);
        foreach (var (request, isDone) in exchanges) packet.UInt(request).Bool(isDone);
    }

    /// <summary>Counts requests from 0 again, as a client does that begins anew.</summary>
    public void BeginCount()
    {
        RequestsTaken = 0;
        exchanges.Clear();
    }
}
