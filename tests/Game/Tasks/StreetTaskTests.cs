using Orvo.Game.Match.Routes;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Challenges;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Tasks;

/// <summary>What the streets offer, who may take part, and who keeps to his way.</summary>
public sealed class StreetTaskTests : SignInWorld
{
    [Fact]
    public void An_offer_changes_where_there_is_another_one_and_nobody_stands_before_it()
    {
        int[] before = [0, 1, 2, -1, 7], tasks = [1, 3, 3, 2, 2];
        for (var draw = 0; draw < 50; draw++)
        {
            var offers = TaskManager.Draw(before, tasks, static point => point == 2, new Random(draw));
            Assert.Equal((0, 2), (offers[0], offers[2]));
            Assert.NotEqual(1, offers[1]);
            Assert.All(offers.Zip(tasks), static offer => Assert.InRange(offer.First, 0, offer.Second - 1));
        }
    }

    [Theory]
    [InlineData(4, false, "in edge out fwd walks", "in fwd|edge out||walks|")]
    [InlineData(4, true, "in fwd out", "in|out|||fwd")]
    [InlineData(1, true, "in fwd out walks", "in||fwd out walks||")]
    public void A_party_takes_those_who_stand_in_the_ring_at_their_wheels(int places, bool excludesFwd, string guests, string sorted)
    {
        var names = guests.Split(' ');
        var players = names.Select(static _ => new RoomClient().LocalPlayer).ToArray();
        var party = TaskManager.FormParty(names.Select((name, i) =>
            new Guest(players[i], name switch { "edge" => 30, "out" => 80, _ => 5 }, name == "fwd", name != "walks")), 30, places, excludesFwd, new Random(1));
        Assert.Equal(sorted, string.Join('|', new[] { party.Members, party.Latecomers, party.NotFitted, party.NoDriver, party.WrongWheelType }
            .Select(list => string.Join(' ', list.Select(player => names[Array.IndexOf(players, player)]).Order(Comparer<string>.Create((a, b) => Array.IndexOf(names, a) - Array.IndexOf(names, b)))))));
    }

    [Fact]
    public void Who_cuts_a_way_short_is_beside_it_and_not_at_its_end()
    {
        // Out and back again, the two ways 20 m apart.
        Vector3[] line = [.. Enumerable.Range(0, 51).Select(static i => new Vector3(4 * i, 0, 0)), .. Enumerable.Range(0, 51).Select(static i => new Vector3(200 - 4 * i, 0, 20))];
        var path = new CurvePath { curvePoints = [.. line], pathWidth = 9, length = 420 };
        var cutter = new TrackWatch(path);
        Assert.True(cutter.Look(new(8, 0, 3)));
        Assert.False(cutter.Look(new(8, 0, 10.5f)));
        Assert.False(cutter.Look(new(0, 0, 20)));
        Assert.False(cutter.IsAtEnd);
        var driver = new TrackWatch(path);
        Assert.All(line, point => Assert.True(driver.Look(point)));
        Assert.True(driver.IsAtEnd);
    }
}
