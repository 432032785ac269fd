/*
 * Checks the rules of street tasks mostly by calling them directly with small made-up inputs:
 * which task a point offers, who joins a party, whether a driver follows the track, what a result
 * pays and which cargo is still wanted. One test instead compares the task files in the content
 * folder with the tasks the game knows. Where chance plays a part, the seeds are fixed, so a
 * failure can be repeated.
 */
using System.Text.Json;
using Orvo.Contract;
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Deliveries;
using Orvo.Game.Tasks.Parties;
using Orvo.Game.Tasks.Points;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Tasks;

/// <summary>What the streets offer, who may take part, and who keeps to the track.</summary>
public sealed class StreetTaskTests : SignInWorld
{
    [Fact]
    public void An_offer_changes_where_there_is_another_one_and_nobody_stands_before_it()
    {
        // The offers so far, and how many tasks each point has. Somebody stands at point 2.
        int[] before = [0, 1, 2, -1, 7], tasks = [1, 3, 3, 2, 2];
        // Fifty seeds make it unlikely that a forbidden offer stays hidden behind a lucky draw.
        for (var draw = 0; draw < 50; draw++)
        {
            var offers = TaskManager.Draw(before, tasks, static point => point == 2, new Random(draw));
            // Point 0 has a single task and must keep it. Point 2 has three, but somebody stands
            // there, so its offer may not change under him.
            Assert.Equal((0, 2), (offers[0], offers[2]));
            // Point 1 has other tasks to choose from, so it may not repeat offer 1. Points 3 and 4
            // begin with -1 and 7, which are no valid offers for two tasks, and must come out as 0
            // or 1.
            Assert.NotEqual(1, offers[1]);
            Assert.All(offers.Zip(tasks), static offer => Assert.InRange(offer.First, 0, offer.Second - 1));
        }
    }

    /// <summary>Sorted into: members, too far away, no place left, not at the wheel, front-wheel drive where that is excluded.</summary>
    [Theory]
    [InlineData(4, false, "in edge out fwd walks", "in fwd|edge out||walks|")]
    [InlineData(4, true, "in fwd out", "in|out|||fwd")]
    [InlineData(1, true, "in fwd out walks", "in||fwd out walks||")]
    public void A_party_takes_the_drivers_in_the_ring_who_sit_at_the_wheel(int places, bool excludesFwd, string guests, string sorted)
    {
        // The ring does not include its own edge: a guest at exactly this distance ends up among
        // the latecomers.
        const float Radius = 30;
        var names = guests.Split(' ');
        var players = names.Select(static _ => new RoomClient().LocalPlayer).ToArray();
        // In the last case only "in" qualifies for the single place, so the seed does not matter.
        // Once the party is full the others count as not fitted, even those who are also too far
        // away or on foot.
        var party = TaskManager.FormParty(names.Select((name, i) =>
            new Guest(players[i], name switch { "edge" => Radius, "out" => 80, _ => 5 }, name == "fwd", name != "walks")), Radius, places, excludesFwd, new Random(1));
        // Names are listed in the order of the guests, so the order inside a group is not checked.
        Assert.Equal(sorted, string.Join('|', new[] { party.Members, party.Latecomers, party.NotFitted, party.NoDriver, party.WrongWheelType }
            .Select(group => string.Join(' ', names.Where((_, i) => group.Contains(players[i]))))));
    }

    [Fact]
    public void A_driver_who_cuts_the_track_short_is_off_it_and_not_at_its_end()
    {
        // Out and back again, 20 m apart.
        Vector3[] line = [.. Enumerable.Range(0, 51).Select(static i => new Vector3(4 * i, 0, 0)), .. Enumerable.Range(0, 51).Select(static i => new Vector3(200 - 4 * i, 0, 20))];
        // The length is 200 m out, 20 m across and 200 m back.
        var path = new CurvePath { curvePoints = [.. line], pathWidth = 9, length = 420 };
        var cutter = new TrackWatch(path);
        Assert.True(cutter.Look(new(8, 0, 3)));
        // This point is 10.5 m from the way out and 9.5 m from the way back, so it is outside the
        // width of 9 on both.
        Assert.False(cutter.Look(new(8, 0, 10.5f)));
        // This is the very last point of the line, yet the driver jumped there from near the
        // start. The watch remembers how far he has come, so being near some part of the track is
        // not enough.
        Assert.False(cutter.Look(new(0, 0, 20)));
        Assert.False(cutter.IsAtEnd);
        var driver = new TrackWatch(path);
        // Looks must come in driving order, because each one builds on the progress of those
        // before it.
        Assert.All(line, point => Assert.True(driver.Look(point)));
        Assert.True(driver.IsAtEnd);
    }

    [Fact]
    public void Every_task_has_rules_that_it_can_be_played_by_and_stands_on_one_map()
    {
        // The folder that holds a tasks.json gives the map its name, and each point in the file
        // lists its own tasks.
        var placed = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "world"), "tasks.json", SearchOption.AllDirectories)
            .SelectMany(static file => ((JsonElement[])DataFile.Read(file, typeof(JsonElement[]))!).SelectMany(static point => point.GetProperty("tasks").EnumerateArray())
                .Select(task => (Map: Path.GetFileName(Path.GetDirectoryName(file))!, Name: task.GetProperty("name").GetString()!))).ToList();
        Assert.All(placed, static task => Assert.StartsWith(task.Map + "_", task.Name));
        // Comparing the sorted lists finds a task without a place, a place without a task, and a
        // task placed twice.
        Assert.Equal(StreetTasks.Instance.All.Select(static task => task.Name).Order(), placed.Select(static task => task.Name).Order());
        Assert.All(StreetTasks.Instance.All, static task =>
        {
            Assert.True(task.FullName.EndsWith($" {task.Number}", StringComparison.Ordinal) && task.minPlayers <= task.maxPlayers);
            Assert.Equal(task.medals.Order(), task.medals);
            Assert.NotEmpty(task.CalculateRewards());
        });
    }

    /// <summary>The player's place and the row of the table that pays him are counted from 0. -1 is no place, or no pay.</summary>
    [Theory]
    [InlineData(true, "30 40 50", 1, 1)]
    [InlineData(true, "30 40 50 60 70", 4, -1)]
    [InlineData(true, "30", -1, -1)]
    [InlineData(false, "30", 0, -1)]
    [InlineData(false, "30 40 50", 2, 1)]
    public void A_race_pays_by_place_and_a_team_by_how_many_came_in(bool isCompetitive, string results, int place, int row)
    {
        // In a competition the place picks the row: place 1 takes row 1, and place 4 is beyond the
        // four rows. In a team the number of results is held against 2, 3, 4 and 5: three results
        // reach row 1, and a single one reaches none.
        var task = new RaceTaskConfig { isCompetitive = isCompetitive };
        task.rewardTable.elements = [.. new[] { 2, 3, 4, 5 }.Select(static needed => new RewardTableElement { scoreAmount = needed })];
        Assert.Equal(row, task.CalculatePlaceInRewardTable([.. results.Split(' ').Select(float.Parse)], place));
    }

    /// <summary>Each second that is left counts four points for each member; 100 points bring 300 silver, and 500 bring 800.</summary>
    [Theory]
    [InlineData(3, 60, 0, 0, 800)]
    [InlineData(3, 60, 2, 1, 300)]
    [InlineData(2, 10, 1, 9, 0)]
    public void An_escort_pays_for_time_and_company_and_less_for_faults(int members, int timeLeft, int violations, int collisions, int silver)
    {
        // Three members with 60 seconds left make 3 * 60 * 4 = 720 points, which pays 800 alone
        // and not 300 on top. Two violations and one collision take off 250, and the 470 left pay
        // 300. In the last case the faults outweigh the 80 points, and the pay stops at 0.
        var task = new EscortTaskConfig { speedPenaltyAmount = 100, collisionPenaltyAmount = 50 };
        task.rewardTable.elements = [.. new[] { (100, 300), (500, 800) }.Select(static row =>
            new RewardTableElement { scoreAmount = row.Item1, rewards = [new(Currency.SL, row.Item2)] })];
        Assert.Equal(silver, task.CalculateReward(members, timeLeft, violations, collisions));
    }

    [Fact]
    public void Cargo_is_asked_for_only_while_it_is_wanted()
    {
        // The last number is how many are wanted. The second bread is therefore one too many, and
        // it must not count towards the two of milk.
        Cargo milk = new("Milk", 10, 2), bread = new("Bread", 5, 1);
        var list = new CargoList([milk, bread]);
        list.OnCargoDelivered(bread);
        list.OnCargoDelivered(bread);
        for (var draw = 0; draw < 20; draw++) Assert.Equal(milk, list.RequestCargo(new Random(draw)));
        list.OnCargoDelivered(milk);
        Assert.False(list.IsAllCargoDelivered);
        list.OnCargoDelivered(milk);
        Assert.True(list.IsAllCargoDelivered);
        // With nothing left to ask for, the answer is null and not a cargo already delivered.
        Assert.Null(list.RequestCargo(new Random(1)));
    }
}
