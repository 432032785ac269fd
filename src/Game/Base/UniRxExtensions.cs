/*
 * Turns a stream of objects that may be null into a stream of what happens inside whichever object
 * came last. Every method goes through the first ObserveCurrent, which leaves the old object's
 * stream when the next object arrives; the others only choose the event of a collection or a table
 * to follow. The swap itself adds no event, so a view that mirrors the items must also watch the
 * source and rebuild itself then.
 */
using R3;

namespace Orvo.Game.Base;

/// <summary>
/// Follows a part of an object that is itself replaced: the member count of the current clan, the messages of the current chat.
/// The source's objects arrive on the main loop, never inside the subscribing call; while there is none, the result is silent.
/// </summary>
public static class UniRxExtensions
{
    /// <summary>
    /// Switch gives up the previous inner stream when the next one comes, so later changes of an
    /// old object are not passed on. Null has to become an empty stream and must not be filtered
    /// out, since it is this empty stream that pushes the old one aside. For A, null, B the result
    /// carries A's values, then nothing, then B's. Select comes after ObserveOn so that the
    /// selector runs on the main loop too. An object sent twice is selected and subscribed again.
    /// </summary>
    public static Observable<TValue> ObserveCurrent<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, Observable<TValue>> selector) =>
        source.ObserveOn(Engine.Streams.Frames)
            .Select(current => current is null ? Observable.Empty<TValue>() : selector(current))
            .Switch();

    /// <summary>
    /// The selector must return a collection and not null, because ObserveAdd is called directly on
    /// its result.
    /// </summary>
    public static Observable<CollectionAdd<TValue>> ObserveCurrentAdd<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector) =>
        source.ObserveCurrent(current => selector(current).ObserveAdd());

    public static Observable<CollectionRemove<TValue>> ObserveCurrentRemove<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector) =>
        source.ObserveCurrent(current => selector(current).ObserveRemove());

    public static Observable<CollectionReplace<TValue>> ObserveCurrentReplace<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector) =>
        source.ObserveCurrent(current => selector(current).ObserveReplace());

    public static Observable<CollectionMove<TValue>> ObserveCurrentMove<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector) =>
        source.ObserveCurrent(current => selector(current).ObserveMove());

    public static Observable<Unit> ObserveCurrentReset<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector) =>
        source.ObserveCurrent(current => selector(current).ObserveReset());

    /// <summary>
    /// The flag is handed on at every switch, so what it asks for is asked of each new collection,
    /// not just of the first.
    /// </summary>
    public static Observable<int> ObserveCurrentCountChanged<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector, bool notifyCurrentCount) =>
        source.ObserveCurrent(current => selector(current).ObserveCountChanged(notifyCurrentCount));

    /// <summary>One notification for each change of the collection, whatever its kind.</summary>
    public static Observable<Unit> ObserveCurrentAnyChanged<TSource, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveCollection<TValue>> selector) =>
        source.ObserveCurrent(current =>
        {
            var items = selector(current);
            // The count stream is not merged, since an addition would then be reported a second
            // time. Reset already carries a Unit and needs no conversion.
            return Observable.Merge(items.ObserveAdd().AsUnitObservable(), items.ObserveRemove().AsUnitObservable(),
                items.ObserveReplace().AsUnitObservable(), items.ObserveMove().AsUnitObservable(), items.ObserveReset());
        });

    /// <summary>
    /// Here the selector may return null, for an object without such a table; the stream then stays
    /// silent until the source sends another object.
    /// </summary>
    public static Observable<DictionaryAdd<TKey, TValue>> ObserveCurrentAdd<TSource, TKey, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveDictionary<TKey, TValue>?> selector) =>
        source.ObserveCurrent(current => selector(current)?.ObserveAdd() ?? Observable.Empty<DictionaryAdd<TKey, TValue>>());

    public static Observable<DictionaryRemove<TKey, TValue>> ObserveCurrentRemove<TSource, TKey, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveDictionary<TKey, TValue>?> selector) =>
        source.ObserveCurrent(current => selector(current)?.ObserveRemove() ?? Observable.Empty<DictionaryRemove<TKey, TValue>>());

    public static Observable<DictionaryReplace<TKey, TValue>> ObserveCurrentReplace<TSource, TKey, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveDictionary<TKey, TValue>?> selector) =>
        source.ObserveCurrent(current => selector(current)?.ObserveReplace() ?? Observable.Empty<DictionaryReplace<TKey, TValue>>());

    public static Observable<Unit> ObserveCurrentReset<TSource, TKey, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveDictionary<TKey, TValue>?> selector) =>
        source.ObserveCurrent(current => selector(current)?.ObserveReset() ?? Observable.Empty<Unit>());

    /// <summary>
    /// Without a table no count arrives, not even 0, so a reader that shows the number keeps the
    /// last one unless it clears it itself.
    /// </summary>
    public static Observable<int> ObserveCurrentCountChanged<TSource, TKey, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveDictionary<TKey, TValue>?> selector, bool notifyCurrentCount) =>
        source.ObserveCurrent(current => selector(current)?.ObserveCountChanged(notifyCurrentCount) ?? Observable.Empty<int>());

    /// <summary>One notification for each change of the table, whatever its kind.</summary>
    public static Observable<Unit> ObserveCurrentAnyChanged<TSource, TKey, TValue>(
        this Observable<TSource?> source, Func<TSource, IReadOnlyReactiveDictionary<TKey, TValue>?> selector) =>
        source.ObserveCurrent(current => selector(current) is { } items
            ? Observable.Merge(items.ObserveAdd().AsUnitObservable(), items.ObserveRemove().AsUnitObservable(),
                items.ObserveReplace().AsUnitObservable(), items.ObserveReset())
            : Observable.Empty<Unit>());
}
