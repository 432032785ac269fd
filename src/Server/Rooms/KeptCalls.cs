using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>The calls of a room that late joiners get, kept as the bytes that are sent to each of them.</summary>
internal sealed class KeptCalls
{
    private readonly PacketWriter length = new();
    /// <summary>By account: how many of the kept bytes are its own.</summary>
    private readonly Dictionary<string, int> shares = new(StringComparer.Ordinal);
    private readonly List<Entry> entries = [];
    private Pages bytes = new();

    public readonly record struct Entry(uint Number, int Sender, string Account, int View, int Start, int Length);

    public int Count => entries.Count;

    /// <summary>Bytes of all that are kept.</summary>
    public int Length { get; private set; }

    /// <summary>
    /// What a newcomer is sent: the bytes of all calls, without their count. Forgotten calls are taken out only now, or when too many have piled up.
    /// </summary>
    public Pages Bytes
    {
        get
        {
            if (bytes.Length > Length) LeaveOutForgotten();
            return bytes;
        }
    }

    /// <summary>
    /// Keeps a call if there is space. One half of the space is for players with many calls: each may use as much of it as he leaves free. The other
    /// half is divided by the room's seats, so that everybody has his part, however many came before him.
    /// </summary>
    /// <param name="seats">How many players the room takes.</param>
    public bool TryAdd(uint number, Member sender, int view, ReadOnlySpan<byte> notice, int seats)
    {
        const int Half = RoomLimits.KeptCalls / 2;
        // What the player would have, and what would be left for all, with this call.
        var (share, left) = (shares.GetValueOrDefault(sender.UserId) + notice.Length, RoomLimits.KeptCalls - Length - notice.Length);
        var fitsFreeHalf = share <= left - Half;
        var fitsOwnPart = share <= Half / seats && left >= 0;
        if (!fitsFreeHalf && !fitsOwnPart) return false;
        // Where nobody joins, forgotten calls would pile up.
        if (bytes.Length > 2 * RoomLimits.KeptCalls) LeaveOutForgotten();
        var start = bytes.Length;
        bytes.Add(length.Clear().UInt((uint)notice.Length).Written);
        bytes.Add(notice);
        var entry = new Entry(number, sender.Number, sender.UserId, view, start, bytes.Length - start);
        entries.Add(entry);
        Charge(entry, 1);
        return true;
    }

    public void Forget(Predicate<Entry> which) => entries.RemoveAll(entry =>
    {
        if (!which(entry)) return false;
        Charge(entry, -1);
        return true;
    });

    /// <summary>Writes the calls that a client missed while it was cut off, except its own.</summary>
    public void Write(PacketWriter packet, uint lastHeard, int except)
    {
        var missed = entries.FindAll(entry => entry.Number > lastHeard && entry.Sender != except);
        packet.UInt((uint)missed.Count);
        foreach (var entry in missed)
            foreach (var part in bytes.Read(entry.Start, entry.Length)) packet.Raw(part.Span);
    }

    private void Charge(in Entry entry, int sign)
    {
        Length += sign * entry.Length;
        shares[entry.Account] = shares.GetValueOrDefault(entry.Account) + sign * entry.Length;
        if (shares[entry.Account] == 0) shares.Remove(entry.Account);
    }

    private void LeaveOutForgotten()
    {
        var whole = bytes;
        bytes = new();
        for (var i = 0; i < entries.Count;)
        {
            // Calls that still stand side by side are copied together.
            var (start, end, shift) = (entries[i].Start, entries[i].Start, entries[i].Start - bytes.Length);
            for (; i < entries.Count && entries[i].Start == end; i++)
            {
                end += entries[i].Length;
                entries[i] = entries[i] with { Start = entries[i].Start - shift };
            }
            foreach (var part in whole.Read(start, end - start)) bytes.Add(part.Span);
        }
    }
}
