namespace Orvo.Server.Cluster;

/// <summary>
/// The other servers of the same game. Each receives all news from this one, once and in order, as long as both run. A single server has none, and
/// telling costs it nothing.
/// </summary>
public interface INeighbours
{
    /// <summary>The name by which the others know this server. It changes with every start.</summary>
    string Own { get; }

    bool IsAlone { get; }

    /// <summary>Sends news to the other servers without waiting for them. From any thread.</summary>
    /// <param name="server">The only one to be told; null for all.</param>
    void Tell(object news, string? server = null);

    /// <summary>Registers what is called for one kind of news, with the sender's name. It must not block.</summary>
    void Hear<T>(Action<string, T> take);

    /// <summary>
    /// Another server has joined. It has received no news yet, and may already have changed things in the database that this server still remembers.
    /// </summary>
    event Action<string>? Came;

    /// <summary>A server has ended, and everything that only it held is gone.</summary>
    event Action<string>? Gone;
}
