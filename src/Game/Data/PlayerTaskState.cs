using Orvo.Game.Base;
using Orvo.Online.Rooms;

namespace Orvo.Game.Data;

/// <summary>Whether a player of the room can be invited to a street task.</summary>
public enum PlayerTaskState
{
    Free,
    Busy,
    OnPartyGathering,
    OnPartyGatheringInChat,
}

public static class PlayerTaskStates
{
    public const string Key = "PlayerTaskState";

    public static PlayerTaskState GetPlayerTaskState(this RoomPlayer player) => player.GetPropertyOfType<PlayerTaskState>(Key);
}
