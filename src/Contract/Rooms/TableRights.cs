namespace Orvo.Contract.Rooms;

/// <summary>
/// Who may write what into the tables of a room. The room's is its master's and each player's is his own; only what a match needs is open to others.
/// A client who writes more is told what still stands there.
/// </summary>
public static class TableRights
{
    // Packed. A number takes less.
    private const int LongestOfOthers = 64;
    private const int LongestResults = 1024;

    // What the master deals out when a match begins, and counts for all.
    private static readonly HashSet<string> OfMaster = new(StringComparer.Ordinal) { "team", "score" };

    /// <summary>Whether somebody may write a packed value into another player's table.</summary>
    public static bool MayWriteOfOther(string key, ReadOnlySpan<byte> value, bool isMaster) =>
        isMaster && value.Length <= LongestOfOthers && OfMaster.Contains(key);

    /// <summary>Whether somebody who is not its master may write a packed value into the room's table: the best results are everybody's.</summary>
    /// <param name="before">What stands there; null for nothing.</param>
    public static bool MayWriteOfRoom(ReadOnlySpan<byte> value, byte[]? before) =>
        Values.IsListOfOwn(value) && value.Length <= LongestResults && (before is null || Values.IsListOfOwn(before));
}
