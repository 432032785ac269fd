namespace Orvo.Content;

/// <summary>Pictures that take long to make are made once on each computer and then read from disk.</summary>
internal static class KeptPictures
{
    private static readonly string Folder = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orvo", "made", "pictures");

    /// <param name="version">Raise it when the same name makes another picture.</param>
    public static Sprite Get(string name, int version, Func<Sprite> make)
    {
        var file = Path.Combine(Folder, $"{name}.{version}.png");
        if (File.Exists(file) && Pictures.Decode(File.ReadAllBytes(file)) is { } known)
            return new Sprite(new Texture(known.Width, known.Height, known.Pixels!) { Repeats = false });
        var made = make();
        // Another game may be writing it just now; whoever is last is as right as the first.
        var draft = file + "." + Guid.NewGuid().ToString("N");
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllBytes(draft, Pictures.Encode(made.Texture));
            File.Move(draft, file, overwrite: true);
        }
        catch (IOException full)
        {
            Log.Warn($"{name} could not be kept and will be made again: {full.Message}");
        }
        return made;
    }
}
