/*
 * Drives a bot and then the player over one nitro pickup each in the training race, and compares
 * what is left lying. The pickups are told apart by positionIndex, and Nitro asks the game mode
 * anew at each use.
 */
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;
using static Orvo.Game.Data.Booster;

namespace Orvo.Tests.Workshop.Places;

public sealed class TrainingPickupTests : TrainingGame
{
    private static IEnumerable<Pickup> Nitro => GameManager.Instance!.currentGameMode.GetSpawnedBoosters()
        .Where(static pickup => pickup is { boosterType: BoosterType.Nitro50, onlyLocalDestroy: true });

    [Fact]
    public void In_the_training_race_the_nitro_that_the_player_takes_is_gone_and_what_bots_take_is_left_for_him()
    {
        var (own, rival) = Race();
        int[] lying = [.. Nitro.Select(static pickup => pickup.positionIndex)];
        Assert.True(lying.Length > 1);

        DriveOver(rival, lying[0]);
        // Emptied first, so that the half tank found below comes from this pickup alone.
        own.Controller.NoS = 0;
        DriveOver(own, lying[1]);
        Assert.Equal(0.5, own.Controller.NoS / own.Controller.NosCapacity, 0.1);
        // The place that the rival drove over, lying[0], is still expected here.
        Assert.Equal(lying.Where(place => place != lying[1]), Nitro.Select(static pickup => pickup.positionIndex));
    }

    private static void DriveOver(LerpCar car, int place)
    {
        // Single throws if the pickup is already gone, so each place must still be lying when it
        // is driven over.
        car.Rigidbody.Place(Nitro.Single(pickup => pickup.positionIndex == place).Transform.Position, car.Transform.Rotation);
        Play(0.2);
    }
}
