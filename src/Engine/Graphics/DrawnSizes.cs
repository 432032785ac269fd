using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Makes the smaller sizes of a picture that was drawn. A card does so itself. A software driver would draw them in passes whose signals nobody can
/// keep (see <see cref="SoftwareCard.KeepSignal"/>), so there each size is drawn by a program of our own.
/// </summary>
internal static class DrawnSizes
{
    private static readonly TextureTarget[] Flat = [TextureTarget.Texture2D];
    private static readonly TextureTarget[] Cube = [.. Enumerable.Range(0, 6).Select(static side => TextureTarget.TextureCubeMapPositiveX + side)];
    private static readonly GpuName Frame = new(GpuKind.Framebuffer);
    private static ShaderProgram? flatProgram, cubeProgram;

    /// <summary>How many sizes a picture has, with the full one.</summary>
    public static int Count(int width, int height) => BitOperations.Log2((uint)Math.Max(width, height)) + 1;

    /// <summary>
    /// Fills the smaller sizes of a picture that is bound to the unit for uploads. Afterwards another framebuffer, viewport and program may be set,
    /// and depth test, blending and clipping may be off.
    /// </summary>
    public static void Make(TextureTarget target, uint picture, int width, int height)
    {
        var gl = Renderer.Gl;
        if (!Renderer.IsSoftware)
        {
            gl.GenerateMipmap(target);
            return;
        }
        var isCube = target == TextureTarget.TextureCubeMap;
        var program = isCube ? cubeProgram ??= Program("#define CUBE\n") : flatProgram ??= Program("");
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Frame.Id);
        Painter.WriteAll();
        program.Use();
        program.Set("source", Units.Upload);
        var count = Count(width, height);
        for (var level = 1; level < count; level++)
        {
            gl.TexParameter(target, TextureParameterName.TextureBaseLevel, level - 1);
            gl.TexParameter(target, TextureParameterName.TextureMaxLevel, level - 1);
            gl.Viewport(0, 0, (uint)Math.Max(1, width >> level), (uint)Math.Max(1, height >> level));
            foreach (var side in SidesOf(target))
            {
                gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, side, picture, level);
                if (isCube) program.Set("face", side - TextureTarget.TextureCubeMapPositiveX);
                Painter.DrawFull();
            }
        }
        gl.TexParameter(target, TextureParameterName.TextureBaseLevel, 0);
        gl.TexParameter(target, TextureParameterName.TextureMaxLevel, count - 1);
        // A picture that stays attached would be kept in memory until something else is drawn here.
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, 0, 0);
    }

    private static ShaderProgram Program(string defines) => new("Halve", ShaderFiles.Read("Full"), ShaderFiles.Read("Halve"), defines);

    private static TextureTarget[] SidesOf(TextureTarget target) => target == TextureTarget.TextureCubeMap ? Cube : Flat;
}
