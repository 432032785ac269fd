namespace Orvo.Server.Backend;

/// <summary>
/// Servers that were started from their sources used to keep their files there, in "src/Server/data"; now they keep them in the folder where they are
/// started. Files that exist only in the old place are still used there, so that no player seems to have lost his property.
/// </summary>
internal static class FormerHome
{
    private const string Project = "Server.csproj";

    /// <summary>The folder of the server's sources; null for a server that runs without them.</summary>
    private static readonly string? sources = FindProject();

    /// <returns>The full path of a file: in the old place if it exists only there.</returns>
    public static string Find(string file)
    {
        var usual = Path.GetFullPath(file);
        if (sources == null || File.Exists(usual)) return usual;
        var former = Path.GetFullPath(Path.Combine(sources, file));
        return File.Exists(former) ? former : usual;
    }

    /// <summary>How to move the files out of the old place; null for a server that doesn't use it.</summary>
    public static string? Advice(BackendOptions options)
    {
        // A server that is started in its sources has its usual place there, too.
        if (sources == null || Path.GetFullPath(".") == sources || !options.Folder.StartsWith(sources + Path.DirectorySeparatorChar, StringComparison.Ordinal)) return null;
        var files = options.IsShared ? "certificate.pfx" : $"certificate.pfx and all that begins with {Path.GetFileName(options.Database)}";
        return $"The players' data still lies among the sources. Stop the server and move {files} from {options.Folder} to {Path.GetFullPath(Path.GetRelativePath(sources, options.Folder))}.";
    }

    private static string? FindProject()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, Project))) return at.FullName;
        return null;
    }
}
