using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Everything between the drawn scene and the picture in the window.</summary>
internal sealed class Finish
{
    private ShaderProgram? last;

    public void Draw(in View view, uint color, uint depth, bool isHdr, uint target, int width, int height)
    {
        var gl = Renderer.Gl;
        last ??= new ShaderProgram("Finish", ShaderFiles.Read("Full"), ShaderFiles.Read("Finish"));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.Viewport(0, 0, (uint)width, (uint)height);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, color);
        last.Use();
        last.Set("scene", 0);
        last.Set("isLight", isHdr ? 1f : 0f);
        Painter.DrawFull();
    }
}
