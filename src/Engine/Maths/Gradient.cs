/*
 * Sorts colour keys by position once, on construction; Evaluate relies on that order to find the
 * two keys around t and blend them.
 */
namespace Orvo.Engine;

public readonly record struct GradientKey(float At, Color Color);

/// <summary>Colours that run into each other from 0 to 1.</summary>
public sealed class Gradient(params GradientKey[] keys)
{
    public GradientKey[] Keys { get; } = [.. keys.OrderBy(key => key.At)];

    public static Gradient Between(Color from, Color to) => new(new GradientKey(0, from), new GradientKey(1, to));

    public Color Evaluate(float t)
    {
        if (Keys.Length == 0) return Color.White;
        for (var i = 0; i < Keys.Length; i++)
        {
            if (t > Keys[i].At) continue;
            if (i == 0) return Keys[0].Color;
            var (before, after) = (Keys[i - 1], Keys[i]);
            // Here before.At < t <= after.At, so keys that share a position never divide by zero;
            // t = 0.3 between 0.2 and 0.6 gives 0.25.
            return Color.Lerp(before.Color, after.Color, (t - before.At) / (after.At - before.At));
        }
        return Keys[^1].Color;
    }
}
