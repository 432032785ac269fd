using Orvo.Engine.Graphics;

namespace Orvo.Engine;

/// <summary>Where the game's data files lie: beside the program, or above it in a checkout.</summary>
public static class ContentFolder
{
    public static string Path { get; } = Find();

    private static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            var folder = System.IO.Path.Combine(at.FullName, "content");
            if (Directory.Exists(folder)) return folder;
        }
        throw new DirectoryNotFoundException("The game's data folder \"content\" is missing.");
    }
}

/// <summary>Assets that are files: texts, pictures, and data classes written as JSON.</summary>
internal sealed class ContentFiles(string root) : IAssetSource
{
    private static readonly string[] Texts = [".json", ".csv", ".txt"];
    private static readonly string[] Pictures = [".png", ".jpg"];

    public object? Load(string path, Type type)
    {
        if (type == typeof(string)) return First(path, Texts) is { } text ? File.ReadAllText(text) : null;
        if (type == typeof(Texture)) return First(path, Pictures) is { } picture ? Graphics.Pictures.Decode(File.ReadAllBytes(picture)) : null;
        if (type == typeof(Sprite)) return Load(path, typeof(Texture)) is Texture texture ? new Sprite(texture) { Name = Path.GetFileName(path) } : null;
        // The engine's own kinds, such as meshes and sounds, are never written as JSON.
        return First(path, [".json"]) is { } data && type.Namespace?.StartsWith("Orvo.Engine") != true ? DataFile.Read(data, type) : null;
    }

    public IEnumerable<string> List(string folder, Type type)
    {
        var full = Path.Combine(root, folder);
        if (!Directory.Exists(full)) return [];
        var endings = type == typeof(string) ? Texts : type == typeof(Texture) || type == typeof(Sprite) ? Pictures : [".json"];
        return Directory.EnumerateFiles(full)
            .Where(file => endings.Contains(Path.GetExtension(file)))
            .Select(file => folder.TrimEnd('/') + "/" + Path.GetFileNameWithoutExtension(file));
    }

    // Data may lack its file, and then has its defaults. A picture that is missing beside others is a mistake.
    public bool KnowsAll(string path, Type type) =>
        (type == typeof(Texture) || type == typeof(Sprite)) && List(Path.GetDirectoryName(path) ?? "", type).Any();

    public bool Has(string path) => First(path, [.. Texts, .. Pictures]) is not null;

    private string? First(string path, string[] endings)
    {
        var start = Path.Combine(root, path);
        if (endings.Contains(Path.GetExtension(path)) && File.Exists(start)) return start;
        return endings.Select(ending => start + ending).FirstOrDefault(File.Exists);
    }
}
