using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Online;
using Orvo.Online.Backend;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>
/// A lucky charm on the dashboard: each tap brings a little silver, many bring it to the next level, and the last one brings a mask. Taps are counted here
/// and sent in bundles, one at a time; a bundle that was not answered is sent again as it was, even after the player has left the road.
/// </summary>
public sealed class ClickerButton : Component
{
    // So many taps are sent at once; fewer wait for more, unless the player can't go on tapping.
    private const int Bundle = 100;
    // The pause between two bundles is in seconds.
    private const float Size = 112, ReloadAlpha = 0.6f, Pause = 5;

    private Image progress = null!;
    private Image face = null!;
    private Label caption = null!;
    private Group look = null!;
    private int shownLevel = -1;
    private double nextTry;

    // The button is hidden until both of these are read, so they are there whenever it runs.
    private static ClickerData? Data => Bonuses.Now.Clicker;
    private static ClickerPlayerData? Own => Bonuses.Now.ClickerProgress;
    private static ClickerLevel Level => Data!.levels[Own!.level];
    private static int Unsent => Bonuses.Now.UnsentTaps;

    private bool IsComplete => Own!.level == Data!.levels.Count - 1 && Own.clicks >= Level.maxClick;
    private bool CanClick => !IsComplete && Own!.clicksToReload - Unsent > 0;

    /// <summary>Puts the button of the charm into the match, if there is one and the charm is in season.</summary>
    public static void Create()
    {
        if (UIObject.instance is not { } hud) return;
        var button = CardButton(name: "clicker", padding: 0).Size(Size, Size).Pin(Place.BottomLeft, -Size - 24, 12).Hidden();
        var made = button.Object.Add<ClickerButton>();
        var back = button.Object.Get<Image>()!;
        button.Object.Get<Flow>()!.Enabled = false;
        (back.Radius, back.Color, back.Edge) = (Size / 2, Theme.Panel, Theme.GlassEdge);
        button.Clicked.Add(_ => made.Tap());
        button.Tells("clickerTip");
        made.look = button.Object.GetOrAdd<Group>();
        hud.speedometr.Get<Rect>()!.Holds(button.QuietOnRoad(0.5f, 0.6f).Holds(
            made.progress = Shape(Color.White.WithAlpha(0), Size / 2, "Progress").Fill(4, 4, 4, 4)
                .With(static ring => (ring.Border, ring.Edge, ring.Way, ring.Amount) = (9, Theme.Gold, FillWay.Radial, 0)),
            made.face = Picture(null, 56, 56, "Face").Pin(Place.Middle, 0, 12),
            made.caption = Text(size: Theme.Small, align: Align.Middle).Pin(Place.Bottom, 0, 12)));
        hud.StartRoutine(made.Load());
    }

    protected override void OnWake() => App.Ending += Send;

    protected override void OnEnabled() => StartRoutine(ServerDate.Follow(static () => Own is { clicksToReload: < 1 } own ? own.timeToReload : null,
        static () => PlayfabController.instance!.GetClickerPlayerData()));

    protected override void OnFrame()
    {
        Show();
        if (Clock.RealTime >= nextTry && (Unsent >= Bundle || !CanClick || Own!.clicks + Unsent >= Level.maxClick)) Send().ByItself();
    }

    // Sends the taps that are left when the player leaves the road or closes the game there.
    protected override void OnDestroyed()
    {
        App.Ending -= Send;
        Send().ByItself();
    }

    private IEnumerator Load()
    {
        if (PlayfabController.instance is not { IsSignedIn: true } client) yield break;
        yield return client.Refresh(() => Task.WhenAll(client.GetClickerData(), client.GetClickerPlayerData()));
        if (!IsDestroyed && Data is { isActive: true } && Own is not null && !IsComplete) Object.Active = true;
    }

    private void Tap()
    {
        if (!CanClick) return;
        Bonuses.Now.UnsentTaps++;
        GameManager.Instance?.currentGameMode.AddFakeCurrency(Currency.SL, Level.rewardOnClick);
        UIObject.instance?.PlayButtonClip();
        face.Pulse(0.9f);
        var bonus = Title($"+{Level.rewardOnClick} <sprite=SL>", Theme.Normal).Shadowed().Pin(Place.Top);
        this.Holds(bonus);
        var aside = Draw.Float(-50, 50);
        Tween.Run(0.9f, t =>
        {
            bonus.RectOf().Position = new Vector2(aside * t, 120 * Ease.OutCubic(t));
            bonus.Color = Theme.Text.WithAlpha(1 - Ease.InCubic(t));
        }, bonus).InRealTime().Then(bonus.Object.Destroy);
    }

    private void Show()
    {
        if (shownLevel != Own!.level)
        {
            var visuals = OrvoSettings.Instance.clickerLevelVisuals;
            var visual = visuals[Math.Min(shownLevel = Own.level, visuals.Count - 1)];
            (face.Sprite, progress.Edge) = (Assets.Load<Sprite>(visual.sprite), visual.color);
        }
        progress.Amount = Math.Min(1, (Own.clicks + Unsent) / (float)Level.maxClick);
        look.Alpha = CanClick ? 1 : ReloadAlpha;
        var left = Own.timeToReload - OnlineServices.Now;
        caption.Text = IsComplete ? LocalizationService.Instance.GetTextByKey("clickerDone")
            : CanClick || left <= TimeSpan.Zero ? $"{LocalizationService.Instance.GetTextByKey("levelShort")} {Own.level + 1}" : $@"{left:mm\:ss}";
    }

    private async Task Send()
    {
        var bonuses = Bonuses.Now;
        if (Unsent == 0 || bonuses.AreTapsUnderway) return;
        // If an answer was lost, the server may have counted its taps. It recognises them by their request when they are sent again.
        var bundle = bonuses.UnansweredTaps ??= new(Unsent, BackendClient.NewRequest());
        var wasComplete = IsComplete;
        bonuses.AreTapsUnderway = true;
        var answer = await ServerApi.Clicker.UpdateData(bundle.Taps, bundle.Request);
        bonuses.AreTapsUnderway = false;
        nextTry = Clock.RealTime + Pause;
        // Taps that the server refuses are not sent again.
        if (answer || answer.Declined) (bonuses.UnansweredTaps, bonuses.UnsentTaps) = (null, bonuses.UnsentTaps - bundle.Taps);
        // The button is gone, and nobody else sends the taps that are left. The server counts only as many as a hand can do in the pause.
        if (IsDestroyed) Loop.Delay(Pause, () => (bonuses == Bonuses.Now ? Send() : Task.CompletedTask).ByItself("Taps"), PlayfabController.instance);
        if (!answer || bonuses != Bonuses.Now) return;
        var level = Own!.level;
        bonuses.ClickerProgress = answer.Data;
        if (Own.level > level) Report("levelUp", Own.level.ToString(CultureInfo.InvariantCulture));
        if (wasComplete || !IsComplete) return;
        Report("levelUp", "max");
        Report("receivedMask", "true");
        foreach (var part in Data!.rewardsForMaxLevel) RewardProvider.Receive(new Reward(RewardKind.SkinPart, part));

        // The statistics know the charm by this name.
        static void Report(string what, string value) => PlayfabController.ReportAppMetricaEvent("Hamster", what, value);
    }
}
