using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Everything between the drawn scene and the finished picture: blurs, bloom, grading, the display's curve.</summary>
internal sealed class Finish
{
    /// <summary>How many pictures, each half as large as the one before, spread the glow.</summary>
    private const int Steps = 5;
    private static readonly Dictionary<(string Name, string Defines), ShaderProgram> Programs = [];

    private readonly Dictionary<(string Use, int Width, int Height), RenderTexture> pictures = [];
    /// <summary>
    /// The view of the frame before and the camera that had it, for motion blur; and where its <see cref="MotionBlur.Companion"/> was, the thing that
    /// travels with the camera.
    /// </summary>
    private Matrix4x4 before;
    private Camera? beforeCamera;
    private Transform? companion;
    private Matrix4x4 companionBefore;
    private uint depth;
    private View view;

    /// <summary>Draws from one picture into another.</summary>
    /// <param name="isHdr">The first picture holds amounts of light. If not, it holds display colours, and only essential effects are drawn.</param>
    /// <param name="smooths">Softens jagged edges.</param>
    public void Draw(in View scene, uint color, uint sceneDepth, bool isHdr, bool smooths, uint target, int width, int height)
    {
        var gl = Renderer.Gl;
        (view, depth) = (scene, sceneDepth);
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.Blend);
        gl.Disable(EnableCap.CullFace);
        var effects = EffectVolume.Current;
        if (!isHdr && !effects.HasEssential)
        {
            CopyToTarget(color, smooths, target, width, height);
            return;
        }
        // Edges are softened in the colours of the display, so the graded picture goes through one more picture before the target.
        var intermediate = smooths ? Picture("finished", view.Width, view.Height, isHdr: false) : null;

        var (half, low) = ((view.Width / 2, view.Height / 2), (view.Width / 4, view.Height / 4));
        if (isHdr && effects.MotionBlur.IsOn) color = BlurMotion(color, effects.MotionBlur);
        if (Shows(effects.DepthOfField)) color = BlurDepth(color, effects.DepthOfField, half);
        var shade = effects.AmbientOcclusion.IsEssential || (isHdr && effects.AmbientOcclusion.IsOn && Quality.HasAmbientOcclusion) ? FindShade(effects.AmbientOcclusion, half) : 0;
        var glow = isHdr && effects.Bloom.IsOn ? FindGlow(color, effects.Bloom, low) : 0;

        var defines = (glow != 0 ? "#define GLOW\n" : "") + (shade != 0 ? "#define SHADE\n" : "")
            + (isHdr && effects.ChromaticAberration.IsOn ? "#define SPLIT\n" : "") + (isHdr && effects.SpeedBlur.Strength > 0.01f ? "#define RUSH\n" : "")
            + (isHdr ? "" : "#define SHOWN\n");
        var last = Begin("Finish", intermediate?.Framebuffer ?? target, intermediate?.Width ?? width, intermediate?.Height ?? height, defines);
        Bind(last, "scene", 0, color);
        if (glow != 0) Bind(last, "glow", 1, glow);
        if (shade != 0) Bind(last, "shade", 2, shade);
        var (grading, vignette) = (effects.Grading, effects.Vignette);
        var grades = Shows(grading);
        var filter = grades ? grading.Filter.ToLinear() * MathF.Pow(2, grading.Exposure) : Vector4.One;
        if (grades) filter *= new Vector4(1 + grading.Warmth * 0.18f, 1, 1 - grading.Warmth * 0.22f, 1);
        last.Set("filterColor", new Vector3(filter.X, filter.Y, filter.Z));
        last.Set("contrast", grades ? grading.Contrast : 1);
        last.Set("saturation", grades ? grading.Saturation : 1);
        last.Set("darkTint", grades ? Hue(grading.Shadows) : Vector3.One);
        last.Set("lightTint", grades ? Hue(grading.Lights) : Vector3.One);
        last.Set("vignette", new Vector2(Shows(vignette) ? vignette.Strength : 0, Math.Max(0.05f, vignette.Smoothness)));
        last.Set("vignetteColor", vignette.Color);
        last.Set("glowStrength", effects.Bloom.Strength);
        last.Set("rush", effects.SpeedBlur.Strength * 0.02f);
        last.Set("split", effects.ChromaticAberration.Strength * 0.007f);
        Painter.DrawFull();
        if (intermediate is not null) CopyToTarget(intermediate.Handle, smooths, target, width, height);
        before = view.ViewProjection;
        beforeCamera = view.Camera;

        bool Shows(EssentialEffect effect) => isHdr ? effect.IsOn : effect.IsEssential;

        static Vector3 Hue(Color color) => new Vector3(color.R, color.G, color.B) / Math.Max(0.01f, color.R * 0.2126f + color.G * 0.7152f + color.B * 0.0722f);
    }

    /// <summary>Lays the scene's depth under whatever another camera draws over the finished picture.</summary>
    public void BringDepth(in View scene, uint sceneDepth, Camera next, uint target, int width, int height)
    {
        var gl = Renderer.Gl;
        (view, depth) = (scene, sceneDepth);
        var program = Begin("Distance", target, width, height);
        BindDepth(program);
        // With an orthographic camera the depths are taken over as they are: both pairs of planes are then the same.
        var planes = scene.Camera.Orthographic || next.Orthographic ? scene.Camera : next;
        program.Set("nextPlanes", new Vector2(planes.Near, planes.Far));
        gl.ColorMask(false, false, false, false);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthMask(true);
        gl.DepthFunc(DepthFunction.Always);
        Painter.DrawFull();
        gl.DepthFunc(DepthFunction.Lequal);
        gl.ColorMask(true, true, true, true);
    }

    private void CopyToTarget(uint color, bool smooths, uint target, int width, int height)
    {
        if (smooths)
        {
            var scene = color;
            // Edges are softened pixel by pixel, before a picture of another size is stretched.
            var isStretched = (width, height) != (view.Width, view.Height);
            var soft = isStretched ? Picture("soft", view.Width, view.Height, isHdr: false) : null;
            var gl = Renderer.Gl;
            gl.Enable(EnableCap.DepthTest);
            gl.DepthMask(true);
            gl.DepthFunc(DepthFunction.Always);
            Pass("#define FIND\n");
            // The second pass runs only where the first one has marked an edge by a slightly smaller depth. Both depths lie behind whatever is drawn
            // over the picture.
            gl.DepthMask(false);
            gl.DepthFunc(DepthFunction.Greater);
            gl.DepthRange(0, 0.99999f);
            Pass(Quality.Detail > 0 ? "#define FAR\n" : "");
            gl.DepthRange(0, 1);
            gl.DepthFunc(DepthFunction.Lequal);
            gl.DepthMask(true);
            gl.Disable(EnableCap.DepthTest);

            void Pass(string defines)
            {
                var smooth = Begin("Smooth", soft?.Framebuffer ?? target, view.Width, view.Height, defines);
                Bind(smooth, "scene", 0, scene);
                Painter.DrawFull();
            }
            if (soft is null) return;
            color = soft.Handle;
        }
        Bind(Begin("Copy", target, width, height), "scene", 0, color);
        Painter.DrawFull();
    }

    /// <summary>Bright spots, spread over ever smaller pictures and gathered again.</summary>
    private uint FindGlow(uint color, Bloom bloom, (int Width, int Height) size)
    {
        Span<uint> steps = stackalloc uint[Steps];
        Span<(int Width, int Height)> sizes = stackalloc (int, int)[Steps];
        var source = color;
        var (width, height) = (view.Width, view.Height);
        for (var i = 0; i < Steps; i++)
        {
            var picture = Picture("glow", size.Width, size.Height);
            var program = Begin("Glow", picture.Framebuffer, size.Width, size.Height, i == 0 ? "#define FIRST\n" : "");
            Bind(program, "source", 0, source);
            program.Set("pixel", new Vector2(1f / width, 1f / height));
            program.Set("threshold", bloom.Threshold);
            Painter.DrawFull();
            source = steps[i] = picture.Handle;
            sizes[i] = (width, height) = size;
            size = (Math.Max(1, size.Width / 2), Math.Max(1, size.Height / 2));
        }
        var gl = Renderer.Gl;
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.One, BlendingFactor.One);
        for (var i = Steps - 1; i > 0; i--)
        {
            var picture = Picture("glow", sizes[i - 1].Width, sizes[i - 1].Height);
            var program = Begin("Glow", picture.Framebuffer, sizes[i - 1].Width, sizes[i - 1].Height, "#define UP\n");
            Bind(program, "source", 0, steps[i]);
            program.Set("pixel", new Vector2(1f / sizes[i].Width, 1f / sizes[i].Height));
            Painter.DrawFull();
        }
        gl.Disable(EnableCap.Blend);
        return steps[0];
    }

    private uint FindShade(AmbientOcclusion occlusion, (int Width, int Height) size)
    {
        var raw = Picture("shade", size.Width, size.Height);
        var program = Begin("Occlusion", raw.Framebuffer, size.Width, size.Height);
        BindDepth(program);
        program.Set("radius", occlusion.Radius);
        program.Set("strength", occlusion.Strength);
        program.Set("pixel", new Vector2(1f / size.Width, 1f / size.Height));
        Painter.DrawFull();
        var soft = Picture("soft shade", size.Width, size.Height);
        program = Begin("Occlusion", soft.Framebuffer, size.Width, size.Height, "#define SOFTEN\n");
        BindDepth(program);
        Bind(program, "raw", 0, raw.Handle);
        program.Set("pixel", new Vector2(1f / size.Width, 1f / size.Height));
        Painter.DrawFull();
        return soft.Handle;
    }

    private uint BlurDepth(uint color, DepthOfField lens, (int Width, int Height) size)
    {
        // Width of a point's blur, as a share of the picture's height, far behind the focus; the film is 24 mm high.
        var focal = lens.FocalLength / 1000;
        var blur = focal * focal / (lens.Aperture * Math.Max(0.001f, lens.FocusDistance - focal)) / 0.024f;
        var far = Picture("blurred", size.Width, size.Height);
        // A large photograph and a wide blur need more samples, or each of them could be seen.
        var samples = view.Width > 2600 ? 90 : blur > 0.01f ? 60 : 20;
        var program = Begin("Focus", far.Framebuffer, size.Width, size.Height, $"#define BLUR\n#define LOOKS {samples}\n");
        DrawThroughLens(program);
        var sharp = Picture("focused", view.Width, view.Height);
        program = Begin("Focus", sharp.Framebuffer, view.Width, view.Height);
        Bind(program, "blurred", 1, far.Handle);
        DrawThroughLens(program);
        return sharp.Handle;

        void DrawThroughLens(ShaderProgram lensProgram)
        {
            Bind(lensProgram, "scene", 0, color);
            BindDepth(lensProgram);
            lensProgram.Set("focus", lens.FocusDistance);
            lensProgram.Set("blur", blur);
            lensProgram.Set("aspect", (float)view.Width / view.Height);
            Painter.DrawFull();
        }
    }

    private uint BlurMotion(uint color, MotionBlur motion)
    {
        if (beforeCamera != view.Camera) before = view.ViewProjection;
        Matrix4x4.Invert(view.ViewProjection, out var toWorld);
        var picture = Picture("moved", view.Width, view.Height);
        var program = Begin("Motion", picture.Framebuffer, view.Width, view.Height);
        Bind(program, "scene", 0, color);
        BindDepth(program);
        program.Set("toBefore", toWorld * before);
        // Without a companion the box has no size, and nothing lies in it.
        var (toBox, ownToBefore) = (default(Matrix4x4), default(Matrix4x4));
        if (motion.Companion is var (thing, box) && !thing.Object.IsDestroyed)
        {
            if (companion != thing) (companion, companionBefore) = (thing, thing.World);
            var toThing = toWorld * thing.WorldInverse;
            toBox = toThing * Matrix4x4.CreateTranslation(-box.Center) * Matrix4x4.CreateScale(Vector3.One / box.Extents);
            ownToBefore = toThing * companionBefore * before;
            companionBefore = thing.World;
        }
        program.Set("toBox", toBox);
        program.Set("ownToBefore", ownToBefore);
        program.Set("shutter", motion.Shutter);
        Painter.DrawFull();
        return picture.Handle;
    }

    private void BindDepth(ShaderProgram program)
    {
        Bind(program, "depth", 3, depth);
        var camera = view.Camera;
        program.Set("planes", new Vector2(camera.Near, camera.Far));
        var height = MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
        program.Set("lens", new Vector2(height * view.Width / view.Height, height));
    }

    private ShaderProgram Begin(string name, uint target, int width, int height, string defines = "")
    {
        if (!Programs.TryGetValue((name, defines), out var program))
            Programs[(name, defines)] = program = new ShaderProgram(name, ShaderFiles.Read("Full"), ShaderFiles.Read(name), defines);
        Renderer.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        Renderer.Gl.Viewport(0, 0, (uint)width, (uint)height);
        program.Use();
        return program;
    }

    private static void Bind(ShaderProgram program, string sampler, int unit, uint texture)
    {
        Renderer.Gl.ActiveTexture(TextureUnit.Texture0 + unit);
        Renderer.Gl.BindTexture(TextureTarget.Texture2D, texture);
        program.Set(sampler, unit);
    }

    private RenderTexture Picture(string use, int width, int height, bool isHdr = true)
    {
        if (pictures.TryGetValue((use, width, height), out var picture)) return picture;
        // A new size of the window makes the old pictures useless.
        if (pictures.Count > 24)
        {
            foreach (var old in pictures.Values) old.Release();
            pictures.Clear();
        }
        return pictures[(use, width, height)] = new RenderTexture(width, height, hasDepth: false, isHdr);
    }
}
