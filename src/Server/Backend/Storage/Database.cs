/*
 * Runs reads and changes against one SQLite file, held through a lock file for as long as the
 * object lives. The constructor settles the path, takes the lock, checks and upgrades the file,
 * and only then starts the writing thread. Write puts a change into a channel and waits, while
 * that thread runs what it collects on its own connection in Commit and then wakes the callers.
 * Read goes past the queue, on the caller's thread with a connection from a bag.
 */
using System.Collections.Concurrent;
using System.Threading.Channels;
using Microsoft.Data.Sqlite;

namespace Orvo.Server.Backend.Storage;

/// <summary>
/// One SQLite file. Changes queue up for one thread, which writes all that wait in a single transaction: a crowd costs hardly more
/// than one player, and whoever gets an answer knows that his change is on disk.
/// </summary>
internal sealed class Database : IAsyncDisposable
{
    private const int MostPerTransaction = 500;

    // Numbers of the library.
    private const int Damaged = 11;
    private const int NoDatabase = 26;

    private readonly string connectionString;
    private readonly FileStream claim;
    private readonly ConcurrentBag<Connection> readers = [];
    private readonly Channel<Change> changes = Channel.CreateUnbounded<Change>(new UnboundedChannelOptions { SingleReader = true });
    private readonly Connection writer;
    private readonly Task writing;

    public Database(string file)
    {
        // Two names of one file are one database.
        File = new FileInfo(file) is { LinkTarget: not null } link ? link.ResolveLinkTarget(returnFinalTarget: true)!.FullName : Path.GetFullPath(file);
        Directory.CreateDirectory(Path.GetDirectoryName(File)!);
        claim = Claim(File);
        connectionString = new SqliteConnectionStringBuilder { DataSource = File, Pooling = false }.ToString();
        try
        {
            writer = Prepare(connectionString);
        }
        catch (SqliteException problem) when (problem.SqliteErrorCode is Damaged or NoDatabase)
        {
            // The lock is given up on failure, or another attempt in this process would be told
            // that the file is in use.
            claim.Dispose();
            throw IsDamaged(problem.Message);
        }
        catch
        {
            claim.Dispose();
            throw;
        }
        writing = Task.Factory.StartNew(Write, TaskCreationOptions.LongRunning);
    }

    public string File { get; }

    private Connection Prepare(string connectionString)
    {
        var connection = new Connection(connectionString);
        try
        {
            // Checked before the journal mode and the upgrades, so that they don't write to a file
            // found damaged.
            if (connection.One<string>("PRAGMA quick_check(1)") is var finding and not "ok") throw IsDamaged(finding!);
            connection.Run("PRAGMA journal_mode = WAL");
            Upgrades.Apply(connection);
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    public T Read<T>(Func<Connection, T> read)
    {
        // The bag grows to as many connections as there were reads at the same time.
        if (!readers.TryTake(out var connection)) connection = new Connection(connectionString);
        try
        {
            return read(connection);
        }
        finally
        {
            readers.Add(connection);
        }
    }

    /// <summary>Ends when the change is on disk. A change that throws is taken back whole, without touching its neighbours.</summary>
    public async Task<T> Write<T>(Func<Connection, T> change)
    {
        T result = default!;
        // May run twice, when its batch is rolled back, so it must change nothing outside its
        // connection but the result.
        var waiting = new Change(connection => result = change(connection));
        // The channel has no bound, so it refuses a change only once disposal has closed it.
        if (!changes.Writer.TryWrite(waiting)) throw new ObjectDisposedException(nameof(Database));
        await waiting.Done.Task;
        return result;
    }

    public async ValueTask DisposeAsync()
    {
        // Changes already queued are still stored: the thread stops when the closed channel is
        // empty. The lock goes last, after the connections.
        changes.Writer.TryComplete();
        await writing;
        writer.Dispose();
        while (readers.TryTake(out var reader)) reader.Dispose();
        await claim.DisposeAsync();
    }

    /// <summary>Players live in the memory of one server; a second one beside it would undo what the first has written.</summary>
    private static FileStream Claim(string file)
    {
        try
        {
            // The open handle is the lock, not the file's existence, so a file left by a crash
            // blocks nobody.
            return new FileStream(file + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException problem)
        {
            throw new InvalidOperationException($"Another server is using {file}, or it cannot be written.", problem);
        }
    }

    private InvalidOperationException IsDamaged(string finding) =>
        new($"{File} is damaged ({finding}). The README says how to go back to a copy of the last days.");

    private void Write()
    {
        var batch = new List<Change>(MostPerTransaction);
        while (changes.Reader.WaitToReadAsync().AsTask().GetAwaiter().GetResult())
        {
            while (batch.Count < MostPerTransaction && changes.Reader.TryRead(out var change)) batch.Add(change);
            Commit(batch);
            batch.Clear();
        }
    }

    private void Commit(List<Change> batch)
    {
        try
        {
            writer.Run("BEGIN IMMEDIATE");
            foreach (var change in batch) change.Apply(writer);
            writer.Run("COMMIT");
        }
        catch (Exception problem)
        {
            writer.TryRun("ROLLBACK");
            if (batch.Count == 1)
            {
                batch[0].Done.SetException(problem);
                return;
            }
            // If the second of three changes throws, all three are rolled back and run again
            // alone, in order: the first and third are stored, and only the second caller gets the
            // exception.
            foreach (var change in batch) Commit([change]);
            return;
        }
        foreach (var change in batch) change.Done.SetResult();
    }

    private sealed record Change(Action<Connection> Apply)
    {
        /// <summary>
        /// Without this option, callers' code could go on inside SetResult on the writing thread
        /// and hold up the queue.
        /// </summary>
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
