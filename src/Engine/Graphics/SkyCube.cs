using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>The sky painted once onto the inside of a cube: the background, and what smooth things reflect.</summary>
internal sealed class SkyCube
{
    /// <summary>Enough for two halls between which the player goes back and forth, and for the light of a photograph.</summary>
    private const int Most = 3;

    /// <summary>The one used last comes last.</summary>
    private static readonly List<SkyCube> Known = [];
    private static ShaderProgram? painter, background, shownBackground;

    /// <summary>The sky in amounts of light.</summary>
    private readonly DrawnTexture cube = new(TextureTarget.TextureCubeMap);
    /// <summary>The same in display colours.</summary>
    private readonly DrawnTexture shown = new(TextureTarget.TextureCubeMap);
    private readonly GpuName frame = new(GpuKind.Framebuffer);
    private SkyLook? painted;
    private Vector4 paintedSunDirection;
    private Vector4 sunColor;

    private static int Side => Quality.Detail > 0 ? 512 : 256;

    /// <summary>The cube of this sky. Those of the last ones are kept, because painting one holds up a frame.</summary>
    public static SkyCube Of(SkyLook look, in FrameBlock light)
    {
        var index = Known.Count - 1;
        while (index >= 0 && !ReferenceEquals(Known[index].painted, look)) index--;
        if (index < 0 && Known.Count == Most) index = 0;
        var cube = index < 0 ? new SkyCube() : Known[index];
        if (index < 0 || index < Known.Count - 1)
        {
            if (index >= 0) Known.RemoveAt(index);
            Known.Add(cube);
        }
        cube.Refresh(look, light);
        return cube;
    }

    private void Refresh(SkyLook look, in FrameBlock light)
    {
        sunColor = light.SunColor;
        if (ReferenceEquals(painted, look) && paintedSunDirection == light.SunDirection) return;
        painted = look;
        paintedSunDirection = light.SunDirection;
        var gl = Renderer.Gl;
        cube.Resize(InternalFormat.Rgba16f, Side, Side, DrawnSizes.Count(Side, Side));
        MakeSeamless();
        shown.Resize(InternalFormat.Rgba8, Side, Side, DrawnSizes.Count(Side, Side));
        Renderer.SetSampling(TextureTarget.TextureCubeMap, repeats: false, hasMips: true);

        painter ??= new ShaderProgram("Sky", ShaderFiles.Read("Full"), ShaderFiles.Read("Sky"));
        painter.Use();
        painter.Set("top", look.Top);
        painter.Set("horizon", look.Horizon);
        painter.Set("ground", look.Ground);
        painter.Set("glow", look.Glow);
        painter.Set("sun", light.SunDirection);
        painter.Set("sunColor", light.SunColor);
        painter.Set("clouds", look.Clouds);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.DrawBuffers([DrawBufferMode.ColorAttachment0, DrawBufferMode.ColorAttachment1]);
        gl.Viewport(0, 0, (uint)Side, (uint)Side);
        for (var face = 0; face < 6; face++)
        {
            var side = TextureTarget.TextureCubeMapPositiveX + face;
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, side, cube.Drawn, 0);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment1, side, shown.Drawn, 0);
            painter.Set("face", face);
            Painter.DrawFull();
        }
        foreach (var painting in (ReadOnlySpan<DrawnTexture>)[cube, shown])
        {
            gl.ActiveTexture(Renderer.UploadUnit);
            gl.BindTexture(TextureTarget.TextureCubeMap, painting.Read);
            DrawnSizes.Make(TextureTarget.TextureCubeMap, painting.Drawn, Side, Side);
        }
    }

    /// <summary>Whether smooth things now mirror what a <see cref="ReflectionProbe"/> has pictured, and not the bare sky.</summary>
    public static bool InHall { get; private set; }

    /// <summary>Lets smooth things that are drawn from now on mirror it.</summary>
    /// <param name="asShown">Display colours in place of amounts of light: a processor reads them several times as fast.</param>
    public void Bind(bool asShown) => Bind(asShown ? shown.Read : cube.Read, inHall: false);

    /// <summary>Lets the cube that is bound for reading mix colours across its edges.</summary>
    /// <remarks>
    /// Where a processor draws, each cube has a switch of its own, and the sky in display colours goes without: there the mixing would cost more than all
    /// the rest, and no eye finds the edges of a bare sky. One switch for all would also change how every picture is read, and the driver would build each
    /// program twice.
    /// </remarks>
    public static void MakeSeamless()
    {
        var gl = Renderer.Gl;
        Renderer.SetSampling(TextureTarget.TextureCubeMap, repeats: false, hasMips: true);
        gl.TexParameter(TextureTarget.TextureCubeMap, TextureParameterName.TextureMinFilter, (int)TextureMinFilter.LinearMipmapLinear);
        if (Renderer.IsSoftware) gl.TexParameter(TextureTarget.TextureCubeMap, (TextureParameterName)GLEnum.TextureCubeMapSeamless, 1);
        else gl.Enable(EnableCap.TextureCubeMapSeamless);
    }

    /// <summary>Binds the surroundings that smooth things mirror: a cube's six pictures.</summary>
    public static void Bind(uint cube, bool inHall)
    {
        InHall = inHall;
        var gl = Renderer.Gl;
        gl.ActiveTexture(TextureUnit.Texture0 + Units.Surroundings);
        gl.BindTexture(TextureTarget.TextureCubeMap, cube);
    }

    /// <summary>Fills what nothing else has covered.</summary>
    public void DrawBehind(in View view)
    {
        var gl = Renderer.Gl;
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(false);
        gl.Disable(EnableCap.CullFace);
        gl.Disable(EnableCap.Blend);
        var program = view.IsHdr ? background ??= Make("") : shownBackground ??= Make("#define SHOWN\n");
        Bind(!view.IsHdr);
        program.Use();
        program.Set("surroundings", Units.Surroundings);
        program.Set("sun", paintedSunDirection);
        program.Set("sunColor", sunColor);
        var camera = view.Camera;
        var height = camera.Orthographic ? 0 : MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
        program.Set("forward", camera.Transform.Forward);
        program.Set("right", camera.Transform.Right * (height * camera.Aspect));
        program.Set("up", camera.Transform.Up * (view.IsFlipped ? -height : height));
        Painter.DrawFull();
        Renderer.Restore(view);

        static ShaderProgram Make(string defines) => new("Background", ShaderFiles.Read("Around"), ShaderFiles.Read("Background"), defines);
    }
}
