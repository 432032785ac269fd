namespace Orvo.Game.People.Panels;

/// <summary>What the player chose last, the newest first. This computer remembers it.</summary>
internal sealed class RecentChoices<T>(string key) where T : notnull
{
    private const int Length = 10;

    /// <summary>Empty places come last.</summary>
    public T[] Items { get; private set; } = Store.Main.Get<T[]>(key) is { Length: Length } stored ? stored : new T[Length];

    public bool IsEmpty => EqualityComparer<T>.Default.Equals(Items[0], default);

    public void Use(T item)
    {
        var others = Items.Where(known => !EqualityComparer<T>.Default.Equals(known, item));
        Items = [item, .. others.Take(Length - 1)];
        Store.Main.Set(key, Items);
    }
}
