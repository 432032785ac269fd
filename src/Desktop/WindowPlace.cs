namespace Orvo.Desktop;

/// <summary>Size and place of the window on the desktop. It opens there again next time.</summary>
internal sealed record WindowPlace(int Width, int Height, int? X = null, int? Y = null, bool FullScreen = false)
{
    public const int SmallestWidth = 320;
    public const int SmallestHeight = 200;

    /// <summary>No graphics card draws more.</summary>
    public const int LargestSide = 16384;

    /// <summary>
    /// A player can't make the window smaller or slimmer than this, so that its texts can be read. <see cref="Slimmest"/> is its width divided by its
    /// height.
    /// </summary>
    public const int ReadableWidth = 800;
    public const int ReadableHeight = 450;
    public const float Slimmest = 0.85f;

    private const string Key = "window";

    public static WindowPlace Remembered()
    {
        if (Options.Size.Value is { } size) return new WindowPlace(size.Width, size.Height);
        return Store.Device.Get<WindowPlace>(Key) is { Width: >= SmallestWidth, Height: >= SmallestHeight } known ? known : new WindowPlace(1280, 720);
    }

    public void Keep() => Store.Device.Set(Key, this);
}
