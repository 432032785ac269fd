namespace Orvo.Game.Data.EventGames;

/// <summary>Football with cars. Times in seconds, distances in metres.</summary>
/// <param name="ExtraTime">After a draw.</param>
/// <param name="FirstPause">Before the first kick-off.</param>
/// <param name="ControlActivateDelay">From a goal until the next kick-off.</param>
/// <param name="EndDelay">From the last whistle to the results.</param>
/// <param name="DistanceToGatesOnLose">How far from the middle the ball lies after a goal, towards the side that let it in.</param>
/// <param name="DistanceBallRespawn">A ball that is further away has left the pitch.</param>
/// <param name="NitroForGoal">Per cent of a full bottle for everybody.</param>
public sealed record BeachFootballConfig(float PlayTime, float ExtraTime, float FirstPause, float ControlActivateDelay, float EndDelay,
    float DistanceToGatesOnLose, float DistanceBallRespawn, int NitroForGoal, BeachFootballBallConfig Ball, BeachFootballAudioConfig Audio);

/// <summary>Metres a second. A ball that rolls is kept between the two.</summary>
public sealed record BeachFootballBallConfig(float MinSpeed, float MaxSpeed);

/// <param name="Count">The last seconds before the ball is free.</param>
/// <param name="RoundStart">The ball is free.</param>
public sealed record BeachFootballAudioConfig(string GameStart, string GameWin, string GameLose, string EnemyScored, string OurScored, string Count,
    string RoundStart, string OverTime);
