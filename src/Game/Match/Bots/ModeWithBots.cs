using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.Shell;
using Orvo.Game.Shell.Training;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Bots;

/// <summary>The way into the training race and out again. It needs no service: the player is alone in a room that only his own client knows.</summary>
public static class ModeWithBots
{
    /// <summary>Names the room; nobody else ever sees it.</summary>
    private const string RoomName = "TRAINING";

    public static void LoadindTraining()
    {
        CreateRoom();
        LearningController.OnRoomStarted();
        SceneLoader.Open(OrvoSettings.Instance.trainingMaps.ToString());
    }

    public static void CreateRoom()
    {
        var (client, settings) = (RoomClient.Current, OrvoSettings.Instance);
        GameRun.AgainstBots = true;
        client.Offline = true;
        client.LocalPlayer.SetTeam(RoomTeam.none);
        client.CreateRoom(RoomName, new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.MAP_KEY] = (int)settings.trainingMaps,
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.TrainingRace,
            [RoomPropsKey.PATH_KEY] = settings.pathConfig,
        }).ByItself("The training's room");
    }

    /// <param name="success">The player drove to the end.</param>
    public static void EndTraining(bool success)
    {
        RoomClient.Current.Offline = false;
        GameRun.AgainstBots = false;
        CarPark.Now.DemoRace = success;
        // A player who has left early may want to try again before he chooses his own car.
        if (success && LearningController.CurrentStep == LearningStep.NewPlayer) LearningController.SetStepStatic(LearningStep.BuyCar);
        SceneLoader.Open(OrvoSettings.Instance.GarageSceneName);
    }
}
