namespace Orvo.Contract.Rooms;

/// <summary>Values under text keys, as rooms, players and remote calls carry them.</summary>
public sealed class PropertyTable : Dictionary<string, object?>
{
    public PropertyTable() { }

    public PropertyTable(IEnumerable<KeyValuePair<string, object?>> entries) : base(entries) { }

    /// <summary>The value, or the given one when the key is missing or holds another type. Enumerations travel as numbers.</summary>
    public T Get<T>(string key, T missing = default!) => TryGet<T>(key, out var value) ? value : missing;

    public bool TryGet<T>(string key, out T value)
    {
        if (TryGetValue(key, out var held) && held is not null)
        {
            if (held is T same)
            {
                value = same;
                return true;
            }
            if (Rooms.Values.TryFit(held, typeof(T), out var fitting))
            {
                value = (T)fitting!;
                return true;
            }
        }
        value = default!;
        return false;
    }

    /// <summary>Takes over the given entries; an entry without a value removes its key.</summary>
    public void Merge(PropertyTable changes)
    {
        foreach (var (key, value) in changes)
        {
            if (value is null) Remove(key);
            else this[key] = value;
        }
    }

    /// <summary>The entries that turn an older state of this table into the present one when they are merged into it.</summary>
    public PropertyTable ChangesSince(PropertyTable old)
    {
        var changes = new PropertyTable(this.Where(entry => !old.TryGetValue(entry.Key, out var value) || !Rooms.Values.AreEqual(value, entry.Value)));
        foreach (var key in old.Keys)
            if (!ContainsKey(key)) changes[key] = null;
        return changes;
    }
}
