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

    /// <summary>Sends news to the other servers without waiting for them. From any thread.</summary>
    /// <param name="server">The only one to be told; null for all.</param>
    void Tell(object news, string? server = null);

    /// <summary>Registers who takes in one kind of news, with the sender's name. He must not wait for anything.</summary>
    void Hear<T>(Action<string, T> take);

    /// <summary>Another server has come. It has heard no news yet, and may already have changed what this one has read before.</summary>
    event Action<string>? Came;

    /// <summary>A server has ended, and with it whatever it alone had.</summary>
    event Action<string>? Gone;
}
