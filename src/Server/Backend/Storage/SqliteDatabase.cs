using System.Collections.Concurrent;
using System.Threading.Channels;
using Microsoft.Data.Sqlite;

namespace Orvo.Server.Backend.Storage;

/// <summary>
/// One SQLite file. Changes queue up for one thread, which writes all that wait in a single transaction: a crowd costs hardly more than one player,
/// and whoever gets an answer knows that his change is on disk. Reads are so short that they run on the caller's thread.
/// </summary>
internal sealed partial class SqliteDatabase : IDatabase
{
    private const int MostPerTransaction = 500;

    // Error codes of the SQLite library.
    private const int Damaged = 11;
    private const int NoDatabase = 26;
    private const int Full = 13;
    private const int BadTransfer = 10;
    private const int Locked = 5;

    private static readonly Dialect words = new(
        Bytes: "BLOB", Counter: "INTEGER PRIMARY KEY AUTOINCREMENT", ByKey: "WITHOUT ROWID", Plain: "TEXT",
        Begin: "BEGIN IMMEDIATE", Version: "PRAGMA user_version", SetVersion: "PRAGMA user_version =");

    private readonly string file;
    private readonly ILogger? log;
    private readonly string connectionString;
    private readonly FileStream claim;
    private readonly ConcurrentBag<Connection> readers = [];
    private readonly Channel<Change> changes = Channel.CreateUnbounded<Change>(new UnboundedChannelOptions { SingleReader = true });
    private readonly Connection writer;
    private readonly Task writing;
    private string? lastWarning;

    /// <param name="patience">How long it waits for the inspection of the file.</param>
    public SqliteDatabase(string path, ILogger? log = null, TimeSpan? patience = null)
    {
        (this.log, this.patience) = (log, patience ?? usualPatience);
        // Two names of one file are one database.
        file = new FileInfo(path) is { LinkTarget: not null } link ? link.ResolveLinkTarget(returnFinalTarget: true)!.FullName : Path.GetFullPath(path);
        Private.CreateFolder(Path.GetDirectoryName(file)!);
        claim = Claim(file);
        Place = File.Exists(file) ? file : $"{file}, which is new";
        Private.CloseToOthers([file, file + "-wal", file + "-shm", .. Directory.Exists(Copies) ? Directory.GetFiles(Copies) : []]);
        connectionString = new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString();
        inspector = new SqliteConnection(connectionString);
        try
        {
            // The library would create a file that everybody may read. It would also open a read-only one, and every change would fail.
            Private.Open(file, FileMode.OpenOrCreate, FileAccess.ReadWrite).Dispose();
            writer = Wait(Prepare());
        }
        catch (Exception problem)
        {
            claim.Dispose();
            if (IsDamage(problem)) throw HowToRestore(problem.Message);
            // On a full disk even the first look at a file can fail as a read or write.
            if (problem is SqliteException { SqliteErrorCode: Full or BadTransfer })
                throw new InvalidOperationException($"{file} can't be written ({problem.Message.TrimEnd('.')}). Is the disk full?", problem);
            throw;
        }
        writing = Task.Factory.StartNew(Write, TaskCreationOptions.LongRunning);
    }

    public string Place { get; }

    public async Task<T> Read<T>(Func<Connection, Task<T>> read)
    {
        Connection? connection = null;
        try
        {
            if (!readers.TryTake(out connection)) connection = await Open();
            return await read(connection);
        }
        catch (SqliteException problem) when (IsDamage(problem))
        {
            throw StopChanges(problem.Message);
        }
        finally
        {
            if (connection != null) readers.Add(connection);
        }
    }

    public async Task<T> Write<T>(Func<Connection, Task<T>> change)
    {
        T result = default!;
        var waiting = new Change(connection => result = Wait(change(connection)));
        if (!changes.Writer.TryWrite(waiting)) throw new ObjectDisposedException(nameof(SqliteDatabase));
        await waiting.Done.Task;
        return result;
    }

    public async ValueTask DisposeAsync()
    {
        changes.Writer.TryComplete();
        await writing;
        await EndInspection();
        await writer.DisposeAsync();
        while (readers.TryTake(out var reader)) await reader.DisposeAsync();
        await claim.DisposeAsync();
    }

    /// <summary>
    /// Locks the file: a server holds its players in memory, so a second one on the same file would overwrite what the first has written.
    /// </summary>
    private static FileStream Claim(string file)
    {
        try
        {
            return Private.Open(file + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException problem) when (Private.IsHeld(problem))
        {
            throw new InvalidOperationException($"Another server is using {file}.", problem);
        }
    }

    private async Task<Connection> Open()
    {
        var line = new SqliteConnection(connectionString);
        line.Open();
        var connection = new Connection(line, static number => new SqliteParameter { ParameterName = $"${number}" });
        await connection.Run("PRAGMA busy_timeout = 5000; PRAGMA synchronous = FULL;");
        return connection;
    }

    private async Task<Connection> Prepare()
    {
        var connection = await Open();
        try
        {
            await connection.Run("PRAGMA journal_mode = WAL");
            // Upgrades change the whole file, so it has to be inspected to its end before them.
            Inspect(toTheEnd: await connection.One<long>(words.Version) < Upgrades.Count);
            await Upgrades.Apply(connection, words);
            return connection;
        }
        catch
        {
            await connection.DisposeAsync();
            throw;
        }
    }

    private void Write()
    {
        var batch = new List<Change>(MostPerTransaction);
        while (Wait(changes.Reader.WaitToReadAsync().AsTask()))
        {
            while (batch.Count < MostPerTransaction && changes.Reader.TryRead(out var change)) batch.Add(change);
            Commit(batch);
            batch.Clear();
        }
    }

    private void Commit(List<Change> batch)
    {
        if (isDamaged)
        {
            foreach (var change in batch) change.Done.SetException(Refusal.Damaged);
            return;
        }
        try
        {
            Wait(writer.Run("BEGIN IMMEDIATE"));
            foreach (var change in batch) change.Apply(writer);
            Wait(writer.Run("COMMIT"));
        }
        catch (Exception problem)
        {
            TakeBack();
            if (IsDamage(problem)) problem = StopChanges(problem.Message);
            if (batch.Count == 1)
            {
                batch[0].Done.SetException((problem as SqliteException)?.SqliteErrorCode switch
                {
                    Full => Warn($"The disk is full: until there is room for {file}, nothing that players do is kept.", Refusal.NoRoom),
                    Locked => Warn($"Another program has locked {file}: until it lets go, nothing that players do is kept.", Refusal.Away),
                    _ => problem,
                });
                return;
            }
            // One change has taken all others back with it, so each is tried again by itself.
            foreach (var change in batch) Commit([change]);
            return;
        }
        lastWarning = null;
        foreach (var change in batch) change.Done.SetResult();
    }

    /// <summary>Logs a reason once, and again only after a change has succeeded in between.</summary>
    private Refusal Warn(string reason, Refusal refusal)
    {
        if (lastWarning != reason) log?.LogCritical("{Trouble}", reason);
        lastWarning = reason;
        return refusal;
    }

    private void TakeBack()
    {
        try
        {
            Wait(writer.Run("ROLLBACK"));
        }
        catch (SqliteException)
        {
            // There was nothing to take back.
        }
    }

    /// <summary>This blocks only for new changes: the tasks of the SQLite library are complete when it returns them.</summary>
    private static T Wait<T>(Task<T> task) => task.GetAwaiter().GetResult();

    private sealed record Change(Action<Connection> Apply)
    {
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
