using Microsoft.Data.Sqlite;

namespace Orvo.Server.Backend.Storage;

internal sealed partial class SqliteDatabase
{
    private const int KeptCopies = 7;

    private string Copies => file + ".copies";

    public Task<DateTimeOffset> Now() => Task.FromResult(DateTimeOffset.UtcNow);

    /// <summary>One for each of the last days that the server ran, in a folder beside the file.</summary>
    public async Task KeepCopy(DateTimeOffset now)
    {
        var name = Path.Combine(Copies, $"{now:yyyy-MM-dd}.db");
        // One of a damaged file would drive out a good one, and before the first player there is nothing to keep.
        if (File.Exists(name) || await inspection != null || isDamaged || await Read(static connection => connection.One<long>("SELECT 1 FROM players LIMIT 1")) == 0) return;
        Private.CreateFolder(Copies);
        var unfinished = name + ".part";
        Private.Open(unfinished, FileMode.Create).Dispose();
        await Read(connection => connection.Run("VACUUM INTO $1", unfinished));
        await ForgetSessions(unfinished);
        File.Move(unfinished, name);
        foreach (var old in Directory.GetFiles(Copies, "*.db").OrderDescending().Skip(KeptCopies)) File.Delete(old);
    }

    /// <summary>Games still show what their players had before somebody went back to the copy. They sign in anew, and read it all again.</summary>
    private static async Task ForgetSessions(string copy)
    {
        await using var line = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = copy, Pooling = false }.ToString());
        line.Open();
        await using var forget = line.CreateCommand();
        forget.CommandText = Sessions.OnlyReplaced;
        forget.ExecuteNonQuery();
    }
}
