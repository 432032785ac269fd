using Orvo.Contract;
using Orvo.Online.Rooms;

namespace Orvo.Game.Shell.Training;

// A newcomer's first rooms, and whether their maps opened.
public sealed partial class LearningController
{
    private const string NewcomerKey = "NewUserOfTraining4.0";
    private const string RoomKey = "OnRoomStarted_4.0_";
    private const string MapKey = "OnMapLoaded_4.0_";
    private const int RoomsToReport = 3;
    private const int NoRoom = -1;

    /// <summary>The number of the room that was last reported.</summary>
    private static int trackingId = NoRoom;

    public static void OnRoomStarted()
    {
        if (!Store.Main.Has(NewcomerKey)) return;
        for (var room = 0; room < RoomsToReport; room++)
        {
            if (!ReportOnce(RoomKey + room, Property("mode", GameType.Unknown))) continue;
            trackingId = room;
            return;
        }
    }

    public static void OnMapLoaded()
    {
        if (Store.Main.Has(NewcomerKey) && trackingId != NoRoom) ReportOnce(MapKey + trackingId, Property("map", Maps.Unknown));
    }

    private static T Property<T>(string key, T missing) => RoomClient.Current.Room is { } room ? room.Properties.Get(key, missing) : missing;
}
