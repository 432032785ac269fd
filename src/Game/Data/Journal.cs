using Orvo.Contract.Tasks;

namespace Orvo.Game.Data;

/// <summary>What the player has to do, and what he has done.</summary>
public sealed class Journal : PlayerState<Journal>
{
    /// <summary>The lessons that a first drive completes. They bring the key to the first chest.</summary>
    private static readonly string[] FirstDrives = ["task_70", "task_81"];

    public static bool IsFirstDrive(string task) => FirstDrives.Contains(task);

    /// <summary>The task that the first drive completes, while the player has it.</summary>
    public Contract.Tasks.Task? FirstDrive => Tasks.Values.FirstOrDefault(static task => IsFirstDrive(task.Id));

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
