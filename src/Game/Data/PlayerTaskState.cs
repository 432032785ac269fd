using Orvo.Game.Base;
using Orvo.Online.Rooms;

namespace Orvo.Game.Data;

/// <summary>What a player of the room is doing about street tasks. Only a free one can be invited to them.</summary>
public enum PlayerTaskState
{
    Free,
    Busy,
    /// <summary>He waits at a task's place for others to join him.</summary>
    OnPartyGathering,
    /// <summary>He waits for a party that was called by the chat.</summary>
    OnPartyGatheringInChat,
}

public static class PlayerTaskStates
{
    public const string Key = "PlayerTaskState";

    public static PlayerTaskState GetPlayerTaskState(this RoomPlayer player) => player.GetPropertyOfType<PlayerTaskState>(Key);
}
