using Orvo.Online.Rooms;

namespace Orvo.Game.Car.Looks;

/// <summary>What sits on a car and has to know its looks before they are built, such as its seats.</summary>
public interface ICarFitting
{
    void Init(CarSkin skin);
}

/// <summary>The match, as the looks of its cars know it.</summary>
public interface ICarMatch
{
    /// <summary>Headlamps may really light the road.</summary>
    bool UseRealtimeLights { get; }

    /// <summary>Another player's car is built; from now on it rests while it is far away.</summary>
    void RegisterCar(CarSkin car);

    /// <summary>The player's car was exchanged: the screen and the driving aids follow its driven wheels.</summary>
    void FitControls(CarSkin car);
}

/// <summary>Cars that were built before a match began.</summary>
public interface ICarsPool
{
    /// <summary>The car of a player. It is handed out only once.</summary>
    PoolCarInstance? TryGetCarVisuals(RoomPlayer owner, CarLook look);

    /// <summary>A car of the skills test by its pack and its player; it comes back when the player changes cars.</summary>
    PoolCarInstance? TryGetCarVisualsSkillTest(string carAndPlayer);

    /// <summary>The car of a bot. It is handed out only once.</summary>
    PoolCarInstance? TryGetCarTrainingRace(string botId);

    void TakeBack(PoolCarInstance car);
}

/// <summary>The built look of a car, for a <see cref="CarSkin"/> to put on.</summary>
public sealed record PoolCarInstance(CarLook Look, CarVisuals ChassisCarVisuals, WheelVisuals WheelsVisuals, CarMaterialSet Materials);

/// <summary>The garage, as cars know it.</summary>
public interface IShowRoom
{
    /// <summary>Parts are tried out by their names, owned or not.</summary>
    bool testMode { get; }
    CarSkin? currentCarSkin { get; }

    /// <summary>The model of the car that it shows.</summary>
    string? currentCarId { get; }

    /// <summary>The car stands there, so that a player who comes in sees no empty hall.</summary>
    bool HasCar { get; }
}

/// <summary>A film is being made: every car's tyres smoke, whatever the player has chosen for his drives.</summary>
public interface IMovieRecorder;
