/*
 * A list built on Collection<T>, whose public Add, Insert, Remove, Clear and indexer all end in
 * the protected overrides at the bottom. Each override changes the list first and then pushes to
 * the subjects, so a listener that reads the list while being told already finds the new state.
 * Listeners run inside the call that makes the change.
 */
using R3;

namespace Orvo.Game.Base;

public readonly record struct CollectionAdd<T>(int Index, T Value);
public readonly record struct CollectionReplace<T>(int Index, T OldValue, T NewValue);

/// <summary>A list that reports its changes, for code that only reads it.</summary>
public interface IReadOnlyReactiveCollection<T> : IReadOnlyList<T>
{
    Observable<CollectionReplace<T>> ObserveReplace();

    /// <param name="notifyCurrentCount">Whether a new listener is first told the present count.</param>
    Observable<int> ObserveCountChanged(bool notifyCurrentCount = false);
}

/// <summary>A list that reports its changes.</summary>
public sealed class ReactiveCollection<T> : System.Collections.ObjectModel.Collection<T>, IReadOnlyReactiveCollection<T>, IDisposable
{
    private readonly Subject<CollectionAdd<T>> added = new();
    private readonly Subject<CollectionReplace<T>> replaced = new();
    private readonly Subject<Unit> reset = new();
    private readonly Subject<int> countChanged = new();

    public ReactiveCollection()
    {
    }

    /// <summary>
    /// The items are copied into a new list, so later changes to the source don't show here. They
    /// bypass InsertItem and raise nothing.
    /// </summary>
    public ReactiveCollection(IEnumerable<T> items) : base([.. items])
    {
    }

    public void AddRange(IEnumerable<T> items)
    {
        // Each item is reported on its own: three items added to a list of two give the counts 3,
        // 4 and 5.
        foreach (var item in items) Add(item);
    }

    public Observable<CollectionAdd<T>> ObserveAdd() => added;
    public Observable<CollectionReplace<T>> ObserveReplace() => replaced;
    public Observable<Unit> ObserveReset() => reset;
    /// <summary>
    /// Defer reads Count when somebody subscribes, not when this method is called, so a late
    /// listener still starts with the present number.
    /// </summary>
    public Observable<int> ObserveCountChanged(bool notifyCurrentCount = false) =>
        notifyCurrentCount ? Observable.Defer(() => countChanged.Prepend(Count)) : countChanged;

    /// <summary>Ends all its streams.</summary>
    public void Dispose()
    {
        added.Dispose();
        replaced.Dispose();
        reset.Dispose();
        countChanged.Dispose();
    }

    protected override void InsertItem(int index, T item)
    {
        base.InsertItem(index, item);
        added.OnNext(new(index, item));
        countChanged.OnNext(Count);
    }

    protected override void RemoveItem(int index)
    {
        base.RemoveItem(index);
        countChanged.OnNext(Count);
    }

    protected override void SetItem(int index, T item)
    {
        // The old value has to be read before the base call overwrites it. The count stays the
        // same and isn't reported.
        var old = this[index];
        base.SetItem(index, item);
        replaced.OnNext(new(index, old, item));
    }

    protected override void ClearItems()
    {
        // Taken before clearing, since Count is 0 afterwards. Clearing an empty list still raises
        // the reset, but no count.
        var hadItems = Count > 0;
        base.ClearItems();
        reset.OnNext(Unit.Default);
        if (hadItems) countChanged.OnNext(0);
    }
}
