/*
 * Checks that CarSkin.InstallItemOnUserCars puts a part from the inventory on the cars it suits.
 * The constructor parks three cars, two of them of one model. Each test sets backend.Answer before
 * it calls Win, because that answer decides whether a change stays on the car.
 */
using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Car;

/// <summary>Parts that a player wins are put on his cars at once.</summary>
public sealed class AwardTests : SignInWorld
{
    private readonly Dictionary<string, CarInstanceTuning> tuning = [];

    public AwardTests()
    {
        foreach (var (car, model) in new[] { ("first", "TOKARI_AKUMO"), ("second", "TOKARI_AKUMO"), ("other", "TOKARI_SARN") })
        {
            CarPark.Now.Cars[car] = new CarInfo { carId = car, carName = model };
            // Park and dictionary hold the same tuning object, so changes made in place show up in
            // the asserts. Nothing is removed, so Values keeps the order first, second, other.
            CarPark.Now.Tuning[car] = tuning[car] = new CarInstanceTuning { spoiler = "old" };
        }
    }

    [Fact]
    public void A_won_part_goes_on_every_car_that_it_is_made_for()
    {
        backend.Answer = static name => name.StartsWith("tune/") ? new ScriptResult { Response = new ServerResponse { s = true, d = "{}" } } : null;
        Win("TOKARI_AKUMO_splr_0_3", "wing");
        Assert.Equal(["wing", "wing", "old"], tuning.Values.Select(static car => car.spoiler));
        // It fits any car, but is kept for one model.
        Win("Any_vnl_3_5", "art");
        Assert.Equal(["art", "art", null], tuning.Values.Select(static car => car.vinyl1?.id));
        // Two wins on two fitting cars make four requests; the car that is passed over costs none.
        Assert.Equal(4, backend.Asked.Count(static name => name.StartsWith("tune/")));
        Win("Any_vnl_3_4", "for everybody");
        Assert.Equal(4, backend.Asked.Count(static name => name.StartsWith("tune/")));
    }

    [Fact]
    public void What_the_server_refuses_is_taken_off_again()
    {
        backend.Answer = static name => name.Contains("second") ? new ScriptResult { Response = new ServerResponse { e = "no" } }
            : name.StartsWith("tune/") ? new ScriptResult { Response = new ServerResponse { s = true, d = "{}" } } : null;
        Win("TOKARI_AKUMO_splr_0_3", "wing");
        Assert.Equal(["wing", "old", "old"], tuning.Values.Select(static car => car.spoiler));
    }

    private static void Win(string item, string instance)
    {
        Inventory.Now.Parts[item] = instance;
        var installed = CarSkin.InstallItemOnUserCars(item);
        // The installation needs frames to go on. A failed task is completed too, hence the second
        // check.
        PlayUntil(() => installed.IsCompleted);
        Assert.True(installed.IsCompletedSuccessfully);
    }
}
