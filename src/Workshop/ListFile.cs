using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Orvo.Workshop;

/// <summary>
/// A file that holds an index, followed by long lists as plain memory. Opening it reads the index first, then fills all lists in parallel, straight
/// into their arrays. A file that was cut short counts as none.
/// </summary>
internal static class ListFile
{
    /// <summary>"LIST", with which every such file begins.</summary>
    private const int Mark = 0x5453494C;

    private readonly record struct Head(int Mark, int Index, long Length);

    /// <param name="read">Takes everything from the index; the lists are filled afterwards.</param>
    public static T? Open<T>(string file, Func<ListReader, T> read) where T : class
    {
        if (!File.Exists(file)) return null;
        using var handle = File.OpenHandle(file);
        if (RandomAccess.GetLength(handle) < Unsafe.SizeOf<Head>()) return null;
        Head head = default;
        ListReader.Fill(handle, MemoryMarshal.AsBytes(new Span<Head>(ref head)), 0);
        if (head.Mark != Mark || head.Length != RandomAccess.GetLength(handle)) return null;
        var index = new byte[head.Index];
        ListReader.Fill(handle, index, Unsafe.SizeOf<Head>());
        using var reader = new ListReader(handle, index, Unsafe.SizeOf<Head>() + index.Length);
        var found = read(reader);
        reader.Finish();
        return found;
    }

    public static void Save(string file, Action<ListWriter> write)
    {
        using var writer = new ListWriter();
        write(writer);
        SharedFile.Write(file, stream =>
        {
            var length = Unsafe.SizeOf<Head>() + writer.Index.Length + writer.Lists.Length;
            stream.Write(MemoryMarshal.AsBytes([new Head(Mark, (int)writer.Index.Length, length)]));
            writer.Index.WriteTo(stream);
            writer.Lists.WriteTo(stream);
        });
    }
}

/// <summary>Reads the index of a <see cref="ListFile"/>.</summary>
/// <param name="lists">Where in the file the first list begins.</param>
internal sealed class ListReader(SafeFileHandle file, byte[] index, long lists) : BinaryReader(new MemoryStream(index))
{
    /// <summary>What fills the arrays that were handed out.</summary>
    private readonly List<Action> waiting = [];
    /// <summary>Where in the file the next list begins.</summary>
    private long next = lists;

    /// <summary>An array of the right length, whose contents are there only when <see cref="ListFile.Open"/> returns.</summary>
    public T[] Array<T>() where T : unmanaged
    {
        var (data, place) = (GC.AllocateUninitializedArray<T>(ReadInt32()), next);
        waiting.Add(() => Fill(file, MemoryMarshal.AsBytes(data.AsSpan()), place));
        next += (long)data.Length * Unsafe.SizeOf<T>();
        return data;
    }

    /// <summary>A list whose entries stand in the index itself.</summary>
    public List<T> List<T>(Func<T> read)
    {
        var count = ReadInt32();
        var list = new List<T>(count);
        for (var i = 0; i < count; i++) list.Add(read());
        return list;
    }

    public T Value<T>() where T : unmanaged
    {
        T value = default;
        BaseStream.ReadExactly(MemoryMarshal.AsBytes(new Span<T>(ref value)));
        return value;
    }

    public Mesh Mesh() => new()
    {
        Positions = Array<Vector3>(),
        Normals = Array<Vector3>(),
        Uv = Array<Vector2>(),
        Colors = Colors(),
        Triangles = [Array<int>()],
    };

    internal void Finish() => Parallel.ForEach(waiting, static fill => fill());

    internal static void Fill(SafeFileHandle file, Span<byte> data, long place)
    {
        while (data.Length > 0)
        {
            var read = RandomAccess.Read(file, data, place);
            if (read == 0) throw new EndOfStreamException();
            data = data[read..];
            place += read;
        }
    }

    /// <summary>Like <see cref="Array"/>, for colours, of which each channel takes a byte on disk.</summary>
    private Color[] Colors()
    {
        var (colors, place) = (GC.AllocateUninitializedArray<Color>(ReadInt32()), next);
        waiting.Add(() =>
        {
            Span<uint> part = stackalloc uint[1024];
            for (var start = 0; start < colors.Length; start += part.Length)
            {
                var some = part[..Math.Min(part.Length, colors.Length - start)];
                Fill(file, MemoryMarshal.AsBytes(some), place + (long)start * sizeof(uint));
                for (var i = 0; i < some.Length; i++)
                    colors[start + i] = new Color((some[i] & 255) / 255f, (some[i] >> 8 & 255) / 255f, (some[i] >> 16 & 255) / 255f, (some[i] >> 24) / 255f);
            }
        });
        next += (long)colors.Length * sizeof(uint);
        return colors;
    }
}

/// <summary>Writes what a <see cref="ListReader"/> reads, in the same order.</summary>
internal sealed class ListWriter() : BinaryWriter(new MemoryStream())
{
    internal MemoryStream Index => (MemoryStream)OutStream;
    internal MemoryStream Lists { get; } = new();

    public void Array<T>(ReadOnlySpan<T> data) where T : unmanaged
    {
        Write(data.Length);
        Lists.Write(MemoryMarshal.AsBytes(data));
    }

    public void List<T>(IReadOnlyCollection<T> list, Action<T> write)
    {
        Write(list.Count);
        foreach (var entry in list) write(entry);
    }

    public void Value<T>(T value) where T : unmanaged => Write(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in value)));

    /// <summary>Writes a mesh that has one list of triangles.</summary>
    public void Mesh(Mesh mesh)
    {
        Array<Vector3>(mesh.Positions);
        Array<Vector3>(mesh.Normals);
        Array<Vector2>(mesh.Uv);
        Array<uint>(System.Array.ConvertAll(mesh.Colors, static color => color.ToRgba()));
        Array<int>(mesh.Triangles[0]);
    }
}
