using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Hands over lists that are new in every frame. A driver with a thread of its own takes small pieces along; with a large one the caller waits until it has
/// done all that it was told before.
/// </summary>
internal static class GpuData
{
    private const int Piece = 8000;

    /// <summary>More than the driver takes along at all; then waiting once is cheaper.</summary>
    private const int Most = 5 * Piece;

    /// <summary>Fills the bound buffer anew.</summary>
    public static unsafe void Fill<T>(BufferTargetARB buffer, ReadOnlySpan<T> list) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(list);
        if (bytes.Length is <= Piece or > Most)
        {
            Renderer.Gl.BufferData(buffer, bytes, BufferUsageARB.StreamDraw);
            return;
        }
        Renderer.Gl.BufferData(buffer, (nuint)bytes.Length, null, BufferUsageARB.StreamDraw);
        Put(buffer, 0, bytes);
    }

    /// <summary>Writes into a part of the bound buffer.</summary>
    public static void Put<T>(BufferTargetARB buffer, int place, ReadOnlySpan<T> list) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(list);
        var piece = bytes.Length > Most ? bytes.Length : Piece;
        for (var at = 0; at < bytes.Length; at += piece)
            Renderer.Gl.BufferSubData(buffer, place + at, bytes.Slice(at, Math.Min(piece, bytes.Length - at)));
    }
}
