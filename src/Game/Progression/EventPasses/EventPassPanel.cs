using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>The running event: its levels, what they bring, and all ways to its points. Points since the last visit are counted up.</summary>
[OnScreens(ScreenId.EventPass)]
public sealed partial class EventPassPanel : Component, IScreenPart, IRenews
{
    /// <summary>Seconds for which the player sees his old points before the new ones are counted.</summary>
    private const float SecondsToPoints = 0.7f;

    private SpecialEvent shownEvent;
    private bool isCounting;

    private static EventViewConfig Config => OrvoSettings.Instance.EventViewConfig;

    /// <summary>The points that the player saw when he was here last.</summary>
    private int PrevPoints { get => Store.Main.GetInt("EventPoints_" + shownEvent); set => Store.Main.Set("EventPoints_" + shownEvent, value); }
    /// <summary>Whether he had the pass then.</summary>
    private bool HasPremiumPrev { get => Store.Main.GetBool("EventPrem_" + shownEvent); set => Store.Main.Set("EventPrem_" + shownEvent, value); }

    /// <param name="visit">May name a prize to look for.</param>
    public void Open(ScreenVisit visit)
    {
        if (!EventService.IsEventActive) return;
        var seen = Math.Min(PrevPoints, EventService.CurrentPoints);
        isCounting = true;
        strip.Show([.. EventService.Levels.Select(static level => (long)level.TargetPoints)], seen);
        points.Jump(seen);
        if (visit.Payload is { Length: > 0 } item && EventService.Levels.ToList().FindIndex(level => level.Rewards.Exists(reward => reward.Value == item)) is >= 0 and var step)
            strip.ScrollTo(step);
        After(SecondsToPoints, () =>
        {
            isCounting = false;
            ShowPoints();
        });
    }

    protected override void OnWake()
    {
        this.Holds(Layout());
        ground = Object.Add<ScreenGround>();
        strip.MarkAt = 0.5f;
        strip.Reached.Add(step =>
        {
            Sound.Play(Config.levelUpSfx);
            strip.CardOf(step)?.Pulse();
        });
        Passes.EventPassChanged.RefreshWhileShown(this, Refresh);
        // The levels that need the pass come and go with its offer, so the strip is filled anew.
        MoneyOffers.Changed.Add(this, () =>
        {
            if (!Running) return;
            Refresh();
            Open(default);
        });
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, Refresh);
        ADS_Manager.Instance.RewardedAdLoaded.RefreshWhileShown(this, Refresh);
    }

    protected override void OnEnabled() => StartRoutine(ShowTime());

    // The player may have bought one of the prizes elsewhere: its card then shows what he gets instead.
    public void Renew() => Refresh();

    private void Refresh()
    {
        var isRunning = EventService.TryGetCurrentEventDetail(out var running);
        (page.Object.Active, pause.Object.Active) = (isRunning, !isRunning);
        if (!isRunning)
        {
            shownEvent = SpecialEvent.None;
            pauseText.Text = EventService.TryGetNextEventDetail(out var next) ? $"{Say("eventSoon")} {next.StartDate.ToTimerText()}" : Say("eventOver");
            return;
        }
        if (shownEvent != running.Event)
        {
            shownEvent = running.Event;
            Dress();
            // The event may have begun while this screen was open.
            Open(default);
        }
        title.Text = Say(running.Event.ToString());
        how.Text = Say(EventService.HowKey(running.Event));
        watchAds.Object.Active = EventService.CanWatchAds;
        watchAds.Label!.Text = $"+{running.AdsPoints} {Say(EventService.AdsRewardCount == 0 ? "eventGift" : "eventAdvert")}";
        buyPoints.Object.Active = EventService.UnreachedLevels.Count > 0;
        offer.Object.Active = !EventService.HasPremium && MoneyOffers.AreShown;
        play.Object.Active = ModePlaces.Offered.Contains(GameType.Event);
        if (!isCounting) ShowPoints();
        strip.Refresh();
    }

    private void ShowPoints()
    {
        var now = EventService.CurrentPoints;
        strip.MoveTo(now);
        points.Value = now;
        PrevPoints = now;
        if (EventService.HasPremium && !HasPremiumPrev) Celebrate();
        HasPremiumPrev = EventService.HasPremium;
        Store.Main.Save();
    }

    private void Celebrate()
    {
        Sound.Play(Config.passUpgradeSfx);
        sparks.Burst();
        title.Pulse(1.3f);
    }

    private IEnumerator ShowTime()
    {
        while (true)
        {
            time.Text = EventService.IsEventActive ? $"{Say("left")} {EventService.TimeToEnd.ToTimerText(useOnlyHour: false)}" : "";
            yield return Wait.RealSeconds(1);
        }
    }

    private void Fill(AwardCard card, int step)
    {
        var level = EventService.Levels[step];
        var state = EventService.StateOf(level);
        // Although earned, a reward can be taken only when the bar has reached it.
        if (state == AwardState.Ready && !strip.IsReached(step)) state = AwardState.Ahead;
        card.Show(EventService.RewardOf(level), state, $"{Say("level")} {step + 1}", level.Premium ? Theme.Premium : strip.Color, state switch
        {
            AwardState.Ready => () => Take(card, level).ByItself(),
            AwardState.NeedsPass => static () => UiController.instance?.SwitchScreen(ScreenId.EventPassPurchase),
            _ => null,
        });
        card.Mark(null, string.Join("  ", level.Rewards.Skip(1).Select(static reward => RewardLook.Of(reward)).Select(static look => $"+{look.Amount} {look.Coin}")));
    }

    private async Task Take(AwardCard card, LevelDetail level)
    {
        if (await EventService.ClaimReward(level.Level) is not { } given) return;
        Sound.Play(Config.claimRewardSfx);
        if (!card.IsDestroyed) RewardFlight.Start(card, given.Select(static reward => (Reward)reward));
    }

    private void Play()
    {
        // The event's matches need a second player. Through the streets of a winter event a player can still drive alone.
        if (SoloPlay.IsAlone && EventMaps.SeasonOf(shownEvent) == GameEventType.Winter)
        {
            SoloPlay.Roam(Maps.Detroit);
        }
        else
        {
            RoomListController.instance?.SetGameType(GameType.Event);
            UiController.instance?.SwitchScreen(ScreenId.RoomList);
        }
        PlayfabController.ReportAppMetricaEvent("Event", "PlayPressed", "EventScreen");
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
