using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Progression;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Progression;

public sealed class EventServiceTests : SignInWorld
{
    [Theory]
    [InlineData(80, 0, 50, 20)]
    [InlineData(100, 0, 50, 0)]
    [InlineData(120, 0, 50, 0)]
    [InlineData(100, -1, 50, 50)]
    public void A_day_brings_only_so_many_points(int earned, int daysAgo, int more, int counted)
    {
        Assert.False(EventService.CanEarnPoints(more, out _));
        var season = new EventDetail { Event = SpecialEvent.BeachParty, EndDate = DateTime.UtcNow.AddDays(9), DailyPointsLimit = 100 };
        Passes.Now.EventPasses = new() { EventPass = [season] };
        Passes.Now.EventPass = new() { Event = SpecialEvent.BeachParty, EarnedPointsPerDay = earned, PointsDate = DateTime.UtcNow.AddDays(daysAgo) };
        Assert.Equal(counted > 0, EventService.CanEarnPoints(more, out var available));
        Assert.Equal(counted, available);
    }

    [Fact]
    public void Points_found_on_a_map_count_at_once()
    {
        // The player's clock is an hour late.
        backend.Ahead = TimeSpan.FromHours(1);
        SignIn();
        Assert.True(EventService.TryGetCurrentEventDetail(out var running));
        Assert.Equal(running.EndDate, DateTime.UtcNow.AddHours(1) + EventService.TimeToEnd, TimeSpan.FromSeconds(10));
        Assert.True(Answered(EventService.AddPoint(7)));
        Assert.Equal((7, 7), (EventService.CurrentPoints, Answered(ServerApi.EventPass.GetUserData()).Data.CurrentPoints));
    }
}
