namespace Orvo.Contract.Rooms;

/// <summary>
/// Who may write what into the tables of a room. The room's is its master's and each player's is his own; only what a match needs is open to others.
/// A client who writes more is told what still stands there.
/// </summary>
public static class TableRights
{
    // Packed. A number takes less, and so do the few best results with their key.
    private const int LongestOfOthers = 64;
    private const int LongestResults = 256;

    /// <summary>A player's side and his place at the start.</summary>
    public const string Team = "team", StartPlace = "startPlaceSaved";

    // What he counts for all.
    private const string Score = "score";

    /// <summary>Whether only the master writes this about a player: he deals it out when a match begins, and nobody chooses for himself.</summary>
    public static bool IsDealt(string key) => key is Team or StartPlace;

    /// <summary>Whether somebody may write a packed value into another player's table.</summary>
    public static bool MayWriteOfOther(string key, ReadOnlySpan<byte> value, bool isMaster) =>
        isMaster && value.Length <= LongestOfOthers && (IsDealt(key) || key == Score);

    /// <summary>Whether somebody who is not its master may write a packed value into the room's table: the best results are everybody's.</summary>
    /// <param name="before">What stands there; null for nothing.</param>
    public static bool MayWriteOfRoom(string key, ReadOnlySpan<byte> value, byte[]? before) =>
        Values.IsListOfOwn(value) && key.Length + value.Length <= LongestResults && (before is null || Values.IsListOfOwn(before));
}
