using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// A texture that is drawn and then read. With a software driver, reading a texture that was just drawn waits until all passes are done. So there the
/// texture has two names for the same memory, one to draw and one to read: the driver sees no connection and goes on at once. It paints the passes in
/// order anyway.
/// </summary>
/// <param name="isSeen">Lets the processor see the pixels, where the driver can do that.</param>
internal sealed class DrawnTexture(TextureTarget target = TextureTarget.Texture2D, bool isSeen = false)
{
    private readonly GpuName drawn = new(GpuKind.Texture);
    private readonly GpuName twin = new(GpuKind.Texture);
    private SharedMemory? memory;

    /// <summary>The name for framebuffers.</summary>
    public uint Drawn => drawn.Id;

    /// <summary>The name for shaders; how they sample the texture is set on it, too.</summary>
    public uint Read => memory is null ? drawn.Id : twin.Id;

    public bool Exists => drawn.Exists;

    /// <summary>The pixels in memory, rows from the bottom up; 0 where the processor cannot see them.</summary>
    public nint Pixels => memory?.Pixels ?? 0;

    /// <summary>Bytes from one row to the next, with four for a pixel. The driver begins each row at a multiple of 64.</summary>
    public static int PitchOf(int width) => (width * 4 + 63) / 64 * 64;

    /// <summary>Makes room for a picture of this size and binds it for reading. What it showed before is lost.</summary>
    /// <param name="sizes">How many sizes it has, each half as large as the one before.</param>
    public void Resize(InternalFormat format, int width, int height, int sizes = 1)
    {
        Release();
        var gl = Renderer.Gl;
        gl.ActiveTexture(Renderer.UploadUnit);
        if (SoftwareCard.SharesMemory) memory = new SharedMemory(SizeOf(format, width, height, sizes), isSeen);
        if (memory is null)
        {
            gl.BindTexture(target, drawn.Id);
            Reserve(format, width, height, sizes);
            return;
        }
        foreach (var name in (ReadOnlySpan<uint>)[drawn.Id, twin.Id])
        {
            gl.BindTexture(target, name);
            memory.Lay(target, format, width, height, sizes);
        }
    }

    /// <summary>Gives the memory back.</summary>
    public void Release()
    {
        drawn.Release();
        twin.Release();
        memory?.Release();
        memory = null;
    }

    private unsafe void Reserve(InternalFormat format, int width, int height, int sizes)
    {
        var (parts, type) = PartsOf(format);
        // A card makes the smaller sizes itself.
        for (var level = 0; level < (Renderer.IsSoftware ? sizes : 1); level++)
            for (var side = 0; side < Sides; side++)
                Renderer.Gl.TexImage2D(target == TextureTarget.TextureCubeMap ? TextureTarget.TextureCubeMapPositiveX + side : target, level, format,
                    (uint)Math.Max(1, width >> level), (uint)Math.Max(1, height >> level), 0, parts, type, null);
    }

    private int Sides => target == TextureTarget.TextureCubeMap ? 6 : 1;

    private static (PixelFormat Parts, PixelType Type) PartsOf(InternalFormat format) => format switch
    {
        InternalFormat.DepthComponent16 => (PixelFormat.DepthComponent, PixelType.UnsignedShort),
        InternalFormat.Depth24Stencil8 => (PixelFormat.DepthStencil, PixelType.UnsignedInt248),
        InternalFormat.Rgba16f => (PixelFormat.Rgba, PixelType.HalfFloat),
        _ => (PixelFormat.Rgba, PixelType.UnsignedByte),
    };

    // Room enough in any case: the driver paints whole blocks of pixels, and aligns each row and size.
    private long SizeOf(InternalFormat format, int width, int height, int sizes)
    {
        const int Block = 64;
        var size = 0L;
        for (var level = 0; level < sizes; level++) size += (long)Rounded(width >> level) * Rounded(height >> level);
        return size * Sides * (format switch { InternalFormat.DepthComponent16 => 2, InternalFormat.Rgba16f => 8, _ => 4 });

        static int Rounded(int pixels) => (pixels / Block + 1) * Block;
    }
}
