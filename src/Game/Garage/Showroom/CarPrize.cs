using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Showroom;

/// <summary>How the shop marks cars that something else gives, and where it leads for them.</summary>
/// <param name="Text">The key of the prize's name, and with "Go" behind it of the way there.</param>
public sealed record CarPrize(CarFilterType Filter, string Text, string Sign, Color Color, Action<ShopOffer> Lead)
{
    private const float LongMessage = 6;

    private static readonly Dictionary<CarPackData.CarPackGroup, CarPrize> All = new()
    {
        [CarPackData.CarPackGroup.BattlePass] = new(CarFilterType.Season, "prizeRacePass", Icon.Flag, Theme.Event,
            static offer => UiController.instance?.ShowBattlePassDonateOffer(offer.Id)),
        [CarPackData.CarPackGroup.ClubMembership] = new(CarFilterType.Unique, "prizeClub", Icon.Star, Theme.Premium, static _ => Go(ScreenId.ClubMembership)),
        [CarPackData.CarPackGroup.DailyReward] = new(CarFilterType.Unique, "prizeDaily", Icon.Calendar, Theme.Info, static _ => Go(ScreenId.DailyReward)),
        [CarPackData.CarPackGroup.TotalDonate] = new(CarFilterType.Unique, "prizePurchases", Icon.Shop, Theme.Gold, static _ => Tell("prizePurchasesHow")),
        [CarPackData.CarPackGroup.Event] = new(CarFilterType.Event, "prizeEvent", Icon.Gift, Theme.Event, LeadToEvent),
        [CarPackData.CarPackGroup.Clan] = new(CarFilterType.Unique, "prizeClan", Icon.Shield, Theme.Good,
            static offer => UiController.instance?.SwitchScreen(ScreenId.ClanCar, offer.Model)),
        [CarPackData.CarPackGroup.RouletteNew] = new(CarFilterType.Unique, "prizeRoulette", Icon.Gift, Theme.Premium,
            static _ => SceneLoader.Open(OrvoSettings.Instance.rouletteSceneName)),
    };

    /// <summary>None for packs that are sold.</summary>
    public static CarPrize? Of(CarPackData? pack) => pack is null ? null : All.GetValueOrDefault(pack.group);

    /// <summary>When the event ends that gives this car now; none when it does not run.</summary>
    public static DateTime? EndOfEvent(ShopOffer offer) =>
        Current<IEventPass>.It is { } events && events.TryGetCurrentEventDetail(out var detail) && detail.Event == offer.Pack!.specialEvent
            ? detail.EndDate : null;

    /// <summary>The race-pass points at which the running season gives this car; none when it does not.</summary>
    public static int? RacePassPoints(ShopOffer offer) =>
        Passes.Now.RacePassSeason is { } season && season.TryFindAward(offer.Id, out var level, out _) ? season.targetEP[level] : null;

    private static void LeadToEvent(ShopOffer offer)
    {
        if (EndOfEvent(offer) is not null) Go(ScreenId.EventPass);
        else Tell("prizeEventOver");
    }

    private static void Go(int screen) => UiController.instance?.SwitchScreen(screen);

    private static void Tell(string key) => AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(key), LongMessage);
}
