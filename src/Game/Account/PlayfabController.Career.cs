using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// The career: what was earned for it, and what it brings.
public partial class PlayfabController
{
    /// <summary>The tasks that everybody has.</summary>
    private const int UsualTasks = 3;

    /// <summary>Takes a level's reward.</summary>
    /// <param name="level">A position in the track's list.</param>
    /// <param name="free">The free track, not the premium one.</param>
    public async Task<bool> GetCareerReward(int level, bool free)
    {
        var (passes, history) = (Passes.Now, ChestCounter);
        var (success, reason) = await ServerApi.Career.GetReward(level, free);
        if (!success)
        {
            Log.Warn($"Career level {level}: {reason}");
            return false;
        }
        history.Add("Career");
        if (passes != Passes.Now || passes is not { Career: { } career, CareerLevels: { } levels }) return true;
        foreach (var reward in (free ? levels.freeRewards : levels.premiumRewards)[level].rewards) AddUserCurrency(reward.currency, reward.amount);
        (free ? career.freeRewardsReceived : career.premRewardsReceived).Add(level);
        passes.TellCareer();
        ReportAppMetricaEvent("GetCareerReward", "Level", level);
        return true;
    }

    /// <summary>Reports what play has earned. While VIP time runs it counts there too, and may bring another daily task.</summary>
    public async Task<bool> AddCareerExperience(int value)
    {
        var passes = Passes.Now;
        var (success, reason, counted) = await ServerApi.Career.AddExperience(value);
        if (!success)
        {
            Log.Warn($"Career experience: {reason}");
            return false;
        }
        var level = passes.CareerLevel;
        passes.Career?.totalExperience += counted;
        if (passes.CareerLevel > level) StatisticsManager.IncreaseStatisticValue(StatisticKeys.LEVEL_UP, 1);
        if (passes.Vip is { status: true } vip)
        {
            vip.totalExperience += (ulong)counted;
            if (passes == Passes.Now && userTasks.Count != UsualTasks + (vip.GetVIPLevel(passes.VipLevels)?.extraTasksCount ?? 0)) await Refresh(GetTasks);
        }
        passes.TellCareer();
        return true;
    }
}
