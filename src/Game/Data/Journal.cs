using Orvo.Contract.Tasks;

namespace Orvo.Game.Data;

/// <summary>What the player has to do, and what he has done.</summary>
public sealed class Journal : PlayerState<Journal>
{
    public Dictionary<TaskDifficulty, Contract.Tasks.Task> Tasks { get; set; } = [];
    /// <summary>Progress that still has to be sent.</summary>
    public Queue<TaskUpdateRequest> TaskUpdates { get; } = new();
    /// <summary>The completed ones.</summary>
    public List<string> Collections { get; set; } = [];
}
