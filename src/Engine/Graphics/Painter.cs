using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Draws whole pictures in one pass.</summary>
internal static class Painter
{
    /// <summary>Corners without any data: Shaders/Full.glsl knows where they go.</summary>
    private static readonly GpuName Corners = new(GpuKind.VertexArray);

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

    /// <summary>Does the same within a longer pass. The caller ends that with <see cref="SoftwareCard.KeepSignal"/>.</summary>
    public static void Cover()
    {
        Renderer.Gl.BindVertexArray(Corners.Id);
        Renderer.Gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        Renderer.DrawCalls++;
    }

    /// <summary>Draws a whole picture through a material. What was drawn into before is bound again afterwards.</summary>
    public static void Paint(RenderTexture target, Material material)
    {
        var gl = Renderer.Gl;
        var shader = material.Prepare();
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
}
