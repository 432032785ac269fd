using Orvo.Game.Base;
using Orvo.Game.Match.Routes;

namespace Orvo.Places.Roads;

// Finds places for whatever is being read, and notes what cannot be found.
internal sealed partial class MapWorld
{
    /// <summary>All places that things have asked for, and who did.</summary>
    public List<(string By, TRS Place)> Places { get; } = [];

    /// <summary>All places that have a name.</summary>
    public IReadOnlyList<(string Name, TRS Place)> FindNamed() => [.. names.Keys.Select(name =>
    {
        reading = $"place \"{name}\"";
        return (name, FindOne(name));
    })];

    public IReadOnlyList<TRS> Find(string words)
    {
        // Some place is returned all the same, so that reading goes on and all faults of a thing are told at once.
        if (Try(() => finder.Find(words)) is not { } places) return [new TRS()];
        Places.AddRange(places.Select(place => (reading, place)));
        return places;
    }

    public TRS FindOne(string words)
    {
        var places = Find(words);
        if (places is [var place]) return place;
        Note($"\"{words}\" are {places.Count} places where one is wanted");
        return new TRS();
    }

    public CurvePath Lay(PathDesign design)
    {
        var isFree = design.Through.Count == 0;
        if (Try(() => isFree ? PathLayer.OverGround(design.Over, design.Looped, design.Flown) : PathLayer.AlongRoads(net, design.Through, design.Looped)) is not { } path)
            return new CurvePath();
        path.pathWidth = design.Width ?? path.pathWidth;
        // Roads are clear of things; other ways are checked like places.
        if (isFree) Places.AddRange(path.curvePoints.Select(point => (reading + ", on its way,", new TRS(point, Quaternion.Identity))));
        return path;
    }

    private T? Try<T>(Func<T> find) where T : class
    {
        try
        {
            return find();
        }
        catch (InvalidDataException fault)
        {
            Note(fault.Message);
            return null;
        }
    }
}
