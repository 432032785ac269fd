namespace Orvo.Server;

/// <summary>Tells which player a request comes from. Every service of this server asks here and nowhere else.</summary>
public interface ISessions
{
    /// <summary>The player who signed in and was given this token; null when it is unknown or has expired.</summary>
    ValueTask<string?> PlayerOf(string? token);

    /// <summary>Why a token opens nothing any more.</summary>
    Task<SessionEnd> EndOf(string? token);

    /// <summary>
    /// Begins a session for a player who has proved who he is, and returns its token. The token's first use ends his earlier session.
    /// </summary>
    Task<string> Begin(string player);

    /// <summary>Signs a player out everywhere, or everywhere else.</summary>
    /// <param name="except">The token of a session that goes on.</param>
    Task EndAll(string player, string? except = null);

    /// <summary>
    /// Some or all sessions of this player have ended, so the connections that were opened with them have to close. Raised on any thread.
    /// </summary>
    event Action<string>? Ended;

    /// <summary>
    /// This player was signed out everywhere, for example by a ban, so all his connections have to close. Raised right after <see cref="Ended"/>.
    /// </summary>
    event Action<string>? SignedOut;
}

public enum SessionEnd
{
    /// <summary>The server knows no such session: there never was one, or the database was put back to an older copy.</summary>
    Unknown,
    /// <summary>Its time was up, or its player was signed out.</summary>
    RanOut,
    /// <summary>A newer session of the same player has taken its place.</summary>
    Replaced,
}
