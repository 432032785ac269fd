namespace Orvo.Workshop.Drawings;

/// <summary>Pictures that take long to make are made once on each computer and then read from disk.</summary>
internal static class KeptPictures
{
    /// <param name="name">The picture's name, which ends in .png or .jpg.</param>
    public static string PathOf(string name) => MadeThings.PathOf("pictures", Path.GetFileNameWithoutExtension(name), "", Path.GetExtension(name));

    public static Sprite Get(string name, Func<Sprite> make)
    {
        var file = PathOf(name);
        if (Find(file) is { } known) return known;
        var made = make();
        Keep(file, made.Texture);
        return made;
    }

    /// <summary>The picture that <see cref="Keep"/> wrote to this file; null if there is none.</summary>
    public static Sprite? Find(string file)
    {
        var known = Read(file);
        if (known is not null) MadeThings.Mark(file);
        return known;
    }

    /// <summary>The picture in a file, or null if there is none. Files that came with the game are read by this, as they need no mark of use.</summary>
    public static Sprite? Read(string file) =>
        File.Exists(file) && Pictures.Decode(File.ReadAllBytes(file)) is { } known
            ? new Sprite(new Texture(known.Width, known.Height, known.Pixels!) { Repeats = false })
            : null;

    /// <summary>Writes a picture to a file, where <see cref="Find"/> has it from now on, and returns the picture.</summary>
    public static Texture Keep(string file, Texture picture)
    {
        // Another running game may be writing the same picture. Each writes a draft of its own and then moves it, so it does not matter who is last.
        var draft = Path.Combine(Path.GetDirectoryName(file)!, Guid.NewGuid().ToString("N") + Path.GetExtension(file));
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            Pictures.Save(picture, draft);
            File.Move(draft, file, overwrite: true);
            MadeThings.Use(file);
        }
        catch (IOException problem)
        {
            Log.Warn($"{file} could not be kept and will be made again: {problem.Message}");
        }
        return picture;
    }
}
