using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Shell.SidePanels;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Showroom;

/// <summary>How the shop marks a car that is won and not sold, and the screen to which it leads the player for it.</summary>
public sealed record CarPrize(CarFilterType Filter, LockedBy Giver, Action<ShopOffer> Lead)
{
    private const float LongMessageSeconds = 6;

    private static readonly Dictionary<CarPackData.CarPackGroup, CarPrize> All = new()
    {
        [CarPackData.CarPackGroup.BattlePass] = new(CarFilterType.Season, LockedBy.RacePass,
            static offer => UiController.instance?.ShowBattlePassDonateOffer(offer.Id)),
        [CarPackData.CarPackGroup.ClubMembership] = new(CarFilterType.Unique, LockedBy.Club, static _ => Go(ScreenId.ClubMembership)),
        [CarPackData.CarPackGroup.DailyReward] = new(CarFilterType.Unique, LockedBy.DailyReward, static _ => Go(ScreenId.DailyReward)),
        [CarPackData.CarPackGroup.TotalDonate] = new(CarFilterType.Unique, LockedBy.Purchases, static _ => MessageBroker.Default.Publish(new OpenTotalDonateRequested())),
        [CarPackData.CarPackGroup.Event] = new(CarFilterType.Event, LockedBy.Event, LeadToEvent),
        [CarPackData.CarPackGroup.Clan] = new(CarFilterType.Unique, LockedBy.Clan,
            static offer => UiController.instance?.SwitchScreen(ScreenId.ClanCar, offer.Model)),
        [CarPackData.CarPackGroup.RouletteNew] = new(CarFilterType.Unique, LockedBy.Roulette,
            static offer => RouletteDoor.Open(RouletteDoor.GiverOf(offer.Id)?.id ?? "")),
    };

    public PrizeMark Mark => PrizeMark.Of(Giver);

    /// <summary>None for packs that are sold.</summary>
    public static CarPrize? Of(CarPackData? pack) => pack is null ? null : All.GetValueOrDefault(pack.group);

    /// <summary>When the event ends that gives this car now; none when it does not run.</summary>
    public static DateTime? EndOfEvent(ShopOffer offer) =>
        Passes.Now.RunningEvent is { } running && running.Event == offer.Pack!.specialEvent ? running.EndDate : null;

    /// <summary>The race-pass points at which the running season gives this car; none when it does not.</summary>
    public static int? RacePassPoints(ShopOffer offer) =>
        Passes.Now.RacePassSeason is { } season && season.TryFindAward(offer.Id, out var level, out _) ? season.targetEP[level] : null;

    private static void LeadToEvent(ShopOffer offer)
    {
        if (EndOfEvent(offer) is not null) Go(ScreenId.EventPass);
        else AnimationManager.instance?.ShowPopUpMessage(PrizeMark.TellOver(offer.Pack!.specialEvent), LongMessageSeconds);
    }

    private static void Go(int screen) => UiController.instance?.SwitchScreen(screen);
}
