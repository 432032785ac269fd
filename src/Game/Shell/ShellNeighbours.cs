namespace Orvo.Game.Shell;

// Parts of the game that are built on top of the shell. It reaches each of them through Current.

/// <summary>Cars of everybody in the room, made before the map opens.</summary>
public interface ICarsPreparation
{
    bool IsDone { get; }

    /// <summary>0 to 1.</summary>
    float Progress { get; }

    /// <summary>How long the loading picture of the match stays at least.</summary>
    float LeastSeconds { get; }

    void CreatePool();
    void ClearPool();
}

/// <summary>Offers the membership of the club.</summary>
public interface IMembershipBanner
{
    /// <param name="isFirstEntry">The player has just started the game, and is not asked yet.</param>
    void ShowBanner(bool isFirstEntry);
}

/// <summary>The list of the player's performance cards.</summary>
public interface IDetailsMenu
{
    int CardCount { get; }
}

/// <summary>The garage's tools, as they are leafed through.</summary>
public interface IExtensionsMenu
{
    /// <summary>Sent with the number of the tool that is shown now.</summary>
    Signal<int> Switched { get; }
}

/// <summary>The tasks of the day.</summary>
public interface IDailyTasks
{
    /// <summary>Shows them, and reads them first if they are not known yet.</summary>
    void ShowTasksWithCheck();
}
