using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>
/// Keeps this client's copy of a table in step with everybody else's. What the game writes into the copy alone stays there.
/// </summary>
internal sealed class SharedKeys(PropertyTable copy)
{
    // What everybody shares, as it was written or heard; the game may change an array in the copy.
    private readonly Dictionary<string, object?> shared = new(StringComparer.Ordinal);

    // How often a key was written here and not yet heard back. Until then, what others wrote to it is older and is ignored:
    // a value never jumps back, and all clients end with the same one.
    private readonly Dictionary<string, int> waiting = new(StringComparer.Ordinal);

    /// <summary>The shared entries as they are now.</summary>
    public PropertyTable Entries => new(copy.Where(entry => shared.ContainsKey(entry.Key)));

    /// <summary>
    /// The entries of a table that are new to the others. Code that sends a whole table back means only what it changed in it, and must not undo what
    /// others write to the rest meanwhile.
    /// </summary>
    public PropertyTable ChangesIn(PropertyTable table) =>
        new(table.Where(entry => !shared.TryGetValue(entry.Key, out var known) || !Equals(known, Freeze(entry.Value))));

    /// <param name="isSent">Whether the service gets it too, and will pass it on to everybody, this client included.</param>
    public void Write(PropertyTable changes, bool isSent)
    {
        foreach (var (key, value) in changes)
        {
            shared[key] = Freeze(value);
            if (isSent) waiting[key] = waiting.GetValueOrDefault(key) + 1;
        }
        copy.Merge(changes);
    }

    /// <summary>Takes over the changes that the service tells, and returns those that are news.</summary>
    /// <param name="isOwn">Whether this client made the changes.</param>
    public PropertyTable Hear(PropertyTable changes, bool isOwn)
    {
        var news = new PropertyTable();
        foreach (var (key, value) in changes)
        {
            if (waiting.TryGetValue(key, out var count))
            {
                if (!isOwn) continue;
                if (count > 1)
                {
                    waiting[key] = count - 1;
                    continue;
                }
                waiting.Remove(key);
            }
            // The writer was told when he wrote; his own message is news only if the service kept another value.
            if (!isOwn || !Values.AreEqual(copy.GetValueOrDefault(key), value)) news[key] = value;
            shared[key] = Freeze(value);
        }
        copy.Merge(news);
        return news;
    }

    /// <summary>Takes over the values that the table holds according to the service, and returns those that are news.</summary>
    public PropertyTable HearPresent(PropertyTable present) =>
        Hear(new PropertyTable(present.Where(entry => !Values.AreEqual(copy.GetValueOrDefault(entry.Key), entry.Value))), isOwn: false);

    /// <summary>Takes over the whole table, as on joining.</summary>
    public void Load(PropertyTable entries)
    {
        foreach (var key in shared.Keys)
            if (!entries.ContainsKey(key)) copy.Remove(key);
        shared.Clear();
        foreach (var (key, value) in entries) shared[key] = Freeze(value);
        waiting.Clear();
        copy.Merge(entries);
    }

    public void ForgetWaiting() => waiting.Clear();

    /// <summary>Keeps an array as the bytes that it had, so that later changes to it show. In a tuple they can't be taken for a text.</summary>
    private static object? Freeze(object? value) =>
        value is null or string or ValueType ? value : ValueTuple.Create(Convert.ToBase64String(new PacketWriter().Value(value).Written));
}
