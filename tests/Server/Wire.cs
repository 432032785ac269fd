/*
 * Links servers in one process: Tell calls the other wires' takers directly, so news has arrived
 * when it returns. All wires share one dictionary, and a server must be in it and listening before
 * Join.
 */
using Orvo.Server.Cluster;

namespace Orvo.Tests.Server;

/// <summary>A server's line to the others, which are in this process.</summary>
internal sealed class Wire(string name, Dictionary<string, Wire> all) : INeighbours
{
    /// <summary>
    /// Holds one taker for each type of news: a later Hear replaces the earlier, and news of a type
    /// the receiver doesn't hear throws.
    /// </summary>
    private readonly Dictionary<Type, Action<string, object>> takers = [];

    public event Action<string>? Came;
    public event Action<string>? Gone;

    public string Own => name;
    public bool IsAlone => all.Count < 2;

    public void Tell(object news, string? server = null)
    {
        foreach (var other in all.Values)
            if (other != this && (server is null || other.Own == server)) other.takers[news.GetType()](Own, news);
    }

    public void Hear<T>(Action<string, T> take) => takers[typeof(T)] = (server, news) => take(server, (T)news);

    /// <summary>This server and the others learn of each other.</summary>
    public void Join()
    {
        foreach (var other in all.Values.Where(other => other != this))
        {
            other.Came?.Invoke(Own);
            Came?.Invoke(other.Own);
        }
    }

    public void Lose(string server) => Gone?.Invoke(server);
}
