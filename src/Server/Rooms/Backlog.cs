namespace Orvo.Server.Rooms;

/// <summary>
/// Notices that wait to be sent to one client. Notices from other players have limited space. When it is full, the players with the most waiting
/// bytes lose their notices, even if they have left. A player who floods this client thus drowns out nobody else, and no sender is punished for the
/// client's slow connection.
/// </summary>
internal sealed class Backlog
{
    /// <summary>How many bytes said by others may wait: some seconds of a bad connection. In an honest match it is a few thousand.</summary>
    private const int Most = 256 * 1024;

    /// <summary>Bytes that a notice takes in addition to its text.</summary>
    private const int Overhead = 80;

    /// <summary>By account: how many of the bytes that wait are its own.</summary>
    private readonly Dictionary<string, int> shares = new(StringComparer.Ordinal);
    private Queue<Entry> entries = new();

    /// <param name="By">The player who has said it; null if it can't be left out.</param>
    /// <param name="End">
    /// The end of the notice, shared with other clients instead of copied. It may shrink before it is sent; what is added to it later is not for this
    /// client.
    /// </param>
    public readonly record struct Entry(byte[] Notice, string? By, Pages? End = null)
    {
        /// <summary>Its size in bytes when it began to wait.</summary>
        public int Length { get; } = Notice.Length + (End?.Length ?? 0);
        public int EndLength => Math.Min(Length - Notice.Length, End?.Length ?? 0);

        /// <summary>What is told even if the notice is left out: that a player has come, without his looks.</summary>
        public Entry? Rest => End is null ? null : new Entry([.. Notice, .. PackedTable.Empty], null);
    }

    public bool IsEmpty => entries.Count == 0;
    public bool IsFull => Said > Most;

    /// <summary>Bytes that other players have said and that can be left out, with the overhead of each notice.</summary>
    public int Said { get; private set; }

    public void Add(in Entry entry)
    {
        entries.Enqueue(entry);
        if (entry.By is { } by) Count(by, entry.Length + Overhead);
    }

    public Entry Take()
    {
        var entry = entries.Dequeue();
        if (entry.By is { } by) Count(by, -entry.Length - Overhead);
        return entry;
    }

    /// <summary>Leaves out the notices of as few players as possible, until at most half of the space is taken.</summary>
    public List<Entry> Shorten()
    {
        var silenced = new HashSet<string>(StringComparer.Ordinal);
        var left = Said;
        foreach (var (player, bytes) in shares.OrderByDescending(static share => share.Value))
        {
            if (left <= Most / 2) break;
            silenced.Add(player);
            left -= bytes;
        }
        var (before, leftOut) = (entries, new List<Entry>());
        Clear();
        foreach (var entry in before)
            if (entry.By is not { } by || !silenced.Contains(by)) Add(entry);
            else
            {
                leftOut.Add(entry);
                if (entry.Rest is { } rest) Add(rest);
            }
        return leftOut;
    }

    public void Clear()
    {
        entries = new();
        shares.Clear();
        Said = 0;
    }

    private void Count(string by, int bytes)
    {
        Said += bytes;
        if ((shares[by] = shares.GetValueOrDefault(by) + bytes) == 0) shares.Remove(by);
    }
}
