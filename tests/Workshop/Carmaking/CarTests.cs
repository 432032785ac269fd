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
    public void Those_behind_have_the_roof_over_their_heads_and_are_as_tall_as_the_driver(string id)
    {
        var (config, cabin) = (CarWorkshop.Config(id)!, new Headroom(new BodyShell(CarWorkshop.Design(id).Cabin)));
        Check(SkinType.Male, config.DriverPosition!, config.PassengerPositions);
        Check(SkinType.Female, config.FemaleDriverPosition!, config.FemalePassengerPositions);

        void Check(SkinType type, DriverPosition driver, List<DriverPosition> passengers)
        {
            foreach (var seat in passengers.Skip(1))
            {
                var head = seat.PlayerTRS.position + seat.PlayerTRS.Up * (Anatomy.Of(type).Design.Height * seat.Scale);
                Assert.True(head.Y < (cabin.Over(head.X, head.Z) ?? float.MaxValue), $"{head} is outside.");
                Assert.InRange(seat.Scale, driver.Scale - 0.02f, 1);
            }
        }
    }
}
