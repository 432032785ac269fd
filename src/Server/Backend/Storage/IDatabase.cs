namespace Orvo.Server.Backend.Storage;

/// <summary>
/// Where everything is kept that outlives a server. Queries are written in the words that all databases know, with parameters called $1,
/// $2 and so on; whatever differs, such as the tables' making, stands in the implementations.
/// </summary>
internal interface IDatabase : IAsyncDisposable
{
    /// <summary>Where everything lies, for the one who runs the server.</summary>
    string Place { get; }

    Task<T> Read<T>(Func<Connection, Task<T>> read);

    /// <summary>
    /// Changes something as if nobody else changed anything meanwhile, and ends when it is on disk. A change that throws is taken back
    /// whole. It may be begun again from the start, so it touches and awaits nothing but its connection. Throws <see cref="Uncertain"/>
    /// when the database went away before it could say whether the change is on disk.
    /// </summary>
    Task<T> Write<T>(Func<Connection, Task<T>> change);

    /// <summary>The time of the machine that it runs on.</summary>
    Task<DateTimeOffset> Now();

    /// <summary>Keeps a copy of each day, unless whoever runs the database does so.</summary>
    Task KeepCopy(DateTimeOffset now);
}

internal sealed class Uncertain(Exception problem) : Exception("The database went away while it stored a change.", problem);
