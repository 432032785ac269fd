using Orvo.Game.Account;
using Orvo.Game.Data;

namespace Orvo.Game.Shell;

/// <summary>Whether the garage opens on the tasks of the day. While a test runs, some players never start there, and others only up to some level.</summary>
public static class DailyTasksABTest
{
    private const string TestId = "dailyTasksTest";
    private const int GroupNever = 0, GroupUntilLevel = 2;

    public static bool CanShowOnStart()
    {
        if (RemoteConfigProvider.GetConfig<DailyTasksTestConfig>() is not { Enabled: true } test) return true;
        // Lessons stand among the tasks, so a player who still has some starts there, whatever his group is.
        if (Journal.Now.Lessons.Any()) return true;
        return ABTestManager.Now.GetABTestStatus(TestId) switch
        {
            GroupNever => false,
            GroupUntilLevel => Passes.Now.CareerLevel < test.StopLevel,
            _ => true,
        };
    }
}
