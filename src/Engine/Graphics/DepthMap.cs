using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>A picture of distances alone, made of square tiles.</summary>
/// <param name="compares">Shaders compare a distance with the map in place of reading the distance.</param>
internal sealed class DepthMap(bool compares)
{
    private readonly DrawnTexture map = new();
    private readonly GpuName frame = new(GpuKind.Framebuffer);
    private (int Width, int Height) made;

    public uint Texture => map.Read;

    public void Resize(int width, int height)
    {
        if (made == (width, height)) return;
        made = (width, height);
        var gl = Renderer.Gl;
        map.Resize(InternalFormat.DepthComponent16, width, height);
        Renderer.SetSampling(TextureTarget.Texture2D, repeats: false, hasMips: false);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode,
            (int)(compares ? TextureCompareMode.CompareRefToTexture : TextureCompareMode.None));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, map.Drawn, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    /// <summary>From now on draws into the whole map.</summary>
    public void Aim()
    {
        Renderer.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        Renderer.Gl.Viewport(0, 0, (uint)made.Width, (uint)made.Height);
    }

    /// <summary>From now on draws into this tile of the map. <see cref="Aim"/> has to come first.</summary>
    public static void Choose(int left, int bottom, int size) => Renderer.Gl.Viewport(left, bottom, (uint)size, (uint)size);

    /// <summary>Empties this tile of the map. Whatever is drawn next goes into the whole map.</summary>
    public void Clear(int left, int bottom, int size)
    {
        var gl = Renderer.Gl;
        Aim();
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(left, bottom, (uint)size, (uint)size);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        SoftwareCard.KeepSignal();
        gl.Disable(EnableCap.ScissorTest);
    }
}
