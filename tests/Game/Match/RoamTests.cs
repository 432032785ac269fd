/*
 * Checks the silver paid for drifting, the medal limits and the text that describes a parked car.
 * Each theory hands literal values to one static call, so no scene or room is needed. The car's
 * text has five parts between slashes: numbers ending with the rating, class, races, wins and the
 * list of cards.
 */
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Modes;

namespace Orvo.Tests.Game.Match;

/// <summary>What drifting is worth, and what parked cars tell of themselves.</summary>
public class RoamTests
{
    /// <summary>A card as players tell it: its place, four stats, condition, perk, rarity and set.</summary>
    private const string Card = "Turbine%12%3%4%5%100%2%2%7&";

    /// <summary>
    /// 109 points pay nothing though a tenth would be 10, while 110 pay 11. 80 points times 1.5
    /// make 120, so the factor counts before the payment is judged.
    /// </summary>
    [Theory]
    [InlineData(109, 1, 0)]
    [InlineData(110, 1, 11)]
    [InlineData(80, 1.5f, 12)]
    public void A_drift_pays_a_tenth_of_its_points_in_silver_once_that_is_worth_a_notice(int points, float vip, int silver) =>
        Assert.Equal(silver, FreeRoam.SilverFor(points, vip));

    [Theory]
    [InlineData(5000, Medal.Gold)]
    [InlineData(4999, Medal.Silver)]
    [InlineData(2999, Medal.Bronze)]
    [InlineData(999, Medal.None)]
    public void Drift_medals_go_by_points(int points, Medal medal) =>
        Assert.Equal(medal, Medals.ForPoints(points, new PathConfigData { goldMedalPoints = 5000, silverMedalPoints = 3000, bronzeMedalPoints = 1000 }));

    /// <summary>
    /// 51 fills half of class D and 101 all of it; 151 is the middle of C.
    /// </summary>
    [Theory]
    [InlineData("D", 51, 0.5f)]
    [InlineData("D", 101, 1)]
    [InlineData("C", 151, 0.5f)]
    [InlineData("S", 900, 1)]
    public void The_card_of_a_parked_car_shows_where_it_stands_in_its_class(string name, int rating, float fill)
    {
        Assert.True(CongregationCard.TryRead($"225:90:45:10:{rating}/{name}/12/5/{Card}", out var card));
        Assert.Equal((Enum.Parse<CarClass>(name), 12, 5), (card.Class, card.TotalRaces, card.TotalWins));
        Assert.Equal([225, 90, 45, 10], card.Stats);
        Assert.Equal((12, 2, "7"), (card.Cards[0].acceleration, card.Cards[0].rarity, card.Cards[0].col));
        Assert.Equal(fill, card.ClassFill, 0.001f);
    }

    /// <summary>
    /// The second row lacks only the slash before the cards, and the last two fail on rarity 9 and
    /// an unknown place.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("1:2:3:4:5/D/1/1")]
    [InlineData("1:2:3/D/1/1/")]
    [InlineData("1:2:x:4:5/D/1/1/")]
    [InlineData("1:2:3:4:5/Q/1/1/")]
    [InlineData("1:2:3:4:5/D/1/1/Turbine%1%1%1%1%1%1%9%1&")]
    [InlineData("1:2:3:4:5/D/1/1/Wheel%1%1%1%1%1%1%1%1&")]
    public void A_card_that_makes_no_sense_is_not_read(string text) => Assert.False(CongregationCard.TryRead(text, out _));
}
