using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.Match;

// How long the player plays each kind of match.
public abstract partial class GameMode
{
    private const int SecondsBetweenLooks = 10;
    private const int SecondsBetweenReports = 300;
    private const int MinutesOfFirstGame = 30;

    /// <summary>Counts from the mode's first moment until the scene is left.</summary>
    private IEnumerator SpentTimeCheckRoutine()
    {
        var mode = Manager.currentGameType;
        var (key, isFirstGame, total) = ($"timeSpent{(int)mode}", IsFirstGame(Identity.Now.Profile?.Created, DateTime.UtcNow), 0);
        while (true)
        {
            yield return Wait.Seconds(SecondsBetweenLooks);
            total += SecondsBetweenLooks;
            StatisticsManager.RaiseStatisticValue(StatisticKeys.GetModeTimeInSessionKey(mode), total);
            var spent = Store.Main.GetInt(key) + SecondsBetweenLooks;
            Store.Main.Set(key, spent);
            if (spent % SecondsBetweenReports == 0)
            {
                PlayfabController.UpdatePlayerStatistics("totaltime", SecondsBetweenReports);
                PlayfabController.ReportAppMetricaEvent("Spent5Minutes", mode.ToString(), Scenes.Active.Name);
            }
            if (isFirstGame && total % 60 == 0 && total / 60 <= MinutesOfFirstGame)
                PlayfabController.ReportAppMetricaEvent("FirstGame", Scenes.Active.Name, mode.ToString(), total / 60);
        }
    }

    /// <summary>The account is new, and its player has not driven yet: his first minutes tell whether the game is understood.</summary>
    private static bool IsFirstGame(DateTime? created, DateTime now) =>
        created is { } since && now - since < TimeSpan.FromHours(1) && !PlayfabController.TryGetStatistic("totaldistance", out _);
}
