using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

/// <summary>The account as a whole: money, name, statistics, the daily spin, reports.</summary>
public sealed class UserApi
{
    private Task lastGrant = Task.CompletedTask;

    internal UserApi() => Loop.Restarted += () => lastGrant = Task.CompletedTask;

    /// <summary>Declined when the server no longer speaks with this version. It is also told the kind of device, which makes no difference.</summary>
    public Task<Reply> CheckVersionOfGame(string version) => Run(UserScripts.CheckVersion, new(version, true)).Done();

    public Task<Reply> ReportPlayer(string id, ReportReason reason) => Run(UserScripts.ReportPlayer, new(id, reason)).Done();

    /// <summary>Gives a player who has nothing the money for a first car.</summary>
    public Task<Reply> CheckUserEmpty() => Once(UserScripts.CheckEmpty).Done();

    /// <summary>The first name is free, and the server takes the price of others. Answers with the name.</summary>
    public Task<Reply<string>> ChangeUserId(string nickName) => Once(UserScripts.ChangeName, new(nickName)).Text();

    /// <summary>
    /// Reports what the player has earned by playing, and answers with the new balance, which the purse has by then. Reports go out one after
    /// another, in the order of the calls.
    /// </summary>
    /// <param name="request">Id of this report. Sent again with the same id, after no answer came, it counts once.</param>
    public async Task<Reply<int>> AddCurrency(Currency currency, int amount, string? request = null)
    {
        var (before, answered) = (lastGrant, new TaskCompletionSource());
        lastGrant = answered.Task;
        await before;
        try
        {
            var till = new Till();
            var reply = await Run(UserScripts.AddCurrency, new(currency, amount), request).Read<int>();
            if (reply.Success) await till.Fill(currency, reply.Data);
            return reply;
        }
        finally
        {
            answered.SetResult();
        }
    }

    /// <summary>Tells the server that the player begins to watch an advert. Without this the advert pays for nothing.</summary>
    public Task<Reply> BeginAdvert(string placement) => Run(UserScripts.BeginAdvert, new(placement)).Done();

    /// <summary>All balances, in the order of <see cref="Currencies.BalanceOrder"/>.</summary>
    public Task<Reply<int[]>> GetUserVirtualCurrency() => Run(UserScripts.GetBalances).Read<int[]>();

    /// <param name="value">What is added.</param>
    public Task<Reply<int>> UpdateStats(string id, int value) => Run(UserScripts.UpdateStatistic, new(id, value)).Read<int>();

    /// <param name="id">Any player.</param>
    public Task<Reply<PlayerStatistics>> GetUserStats(string id) => Run(UserScripts.GetStatistics, id).Read<PlayerStatistics>();

    /// <summary>For each social network, whether the player has taken the reward for following the game there.</summary>
    public Task<Reply<Dictionary<string, bool>>> CheckSubscriptions() => Run(UserScripts.CheckSubscriptions).Read(ReadSubscriptions);

    /// <summary>Takes a network's reward.</summary>
    public Task<Reply<Dictionary<string, bool>>> SetSubscriptions(string id) => Once(UserScripts.SetSubscription, new(id)).Read(ReadSubscriptions);

    /// <summary>The event that runs now, or <see cref="SpecialEvent.None"/>.</summary>
    public Task<Reply<(SpecialEvent Event, DateTime End)>> GetCurrentSpecialEvent() => Run(UserScripts.GetSpecialEvent).Read(static answer =>
    {
        var isKnown = Enum.TryParse<SpecialEvent>(answer.d, out var running) && Enum.IsDefined(running);
        return (isKnown ? running : SpecialEvent.None, ContractJson.Read<DateTime>(answer.e));
    });

    public Task<Reply<DailySpinData>> GetDailySpinData() => Run(UserScripts.GetSpinData).Read<DailySpinData>();

    /// <param name="free">One of today's free spins; the server counts them.</param>
    /// <param name="request">Id of this spin. When no answer came, ask again with the same id: the player then gets one spin only.</param>
    public Task<Reply<DailySpinResult>> DailySpin(bool free, Currency currency, string? request = null) =>
        Run(UserScripts.DailySpin, new(free, currency), request).Read<DailySpinResult>();

    /// <summary>What the player has already been given for watching adverts.</summary>
    public Task<Reply<CarRewardedVideoData>> GetRewardedVideoData() => Run(UserScripts.GetRewardedVideoData).Read<CarRewardedVideoData>();

    /// <summary>Notes that special points of generations before <see cref="PlayfabController.wipeID"/> are gone.</summary>
    public Task<Reply> UpdateWipeId(int value) => Run(UserScripts.UpdateWipeId, new(value)).Done();

    /// <summary>Notes whether the player wants to see offers for real money.</summary>
    public Task<Reply> UpdateMoneyOffers(bool areWanted) => Run(UserScripts.UpdateMoneyOffers, new(areWanted)).Done();

    /// <summary>Notes how far the player is in his training.</summary>
    public Task<Reply> UpdateTS(int value) => Run(UserScripts.UpdateTrainingStep, new(value)).Done();

    public Task<Reply> UpdateABTestStatus(List<TestGroup> tests) => Run(UserScripts.UpdateTests, new(ContractJson.Write(tests))).Done();

    private static Dictionary<string, bool>? ReadSubscriptions(ServerResponse answer) =>
        ContractJson.Read<Dictionary<string, string>>(answer.d)?.ToDictionary(static network => network.Key, static network => bool.Parse(network.Value));
}
