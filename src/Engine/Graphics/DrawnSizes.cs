using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// The smaller sizes of pictures that were drawn. A card makes them itself. The program that stands in for one would draw them too, but in passes whose
/// signals nobody can keep (see <see cref="SoftwareCard.KeepSignal"/>), so they are drawn here.
/// </summary>
internal static class DrawnSizes
{
    private static readonly TextureTarget[] Flat = [TextureTarget.Texture2D];
    private static readonly TextureTarget[] Cube = [.. Enumerable.Range(0, 6).Select(static side => TextureTarget.TextureCubeMapPositiveX + side)];
    private static readonly GpuName Frame = new(GpuKind.Framebuffer);
    private static ShaderProgram? flatProgram, cubeProgram;

    /// <summary>Makes room for them in the bound picture, whose full size is there.</summary>
    public static unsafe void Reserve(TextureTarget target, int width, int height, bool isHdr)
    {
        if (!Renderer.IsSoftware) return;
        var (format, type) = isHdr ? (InternalFormat.Rgba16f, PixelType.HalfFloat) : (InternalFormat.Rgba8, PixelType.UnsignedByte);
        for (var level = 1; Math.Max(width, height) >> level > 0; level++)
            foreach (var side in SidesOf(target))
                Renderer.Gl.TexImage2D(side, level, format, (uint)Math.Max(1, width >> level), (uint)Math.Max(1, height >> level), 0, PixelFormat.Rgba, type, null);
    }

    /// <summary>
    /// Draws them for the picture that is bound to the unit for uploads. Afterwards another framebuffer, viewport and program are set, and nothing is
    /// tested, mixed or cut.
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
        var level = 1;
        for (; Math.Max(width, height) >> level > 0; level++)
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
        gl.TexParameter(target, TextureParameterName.TextureMaxLevel, level - 1);
        // Or the picture would stay in memory for as long as nothing else is drawn here.
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, 0, 0);
    }

    private static ShaderProgram Program(string defines) => new("Halve", ShaderFiles.Read("Full"), ShaderFiles.Read("Halve"), defines);

    private static TextureTarget[] SidesOf(TextureTarget target) => target == TextureTarget.TextureCubeMap ? Cube : Flat;
}
