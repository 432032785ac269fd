using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Match;
using Orvo.Game.Widgets;
using Orvo.Online;
using Task = System.Threading.Tasks.Task;

namespace Orvo.Game.Progression.RacePasses;

/// <summary>The race pass: credits the points that matches bring, hands out its awards, and follows its days and seasons.</summary>
public sealed class BattlePassManager : MonoSingleton<BattlePassManager>, IRacePass
{
    /// <summary>The pass is not sold any more when its season ends sooner than this: the player would hardly have any use for it.</summary>
    private static readonly TimeSpan LeastTimeToBuy = TimeSpan.FromMinutes(20);

    /// <summary>The running season and the player's place in it. None between two seasons, and while the next one has not been read.</summary>
    public static RacePassTrack? Track => Passes.Now is { RacePassSeason: { } season, RacePass: { } status } && status.id == season.id
        ? new RacePassTrack(season, status, Purse.Now[Currency.EP]) : null;

    public static bool IsBattlePassActive => Track is not null;

    /// <summary>The season that begins next; null if none is planned.</summary>
    public static BattlePassSeason? NextSeason => Passes.Now.RacePassSeasons
        .Where(static season => IsoDate.Read(season.startDate) > OnlineServices.Now).MinBy(static season => IsoDate.Read(season.startDate));

    public static bool HaveEnoughTimeToBuyItems => Track is { } track && IsoDate.Read(track.Season.endDate) - OnlineServices.Now >= LeastTimeToBuy;

    bool IRacePass.IsActive => IsBattlePassActive;

    int IRacePass.Level => Track?.Level ?? 0;

    int IRacePass.PointsLeft => Track is { } track ? Math.Max(0, track.Season.epLimit - track.EarnedOn(OnlineServices.Now) - Earnings.Now[Currency.EP]) : 0;

    /// <summary>Credits points, up to the limit of the day.</summary>
    /// <returns>False if the server has not answered: the points have to be reported again.</returns>
    public async Task<bool> EarnEP(int points, string request)
    {
        var passes = Passes.Now;
        if (Track is not { } track || track.EarnedOn(OnlineServices.Now) >= track.Season.epLimit) return true;
        var reply = await ServerApi.BattlePass.EarnEP(points, request);
        if (!reply.Success) return reply.Declined;
        var isNewDay = IsoDate.Read(reply.Data.dailyEPDate)?.Date != IsoDate.Read(track.Status.dailyEPDate)?.Date;
        var earned = reply.Data.dailyEarnedEP - (isNewDay ? 0 : track.Status.dailyEarnedEP);
        passes.RacePass = reply.Data;
        if (earned <= 0 || passes != Passes.Now) return true;
        PlayfabController.AddUserCurrency(Currency.EP, earned);
        PlayfabController.CountPastFeats();
        return true;
    }

    /// <summary>Takes an award and puts it where it belongs. If that is refused, the player is told why.</summary>
    public static async Task<bool> TakeAward(bool free, int step)
    {
        var passes = Passes.Now;
        if (Track is not { } track)
        {
            Tell("bpSeasonEnded");
            return false;
        }
        var award = (free ? track.Season.freeAwards : track.Season.premiumAwards)[step];
        if (award.type == BattlePassAwardType.CarPack && CarPark.Now.IsFull)
        {
            Tell(CarPark.Now.FullHint);
            return false;
        }
        var reply = await ServerApi.BattlePass.TakeAward(free, step).Told();
        if (!reply) return false;
        passes.RacePass = reply.Data;
        PlayfabController.ReportAppMetricaEvent("RacePass", free ? "TakeFreeReward" : "TakeVIPReward", step);
        if (passes == Passes.Now) Receive(award, reply.Message);
        return true;
    }

    protected override void OnWake()
    {
        base.OnWake();
        Current<IRacePass>.It = this;
    }

    protected override void OnEnabled() => StartRoutine(ServerDate.Follow(NextChange, Refresh));

    /// <summary>When the server will have something new to tell: a new day of points, the end of the season, the start of the next one.</summary>
    private static DateTime? NextChange()
    {
        if (!Identity.Now.IsLoaded) return null;
        // A season in which the player's own state was not read yet is due at once, because it has begun.
        if (Track is not { } track) return Passes.Now.RacePassSeason is { } missed ? IsoDate.Read(missed.startDate) : IsoDate.Read(NextSeason?.startDate);
        var end = IsoDate.Read(track.Season.endDate);
        var tomorrow = IsoDate.Read(track.Status.dailyEPDate)?.Date.AddDays(1);
        return tomorrow < end ? tomorrow : end;
    }

    private static async Task Refresh()
    {
        var account = PlayfabController.instance!;
        await account.GetBattlePassSeasons();
        await account.GetBattlePassStatus();
        // A new season begins with no points.
        await account.GetUserVirtualCurrency();
    }

    /// <param name="item">What the server has put into the inventory; empty if nothing.</param>
    private static void Receive(BattlePassAward award, string item)
    {
        switch (award.type)
        {
            case BattlePassAwardType.CarPack:
                // There is room for the car: with a full garage the award can't be taken.
                CarManager.instance?.CheckCarPackAfterPurchase().ByItself();
                break;
            case BattlePassAwardType.Item or BattlePassAwardType.SkinPart or BattlePassAwardType.Animation
                when item.Length == 0 && OrvoSettings.Economy.WorthOf(award) is { } worth:
                // The server has given no item because the player owns it: he gets its worth in money.
                PlayfabController.AddUserCurrency(worth.currency, worth.amount);
                break;
            default:
                RewardProvider.Receive(award, item);
                // A part is put at once on those of the player's cars that it is made for.
                if (award.type == BattlePassAwardType.Item) CarSkin.InstallItemOnUserCars(award.value).ByItself();
                break;
        }
    }

    private static void Tell(string key) => AnimationManager.ShowRefusal(LocalizationService.Instance.GetTextByKey(key));
}
