using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Garage.Showroom;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>What the club gives its members, and the way into it.</summary>
[OnScreens(ScreenId.ClubMembership)]
public sealed class ClubScreen : Component
{
    private Label status = null!;
    // How many more cards a member can keep: by now, and after enough weeks.
    private Label places = null!;
    private Progress bar = null!;
    private Component awards = null!, offer = null!, member = null!, drone = null!;

    protected override void OnWake()
    {
        this.Holds(ShopGround.Lay(this), Row(32, across: Align.Stretch, name: "Club").Fill(0, 24).Holds(
            Benefit("clubCar", Icon.Car).Share(1.2f).Holds(Area(name: "Car").Grow().Holds(
                RewardTile.Make(new Reward(RewardKind.CarPack, OrvoSettings.Economy.Rewards.Membership.carPack), 520, 420).Pin(Place.Middle)),
                drone = Button(" ", static () => UiController.instance?.SwitchScreen(ScreenId.ClubDrone), "clubDrone").Says("screenClubDrone")),
            Column(24, name: "More").Share(1.6f).Holds(
                Benefit("clubWeekly", Icon.Calendar).Grow().Holds(awards = Row(20, along: Align.Middle, name: "Awards").Grow()),
                Benefit("clubPlaces", Icon.Card).Holds(Row(20).Holds(bar = Progress(0, Theme.Premium, 20).Grow(), places = Text())),
                Benefit("clubPaint", Icon.Brush),
                offer = Row(24, (32, 20), name: "Offer").OnPanel().Holds(
                    Column(2).Grow().Holds(Text().Says("clubOffer"), Text(size: Theme.Small, color: Theme.Muted).Says("noMoneyTaken")),
                    BuyButton()),
                member = Row(24, (32, 20), name: "Member").OnPanel().Holds(Sign(Icon.Check, Theme.Title, Theme.Good), status = Text(size: Theme.Caption).Grow()))));
        awards.Holds([.. OrvoSettings.Economy.Rewards.Membership.wAwards.Select(static award => RewardTile.Make(new CurrencyAmount(award.currency, award.amount), 200, 190))]);
        Passes.MembershipChanged.RefreshWhileShown(this, UpdateUI);
    }

    protected override void OnEnabled()
    {
        ClubMembershipManager.NoteVisit();
        // The player may have closed the award's window before without taking it.
        if (Passes.Now.Membership is { canRecievedAward: true }) WeeklyAwardPanel.Open();
    }

    /// <summary>A button that names the price of a membership and buys one.</summary>
    internal static Button BuyButton(Action? bought = null)
    {
        var price = ShopPrice.OfMoney((int)(OrvoSettings.Economy.Product(Tokens.Membership)!.Price * 100), discount: 0).Now;
        return MainButton(price, async () =>
        {
            if (await MoneyShop.Offer(Tokens.Membership)) bought?.Invoke();
        }, "buySubscription");
    }

    private void UpdateUI()
    {
        var (own, placesByWeeks) = (Passes.Now.Membership, OrvoSettings.Instance.playerItemsLimitTable);
        var weeks = Math.Clamp(own?.weeks ?? 0, 0, placesByWeeks.Length);
        var now = weeks == 0 ? 0 : placesByWeeks[weeks - 1];
        (bar.Value, places.Text) = (now / (float)placesByWeeks[^1], $"+{now} / +{placesByWeeks[^1]}");
        // Members can buy more time, unless offers for money are hidden.
        offer.Object.Active = !ClubMembershipManager.IsMember || MoneyOffers.AreShown;
        member.Object.Active = drone.Object.Active = ClubMembershipManager.IsMember;
        if (IsoDate.Read(own?.dateTo) is { } end)
            status.Text = string.Format(LocalizationService.Instance.GetTextByKey("clubUntil"), end.ToTimerText());
    }

    private static Flow Benefit(string text, string sign) => Column(16, (32, 24), name: text).On(Theme.Raised, Theme.PanelRadius, 2)
        .With(static card => card.Object.Get<Image>()!.Bottom = Color.Lerp(Theme.Raised, Theme.Premium, 0.16f))
        .Holds(Row(16).Holds(Sign(sign, Theme.Caption, Theme.Premium), Text().Wrapped().Says(text).Grow()));
}

/// <summary>Invites to the club, over the garage.</summary>
internal static class ClubBanner
{
    public static void Open() => Overlay.Open("screenClub", 1080, static close =>
    [
        Row(20, along: Align.Middle).Holds(
        [
            RewardTile.Make(new Reward(RewardKind.CarPack, OrvoSettings.Economy.Rewards.Membership.carPack), 380, 260),
            .. OrvoSettings.Economy.Rewards.Membership.wAwards
                .Select(static award => RewardTile.Make(new CurrencyAmount(award.currency, award.amount), 180, 260)),
        ]),
        Text(align: Align.Middle).Wrapped().Says("clubOffer"),
        Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says("noMoneyTaken"),
        ClubScreen.BuyButton(close),
    ]);
}

/// <summary>Hands over the awards of the weeks that have passed.</summary>
internal static class WeeklyAwardPanel
{
    private static Component? open;

    public static void Open()
    {
        if (open.Alive() is not null || Passes.Now is not { Membership: { } own, MembershipAward: { } awards }) return;
        var places = ClubMembershipManager.PlacesToCome(own);
        open = Overlay.Open("clubAward", 900, close =>
        [
            Row(20, along: Align.Middle).Holds(
                [.. awards.wAwards.Select(award => RewardTile.Make(new CurrencyAmount(award.currency, award.amount * own.missedPeriodCount)))]),
            places > 0 ? Text(string.Format(LocalizationService.Instance.GetTextByKey("clubMorePlaces"), places), align: Align.Middle) : null,
            MainButton(" ", async () =>
            {
                if (await ClubMembershipManager.GetWeeklyAwards()) close();
            }, "takeWeekly").Says("takeReward"),
        ]);
    }
}
