using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

internal enum GpuKind { Texture, Buffer, VertexArray, Framebuffer, Renderbuffer, Memory }

/// <summary>A thing on the graphics card: made when first asked for, deleted when nothing in memory refers to it any more.</summary>
internal sealed class GpuName(GpuKind kind)
{
    private static readonly ConcurrentQueue<(GpuKind Kind, uint Id)> Orphans = new();

    /// <summary>Shared memory that processors may still be painting in, each piece with the mark that is reached once they are done.</summary>
    private static readonly Queue<(uint Id, int Mark)> Old = new();
    private uint id;

    ~GpuName() => Release();

    public bool Exists => id != 0;

    public uint Id
    {
        get
        {
            if (id != 0) return id;
            var gl = Renderer.Gl;
            return id = kind switch
            {
                GpuKind.Texture => gl.GenTexture(),
                GpuKind.Buffer => gl.GenBuffer(),
                GpuKind.VertexArray => gl.GenVertexArray(),
                GpuKind.Framebuffer => gl.GenFramebuffer(),
                GpuKind.Memory => SharedMemory.NewName(),
                _ => gl.GenRenderbuffer(),
            };
        }
    }

    /// <summary>Gives it back at the start of the next frame; asking for it again makes a new one.</summary>
    public void Release()
    {
        if (id != 0) Orphans.Enqueue((kind, id));
        id = 0;
    }

    public static void DeleteOrphans()
    {
        var gl = Renderer.Gl;
        while (Orphans.TryDequeue(out var orphan))
        {
            switch (orphan.Kind)
            {
                case GpuKind.Texture: gl.DeleteTexture(orphan.Id); break;
                case GpuKind.Buffer: gl.DeleteBuffer(orphan.Id); break;
                case GpuKind.VertexArray: gl.DeleteVertexArray(orphan.Id); break;
                case GpuKind.Framebuffer: gl.DeleteFramebuffer(orphan.Id); break;
                case GpuKind.Memory: Old.Enqueue((orphan.Id, SoftwareCard.LastMark + 1)); break;
                default: gl.DeleteRenderbuffer(orphan.Id); break;
            }
        }
        while (Old.TryPeek(out var old) && SoftwareCard.HasPainted(old.Mark)) SharedMemory.Delete(Old.Dequeue().Id);
    }
}
