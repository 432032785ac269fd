using Orvo.Workshop.Carmaking;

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
}
