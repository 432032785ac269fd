using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Orvo.Server.Backend.Storage;

internal sealed partial class SqliteDatabase
{
    private const int KeptCopies = 7;

    /// <summary>The folder of the copies.</summary>
    private string Copies => file + ".copies";

    public Task<DateTimeOffset> Now() => Task.FromResult(DateTimeOffset.UtcNow);

    /// <summary>Keeps one copy for each of the last days that the server ran, in a folder beside the file.</summary>
    public async Task KeepCopy(DateTimeOffset now)
    {
        var name = Path.Combine(Copies, now.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture) + ".db");
        var others = Directory.Exists(Copies) ? [.. Directory.GetFiles(Copies, "*.db").Where(file => file != name)] : Array.Empty<string>();
        // Copies dated after today come from a clock that was ahead. Today's copy may then be an old one, too, so it is made anew; the others get
        // the present time, so that this happens only once.
        string[] ahead = [.. others.Where(copy => IsLater(copy) && File.GetLastWriteTimeUtc(copy) > now.UtcDateTime)];
        foreach (var copy in ahead) File.SetLastWriteTimeUtc(copy, now.UtcDateTime);
        if (ahead.Length == 0 && File.Exists(name) && IsOfToday(File.GetLastWriteTimeUtc(name))) return;
        // A copy of a damaged file would push out a good one, and before the first player there is nothing to keep.
        if (await inspection != null || isDamaged || await Read(static connection => connection.One<long>("SELECT 1 FROM players LIMIT 1")) == 0) return;
        Private.CreateFolder(Copies);
        var unfinished = name + ".part";
        Private.Open(unfinished, FileMode.Create).Dispose();
        await Read(connection => connection.Run("VACUUM INTO $1", unfinished));
        await ForgetSessions(unfinished);
        File.SetLastWriteTimeUtc(unfinished, now.UtcDateTime);
        File.Move(unfinished, name, overwrite: true);
        // The latest stay, today's among them. Those dated after today are the first to be deleted.
        foreach (var old in others.OrderBy(IsLater).ThenByDescending(static file => file, StringComparer.Ordinal).Skip(KeptCopies - 1)) File.Delete(old);

        bool IsOfToday(DateTime made) => made >= now.UtcDateTime.Date && made <= now.UtcDateTime;
        bool IsLater(string file) => string.CompareOrdinal(file, name) > 0;
    }

    /// <summary>
    /// Ends the sessions in a copy: if the server is ever restored from it, games have to sign in anew and read again what their players own.
    /// </summary>
    private static async Task ForgetSessions(string copy)
    {
        await using var line = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = copy, Pooling = false }.ToString());
        line.Open();
        await using var forget = line.CreateCommand();
        forget.CommandText = Sessions.DeleteAllButReplaced;
        forget.ExecuteNonQuery();
    }
}
