using Orvo.Game.Account.Api;
using Orvo.Game.Data;

namespace Orvo.Game.Account;

// The career: what was earned for it, and what it brings.
public partial class PlayfabController
{
    /// <summary>How many daily tasks everybody has.</summary>
    private const int UsualTasks = 3;

    /// <summary>Takes a level's reward. When the server refuses, the player reads why.</summary>
    /// <param name="level">A position in the track's list.</param>
    /// <param name="free">The free track, not the premium one.</param>
    public async Task<bool> GetCareerReward(int level, bool free)
    {
        var (passes, history) = (Passes.Now, Inventory.Now.History);
        if (!await ServerApi.Career.GetReward(level, free).Told()) return false;
        history.Add("Career");
        if (passes != Passes.Now || passes is not { Career: { } career, CareerLevels: { } levels }) return true;
        foreach (var reward in (free ? levels.freeRewards : levels.premiumRewards)[level].rewards) AddUserCurrency(reward.currency, reward.amount);
        (free ? career.freeRewardsReceived : career.premRewardsReceived).Add(level);
        passes.TellCareer();
        ReportAppMetricaEvent("GetCareerReward", "Level", level);
        return true;
    }

    /// <summary>Reports earned experience. While VIP time runs it also counts for the VIP level, which may bring another daily task.</summary>
    /// <param name="request">Id of this report. Sent again with the same id, after no answer came, it counts once.</param>
    public async Task<Reply> AddCareerExperience(int value, string? request = null)
    {
        var passes = Passes.Now;
        var reply = await ServerApi.Career.AddExperience(value, request);
        if (!reply.Success)
        {
            Log.Warn($"Career experience: {reply.Message}");
            return reply;
        }
        var counted = reply.Data;
        var level = passes.CareerLevel;
        passes.Career?.totalExperience += counted;
        // Counted on this computer alone, which asks for the player's opinion after something good.
        if (passes.CareerLevel > level) StatisticsManager.IncreaseStatisticValue(StatisticKeys.LEVEL_UP, 1);
        if (passes.Vip is { status: true } vip)
        {
            vip.totalExperience += (ulong)counted;
            var due = UsualTasks + (vip.GetVIPLevel(passes.VipLevels)?.extraTasksCount ?? 0);
            if (passes == Passes.Now && Journal.Now.Tasks.Count != due) await Refresh(GetTasks);
        }
        passes.TellCareer();
        CountPastFeats();
        return reply;
    }
}
