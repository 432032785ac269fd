namespace Orvo.Game.Data.EventGames;

/// <summary>Ghosts do tasks, and hunters catch them by staying close to them for a while.</summary>
/// <param name="GhostTasksToWin">Tasks that all ghosts together have to do.</param>
/// <param name="HunterRadius">Metres from a hunter within which a ghost is caught.</param>
/// <param name="TimeToHunt">Seconds that a hunter has to stay so near to catch a ghost.</param>
/// <param name="HeadStart">Seconds at the beginning in which nobody is caught.</param>
/// <param name="SafeTime">Seconds for which a ghost that was caught cannot be caught again.</param>
/// <param name="SpawnTasks">How many tasks are open at a time.</param>
/// <param name="StayZoneTime">Seconds to stay in a circle.</param>
/// <param name="CameraSpeed">Kilometres an hour that a ghost has to reach at a speed camera.</param>
public sealed record GhostHuntersConfig(float PlayTime, int HuntersCount, int GhostLives, int GhostTasksToWin, float HunterRadius, float TimeToHunt,
    float HeadStart, float SafeTime, int SpawnTasks, float StayZoneTime, float CameraSpeed, GhostHuntersAudioConfig Audio);

/// <param name="Caught">The player has caught a ghost.</param>
/// <param name="GotCaught">The player was caught.</param>
/// <param name="TaskDone">The player has done a task.</param>
public sealed record GhostHuntersAudioConfig(string Start, string Caught, string GotCaught, string TaskDone, string Win, string Lose);
