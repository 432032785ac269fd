using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Tests in the newcomer's first race.</summary>
public abstract class TrainingGame : WholeGame
{
    /// <summary>Starts the race, and finds the player's car and one of his rivals'.</summary>
    protected static (LerpCar Own, LerpCar Rival) Race()
    {
        ModeWithBots.CreateRoom();
        Scenes.Load("Desert");
        Until(static () => GameManager.Instance?.currentGameMode.listOfCars is { Count: 4 } cars && cars.TrueForAll(static car => car.Skin.IsInitialize));
        ((TrainingRace)GameManager.Instance!.currentGameMode).OnSelectControlType();
        Until(static () => GameManager.Instance.currentGameMode.gameState == GameState.Started);
        var own = MatchCarSpawner.Instance!.PlayerCarLerpCar!;
        return (own, GameManager.Instance.currentGameMode.listOfCars.Find(car => car != own)!);
    }
}
