/*
 * Checks who sees the daily tasks at the start, by setting the experiment's group, the career
 * level and the lessons and then asking DailyTasksABTest.CanShowOnStart.
 */
using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Tests.Game.Shell;

public sealed class DailyTasksTests : FreshGame
{
    [Theory]
    [InlineData(0, 1, false, false)]
    [InlineData(0, 1, true, true)]
    [InlineData(1, 9, false, true)]
    [InlineData(2, 2, false, true)]
    [InlineData(2, 3, false, false)]
    [InlineData(-1, 9, false, true)]
    public void An_experiment_decides_who_sees_the_tasks_at_the_start_but_lessons_are_shown_to_everybody(int group, int level, bool hasLessons, bool sees)
    {
        // Group 0 never sees the tasks, group 1 always, group 2 below level 3. With -1 the player is in no group.
        RemoteConfigProvider.Add<DailyTasksTestConfig>("""{"enabled":true,"stopLevel":3}""");
        // In this raw string only the doubled braces are filled in, so the single ones stay as
        // JSON.
        ABTestManager.Now.SetUserABTests($$"""[{"id":"dailyTasksTest","status":{{group}}}]""");
        // A lesson is a task with chance 0.
        Journal.Now.Tasks[TaskDifficulty.Easy] = new DailyTask { chance = hasLessons ? 0 : 5 };
        var passes = Passes.Now;
        // Twelve levels of 10 experience each leave room for level 9. Level 3, for example, needs
        // 10 * (3 - 1) = 20.
        passes.CareerLevels = new CareerReward { freeRewards = [.. Enumerable.Range(0, 12).Select(static _ => new CareerLevel { levelUpPrice = 10 })] };
        passes.Career = new Career { totalExperience = 10 * (level - 1) };
        // Makes sure that the experience gives the intended level, as otherwise the next check
        // would prove nothing.
        Assert.Equal(level, passes.CareerLevel);
        Assert.Equal(sees, DailyTasksABTest.CanShowOnStart());
    }
}
