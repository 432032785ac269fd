using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Draws what the cameras see. Without a window it is never started and everything else runs the same.</summary>
public static partial class Renderer
{
    /// <summary>Drawn over the finished picture of all cameras, in this order: the interface.</summary>
    public static event Action? Overlay;

    /// <summary>Whether there is a window to draw into.</summary>
    public static bool IsOn { get; private set; }

    /// <summary>The graphics card's functions. Only drawing code may call them, inside a frame.</summary>
    public static GL Gl { get; private set; } = null!;

    /// <summary>Takes over the drawing context that is current on this thread.</summary>
    public static void Start(Func<string, nint> findFunction)
    {
        Gl = GL.GetApi(findFunction);
        IsOn = true;
        Loop.Add(Phase.Draw, DrawFrame);
    }

    /// <summary>The picture that was drawn last, top row first, as RGBA bytes.</summary>
    public static Texture Capture()
    {
        var (width, height) = (Screen.Width, Screen.Height);
        var rows = new byte[width * height * 4];
        if (IsOn)
        {
            Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
            Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
            Gl.ReadPixels<byte>(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, rows);
        }
        var pixels = new byte[rows.Length];
        for (var y = 0; y < height; y++)
            rows.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        for (var i = 3; i < pixels.Length; i += 4) pixels[i] = 255;
        return new Texture(width, height, pixels);
    }

    private static void DrawFrame()
    {
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gl.Viewport(0, 0, (uint)Screen.Width, (uint)Screen.Height);
        Gl.ClearColor(0.05f, 0.063f, 0.082f, 1);
        Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        DrawCameras();
        Overlay?.Invoke();
    }
}
