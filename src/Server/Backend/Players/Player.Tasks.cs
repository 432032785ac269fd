using Orvo.Contract;
using Orvo.Server.Backend.Scripts;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Server.Backend.Players;

/// <summary>
/// The daily tasks: three, and more for high VIP levels. A new player first gets the lessons in their order, without a pause;
/// afterwards a finished task makes room for the next one a day after it was given.
/// </summary>
internal sealed partial class Player
{
    private const int UsualTasks = 3;

    public List<DailyTask> DailyTasks()
    {
        var count = UsualTasks + (Vip?.extraTasksCount ?? 0);
        for (var slot = 0; slot < count; slot++)
        {
            if (slot < State.Tasks.Count && !IsOver(State.Tasks[slot])) continue;
            var next = NextTask(slot);
            if (slot < State.Tasks.Count) State.Tasks[slot] = next;
            else State.Tasks.Add(next);
            Changed = true;
        }
        return State.Tasks.GetRange(0, count);
    }

    /// <summary>What was reached stays, whatever the game says later.</summary>
    public DailyTask SetTask(int slot, float progress)
    {
        var task = OwnTask(slot);
        if (!float.IsFinite(progress)) throw new Refusal("This isn't a progress.");
        if (task is { Claimed: false, Reseted: false }) task.Progress = Math.Clamp(progress, task.Progress ?? 0, task.Goal);
        return task;
    }

    public Reply ClaimTask(int slot)
    {
        var task = OwnTask(slot);
        if (task.Claimed == true || task.Reseted == true) throw new Refusal("This task is over.");
        if (task.Progress < task.Goal) throw new Refusal("This task isn't done yet.");
        task.Claimed = true;
        foreach (var reward in task.Rewards) GiveForDriving(reward);
        // A task without a listed reward earns VIP time.
        if (task.Rewards.Length == 0) State.Vip.Gifts++;
        return Reply.Done;
    }

    public DailyTask ReplaceTask(int slot)
    {
        var task = OwnTask(slot);
        if (IsLesson(task)) throw new Refusal("This task can't be replaced.");
        if (Age(task).TotalDays < 1) throw new Refusal("A task can be replaced after a day.");
        return State.Tasks[slot] = NextTask(slot);
    }

    private DailyTask OwnTask(int slot) =>
        slot >= 0 && slot < State.Tasks.Count ? State.Tasks[slot] : throw new Refusal("There is no such task.");

    // Lessons are never drawn, so they alone have no chance.
    private static bool IsLesson(DailyTask task) => task.chance == 0;

    private TimeSpan Age(DailyTask task) => Since(IsoDate.Read(task.Given) ?? DateTime.MinValue);

    private bool IsOver(DailyTask task) => (task.Claimed == true || task.Reseted == true) && (IsLesson(task) || Age(task).TotalDays >= 1);

    private DailyTask NextTask(int slot)
    {
        if (State.LearningTasks < Tables.Tasks.Learning.Length) return Begin(Tables.Tasks.Learning[State.LearningTasks++]);

        var pool = Tables.Tasks.Pool[Math.Min(slot, Tables.Tasks.Pool.Length - 1)]
            .Where(task => State.Tasks.TrueForAll(own => own.Id != task.Id) && GoalOf(task) != null).ToArray();
        if (people.IsAlone(Id) && Array.FindAll(pool, task => !Tables.Tasks.InCompany.Contains(task.Id)) is { Length: > 0 } forOne) pool = forOne;
        return Begin(pool[Draw(Array.ConvertAll(pool, task => task.chance))]);

        DailyTask Begin(DailyTask task) => new()
        {
            Id = task.Id,
            Goal = GoalOf(task) ?? task.Goal,
            Progress = 0,
            Given = IsoDate.Write(Now),
            Claimed = false,
            Reseted = false,
            chance = task.chance,
            group = task.group,
            Rewards = task.Rewards,
        };
    }

    /// <summary>
    /// The goal of a task for this player; null if he can't do it and needs another. Goals for levels count from the one that he has reached.
    /// </summary>
    private float? GoalOf(DailyTask task)
    {
        return Tables.Tasks.Feats[task.Id] switch
        {
            Feat.CareerLevel => Above(CareerLevel, Tables.Career.freeRewards.Count),
            Feat.RacePassLevel => RacePassLevels() is var (level, last) ? Above(level, last) : null,
            Feat.FoundGear when State.Collections.Contains(TaskTable.Gears) => null,
            Feat.DriftMatch or Feat.DriftWin or Feat.DriftPoint or Feat.Donut when State.Cars.Values.All(car => IsLocked(car) || IsFrontDriven(car)) => null,
            _ => task.Goal,
        };

        float? Above(int level, int last) => level + task.Goal <= last ? level + task.Goal : null;
    }

    /// <summary>Whether a car is driven by its front wheels: its engine can't make it slide, and drift rooms refuse it.</summary>
    private bool IsFrontDriven(Car car) =>
        car.Tuning.DriveOf(Array.Find(Tables.Models, model => model.Id == car.Model)?.Drive ?? WheelType.RWD) == WheelType.FWD;

    /// <summary>The level that the player has reached in the race pass, and the last one; null while no season runs.</summary>
    private (int Level, int Last)? RacePassLevels()
    {
        if (Tables.RacePass.Current(Now) is not { } season) return null;
        RacePass(); // A new season takes the points of the last one away.
        return (season.targetEP.Count(needed => Balance(Currency.EP) >= needed), season.targetEP.Count);
    }
}
