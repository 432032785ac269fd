namespace Orvo.Engine.Graphics;

/// <summary>The window's drawing area in pixels. Without a window it keeps the size it was given.</summary>
public static class Screen
{
    public static event Action? Resized;

    public static int Width { get; private set; } = 1280;
    public static int Height { get; private set; } = 720;
    public static float Aspect => (float)Width / Math.Max(1, Height);

    public static void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width == Width && height == Height)) return;
        (Width, Height) = (width, height);
        Resized?.Invoke();
    }
}
