namespace Orvo.Workshop.Drawings;

/// <summary>Pictures that take long to make are made once on each computer and then read from disk.</summary>
internal static class KeptPictures
{
    private static readonly string Folder = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orvo", "made", "pictures");

    /// <param name="file">Ends in .png or .jpg. Another picture needs another name, so put a number into it that grows with changes.</param>
    public static Sprite Get(string file, Func<Sprite> make)
    {
        if (Find(file) is { } known) return known;
        var made = make();
        Keep(file, made.Texture);
        return made;
    }

    public static bool Has(string file) => File.Exists(Path.Combine(Folder, file));

    public static Sprite? Find(string file) =>
        Has(file) && Pictures.Decode(File.ReadAllBytes(Path.Combine(Folder, file))) is { } known
            ? new Sprite(new Texture(known.Width, known.Height, known.Pixels!) { Repeats = false })
            : null;

    public static void Keep(string file, Texture picture)
    {
        // Another game may be writing it just now; whoever is last is as right as the first.
        var draft = Path.Combine(Folder, Guid.NewGuid().ToString("N") + Path.GetExtension(file));
        try
        {
            Pictures.Save(picture, draft);
            File.Move(draft, Path.Combine(Folder, file), overwrite: true);
        }
        catch (IOException full)
        {
            Log.Warn($"{file} could not be kept and will be made again: {full.Message}");
        }
    }
}
