using Orvo.Game.Data;

namespace Orvo.Game.Tasks;

/// <summary>Something of a map that collections count: a challenge, an activity, a thing to find.</summary>
public interface ICollectionItem
{
    /// <summary>Begins with the name of its map and "_".</summary>
    string Id { get; }

    string FullNameLocalized { get; }

    /// <summary>The player can be sent to a room in which he starts near it.</summary>
    bool HasSpawnPoint { get; }

    /// <summary>The player's best result.</summary>
    float UserProgress { get; }

    /// <summary>The key of the text that tells what the result is.</summary>
    string ProgressInfoKey { get; }

    /// <summary>None for a thing to find.</summary>
    MedalTable? MedalRewardInfo { get; }

    /// <param name="medal">The least medal that counts.</param>
    bool IsCompleted(Medal medal);
}
