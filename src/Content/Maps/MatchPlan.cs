namespace Orvo.Content.Maps;

/// <summary>A place and the heading of a car that stands there, in degrees.</summary>
public readonly record struct Stand(Vector3 Place, float Turn);

/// <summary>What matches need of a map, as plain data.</summary>
internal sealed record MatchPlan
{
    public List<Stand> Arena { get; init; } = [];
}
