using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Cars;

/// <summary>One way in which wheels can stand: where this computer keeps it, and what is usual for a model.</summary>
/// <param name="Mark">See <see cref="WheelFitment"/>.</param>
/// <param name="Range">None for what has no range of the model's.</param>
public sealed record Alignment(string Mark, Func<CarConfig, RangeFloat>? Range)
{
    public static readonly Alignment FrontOffset = new(WheelFitment.FrontOffset, static car => car.frontOffsetRange);
    public static readonly Alignment FrontCamber = new(WheelFitment.FrontCamber, static car => car.frontCamberRange);
    public static readonly Alignment FrontHeight = new(WheelFitment.FrontHeight, static car => car.frontHeightRange);
    public static readonly Alignment RearOffset = new(WheelFitment.RearOffset, static car => car.rearOffsetRange);
    public static readonly Alignment RearCamber = new(WheelFitment.RearCamber, static car => car.rearCamberRange);
    public static readonly Alignment RearHeight = new(WheelFitment.RearHeight, static car => car.rearHeightRange);
    public static readonly Alignment Castor = new(WheelFitment.Castor, static car => car.castorAngles);
    public static readonly Alignment Stiffness = new(WheelFitment.Stiffness, null);
}

// How the wheels of the player's cars stand: free, seen at once, and kept for each car.
public sealed partial class CarManager
{
    /// <summary>How the car in the garage stands.</summary>
    public float Get(Alignment alignment) => currentCar is not { } car || currentCarSkin is not { } skin ? 0
        : WheelFitment.Get(car.carId, alignment.Mark, alignment.Range?.Invoke(skin.CarConfig).Percentage ?? 0);

    /// <summary>Lets the car in the garage stand otherwise.</summary>
    public void Set(Alignment alignment, float value)
    {
        if (currentCar is not { } car || currentCarSkin is not { } skin) return;
        Store.Main.Set(car.carId + alignment.Mark, value);
        skin.Wear(CarLook.Own(car));
    }
}
