using Orvo.Contract;
using Orvo.Contract.Tasks;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Task = System.Threading.Tasks.Task;

namespace Orvo.Game.Account;

// The tasks of the day: how far the player is, and what he gets for them.
public partial class PlayfabController
{
    private const float SecondsBetweenUpdates = 2;

    /// <summary>The last progress is being sent, without the usual pauses.</summary>
    private bool isEnding;
    /// <summary>Reports whose answers <see cref="Finish"/> still awaits.</summary>
    private int reports;

    /// <summary>Takes the reward of a task that is done. When the server refuses, the player reads why.</summary>
    public static async Task<bool> ClaimTask(TaskDifficulty difficulty)
    {
        var (journal, task) = (Journal.Now, Journal.Now.Tasks[difficulty]);
        if (!await ServerApi.Tasks.ClaimReward(difficulty).Told()) return false;
        task.Claimed = true;
        // Another player may have signed in meanwhile.
        if (journal != Journal.Now) return true;
        foreach (var reward in task.Rewards) AddUserCurrency(reward.currency, reward.amount);
        if (task.Rewards.Length == 0) await TakeVipTime();
        ReportAppMetricaEvent("DailyTask", "claimedTaskId", task.Id);
        return true;
    }

    /// <summary>VIP time is the reward of tasks that name none.</summary>
    private static async Task TakeVipTime()
    {
        var passes = Passes.Now;
        if (await ServerApi.VIP.UpdateVIP(forTask: true).Told() is { Success: true } vip) passes.Vip = vip.Data;
    }

    /// <summary>
    /// Counts for the tasks what the player's state shows, such as his cars and levels: also what he had reached before he was given the task.
    /// </summary>
    public static void CountPastFeats()
    {
        if (Identity.Now.HasName) Journal.Reach(Feat.OwnName, 1);
        if (CarPark.Now.Extensions.Contains(GarageExtension.BalancingStand)) Journal.Reach(Feat.BalancingStand, 1);
        if (CarPark.Now.Cars.Count > 0) Journal.Reach(Feat.NewCar, 1);
        if (Current<IFinds>.It is { } finds) Journal.TellLeft(Feat.FoundGear, finds.GearsLeft);
        Journal.Reach(Feat.CareerLevel, Passes.Now.CareerLevel);
        Journal.Reach(Feat.RacePassLevel, Current<IRacePass>.It?.Level ?? 0);
    }

    /// <summary>Sends what is left before the game closes or the player goes to another garage, so that his last drive counts too.</summary>
    private async Task SendLastProgress()
    {
        isEnding = true;
        // A drive that ends because the game closes is counted in the next frame.
        await Loop.NextFrame();
        while ((Journal.Now.TaskUpdates.Count > 0 || reports > 0) && IsSignedIn) await Loop.NextFrame();
    }

    /// <summary>Keeps the game from closing until the server has answered this report.</summary>
    public async Task Finish(Task report)
    {
        reports++;
        try
        {
            await report;
        }
        finally
        {
            reports--;
        }
    }

    /// <summary>Sends one update at a time, so that each builds on the answer to the one before.</summary>
    private IEnumerator TaskProgressUpdater()
    {
        while (true)
        {
            for (var next = Clock.Time + SecondsBetweenUpdates; Clock.Time < next && !isEnding;) yield return null;
            while (Journal.Now.TaskUpdates.Count == 0 || !IsSignedIn) yield return null;
            yield return SendTaskProgress(Journal.Now);
        }
    }

    /// <summary>An update that did not arrive stays first in the queue; one that the server declines is dropped.</summary>
    private static async Task SendTaskProgress(Journal journal)
    {
        var update = journal.TaskUpdates.Peek();
        // The task may have been replaced by another one meanwhile.
        if (journal.Tasks.TryGetValue(update.difficulty, out var task) && task.Id == update.id)
        {
            var value = update.needOverride ? update.value : (task.Progress ?? 0) + update.value;
            var reply = await ServerApi.Tasks.UpdateProgress(update.difficulty, value);
            if (reply.Success) task.Progress = reply.Data.Progress;
            else if (!reply.Declined) return;
        }
        journal.TaskUpdates.Dequeue();
    }
}

/// <summary>What is hidden on the maps.</summary>
public interface IFinds
{
    /// <summary>Gears that the player has not found yet.</summary>
    int GearsLeft { get; }
}
