/*
 * Shows the VIP levels as a strip of cards above a status row with the time left and a button that
 * buys more. OnWake builds both, Open fills the strip from Targets and the player's experience,
 * and OnEnabled starts the countdown. ShowStatus renews the button and the strip, on enabling and
 * whenever Passes.VipChanged is raised. UpdateVIP asks the player, then the server, and stores the
 * answer in the passes. VipCard draws one level and is filled again by each call of Show.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Progression.EventPasses;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>VIP time: what each level brings, how far the player is, how long it lasts, and the way to buy more.</summary>
[OnScreens(ScreenId.Vip)]
public sealed class VipScreen : Component, IScreenPart
{
    private AwardStrip<VipCard> levels = null!;
    private Label status = null!;
    private Button updateVIPButton = null!;

    private static VIP? Vip => Passes.Now.Vip;

    /// <summary>The experience at which each level begins.</summary>
    private static long[] Targets
    {
        get
        {
            var sum = 0L;
            // A running total, so the order of VipLevels matters: required experience of 100, 200
            // and 300 gives 100, 300 and 600. Without levels the list is empty.
            return [.. (Passes.Now.VipLevels ?? []).Select(level => sum += level.requiredExp)];
        }
    }

    public void Open(ScreenVisit visit) => levels.Show(Targets, (long)(Vip?.totalExperience ?? 0));

    protected override void OnWake()
    {
        // A card finds its level by its step in VipLevels, so Targets must keep one entry for each
        // level, in the same order. The marker shows only while VIP is off and the level reached
        // by buying would multiply event points by more than 1.
        this.Holds(ShopGround.Lay(this), Column(28, name: "Vip").Fill(0, 20).Holds(
            levels = AwardStrip.Make(VipCard.Make, static (card, step) => card.Show(Passes.Now.VipLevels![step]), 420, "Levels").Grow()
                .With(static strip => (strip.Color, strip.Unit) = (Theme.Gold, Texts("experienceShort"))),
            Row(24, (32, 20), name: "Status").OnPanel().Holds(
                Sign(Icon.Star, Theme.Title, Theme.Gold),
                status = Text(size: Theme.Caption, name: "vipStatusText").With(static text => text.FixedDigits = true).Grow(),
                EventMarker.Make("moreEventPoints", static () => Vip is { status: false } vip && LevelAfterPurchase(vip) is { eventPointsCoef: > 1 }),
                updateVIPButton = MainButton(" ", UpdateVIP, "updateVIPButton"))));
        Passes.VipChanged.Add(this, ShowStatus);
    }

    protected override void OnEnabled()
    {
        ShowStatus();
        StartRoutine(CountDown());
    }

    /// <summary>
    /// Works on a throwaway VIP, so the player's own experience stays as it is. With 900 points and
    /// 200 for a purchase, it looks up the level for 1100.
    /// </summary>
    private static VIPLevel? LevelAfterPurchase(VIP vip) => new VIP { totalExperience = vip.totalExperience + (ulong)OrvoSettings.Economy.Vip.Experience }.GetVIPLevel();

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private IEnumerator CountDown()
    {
        while (true)
        {
            // Worked out anew from the end date each second, so delays between the steps do not
            // add up. A missing end and one that has passed both read as not active.
            status.Text = Passes.Now.VipEnd is { } end && end - OnlineServices.Now is { Ticks: > 0 } left ? $"{Texts("vipActive")} {Write(left)}" : Texts("vipNotActive");
            yield return Wait.RealSeconds(1);
        }
    }

    // VIP time is paid for, so beside the days it also tells the hours.
    private static string Write(TimeSpan left) =>
        left.ToTimerText(useOnlyHour: false) + (left.Days > 0 && (left + DateTimeExtensions.JustBegun).Hours is > 0 and var hours ? $" {hours} {Texts("hoursShort")}" : "");

    private void ShowStatus()
    {
        // Without a VIP record or a price, the button and the strip stay as they were.
        if (Vip is not { vipPrice: { } price } vip) return;
        updateVIPButton.Text = string.Format(Texts(vip.status ? "updateVIP" : "buyVIP"), OrvoSettings.Economy.Vip.Days, $"{NumberFormatter.NiceNumber(price.amount)} <sprite={price.currency}>").Agree();
        levels.MoveTo((long)vip.totalExperience);
        levels.Refresh();
    }

    private async Task UpdateVIP()
    {
        if (Vip is not { vipPrice: { } price } vip) return;
        if (!await Deal.Agrees(this, vip.status ? "vipUpdateQuestion" : "vipActivateQuestion", new Price(price.currency, price.amount))) return;
        // Taken before the request, so that the answer goes to the passes for which it was made,
        // even if Passes.Now is another object by then.
        var passes = Passes.Now;
        // No answer, or one without success, leaves the passes untouched and reports no purchase.
        if (await ServerApi.VIP.UpdateVIP(forTask: false).Told() is not { Success: true } bought) return;
        passes.Vip = bought.Data;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.getCrownClip);
        // Level ids count from 0, which also stands in here when no level is found.
        var level = bought.Data.GetVIPLevel(passes.VipLevels)?.id ?? 0;
        PlayfabController.ReportAppMetricaEvent("BuyVIP", "level", level);
        PlayfabController.WriteEvent("BuyVIP", "level", $"{level}");
        // A higher level may bring another task.
        await PlayfabController.instance!.Refresh(PlayfabController.instance.GetTasks);
    }
}

/// <summary>What one VIP level brings.</summary>
internal sealed class VipCard : Component
{
    private Label title = null!;
    private Flow rewards = null!;
    private Image back = null!;
    private Group look = null!;

    public static VipCard Make()
    {
        var card = Column(20, (28, 24), name: "Level").OnCard();
        var made = card.Object.Add<VipCard>();
        (made.back, made.look) = (card.Object.Get<Image>()!, card.Object.Add<Group>());
        card.Holds(made.title = Title(size: Theme.Title, color: Theme.Gold), made.rewards = Column(14, name: "Rewards"));
        return made;
    }

    public void Show(VIPLevel level)
    {
        var texts = LocalizationService.Instance;
        // Without VIP the left side is null and equals no id, so the card is drawn dimmed.
        var isCurrent = Passes.Now.Vip?.GetVIPLevel()?.id == level.id;
        title.Text = $"VIP {level.id + 1}";
        look.Alpha = isCurrent ? 1 : 0.6f;
        (back.Edge, back.Border, back.Bottom) = (isCurrent ? Theme.Gold : Theme.Line, isCurrent ? 4 : 2, Color.Lerp(Theme.Raised, Theme.Gold, isCurrent ? 0.3f : 0.08f));
        // Show can run again on the same card, and the old lines would otherwise stay above the
        // new ones.
        rewards.Object.DestroyChildren();
        rewards.Holds(
            More("<sprite=SL>", "vipReward_0", level.currencyCoef),
            Passes.Now.RunningEvent is null ? null : More("", "vipReward_event", level.eventPointsCoef),
            More("", "vipReward_1", level.experienceCoef),
            Less("vipReward_2", level.repairCoef),
            Less("vipReward_3", level.oilAndTirCoef),
            level.extraTasksCount > 0 ? Line($"+{level.extraTasksCount}", texts.GetTextByKey("vipReward_4")) : null);

        // A factor of 1 changes nothing and gives no line; 1.25 reads as +25%. Trimming drops the
        // space left by an empty icon.
        Flow? More(string icon, string key, float factor) => factor == 1 ? null : Line($"+{MathF.Round((factor - 1) * 100)}%", $"{icon} {texts.GetTextByKey(key)}".TrimStart());
        // Here a smaller factor is the gain: 0.8 reads as -20%. Rounding is needed because 1 - 0.8
        // in floats falls just short of 0.2.
        Component? Less(string key, float factor) => factor == 1 ? null : Line($"-{MathF.Round((1 - factor) * 100)}%", texts.GetTextByKey(key));
    }

    /// <summary>
    /// The fixed width of the amount makes the texts of all lines begin at the same place.
    /// </summary>
    private static Flow Line(string amount, string what) => Row(14).Holds(
        Title(amount, Theme.Caption, Theme.Good).Width(124), Text(what, Theme.Small + 2).Wrapped().Grow());
}
