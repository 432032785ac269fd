using System.Diagnostics;

namespace Orvo.Engine.Graphics;

/// <summary>
/// How pictures come into the window. With a card each is finished and shown at once. Without one, processors paint what the main thread has prepared, and
/// whatever reads a picture or shows it waits until all is painted. So there is one such moment in a frame, and two pictures are on their way: the cameras
/// draw a new one while the one before it is being finished, and the next frame shows that.
/// </summary>
public static partial class Renderer
{
    /// <summary>What the window does for a picture; tests draw without ever showing one.</summary>
    private static Action? swap;
    private static bool isOnStage, isInWindow, hasMovedOn;
    private static TimeSpan showing;

    /// <summary>Brings the picture of this frame into the window, now or as soon as it is painted.</summary>
    /// <param name="swap">What the window does for it.</param>
    public static void Show(Action swap)
    {
        if (!IsSoftware)
        {
            swap();
            return;
        }
        Gl.Flush();
        Renderer.swap = swap;
        if (!isOnStage) isInWindow = true;
    }

    /// <summary>
    /// Moves the pictures on, once in a frame: after its shadows, which the cameras are about to read, and before its first camera. The interface that is
    /// laid over the last picture is already this frame's.
    /// </summary>
    private static void MoveOnOnce()
    {
        if (!hasMovedOn) MoveOn();
    }

    /// <summary>Frees the window for what is drawn into it directly.</summary>
    internal static void ShowAll()
    {
        while (isInWindow || isOnStage) MoveOn();
    }

    /// <summary>Shows the picture that is in the window, and finishes the one on the stage there.</summary>
    private static void MoveOn()
    {
        hasMovedOn = true;
        var start = Stopwatch.GetTimestamp();
        if (isInWindow) swap?.Invoke();
        isInWindow = isOnStage;
        if (isOnStage)
        {
            isOnStage = false;
            stage!.ShowPostponed();
            Leave();
            Overlay?.Invoke();
            SoftwareCard.ForgetPasses();
        }
        showing += Stopwatch.GetElapsedTime(start);
    }
}
