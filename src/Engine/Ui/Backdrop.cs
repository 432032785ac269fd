using Orvo.Engine.Graphics;
using Silk.NET.OpenGL;
using Texture = Orvo.Engine.Graphics.Texture;

namespace Orvo.Engine.Ui;

/// <summary>What has been drawn so far, small and blurred: panels of glass let it shine through.</summary>
internal static class Backdrop
{
    private const int Halvings = 3;

    private const string VertexCode = """
        out vec2 uv;
        void main()
        {
            uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
            gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
        }
        """;

    // Thirteen samples in seven fetches: between two pixels the card mixes both.
    private const string FragmentCode = """
        in vec2 uv;
        uniform sampler2D picture;
        uniform vec2 way;
        out vec4 result;
        void main()
        {
            vec3 sum = texture(picture, uv).rgb * 0.1621;
            sum += (texture(picture, uv + way * 1.4574).rgb + texture(picture, uv - way * 1.4574).rgb) * 0.2697;
            sum += (texture(picture, uv + way * 3.4021).rgb + texture(picture, uv - way * 3.4021).rgb) * 0.1189;
            sum += (texture(picture, uv + way * 5.3481).rgb + texture(picture, uv - way * 5.3481).rgb) * 0.0304;
            result = vec4(sum, 1.0);
        }
        """;

    /// <summary>The picture after each halving. The last one is as small as the one before it: the blur goes there and back.</summary>
    private static readonly RenderTexture?[] Steps = new RenderTexture?[Halvings + 1];
    private static ShaderProgram? program;

    /// <summary>Stands for the blurred picture in what a canvas draws.</summary>
    public static Texture Picture { get; } = new Blurred();

    public static bool IsOn => Renderer.IsOn;

    /// <summary>Takes the window as it is now. Afterwards the window is bound again.</summary>
    public static void Take()
    {
        var gl = Renderer.Gl;
        var (width, height) = (Screen.Width, Screen.Height);
        SoftwareCard.KeepSignal();
        gl.Disable(EnableCap.Blend);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Renderer.WindowFrame);
        for (var i = 0; i < Halvings; i++)
        {
            // Half a size at a time, so that every pixel counts and nothing flickers.
            var (nextWidth, nextHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var next = Step(i, nextWidth, nextHeight);
            gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, next.Framebuffer);
            gl.BlitFramebuffer(0, 0, width, height, 0, 0, nextWidth, nextHeight, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Linear);
            SoftwareCard.KeepCopySignal();
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, next.Framebuffer);
            (width, height) = (nextWidth, nextHeight);
        }
        var (small, other) = (Steps[Halvings - 1]!, Step(Halvings, width, height));
        program ??= new ShaderProgram("Backdrop", VertexCode, FragmentCode);
        program.Use();
        gl.Viewport(0, 0, (uint)width, (uint)height);
        Blur(small, other, new Vector2(1f / width, 0));
        Blur(other, small, new Vector2(0, 1f / height));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Renderer.WindowFrame);
        gl.Viewport(0, 0, (uint)Screen.Width, (uint)Screen.Height);
        gl.Enable(EnableCap.Blend);
    }

    private static void Blur(RenderTexture from, RenderTexture to, Vector2 way)
    {
        Renderer.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, to.Framebuffer);
        program!.Set("picture", 0, from);
        program.Set("way", way);
        Painter.DrawFull();
    }

    private static RenderTexture Step(int index, int width, int height)
    {
        if (Steps[index] is { } known && known.Width == width && known.Height == height) return known;
        Steps[index]?.Release();
        return Steps[index] = new RenderTexture(width, height, hasDepth: false);
    }

    private sealed class Blurred() : Texture(1, 1)
    {
        public override uint Handle => Steps[Halvings - 1]!.Handle;
    }
}
