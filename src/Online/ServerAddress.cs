namespace Orvo.Online;

/// <summary>
/// Where the game finds its server, as soon as it is there. It may know several: any of them knows every player, so when one does not
/// answer, the next one is asked, with the same session.
/// </summary>
public sealed class ServerAddress(Task<IReadOnlyList<Uri>> servers)
{
    /// <summary>The place in the list of the server that is asked now.</summary>
    private int current;

    /// <param name="servers">
    /// Each player's game asks them in a random order, so that they share the work, also that of a server that has failed.
    /// </param>
    public ServerAddress(IReadOnlyList<Uri> servers) : this(Task.FromResult(Shuffle(servers)))
    {
    }

    /// <summary>Whether the server runs in this program, for this player.</summary>
    public bool IsInside { get; private init; }

    /// <summary>Ends when there is a server, or with the reason why there is none.</summary>
    public Task Ready => servers;

    /// <summary>How many there are to be asked in turn.</summary>
    public int Count => servers.IsCompletedSuccessfully ? servers.Result.Count : 1;

    /// <summary>A number that changes as soon as another server has taken the place of one of these.</summary>
    internal int Generation => servers.IsCompletedSuccessfully ? servers.Result.Sum(ServerTrust.GenerationOf) : 0;

    public static implicit operator ServerAddress(Task<Uri> only) => new(OnlyOne(only));

    public static implicit operator ServerAddress(Uri only) => new([only]);

    public static ServerAddress Inside(Task<Uri> server) => new(OnlyOne(server)) { IsInside = true };

    public async Task<Uri> Get() => (await servers.ConfigureAwait(false))[current];

    /// <summary>All that were named, as soon as they are known.</summary>
    public Task<IReadOnlyList<Uri>> All() => servers;

    /// <summary>Moves on to the next server, because this one did not answer. Does nothing if that has happened already.</summary>
    public void Miss(Uri server)
    {
        if (!servers.IsCompletedSuccessfully) return;
        var (all, old) = (servers.Result, current);
        if (all[old] == server) Interlocked.CompareExchange(ref current, (old + 1) % all.Count, old);
    }

    private static IReadOnlyList<Uri> Shuffle(IReadOnlyList<Uri> servers)
    {
        Uri[] order = [.. servers];
        Random.Shared.Shuffle(order);
        return order;
    }

    private static async Task<IReadOnlyList<Uri>> OnlyOne(Task<Uri> server) => [await server.ConfigureAwait(false)];
}
