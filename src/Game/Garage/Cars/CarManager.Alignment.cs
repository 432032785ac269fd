using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Cars;

/// <summary>One way in which wheels can stand: where this computer keeps it, what is usual for a model, and how a car takes it.</summary>
/// <param name="Mark">See <see cref="WheelFitment"/>.</param>
/// <param name="Range">None for what has no range of the model's.</param>
public sealed record Alignment(string Mark, Func<CarConfig, RangeFloat>? Range, Action<CarSkin, float> Apply)
{
    public static readonly Alignment FrontOffset = new(WheelFitment.FrontOffset, static car => car.frontOffsetRange,
        static (car, value) => car.SetSuspensionOffset(value, isFront: true));
    public static readonly Alignment FrontCamber = new(WheelFitment.FrontCamber, static car => car.frontCamberRange,
        static (car, value) => car.SetSuspensionCamber(value, isFront: true));
    public static readonly Alignment FrontHeight = new(WheelFitment.FrontHeight, static car => car.frontHeightRange,
        static (car, value) => car.SetSuspensionHeight(value, isFront: true));
    public static readonly Alignment RearOffset = new(WheelFitment.RearOffset, static car => car.rearOffsetRange,
        static (car, value) => car.SetSuspensionOffset(value, isFront: false));
    public static readonly Alignment RearCamber = new(WheelFitment.RearCamber, static car => car.rearCamberRange,
        static (car, value) => car.SetSuspensionCamber(value, isFront: false));
    public static readonly Alignment RearHeight = new(WheelFitment.RearHeight, static car => car.rearHeightRange,
        static (car, value) => car.SetSuspensionHeight(value, isFront: false));
    public static readonly Alignment Castor = new(WheelFitment.Castor, static car => car.castorAngles, static (car, value) => car.SetCastorAngles(value));
    public static readonly Alignment Stiffness = new(WheelFitment.Stiffness, null, static (car, value) => car.SetSuspensionStiffness(value));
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
        alignment.Apply(skin, value);
        Store.Main.Set(car.carId + alignment.Mark, value);
    }
}
