using System.Collections.Concurrent;
using Orvo.Workshop.Carmaking;

namespace Orvo.Workshop.Mapmaking;

/// <summary>Where maps come from. A map is made once out of its design and then kept on disk, until the design or the workshop changes.</summary>
internal static class MapWorkshop
{
    private static readonly ConcurrentDictionary<string, MapDesign> Designs = [];
    private static readonly ConcurrentDictionary<string, Lock> BuildLocks = [];

    /// <summary>The names of all maps that have a design.</summary>
    public static IEnumerable<string> Maps =>
        Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "maps"), "*.json").Select(file => Path.GetFileNameWithoutExtension(file)).Order();

    public static MapDesign Design(string map) => Designs.GetOrAdd(map, MapDesign.Read);

    public static MapModel Get(string map)
    {
        var file = PathOf(map, map, ".map");
        var model = MapFile.Open(file) ?? Make(map, file);
        MadeThings.Use(file);
        return model;
    }

    private static MapModel Make(string map, string file)
    {
        // The same map may be asked for again while it is being made, for its picture for example. The second caller waits instead of making it, too.
        lock (BuildLocks.GetOrAdd(map, static _ => new Lock()))
        {
            if (MapFile.Open(file) is { } done) return done;
            var made = MapBuilder.Build(Design(map));
            MapFile.Save(made, file);
            return made;
        }
    }

    /// <summary>
    /// The file for something made from a map's design. If code outside the workshop makes it, that is named, too: a change there makes the file
    /// anew.
    /// </summary>
    internal static string PathOf(string map, string name, string ending, params ReadOnlySpan<Type> makers)
    {
        // The cars parked at the kerbs are chosen by their number in the list of cars, so the list is part of the source.
        var source = File.ReadAllText(FileOf(map)) + string.Concat(CarWorkshop.Cars.Select(static car => car.Id));
        if (Design(map).VariantOf is { Length: > 0 } other) source += File.ReadAllText(FileOf(other));
        foreach (var maker in makers) source += maker.Module.ModuleVersionId;
        return MadeThings.PathOf("maps", name, source, ending);
    }

    private static string FileOf(string map) => Path.Combine(ContentFolder.Path, "maps", map + ".json");
}
