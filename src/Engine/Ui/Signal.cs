namespace Orvo.Engine.Ui;

/// <summary>
/// Tells its listeners that something happened, in the order in which they came. Those that belong to the layout
/// (<see cref="Bind"/>) come first and stay when the code's own are removed.
/// </summary>
public sealed class Signal<T>
{
    private Action<T>[] bound = [];
    private Action<T>[] added = [];

    /// <summary>Whether anybody listens.</summary>
    public bool IsHeard => bound.Length + added.Length > 0;

    public void Add(Action<T> listener) => added = [.. added, listener];

    public void Bind(Action<T> listener) => bound = [.. bound, listener];

    public void Remove(Action<T> listener)
    {
        var place = Array.LastIndexOf(added, listener);
        if (place >= 0) added = [.. added[..place], .. added[(place + 1)..]];
    }

    /// <summary>Removes what the code added; what the layout bound stays.</summary>
    public void Clear() => added = [];

    /// <summary>Calls every listener. A fault in one is logged and does not keep the others from hearing it.</summary>
    public void Raise(T value)
    {
        // Listeners may come and go meanwhile: the arrays are never changed, only replaced.
        var later = added;
        foreach (var listener in bound) Call(listener, value);
        foreach (var listener in later) Call(listener, value);
    }

    private static void Call(Action<T> listener, T value)
    {
        try
        {
            listener(value);
        }
        catch (Exception fault)
        {
            Log.Fault(fault, listener.Method);
        }
    }
}
