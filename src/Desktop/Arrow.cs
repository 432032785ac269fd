using Orvo.Engine.Input;
using Orvo.Engine.Ui;

namespace Orvo.Desktop;

/// <summary>
/// The mouse's arrow. Once the mouse has rested for a while, the arrow hides if the player uses another device or there is nothing to click. Then it
/// lights no button either.
/// </summary>
internal sealed class Arrow(Action<bool> show)
{
    private const double SecondsOfRest = 3, SecondsBetweenChecks = 1;

    /// <summary>A place so far beyond the window that no widget reaches it.</summary>
    private static readonly Vector2 Away = new(-1e6f);

    private Vector2 place;
    private double usedAt, nextCheck;
    private bool isShown = true;

    /// <summary>Says that the mouse points at nothing, because it has left the window or rests.</summary>
    public static void PointNowhere() => Devices.FeedPointer(Away, Vector2.Zero);

    /// <summary>To be called each frame, after the devices were read.</summary>
    public void Follow()
    {
        // Without the focus the arrow stays visible: outside this window another program needs it, and over it the player needs it to come back.
        if (Devices.Pointer != place || Devices.Wheel != Vector2.Zero || IsPressed || !App.HasFocus)
        {
            (place, usedAt, nextCheck) = (Devices.Pointer, Clock.RealTime, Clock.RealTime + SecondsOfRest);
            Show(true);
        }
        if (!isShown || Clock.RealTime < nextCheck) return;
        nextCheck = Clock.RealTime + SecondsBetweenChecks;
        // A click may begin and end between two checks, so the arrow also stays when the mouse was used last.
        if ((Devices.LastUse <= usedAt || Devices.Last == DeviceKind.Mouse) && IsNeeded) return;
        Show(false);
        PointNowhere();
        place = Devices.Pointer;
    }

    private static bool IsPressed => Devices.IsHeld(MouseButton.Left) || Devices.IsHeld(MouseButton.Right) || Devices.IsHeld(MouseButton.Middle);

    /// <summary>Whether there is something to click besides ways back, such as a window's cross.</summary>
    private static bool IsNeeded => Focus.AllForMouse().Any(static control => control is not Button { GoesBack: true });

    private void Show(bool value)
    {
        if (isShown == value) return;
        isShown = value;
        show(value);
    }
}
