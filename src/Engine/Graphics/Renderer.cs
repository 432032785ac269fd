using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Draws what the cameras see. Without a window it is never started and everything else runs the same.</summary>
public static partial class Renderer
{
    internal const TextureUnit UploadUnit = TextureUnit.Texture0 + Units.Upload;
    private static int thread;

    /// <summary>
    /// Draws the interface over the finished picture of all cameras, one listener after the other. The window is bound and filled, depth test,
    /// culling and blending are off, no program, array or scissor is set.
    /// </summary>
    public static event Action? Overlay;

    /// <summary>Canvases that stand in the world; each camera draws them among its see-through things.</summary>
    public static List<IWorldPanel> WorldPanels { get; } = [];

    /// <summary>Whether there is a window to draw into.</summary>
    public static bool IsOn { get; private set; }

    /// <summary>The graphics card's functions. Only drawing code may call them, inside a frame.</summary>
    public static GL Gl { get; private set; } = null!;

    /// <summary>The name of the card, or of the program that stands in for it.</summary>
    public static string Card { get; private set; } = "";

    /// <summary>Whether the machine's processor draws.</summary>
    public static bool IsSoftware { get; private set; }

    /// <summary>Throws unless the calling thread owns the window: on any other the card's functions fail in silence.</summary>
    internal static void CheckThread(string wanted)
    {
        if (!IsOn) throw new InvalidOperationException($"{wanted} needs a window.");
        if (Environment.CurrentManagedThreadId != thread)
            throw new InvalidOperationException($"{wanted} was asked for on another thread than the one that draws.");
    }

    /// <summary>While it rests the game goes on, and nothing is drawn.</summary>
    public static bool Rests { get; set; }

    /// <summary>What the last frame took to draw.</summary>
    public static int DrawCalls { get; internal set; }
    public static int Triangles { get; internal set; }

    /// <summary>Milliseconds that the main thread spent on the cameras in the last frame.</summary>
    public static double SceneTime { get; private set; }

    /// <summary>Sets how the driver works. To be called before the window has its drawing context.</summary>
    public static void Prepare() => SoftwareCard.UseOwnThread();

    /// <summary>Takes over the drawing context that is current on this thread.</summary>
    public static void Start(Func<string, nint> findFunction)
    {
        Gl = GL.GetApi(findFunction);
        thread = Environment.CurrentManagedThreadId;
        IsOn = true;
        Card = Gl.GetStringS(StringName.Renderer) ?? "";
        IsSoftware = Card.Contains("llvmpipe") || Card.Contains("softpipe") || Card.Contains("SwiftShader");
        Quality.Level = IsSoftware ? QualityLevel.Low : QualityLevel.High;
        SoftwareCard.Start();
        paintedWindow = SoftwareCard.SharesMemory ? new PaintedWindow() : null;
        // For meshes without normals, colours or tangents: they face up, are white, and their texture runs along x.
        Gl.VertexAttrib3(1, 0f, 1f, 0f);
        Gl.VertexAttrib4(3, 1f, 1f, 1f, 1f);
        Gl.VertexAttrib4(4, 1f, 0f, 0f, 1f);
        Loop.Add(Phase.Draw, DrawFrame);
        Probes.Add("draw.calls", () => DrawCalls);
        Probes.Add("draw.triangles", () => Triangles);
    }

    /// <summary>Stops drawing; the context may go. What was uploaded is lost.</summary>
    public static void Stop()
    {
        IsOn = false;
        paintedWindow = null;
        Loop.Remove(Phase.Draw, DrawFrame);
    }

    /// <summary>Binds a picture to a texture unit, 0 to 7 for anyone.</summary>
    public static void Bind(int unit, Texture picture)
    {
        var name = picture.Handle;
        Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Gl.BindTexture(TextureTarget.Texture2D, name);
    }

    /// <summary>The picture that was drawn last, top row first, as RGBA bytes.</summary>
    public static Texture Capture()
    {
        var (width, height) = (Screen.Width, Screen.Height);
        var rows = new byte[width * height * 4];
        if (IsOn)
        {
            Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, WindowFrame);
            Gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
            Gl.ReadPixels<byte>(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, rows);
        }
        var pixels = new byte[rows.Length];
        for (var y = 0; y < height; y++)
            rows.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        for (var i = 3; i < pixels.Length; i += 4) pixels[i] = 255;
        return new Texture(width, height, pixels);
    }

    internal static void SetSampling(TextureTarget target, bool repeats, bool hasMips)
    {
        var wrap = (int)(repeats ? TextureWrapMode.Repeat : TextureWrapMode.ClampToEdge);
        Gl.TexParameter(target, TextureParameterName.TextureWrapS, wrap);
        Gl.TexParameter(target, TextureParameterName.TextureWrapT, wrap);
        Gl.TexParameter(target, TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear);
        Gl.TexParameter(target, TextureParameterName.TextureMinFilter,
            (int)(hasMips ? IsSoftware ? TextureMinFilter.LinearMipmapNearest : TextureMinFilter.LinearMipmapLinear : TextureMinFilter.Linear));
    }

    private static void DrawFrame()
    {
        // A context belongs to one thread; a loop that runs on another one has nothing to draw into.
        if (Environment.CurrentManagedThreadId != thread) return;
        if (Rests || Warmup.IsBusy) return;
        GpuName.DeleteOrphans();
        DrawCalls = Triangles = 0;
        paintedWindow?.Begin();
        var start = Stopwatch.GetTimestamp();
        DrawCameras();
        Leave();
        SceneTime = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Overlay?.Invoke();
        SoftwareCard.KeepSignal();
        SoftwareCard.SetMark();
    }

    /// <summary>Brings the graphics card back to the state that other drawing code expects.</summary>
    private static void Leave()
    {
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, WindowFrame);
        Gl.Viewport(0, 0, (uint)Screen.Width, (uint)Screen.Height);
        Gl.Disable(EnableCap.DepthTest);
        Gl.Disable(EnableCap.CullFace);
        Gl.Disable(EnableCap.Blend);
        Gl.Disable(EnableCap.ScissorTest);
        Gl.Disable(EnableCap.PolygonOffsetFill);
        Gl.Disable(EnableCap.StencilTest);
        Gl.DepthMask(true);
        Gl.ColorMask(true, true, true, true);
        Gl.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        Gl.UseProgram(0);
        Gl.BindVertexArray(0);
        Gl.ActiveTexture(TextureUnit.Texture0);
    }
}
