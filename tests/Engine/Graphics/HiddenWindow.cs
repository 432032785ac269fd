/*
 * Gives tests a real OpenGL window, and starts a virtual X screen on Linux when no display is set.
 * Open is the only way in: it prepares the display and SDL, then the constructor makes window and
 * context and starts the Renderer. Failure comes back as null with a reason, so a caller can tell
 * a missing driver from a broken test. The virtual screen is held in a static field and ends with
 * Dispose or with the process.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Orvo.Engine.Graphics;
using SDL;
using static SDL.SDL3;

namespace Orvo.Tests.Engine.Graphics;

/// <summary>A window for code that draws without anybody looking. Brings a virtual screen where there is none.</summary>
public sealed unsafe partial class HiddenWindow : IDisposable
{
    private static Process? screen;
    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;

    private HiddenWindow(int width, int height)
    {
        Renderer.Prepare();
        window = SDL_CreateWindow("Test", width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        // Without a window there is no context either, so the one check below covers both
        // failures, and Open turns the exception into its problem text.
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null) throw new InvalidOperationException(SDL_GetError());
        SDL_GL_SetSwapInterval(0);
        Screen.Resize(width, height);
        Renderer.Start(name => SDL_GL_GetProcAddress(name));
    }

    /// <summary>Opens the window, or says why it cannot be opened here.</summary>
    public static HiddenWindow? Open(int width, int height, out string problem)
    {
        problem = "";
        try
        {
            if (OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null or "") StartScreen();
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
            if (SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) return new HiddenWindow(width, height);
            problem = SDL_GetError() ?? "no video";
        }
        catch (Exception fault) when (fault is InvalidOperationException or System.ComponentModel.Win32Exception or DllNotFoundException)
        {
            problem = fault.Message;
        }
        return null;
    }

    public void Show() => Renderer.Show(window);

    public void Resize(int width, int height)
    {
        // The size is only a request to the window system; waiting for it and pumping the events
        // comes before the engine is told the new size.
        SDL_SetWindowSize(window, width, height);
        SDL_SyncWindow(window);
        SDL_PumpEvents();
        Screen.Resize(width, height);
    }

    /// <summary>A pixel as somebody before the window sees it, or null where the driver shows pictures itself.</summary>
    public (int R, int G, int B)? Seen(int x, int y)
    {
        // Asking for the surface would create one, so the window is first asked whether it has one
        // already.
        var surface = SDL_WindowHasSurface(window) ? SDL_GetWindowSurface(window) : null;
        byte r, g, b, a;
        return surface != null && SDL_ReadSurfacePixel(surface, x, y, &r, &g, &b, &a) ? (r, g, b) : null;
    }

    public void Dispose()
    {
        // The renderer stops while its context still exists, and the virtual screen goes last
        // because SDL is connected to it until it quits.
        Renderer.Stop();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
        screen?.Kill();
        screen = null;
    }

    private static void StartScreen()
    {
        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1920x1080x24 -nolisten tcp")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true
        };
        screen = Process.Start(start)!;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => screen?.Kill();
        // Xvfb picks a free display and writes its number to standard output once it is ready, so
        // this read also waits for the start. An answer of 99 becomes ":99".
        var number = screen.StandardOutput.ReadLine();
        // The native libraries read their own copy of the environment.
        SetVariable("DISPLAY", ":" + number, 1);
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
