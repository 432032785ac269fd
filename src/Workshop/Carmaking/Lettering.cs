using SkiaSharp;

namespace Orvo.Workshop.Carmaking;

/// <summary>The typefaces of all that is painted onto cars, walls and signs.</summary>
internal static class Lettering
{
    public static readonly SKTypeface Upright = Read("OpenSans_Condensed-ExtraBold");
    public static readonly SKTypeface Slanted = Read("OpenSans_Condensed-ExtraBoldItalic");

    // Tests of other parts run without the files beside them.
    private static SKTypeface Read(string name)
    {
        var file = Path.Combine(AppContext.BaseDirectory, "fonts", name + ".ttf");
        return File.Exists(file) ? SKTypeface.FromFile(file) : SKTypeface.Default;
    }
}
