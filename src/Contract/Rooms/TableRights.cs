namespace Orvo.Contract.Rooms;

/// <summary>
/// Who may write what into the tables of a room. The master writes the room's table, and each player his own. Besides, a match needs that the master
/// writes a few values about other players, and every player his results into the room's table. A client that writes more gets back the value that
/// still stands there.
/// </summary>
public static class TableRights
{
    /// <summary>The longest packed value, in bytes, that the master may write about another player: enough for a number.</summary>
    private const int LongestAboutOther = 64;
    /// <summary>The longest list of results, in bytes with its key, that players may write into the room's table: enough for the few best.</summary>
    private const int LongestResults = 256;

    /// <summary>A player's side and his place at the start.</summary>
    public const string Team = "team", StartPlace = "startPlaceSaved";

    // The player's score, as everybody sees it.
    private const string Score = "score";

    /// <summary>Whether only the master writes this about a player. He deals it out when a match begins; no player chooses it for himself.</summary>
    public static bool IsDealt(string key) => key is Team or StartPlace;

    /// <summary>Whether somebody may write a packed value into another player's table.</summary>
    public static bool MayWriteOfOther(string key, ReadOnlySpan<byte> value, bool isMaster) =>
        isMaster && value.Length <= LongestAboutOther && (IsDealt(key) || key == Score);

    /// <summary>
    /// Whether a player other than the master may write a packed value into the room's table. Only lists of best results are open to everybody. They
    /// are known by their type: a result is the only value of a type of the game's own.
    /// </summary>
    /// <param name="before">The value that the key has now; null for none.</param>
    public static bool MayWriteOfRoom(string key, ReadOnlySpan<byte> value, byte[]? before) =>
        Values.IsListOfOwn(value) && key.Length + value.Length <= LongestResults && (before is null || Values.IsListOfOwn(before));
}
