using Orvo.Game.Match.Cars;

namespace Orvo.Game.People;

/// <summary>Words typed into the chat that play tricks on a car and the avatar in it.</summary>
public interface ICarCommands
{
    /// <summary>A car has come. Commands that its player typed earlier may arrive at once, before the car is ready.</summary>
    void Await(LerpCar car);

    /// <summary>A car and its avatar are ready, and commands can be carried out on them.</summary>
    void Init(LerpCar car, LerpCharacter character);
}
