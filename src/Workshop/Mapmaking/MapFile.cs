using System.Runtime.InteropServices;
using System.Text.Json;

namespace Orvo.Workshop.Mapmaking;

/// <summary>A finished map on disk. A file that was cut short counts as none.</summary>
internal static class MapFile
{
    private const uint Mark = 0x50414D4F;

    public static MapModel? Open(string file)
    {
        if (!File.Exists(file)) return null;
        using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(file)));
        if (reader.BaseStream.Length < 12 || reader.ReadUInt32() != Mark || reader.ReadInt32() != reader.BaseStream.Length) return null;
        return new MapModel
        {
            Pieces = List(reader, ReadPiece),
            Solids = List(reader, from => new MapSolid(from.ReadString(), Array<Vector3>(from), Array<int>(from))),
            Boxes = List(reader, from => new MapBox(from.ReadString(), Value<Vector3>(from), Value<Vector3>(from), from.ReadSingle())),
            Props = List(reader, from => new PropStand(from.ReadString(), from.ReadByte(), Value<Vector3>(from), from.ReadSingle(), from.ReadSingle())),
            Lamps = [.. Array<MapLamp>(reader)],
            Heights = new ShadeGrid { Side = reader.ReadInt32(), Tops = Array<float>(reader) },
            Hills = new ShadeGrid { Side = reader.ReadInt32(), Tops = Array<float>(reader) },
            Plan = JsonSerializer.Deserialize<MatchPlan>(reader.ReadString(), DataFile.Format)!,
        };
    }

    public static void Save(MapModel map, string file)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Mark);
        writer.Write(0);
        Put(map.Pieces, piece =>
        {
            writer.Write((byte)piece.Sight);
            writer.Write(piece.Material);
            Write(writer, piece.Mesh);
            writer.Write(piece.Far is not null);
            if (piece.Far is { } far) Write(writer, far);
            foreach (var light in piece.Light.Concat(piece.FarLight)) Write(writer, light);
        });
        Put(map.Solids, solid =>
        {
            writer.Write(solid.Surface);
            Write(writer, solid.Corners);
            Write(writer, solid.Triangles);
        });
        Put(map.Boxes, box =>
        {
            writer.Write(box.Surface);
            writer.Write(MemoryMarshal.AsBytes([box.Center, box.Size]));
            writer.Write(box.Turn);
        });
        Put(map.Props, prop =>
        {
            writer.Write(prop.Kind);
            writer.Write((byte)prop.Variant);
            writer.Write(MemoryMarshal.AsBytes([prop.Place]));
            writer.Write(prop.Turn);
            writer.Write(prop.Size);
        });
        Write(writer, map.Lamps.ToArray());
        foreach (var grid in new[] { map.Heights, map.Hills })
        {
            writer.Write(grid.Side);
            Write(writer, grid.Tops);
        }
        writer.Write(JsonSerializer.Serialize(map.Plan, DataFile.Format));
        stream.Position = 4;
        writer.Write((int)stream.Length);

        // Another copy of the game may read the file meanwhile: it appears whole or not at all.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var half = $"{file}.{Environment.ProcessId}.half";
        File.WriteAllBytes(half, stream.ToArray());
        File.Move(half, file, overwrite: true);

        void Put<T>(List<T> list, Action<T> write)
        {
            writer.Write(list.Count);
            list.ForEach(write);
        }
    }

    private static MapPiece ReadPiece(BinaryReader reader)
    {
        var (sight, material, mesh) = ((Sight)reader.ReadByte(), reader.ReadString(), ReadMesh(reader));
        var far = reader.ReadBoolean() ? ReadMesh(reader) : null;
        return new MapPiece(sight, material, mesh, far) { Light = ReadLight(reader), FarLight = far is null ? [] : ReadLight(reader) };
    }

    private static byte[][] ReadLight(BinaryReader reader) => [.. Enumerable.Range(0, MapSkies.Times.Length + 1).Select(_ => Array<byte>(reader))];

    private static void Write(BinaryWriter writer, Mesh mesh)
    {
        Write(writer, mesh.Positions);
        Write(writer, mesh.Normals);
        Write(writer, mesh.Uv);
        Write(writer, mesh.Colors.Select(color => color.ToRgba()).ToArray());
        Write(writer, mesh.Triangles[0]);
    }

    private static Mesh ReadMesh(BinaryReader reader) => new()
    {
        Positions = Array<Vector3>(reader),
        Normals = Array<Vector3>(reader),
        Uv = Array<Vector2>(reader),
        Colors = [.. Array<uint>(reader).Select(c => new Color((c & 255) / 255f, (c >> 8 & 255) / 255f, (c >> 16 & 255) / 255f, (c >> 24) / 255f))],
        Triangles = [Array<int>(reader)],
    };

    private static List<T> List<T>(BinaryReader reader, Func<BinaryReader, T> read)
    {
        var list = new List<T>(reader.ReadInt32());
        for (var i = 0; i < list.Capacity; i++) list.Add(read(reader));
        return list;
    }

    private static void Write<T>(BinaryWriter writer, T[] data) where T : unmanaged
    {
        writer.Write(data.Length);
        writer.Write(MemoryMarshal.AsBytes(data.AsSpan()));
    }

    private static T[] Array<T>(BinaryReader reader) where T : unmanaged
    {
        var data = new T[reader.ReadInt32()];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(data.AsSpan()));
        return data;
    }

    private static T Value<T>(BinaryReader reader) where T : unmanaged
    {
        T value = default;
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(new Span<T>(ref value)));
        return value;
    }
}
