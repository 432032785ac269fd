using Orvo.Game.Data;

namespace Orvo.Game.Tasks;

/// <summary>A challenge, an activity or a thing to find that collections count.</summary>
public interface ICollectionItem
{
    /// <summary>Begins with the name of its map and "_".</summary>
    string Id { get; }

    string FullNameLocalized { get; }

    /// <summary>Whether the player can be sent to a room and start near this item.</summary>
    bool HasSpawnPoint { get; }

    /// <summary>The player's best result; for a thing to find, 1 once he has found it.</summary>
    float UserProgress { get; }

    /// <summary>The key of the text that tells what the result is.</summary>
    string ProgressInfoKey { get; }

    /// <summary>None for a thing to find.</summary>
    MedalTable? MedalRewardInfo { get; }

    /// <param name="medal">The least medal that counts.</param>
    bool IsCompleted(Medal medal);
}
