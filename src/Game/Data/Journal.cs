using Orvo.Contract.Tasks;

namespace Orvo.Game.Data;

/// <summary>What the player has to do, and what he has done.</summary>
public sealed class Journal : PlayerState<Journal>
{
    public Dictionary<TaskDifficulty, Contract.Tasks.Task> Tasks { get; set; } = [];
    /// <summary>Tasks that are done and whose reward still waits.</summary>
    public int Done
    {
        get
        {
            var done = 0;
            foreach (var task in Tasks.Values)
                if (task is { Claimed: not true, Reseted: not true } && task.Progress >= task.Goal) done++;
            return done;
        }
    }

    /// <summary>Progress that still has to be sent.</summary>
    public Queue<TaskUpdateRequest> TaskUpdates { get; } = new();
    /// <summary>The completed ones.</summary>
    public List<string> Collections { get; set; } = [];
}
