using Orvo.Contract.Tasks;

namespace Orvo.Game.Data;

/// <summary>
/// The looks of the player's avatar, and which one he wears. In the game these are all looks, in the order of their ids; only those that he has
/// bought are stored.
/// </summary>
public class CharacterSamples(int selectedId, List<CharacterConfig> configs)
{
    /// <summary>The id of the look that he wears. In the game it is also its position in <see cref="Configs"/>.</summary>
    public int SelectedId = selectedId;
    public List<CharacterConfig> Configs = configs;
}

/// <summary>The versions of the social services. Nothing in the game reads them.</summary>
public class AzureVersion
{
    public string live = "";
    public string moderationMode = "";
}

/// <summary>Progress of a daily task that still has to be sent.</summary>
/// <param name="needOverride">The value is the whole progress, and not what is added to it.</param>
public readonly record struct TaskUpdateRequest(TaskDifficulty difficulty, string id, float value, bool needOverride);

/// <summary>Videos watched for a reward today.</summary>
public class WatchedVideoData
{
    public DateTime date = DateTime.UtcNow;
    public int watchedVideoCount;
}
