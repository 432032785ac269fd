namespace Orvo.Server.Backend.Storage;

internal sealed partial class SqliteDatabase
{
    private const int KeptCopies = 7;

    public Task<DateTimeOffset> Now() => Task.FromResult(DateTimeOffset.UtcNow);

    /// <summary>One for each of the last days that the server ran, in a folder beside the file.</summary>
    public async Task KeepCopy(DateTimeOffset now)
    {
        var folder = file + ".copies";
        var name = Path.Combine(folder, $"{now:yyyy-MM-dd}.db");
        if (File.Exists(name)) return;
        Directory.CreateDirectory(folder);
        var unfinished = name + ".part";
        File.Delete(unfinished);
        await Read(connection => connection.Run("VACUUM INTO $1", unfinished));
        File.Move(unfinished, name);
        foreach (var old in Directory.GetFiles(folder, "*.db").OrderDescending().Skip(KeptCopies)) File.Delete(old);
    }
}
