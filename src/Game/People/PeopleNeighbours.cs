using Orvo.Game.Match.Cars;

namespace Orvo.Game.People;

/// <summary>Words typed into the chat that play tricks on a car and on whoever sits in it.</summary>
public interface ICarCommands
{
    /// <summary>A car has come. What has been typed for it before may be told at once.</summary>
    void Await(LerpCar car);

    /// <summary>Somebody has come with his car; he is dressed and can be told what to do.</summary>
    void Init(LerpCar car, LerpCharacter character);
}
