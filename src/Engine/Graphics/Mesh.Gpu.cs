using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

public sealed partial class Mesh
{
    /// <summary>
    /// The least distance between the beginnings of two lists, in bytes. Drivers join lists that are nearer to each other, and compile the vertex
    /// program anew for each distance between them: 30 ms for every small mesh of another size.
    /// </summary>
    private const int ApartEnough = 2048;

    private static int count;
    private readonly GpuName array = new(GpuKind.VertexArray);
    private readonly GpuName corners = new(GpuKind.Buffer);
    private readonly GpuName indices = new(GpuKind.Buffer);
    /// <summary>The version that the card has; -1 for none.</summary>
    private int uploaded = -1;

    /// <summary>The corners that changed since the last upload; none when all have to be uploaded.</summary>
    private (int First, int End) fresh;

    /// <summary>One bit for each kind of data that its corners had at the last upload: the places at which shaders read them, 0 to 6.</summary>
    internal int Lists { get; private set; }

    /// <summary>Tells meshes apart when things to draw are sorted.</summary>
    internal int Number { get; } = Interlocked.Increment(ref count);

    /// <summary>How many corners count, for meshes that change all the time and use only the first part of their lists; -1 for all.</summary>
    internal int UsedCorners { get; set; } = -1;

    /// <summary>The same for the indices of the first list.</summary>
    internal int UsedIndices { get; set; } = -1;

    /// <summary>The triangles stay the same while corners change; they are uploaded only when there are more of them.</summary>
    internal bool FixedTriangles { get; init; }

    private int uploadedIndices;

    /// <summary>For lists that keep their length while there is more or less to draw: only their first parts count.</summary>
    public void Use(int usedCorners, int usedIndices) => (UsedCorners, UsedIndices) = (usedCorners, usedIndices);

    /// <summary>Marks all corners as changed, while the box around them stays as it was set.</summary>
    internal void Touch()
    {
        Version++;
        fresh = default;
    }

    /// <summary>Where a list of triangles lies among all indices; -1 asks for the whole mesh.</summary>
    internal (int Start, int Count) Range(int part)
    {
        if (UsedIndices >= 0) return (0, UsedIndices);
        var start = 0;
        for (var i = 0; i < Triangles.Length; i++)
        {
            if (i == part) return (start, Triangles[i].Length);
            start += Triangles[i].Length;
        }
        return (0, start);
    }

    /// <summary>Binds the mesh for drawing, uploading what changed.</summary>
    internal void Bind()
    {
        Renderer.Gl.BindVertexArray(array.Id);
        if (uploaded == Version) return;
        if (fresh.End > 0) UploadFresh();
        else Upload();
        (uploaded, fresh) = (Version, default);
    }

    private void UploadFresh()
    {
        Renderer.Gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners.Id);
        var start = 0;
        Put(Positions);
        Put(Normals);
        Put(Uv);
        Put(Colors);
        Put(Tangents);
        Put(Bones);

        void Put<T>(T[] data) where T : unmanaged
        {
            if (data.Length == 0) return;
            var size = Unsafe.SizeOf<T>();
            GpuData.Put<T>(BufferTargetARB.ArrayBuffer, start + fresh.First * size, data.AsSpan(fresh.First, fresh.End - fresh.First));
            start += Room(size);
        }
    }

    private int Used => UsedCorners >= 0 ? UsedCorners : Positions.Length;

    /// <summary>Bytes that a list of corners takes.</summary>
    private int Room(int cornerSize) => cornerSize == 0 ? 0 : Math.Max(Used * cornerSize, ApartEnough);

    private unsafe void Upload()
    {
        var gl = Renderer.Gl;
        var used = Used;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, corners.Id);
        var size = Room(12) + Room(Size<Vector3>(Normals)) + Room(Size<Vector2>(Uv)) + Room(Size<Color>(Colors)) + Room(Size<Vector4>(Tangents))
            + Room(Size<BoneWeights>(Bones));
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)size, null, uploaded < 0 ? BufferUsageARB.StaticDraw : BufferUsageARB.DynamicDraw);
        var start = 0;
        var has = 0;
        Put(0, 3, Positions);
        Put(1, 3, Normals);
        Put(2, 2, Uv);
        Put(3, 4, Colors);
        Put(4, 4, Tangents);
        var bones = start;
        Put(5, 4, Bones);
        if (Bones.Length > 0)
        {
            // Each corner has four numbers of bones, and behind them their four weights.
            gl.EnableVertexAttribArray(6);
            gl.VertexAttribPointer(6, 4, VertexAttribPointerType.Float, false, 32, (void*)(bones + 16));
        }
        if (uploaded < 0)
        {
            // From these the shader learns where each of several equal things stands, and its tint. The list of things to draw fills them.
            for (uint slot = 8; slot < 12; slot++)
            {
                gl.EnableVertexAttribArray(slot);
                gl.VertexAttribDivisor(slot, 1);
            }
            if (Renderer.IsSoftware) Unsettle();
        }
        for (uint slot = 0; slot < 7; slot++)
            if ((Lists & 1 << (int)slot) != 0 && (has & 1 << (int)slot) == 0) gl.DisableVertexAttribArray(slot);
        Lists = has;

        UploadIndices();

        void Put<T>(uint slot, int parts, T[] data) where T : unmanaged
        {
            if (data.Length == 0) return;
            if (data.Length < used) throw new InvalidOperationException($"The mesh {Name} has {used} corners but a list of {data.Length}.");
            has |= 1 << (int)slot | (slot == 5 ? 1 << 6 : 0);
            GpuData.Put<T>(BufferTargetARB.ArrayBuffer, start, data.AsSpan(0, used));
            gl.EnableVertexAttribArray(slot);
            gl.VertexAttribPointer(slot, parts, VertexAttribPointerType.Float, false, (uint)Unsafe.SizeOf<T>(), (void*)start);
            start += Room(Unsafe.SizeOf<T>());
        }

        static int Size<T>(T[] data) where T : unmanaged => data.Length == 0 ? 0 : Unsafe.SizeOf<T>();
    }

    /// <summary>
    /// Software drivers join the lists of a vertex array at first, and part them after its fifth change. Each state needs its own version of every
    /// program, and building one holds up the picture. Every draw changes an array, so all arrays would soon reach the second state anyway: this makes
    /// the five changes at once.
    /// </summary>
    private static unsafe void Unsettle()
    {
        const int Changes = 5, Place = 8;
        for (var i = 1; i <= Changes; i++)
        {
            Renderer.Gl.VertexAttribPointer(Place, 4, VertexAttribPointerType.Float, false, 0, (void*)(i * 16));
            Renderer.Gl.DrawArrays(PrimitiveType.Triangles, 0, 0);
        }
    }

    private unsafe void UploadIndices()
    {
        var gl = Renderer.Gl;
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices.Id);
        var total = 0;
        foreach (var list in Triangles) total += list.Length;
        if (FixedTriangles && total == uploadedIndices) return;
        gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(total * 4), null, BufferUsageARB.StaticDraw);
        var start = 0;
        foreach (var list in Triangles)
        {
            GpuData.Put<int>(BufferTargetARB.ElementArrayBuffer, start * 4, list);
            start += list.Length;
        }
        uploadedIndices = total;
    }
}
