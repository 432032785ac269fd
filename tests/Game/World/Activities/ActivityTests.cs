/*
 * Checks the activities of the maps from two sides: the JSON files that place them against the
 * settings that describe them, and the small calculations behind cameras, jumps, circles and
 * flights. The cooldown test lets the clock of its base class run through PlaySeconds. Circles,
 * flights and camera passes are fed with made-up positions step by step, so no map or car takes
 * part in them.
 */
using System.Text.Json;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.World.Activities;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.World.Activities;

/// <summary>What the maps offer in passing, and what counts.</summary>
public sealed class ActivityTests : SignInWorld
{
    [Fact]
    public void Every_activity_has_rules_and_a_name_and_stands_on_one_map()
    {
        // The folder that directly holds a file counts as its map, and other JSON files below the
        // world folder are passed over.
        var placed = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "world"), "*.json", SearchOption.AllDirectories)
            .Where(static file => Path.GetFileName(file) is "cameras.json" or "donuts.json" or "jumps.json" or "collecting.json" or "chases.json")
            .SelectMany(static file => ((JsonElement[])DataFile.Read(file, typeof(JsonElement[]))!)
                .Select(thing => (Map: Path.GetFileName(Path.GetDirectoryName(file))!, Name: thing.GetProperty("name").GetString()!))).ToList();
        Assert.All(placed, static thing => Assert.StartsWith(thing.Map + "_", thing.Name));
        // Both lists are sorted and compared as a whole, so a name that is missing, surplus or
        // doubled on one side fails.
        Assert.Equal(ActivitySettings.Instance.All.Select(static activity => activity.Name).Order(), placed.Select(static thing => thing.Name).Order());
        Assert.All(ActivitySettings.Instance.All, static activity =>
        {
            // Names count from 00 and full names from 1: a name that ends in 04 needs a full name
            // that ends in " 5".
            Assert.EndsWith($" {int.Parse(activity.Name[^2..]) + 1}", activity.FullName);
            // Medals must run from the easiest to the hardest, which means upwards where more is
            // better and downwards where less is.
            Assert.Equal(activity.MoreIsBetter ? activity.medals.Order() : activity.medals.OrderDescending(), activity.medals);
            Assert.Equal(3, activity.RewardTable.Length);
        });
    }

    [Fact]
    public void A_medal_keeps_an_activity_closed_for_a_minute()
    {
        var camera = new SpeedCameraConfig();
        Assert.True(camera.IsCooledDown && camera.CooldownLeft == 0);
        camera.StartCooldown();
        PlaySeconds(59.5);
        // Half a second of the minute is left and is told as 1, so a player never reads 0 while
        // the camera is still closed.
        Assert.Equal((1, false), (camera.CooldownLeft, camera.IsCooledDown));
        PlaySeconds(0.7);
        Assert.Equal((0, true), (camera.CooldownLeft, camera.IsCooledDown));
    }

    [Fact]
    public void Speeds_and_distances_are_told_in_the_players_unit()
    {
        LocalizationService.Instance.Localization = "English";
        var (camera, jump) = (new SpeedCameraConfig(), new DistanceJumpConfig());
        // Results are cut down, not rounded: 161.9 reads 161.
        Assert.Equal(("161 km/h", "30 m"), (camera.PointsFormatter(161.9f), jump.PointsFormatter(30)));
        GameRun.ImperialUnits = true;
        // The same 161 and 30 come back below as goals of 100 mph and 99 ft, because a goal goes
        // up to the next whole unit where a result goes down.
        Assert.Equal(("99 mph", "98 ft"), (camera.PointsFormatter(161), jump.PointsFormatter(30)));
        // Whoever reads as much as a medal asks for has earned it, and 99 mph may be 160 km/h.
        Assert.Equal(("100 mph", "62 mph", "99 ft"), (camera.GoalFormatter(161), camera.GoalFormatter(100), jump.GoalFormatter(30)));
        // The setting is shared through GameRun, so it goes back to metric for the tests that
        // follow.
        GameRun.ImperialUnits = false;
    }

    [Theory]
    [InlineData(3.9f, 0, 3)]
    [InlineData(-2.2f, 0, 2)]
    [InlineData(0.97f, 0, 0)]
    // There and back again is no circle.
    [InlineData(0.6f, 0.6f, 0)]
    public void Only_whole_circles_count(float around, float back, int circles)
    {
        var count = new CircleCount();
        // The path is fed in hundredths of a circle. The sign only gives the direction, so -2.2 is
        // 2.2 circles the other way and counts 2.
        for (var turned = 0f; turned < Math.Abs(around); turned += 0.01f) Follow(turned * Math.Sign(around));
        // Goes back from where the first loop ended: 0.6 there and 0.6 back is a path of 1.2
        // circles, yet no whole circle.
        for (var turned = 0f; turned < back; turned += 0.01f) Follow(around - turned);
        Assert.Equal(circles, count.Circles);

        // Turns a share of a circle into a point at distance 1 from the origin: 0.25 gives (1, 0,
        // 0).
        void Follow(float share) => count.Follow(new Vector3(MathF.Sin(share * MathF.Tau), 0, MathF.Cos(share * MathF.Tau)));
    }

    [Theory]
    [InlineData(40, 0, 39)]
    // A hop over a kerb; a scrape at the edge of the ramp; a wall in its way.
    [InlineData(8, 0, 0)]
    [InlineData(40, 2, 39)]
    [InlineData(40, 25, 24)]
    public void A_flight_is_measured_until_the_car_lands_or_hits_something(int landsAfter, int hitsAfter, int metres)
    {
        // A step is 0.1 s and one metre. Landing at step 8 is 0.8 s, less than the least time of
        // 0.95 s, and counts for nothing. A hit at step 2 is ignored, while one at step 25 ends
        // the flight at 24 metres.
        var flight = new Flight(new(5, 2, 0), leastTime: 0.95f);
        // The steps go on to 60 after the flight is over, and must not change its result any more.
        for (var step = 1; step <= 60; step++) flight.Follow(new(5, 2, step + 0.01f), 0.1f, hasLanded: step >= landsAfter, hasHit: step == hitsAfter);
        Assert.Equal((true, metres > 0, metres), (flight.IsOver, flight.Counts, flight.Metres));
    }

    [Theory]
    [InlineData("0 0 -1", "0 0 0.5", true)]
    [InlineData("3 0 1", "3 0 -1", true)]
    [InlineData("0 0 -2", "0 0 -1", false)]
    // Beside the road, on the bridge above it, and put back on the road elsewhere.
    [InlineData("9 0 -1", "9 0 1", false)]
    [InlineData("0 8 -1", "0 8 1", false)]
    [InlineData("0 0 -40", "0 0 40", false)]
    public void A_camera_sees_a_car_that_drives_over_its_line(string from, string to, bool isSeen)
    {
        // The line lies at z = 0: from -1 to 0.5 crosses it, from -2 to -1 does not. With a reach
        // of 8, a car 9 to the side is not seen.
        Assert.Equal(isSeen, SpeedCamera.IsPassed(Read(from), Read(to), reach: 8));

        static Vector3 Read(string place) => place.Split(' ').Select(float.Parse).ToArray() is [var x, var y, var z] ? new(x, y, z) : default;
    }
}
