using System.Text.Json.Serialization;

namespace Orvo.Game.Base;

/// <summary>Two values, one for each state of something that is on or off.</summary>
[method: JsonConstructor]
public readonly struct Switcher<T>(T active, T @default)
{
    public T Active { get; } = active;
    public T Default { get; } = @default;

    public T Get(bool activated) => activated ? Active : Default;
}
