using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Records;

/// <summary>The best results in the street: those of the players who are in the room now, and the player's own, which stay on this computer.</summary>
public static class RecordsManager
{
    /// <summary>Rows of a room's table, the best first. Those that nobody has taken yet are empty.</summary>
    public const int SavedRecordsCount = 2;

    private const string MedalsKey = "_medals";

    static RecordsManager() => Loop.Restarted += MedalEarned.Clear;

    /// <summary>Sent when the player has won a medal.</summary>
    public static Signal MedalEarned { get; } = new();

    private static RoomClient Client => RoomClient.Current;

    /// <param name="recordsTableKey">The room's property that holds the table.</param>
    public static RecordData[] ReadTaskRecordsFromRoomProps(string recordsTableKey) =>
        Fill((Client.Room?.Properties.Get<RecordData[]>(recordsTableKey) ?? []).Where(IsOfSomebodyHere));

    /// <summary>Shows the room a new result if it belongs among the best. None is lost if several players write at the same moment.</summary>
    /// <param name="moreIsBetter">False for times.</param>
    public static async Task WriteLocalPlayerRecordToRoomProps(string recordsTableKey, RecordData currentRecord, bool moreIsBetter)
    {
        var table = ReadTaskRecordsFromRoomProps(recordsTableKey);
        if (Client.Room is { } room && !Rank(table).SequenceEqual(table)) await room.Change<RecordData[]>(recordsTableKey, now => Rank([.. (now ?? []).Where(IsOfSomebodyHere)]));

        // Each player has one row, and of equal results the first stays ahead.
        RecordData[] Rank(RecordData[] records) => Fill(records.Append(currentRecord)
            .OrderBy(row => moreIsBetter ? -row.RecordValue : row.RecordValue).DistinctBy(static row => row.PlayerNick, StringComparer.OrdinalIgnoreCase));
    }

    /// <summary>The player's best result, 0 while he has none.</summary>
    public static RecordData ReadPlayerRecordFromPrefs(string recordKey) => new(Store.Main.GetFloat(Identity.Own(recordKey)), Client.LocalPlayer.Name);

    /// <summary>How often the player has earned each medal, bronze first.</summary>
    public static int[] ReadMedalsCountFromPrefs(string recordKey) =>
        Store.Main.Get<int[]>(Identity.Own(recordKey + MedalsKey)) is { Length: 3 } counts ? counts : new int[3];

    /// <summary>Whether the player has earned this medal or a better one.</summary>
    public static bool HasMedal(string recordKey, Medal atLeast) => ReadMedalsCountFromPrefs(recordKey)[atLeast.FromBronze..].Any(static count => count > 0);

    /// <summary>Keeps a result if it is the player's best, and counts its medal.</summary>
    public static void WritePlayerRecordToPrefs(RecordData currentResult, string recordKey, bool moreIsBetter, Medal medal)
    {
        var own = Identity.Own(recordKey);
        if (IsBetter(currentResult.RecordValue, Store.Main.GetFloat(own), moreIsBetter)) Store.Main.Set(own, currentResult.RecordValue);
        if (medal == Medal.None) return;
        var counts = ReadMedalsCountFromPrefs(recordKey);
        counts[medal.FromBronze]++;
        Store.Main.Set(Identity.Own(recordKey + MedalsKey), counts);
        MedalEarned.Raise();
    }

    /// <summary>Any result is better than none.</summary>
    public static bool IsBetter(float result, float other, bool moreIsBetter) =>
        result > 0 && (other <= 0 || (moreIsBetter ? result > other : result < other));

    // Any player may write the table, and any text into it.
    private static bool IsOfSomebodyHere(RecordData row) => Client.Offline || Client.Room?.Players.Any(player => row.IsOf(player.Name)) == true;

    /// <summary>A whole table of the given rows. Others may have sent anything.</summary>
    internal static RecordData[] Fill(IEnumerable<RecordData> records) =>
        [.. records.Where(static row => row.RecordValue > 0).Concat(new RecordData[SavedRecordsCount]).Take(SavedRecordsCount)];
}
