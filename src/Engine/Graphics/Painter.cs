using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Draws whole pictures in one pass.</summary>
internal static class Painter
{
    private static readonly GpuName Nothing = new(GpuKind.VertexArray);
    private static readonly int MainTexture = Material.Id("_MainTex");
    private static readonly Dictionary<(int, int), RenderTexture> Before = [];

    /// <summary>Lets every pixel be written as it comes: nothing is tested, mixed or cut.</summary>
    public static void WriteAll()
    {
        var gl = Renderer.Gl;
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.ScissorTest);
        gl.ColorMask(true, true, true, true);
    }

    /// <summary>Runs the current program on every pixel.</summary>
    public static void DrawFull()
    {
        Cover();
        SoftwareCard.KeepSignal();
    }

    /// <summary>Does the same within a longer pass, whose signal the caller keeps.</summary>
    public static void Cover()
    {
        Renderer.Gl.BindVertexArray(Nothing.Id);
        Renderer.Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        Renderer.DrawCalls++;
    }

    public static void Paint(RenderTexture target, Material material, Texture? source)
    {
        var gl = Renderer.Gl;
        var shader = material.Kind;
        if (Array.IndexOf(shader.Textures, "_MainTex") >= 0 && (source ?? material.GetTexture("_MainTex") ?? target) is var shown)
            material.Set(MainTexture, shown == target ? CopyOf(target) : shown);
        material.Prepare();
        var frame = gl.GetInteger(GetPName.DrawFramebufferBinding);
        Span<int> viewport = stackalloc int[4];
        gl.GetInteger(GetPName.Viewport, viewport);

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Framebuffer);
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        WriteAll();
        shader.Program(material.TextureBits, Features.None, 0).Program.Use();
        material.Bind();
        DrawFull();
        target.MakeMips();

        gl.BindFramebuffer(FramebufferTarget.Framebuffer, (uint)frame);
        gl.Viewport(viewport[0], viewport[1], (uint)viewport[2], (uint)viewport[3]);
        gl.BindVertexArray(0);
        gl.UseProgram(0);
    }

    // A picture cannot be read while it is drawn.
    private static RenderTexture CopyOf(RenderTexture target)
    {
        if (!Before.TryGetValue((target.Width, target.Height), out var copy))
            Before[(target.Width, target.Height)] = copy = new RenderTexture(target.Width, target.Height, hasDepth: false);
        var gl = Renderer.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, target.Framebuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, copy.Framebuffer);
        gl.BlitFramebuffer(0, 0, target.Width, target.Height, 0, 0, target.Width, target.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        SoftwareCard.KeepCopySignal();
        return copy;
    }
}
