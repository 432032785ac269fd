using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Progression;
using Orvo.Game.World.Seasonal;
using Orvo.Tests.Game.Account;
using Line = Orvo.Tests.Game.Account.Line;

namespace Orvo.Tests.Game.Activities;

/// <summary>Points for the season's event that are found on a map.</summary>
public sealed class SeasonTests : SignInWorld
{
    /// <summary>Whatever the level makes of each gain, and however often the line fails, the player has what he was shown.</summary>
    [Fact]
    public void The_server_credits_what_the_screen_has_shown_also_when_it_did_not_answer_at_first()
    {
        SignIn();
        backend.Player.Vip = new() { Experience = 0, Ends = DateTime.UtcNow.AddDays(1) };
        var level = Passes.Now.VipLevels![0];
        Passes.Now.Vip = new VIP { status = true };
        var season = EventActivitiesManager.Here;
        backend.Answer = static name => name.StartsWith("eventPass/addPointsForActivity", StringComparison.Ordinal) ? Line.Failure(BackendErrorCode.ServiceUnavailable) : null;
        season.AddSeasonPoints(3, SeasonPointsSource.SnowMan);
        Assert.Equal((int)MathF.Round(3 * level.eventPointsCoef), season.CollectedInSession);
        PlaySeconds(11);
        for (var i = 0; i < 5; i++) season.AddSeasonPoints(5, SeasonPointsSource.ChristmasTree);

        // He leaves the map before the server is back.
        var shown = season.CollectedInSession;
        season.Object.Destroy();
        backend.Answer = static _ => null;
        PlayUntil(static () => Earnings.Now.EventPoints is (0, 0));
        Assert.Equal(shown, EventService.CurrentPoints);
    }
}
