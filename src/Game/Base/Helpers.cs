/*
 * Holds a key and its value, both set only at initialisation.
 */
namespace Orvo.Game.Base;

/// <summary>A stored pair.</summary>
public sealed class SerializableKeyValue<TKey, TValue>
{
    public TKey Key { get; init; } = default!;
    public TValue Value { get; init; } = default!;
}
