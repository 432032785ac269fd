using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>
/// Where cameras draw before the picture is finished. Without effects, smoothing or scaling they draw right into the target; otherwise into a picture
/// of the stage, which is finished and copied to the target.
/// </summary>
internal sealed class Stage
{
    /// <summary>The colour where no camera draws.</summary>
    public static readonly Color Empty = new(0.05f, 0.063f, 0.082f);

    // Asking the driver makes it finish all earlier commands first, so it is asked once.
    private static readonly int MostSamples = Renderer.Gl.GetInteger((GetPName)GLEnum.MaxSamples);
    private static ShaderProgram? joiner;

    private readonly Finish finish = new();
    private readonly DrawnTexture color = new();
    private readonly DrawnTexture depth = new();
    private readonly GpuName frame = new(GpuKind.Framebuffer);
    // The same with several samples for each pixel, which are joined at the end.
    private readonly GpuName sampledColor = new(GpuKind.Texture);
    private readonly GpuName sampledDepth = new(GpuKind.Renderbuffer);
    private readonly GpuName sampledFrame = new(GpuKind.Framebuffer);
    private Plan made;
    /// <summary>The view of the last camera that drew into the stage's picture.</summary>
    private View last;
    private uint output;
    private int outputWidth, outputHeight;
    private bool smooths, isDirect, isFinished, isUsed, hasEssential;

    private readonly record struct Plan(int Width, int Height, int Samples, bool IsHdr);

    private uint Drawn => made.Samples > 1 ? sampledFrame.Id : frame.Id;

    /// <summary>Prepares for a new picture that ends in this buffer.</summary>
    /// <param name="scale">Width and height in which cameras draw, as a share of the target's.</param>
    /// <param name="smooths">Softens edges in the finished picture, as <see cref="Quality.SmoothsEdges"/>.</param>
    /// <param name="asksForEssential">Effects that the game itself asks for are drawn even without the others.</param>
    public void Begin(uint target, int width, int height, float scale, int samples, bool hasEffects, bool smooths = false, bool asksForEssential = false)
    {
        (output, outputWidth, outputHeight) = (target, width, height);
        isFinished = isUsed = false;
        this.smooths = smooths;
        hasEssential = asksForEssential && EffectVolume.Current.HasEssential;
        isDirect = !hasEffects && !hasEssential && !smooths && samples < 2 && MathF.Abs(scale - 1) < 0.001f;
        if (isDirect) Clear(output);
        else Make(new Plan(Math.Max(1, (int)(width * scale)), Math.Max(1, (int)(height * scale)), Math.Min(samples, MostSamples), hasEffects));
    }

    /// <summary>Tells a camera where to draw. A camera without effects draws over the finished picture of those before it.</summary>
    public void Aim(ref View view, bool hasEffects)
    {
        if (isDirect || (isUsed && !hasEffects))
        {
            if (!isDirect && !isFinished) Finish();
            (view.Target, view.Width, view.Height) = (output, outputWidth, outputHeight);
            // A camera that clears nothing needs the depth of what is there as well, not only the colours.
            if (!isDirect && view.Camera.Clear == ClearMode.Nothing) finish.BringDepth(last, Depth(), view.Camera, output, outputWidth, outputHeight);
            return;
        }
        (view.IsFirst, view.IsHdr) = (!isUsed, made.IsHdr);
        isUsed = true;
        (view.Target, view.Width, view.Height) = (Drawn, made.Width, made.Height);
        last = view;
    }

    /// <summary>Brings the picture to its end.</summary>
    public void Show()
    {
        if (isDirect || isFinished) return;
        if (isUsed) Finish();
        else Clear(output);
    }

    private void Finish()
    {
        isFinished = true;
        if (made.Samples > 1)
            Join(made.IsHdr || hasEssential ? ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit : ClearBufferMask.ColorBufferBit);
        finish.Draw(last, color.Read, depth.Read, made.IsHdr, smooths, output, outputWidth, outputHeight);
    }

    /// <summary>Joins the samples of each pixel into one.</summary>
    private void Join(ClearBufferMask parts)
    {
        var gl = Renderer.Gl;
        // One after the other, because each is a pass of its own.
        foreach (var part in (ReadOnlySpan<ClearBufferMask>)[ClearBufferMask.ColorBufferBit, ClearBufferMask.DepthBufferBit])
        {
            if (!parts.HasFlag(part)) continue;
            if (part == ClearBufferMask.ColorBufferBit && Renderer.IsSoftware)
            {
                Mix();
                continue;
            }
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, sampledFrame.Id);
            gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, frame.Id);
            gl.BlitFramebuffer(0, 0, made.Width, made.Height, 0, 0, made.Width, made.Height, part, BlitFramebufferFilter.Nearest);
            SoftwareCard.KeepCopySignal();
        }
    }

    /// <summary>
    /// Joins the colours by a program of our own. A software driver would copy them in a pass whose signal can only be kept by waiting
    /// (see <see cref="SoftwareCard.KeepCopySignal"/>), which for a new kind of picture takes long enough to hold up the game.
    /// </summary>
    private void Mix()
    {
        var gl = Renderer.Gl;
        joiner ??= new ShaderProgram("Join", ShaderFiles.Read("Full"), ShaderFiles.Read("Join"));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.Viewport(0, 0, (uint)made.Width, (uint)made.Height);
        Painter.WriteAll();
        gl.ActiveTexture(Renderer.UploadUnit);
        gl.BindTexture(TextureTarget.Texture2DMultisample, sampledColor.Id);
        joiner.Use();
        joiner.Set("points", Units.Upload);
        joiner.Set("count", made.Samples);
        Painter.DrawFull();
    }

    /// <summary>The depth of what was drawn. Its samples are joined only now if the finish had no use for them.</summary>
    private uint Depth()
    {
        if (made.Samples > 1 && !made.IsHdr && !hasEssential) Join(ClearBufferMask.DepthBufferBit);
        return depth.Read;
    }

    private static void Clear(uint target)
    {
        var gl = Renderer.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target);
        gl.Disable(EnableCap.ScissorTest);
        gl.DepthMask(true);
        gl.ClearColor(Empty.R, Empty.G, Empty.B, Empty.A);
        gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
        SoftwareCard.KeepSignal();
    }

    private void Make(Plan wanted)
    {
        if (made == wanted) return;
        made = wanted;
        var gl = Renderer.Gl;
        var (width, height) = ((uint)wanted.Width, (uint)wanted.Height);
        var format = wanted.IsHdr ? InternalFormat.Rgba16f : InternalFormat.Rgba8;
        color.Resize(format, wanted.Width, wanted.Height);
        Renderer.SetSampling(TextureTarget.Texture2D, repeats: false, hasMips: false);
        depth.Resize(InternalFormat.Depth24Stencil8, wanted.Width, wanted.Height);
        Renderer.SetSampling(TextureTarget.Texture2D, repeats: false, hasMips: false);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color.Drawn, 0);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, TextureTarget.Texture2D, depth.Drawn, 0);
        if (wanted.Samples < 2) return;
        gl.ActiveTexture(Renderer.UploadUnit);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, sampledFrame.Id);
        gl.BindTexture(TextureTarget.Texture2DMultisample, sampledColor.Id);
        gl.TexImage2DMultisample(TextureTarget.Texture2DMultisample, (uint)wanted.Samples, format, width, height, fixedsamplelocations: true);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2DMultisample, sampledColor.Id, 0);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, sampledDepth.Id);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)wanted.Samples, InternalFormat.Depth24Stencil8, width, height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer,
            sampledDepth.Id);
    }
}
