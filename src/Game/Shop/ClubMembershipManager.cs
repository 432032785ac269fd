using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Progression.EventPasses;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Online;

namespace Orvo.Game.Shop;

/// <summary>
/// Keeps the club membership as the server has it while the player is in his garage: hands over its car and awards, and removes members' paint from
/// the car once the membership is over.
/// </summary>
public sealed class ClubMembershipManager : Component, IMembershipBanner
{
    private const int DaysAsNewcomer = 1;
    private const float SecondsOfMessage = 8;
    private const string SeenKey = "clubSeen";

    private static bool wasBannerShown;

    private bool isAsking;

    public static bool IsMember => Passes.Now.Membership?.status == true;

    private static DateTime? End => Passes.Now.Membership is { status: true } own ? IsoDate.Read(own.dateTo) : null;

    private static bool HasLookedIn => Store.Main.GetText(SeenKey, "") == Today;

    private static string Today => OnlineServices.Now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>The player has opened the club's screen: he is not invited again today.</summary>
    internal static void NoteVisit() => Store.Main.Set(SeenKey, Today);

    /// <summary>How many more cards the player can keep once he has taken the awards that wait.</summary>
    public static int PlacesToCome(ClubMembershipStatus membership)
    {
        int[] places = [0, .. OrvoSettings.Instance.playerItemsLimitTable];
        return At(membership.weeks + membership.missedPeriodCount) - At(membership.weeks);

        int At(int weeks) => places[Math.Clamp(weeks, 0, places.Length - 1)];
    }

    /// <summary>
    /// Offers the membership, once a run, when the player comes back to his garage. Not to members and newcomers, nor if he has opened the club's screen
    /// today, comes from a roulette or is about to be offered an event's pass.
    /// </summary>
    public void ShowBanner(bool isFirstEntry)
    {
        if (CarPark.Now.Cars.Count == 0 || PlayfabController.IsNewUser(DaysAsNewcomer) || EventBanner.IsDue || isFirstEntry) return;
        if (InPlaceSceneLoader.SourceSceneName == OrvoSettings.Instance.rouletteSceneName) return;
        UiController.instance?.Offer(static () => !IsMember && !HasLookedIn && MoneyOffers.AreShown && !wasBannerShown, static () =>
        {
            wasBannerShown = true;
            ClubBanner.Open();
        });
    }

    /// <summary>Takes the awards of all weeks that wait.</summary>
    public static async Task<bool> GetWeeklyAwards()
    {
        var passes = Passes.Now;
        var weeks = passes.Membership?.missedPeriodCount ?? 0;
        if (await ServerApi.ClubMembership.GetWeeklyAwards().Told() is not { Success: true } answer) return false;
        passes.Membership = answer.Data;
        if (passes != Passes.Now) return true;
        foreach (var award in passes.MembershipAward?.wAwards ?? []) RewardProvider.Receive(new CurrencyAmount(award.currency, award.amount * weeks));
        PlayfabController.ReportAppMetricaEvent("ClubMembership", "GetAwards", answer.Data.weeks);
        return true;
    }

    /// <summary>Asks the server how the membership stands, and takes what it gives with the answer.</summary>
    /// <param name="isBought">The player has just paid for membership, or for more of it, and waits for what it brings.</param>
    public async Task UpdateStatus(bool isBought = false)
    {
        if (isAsking) return;
        isAsking = true;
        var passes = Passes.Now;
        var known = passes.Membership;
        try
        {
            var answer = await ServerApi.ClubMembership.UpdateClubMembershipStatus();
            if (!answer) return;
            // The player may have taken his award meanwhile, which this answer does not know of.
            if (passes.Membership == known) passes.Membership = answer.Data;
            if (IsDestroyed || passes != Passes.Now) return;
            if (!answer.Data.status) ResetPremiumTuning();
            // The server grants the car in one answer only.
            if (answer.Data.isCarGrantNow) RewardProvider.AwaitPack();
            StartRoutine(HandOver(passes.Membership is { canRecievedAward: true }, answer.Data.isCarGrantNow, isBought));
        }
        finally
        {
            isAsking = false;
        }
    }

    protected override void OnWake()
    {
        Current<IMembershipBanner>.It = this;
        Door.Invite(ScreenId.ClubMembership, static () => !IsMember && !HasLookedIn, this);
        Door.Light(ScreenId.ClubMembership, static () => Passes.Now.Membership is { canRecievedAward: true }, this);
        Locks.Register(LockedBy.Club, static car => IsLocked(car) ? new ItemLock(LockedBy.Club) : null, this);
        MoneyShop.Bought.Add(this, product =>
        {
            if (product.Items.Contains(Tokens.Membership)) UpdateStatus(isBought: true).ByItself();
        });
        Identity.Loaded.Add(this, () => UpdateStatus().ByItself());
    }

    protected override void OnStart()
    {
        CarManager.instance?.OnCurrentCarChanged.Add(this, ResetPremiumTuning);
        if (Identity.Now.IsLoaded) UpdateStatus().ByItself();
        StartRoutine(ServerDate.Follow(static () => End, () => UpdateStatus()));
    }

    // The award first: its window would hide the car.
    private static IEnumerator HandOver(bool hasAward, bool hasCar, bool isBought)
    {
        if (!isBought && (hasAward || hasCar)) yield return UiController.instance?.QuietMoment();
        if (hasAward)
        {
            yield return Overlay.IsClear;
            // He may have taken it himself meanwhile.
            if (Passes.Now.Membership is { canRecievedAward: true }) WeeklyAwardPanel.Open();
        }
        if (!hasCar) yield break;
        yield return Overlay.IsClear;
        CarManager.instance?.CheckCarPackAfterPurchase().ByItself();
    }

    /// <summary>The car that members are given stays theirs when the membership ends, but is locked until they join again.</summary>
    private static bool IsLocked(string car) => !IsMember
        && CarPark.Now.Cars.GetValueOrDefault(car)?.pack is { } pack
        && OrvoSettings.Economy.Pack(pack)?.group == CarPackData.CarPackGroup.ClubMembership;

    private static void ResetPremiumTuning()
    {
        if (Passes.Now.Membership is { status: false } && CarManager.instance?.currentCar is { } car && CarPark.Now.Tuning.GetValueOrDefault(car.carId) is { } tuning
            && WearsMembersLook(tuning)) ResetPremiumTuning(car).ByItself();
    }

    /// <summary>Whether a car has what only members may put on it: a paint of theirs, or tyre smoke that is not the plain kind.</summary>
    internal static bool WearsMembersLook(CarInstanceTuning tuning) =>
        tuning.cloud is { type: not 0 } || new[] { tuning.paint, tuning.bodyHood?.paint, tuning.discs?.front.paint, tuning.discs?.rear.paint }
            .Any(static paint => paint is not null && OrvoSettings.Economy.Services.IsForMembers(paint));

    private static async Task ResetPremiumTuning(CarInfo car)
    {
        var park = CarPark.Now;
        if (!await ServerApi.ClubMembership.ResetPremiumTuning(car.carId)) return;
        if (await ServerApi.Cars.Tuning.GetCarTuning(car.carId) is not { Success: true } plain || park != CarPark.Now) return;
        park.Keep(car.carId, plain.Data);
        if (CarManager.instance is { } garage && garage.currentCar == car) await garage.CreateCar(car);
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("clubLookGone"), SecondsOfMessage);
    }
}
