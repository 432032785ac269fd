namespace Orvo.Engine.Graphics;

/// <summary>
/// What the player wants of the window, and how many pictures a second there should be. The program that owns the window does as he wants; without a
/// window his wishes are only remembered.
/// </summary>
public static class Display
{
    private const int UsualRate = 60;
    private static bool isFullScreen;
    private static bool waitsForScreen = true;
    private static int frameLimit;

    static Display() => Loop.Restarted += static () => (isFullScreen, waitsForScreen, frameLimit, RefreshRate) = (false, true, 0, UsualRate);

    public static event Action? Changed;

    /// <summary>The whole screen, or a window on it.</summary>
    public static bool IsFullScreen { get => isFullScreen; set => Change(ref isFullScreen, value); }

    /// <summary>Pictures change between two passes of the screen, so that none is torn.</summary>
    public static bool WaitsForScreen { get => waitsForScreen; set => Change(ref waitsForScreen, value); }

    /// <summary>The most pictures a second; 0 for as many as there can be.</summary>
    public static int FrameLimit { get => frameLimit; set => Change(ref frameLimit, value); }

    /// <summary>How many pictures a second the player's screen shows.</summary>
    public static int RefreshRate { get; private set; } = UsualRate;

    /// <summary>Notes the refresh rate of the screen that the window is on; 0 where nobody knows it.</summary>
    public static void NoticeScreen(int refreshRate) => RefreshRate = refreshRate > 0 ? refreshRate : UsualRate;

    private static void Change<T>(ref T known, T wanted)
    {
        if (EqualityComparer<T>.Default.Equals(known, wanted)) return;
        known = wanted;
        Changed?.Invoke();
    }
}
