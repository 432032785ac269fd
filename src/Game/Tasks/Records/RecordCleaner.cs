using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks.Records;

/// <summary>Clears the room's tables of players who have left.</summary>
public sealed class RecordCleaner : Component, IMatchRecords
{
    public void ClearPlayer(RoomPlayer player)
    {
        if (RoomClient.Current.Room is not { } room) return;
        foreach (var (key, value) in room.Properties.ToArray())
            if (value is RecordData[] table && table.Any(HasLeft))
                room.Change<RecordData[]>(key, now => RecordsManager.Fill((now ?? []).Where(row => !HasLeft(row)))).ByItself();

        bool HasLeft(RecordData row) => row.IsOf(player.Name);
    }

    protected override void OnWake() => Current<IMatchRecords>.It = this;
}
