using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Places.Roads;

/// <summary>
/// What is seen of a map, in the light of a time, with its materials painted. Nothing of it belongs to a scene yet, so all processors make it while the
/// loading picture moves.
/// </summary>
internal sealed class MapLooks
{
    private readonly Dictionary<string, Material> materials;

    /// <param name="hour">The time of the day, by its number in <see cref="MapSkies.Times"/>.</param>
    public MapLooks(MapModel map, float reach, SkyLook look, int hour)
    {
        // The largest pictures are those of streets and houses: they begin first.
        var painted = Task.Run(() => Paint(map.Pieces));
        var light = new MapLight(map, look);
        Parallel.ForEach(map.Pieces, piece =>
        {
            MapLight.Shine(piece.Mesh, piece.Light, hour);
            if (piece.Far is { } far) MapLight.Shine(far, piece.FarLight, hour);
        });
        var props = PropField.Merge(map, reach, light);
        materials = painted.GetAwaiter().GetResult();
        foreach (var (name, material) in Paint(props)) materials[name] = material;
        Pieces = [.. map.Pieces, .. props];
        Parallel.ForEach(Pieces, static piece =>
        {
            piece.Mesh.Order();
            piece.Far?.Order();
            piece.Distant?.Order();
        });
    }

    public IReadOnlyList<MapPiece> Pieces { get; }

    public Material this[string material] => materials[material];

    private static Dictionary<string, Material> Paint(IEnumerable<MapPiece> pieces) =>
        pieces.Select(static piece => piece.Material).Distinct().AsParallel().ToDictionary(static name => name, MapMaterials.Find);
}
