namespace Orvo.Game.Base;

/// <summary>What a pool's owner knows about its objects.</summary>
public interface IPoolHandler<T>
{
    /// <summary>Makes one, idle and hidden.</summary>
    T Preload();
    void GetAction(T item, Vector3 position);
    void ReturnAction(T item);
}

/// <summary>Hands out objects and takes them back, so that a list or an effect makes each of them once.</summary>
public sealed class ObjectPool<T> where T : notnull
{
    private readonly IPoolHandler<T> handler;
    private readonly Queue<T> idle = new();
    private readonly HashSet<T> waiting = [];
    private readonly List<T> active = [];

    public ObjectPool(IPoolHandler<T> poolHandler, int preloadCount = 0)
    {
        ArgumentNullException.ThrowIfNull(poolHandler);
        handler = poolHandler;
        for (var i = 0; i < preloadCount; i++) Return(handler.Preload());
    }

    public T Get() => Get(Vector3.Zero);

    /// <summary>The one that has waited longest, or a new one.</summary>
    public T Get(Vector3 position)
    {
        if (idle.TryDequeue(out var item)) waiting.Remove(item);
        else item = handler.Preload();
        handler.GetAction(item, position);
        active.Add(item);
        return item;
    }

    /// <summary>Takes one back. One that is already back stays there once, or two users would share it.</summary>
    public void Return(T item)
    {
        if (!waiting.Add(item)) return;
        handler.ReturnAction(item);
        active.Remove(item);
        idle.Enqueue(item);
    }

    public void ReturnAll()
    {
        while (active.Count > 0) Return(active[0]);
    }
}
