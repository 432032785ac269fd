namespace Orvo.Server.Rooms;

/// <summary>
/// What a client has to wait for, notice by notice. Others' words fill it only so far: then those are left out of whom most waits, whether they are
/// still there or not. So a flood drowns out nobody, and nobody pays for the line of another.
/// </summary>
internal sealed class Backlog
{
    /// <summary>Bytes of others' words that may wait: some seconds of a bad line. Of an honest match it is a few thousand.</summary>
    private const int Most = 256 * 1024;

    /// <summary>Bytes that a notice takes beside its text.</summary>
    private const int Overhead = 80;

    private readonly Dictionary<string, int> shares = new(StringComparer.Ordinal);
    private Queue<Entry> entries = new();

    /// <param name="By">Who has said it, when it can be left out.</param>
    /// <param name="End">What follows it and is not copied. It may become shorter before its turn comes; what is added to it later is for others.</param>
    public readonly record struct Entry(byte[] Notice, string? By, Pages? End = null)
    {
        /// <summary>Bytes that it had when it began to wait.</summary>
        public int Length { get; } = Notice.Length + (End?.Length ?? 0);
        public int EndLength => Math.Min(Length - Notice.Length, End?.Length ?? 0);

        /// <summary>What is told though it is left out: that somebody has come, if not yet how he looks.</summary>
        public Entry? Rest => End is null ? null : new Entry([.. Notice, .. PackedTable.Empty], null);
    }

    public bool IsEmpty => entries.Count == 0;
    public bool IsFull => Said > Most;

    /// <summary>Bytes that can be left out.</summary>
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

    /// <summary>Makes room: half of it, by leaving out as few players as possible.</summary>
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
