using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;

namespace Orvo.Game.Garage.Wheels;

/// <summary>The parts of an axle's wheels that are sold.</summary>
internal static class WheelParts
{
    /// <summary>Rims, tyres and their lettering.</summary>
    public static IEnumerable<ShopPart> Parts(this AxleWheels axle, CarConfig car)
    {
        yield return ShopParts.Shared(TunningType.discs, axle.Rim.Group, axle.Rim.Id);
        // A car's factory tyres are part 0, which nobody has to buy.
        yield return ShopParts.Shared(TunningType.tires, 0, axle.Tyres == car.stockTires ? 0 : axle.Tyres);
        yield return ShopParts.Shared(TunningType.labels, 0, axle.Label);
    }
}
