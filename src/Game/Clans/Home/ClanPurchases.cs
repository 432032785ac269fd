using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Clans.Home;

/// <summary>What a clan buys from its bank. When it fails, the buyer reads why.</summary>
internal static class ClanPurchases
{
    private static IClanService Clans => SocialServices.Now.Clan;
    private static ClanSoundsConfig Sounds => ClanViewConfig.Instance.Sounds;

    /// <summary>Buys the clan's next level.</summary>
    public static async Task BuyLevel(int level)
    {
        if (!await Buys(Clans.BuyLevel(level))) return;
        PlayfabController.ReportAppMetricaEvent("Clan", "BuyLevel", level);
        Celebrate(Sounds.LvlUp, NotificationType.LevelIncreased);
    }

    /// <summary>Buys one of a level's extras. A car and the mechanic are celebrated, more places for members are not.</summary>
    public static async Task BuyAccess(ClanLevelInfo offer)
    {
        if (!await Buys(Clans.BuyLevelAccess(offer.Parent!.Value, offer.Value)) || offer.Accesses is not [var access, ..]) return;
        switch (access.Type)
        {
            case AccessType.Car:
                PlayfabController.ReportAppMetricaEvent("Clan", "BuyAccess", access.Value);
                Celebrate(Sounds.BuyCars.GetValueOrDefault(access.Value!, Sounds.BuyCar), NotificationType.CarBought);
                break;
            case AccessType.Mechanic:
                PlayfabController.ReportAppMetricaEvent("Clan", "BuyAccess", nameof(AccessType.Mechanic));
                Celebrate(Sounds.BuyMechanic, NotificationType.MechanicUnlocked);
                break;
        }
    }

    /// <summary>Pays the mechanic for one more span of time.</summary>
    public static async Task ExtendMechanic() => await Buys(Clans.ExtendMechanicAccess());

    /// <returns>Whether the clan has it now.</returns>
    private static async Task<bool> Buys(Task<Result> asked)
    {
        var answer = await asked.WithSign();
        // That the player's role may not buy is said in the clan's own words. Told shows any other reason.
        if (answer.Error is not { ErrorCode: ErrorCode.NOT_ENOUGHT_PERMISSION }) return (await Task.FromResult(answer).Told()).IsSuccess;
        ClanNotice.Show(NotificationType.RaiseLevelLock);
        return false;
    }

    private static void Celebrate(string clip, NotificationType news)
    {
        SoundManager.instance?.PlayClip(clip);
        ClanNotice.Show(news);
    }
}
