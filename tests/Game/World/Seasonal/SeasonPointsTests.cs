using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Progression;
using Orvo.Game.World.Seasonal;
using Orvo.Tests.Game.Account;
using Line = Orvo.Tests.Game.Account.Line;

namespace Orvo.Tests.Game.World.Seasonal;

/// <summary>Points for the season's event that are found on a map.</summary>
public sealed class SeasonPointsTests : SignInWorld
{
    [Fact]
    public void The_player_has_what_he_was_shown_though_the_server_was_silent_and_he_has_left_the_map()
    {
        SignIn();
        _ = EventKeeper.Instance;
        var season = EventActivitiesManager.Here;
        backend.Answer = static name => name.StartsWith("eventPass/addPointsForActivity", StringComparison.Ordinal) ? Line.Failure(BackendErrorCode.ServiceUnavailable) : null;
        season.AddSeasonPoints(10, SeasonPointsSource.SnowMan);
        // Meanwhile the points are sent for the first time, and refused.
        PlaySeconds(11);
        season.AddSeasonPoints(20, SeasonPointsSource.ChristmasTree);
        season.Object.Destroy();
        Assert.Equal((30, 0), (season.CollectedInSession, EventService.CurrentPoints));

        backend.Answer = static _ => null;
        PlayUntil(static () => Earnings.Now.EventPoints is (0, 0));
        Assert.Equal(30, EventService.CurrentPoints);
    }

    /// <summary>The server rounds the sum that it is told, not each gain.</summary>
    [Fact]
    public void VIP_players_and_those_who_reach_the_limit_of_the_day_are_shown_what_the_server_will_credit()
    {
        var level = new VIPLevel { eventPointsCoef = 1.5f };
        Assert.Equal((4, 8), (level.EventPointsFor(3), level.EventPointsFor(5)));
        (Passes.Now.Vip, Passes.Now.VipLevels) = (new VIP { status = true }, [level]);
        var season = EventActivitiesManager.Here;
        int[] gains = [3, 3, 5];
        foreach (var gain in gains) season.AddSeasonPoints(gain, SeasonPointsSource.Gift);
        Assert.Equal(level.EventPointsFor(gains.Sum()), season.CollectedInSession);

        Passes.Now.EventPasses = new() { EventPass = [new EventDetail { Event = SpecialEvent.BeachParty, EndDate = DateTime.UtcNow.AddDays(9), DailyPointsLimit = 20 }] };
        season.AddSeasonPoints(100, SeasonPointsSource.Gift);
        Assert.Equal(20, season.CollectedInSession);
    }

    [Fact]
    public void The_panel_adds_up_points_that_follow_soon_and_shows_the_sum_when_more_come_as_it_leaves()
    {
        var panel = CommonEventActivitiesUIView.Make(UIObject.Create());
        foreach (var sum in (int[])[10, 20, 30])
        {
            panel.NotifySeasonPointsCollected(10, SeasonPointsSource.None);
            PlaySeconds(2);
            Assert.Equal((sum, " +10"), (panel.Collected, panel.LastPoints));
        }
        PlaySeconds(2.5);
        panel.NotifySeasonPointsCollected(5, SeasonPointsSource.None);
        Assert.Equal((35, " +35"), (panel.Collected, panel.LastPoints));
        PlaySeconds(3.4);
        Assert.Equal(35, panel.Collected);
        PlaySeconds(4);
        Assert.Equal(0, panel.Collected);
    }

    [Fact]
    public void Points_that_come_while_something_lies_over_the_road_are_shown_when_it_is_gone()
    {
        var hud = UIObject.Create();
        var panel = CommonEventActivitiesUIView.Make(hud);
        hud.gameUI.Active = false;
        panel.NotifySeasonPointsCollected(10, SeasonPointsSource.None);
        hud.gameUI.Active = true;
        PlaySeconds(1);
        // Hiding the panel meanwhile, as by opening the settings, doesn't make it stay longer.
        Hide();
        PlaySeconds(2);
        Assert.Equal(10, panel.Collected);
        PlaySeconds(2.5);
        Hide();
        Assert.Equal(0, panel.Collected);

        void Hide() => (hud.gameUI.Active, hud.gameUI.Active) = (false, true);
    }
}
