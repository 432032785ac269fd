using Orvo.Game.Data;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match;

// A crown, a bomb or the hunt passes from car to car. Modes that play with one say how; contacts and pickups ask here.
public abstract partial class GameMode
{
    /// <summary>The remote method by which a mode hears of a new holder: who, since when by the room's time, and whether it was stolen by a pickup.</summary>
    public const string SetNewOwner = "SetNewOwner";
    /// <summary>The same for the hunter.</summary>
    public const string SetNewHunter = "SetNewHunter";

    /// <summary>Who wears the crown, carries the bomb or hunts.</summary>
    public virtual LerpCar? Holder => null;

    /// <summary>Whether a car has it, or had it a moment ago.</summary>
    public virtual bool HasHeld(LerpCar car) => false;

    /// <summary>What a car's player tells of its <see cref="LerpCar.Time"/>, as far as this client believes it.</summary>
    public virtual float Believe(LerpCar car, float told) => told;

    /// <summary>Friends do not hunt each other.</summary>
    public virtual bool PlaysInTeams => false;

    /// <summary>Whom the player would most like to stop.</summary>
    public virtual LerpCar? Rival => GetFirstNotFinishedOpponent();

    /// <summary>The player's car has touched another player's.</summary>
    public virtual void Touch(LerpCar own, LerpCar other) { }

    /// <summary>The blast of a bomb has reached the player's car: it throws the car away.</summary>
    /// <returns>Whether it did anything to the car.</returns>
    public virtual bool Blast(LerpCar car, Vector3 place)
    {
        const float Safe = 0.1f;
        if (car.UntouchableTime > Safe) return false;
        var settings = OrvoSettings.Instance;
        car.View.Call(car.Owner!, "ApplyExplosionForce", place.X, place.Y, place.Z, settings.forceBombKick, settings.forceBombRadius, settings.upWardsBomb);
        return true;
    }

    /// <summary>Bombs fall on the others.</summary>
    public virtual void StartBombardment() { }

    /// <summary>A car drops the gears that it has gathered.</summary>
    public virtual void LooseSeeds(LerpCar car, Booster.BoosterType by) { }
}
