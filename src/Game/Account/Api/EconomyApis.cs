using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

public sealed class GarageApi
{
    private const int UsualCapacity = 2;

    /// <summary>Buys a place for one more car.</summary>
    public Task<Reply> ExtendGarageCapacity() => Once(GarageScripts.BuyCapacity).Done();

    /// <summary>How many cars the garage holds, and which tools stand in it. Tools that this version does not know are left out.</summary>
    public Task<Reply<(int Capacity, List<GarageExtension> Extensions)>> GetGarageExtensions() => Run(GarageScripts.GetExtensions).Read(static answer => (
        string.IsNullOrEmpty(answer.e) ? UsualCapacity : ContractJson.Read<int>(answer.e),
        (ContractJson.Read<List<GarageExtension>>(answer.d) ?? []).FindAll(Enum.IsDefined)));

    public Task<Reply> BuyGarageExtension(GarageExtension extension) => Once(GarageScripts.BuyExtension, (int)extension).Done();

    /// <summary>What places and tools cost.</summary>
    public Task<Reply<GarageInfo>> GetInfo() => Run(GarageScripts.GetInfo).Read<GarageInfo>();
}

/// <summary>Rewards for the real money that a player has paid in all: each level of that sum brings one.</summary>
public sealed class TotalDonateApi
{
    public Task<Reply<UserTotalDonate>> GetTotalDonateUserData() => Run(PurchaseTotalScripts.GetUserData).Read<UserTotalDonate>();

    public Task<Reply<List<TotalDonateLvl>>> GetTotalDonateRewards() => Run(PurchaseTotalScripts.GetRewards).Read<List<TotalDonateLvl>>();

    /// <summary>The message has one entry for each reward, with "_" between them: the new item's id for a tuning part, otherwise nothing.</summary>
    public Task<Reply<UserTotalDonate>> TakeReward(int id) => Once(PurchaseTotalScripts.TakeReward, new(id)).Read<UserTotalDonate>();

    /// <summary>What the player has paid in all, in US dollars.</summary>
    public Task<Reply<float>> GetTotalDonateValue() => Run(PurchaseTotalScripts.GetValue).Read<float>();
}

public sealed class DailyRewardApi
{
    /// <summary>What the player has taken so far.</summary>
    public Task<Reply<DailyRewardUserData>> GetDailyRewardUserData() => Run(DailyRewardScripts.GetUserData).Read<DailyRewardUserData>();

    /// <summary>What each day brings, for all players.</summary>
    public Task<Reply<List<DailyReward>>> GetDailyRewardData() => Run(DailyRewardScripts.GetData).Read<List<DailyReward>>();

    /// <summary>Takes today's reward. When it is something that the player owns already, he gets its worth instead, and the message tells how much.</summary>
    public Task<Reply<DailyRewardUserData>> TakeReward() => Once(DailyRewardScripts.TakeReward).Read<DailyRewardUserData>();
}

public sealed class RouletteApi
{
    public Task<Reply<RouletteConfigs>> GetRouletteConfig() => Run(RouletteScripts.GetConfig).Read<RouletteConfigs>();

    public Task<Reply<RouletteUserDetail>> GetUserData() => Run(RouletteScripts.GetUserData).Read<RouletteUserDetail>();

    /// <summary>The server draws the slot.</summary>
    /// <param name="id">The wheel.</param>
    /// <param name="slotId">The slot that the game expects to win.</param>
    /// <param name="request">Id of this spin. When no answer came, ask again with the same id: the player then pays for one spin only.</param>
    public Task<Reply<SpinResponse>> Spin(string id, int slotId, string? request = null) =>
        Run(RouletteScripts.Spin, new(id, slotId), request).Read<SpinResponse>();
}

public sealed class ClickerApi
{
    /// <summary>How far the player has come.</summary>
    public Task<Reply<ClickerPlayerData>> GetPlayerData() => Run(ClickerScripts.GetUserData).Read<ClickerPlayerData>();

    /// <summary>The rules, for all players.</summary>
    public Task<Reply<ClickerData>> GetData() => Run(ClickerScripts.GetData).Read<ClickerData>();

    /// <summary>Reports the clicks since the last report. The server counts no more than a hand can make in that time.</summary>
    /// <param name="request">Id of this report. Sent again with the same id, after no answer came, it counts once.</param>
    public Task<Reply<ClickerPlayerData>> UpdateData(int sessionClickCount, string? request = null) =>
        Run(ClickerScripts.UpdateUserData, new(sessionClickCount), request).Read<ClickerPlayerData>();
}
