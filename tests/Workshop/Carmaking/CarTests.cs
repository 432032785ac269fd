using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Carmaking.Shaping;
using Orvo.Workshop.Peoplemaking;

namespace Orvo.Tests.Workshop.Carmaking;

/// <summary>Every car of the game, looked over by the workshop's own inspector.</summary>
public sealed class CarTests : WholeGame
{
    public static TheoryData<string> Cars => [.. CarWorkshop.Cars.Select(car => car.Id)];

    [Theory]
    [MemberData(nameof(Cars))]
    public void A_car_is_whole(string id)
    {
        var faults = CarInspector.Inspect(id).Concat(CarInspector.LooseSeams(id)).ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Theory]
    [MemberData(nameof(Cars))]
    public void Everybody_has_the_roof_over_his_hat_and_those_behind_are_as_tall_as_the_driver(string id)
    {
        // Metres that a hat needs above the hair, and degrees by which a seated person leans back.
        const float Hat = 0.03f, Lean = 14;
        var (config, cabin) = (CarWorkshop.Config(id)!, new Headroom(new BodyShell(CarWorkshop.Design(id).Cabin)));
        Check(SkinType.Male, config.DriverPosition!, config.PassengerPositions);
        Check(SkinType.Female, config.FemaleDriverPosition!, config.FemalePassengerPositions);

        void Check(SkinType type, DriverPosition driver, List<DriverPosition> passengers)
        {
            // The trunk leans back, the head above it does not.
            var (bones, tall) = (Anatomy.Of(type).Bones, Anatomy.Of(type).Design.Height);
            var (hips, neck) = (new Vector3(0, bones["UpLeg"].Y, 0), bones["Head"].Y);
            var trunk = hips + Vector3.Transform(new Vector3(0, neck, 0) - hips, Maths.AxisAngle(Vector3.UnitX, -Lean));
            foreach (var seat in passengers.Prepend(driver))
            {
                var head = seat.PlayerTRS.position + Vector3.Transform(trunk * seat.Scale, seat.PlayerTRS.rotation) + new Vector3(0, (tall - neck) * seat.Scale, 0);
                Assert.True(head.Y + Hat < (cabin.Over(head.X, head.Z) ?? float.MaxValue), $"{head} is too near to the roof.");
                Assert.InRange(seat.Scale, driver.Scale - 0.02f, 1);
            }
        }
    }
}
