using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>A picture that is drawn by the graphics card: by a camera, or in one pass through a material.</summary>
public sealed class RenderTexture : Texture, IDisposable
{
    private readonly DrawnTexture color = new();
    private readonly GpuName depth = new(GpuKind.Renderbuffer);
    private readonly GpuName frame = new(GpuKind.Framebuffer);
    private readonly bool hasDepth;
    private readonly bool isHdr;
    /// <summary>Whether shaders read its smaller sizes, too.</summary>
    private bool readsSizes;

    public RenderTexture(int width, int height, bool hasDepth = true, bool isHdr = false) : base(width, height)
    {
        if (width is < 1 or > 16384 || height is < 1 or > 16384) throw new ArgumentOutOfRangeException(nameof(width), $"{width}x{height}");
        this.hasDepth = hasDepth;
        this.isHdr = isHdr;
        Repeats = false;
        HasMips = false;
    }

    /// <summary>Samples a pixel at edges: 0, 2, 4 or 8, as far as the graphics card goes.</summary>
    public int Samples { get; init; }

    /// <summary>What a camera draws is kept in smaller sizes, too, for materials that blur it.</summary>
    public bool KeepsSizes { get; init; }

    /// <summary>Where cameras draw first if the picture has several <see cref="Samples"/> a pixel.</summary>
    internal Stage? Stage { get; set; }

    public override uint Handle
    {
        get
        {
            if (!color.Exists) Create();
            return color.Read;
        }
    }

    internal uint Framebuffer
    {
        get
        {
            if (!color.Exists) Create();
            return frame.Id;
        }
    }

    /// <summary>Draws the whole picture in one pass through a material. Does nothing without a window.</summary>
    public void Paint(Material material)
    {
        if (Renderer.IsOn) Painter.Paint(this, material);
    }

    /// <summary>The pixels, top row first. Waits for the graphics card, which is too slow for every frame.</summary>
    public Texture Read()
    {
        var pixels = new byte[Width * Height * 4];
        if (Renderer.IsOn)
        {
            var gl = Renderer.Gl;
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Framebuffer);
            gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
            gl.ReadPixels<byte>(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        }
        return new Texture(Width, Height, pixels) { Name = Name };
    }

    /// <summary>The pixels of something on a see-through background, ready to be laid over other pictures. Waits as <see cref="Read"/> does.</summary>
    public Texture Develop()
    {
        var taken = Read();
        PartFromBackground(taken.Pixels!);
        return taken;
    }

    // Smooth edges hold a share of the background's black; straight alpha wants the thing's own colour.
    private static void PartFromBackground(byte[] pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var alpha = pixels[i + 3];
            if (alpha is 0 or 255) continue;
            for (var part = 0; part < 3; part++) pixels[i + part] = (byte)Math.Min(255, pixels[i + part] * 255 / alpha);
        }
    }

    /// <summary>Gives the memory back; drawing into it again takes new memory.</summary>
    public void Release()
    {
        color.Release();
        depth.Release();
        frame.Release();
        readsSizes = false;
    }

    public void Dispose() => Release();

    /// <summary>Makes the smaller sizes of what it shows now, and lets shaders read them.</summary>
    internal void MakeMips()
    {
        var gl = Renderer.Gl;
        gl.ActiveTexture(Renderer.UploadUnit);
        gl.BindTexture(TextureTarget.Texture2D, Handle);
        if (!readsSizes) LetShadersReadSizes();
        DrawnSizes.Make(TextureTarget.Texture2D, color.Drawn, Width, Height);
    }

    private void LetShadersReadSizes()
    {
        Renderer.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        readsSizes = true;
    }

    private void Create()
    {
        var gl = Renderer.Gl;
        color.Resize(isHdr ? InternalFormat.Rgba16f : InternalFormat.Rgba8, Width, Height, DrawnSizes.Count(Width, Height));
        Renderer.SetSampling(TextureTarget.Texture2D, Repeats, HasMips);
        // Before the first picture, too: without a card, the driver builds a program anew for each way to read a texture.
        if (KeepsSizes && Renderer.IsSoftware) LetShadersReadSizes();
        var before = gl.GetInteger(GetPName.DrawFramebufferBinding);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color.Drawn, 0);
        if (hasDepth)
        {
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth.Id);
            gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)Width, (uint)Height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, depth.Id);
        }
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        SoftwareCard.KeepSignal();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)before);
    }
}
