using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>A picture in memory: RGBA bytes, top row first. Uploaded when first drawn.</summary>
public class Texture(int width, int height, byte[]? pixels = null)
{
    private readonly GpuName gpu = new(GpuKind.Texture);
    // A picture may get coarser, but not beyond recognition.
    private const int SmallestSide = 64;
    /// <summary>The version that the card has; -1 for none.</summary>
    private int uploaded = -1;
    /// <summary>The last <see cref="Quality.SkippedMips"/> that it has followed.</summary>
    private int skipped;
    /// <summary>The pixels that have changed since the last upload.</summary>
    private (int Left, int Top, int Right, int Bottom) touched;

    public string Name { get; set; } = "";
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>Four bytes a pixel, or null for a picture that only the graphics card knows.</summary>
    public byte[]? Pixels { get; } = pixels;

    /// <summary>False for data such as normals and masks, whose numbers are taken as they are.</summary>
    public bool IsColor { get; init; } = true;
    public bool Repeats { get; init; } = true;
    public bool HasMips { get; init; } = true;

    public int Version { get; private set; }

    /// <summary>Tells that all pixels may have changed.</summary>
    public void Changed() => Changed(0, 0, Width, Height);

    /// <summary>Tells that a part changed, measured from the top left; only that part is uploaded again.</summary>
    public void Changed(int x, int y, int width, int height)
    {
        touched = touched.Right <= touched.Left
            ? (x, y, x + width, y + height)
            : (Math.Min(touched.Left, x), Math.Min(touched.Top, y), Math.Max(touched.Right, x + width), Math.Max(touched.Bottom, y + height));
        Version++;
    }

    /// <summary>The picture's name on the graphics card, uploaded now if it is new or changed. Only drawing code may ask.</summary>
    public virtual uint Handle
    {
        get
        {
            if (uploaded != Version) Upload();
            return gpu.Id;
        }
    }

    /// <summary>Leaves out its finest sizes, as many as the quality says. Only surfaces do without them, never the interface.</summary>
    internal void Coarsen()
    {
        if (skipped == Quality.SkippedMips || !HasMips || Pixels is null) return;
        skipped = Quality.SkippedMips;
        SetFinest(Math.Min(skipped, Math.Max(0, BitOperations.Log2((uint)Math.Min(Width, Height) / SmallestSide))));
    }

    /// <param name="size">0 for the full size, 1 for half of it, and so on.</param>
    private void SetFinest(int size)
    {
        Renderer.Gl.ActiveTexture(Renderer.UploadUnit);
        Renderer.Gl.BindTexture(TextureTarget.Texture2D, Handle);
        Renderer.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBaseLevel, size);
    }

    private unsafe void Upload()
    {
        var gl = Renderer.Gl;
        var isNew = uploaded < 0;
        gl.ActiveTexture(Renderer.UploadUnit);
        gl.BindTexture(TextureTarget.Texture2D, gpu.Id);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        if (isNew) Renderer.SetSampling(TextureTarget.Texture2D, Repeats, HasMips);
        fixed (byte* data = Pixels)
        {
            if (isNew)
            {
                gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)Width, (uint)Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, data);
            }
            else if (data != null)
            {
                var (left, top) = (Math.Max(0, touched.Left), Math.Max(0, touched.Top));
                var (right, bottom) = (Math.Min(Width, touched.Right), Math.Min(Height, touched.Bottom));
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, Width);
                if (right > left && bottom > top)
                    gl.TexSubImage2D(TextureTarget.Texture2D, 0, left, top, (uint)(right - left), (uint)(bottom - top), PixelFormat.Rgba,
                        PixelType.UnsignedByte, data + (top * Width + left) * 4);
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
            }
        }
        if (HasMips)
        {
            // Smaller sizes are made from the largest one.
            if (skipped > 0) gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBaseLevel, 0);
            skipped = 0;
            if (Renderer.IsSoftware && Pixels is not null) SmallerSizes.Upload(Pixels, Width, Height);
            else gl.GenerateMipmap(TextureTarget.Texture2D);
        }
        touched = default;
        uploaded = Version;
    }
}
