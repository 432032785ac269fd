using System.Runtime.InteropServices;

namespace Orvo.Engine.Graphics;

/// <summary>Helps the program that draws in place of a graphics card.</summary>
internal static partial class SoftwareCard
{
    private const int TrimThreshold = -1, TopPad = -2, MapThreshold = -3;

    /// <summary>
    /// It takes and returns megabytes in every frame. Linux would clear them each time, which costs a fifth of the main
    /// thread's work; so the process keeps them.
    /// </summary>
    public static void KeepMemory()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            SetOption(MapThreshold, 32 << 20);
            SetOption(TrimThreshold, 512 << 20);
            SetOption(TopPad, 32 << 20);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries than GNU's have no such options.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
