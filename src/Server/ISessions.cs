namespace Orvo.Server;

/// <summary>Who is behind a request: every service of this server asks here and nowhere else.</summary>
public interface ISessions
{
    /// <summary>The player who signed in and was given this token; null when it is unknown or has expired.</summary>
    ValueTask<string?> PlayerOf(string? token);

    /// <summary>Why a token opens nothing any more.</summary>
    Task<SessionEnd> EndOf(string? token);

    /// <summary>A new session for a player who has proved who he is: its token. Its first use ends his last one.</summary>
    Task<string> Begin(string player);

    /// <summary>Signs a player out everywhere, or everywhere else.</summary>
    /// <param name="except">The token of a session that goes on.</param>
    Task EndAll(string player, string? except = null);

    /// <summary>Some or all sessions of a player have ended. Lines that were opened with them must not go on; told on any thread.</summary>
    event Action<string>? Ended;

    /// <summary>A player was signed out everywhere, as by a ban. Whatever line is open to him has to end; told on any thread.</summary>
    event Action<string>? SignedOut;
}

public enum SessionEnd
{
    /// <summary>Nothing is known of it: it was never one, or whoever runs the server has gone back to a copy from before.</summary>
    Unknown,
    /// <summary>Its time was up, or its player was signed out.</summary>
    RanOut,
    /// <summary>A newer session of the same player has taken its place.</summary>
    Replaced,
}
