using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Shell.Promotion;

/// <summary>
/// Asks a player who has had a good time what he thinks of the game: three times at most, some hours apart, and never again once he has answered.
/// </summary>
public sealed partial class RateController : Component
{
    // The server knows the reward for an opinion by this name, and the answers are reported under it.
    private const string Review = "Review";
    private const string LaterCountKey = "laterReviewNumber";
    private const string RefusedKey = "dontAskReview";
    private const int BestRate = 5;

    // The stars that the player has given; reports say five until he has chosen.
    private int rate = BestRate;

    /// <summary>The server has noted the player's opinion, and paid for it.</summary>
    public static bool AlreadyReview => Bonuses.Now.Subscriptions.GetValueOrDefault(Review);

    /// <summary>Whether to ask the player now: he has neither answered nor refused for good, and has played enough since he put it off. If so, a new count begins.</summary>
    public static bool CanShow()
    {
        if (AlreadyReview || Store.Main.GetBool(RefusedKey)) return false;
        if (!HasPlayedEnough(Store.Main.GetInt(LaterCountKey), StatisticsManager.HoursSincePutOff ?? 0, TotalSeconds())) return false;
        StatisticsManager.ResetLocalStatistic();
        StatisticsManager.ResetGlobalStatistics(StatisticKeys.TOTAL_WINS);
        return true;
    }

    public void Show()
    {
        OpenPage(mainRateObj);
        Object.Active = true;
    }

    public void SetRate(int stars)
    {
        rate = stars;
        OpenPage(stars == BestRate ? thankYouObj : feedbackObj);
    }

    public void ContinueGame() => Answer("ContinueGame", "ContinueGame");

    public void GoToMarketplace()
    {
        App.OpenPage(OrvoSettings.Instance.storePage);
        Answer("GoToMarketplace", "GoToMarketplace");
    }

    public void SendFeedback() => Answer("SendFeedback", feedbackIF.Text);

    public void Later()
    {
        Report("Later");
        StatisticsManager.PutOff();
        Store.Main.Set(LaterCountKey, Store.Main.GetInt(LaterCountKey) + 1);
        Object.Active = false;
    }

    public void DontAsk()
    {
        Report("DontAsk");
        Store.Main.Set(RefusedKey, true);
        Object.Active = false;
    }

    public void Cancel() => OpenPage(mainRateObj);

    /// <param name="timesPutOff">How often the player has answered "later".</param>
    /// <param name="hours">The time since he last did so.</param>
    private static bool HasPlayedEnough(int timesPutOff, double hours, int totalSeconds)
    {
        // Of free roam the longest visit counts, in seconds. What is counted globally is counted over all runs of the game, the rest in this one.
        const int Hour = 3600, HoursOfRest = 5;
        var roaming = Of(StatisticKeys.GetModeTimeInSessionKey(GameType.FreeRoam));
        return timesPutOff switch
        {
            0 => totalSeconds >= Hour && (roaming >= 600 || Of(StatisticKeys.TOTAL_WINS) >= 1),
            1 => hours >= HoursOfRest && (roaming >= 900 || Of(StatisticKeys.LEVEL_UP) >= 1 || Of(StatisticKeys.BUY_CAR) >= 1
                || Of(StatisticKeys.TOTAL_WINS, isGlobal: true) >= 2 || Of(StatisticKeys.TOTAL_MEDALS_IN_SESSION) >= 2),
            2 => hours >= HoursOfRest
                && (Of(StatisticKeys.TOTAL_GOLD_MEDAL_IN_SESSION) >= 1 || Of(StatisticKeys.TOTAL_WINS, isGlobal: true) >= 3 || roaming >= 1800),
            _ => false,
        };

        int Of(string key, bool isGlobal = false) => StatisticsManager.GetStatisticValue(key, isGlobal);
    }

    private static int TotalSeconds() => Social.Now.Statistics?.Statistics.Find(static statistic => statistic.StatisticName == "totaltime")?.Value ?? 0;

    private void Report(string answer) => PlayfabController.ReportAppMetricaEvent(Review, answer, rate);

    /// <summary>An answer that ends the asking for good.</summary>
    private void Answer(string answer, string detail)
    {
        Report(answer);
        if (detail.Length > 0) PlayfabController.WriteEvent($"review_{rate}", App.Version, detail);
        CheckOnServer().ByItself();
    }

    /// <summary>Closes the question, and has the server note the player's opinion. For the first one the player is paid.</summary>
    private async Task CheckOnServer()
    {
        Object.Active = false;
        if (AlreadyReview) return;
        var bonuses = Bonuses.Now;
        if (!await ServerApi.User.SetSubscriptions(Review).WithSign()) return;
        bonuses.Subscriptions[Review] = true;
        if (bonuses != Bonuses.Now) return;
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("awardClaimed"));
        PlayfabController.AddUserCurrency(Currency.GL, OrvoSettings.Instance.awardForReview);
    }
}
