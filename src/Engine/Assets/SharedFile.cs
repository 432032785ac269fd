namespace Orvo.Engine;

/// <summary>Files that another copy of the game may read while they are written: they appear whole or not at all.</summary>
public static class SharedFile
{
    public static void Write(string file, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var half = $"{file}.{Environment.ProcessId}.half";
        using (var stream = File.Create(half)) write(stream);
        File.Move(half, file, overwrite: true);
    }
}
