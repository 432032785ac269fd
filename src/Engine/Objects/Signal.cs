using R3;

namespace Orvo.Engine;

/// <summary>
/// Tells its listeners that something happened, in the order in which they were added. Those that belong to the layout (<see cref="Bind"/>) come
/// first and stay when the code's own are removed. A listener that is added with an owner ends with that owner.
/// </summary>
public class Signal<T>
{
    private List<Listener> listeners = [];
    /// <summary>How many of them belong to the layout. They stand first.</summary>
    private int bound;
    /// <summary>A <see cref="Raise"/> has gone through this list, and may still be at it.</summary>
    private bool isListInUse;

    /// <summary>Whether anybody listens.</summary>
    public bool IsHeard => listeners.Count > 0;

    public void Add(Action<T> listener) => ListToChange().Add(new Listener(null, listener));

    public void Add(Action listener) => ListToChange().Add(new Listener(null, listener));

    /// <summary>Calls the listener until its owner is destroyed, also while the owner is hidden.</summary>
    public void Add(Component owner, Action<T> listener) => Add(new Listener(owner, listener));

    public void Add(Component owner, Action listener) => Add(new Listener(owner, listener));

    /// <summary>
    /// Calls the listener only while its owner is shown. Each time the owner is shown the listener is called as well, to make up for what it has
    /// missed: once, however many signals it was added to. Made for <c>OnWake</c>, with a method that shows how things stand.
    /// </summary>
    public void RefreshWhileShown(Component owner, Action listener)
    {
        Add(new Listener(owner, listener, OnlyShown: true));
        owner.CallWhenShown(listener);
    }

    public void Bind(Action<T> listener) => ListToChange().Insert(bound++, new Listener(null, listener));

    /// <summary>Removes a listener that the code has added without an owner. One with an owner leaves only with him.</summary>
    public void Remove(Action<T> listener) => Remove(new Listener(null, listener));

    /// <summary>Removes what the code added; what the layout bound stays.</summary>
    public void Clear() => ListToChange().RemoveRange(bound, listeners.Count - bound);

    /// <summary>Calls every listener. A fault in one is logged and does not keep the others from hearing it.</summary>
    public void Raise(T value)
    {
        if (listeners.Count == 0) return;
        isListInUse = true;
        foreach (var listener in listeners) listener.Call(value);
    }

    private void Add(Listener listener)
    {
        if (listener.Owner!.IsDestroyed) return;
        ListToChange().Add(listener);
        listener.Owner.Destroyed.Register(() => Remove(listener));
    }

    private void Remove(Listener listener)
    {
        // Listeners mostly leave in the order in which they came.
        var index = listeners.IndexOf(listener, bound);
        if (index >= 0) ListToChange().RemoveAt(index);
    }

    // Listeners may come and go while they are told: their list is then replaced, not changed.
    private List<Listener> ListToChange()
    {
        if (isListInUse) listeners = [.. listeners];
        isListInUse = false;
        return listeners;
    }

    private readonly record struct Listener(Component? Owner, Delegate Method, bool OnlyShown = false)
    {
        public void Call(T value)
        {
            if (Owner is not null && (OnlyShown ? !Owner.Running : Owner.IsDestroyed)) return;
            try
            {
                if (Method is Action<T> told) told(value);
                else ((Action)Method)();
            }
            catch (Exception fault)
            {
                Log.Fault(fault, Method.Method);
            }
        }
    }
}

/// <summary>Says that something happened, and no more.</summary>
public sealed class Signal : Signal<Unit>
{
    public void Raise() => Raise(Unit.Default);
}

/// <summary>Tells two things at once, such as the new one and the one before.</summary>
public sealed class Signal<TFirst, TSecond> : Signal<(TFirst First, TSecond Second)>
{
    public void Add(Component owner, Action<TFirst, TSecond> listener) => Add(owner, told => listener(told.First, told.Second));

    public void Raise(TFirst first, TSecond second) => Raise((first, second));
}

/// <summary>Listeners for values that can be followed: they end with their owner, as those of a signal do.</summary>
public static class Following
{
    /// <summary>Calls the listener with the value each time its owner is shown, and with each new value while the owner is shown.</summary>
    public static void RefreshWhileShown<T>(this ReadOnlyReactiveProperty<T> value, Component owner, Action<T> listener)
    {
        value.Skip(1).Where(_ => owner.Running).Subscribe(listener).RegisterTo(owner.Destroyed);
        owner.CallWhenShown(() => listener(value.CurrentValue));
    }
}
