namespace Orvo.Contract.Rooms;

/// <summary>
/// Who may write what into the tables of a room. The master writes the room's table and each player his own; others may write only what a match
/// needs. A client that writes more gets back the value that still stands there.
/// </summary>
public static class TableRights
{
    /// <summary>The longest packed values that others may write: enough for a number.</summary>
    private const int LongestOfOthers = 64;
    /// <summary>The longest that they may write for the few best results: enough for these with their key.</summary>
    private const int LongestResults = 256;

    /// <summary>A player's side and his place at the start.</summary>
    public const string Team = "team", StartPlace = "startPlaceSaved";

    // The player's score, as everybody sees it.
    private const string Score = "score";

    /// <summary>Whether only the master writes this about a player. He deals it out when a match begins; no player chooses it for himself.</summary>
    public static bool IsDealt(string key) => key is Team or StartPlace;

    /// <summary>Whether somebody may write a packed value into another player's table.</summary>
    public static bool MayWriteOfOther(string key, ReadOnlySpan<byte> value, bool isMaster) =>
        isMaster && value.Length <= LongestOfOthers && (IsDealt(key) || key == Score);

    /// <summary>
    /// Whether a player other than the master may write a packed value into the room's table. Only lists of best results are open to everybody.
    /// </summary>
    /// <param name="before">The value that the key has now; null for none.</param>
    public static bool MayWriteOfRoom(string key, ReadOnlySpan<byte> value, byte[]? before) =>
        Values.IsListOfOwn(value) && key.Length + value.Length <= LongestResults && (before is null || Values.IsListOfOwn(before));
}
