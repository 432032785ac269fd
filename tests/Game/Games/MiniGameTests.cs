using Orvo.Contract;
using Orvo.Game.Games;
using Orvo.Game.Games.Balls;
using Orvo.Game.Match;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Tests.Game.Games;

/// <summary>The rules of mini games that need no match.</summary>
public sealed class MiniGameTests
{
    [Theory]
    [InlineData(2, "0 1")]
    [InlineData(3, "0 2 1")]
    [InlineData(4, "0 2 1 3")]
    [InlineData(6, "0 3 1 4 2 5")]
    public void Those_who_come_go_to_both_sides_in_turn(int seats, string places)
    {
        var dealt = GameManager.Modes[GameType.Event].DealPlaces(seats).ToArray();
        Assert.Equal(places, string.Join(' ', dealt));
        Assert.All(dealt.Chunk(2).Where(static pair => pair.Length == 2), pair =>
            Assert.NotEqual(BaseMiniGame.GetTeamByStartPlace(pair[0], seats), BaseMiniGame.GetTeamByStartPlace(pair[1], seats)));
    }

    [Theory]
    [InlineData(20, 10, 0.05f, BoosterType.SelfFreezing)]
    [InlineData(20, 10, 0.25f, BoosterType.SpeedUp)]
    [InlineData(20, 10, 0.31f, BoosterType.None)]
    // Beyond a hundred they share.
    [InlineData(150, 50, 0.2f, BoosterType.SelfFreezing)]
    [InlineData(150, 50, 0.99f, BoosterType.SpeedUp)]
    public void A_ball_brings_each_pickup_as_often_as_its_chance_says(float faster, float frozen, float dice, BoosterType brought) =>
        Assert.Equal(brought, BrownBallMiniGame.Roll(new Dictionary<BoosterType, float> { [BoosterType.SpeedUp] = faster, [BoosterType.SelfFreezing] = frozen }, dice));
}
