using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Orvo.Server.Backend.Storage;

// Damage in a file spreads with every change, so all of it is read at each start.
internal sealed partial class SqliteDatabase
{
    /// <summary>The library's error code for an inspection that <see cref="EndInspection"/> has cut short.</summary>
    private const int Interrupted = 9;

    /// <summary>
    /// How long the start waits for the inspection, which is enough for a few thousand players. With a larger file the inspection goes on while
    /// players connect.
    /// </summary>
    private static readonly TimeSpan usualPatience = TimeSpan.FromSeconds(0.3);

    private readonly TimeSpan patience;
    private readonly SqliteConnection inspector;
    /// <summary>Results in what is wrong with the file, or null.</summary>
    private Task<string?> inspection = Task.FromResult<string?>(null);
    /// <summary>Damage has been found, by the inspection or later by a request that came upon it. Nothing is changed any more.</summary>
    private bool isDamaged;

    /// <summary>Begins to read the whole file, and throws if it is found damaged before the start goes on.</summary>
    /// <param name="toTheEnd">Whether the start waits until everything is read.</param>
    private void Inspect(bool toTheEnd)
    {
        inspection = Task.Factory.StartNew(ReadThrough, TaskCreationOptions.LongRunning);
        if (!toTheEnd && (patience == TimeSpan.Zero || !inspection.Wait(patience))) StopChangesWhenDamaged().Ignore();
        else if (inspection.Result is { } finding) throw HowToRestore(finding);
    }

    private string? ReadThrough()
    {
        try
        {
            inspector.Open();
            using var check = inspector.CreateCommand();
            check.CommandText = "PRAGMA quick_check(1)";
            return (string?)check.ExecuteScalar() is var finding and not "ok" ? finding : null;
        }
        catch (SqliteException problem)
        {
            return problem.SqliteErrorCode == Interrupted ? null : problem.Message;
        }
        finally
        {
            inspector.Close();
        }
    }

    private async Task StopChangesWhenDamaged()
    {
        if (await inspection is { } finding) StopChanges(finding);
    }

    /// <summary>Refuses all further changes, for they would be lost with the damaged file. The log says so once.</summary>
    private Refusal StopChanges(string finding)
    {
        if (!Interlocked.Exchange(ref isDamaged, true)) log?.LogCritical("{Problem} Until then nothing is changed any more.", HowToRestore(finding).Message);
        return Refusal.Damaged;
    }

    private static bool IsDamage(Exception problem) => problem is SqliteException { SqliteErrorCode: Damaged or NoDatabase };

    private async Task EndInspection()
    {
        if (inspector.Handle is { } line) raw.sqlite3_interrupt(line);
        await inspection;
        await inspector.DisposeAsync();
    }

    /// <summary>Tells the server's owner what is damaged, and how he gets back to a copy.</summary>
    private InvalidOperationException HowToRestore(string finding) => new(
        $"{file} is damaged ({finding.Split('\n')[^1].Trim('.', ' ')}). " + (Directory.Exists(Copies)
            ? $"To go back, end this program, move {Path.GetFileName(file)} and {Path.GetFileName(file)}-wal to another folder, for something may still be saved from them, "
                + $"and copy one of the last days from {Copies} to {file}."
            : "There is no copy of it yet: to begin anew, end this program and move the file to another folder."));
}
