using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match.Pickups;
using static Orvo.Game.Data.Booster;

namespace Orvo.Tests.Game.Match;

public sealed class PickupTests : FreshGame
{
    /// <param name="seconds">0 when it stays until somebody takes it.</param>
    [Theory]
    [InlineData(BoosterType.Nitro, GameType.Race, 45)]
    [InlineData(BoosterType.Nitro, GameType.Bomb, 0)]
    [InlineData(BoosterType.DriftPoint, GameType.Drift, 0)]
    public void Kinds_stay_as_long_as_the_settings_say_for_the_game(BoosterType kind, GameType game, float seconds) =>
        Assert.Equal(seconds, Pickup.LifetimeOf(kind, game));

    [Fact]
    public void A_pickup_blinks_ever_faster_in_its_last_seven_seconds()
    {
        Assert.Equal(1, Pickup.Visibility(30));
        Assert.Equal(1, Pickup.Visibility(7));
        Assert.True(Blinks(7, 4) < Blinks(3, 0));

        static int Blinks(float from, float to)
        {
            var (blinks, wasSeen) = (0, true);
            for (var left = from; left > to; left -= 0.01f)
            {
                var isSeen = Pickup.Visibility(left) > 0.5f;
                if (isSeen && !wasSeen) blinks++;
                wasSeen = isSeen;
            }
            return blinks;
        }
    }

    [Fact]
    public void Kinds_without_a_badge_borrow_one()
    {
        Assets.Add("NewBoosters/Sprites/Boosters/BoosterIcons/Nitro", static () => new Sprite(new Texture(1, 1, [1, 2, 3, 4])));
        Assert.NotNull(PickupLooks.GetBoosterIcon(BoosterType.BrownBallBonusBalls));
        Assert.Null(PickupLooks.GetBoosterIcon(BoosterType.Fuel));
    }
}
