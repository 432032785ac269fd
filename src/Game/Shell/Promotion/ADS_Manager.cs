using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Game.Shell.Promotion;

/// <summary>What a watched advert has earned, by its place in the game. The server has the last word on what it is worth.</summary>
/// <param name="Label">The currency that is paid, or else the advert's place in the game.</param>
/// <param name="Amount">0 for adverts that pay a thing, such as a chest.</param>
public readonly record struct AdvertReward(string Label, int Amount);

/// <summary>Shows adverts, one at a time. Each request gets its own answer, once.</summary>
public sealed class ADS_Manager : MonoSingleton<ADS_Manager>, IAdverts
{
    private readonly Adverts service = new();

    /// <summary>The next advert is ready, and buttons for it can be pressed.</summary>
    public Signal RewardedAdLoaded => service.Loaded;

    /// <summary>An advert was watched to its end, whoever asked for it.</summary>
    public event Action<AdvertReward>? RewardedReceived;

    public bool IsRewardedLoaded => service.IsRewardedReady;

    /// <summary>Shows an advert that pays. Null if the player closes it early, if there is none to show, or while a match is looked for.</summary>
    /// <param name="id">What it pays for, such as a name in <see cref="AdvertPlacement"/>.</param>
    public async Task<AdvertReward?> ShowRewardedADS(string id)
    {
        // The advert would cover the beginning of the player's match.
        if (Current<IMatchSearch>.It?.Forbids() == true) return null;
        if (!IsRewardedLoaded)
        {
            AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("adsFail"));
            return null;
        }
        var begun = ServerApi.User.BeginAdvert(id);
        var isEarned = await service.ShowRewarded(id);
        await begun;
        PlayfabController.ReportAppMetricaEvent("ad_impression", "ad_format", "rewarded", "placement", id, "watched", isEarned);
        if (!isEarned) return null;
        var reward = WorthOf(id);
        RewardedReceived?.Invoke(reward);
        return reward;
    }

    public async Task<bool> ShowInterstitialADS()
    {
        var isShown = await service.ShowInterstitial();
        if (isShown) PlayfabController.ReportAppMetricaEvent("ad_impression", "ad_format", "interstitial");
        return isShown;
    }

    private static AdvertReward WorthOf(string id) => id switch
    {
        "silverAfterRace" => new(nameof(Currency.SL), OrvoSettings.Instance.silverBonusAfterRace),
        AdvertPlacement.Repair => new(id, 1),
        _ => new(id, 0),
    };

    protected override void OnWake()
    {
        base.OnWake();
        Current<IAdverts>.It = this;
        service.Showing += AdvertScreen.Open;
    }
}
