namespace Orvo.Game.Data;

/// <summary>Whether a player of the room can be invited to a street task.</summary>
public enum PlayerTaskState
{
    Free,
    Busy,
    OnPartyGathering,
    OnPartyGatheringInChat,
}
