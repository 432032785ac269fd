namespace Orvo.Server.Rooms;

/// <summary>How much each player has said of what still waits for one client.</summary>
internal sealed class Shares
{
    private readonly Queue<(long End, string By, int Length)> said = new();
    private readonly Dictionary<string, long> waiting = new(StringComparer.Ordinal);

    /// <param name="end">Where it ends in the client's stream.</param>
    /// <returns>Bytes of this player that wait now.</returns>
    public long Add(string by, int length, long end)
    {
        said.Enqueue((end, by, length));
        return waiting[by] = waiting.GetValueOrDefault(by) + length;
    }

    /// <param name="sent">How far the stream has left.</param>
    public void Release(long sent)
    {
        while (said.TryPeek(out var oldest) && oldest.End <= sent)
        {
            said.Dequeue();
            if ((waiting[oldest.By] -= oldest.Length) == 0) waiting.Remove(oldest.By);
        }
    }
}
