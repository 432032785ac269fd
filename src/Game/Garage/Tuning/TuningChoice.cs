using Orvo.Contract;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Tuning;

/// <summary>
/// A change that the car in the garage shows, and that the player has not taken yet. He pays when he takes it; until then it can be taken back.
/// </summary>
public abstract class TuningChoice(CarSkin car)
{
    public CarSkin Car => car;

    /// <summary>The car looks like this already.</summary>
    public abstract bool IsWorn { get; }

    /// <summary>What taking it costs now. What the player owns is free.</summary>
    public abstract Price Price { get; }

    /// <summary>What keeps the player from taking it: the car may be locked, or the part.</summary>
    public virtual ItemLock? Lock => Locks.OfOwnCar(car.CarID);

    /// <summary>The tool that the garage lacks for it.</summary>
    public virtual GarageExtension? MissingTool => null;

    /// <summary>Once it is bought or refused, its screen has nothing more to offer.</summary>
    public virtual bool ClosesScreen => false;

    /// <summary>Its screen offers nothing else to choose: refused, it stays on trial, so that the player can change it or ask again.</summary>
    public virtual bool StaysWhenRefused => false;

    /// <summary>What the server keeps of the car.</summary>
    protected CarInstanceTuning Worn => CarPark.Now.Tuning[car.CarID];

    protected static CarTuningApi Server => ServerApi.Cars.Tuning;

    /// <summary>Puts it on the car, to be looked at.</summary>
    public void Show() => car.Wear(TryOn(CarLook.Own(car.CarID)));

    /// <summary>Puts back what the car really wears.</summary>
    public void TakeBack() => car.Wear(CarLook.Own(car.CarID));

    /// <summary>How the car would look with it.</summary>
    protected abstract CarLook TryOn(CarLook worn);

    /// <summary>Fits it for good. The answer is the car's whole tuning.</summary>
    public abstract Task<Reply<CarInstanceTuning>> Take();
}

/// <summary>A choice with a colour of the player's own.</summary>
public interface IColored
{
    Color Color { get; }

    bool HasColor => true;

    /// <summary>Why the player mixes only strong colours; none when he is free to mix all.</summary>
    string? SaturationLock => null;

    /// <summary>None when it is not sprayed with a car's paint.</summary>
    int? PaintType { get; }

    void Recolor(Color color, int? paintType);
}
