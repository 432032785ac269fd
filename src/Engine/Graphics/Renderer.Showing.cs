using SDL;
using static SDL.SDL3;

namespace Orvo.Engine.Graphics;

/// <summary>How pictures come into the window.</summary>
public static unsafe partial class Renderer
{
    /// <summary>Set where processors paint in place of a graphics card; null where the driver itself shows the pictures.</summary>
    private static PaintedWindow? paintedWindow;

    /// <summary>Where the picture for the window is drawn.</summary>
    internal static uint WindowFrame => paintedWindow?.Frame ?? 0;

    /// <summary>Brings the picture of this frame into the window, now or as soon as it is painted.</summary>
    /// <param name="isUrgent">Waits for it.</param>
    public static void Show(SDL_Window* window, bool isUrgent = false)
    {
        if (Warmup.IsBusy && !isUrgent && paintedWindow is not { HasNew: true })
        {
            // While the driver prepares a new kind of drawing, no frame is drawn. The pause keeps the game from running faster than usual.
            const int Milliseconds = 8;
            Thread.Sleep(Milliseconds);
            return;
        }
        if (paintedWindow?.Show(window, isUrgent) == true) return;
        if (paintedWindow is not null) Log.Info("This window takes no pictures from memory. The driver shows them, which costs it some time.");
        paintedWindow = null;
        SDL_GL_SwapWindow(window);
    }
}
