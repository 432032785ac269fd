/*
 * Sorts a copy of the stops once, then blends linearly between the two neighbours of the place
 * asked for; beyond either end, that end's colour holds.
 */
namespace Orvo.Engine.Graphics;

/// <summary>Colours along a way from 0 to 1.</summary>
public sealed class Gradient(params (float At, Color Color)[] stops)
{
    private readonly (float At, Color Color)[] stops = [.. stops.OrderBy(stop => stop.At)];

    public Color Evaluate(float at)
    {
        if (stops.Length == 0) return Color.White;
        if (at <= stops[0].At) return stops[0].Color;
        for (var i = 1; i < stops.Length; i++)
        {
            if (at >= stops[i].At) continue;
            var (from, to) = (stops[i - 1], stops[i]);
            // Stops sharing a place were skipped together, so the divisor stays above zero; 0.3
            // between 0.2 and 0.6 gives 0.25.
            return Color.Lerp(from.Color, to.Color, (at - from.At) / (to.At - from.At));
        }
        return stops[^1].Color;
    }
}
