using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Orvo.Engine.Graphics;

/// <summary>
/// The window where processors paint in place of a card. If the driver showed the pictures, the game would wait each time until all painting is done.
/// So the driver paints on two sheets of memory by turns: the finished one is copied into the window while the other is being painted.
/// </summary>
internal sealed unsafe class PaintedWindow
{
    private readonly Sheet[] sheets = [new(), new()];
    private readonly GpuName depth = new(GpuKind.Renderbuffer);
    private (int Width, int Height) size;
    private int current;
    /// <summary>Whether the window has ever taken a picture.</summary>
    private bool hasShown;
    /// <summary>The last picture, while it is not in the window yet.</summary>
    private Sheet? unseen;

    private sealed class Sheet
    {
        public readonly DrawnTexture Color = new(isSeen: true);
        public readonly GpuName Frame = new(GpuKind.Framebuffer);

        /// <summary>The mark behind its picture: once that is painted, so is the picture.</summary>
        public int Mark;
    }

    public PaintedWindow()
    {
        // Otherwise the window would show pictures through a drawing context of its own.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
        Resize();
    }

    public uint Frame => sheets[current].Frame.Id;

    /// <summary>Whether a picture was begun since the last call of <see cref="Show"/>.</summary>
    public bool HasNew { get; private set; }

    /// <summary>Takes a sheet for the next picture.</summary>
    public void Begin()
    {
        if (size != (Screen.Width, Screen.Height)) Resize();
        current = 1 - current;
        HasNew = true;
    }

    /// <summary>
    /// Brings the picture before the last one into the window, and waits until it is painted: the game must not run ahead of what is seen.
    /// </summary>
    /// <param name="isUrgent">Brings the last one, too.</param>
    /// <returns>False when this kind of window takes no pictures from memory.</returns>
    public bool Show(SDL_Window* window, bool isUrgent)
    {
        var before = unseen;
        unseen = null;
        if (HasNew)
        {
            HasNew = false;
            unseen = sheets[current];
            unseen.Mark = SoftwareCard.LastMark;
        }
        if (before is not null && !Bring(before, window)) return false;
        // While the renderer rests there is no next picture after which this one could be brought.
        if (!isUrgent && unseen is not null && !Renderer.Rests) return true;
        before = unseen;
        unseen = null;
        return before is null || Bring(before, window);
    }

    private bool Bring(Sheet sheet, SDL_Window* window)
    {
        SoftwareCard.WaitFor(sheet.Mark);
        var surface = SDL_GetWindowSurface(window);
        // A window that has taken pictures may have no surface for a moment, while the player changes it.
        if (surface == null) return hasShown;
        var pitch = DrawnTexture.PitchOf(size.Width);
        var swaps = surface->format is SDL_PixelFormat.SDL_PIXELFORMAT_XRGB8888 or SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888;
        var width = Math.Min(size.Width, surface->w);
        for (var y = Math.Min(size.Height, surface->h) - 1; y >= 0; y--)
        {
            var from = new ReadOnlySpan<uint>((void*)(sheet.Color.Pixels + (size.Height - 1 - y) * pitch), width);
            var to = new Span<uint>((void*)(surface->pixels + y * surface->pitch), width);
            if (swaps) SwapRedAndBlue(from, to);
            else from.CopyTo(to);
        }
        return hasShown |= SDL_UpdateWindowSurface(window);
    }

    private static void SwapRedAndBlue(ReadOnlySpan<uint> from, Span<uint> to)
    {
        var order = Vector256.Create((byte)2, 1, 0, 3, 6, 5, 4, 7, 10, 9, 8, 11, 14, 13, 12, 15, 18, 17, 16, 19, 22, 21, 20, 23, 26, 25, 24, 27, 30, 29, 28, 31);
        var many = MemoryMarshal.Cast<uint, Vector256<byte>>(from);
        var targets = MemoryMarshal.Cast<uint, Vector256<byte>>(to);
        for (var i = 0; i < many.Length; i++) targets[i] = Vector256.Shuffle(many[i], order);
        for (var i = many.Length * Vector256<uint>.Count; i < from.Length; i++)
            to[i] = (from[i] & 0xff00ff00) | (from[i] & 0xff) << 16 | (from[i] >> 16 & 0xff);
    }

    private void Resize()
    {
        size = (Screen.Width, Screen.Height);
        unseen = null;
        var gl = Renderer.Gl;
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth.Id);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)size.Width, (uint)size.Height);
        foreach (var sheet in sheets)
        {
            sheet.Color.Resize(InternalFormat.Rgba8, size.Width, size.Height);
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, sheet.Frame.Id);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, sheet.Color.Drawn, 0);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, depth.Id);
        }
    }
}
