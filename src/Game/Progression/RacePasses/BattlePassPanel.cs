using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.RacePasses;

/// <summary>The season's awards, how many points the player has, and how long there is left.</summary>
[OnScreens(ScreenId.RacePass)]
public sealed class BattlePassPanel : Component, IScreenPart, IRenews
{
    private AwardStrip<AwardPair> strip = null!;
    private Label season = null!, time = null!, today = null!;
    private Progress day = null!;
    private Component running = null!, pause = null!, offer = null!;
    private Label pauseText = null!;
    private ScreenGround ground = null!;
    private PassLook look = new();
    private string shownSeason = "";

    /// <param name="visit">May name an award to look for.</param>
    public void Open(ScreenVisit visit)
    {
        if (BattlePassManager.Track is not { } track) return;
        shownSeason = track.Season.id;
        strip.Show([.. track.Season.targetEP.Select(static target => (long)target)], track.Points);
        if (visit.Payload is { Length: > 0 } item && track.Season.TryFindAward(item, out var step, out _)) strip.ScrollTo(step);
    }

    protected override void OnWake()
    {
        this.Holds(
            running = Column(Theme.Gap, name: "Race pass").Fill().Holds(
                Row(24, (28, 12), name: "Season").OnPanel().Height(PassOffer.HeadHeight).Holds(
                    Column(2, along: Align.Middle).Width(420).Holds(season = Title(size: Theme.Caption), time = Text(size: Theme.Small, color: Theme.Muted)),
                    Column(8, along: Align.Middle).Grow().Holds(today = Text(size: Theme.Small), day = Progress(0)),
                    IconButton(Icon.Info, static () => UiController.instance?.SwitchScreen(ScreenId.RacePassRules), "Rules"),
                    offer = PassOffer.Make(Tokens.RacePass, "premiumRacePass")),
                AwardPair.Room(strip = AwardStrip.Make(AwardPair.Make, Fill, AwardPair.Width))),
            pause = Column(20, 60, Align.Middle, name: "Pause").OnPanel().Width(820).Pin(Place.Middle).Holds(
                Sign(Icon.Flag, Theme.Big, Theme.Event), pauseText = Title(size: Theme.Caption, align: Align.Middle).Wrapped()));
        ground = Object.Add<ScreenGround>();
        strip.MarkAt = 0.5f;
        strip.Unit = OrvoSettings.Instance.GetCurrencyVisual(nameof(Currency.EP)).IconCode;
        Passes.RacePassChanged.RefreshWhileShown(this, Refresh);
        Purse.Changed.RefreshWhileShown(this, Refresh);
        MoneyOffers.Changed.RefreshWhileShown(this, Refresh);
        LocalizationService.Instance.OnChangeLocalization.RefreshWhileShown(this, Refresh);
    }

    protected override void OnEnabled() => StartRoutine(ShowTime());

    // The player may have bought one of the prizes elsewhere: its card then shows what he gets instead.
    public void Renew() => Refresh();

    private void Refresh()
    {
        var track = BattlePassManager.Track;
        (running.Object.Active, pause.Object.Active) = (track is not null, track is null);
        if (track is not { } now)
        {
            pauseText.Text = Say(BattlePassManager.NextSeason is null ? "bpSeasonEnded" : "bpSeasonSoon");
            return;
        }
        if (season.Text.Length == 0 || look != OrvoSettings.Instance.EventViewConfig.OfSeason(now.Season.number)) Dress(now.Season);
        // The season may have begun while this screen was open.
        if (shownSeason != now.Season.id) Open(default);
        season.Text = $"{Say("season")} {now.Season.number}";
        // A player who has reached the last step needs no more points.
        today.Object.Active = day.Object.Active = now.Level < now.Season.targetEP.Count;
        var earned = now.EarnedOn(OnlineServices.Now);
        today.Text = $"{Say("passPointsToday")} {earned} / {now.Season.epLimit}";
        day.RunTo(now.Season.epLimit > 0 ? earned / (float)now.Season.epLimit : 0);
        offer.Object.Active = !now.Status.premium && MoneyOffers.AreShown && BattlePassManager.HaveEnoughTimeToBuyItems;
        strip.Height(AwardPair.StripHeight(now.Status.premium)).MoveTo(now.Points);
        strip.Refresh();
    }

    // Each season has its colours.
    private void Dress(BattlePassSeason now)
    {
        look = OrvoSettings.Instance.EventViewConfig.OfSeason(now.number);
        (strip.Color, day.Color, season.Color) = (look.Main, look.Main, look.Main);
        ground.Show(look.Deep.WithAlpha(0.6f), look.Deep.WithAlpha(0.95f), $"PlacePictures/{look.Place}");
    }

    private IEnumerator ShowTime()
    {
        while (true)
        {
            if (BattlePassManager.Track is { } track && IsoDate.Read(track.Season.endDate) is { } end) time.Text = $"{Say("left")} {end.ToTimerText()}";
            yield return Wait.RealSeconds(1);
        }
    }

    private void Fill(AwardPair pair, int step)
    {
        if (BattlePassManager.Track is not { } track) return;
        pair.ShowOwners(track.Status.premium);
        Fill(pair.ForOwners, track, step, free: false);
        Fill(pair.ForAll, track, step, free: true);
    }

    private void Fill(AwardCard card, RacePassTrack track, int step, bool free)
    {
        var (award, state) = (track.AwardOf(free, step), track.StateOf(free, step));
        card.Show(award, state, $"{step + 1}", free ? strip.Color : Theme.Premium, state switch
        {
            AwardState.Ready => () => Take(card, award, step, free).ByItself(),
            AwardState.NeedsPass when offer.Object.Active => () => PassOffer.Point(offer),
            _ => null,
        });
    }

    private static async Task Take(AwardCard card, Reward award, int step, bool free)
    {
        if (!await BattlePassManager.TakeAward(free, step)) return;
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.taskComplete);
        if (!card.IsDestroyed) RewardFlight.Start(card, award);
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}

/// <summary>How points for the race pass are earned, and how many of them a day still brings.</summary>
[OnScreens(ScreenId.RacePassRules)]
public sealed class BattlePassRulesPanel : Component
{
    private Progress limitSlider = null!;
    private Label limitText = null!, renewed = null!;

    protected override void OnWake()
    {
        this.Holds(Column(28, (56, 44), name: "Rules").OnPanel().Width(1040).Pin(Place.Middle).Holds(
            Text().Wrapped().Says("passRules"),
            limitText = Title(size: Theme.Caption),
            limitSlider = Progress(0, height: 24),
            renewed = Text(size: Theme.Small, color: Theme.Muted)));
        Passes.RacePassChanged.RefreshWhileShown(this, Show);
    }

    protected override void OnEnabled() => StartRoutine(ShowTime());

    private IEnumerator ShowTime()
    {
        while (true)
        {
            renewed.Text = $"{LocalizationService.Instance.GetTextByKey("newDayIn")} {OnlineServices.Now.Date.AddDays(1).ToTimerText()}";
            yield return Wait.RealSeconds(1);
        }
    }

    private void Show()
    {
        if (BattlePassManager.Track is not { } track) return;
        var (texts, now, limit) = (LocalizationService.Instance, OnlineServices.Now, track.Season.epLimit);
        limitText.Object.Active = limitSlider.Object.Active = renewed.Object.Active = track.Level < track.Season.targetEP.Count;
        limitText.Text = $"{texts.GetTextByKey("passPointsToday")} {track.EarnedOn(now)} / {limit}";
        limitSlider.RunTo(limit > 0 ? track.EarnedOn(now) / (float)limit : 0);
    }
}
