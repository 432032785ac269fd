namespace Orvo.Server.Backend;

/// <summary>
/// A server that was started from its sources used to keep everything among those, in "src/Server/data". Nobody's property may seem gone since it
/// keeps that where it was started: what is only there is used there.
/// </summary>
internal static class FormerHome
{
    private const string Project = "Server.csproj";

    private static readonly string? folder = FindProject();

    /// <returns>The whole path of a file, in the former home if it lies there alone.</returns>
    public static string Find(string file)
    {
        var now = Path.GetFullPath(file);
        return folder != null && !File.Exists(now) && Path.Combine(folder, file) is var former && File.Exists(former) ? Path.GetFullPath(former) : now;
    }

    /// <summary>How to move out, for a server that still lives there.</summary>
    public static string? Advice(BackendOptions options)
    {
        if (folder == null || Path.GetFullPath(".") == folder || !options.Folder.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal)) return null;
        var files = options.IsShared ? "certificate.pfx" : $"certificate.pfx and all that begins with {Path.GetFileName(options.Database)}";
        return $"The players' data still lies among the sources. Stop the server and move {files} from {options.Folder} to {Path.GetFullPath(Path.GetRelativePath(folder, options.Folder))}.";
    }

    private static string? FindProject()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, Project))) return at.FullName;
        return null;
    }
}
