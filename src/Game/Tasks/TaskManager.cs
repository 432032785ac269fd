using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Tasks.Records;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

/// <summary>What there is to do in the streets of a free ride, and who of the room is busy with it.</summary>
public partial class TaskManager : Component
{
    private const string TaskPointKey = "TaskPoint";
    private const int NoPoint = -1;

    private static RoomPlayer LocalPlayer => RoomClient.Current.LocalPlayer;

    public static bool IsPlayerFree(RoomPlayer player) => player.GetPlayerTaskState() == PlayerTaskState.Free;
    public static bool IsLocalPlayerFree() => IsPlayerFree(LocalPlayer);

    /// <summary>Tells the room whether the player can be invited. Who is free gathers nowhere.</summary>
    public static void SetLocalPlayerTaskState(PlayerTaskState state)
    {
        var told = new PropertyTable { [PlayerTaskStates.Key] = state };
        if (state == PlayerTaskState.Free) told[TaskPointKey] = NoPoint;
        LocalPlayer.SetProperties(told);
    }

    /// <summary>The place where a player gathers with those whom the chat has brought together, or -1.</summary>
    public static int GetPlayerTaskPoint(RoomPlayer player) => player.Properties.Get(TaskPointKey, NoPoint);
    public static void SetLocalPlayerTaskPoint(int point) => LocalPlayer.SetProperty(TaskPointKey, point);

    protected override void OnWake()
    {
        Object.Add<AllMapActive>();
        Object.Add<RecordCleaner>();
        // He may have left another map in the middle of something.
        SetLocalPlayerTaskState(PlayerTaskState.Free);
    }
}
