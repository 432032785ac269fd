using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Orvo.Workshop.Mapmaking;

/// <summary>Where maps come from. A map is made once out of its design and then kept on disk, until the design or the workshop changes.</summary>
internal static class MapWorkshop
{
    private static readonly ConcurrentDictionary<string, MapDesign> Designs = [];
    private static readonly ConcurrentDictionary<string, Lock> Benches = [];

    /// <summary>Where finished maps are kept.</summary>
    public static string Folder { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orvo", "made", "maps");

    /// <summary>The names of all maps that have a design.</summary>
    public static IEnumerable<string> Maps => Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "maps"), "*.json").Select(file => Path.GetFileNameWithoutExtension(file)).Order();

    public static MapDesign Design(string map) => Designs.GetOrAdd(map, MapDesign.Read);

    public static MapModel Get(string map)
    {
        var (file, key) = (Path.Combine(Folder, $"{map}.{KeyOf(map)}.map"), KeyOf(map));
        if (MapFile.Open(file, key) is { } kept) return kept;
        // Whoever asks while the map is being made waits for it: a picture of a map and the road to it are often wanted at once.
        lock (Benches.GetOrAdd(map, static _ => new Lock()))
        {
            if (MapFile.Open(file, key) is { } done) return done;
            var made = MapBuilder.Build(Design(map));
            MapFile.Save(made, file, key);
            Forget(map + ".*.map");
            return made;
        }
    }

    /// <summary>Throws away what older builds of the game have kept; a few may still be in use beside this one.</summary>
    internal static void Forget(string pattern)
    {
        const int Kept = 4;
        foreach (var old in Directory.EnumerateFiles(Folder, pattern).OrderByDescending(File.GetLastWriteTimeUtc).Skip(Kept).ToArray())
        {
            try
            {
                File.Delete(old);
            }
            catch (IOException)
            {
                // Somebody reads it right now: it goes the next time.
            }
        }
    }

    // Another build of the workshop may make another map of the same design.
    internal static string KeyOf(string map) =>
        $"{typeof(MapWorkshop).Module.ModuleVersionId:N}-{Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(Path.Combine(ContentFolder.Path, "maps", map + ".json"))), 0, 8)}";
}
