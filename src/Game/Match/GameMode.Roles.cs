using Orvo.Game.Data;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match;

// In some modes one car holds a role: the crown, the bomb or the hunt. Those modes override what is here; contacts and pickups ask it.
public abstract partial class GameMode
{
    /// <summary>
    /// The remote method that announces a new holder: who it is, since when in room time, and a flag. The flag is set when a pickup or a blast has
    /// brought him the role, and when he confirms that somebody has given it to him.
    /// </summary>
    public const string SetNewOwner = "SetNewOwner";
    /// <summary>The same for the hunter.</summary>
    public const string SetNewHunter = "SetNewHunter";

    /// <summary>Who wears the crown, carries the bomb or hunts.</summary>
    public virtual LerpCar? Holder => null;

    /// <summary>Whether a car holds the role, or held it a moment ago.</summary>
    public virtual bool HasHeld(LerpCar car) => false;

    /// <summary>
    /// The <see cref="LerpCar.Time"/> that counts here for a car after this client was told one: by the car's player, or by the master if that player
    /// is or was away.
    /// </summary>
    public virtual float Believe(LerpCar car, float told) => told;

    /// <summary>There are two sides, and players of one side do nothing to each other.</summary>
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

    /// <summary>Lets bombs fall on everybody, also on the player who has called them.</summary>
    public virtual void StartBombardment() { }
}
