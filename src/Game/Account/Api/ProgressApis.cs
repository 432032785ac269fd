using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Tasks;
using Orvo.Game.Data;
using static Orvo.Game.Account.Api.ServerCalls;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Game.Account.Api;

public sealed class CareerApi
{
    public Task<Reply<Career>> GetCareerStatus() => Run(CareerScripts.Get).Read<Career>();

    /// <summary>The levels with their rewards.</summary>
    public Task<Reply<CareerReward>> GetCareerData() => Run(CareerScripts.GetData).Read<CareerReward>();

    /// <summary>Answers with how much of it the server has counted.</summary>
    /// <param name="request">Id of this report. Sent again with the same id, after no answer came, it counts once.</param>
    public Task<Reply<int>> AddExperience(int value, string? request = null) => Run(CareerScripts.AddExperience, new(value), request).Read<int>();

    /// <summary>Takes a level's reward.</summary>
    /// <param name="isFree">The free track, not the premium one.</param>
    public Task<Reply> GetReward(int level, bool isFree) => Once(CareerScripts.GetReward, new(level, isFree)).Watched().Done();
}

public sealed class VIPApi
{
    public Task<Reply<VIP>> GetVIPStatus() => Run(VipScripts.GetStatus).Read(WithPrice);

    public Task<Reply<List<VIPLevel>>> GetVIPData() => Run(VipScripts.GetData).Read<List<VIPLevel>>();

    /// <param name="forTask">The VIP time is a task's reward; otherwise the player pays for it.</param>
    public Task<Reply<VIP>> UpdateVIP(bool forTask) => Once(VipScripts.Update, new(forTask)).Read(WithPrice);

    private static VIP? WithPrice(ServerResponse answer)
    {
        var vip = ContractJson.Read<VIP>(answer.d);
        vip?.vipPrice = ContractJson.Read<CurrencyAmount>(answer.e);
        return vip;
    }
}

public sealed class PopularityApi
{
    public Task<Reply<List<PopularityLevel>>> GetPopularityLevel() => Run(PopularityScripts.Get).Read<List<PopularityLevel>>();

    /// <summary>Likes another player.</summary>
    /// <param name="request">Id of these likes. Sent again with the same id, after no answer came, they count once.</param>
    public Task<Reply<PopularityLevel>> AddUserPopularity(string playerId, int value, string? request = null) =>
        Run(PopularityScripts.Add, new(playerId, value), request).Read<PopularityLevel>();
}

/// <summary>The race pass of the season.</summary>
public sealed class BattlePassApi
{
    public Task<Reply<BattlePassStatus>> GetBattlePassStatus() => Run(BattlePassScripts.GetStatus).Read<BattlePassStatus>();

    public Task<Reply<List<BattlePassSeason>>> GetBattlePassSeasons() => Run(BattlePassScripts.GetSeasons).Read<List<BattlePassSeason>>();

    /// <summary>When the award is a tuning part, the message is the new item's id.</summary>
    /// <param name="free">The free track, not the premium one.</param>
    public Task<Reply<BattlePassStatus>> TakeAward(bool free, int index) => Once(BattlePassScripts.TakeAward, new(free, index)).Read<BattlePassStatus>();

    /// <param name="request">Id of this report. Sent again with the same id, after no answer came, it counts once.</param>
    public Task<Reply<BattlePassStatus>> EarnEP(int value, string? request = null) =>
        Run(BattlePassScripts.EarnPoints, new(value), request).Read<BattlePassStatus>();
}

public sealed class ClubMembershipApi
{
    public Task<Reply<ClubMembershipStatus>> GetClubMembershipStatus() => Run(ClubMembershipScripts.GetStatus).Read<ClubMembershipStatus>();

    /// <summary>Reads the membership, and hands over the members' car when it is due.</summary>
    public Task<Reply<ClubMembershipStatus>> UpdateClubMembershipStatus() => Once(ClubMembershipScripts.UpdateStatus).Read<ClubMembershipStatus>();

    /// <summary>Takes what members get each week.</summary>
    public Task<Reply<ClubMembershipStatus>> GetWeeklyAwards() => Once(ClubMembershipScripts.GetWeeklyAwards).Read<ClubMembershipStatus>();

    /// <summary>Takes members' paint off a car whose owner is no member any more.</summary>
    public Task<Reply> ResetPremiumTuning(string carId) => Run(ClubMembershipScripts.ResetPremiumTuning, new(carId)).Done();

    public Task<Reply<ClubMembershipAward>> GetData() => Run(ClubMembershipScripts.GetData).Read<ClubMembershipAward>();

    /// <summary>Succeeds when that player is a member.</summary>
    public Task<Reply> CheckPlayerStatus(string playerId) => Run(ClubMembershipScripts.CheckPlayerStatus, new(playerId)).Done();
}

/// <summary>The pass of the special event. When the server declines something, the message is a code, such as "NEED_PREMIUM".</summary>
public sealed class EventPassApi
{
    public Task<Reply<EventPassTable>> GetEventPassTable() => Run(EventPassScripts.GetTable).Read<EventPassTable>();

    public Task<Reply<UserEventDetail>> GetUserData() => Run(EventPassScripts.GetUserData).Read<UserEventDetail>();

    /// <summary>Earns the points for a match.</summary>
    /// <param name="request">Id of this report. Sent again with the same id, after no answer came, it counts once.</param>
    public Task<Reply<UserEventDetail>> AddPoints(int place, int totalSeconds, Medal medal, string? request = null) =>
        Run(EventPassScripts.AddPoints, new(medal.FromGold, place, totalSeconds), request).Read<UserEventDetail>();

    /// <param name="points">Before the player's VIP level adds to them.</param>
    /// <param name="request">As for <see cref="AddPoints"/>.</param>
    public Task<Reply<UserEventDetail>> AddPointsForActivity(int points, string? request = null) =>
        Run(EventPassScripts.AddPointsForActivity, new(points), request).Read<UserEventDetail>();

    /// <summary>Takes the points for an advert that the player has watched.</summary>
    public Task<Reply<UserEventDetail>> WatchAdsReward() => Once(EventPassScripts.WatchAdvert).Read<UserEventDetail>();

    /// <summary>Opens the premium track. The player pays with the token that he has bought in the shop.</summary>
    public Task<Reply<UserEventDetail>> BuyPremium() => Once(EventPassScripts.BuyPremium).Read<UserEventDetail>();

    public Task<Reply<UserEventDetail>> BuyPoints(int points) => Once(EventPassScripts.BuyPoints, new(points)).Read<UserEventDetail>();

    public Task<Reply<(UserEventDetail State, ReceivedReward[] Rewards)>> ClaimReward(int level) =>
        Once(EventPassScripts.ClaimReward, new(level))
            .Read(static answer => (ContractJson.Read<UserEventDetail>(answer.d)!, ContractJson.Read<ReceivedReward[]>(answer.e) ?? []));

    /// <summary>Gives the event's clothes. Answers with those that are new, such as "Male_Cap_5".</summary>
    public Task<Reply<string[]>> GrantRazaruSet() => Once(EventPassScripts.GrantSet).Read<string[]>();
}

/// <summary>The daily tasks. A task's "difficulty" is its place in the player's list, from 0, whatever task stands there.</summary>
public sealed class TasksApi
{
    public Task<Reply<Dictionary<TaskDifficulty, DailyTask>>> GetTasks() => Run(TaskScripts.Get).Read(static answer =>
        ContractJson.Read<DailyTask[]>(answer.d)?.Index().ToDictionary(static entry => (TaskDifficulty)entry.Index, static entry => entry.Item));

    /// <param name="value">The whole progress, not what is added.</param>
    public Task<Reply<DailyTask>> UpdateProgress(TaskDifficulty difficulty, float value) =>
        Run(TaskScripts.SetProgress, new(difficulty, value)).Read<DailyTask>();

    public Task<Reply> ClaimReward(TaskDifficulty difficulty) => Once(TaskScripts.ClaimReward, new(difficulty)).Done();

    /// <summary>Exchanges the task for another one, which is the answer.</summary>
    public Task<Reply<DailyTask>> ResetTask(TaskDifficulty difficulty) => Once(TaskScripts.Reset, new(difficulty)).Read<DailyTask>();
}

/// <summary>Has no operations: nothing in the game asks the server for challenges.</summary>
public sealed class ChallengesApi
{
}
