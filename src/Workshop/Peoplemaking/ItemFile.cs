/*
 * Turns a set of meshes into one binary block and back. Write builds the block in memory, fills in
 * its total length last and hands it to SharedFile; Read compares that length with the bytes on
 * disk before it takes anything else. Nothing in the block names its parts, so both methods must
 * go through the same values in the same order and widths, and a change to one needs its twin in
 * the other.
 */
using System.Runtime.InteropServices;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>A finished item on disk: its mesh, and the simpler ones for the distance. A file that was cut short counts as missing.</summary>
/// <param name="Meshes">From near to far, each with a list of triangles for every stuff.</param>
internal sealed record ItemFile(Stuff[] Stuffs, Mesh[] Meshes)
{
    /// <summary>The letters "OPER", with which every such file begins.</summary>
    private const uint Mark = 0x5245504F;

    /// <summary>
    /// Gives null for a file that is missing, under 12 bytes, wrongly marked or of another length
    /// than it states. Bind poses are not stored: the caller's array is shared by all the meshes.
    /// </summary>
    public static ItemFile? Read(string file, Matrix4x4[] bindPoses)
    {
        if (!File.Exists(file)) return null;
        var bytes = File.ReadAllBytes(file);
        if (bytes.Length < 12 || BitConverter.ToUInt32(bytes) != Mark || BitConverter.ToInt32(bytes, 4) != bytes.Length) return null;
        using var reader = new BinaryReader(new MemoryStream(bytes));
        reader.BaseStream.Position = 8;
        // Write puts down a count of stuffs, here taken as a count of bytes, so the two agree only
        // while a Stuff is one byte wide.
        var stuffs = MemoryMarshal.Cast<byte, Stuff>(reader.ReadBytes(reader.ReadInt32())).ToArray();
        var meshes = new Mesh[reader.ReadInt32()];
        for (var i = 0; i < meshes.Length; i++)
        {
            var (name, corners) = (reader.ReadString(), reader.ReadInt32());
            // The initializers run from top to bottom and each moves the stream on, so their order
            // is the file's order.
            meshes[i] = new Mesh
            {
                Name = name,
                Positions = Numbers<Vector3>(corners),
                Normals = Numbers<Vector3>(corners),
                Uv = Numbers<Vector2>(corners),
                Colors = Array.ConvertAll(Numbers<uint>(corners), static c =>
                    new Color((c & 255) / 255f, (c >> 8 & 255) / 255f, (c >> 16 & 255) / 255f, (c >> 24) / 255f)),
                Bones = Array.ConvertAll(Numbers<(uint Bones, uint Weights)>(corners), static c => new BoneWeights(Parts(c.Bones), Parts(c.Weights) / 255)),
                BindPoses = bindPoses,
                Triangles = [.. stuffs.Select(_ => Array.ConvertAll(Numbers<ushort>(reader.ReadInt32()), static corner => (int)corner))],
            };
        }
        return new ItemFile(stuffs, meshes);

        T[] Numbers<T>(int count) where T : struct
        {
            var numbers = new T[count];
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(numbers.AsSpan()));
            return numbers;
        }

        static Vector4 Parts(uint packed) => new(packed & 255, packed >> 8 & 255, packed >> 16 & 255, packed >> 24);
    }

    public void Write(string file)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Mark);
        // Room for the file's length, which is known at the end.
        writer.Write(0);
        writer.Write(Stuffs.Length);
        writer.Write(MemoryMarshal.AsBytes(Stuffs.AsSpan()));
        writer.Write(Meshes.Length);
        foreach (var mesh in Meshes)
        {
            writer.Write(mesh.Name);
            writer.Write(mesh.Positions.Length);
            writer.Write(MemoryMarshal.AsBytes(mesh.Positions.AsSpan()));
            writer.Write(MemoryMarshal.AsBytes(mesh.Normals.AsSpan()));
            writer.Write(MemoryMarshal.AsBytes(mesh.Uv.AsSpan()));
            foreach (var color in mesh.Colors) writer.Write(color.ToRgba());
            foreach (var bones in mesh.Bones)
            {
                writer.Write(Pack(bones.Bones));
                writer.Write(PackShares(bones.Weights));
            }
            foreach (var list in mesh.Triangles)
            {
                writer.Write(list.Length);
                // Corners are stored in 16 bits; an index above 65535 throws here, before the file
                // is touched.
                foreach (var corner in list) writer.Write(checked((ushort)corner));
            }
        }
        stream.Position = 4;
        writer.Write((int)stream.Length);
        // WriteTo copies the whole stream wherever its position stands, so the jump back to 4 cuts
        // nothing off.
        SharedFile.Write(file, stream.WriteTo);
    }

    /// <summary>
    /// Each part must be a whole number from 0 to 255, or its bits spill into its neighbours.
    /// </summary>
    private static uint Pack(Vector4 parts) => (uint)parts.X | (uint)parts.Y << 8 | (uint)parts.Z << 16 | (uint)parts.W << 24;

    // The first, largest share takes the rest that rounding leaves, so that all still add up to 1.
    private static uint PackShares(Vector4 shares)
    {
        // Shares of 0.5, 0.25 and 0.25 give 64 and 64 here, which leaves 127 for the first;
        // rounding that too would give 128 and a sum of 256.
        var others = new Vector4(0, MathF.Round(shares.Y * 255), MathF.Round(shares.Z * 255), MathF.Round(shares.W * 255));
        return Pack(others with { X = 255 - others.Y - others.Z - others.W });
    }
}
