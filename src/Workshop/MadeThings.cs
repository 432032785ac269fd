using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace Orvo.Workshop;

/// <summary>
/// The files in which finished bodies, maps and pictures are kept. Each is named after this build of the workshop and the data that it was made
/// from, so that a changed recipe or design takes effect at the next start, and any other change of the game costs nothing.
/// </summary>
public static class MadeThings
{
    /// <summary>Several builds of the game may use one folder; what none of them has used for this long is deleted.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromDays(2);

    /// <summary>How many letters of the maker's hash stand in a file's name, and how many bytes of the data's, each of which takes two letters.</summary>
    private const int ShortKey = 8;

    /// <summary>The folder of all made things. The game sets it below the player's data, or to the folder that its option names.</summary>
    public static string Folder { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orvo", "made");

    private static readonly string Build = typeof(MadeThings).Module.ModuleVersionId.ToString("N");

    /// <summary>
    /// The hash of the code that makes a kind of things, by that kind. Files of a kind that is listed here are named after it instead of the whole build.
    /// </summary>
    private static readonly Dictionary<string, string?> Makers =
        typeof(MadeThings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().ToDictionary(static maker => maker.Key, static maker => maker.Value);

    /// <summary>The file for a thing: <c>PathOf("maps", "Desert", design, ".map")</c>.</summary>
    /// <param name="data">All that the workshop reads to make it.</param>
    public static string PathOf(string kind, string name, string data, string ending)
    {
        var maker = (Makers.GetValueOrDefault(kind) ?? Build)[..ShortKey];
        return Path.Combine(Folder, kind, $"{name}.{maker}-{KeyOf(data)}{ending}");
    }

    /// <summary>A short hash of the data, for the names of files.</summary>
    public static string KeyOf(string data) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(data)), 0, ShortKey);

    /// <summary>Marks a file as used, which keeps it. For small things that are opened by the hundred; see <see cref="Use"/>.</summary>
    public static void Mark(string file) => Try(() => File.SetLastWriteTimeUtc(file, DateTime.UtcNow));

    /// <summary>Marks a file as used, which keeps it, and deletes old files of the same thing that other builds or other data left.</summary>
    public static void Use(string file)
    {
        // Keys are matched by their full length: otherwise "Skirt" would take the files of "Skirt.Seated", too.
        var (name, ending) = (Path.GetFileNameWithoutExtension(file), Path.GetExtension(file));
        var key = name.LastIndexOf('.') + 1;
        var others = name[..key] + new string('?', name.Length - key) + ending;
        Try(() =>
        {
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            // ".half" files are left over from games that ended while writing.
            string[] kinds = [others, others + ".*.half"];
            foreach (var old in kinds.SelectMany(kind => Directory.EnumerateFiles(Path.GetDirectoryName(file)!, kind)))
                if (DateTime.UtcNow - File.GetLastWriteTimeUtc(old) > Patience) File.Delete(old);
        });
    }

    private static void Try(Action change)
    {
        try
        {
            change();
        }
        catch (Exception busy) when (busy is IOException or UnauthorizedAccessException)
        {
            // Another program is reading the file, or it must not be deleted here: it stays until another time.
        }
    }
}
