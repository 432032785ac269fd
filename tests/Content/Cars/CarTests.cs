/*
 * Inspects each car of the workshop as a test case of its own and lists all faults in one message.
 * The constructor readies the loop and registers the content before each case, and Dispose resets
 * the loop.
 */
using Orvo.Content;
using Orvo.Content.Cars;

namespace Orvo.Tests.Content.Cars;

/// <summary>Every car of the game, looked over by the workshop's own inspector.</summary>
[Collection(nameof(MainLoop))]
public sealed class CarTests : IDisposable
{
    public CarTests()
    {
        Loop.Reset();
        Loop.TakeThread();
        AllContent.Register();
    }

    /// <summary>
    /// Read before any instance exists, so it can't rely on the constructor's registration.
    /// </summary>
    public static TheoryData<string> Cars => [.. CarWorkshop.Cars.Select(car => car.Id)];

    public void Dispose() => Loop.Reset();

    [Theory]
    [MemberData(nameof(Cars))]
    public void A_car_is_whole(string id)
    {
        var faults = CarInspector.Inspect(id).Concat(CarInspector.LooseSeams(id)).ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
