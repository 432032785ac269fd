namespace Orvo.Server.Cluster;

/// <summary>
/// The other servers of the same game. Each hears all news of this one once and in order, as long as both live. A server alone has none,
/// and telling costs it nothing.
/// </summary>
public interface INeighbours
{
    /// <summary>What the others know this server by. When it is started again it has another name.</summary>
    string Own { get; }

    bool IsAlone { get; }

    /// <summary>From any thread; nobody waits for the others.</summary>
    /// <param name="server">The only one to be told; null for all.</param>
    void Tell(object news, string? server = null);

    /// <summary>Takes one kind of news in, with its sender's name. Whoever takes it must not wait for anything.</summary>
    void Hear<T>(Action<string, T> take);

    /// <summary>There is another server now. It knows nothing yet, and what this one knew without asking may have changed there.</summary>
    event Action<string>? Came;

    /// <summary>A server has ended, and with it whatever it alone had.</summary>
    event Action<string>? Gone;
}
