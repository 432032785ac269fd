using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Desktop;

/// <summary>The mouse's arrow: it leaves the picture, and lights no button any more, while the player has something else in hand.</summary>
internal sealed class Arrow(Action<bool> show)
{
    private const double SecondsOfRest = 3, SecondsBetween = 1;

    /// <summary>No interface reaches so far beyond the window.</summary>
    private static readonly Vector2 Away = new(-1e6f);

    private Vector2 place;
    private double usedAt, nextLook;
    private bool isHidden;

    /// <summary>The mouse itself has left the window, or rests: it lies over nothing.</summary>
    public static void PointNowhere() => Devices.FeedPointer(Away, Vector2.Zero);

    /// <summary>To be told each frame, once the devices have been heard.</summary>
    public void Follow()
    {
        // Beside this window the arrow is another program's, and over it the player looks for his way back.
        if (Devices.Pointer != place || Devices.Wheel != Vector2.Zero || IsPressed || !App.HasFocus)
        {
            (place, usedAt, nextLook) = (Devices.Pointer, Clock.RealTime, Clock.RealTime + SecondsOfRest);
            Show(true);
        }
        if (isHidden || Clock.RealTime < nextLook) return;
        nextLook = Clock.RealTime + SecondsBetween;
        // A click may begin and end between two looks.
        if ((Devices.LastUse <= usedAt || Devices.Last == DeviceKind.Mouse) && IsAwaited) return;
        Show(false);
        PointNowhere();
        place = Devices.Pointer;
    }

    private static bool IsPressed => Devices.IsHeld(MouseButton.Left) || Devices.IsHeld(MouseButton.Right) || Devices.IsHeld(MouseButton.Middle);

    /// <summary>There is something to click, and not only the way back to a hidden menu.</summary>
    private static bool IsAwaited => Focus.AllForMouse().Any(static control => control is not Button { GoesBack: true });

    private void Show(bool value)
    {
        if (isHidden != value) return;
        isHidden = !value;
        show(value);
    }
}
