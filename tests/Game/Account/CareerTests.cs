/*
 * Checks that level rewards, daily tasks and experience are credited by what the server answers
 * and not by what the client asked for. The constructor puts a small career into Passes.Now and
 * counts CareerChanged calls in told. Each test then scripts backend.Answer, makes one or more
 * requests, and compares the purse, the passes and told.
 */
using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account;
using Orvo.Game.Data;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Tests.Game.Account;

/// <summary>What levels, tasks and experience bring counts only when the server has granted it.</summary>
public sealed class CareerTests : SignInWorld
{
    private readonly Passes passes;
    private int told;

    public CareerTests()
    {
        passes = Passes.Now;
        passes.Career = new Career();
        passes.CareerLevels = new CareerReward
        {
            freeRewards = [new(), new() { rewards = [new(Currency.SL, 100)] }],
            premiumRewards = [new(), new() { rewards = [new(Currency.GL, 5), new(Currency.SL, 7)] }],
        };
        Passes.CareerChanged.Add(() => told++);
    }

    [Fact]
    public void A_levels_reward_is_credited_when_the_server_has_given_it()
    {
        backend.Answer = static _ => Line.Done;
        Assert.True(Answered(Client.GetCareerReward(1, free: false)));
        backend.Answer = static _ => new ScriptResult { Response = new ServerResponse { e = "This reward was taken before." } };
        Assert.False(Answered(Client.GetCareerReward(1, free: true)));

        // The 5 gold and 7 silver come from the premium reward. Had the refused free one counted,
        // silver would be 107 and told 2.
        Assert.Equal((5, 7, 1), (Purse.Now.Gold, Purse.Now.Silver, told));
        Assert.Equal([1], passes.Career!.premRewardsReceived);
        Assert.Empty(passes.Career.freeRewardsReceived);
    }

    [Fact]
    public void A_days_task_is_paid_when_the_server_says_so_and_waits_when_it_is_silent()
    {
        var task = Journal.Now.Tasks[TaskDifficulty.Easy] = new DailyTask { Id = "task_0", Goal = 1, Progress = 1, Rewards = [new(Currency.SL, 500)] };
        // The failure comes first, because it must leave the task unclaimed for the second round
        // to claim it.
        foreach (var (answer, silver) in ((object, int)[])[(Line.Failure(BackendErrorCode.ServiceUnavailable), 0), (Line.Done, 500)])
        {
            backend.Answer = _ => answer;
            Assert.Equal(silver > 0, Answered(PlayfabController.ClaimTask(TaskDifficulty.Easy)));
            Assert.Equal((silver, silver > 0), (Purse.Now.Silver, task.Claimed is true));
        }
    }

    [Theory]
    [InlineData(false, 5, 0, false)]
    [InlineData(true, 5, 80, false)]
    [InlineData(true, 3, 80, true)]
    public void Experience_counts_as_the_server_counts_it_and_may_bring_VIP_players_another_task(bool vip, int tasks, int vipExperience, bool asksForTasks)
    {
        passes.Vip = new VIP { status = vip };
        // Everybody has three tasks, so that he is due five.
        passes.VipLevels = [new VIPLevel { extraTasksCount = 2 }];
        // With 3 + 2 = 5 tasks due, a VIP player who holds 5 asks for none, and one who holds 3
        // asks for more.
        foreach (var task in Enum.GetValues<TaskDifficulty>().Take(tasks)) Journal.Now.Tasks[task] = new DailyTask();
        // The server counts 80 although 100 is reported below, so the totals show whose number was
        // used.
        backend.Answer = static name => new ScriptResult { Response = new ServerResponse { s = true, d = name.StartsWith("c/addExp") ? "80" : "[]" } };

        Assert.True(Answered(Client.AddCareerExperience(100)));
        Assert.Equal((80, (ulong)vipExperience, 1), (passes.Career!.totalExperience, passes.Vip.totalExperience, told));
        Assert.Equal(asksForTasks, backend.Asked.Contains("task/getTasks null"));
    }
}
