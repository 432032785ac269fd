/*
 * A dictionary wrapped so that its writes can be listened to. The indexer, Add and Remove are the
 * ways to change the inner table, and each changes it before it pushes to the subjects, so
 * listeners find the new state when they look. The specific event comes first and the count after
 * it, both within the caller's own call. Reads go straight to the table.
 */
using System.Diagnostics.CodeAnalysis;
using R3;

namespace Orvo.Game.Base;

public readonly record struct DictionaryAdd<TKey, TValue>(TKey Key, TValue Value);
public readonly record struct DictionaryRemove<TKey, TValue>(TKey Key, TValue Value);
public readonly record struct DictionaryReplace<TKey, TValue>(TKey Key, TValue OldValue, TValue NewValue);

/// <summary>A table that tells its changes, for those who only read it.</summary>
public interface IReadOnlyReactiveDictionary<TKey, TValue> : IReadOnlyDictionary<TKey, TValue>
{
    Observable<DictionaryReplace<TKey, TValue>> ObserveReplace();

    /// <param name="notifyCurrentCount">Whether a new listener is first told the present count.</param>
    Observable<int> ObserveCountChanged(bool notifyCurrentCount = false);
}

/// <summary>A table that tells its changes.</summary>
public sealed class ReactiveDictionary<TKey, TValue> : IReadOnlyReactiveDictionary<TKey, TValue>, IDisposable where TKey : notnull
{
    private readonly Dictionary<TKey, TValue> table = [];
    private readonly Subject<DictionaryAdd<TKey, TValue>> added = new();
    private readonly Subject<DictionaryRemove<TKey, TValue>> removed = new();
    private readonly Subject<DictionaryReplace<TKey, TValue>> replaced = new();
    private readonly Subject<Unit> reset = new();
    private readonly Subject<int> countChanged = new();

    public int Count => table.Count;
    public IEnumerable<TKey> Keys => table.Keys;
    public IEnumerable<TValue> Values => table.Values;

    public TValue this[TKey key]
    {
        // A missing key throws here; TryGetValue is the way to ask without that.
        get => table[key];
        set
        {
            // Decides which event is raised. With "a" absent, setting it to 1 goes through Add and
            // reports an addition and the count; setting it to 2 then reports only a replacement
            // from 1 to 2.
            if (!table.TryGetValue(key, out var old))
            {
                Add(key, value);
                return;
            }
            table[key] = value;
            // Raised even when the new value equals the old one, as the two aren't compared.
            replaced.OnNext(new(key, old, value));
        }
    }

    public void Add(TKey key, TValue value)
    {
        // Throws on a key that is already there, before anything is reported. Use the indexer to
        // overwrite.
        table.Add(key, value);
        added.OnNext(new(key, value));
        countChanged.OnNext(Count);
    }

    public bool Remove(TKey key)
    {
        // The value is fetched in the same step as the removal, because the event carries it and
        // the table no longer has it. An unknown key gives false and no event.
        if (!table.Remove(key, out var value)) return false;
        removed.OnNext(new(key, value));
        countChanged.OnNext(Count);
        return true;
    }

    public bool ContainsKey(TKey key) => table.ContainsKey(key);
    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => table.TryGetValue(key, out value);
    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => table.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public Observable<DictionaryAdd<TKey, TValue>> ObserveAdd() => added;
    public Observable<DictionaryRemove<TKey, TValue>> ObserveRemove() => removed;
    public Observable<DictionaryReplace<TKey, TValue>> ObserveReplace() => replaced;
    public Observable<Unit> ObserveReset() => reset;
    /// <summary>
    /// The count is read at each subscription, not when the stream is asked for, so a stream kept
    /// for later still begins with the number of that moment.
    /// </summary>
    public Observable<int> ObserveCountChanged(bool notifyCurrentCount = false) =>
        notifyCurrentCount ? Observable.Defer(() => countChanged.Prepend(Count)) : countChanged;

    /// <summary>Ends all its streams.</summary>
    public void Dispose()
    {
        added.Dispose();
        removed.Dispose();
        replaced.Dispose();
        reset.Dispose();
        countChanged.Dispose();
    }
}
