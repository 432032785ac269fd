using Orvo.Contract.Rooms;

namespace Orvo.Server.Rooms;

/// <summary>A property table whose values stay packed: the service hands them on and never looks inside.</summary>
/// <param name="mostBytes">The table does not grow beyond this, whoever writes to it.</param>
internal sealed class PackedTable(int mostBytes)
{
    /// <summary>A packed null, which stands for a missing key.</summary>
    private static readonly byte[] Null = [0];
    private readonly Dictionary<string, byte[]> values = new(StringComparer.Ordinal);
    private int bytes;

    /// <summary>A table without keys, as it is written.</summary>
    public static ReadOnlySpan<byte> Empty => [0];

    public int Length => bytes;
    public IEnumerable<string> Keys => values.Keys;

    public byte[]? this[string key] => values.GetValueOrDefault(key);

    /// <summary>Reads the entries of a message; throws when one is damaged.</summary>
    public static List<(string Key, byte[] Value)> Read(ref PacketReader packet)
    {
        var entries = new List<(string, byte[])>();
        var count = packet.Count(bytesEach: 2);
        if (count > RoomLimits.Keys) throw new BadPacketException($"{count} keys in one message.");
        for (var left = count; left > 0; left--)
        {
            var key = packet.Text();
            var before = packet.Rest;
            Values.Skip(ref packet);
            entries.Add((key, before[..(before.Length - packet.Left)].ToArray()));
        }
        return entries;
    }

    /// <summary>Takes the entries over, all or none. A null removes its key.</summary>
    public bool Merge(List<(string Key, byte[] Value)> entries)
    {
        var growth = 0;
        // Of a key that comes several times, the last value stays.
        foreach (var (key, value) in Enumerable.Reverse(entries).DistinctBy(static entry => entry.Key)) growth += Size(key, value) - Size(key, this[key]);
        if (growth > 0 && bytes + growth > mostBytes) return false;
        foreach (var (key, value) in entries)
        {
            bytes += Size(key, value) - Size(key, this[key]);
            if (IsNull(value)) values.Remove(key);
            else values[key] = value;
        }
        return true;
    }

    /// <summary>Whether the table holds exactly these values, and no value for a key that comes with a null.</summary>
    public bool Holds(List<(string Key, byte[] Value)> entries) =>
        entries.TrueForAll(entry => (this[entry.Key] ?? Null).AsSpan().SequenceEqual(entry.Value));

    public void Write(PacketWriter packet)
    {
        packet.UInt((uint)values.Count);
        foreach (var (key, value) in values) packet.Text(key).Raw(value);
    }

    public void Write(PacketWriter packet, IEnumerable<string> keys)
    {
        var chosen = keys.ToList();
        packet.UInt((uint)chosen.Count);
        foreach (var key in chosen) packet.Text(key).Raw(this[key] ?? Null);
    }

    private static bool IsNull(byte[] value) => value is [0];

    // Each entry also takes about 40 bytes of memory for itself.
    private static int Size(string key, byte[]? value) => value is null || IsNull(value) ? 0 : key.Length + value.Length + 40;
}
