namespace Orvo.Game.Data;

/// <summary>What belongs to this run of the game and not to a player. A restart of the loop resets all but <see cref="IsPreparing"/>.</summary>
public static class GameRun
{
    static GameRun() => Loop.Restarted += static () => (SceneToLoad, BadNews, ImperialUnits, AgainstBots) = (null, null, false, false);

    /// <summary>The scene that the loading scene opens next.</summary>
    public static string? SceneToLoad { get; set; }
    /// <summary>The key of what the garage tells first: why the player is back.</summary>
    public static string? BadNews { get; set; }
    /// <summary>Miles and feet in place of kilometres and metres.</summary>
    public static bool ImperialUnits { get; set; }
    /// <summary>A match against drivers played by the game.</summary>
    public static bool AgainstBots { get; set; }
    /// <summary>The game is still making what each computer makes once, such as maps and pictures. That slows down everything else.</summary>
    public static bool IsPreparing { get; set; }
}
