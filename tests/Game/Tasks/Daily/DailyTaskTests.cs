using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Tests.Game.Account;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Tests.Game.Tasks.Daily;

public sealed class DailyTaskTests : SignInWorld
{
    [Fact]
    public void A_level_counts_for_its_task_as_soon_as_a_match_has_brought_it()
    {
        SignIn();
        var level = Passes.Now.CareerLevel;
        Journal.Now.Tasks[TaskDifficulty.Easy] = new DailyTask { Id = "task_85", Goal = level + 1, Progress = level };
        backend.Answer = name => name.StartsWith("task/setProgress", StringComparison.Ordinal)
            ? new ScriptResult { Response = new ServerResponse { s = true, d = ContractJson.Write(new DailyTask { Id = "task_85", Progress = level + 1 }) } }
            : null;
        Earnings.Now.AddExperience(Passes.Now.CareerLevels!.freeRewards[level - 1].levelUpPrice);
        Earnings.Now.Send().ByItself();
        PlayUntil(static () => Journal.Now.Done == 1);
    }
}
