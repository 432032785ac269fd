namespace Orvo.Game.Data;

/// <summary>Something to tell the player when there is time, and what a tap on it does.</summary>
public readonly record struct Notification(string message, Action? action);
