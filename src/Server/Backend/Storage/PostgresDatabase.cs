using System.Collections.Concurrent;
using Npgsql;
using IsolationLevel = System.Data.IsolationLevel;

namespace Orvo.Server.Backend.Storage;

/// <summary>
/// A PostgreSQL database that many servers share. It keeps their changes apart: when two conflict, one of them is tried again. So is a change that
/// was cut off, for example by a restart of the database, unless it may be on disk already: then <see cref="Uncertain"/> is thrown.
/// </summary>
internal sealed class PostgresDatabase : IDatabase
{
    /// <summary>Three servers with 30 connections each stay within PostgreSQL's default limit.</summary>
    private const string Defaults = "Maximum Pool Size=30;Max Auto Prepare=50;Auto Prepare Min Usages=2";

    /// <summary>How many times something is tried beside everything else, before it waits for its turn.</summary>
    private const int HastyAttempts = 3;
    /// <summary>After trouble other than conflicts, such as a lost connection. The pauses in between add up to a few seconds.</summary>
    private const int MostAttempts = 14;

    /// <summary>One of several conflicting changes always succeeds, so each gets through if it is tried often enough.</summary>
    private const int MostConflicts = 100;

    private static readonly Dialect words = new(
        Bytes: "BYTEA", Counter: "BIGINT GENERATED ALWAYS AS IDENTITY PRIMARY KEY", ByKey: "", Plain: "TEXT COLLATE \"C\"",
        // Servers that start together make the tables one after another. The lock's number only has to be the same for all of them.
        Begin: "BEGIN; SELECT pg_advisory_xact_lock(7072); CREATE TABLE IF NOT EXISTS version (number INTEGER NOT NULL)",
        Version: "SELECT max(number) FROM version", SetVersion: "INSERT INTO version SELECT");

    /// <summary>How long the log does not repeat the same trouble.</summary>
    private static readonly TimeSpan silence = TimeSpan.FromMinutes(10);

    private readonly SemaphoreSlim turns = new(1);
    private readonly ILogger? log;
    private readonly ConcurrentDictionary<string, DateTime> lastWarnings = [];

    /// <summary>Waits for a database that does not run yet, as when all machines start together.</summary>
    /// <param name="connectionString">Such as "Host=db;Username=orvo;Password=..;Database=orvo".</param>
    public PostgresDatabase(string connectionString, ILogger? log = null)
    {
        this.log = log;
        Source = NpgsqlDataSource.Create($"{Defaults};{connectionString}");
        try
        {
            while (!IsReady()) Thread.Sleep(1000);
        }
        catch
        {
            Source.Dispose();
            throw;
        }
    }

    public string Place
    {
        get
        {
            var settings = new NpgsqlConnectionStringBuilder(Source.ConnectionString);
            return $"the database \"{settings.Database ?? settings.Username}\" on {settings.Host}";
        }
    }

    /// <summary>For libraries that bring their own queries.</summary>
    public NpgsqlDataSource Source { get; }

    public Task<T> Read<T>(Func<Connection, Task<T>> read) => Ask(async () =>
    {
        await using var connection = Use(await Source.OpenConnectionAsync());
        return await read(connection);
    });

    public Task<T> Write<T>(Func<Connection, Task<T>> change) => Ask(() => Commit(change));

    public Task<DateTimeOffset> Now() => Read(static async connection => DateTimeOffset.FromUnixTimeMilliseconds(
        await connection.One<long>("SELECT CAST(extract(epoch FROM clock_timestamp()) * 1000 AS BIGINT)")));

    /// <summary>Backups are up to the database's operator.</summary>
    public Task KeepCopy(DateTimeOffset now) => Task.CompletedTask;

    public ValueTask DisposeAsync()
    {
        turns.Dispose();
        return Source.DisposeAsync();
    }

    private static Connection Use(NpgsqlConnection line) => new(line, static _ => new NpgsqlParameter());

    private async Task<T> Commit<T>(Func<Connection, Task<T>> change)
    {
        var line = await Source.OpenConnectionAsync();
        await using var connection = Use(line);
        await using var transaction = await line.BeginTransactionAsync(IsolationLevel.Serializable);
        var result = await change(connection);
        try
        {
            // A conflict or a full disk leaves nothing stored. After any other failure nobody knows.
            await transaction.CommitAsync();
        }
        catch (NpgsqlException problem) when (problem is not PostgresException
        {
            SqlState: PostgresErrorCodes.SerializationFailure or PostgresErrorCodes.DiskFull,
        })
        {
            throw new Uncertain(problem);
        }
        return result;
    }

    /// <summary>Reads or changes something. Trouble that only the database's owner can mend is logged for him, and the request is refused with a reason.</summary>
    private async Task<T> Ask<T>(Func<Task<T>> attempt)
    {
        try
        {
            return await Insist(attempt);
        }
        catch (NpgsqlException problem) when (problem.SqlState == PostgresErrorCodes.DiskFull)
        {
            Warn("The disk of the database is full: until there is room, nothing that players do is kept.");
            throw Refusal.NoRoom;
        }
        catch (PostgresException problem) when (IsDamage(problem.SqlState))
        {
            Warn($"The database is damaged ({problem.MessageText}). Mend it, or read back a copy that pg_dump has made: until then, nothing that players do there is kept.");
            throw Refusal.Damaged;
        }
        catch (NpgsqlException problem) when (problem.IsTransient)
        {
            Warn($"The database does not answer ({problem.Message}). Until it does, nothing that players do is kept.");
            throw Refusal.Away;
        }
    }

    private void Warn(string trouble)
    {
        var now = DateTime.UtcNow;
        if (lastWarnings.TryGetValue(trouble, out var last) && now - last < silence) return;
        lastWarnings[trouble] = now;
        log?.LogCritical("{Trouble}", trouble);
    }

    /// <summary>Pages that can't be read, files or tables that are gone or closed.</summary>
    private static bool IsDamage(string state) => state is PostgresErrorCodes.DataCorrupted or PostgresErrorCodes.IndexCorrupted
        or PostgresErrorCodes.UndefinedFile or PostgresErrorCodes.IoError or PostgresErrorCodes.UndefinedTable or PostgresErrorCodes.InsufficientPrivilege;

    /// <summary>Tries something again after conflicts and passing trouble.</summary>
    private async Task<T> Insist<T>(Func<Task<T>> attempt)
    {
        for (var number = 1; ; number++)
        {
            // After some failed attempts changes take turns: a crowd that changes the same rows would only go on failing.
            var inTurn = number > HastyAttempts;
            if (inTurn) await turns.WaitAsync();
            try
            {
                return await attempt();
            }
            catch (NpgsqlException problem) when (problem is { IsTransient: true, SqlState: not PostgresErrorCodes.DiskFull }
                && number < (problem.SqlState == PostgresErrorCodes.SerializationFailure ? MostConflicts : MostAttempts))
            {
            }
            finally
            {
                if (inTurn) turns.Release();
            }
            await Task.Delay(Random.Shared.Next(1 << Math.Min(number, 10)));
        }
    }

    private bool IsReady()
    {
        try
        {
            Insist(Prepare).GetAwaiter().GetResult();
            return true;
        }
        catch (NpgsqlException problem) when (problem.IsTransient)
        {
            log?.LogWarning("The server waits for its database: {Problem}", problem.Message);
            return false;
        }
    }

    private async Task<int> Prepare()
    {
        await using var connection = Use(await Source.OpenConnectionAsync());
        return await Upgrades.Apply(connection, words);
    }
}
