/*
 * Stores a finished car in one block of bytes and takes single parts out of it on demand. Save
 * packs a model and Open loads a file; both end in Read, which only notes where each part lies,
 * and Part unpacks one when asked. The layout is the mark, the total length, the configuration, a
 * table of paths and sizes, then the parts' data in the table's order. Writing and reading methods
 * mirror each other field by field, so a change to one side needs the same change on the other.
 */
using System.Runtime.InteropServices;
using System.Text.Json;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// A finished car on disk: its configuration, then its parts, each of which is read when it is first wanted. A file that was cut short counts as
/// none.
/// </summary>
internal sealed class ModelFile
{
    /// <summary>"OCAR", with which every such file begins. The file's length follows.</summary>
    private const uint Mark = 0x5241434F;

    /// <summary>
    /// PartData keeps its values in public fields, which the serializer skips unless told to
    /// include them; without this a part's JSON would be empty.
    /// </summary>
    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    private readonly byte[] bytes;
    /// <summary>
    /// Start counts from the beginning of the whole byte array, header included.
    /// </summary>
    private readonly Dictionary<string, (int Start, int Length)> places;

    private ModelFile(byte[] bytes, string config, Dictionary<string, (int, int)> places) => (this.bytes, Config, this.places) = (bytes, config, places);

    /// <summary>The configuration's JSON.</summary>
    public string Config { get; }

    public static ModelFile? Open(string file)
    {
        if (!File.Exists(file)) return null;
        var bytes = File.ReadAllBytes(file);
        // The length test comes first because the other two read eight bytes. A file that records
        // 1000 bytes but has only 900 is refused here.
        if (bytes.Length < 12 || BitConverter.ToUInt32(bytes) != Mark || BitConverter.ToInt32(bytes, 4) != bytes.Length) return null;
        return Read(bytes);
    }

    /// <summary>Whether the file holds a whole car, judged by its first bytes.</summary>
    public static bool IsWhole(string file)
    {
        if (!File.Exists(file)) return false;
        using var reader = new BinaryReader(File.OpenRead(file));
        // The order of the tests matters: each read moves the reader on, from the mark to the
        // length, and the size test keeps them from running past the end of a short file.
        return reader.BaseStream.Length > 12 && reader.ReadUInt32() == Mark && reader.ReadInt32() == reader.BaseStream.Length;
    }

    /// <summary>Packs a car, and writes it if there is a place for it.</summary>
    public static ModelFile Save(CarModel model, string? file)
    {
        // Parts are packed before anything is written, since the table ahead of the data needs
        // their sizes.
        var blocks = model.Parts.Select(part => (part.Key, Data: Pack(part.Value))).ToList();
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Mark);
        // The length, which is not known yet.
        writer.Write(0);
        writer.Write(model.Config.ToJson());
        writer.Write(blocks.Count);
        foreach (var (path, data) in blocks)
        {
            writer.Write(path);
            writer.Write(data.Length);
        }
        foreach (var (_, data) in blocks) writer.Write(data);
        // Goes back over the placeholder after the mark. The stream's length does not depend on
        // its position, and ToArray copies everything from the beginning, so the position need not
        // be restored.
        stream.Position = 4;
        writer.Write((int)stream.Length);
        var bytes = stream.ToArray();
        if (file is not null) SharedFile.Write(file, written => written.Write(bytes));
        // The result reads from the packed bytes, not from the model, so it behaves like an opened
        // file even when nothing was written to disk.
        return Read(bytes);
    }

    /// <summary>
    /// Unpacks anew at each call, so two calls for one path return separate parts with their own
    /// meshes. An unknown path gives null.
    /// </summary>
    public TuningPart? Part(string path) => places.TryGetValue(path, out var place) ? Unpack(bytes, place.Start, place.Length) : null;

    private static ModelFile Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        // Skips the mark and the length, four bytes each.
        reader.BaseStream.Position = 8;
        var (config, count) = (reader.ReadString(), reader.ReadInt32());
        var sizes = new (string Path, int Length)[count];
        for (var i = 0; i < count; i++) sizes[i] = (reader.ReadString(), reader.ReadInt32());
        var start = (int)reader.BaseStream.Position;
        var places = new Dictionary<string, (int, int)>(count);
        foreach (var (path, length) in sizes)
        {
            // The table holds only sizes, so starts are added up in order: if it ends at byte 500
            // and the first two parts take 120 and 80 bytes, they start at 500 and 620.
            places[path] = (start, length);
            start += length;
        }
        return new ModelFile(bytes, config, places);
    }

    /// <summary>
    /// Writes the JSON, three groups of meshes, the materials and the children, each list after its
    /// count. Children are packed the same way, to any depth.
    /// </summary>
    private static byte[] Pack(TuningPart part)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(JsonSerializer.Serialize(new PartData(part), Format));
        foreach (var meshes in new[] { part.PaintableMeshes, part.WindowsMeshes, part.OtherMeshes })
        {
            writer.Write(meshes.Length);
            foreach (var mesh in meshes) Pack(writer, mesh);
        }
        writer.Write(part.OtherMeshesMaterials.Length);
        // A material is stored as its place in CarMaterials.Others, in one byte. It has to be in
        // that list, and reordering the list changes what files already saved refer to.
        foreach (var material in part.OtherMeshesMaterials) writer.Write((byte)Array.IndexOf(CarMaterials.Others, material));
        writer.Write(part.ChildParts.Count);
        foreach (var child in part.ChildParts)
        {
            var data = Pack(child);
            // The size lets the reader hand a child's bytes on and step over them.
            writer.Write(data.Length);
            writer.Write(data);
        }
        return stream.ToArray();
    }

    /// <summary>
    /// Stores the first triangle list only. Its length counts indices, so a square of 4 corners has
    /// 6. Normals have no count of their own and must be as many as the positions, or all that
    /// follows would be read from the wrong place.
    /// </summary>
    private static void Pack(BinaryWriter writer, Mesh mesh)
    {
        writer.Write(mesh.Name);
        writer.Write(mesh.Positions.Length);
        writer.Write(mesh.Triangles[0].Length);
        writer.Write(MemoryMarshal.AsBytes(mesh.Positions.AsSpan()));
        writer.Write(MemoryMarshal.AsBytes(mesh.Normals.AsSpan()));
        // A mesh without texture coordinates gets zeros, because the reader expects one pair for
        // each corner.
        writer.Write(MemoryMarshal.AsBytes(mesh.Uv.Length > 0 ? mesh.Uv.AsSpan() : new Vector2[mesh.Positions.Length]));
        writer.Write(MemoryMarshal.AsBytes(mesh.Triangles[0].AsSpan()));
    }

    /// <summary>
    /// Reads straight from a window of the shared array, without copying it first. The reader's
    /// position counts from the window's start, not from the array's.
    /// </summary>
    private static TuningPart Unpack(byte[] bytes, int start, int length)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes, start, length));
        var part = JsonSerializer.Deserialize<PartData>(reader.ReadString(), Format)!.ToPart();
        part.PaintableMeshes = Meshes();
        part.WindowsMeshes = Meshes();
        part.OtherMeshes = Meshes();
        // Each step of the Select takes one byte from the reader, so the list has to be filled
        // here, once and in order, before the children are read.
        part.OtherMeshesMaterials = [.. Enumerable.Range(0, reader.ReadInt32()).Select(_ => CarMaterials.Others[reader.ReadByte()])];
        // The indices are not stored; the material at place n simply gets index n.
        part.OtherMeshesMaterialIndices = [.. Enumerable.Range(0, part.OtherMeshesMaterials.Length)];
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var size = reader.ReadInt32();
            // Adding this part's start turns the position into one within the whole array: for a
            // part at 500 with its reader at 60, the child starts at 560. The child has a reader
            // of its own, so this one must then be moved past it.
            part.ChildParts.Add(Unpack(bytes, start + (int)reader.BaseStream.Position, size));
            reader.BaseStream.Position += size;
        }
        return part;

        Mesh[] Meshes()
        {
            var meshes = new Mesh[reader.ReadInt32()];
            for (var i = 0; i < meshes.Length; i++)
            {
                var (name, corners, triangles) = (reader.ReadString(), reader.ReadInt32(), reader.ReadInt32());
                meshes[i] = new Mesh
                {
                    Name = name,
                    Positions = Numbers<Vector3>(corners),
                    Normals = Numbers<Vector3>(corners),
                    Uv = Numbers<Vector2>(corners),
                    Triangles = [Numbers<int>(triangles)]
                };
            }
            return meshes;
        }

        // Fills the array's memory directly with raw bytes, the reverse of the writer's AsBytes,
        // and throws if the data ends too soon.
        T[] Numbers<T>(int count) where T : struct
        {
            var numbers = new T[count];
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(numbers.AsSpan()));
            return numbers;
        }
    }

    /// <summary>All of a part but its meshes.</summary>
    private sealed class PartData
    {
        /// <summary>
        /// The field names are the keys in the JSON. A key that is missing leaves the value given
        /// here.
        /// </summary>
        public string Name = "";
        public TRS TRS = new();
        public TRSDelta? Delta;
        public string PlateParent = "";
        public TRS[] ExhaustControllers = [];
        public TRS[] Exhausts = [];
        public TRS[] Plates = [];
        public TRS[] Mirrors = [];
        public LightConfig[] Lights = [];

        /// <summary>
        /// With two public constructors, the serializer uses the one without parameters to make the
        /// object before it fills the fields.
        /// </summary>
        public PartData()
        {
        }

        /// <summary>
        /// Folds the flag and the delta into one value: null means that no delta is used, and a
        /// delta whose flag is off is not saved.
        /// </summary>
        public PartData(TuningPart part)
        {
            (Name, TRS, Delta, PlateParent) = (part.TuningPointName, part.TRS, part.UseTRSDelta ? part.TRSDelta : null, part.plateParentTag);
            (ExhaustControllers, Exhausts, Plates, Mirrors, Lights) =
                (part.ExhaustControllers, part.Exhausts, part.Plates, part.Mirrors, part.LightConfigs);
        }

        /// <summary>
        /// Sets the flag again from whether a delta is there. Meshes, materials and children are
        /// left for Unpack to add.
        /// </summary>
        public TuningPart ToPart() => new()
        {
            TuningPointName = Name,
            TRS = TRS,
            TRSDelta = Delta,
            UseTRSDelta = Delta is not null,
            plateParentTag = PlateParent,
            ExhaustControllers = ExhaustControllers,
            Exhausts = Exhausts,
            Plates = Plates,
            Mirrors = Mirrors,
            LightConfigs = Lights,
        };
    }
}
