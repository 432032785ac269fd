using Orvo.Contract;

namespace Orvo.Game.Match.Lobby;

/// <summary>The kind of match that the player looks for.</summary>
public interface IRoomWish
{
    GameType GameType { get; set; }

    /// <summary>A search runs; until it ends the player keeps his car.</summary>
    bool IsSearching { get; }
}
