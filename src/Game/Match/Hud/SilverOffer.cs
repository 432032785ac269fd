using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Promotion;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>Offers more silver for a video after a match, for some seconds and some times a day.</summary>
public sealed class SilverOffer : Component
{
    private const string Placement = "silverAfterRace";
    /// <summary>US dollars.</summary>
    private const float LoyalBuyer = 20;

    private Image ProgressBar = null!;
    /// <summary>Seconds until the offer disappears.</summary>
    private float VideoDelayTime;

    /// <summary>The player has watched the video and got this much silver.</summary>
    public event Action<int>? Paid;

    /// <summary>Whether another video may pay today. A player who has bought much is shown fewer.</summary>
    /// <param name="purchases">US dollars, all told.</param>
    public static bool CanShowAds(WatchedVideoData watched, float purchases, DateTime now) =>
        watched.date.Date != now.Date || watched.watchedVideoCount < (purchases > LoyalBuyer ? 10 : 40);

    /// <summary>Shows the offer if there is a video to watch. After some seconds the offer disappears by itself.</summary>
    public void Begin()
    {
        VideoDelayTime = OrvoSettings.Instance.VideoDelayTime;
        Object.Active = Current<IAdverts>.It is { IsRewardedLoaded: true }
            && CanShowAds(PlayfabController.GetWatchedVideoData(), Bonuses.Now.PurchaseTotal, DateTime.UtcNow);
    }

    internal static SilverOffer Make()
    {
        var made = Row(18, new Edges(20, 10, 12, 16), name: "Silver for a video").OnPanel().Hidden().Object.Add<SilverOffer>();
        return made.Holds(
            Sign(Icon.Video, Theme.Caption, Theme.Good),
            Text().Says("silverForVideo"),
            Title($"+{Currencies.Format(Currency.SL, OrvoSettings.Instance.silverBonusAfterRace)}", Theme.Caption),
            Button("", made.GetBonusSilverAfterRace, "Watch the video").Says("watch"),
            made.ProgressBar = Shape(Theme.Good, 2, "Time left").With(static bar => bar.Way = FillWay.Right).Height(6).Fill(top: Theme.Touch + 20));
    }

    protected override void OnFrame()
    {
        VideoDelayTime -= Clock.FrameTime;
        ProgressBar.Amount = VideoDelayTime / OrvoSettings.Instance.VideoDelayTime;
        if (VideoDelayTime <= 0) Object.Active = false;
    }

    private async Task GetBonusSilverAfterRace()
    {
        Object.Active = false;
        if (await ADS_Manager.Instance.ShowRewardedADS(Placement) is not { Label: nameof(Currency.SL) } reward) return;
        PlayfabController.ReportAppMetricaEvent("RewardVideoFinished", Placement, 1);
        PlayfabController.UpdateWatchedVideoData();
        Earnings.Now.Add(Currency.SL, reward.Amount);
        Earnings.Now.Send().ByItself();
        Paid?.Invoke(reward.Amount);
    }
}
