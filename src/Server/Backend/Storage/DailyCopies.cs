namespace Orvo.Server.Backend.Storage;

/// <summary>One copy of the database for each of the last days that the server ran, in a folder beside it.</summary>
internal sealed class DailyCopies(Database database, TimeProvider clock)
{
    private const int Kept = 7;

    public void Keep()
    {
        var folder = database.File + ".copies";
        var name = Path.Combine(folder, $"{clock.GetUtcNow():yyyy-MM-dd}.db");
        if (File.Exists(name)) return;
        Directory.CreateDirectory(folder);
        var unfinished = name + ".part";
        File.Delete(unfinished);
        database.Read(connection => connection.Run("VACUUM INTO $1", unfinished));
        File.Move(unfinished, name);
        foreach (var old in Directory.GetFiles(folder, "*.db").OrderDescending().Skip(Kept)) File.Delete(old);
    }
}
