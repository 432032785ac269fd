using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Cars;

/// <summary>
/// One setting of how wheels stand: the name under which this computer keeps it, and the model's range, which knows the usual value.
/// </summary>
/// <param name="Mark">See <see cref="WheelFitment"/>.</param>
/// <param name="Range">Null when models have no range for it.</param>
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

// How the wheels of the player's cars stand. Changing it costs nothing and shows at once; each car keeps its own settings.
public sealed partial class CarManager
{
    /// <summary>A setting of the car in the garage.</summary>
    public float Get(Alignment alignment) => currentCar is not { } car || currentCarSkin is not { } skin ? 0
        : WheelFitment.Get(car.carId, alignment.Mark, alignment.Range?.Invoke(skin.CarConfig).Percentage ?? 0);

    /// <summary>Changes a setting of the car in the garage.</summary>
    public void Set(Alignment alignment, float value)
    {
        if (currentCar is not { } car || currentCarSkin is not { } skin) return;
        Store.Main.Set(car.carId + alignment.Mark, value);
        skin.Wear(CarLook.Own(car));
    }
}
