namespace Orvo.Engine.Graphics;

/// <summary>The window's drawing area in pixels. Without a window it keeps the size it was given.</summary>
public static class Screen
{
    private const int FirstWidth = 1280;
    private const int FirstHeight = 720;

    static Screen() => Loop.Restarted += static () => Resize(FirstWidth, FirstHeight);

    public static event Action? Resized;

    public static int Width { get; private set; } = FirstWidth;
    public static int Height { get; private set; } = FirstHeight;
    public static float Aspect => (float)Width / Math.Max(1, Height);

    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height)) return;
        (Width, Height) = (width, height);
        Resized?.Invoke();
    }
}
