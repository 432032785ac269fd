using Orvo.Contract;
using Orvo.Contract.Tasks;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Game.Data;

/// <summary>What the player has to do, and what he has done.</summary>
public sealed class Journal : PlayerState<Journal>
{
    /// <summary>The lesson that a first drive completes, while the player has it. It brings the key to the first chest.</summary>
    public DailyTask? FirstDrive => Tasks.Values.FirstOrDefault(IsFirstDrive);

    /// <summary>By their places in the list. A place's name tells how hard the tasks are that are drawn for it; a lesson may stand at any.</summary>
    public Dictionary<TaskDifficulty, DailyTask> Tasks { get; set; } = [];

    /// <summary>What a newcomer still has to learn. Lessons are not drawn by chance as other tasks are, so theirs is 0.</summary>
    public IEnumerable<DailyTask> Lessons => Tasks.Values.Where(static task => task is { chance: 0, Claimed: not true });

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
    /// <summary>The ids of the collections that the player has completed.</summary>
    public List<string> Collections { get; set; } = [];

    public static bool IsFirstDrive(DailyTask task) => task.chance == 0 && FeatOf(task) is Feat.FreeDrive or Feat.SpeedCamera;

    /// <summary>The player has done this. His tasks that count it move on by the amount as soon as the server has noted it.</summary>
    public static void Count(Feat feat, float amount = 1)
    {
        if (amount > 0) Report(feat, amount, isTotal: false);
    }

    public static void Count(Medal medal)
    {
        if (medal != Medal.None) Count(medal switch { Medal.Gold => Feat.GoldMedal, Medal.Silver => Feat.SilverMedal, _ => Feat.BronzeMedal });
    }

    /// <summary>What the player has reached in all, no matter when. Tasks that count it are set to this level.</summary>
    public static void Reach(Feat feat, float level) => Report(feat, level, isTotal: true);

    /// <summary>Tells how many of this the player can still find in the whole world. A task that asks for more counts the rest as done.</summary>
    public static void TellLeft(Feat feat, int left)
    {
        foreach (var task in Now.Tasks.Values)
            if (FeatOf(task) == feat) Reach(feat, task.Goal - left);
    }

    private static void Report(Feat feat, float amount, bool isTotal)
    {
        foreach (var (difficulty, task) in Now.Tasks)
        {
            if (FeatOf(task) != feat || task is not { Reseted: not true, Claimed: not true, Progress: { } progress } || progress >= task.Goal) continue;
            var update = new TaskUpdateRequest(difficulty, task.Id, amount, isTotal);
            // Totals are reported again and again: only news is sent.
            if (!isTotal || progress < amount && !Now.TaskUpdates.Contains(update)) Now.TaskUpdates.Enqueue(update);
        }
    }

    private static Feat? FeatOf(DailyTask task) => OrvoSettings.Economy.Tasks.Feats.TryGetValue(task.Id, out var feat) ? feat : null;
}
