using Orvo.Contract;
using Orvo.Contract.Scripts;
using static Orvo.Game.Account.Api.ServerCalls;

namespace Orvo.Game.Account.Api;

public sealed class GarageApi
{
    private const int UsualCapacity = 2;

    /// <summary>Buys a place for one more car.</summary>
    public Task<Reply> ExtendGarageCapacity() => Once(GarageScripts.BuyCapacity).Done();

    /// <summary>The places for cars, and the tools that this version knows.</summary>
    public Task<Reply<(int Capacity, List<GarageExtension> Extensions)>> GetGarageExtensions() => Run(GarageScripts.GetExtensions).Read(static answer => (
        string.IsNullOrEmpty(answer.e) ? UsualCapacity : ContractJson.Read<int>(answer.e),
        (ContractJson.Read<List<GarageExtension>>(answer.d) ?? []).FindAll(Enum.IsDefined)));

    public Task<Reply> BuyGarageExtension(GarageExtension extension) => Once(GarageScripts.BuyExtension, (int)extension).Done();

    /// <summary>What places and tools cost.</summary>
    public Task<Reply<GarageInfo>> GetInfo() => Run(GarageScripts.GetInfo).Read<GarageInfo>();
}

/// <summary>Levels of what was paid in all, with a reward for each.</summary>
public sealed class TotalDonateApi
{
    public Task<Reply<UserTotalDonate>> GetTotalDonateUserData() => Run(PurchaseTotalScripts.GetUserData).Read<UserTotalDonate>();

    public Task<Reply<List<TotalDonateLvl>>> GetTotalDonateRewards() => Run(PurchaseTotalScripts.GetRewards).Read<List<TotalDonateLvl>>();

    /// <summary>The message lists the instances of tuning parts, each at its reward's place, with "_" between them.</summary>
    public Task<Reply<UserTotalDonate>> TakeReward(int id) => Once(PurchaseTotalScripts.TakeReward, new(id)).Read<UserTotalDonate>();

    /// <summary>US dollars.</summary>
    public Task<Reply<float>> GetTotalDonateValue() => Run(PurchaseTotalScripts.GetValue).Read<float>();
}

public sealed class DailyRewardApi
{
    public Task<Reply<DailyRewardUserData>> GetDailyRewardUserData() => Run(DailyRewardScripts.GetUserData).Read<DailyRewardUserData>();

    public Task<Reply<List<DailyReward>>> GetDailyRewardData() => Run(DailyRewardScripts.GetData).Read<List<DailyReward>>();

    /// <summary>When the player has it already, the message tells its worth, which he gets in its place.</summary>
    public Task<Reply<DailyRewardUserData>> TakeReward() => Once(DailyRewardScripts.TakeReward).Read<DailyRewardUserData>();
}

public sealed class RouletteApi
{
    public Task<Reply<RouletteConfigs>> GetRouletteConfig() => Run(RouletteScripts.GetConfig).Read<RouletteConfigs>();

    public Task<Reply<RouletteUserDetail>> GetUserData() => Run(RouletteScripts.GetUserData).Read<RouletteUserDetail>();

    /// <summary>The server draws the slot.</summary>
    /// <param name="slotId">What the game expects.</param>
    /// <param name="request">The same for the same spin, when it is asked for again because no answer came.</param>
    public Task<Reply<SpinResponse>> Spin(string id, int slotId, string? request = null) =>
        Run(RouletteScripts.Spin, new(id, slotId), request).Read<SpinResponse>();
}

public sealed class ClickerApi
{
    public Task<Reply<ClickerPlayerData>> GetPlayerData() => Run(ClickerScripts.GetUserData).Read<ClickerPlayerData>();

    public Task<Reply<ClickerData>> GetData() => Run(ClickerScripts.GetData).Read<ClickerData>();

    public Task<Reply<ClickerPlayerData>> UpdateData(int sessionClickCount, string? request = null) =>
        Run(ClickerScripts.UpdateUserData, new(sessionClickCount), request).Read<ClickerPlayerData>();
}
