using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Uploads lists that are new in every frame. A driver with a thread of its own copies small pieces and lets the caller go on; for a large one the
/// caller waits until the driver has done all earlier commands.
/// </summary>
internal static class GpuData
{
    /// <summary>In bytes, small enough to be copied.</summary>
    private const int Piece = 8000;

    /// <summary>Longer lists go in one piece: waiting once is cheaper than that many copies.</summary>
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

    /// <summary>Writes into the bound buffer, from this byte on.</summary>
    public static void Put<T>(BufferTargetARB buffer, int place, ReadOnlySpan<T> list) where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(list);
        var piece = bytes.Length > Most ? bytes.Length : Piece;
        for (var at = 0; at < bytes.Length; at += piece)
            Renderer.Gl.BufferSubData(buffer, place + at, bytes.Slice(at, Math.Min(piece, bytes.Length - at)));
    }
}
