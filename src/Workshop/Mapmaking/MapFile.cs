/*
 * Saves a finished map to one file and reads it back, through the writer and reader that ListFile
 * hands to a callback. The values follow one another without names, so Open and ReadPiece must
 * read just what Save writes, in the same order and with the same types. The match plan comes
 * first, as JSON text, and is parsed on another thread while the rest is read.
 */
using System.Text.Json;
using Orvo.Workshop.Mapmaking.Matches;

namespace Orvo.Workshop.Mapmaking;

/// <summary>A finished map on disk.</summary>
internal static class MapFile
{
    public static MapModel? Open(string file)
    {
        var plan = Task.FromResult(new MatchPlan());
        var map = ListFile.Open(file, from =>
        {
            // Parsing the plan takes a while, so it runs beside the reading of all else.
            var text = from.ReadString();
            // The text has already left the reader, so the task does not touch it while the
            // reading goes on below.
            plan = Task.Run(() => JsonSerializer.Deserialize<MatchPlan>(text, DataFile.Format)!);
            return new MapModel
            {
                Pieces = from.List(() => ReadPiece(from)),
                Solids = from.List(() => new MapSolid(from.ReadString(), from.Array<Vector3>(), from.Array<int>())),
                Boxes = from.List(() => new MapBox(from.ReadString(), from.Value<Vector3>(), from.Value<Vector3>(), from.ReadSingle())),
                Props = from.List(() => new PropStand(from.ReadString(), from.ReadByte(), from.Value<Vector3>(), from.ReadSingle(), from.ReadSingle(), from.ReadBoolean())),
                Lamps = from.List(() => new MapLamp(from.Value<Vector3>(), from.ReadSingle(), from.ReadBoolean())),
                Heights = new ShadeGrid { Side = from.ReadInt32(), Tops = from.Array<float>() },
                Hills = new ShadeGrid { Side = from.ReadInt32(), Tops = from.Array<float>() },
            };
        });
        // GetResult waits for the parsing and throws its error as it is, not wrapped in an
        // AggregateException. Without a map nothing is waited for.
        return map is null ? null : map with { Plan = plan.GetAwaiter().GetResult() };
    }

    public static void Save(MapModel map, string file) => ListFile.Save(file, to =>
    {
        to.Write(JsonSerializer.Serialize(map.Plan, DataFile.Format));
        to.List(map.Pieces, piece =>
        {
            to.Write((byte)piece.Sight);
            to.Write(piece.Material);
            to.Mesh(piece.Mesh);
            to.Write(piece.Far is not null);
            if (piece.Far is { } far) to.Mesh(far);
            // No count goes before these lists: ReadLight expects one for each time of the day and
            // one for lamps, so a piece must be baked before it is saved.
            foreach (var light in piece.Light.Concat(piece.FarLight)) to.Array<byte>(light);
        });
        to.List(map.Solids, solid =>
        {
            to.Write(solid.Surface);
            to.Array<Vector3>(solid.Corners);
            to.Array<int>(solid.Triangles);
        });
        to.List(map.Boxes, box =>
        {
            to.Write(box.Surface);
            to.Value(box.Center);
            to.Value(box.Size);
            to.Write(box.Turn);
        });
        to.List(map.Props, prop =>
        {
            to.Write(prop.Kind);
            // Only one byte is kept, so variants must stay within 0 to 255.
            to.Write((byte)prop.Variant);
            to.Value(prop.Place);
            to.Write(prop.Turn);
            to.Write(prop.Size);
            to.Write(prop.IsSnowy);
        });
        to.List(map.Lamps, lamp =>
        {
            to.Value(lamp.Place);
            to.Write(lamp.Range);
            to.Write(lamp.IsAlwaysOn);
        });
        foreach (var grid in new[] { map.Heights, map.Hills })
        {
            to.Write(grid.Side);
            to.Array<float>(grid.Tops);
        }
    });

    private static MapPiece ReadPiece(ListReader from)
    {
        // The parts of a tuple are read from left to right, which keeps the order of Save.
        var (sight, material, mesh) = ((Sight)from.ReadByte(), from.ReadString(), from.Mesh());
        var far = from.ReadBoolean() ? from.Mesh() : null;
        return new MapPiece(sight, material, mesh, far) { Light = ReadLight(from), FarLight = far is null ? [] : ReadLight(from) };
    }

    /// <summary>
    /// The number of lists comes from MapSkies.Times, not from the file: four times mean five
    /// lists, and another number of times changes the layout.
    /// </summary>
    private static byte[][] ReadLight(ListReader from)
    {
        // One list for the sun at each time of the day, and the last one for lamps.
        var light = new byte[MapSkies.Times.Length + 1][];
        for (var i = 0; i < light.Length; i++) light[i] = from.Array<byte>();
        return light;
    }
}
