/*
 * Checks when reminders are planned and that one falling due during play appears on the screen.
 * The daily reward's time is computed from a given moment; the other tests change the player's
 * career and VIP state in Passes.Now and look at what NotificationManager has planned or what is
 * shown. Both fetch the manager before they change that state.
 */
using System.Diagnostics;
using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Reminders;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Shell;

public sealed class ReminderTests : FreshGame
{
    private static readonly DateTime Noon = new(2026, 12, 23, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// At 15:59 a waiting reward is announced the same day. A reward already taken, or the stroke
    /// of four itself, moves it to the next day.
    /// </summary>
    [Theory]
    [InlineData("15:59", true, 0)]
    [InlineData("15:59", false, 1)]
    [InlineData("16:00", true, 1)]
    public void The_reminder_of_the_daily_reward_comes_at_four_and_only_tomorrow_if_it_is_taken(string now, bool waits, int days) =>
        Assert.Equal(Noon.Date.AddDays(days).AddHours(16),
            NotificationManager.DailyRewardTime(Noon.Date + TimeSpan.Parse(now, CultureInfo.InvariantCulture), waits));

    [Fact]
    public void Players_are_reminded_from_the_fourth_level_on_and_once_of_each_thing()
    {
        var manager = NotificationManager.Instance;
        // Ten levels of 100 points: 299 is one short of the third step up, and 300 reaches the
        // fourth level.
        Passes.Now.CareerLevels = new CareerReward { freeRewards = [.. Enumerable.Range(0, 10).Select(static _ => new CareerLevel { levelUpPrice = 100 })] };
        Passes.Now.Career = new Career { totalExperience = 299 };
        Identity.Now.FinishLoading();
        Assert.Empty(manager.Planned);

        // The total is changed inside the same object, so planning is asked for by hand. Replacing
        // Vip below plans anew without that call.
        Passes.Now.Career.totalExperience = 300;
        manager.RegisterPushNotifications();
        // Four for players who stay away, and one for the daily reward.
        Assert.Equal(5, manager.Planned.Count);

        for (var i = 0; i < 2; i++)
            Passes.Now.Vip = new VIP
            {
                status = true,
                duration = (ulong)TimeSpan.FromDays(3).TotalMilliseconds,
                lastChangeTime = DateTime.UtcNow.ToString("o")
            };
        Assert.Equal(6, manager.Planned.Count);
        // VIP time that has run out brings no reminder.
        Passes.Now.Vip = new VIP { status = true, duration = 5, lastChangeTime = "2026-01-01T00:00:00Z" };
        Assert.Equal(5, manager.Planned.Count);
    }

    [Fact]
    public void A_reminder_that_falls_due_during_the_game_is_shown_at_the_bottom()
    {
        LocalizationService.Instance.Localization = "English";
        AnimationManager.Create();
        _ = NotificationManager.Instance;
        Passes.Now.CareerLevels = new CareerReward { freeRewards = [.. Enumerable.Range(0, 10).Select(static _ => new CareerLevel { levelUpPrice = 100 })] };
        Passes.Now.Career = new Career { totalExperience = 450 };
        RemindIn(3600);
        PlaySeconds(2);
        Assert.False(Eyes.See("Renew your VIP status"));
        RemindIn(1);
        // The due time follows the real clock, so the loop runs on real time, and gives up after
        // two minutes.
        for (var watch = Stopwatch.StartNew(); !Eyes.See("Renew your VIP status") && watch.Elapsed.TotalMinutes < 2;)
        {
            Play();
            Thread.Sleep(1);
        }
        Assert.True(Eyes.See("Renew your VIP status"));

        // The reminder comes a set number of hours before VIP ends. A duration of those hours plus
        // the seconds puts it that many seconds from now.
        static void RemindIn(double seconds) => Passes.Now.Vip = new VIP
        {
            status = true,
            duration = (ulong)TimeSpan.FromHours(OrvoSettings.Instance.vipEndsBeforeInHours).Add(TimeSpan.FromSeconds(seconds)).TotalMilliseconds,
            lastChangeTime = DateTime.UtcNow.ToString("o")
        };
    }
}
