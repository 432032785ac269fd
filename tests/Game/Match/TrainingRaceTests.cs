/*
 * Checks two helpers of the first race against bots: the offers written to the store, and the
 * places where guests stand. Both are called directly, without a race being driven.
 */
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;

namespace Orvo.Tests.Game.Match;

/// <summary>A newcomer's first race against bots: its guests, and the offers that it brings.</summary>
public sealed class TrainingRaceTests : FreshGame
{
    /// <summary>
    /// An offer that ran out an hour ago starts again with 12 hours; one with an hour left keeps
    /// that hour, so driving again does not prolong it.
    /// </summary>
    [Theory, InlineData(-1, 12), InlineData(1, 1)]
    public void The_training_race_brings_its_offers_for_half_a_day_however_often_it_is_driven(double hoursLeft, double hoursAfter)
    {
        var expiry = DateTime.UtcNow.AddHours(hoursLeft);
        Store.Main.Set(PlayfabController.PacksKey, new List<ChangeCarPackData>
        {
            new() { changeType = ChangeType.DemoRace, changeId = 1, expirationDate = expiry },
            new() { changeType = ChangeType.None, changeId = 7, expirationDate = expiry },
        });
        SpecialOffers.AddForRace();
        var offers = Store.Main.Get<List<ChangeCarPackData>>(PlayfabController.PacksKey)!;
        // A single offer 1 means that it was renewed in place and not added twice, and offer 7, of
        // another type, stays.
        Assert.Equal([1, 7], offers.Select(static offer => offer.changeId).Order());
        Assert.Equal(hoursAfter, (offers.Single(static offer => offer.changeId == 1).expirationDate - DateTime.UtcNow).TotalHours, 0.1);
    }

    [Fact]
    public void Guests_of_the_party_stand_apart_beside_the_road_ahead_of_the_player()
    {
        var route = new PathConfig { leftBorderSpline = Edge(-6), rightBorderSpline = Edge(6) };
        // The right border is at X = 6, so guests at 7 to 10 stand outside it and look back along
        // -X. With the player at Z = 52 they begin at least 8 metres ahead.
        var guests = TrainingRace.PlacesAtRoadside(route, new Vector3(-3, 0, 52)).ToArray();
        Assert.Equal(6, guests.Length);
        Assert.All(guests, static guest =>
        {
            Assert.InRange(guest.Place.X, 7, 10);
            Assert.InRange(guest.Place.Z, 60, 90);
            Assert.Equal(-1, guest.Sight.X, 3);
        });
        Assert.All(guests.Zip(guests.Skip(1)), static pair => Assert.True(pair.Second.Place.Z > pair.First.Place.Z + 2));
        // The borders end at Z = 200, and the 5 metres left from 195 are too few for a guest.
        Assert.Empty(TrainingRace.PlacesAtRoadside(route, new Vector3(0, 0, 195)));

        static BorderSpline Edge(float x) => new([.. Enumerable.Range(0, 21).Select(i => new Vector3(x, 0, 10 * i))]);
    }
}
