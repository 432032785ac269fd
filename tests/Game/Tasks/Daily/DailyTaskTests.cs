/*
 * Checks that a level gained through Earnings completes the daily task that asks for it, for the
 * career and for the race pass. The test puts the task into the Journal one level short of its
 * goal, answers the progress call itself, and sends just enough earnings for the next level.
 */
using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Progression.RacePasses;
using Orvo.Tests.Game.Account;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Tests.Game.Tasks.Daily;

public sealed class DailyTaskTests : SignInWorld
{
    /// <summary>task_85 asks for a level of the career, task_91 for one of the race pass.</summary>
    [Theory]
    [InlineData("task_85")]
    [InlineData("task_91")]
    public void A_level_counts_for_its_task_as_soon_as_a_match_has_brought_it(string id)
    {
        SignIn();
        _ = BattlePassManager.Instance;
        var isCareer = id == "task_85";
        var level = isCareer ? Passes.Now.CareerLevel : Current<IRacePass>.It!.Level;
        Journal.Now.Tasks[TaskDifficulty.Easy] = new DailyTask { Id = id, Goal = level + 1, Progress = level };
        // Only the progress call gets this made-up answer; for other names the function returns
        // null.
        backend.Answer = name => name.StartsWith("task/setProgress", StringComparison.Ordinal)
            ? new ScriptResult { Response = new ServerResponse { s = true, d = ContractJson.Write(new DailyTask { Id = id, Progress = level + 1 }) } }
            : null;
        // Levels count from 1 and the list from 0, so the price for leaving level 1 is at index 0.
        if (isCareer) Earnings.Now.AddExperience(Passes.Now.CareerLevels!.freeRewards[level - 1].levelUpPrice);
        else Earnings.Now.Add(Currency.EP, BattlePassManager.Track!.Value.Season.targetEP[level]);
        Earnings.Now.Send().ByItself();
        PlayUntil(static () => Journal.Now.Done == 1);
    }
}
