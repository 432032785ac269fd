using System.Globalization;

namespace Orvo.Engine;

/// <summary>A colour as people pick it (sRGB), each part 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    /// <summary>Nothing to be seen. It is white, so that a colour on its way to this one gets lighter and not darker.</summary>
    public static readonly Color Clear = new(1, 1, 1, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color from, Color to, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t, from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
    }

    // A factor makes a colour lighter or darker, and leaves its alpha alone. Another colour multiplies the alpha, too.
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    public static Color operator *(Color a, float factor) => new(a.R * factor, a.G * factor, a.B * factor, a.A);

    /// <summary>Reads "#RRGGBB", "#RRGGBBAA", "#RGB" or the same without the mark.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.StartsWith("#")) text = text[1..];
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)) return false;
        switch (text.Length)
        {
            case 3:
                color = new(Part(value >> 8 & 15, 15), Part(value >> 4 & 15, 15), Part(value & 15, 15));
                return true;
            case 6:
                color = new(Part(value >> 16 & 255), Part(value >> 8 & 255), Part(value & 255));
                return true;
            case 8:
                color = new(Part(value >> 24), Part(value >> 16 & 255), Part(value >> 8 & 255), Part(value & 255));
                return true;
            default:
                return false;
        }

        static float Part(uint value, float full = 255) => value / full;
    }

    /// <summary>A colour written in code or data; throws when it is none.</summary>
    public static Color Hex(string text) => TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour.");

    /// <summary>"RRGGBB", without transparency.</summary>
    public string ToHex() => $"{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}";

    public uint ToRgba() => Byte(R) | (uint)Byte(G) << 8 | (uint)Byte(B) << 16 | (uint)Byte(A) << 24;

    /// <summary>Makes a colour of hue, saturation and brightness, each 0 to 1.</summary>
    public static Color FromHsv(float hue, float saturation, float value, float alpha = 1)
    {
        hue = Maths.Repeat(hue, 1) * 6;
        var part = hue - MathF.Floor(hue);
        var p = value * (1 - saturation);
        var q = value * (1 - saturation * part);
        var t = value * (1 - saturation * (1 - part));
        return (int)hue switch
        {
            0 => new(value, t, p, alpha),
            1 => new(q, value, p, alpha),
            2 => new(p, value, t, alpha),
            3 => new(p, q, value, alpha),
            4 => new(t, p, value, alpha),
            _ => new(value, p, q, alpha),
        };
    }

    public (float Hue, float Saturation, float Value) ToHsv()
    {
        var max = Math.Max(R, Math.Max(G, B));
        var range = max - Math.Min(R, Math.Min(G, B));
        if (range <= 0) return (0, 0, max);
        var hue = max == R ? (G - B) / range : max == G ? 2 + (B - R) / range : 4 + (R - G) / range;
        return (Maths.Repeat(hue / 6, 1), range / max, max);
    }

    /// <summary>The amounts of light, for calculations and shaders.</summary>
    public Vector4 ToLinear() => new(Linear(R), Linear(G), Linear(B), A);

    private static float Linear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);

    private static byte Byte(float part) => (byte)Math.Clamp(MathF.Round(part * 255), 0, 255);
}
