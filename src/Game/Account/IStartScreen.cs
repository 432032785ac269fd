namespace Orvo.Game.Account;

/// <summary>The screen that the player sees until he is in his garage. It tells him what is loading, or why he can't play.</summary>
public interface IStartScreen
{
    void Tell(string text);

    /// <summary>How much is loaded, 0 to 1.</summary>
    void ShowProgress(float part);

    void ShowBan(Ban ban);

    /// <summary>The server no longer speaks with this version.</summary>
    void ShowOldVersion();

    /// <summary>The player plays at another computer, and may want to go on here.</summary>
    void ShowElsewhere();

    /// <summary>Ends when the player wants to try again.</summary>
    /// <param name="isSilent">The server did not answer: the player may want to check his connection.</param>
    Task AskRetry(string problem, bool isSilent);

    /// <summary>Ends when the player trusts a server that shows another certificate than before.</summary>
    Task AskTrust(string server);
}

/// <summary>Why a player may not play, and until when, as he reads it in his language.</summary>
/// <param name="Player">The sentence that tells of the ban, with his id in it.</param>
public sealed record Ban(string Player, string Reason, string Expires);
