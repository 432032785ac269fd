namespace Orvo.Server.Backend.Storage;

/// <summary>
/// Keeps everything that has to outlive the server's process. Queries use the SQL that all databases understand, with parameters called $1, $2 and
/// so on; what differs between them, such as how tables are created, stands in the implementations.
/// </summary>
internal interface IDatabase : IAsyncDisposable
{
    /// <summary>Where the data lies, in words for the server's operator.</summary>
    string Place { get; }

    Task<T> Read<T>(Func<Connection, Task<T>> read);

    /// <summary>
    /// Changes something as if nobody else changed anything meanwhile, and ends when it is on disk. A change that throws is taken back whole. It
    /// may run more than once, so it touches and awaits nothing but its connection. Throws <see cref="Uncertain"/> when the database went away
    /// before it could say whether the change is on disk.
    /// </summary>
    Task<T> Write<T>(Func<Connection, Task<T>> change);

    /// <summary>The time of the machine that the database runs on.</summary>
    Task<DateTimeOffset> Now();

    /// <summary>Keeps one copy a day, unless the database has an operator who makes backups.</summary>
    Task KeepCopy(DateTimeOffset now);
}

/// <summary>The database went away before it could say whether a change is on disk.</summary>
internal sealed class Uncertain(Exception problem) : Exception("The database went away while it stored a change.", problem);
