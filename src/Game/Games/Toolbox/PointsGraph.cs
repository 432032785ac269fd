namespace Orvo.Game.Games.Toolbox;

/// <summary>Ways from point to point, on which something wanders.</summary>
/// <param name="ribs">For each point those to which it leads.</param>
public sealed class PointsGraph(IReadOnlyList<int[]> ribs)
{
    private int[]? sources;

    public IReadOnlyList<int> GetConnectedVerticesOf(int vertex) => ribs[vertex];

    /// <param name="except">Where it must not go; from a dead end it turns back all the same.</param>
    public int GetRandomConnectedVertexOf(int vertex, params int[] except) =>
        Draw.Of(ribs[vertex].Except(except).ToArray() is { Length: > 0 } open ? open : ribs[vertex]);

    /// <summary>Points to which no way leads: there it may begin.</summary>
    public IReadOnlyList<int> GetSources() => sources ??= [.. Enumerable.Range(0, ribs.Count).Except(ribs.SelectMany(static ends => ends))];
}
