namespace Orvo.Engine.Graphics;

/// <summary>Land that hides what lies behind it, so that cameras need not draw that.</summary>
public sealed class Hills
{
    /// <summary>For things nearer than this, or smaller, looking for a hill in front costs more than drawing them. In metres.</summary>
    private const float Near = 45, Smallest = 12;
    private const int RaysPerSide = 6;
    /// <summary>The lowest ground in each cell, row by row.</summary>
    private readonly float[] lows;
    private readonly int side;
    private readonly float spacing;

    /// <param name="heights">In rows from the south-west on, a square of them around the middle of the world.</param>
    /// <param name="side">How many heights a row has.</param>
    /// <param name="spacing">Metres from one height to the next.</param>
    public Hills(float[] heights, int side, float spacing)
    {
        (this.side, this.spacing) = (side, spacing);
        lows = new float[heights.Length];
        // The lowest of all neighbours: better to draw something hidden than to lose something seen past an edge.
        for (var row = 1; row < side - 1; row++)
            for (var column = 1; column < side - 1; column++)
            {
                var lowest = float.MaxValue;
                for (var z = row - 1; z <= row + 1; z++)
                    for (var x = column - 1; x <= column + 1; x++) lowest = Math.Min(lowest, heights[z * side + x]);
                lows[row * side + column] = lowest;
            }
    }

    /// <summary>The hills of the place that is shown; null where the land is flat.</summary>
    public static Hills? Shown { get; set; }

    /// <summary>Whether the land hides all of a box from an eye.</summary>
    internal bool Hide(Vector3 eye, in Bounds box)
    {
        var (low, high) = (box.Min, box.Max);
        if (Math.Max(high.X - low.X, high.Z - low.Z) < Smallest) return false;
        var away = Vector2.Distance(new Vector2(eye.X, eye.Z), new Vector2(Math.Clamp(eye.X, low.X, high.X), Math.Clamp(eye.Z, low.Z, high.Z)));
        if (away < Near) return false;
        // Whatever way one looks at the box, its highest point in sight lies on a side of its top.
        for (var i = 0; i < RaysPerSide; i++)
        {
            var t = i / (float)RaysPerSide;
            var (x, z) = (low.X + (high.X - low.X) * t, low.Z + (high.Z - low.Z) * t);
            if (Sees(eye, new Vector3(x, high.Y, low.Z)) || Sees(eye, new Vector3(high.X, high.Y, z)) ||
                Sees(eye, new Vector3(high.X + low.X - x, high.Y, high.Z)) || Sees(eye, new Vector3(low.X, high.Y, high.Z + low.Z - z))) return false;
        }
        return true;
    }

    /// <summary>Whether no land stands between an eye and a point.</summary>
    private bool Sees(Vector3 eye, Vector3 goal)
    {
        var way = goal - eye;
        var steps = (int)(MathF.Sqrt(way.X * way.X + way.Z * way.Z) / spacing);
        way /= Math.Max(steps, 1);
        var (x, z, y) = (eye.X / spacing + side / 2f + 0.5f, eye.Z / spacing + side / 2f + 0.5f, eye.Y);
        var (stepX, stepZ) = (way.X / spacing, way.Z / spacing);
        for (var i = 1; i < steps; i++)
        {
            (x, z, y) = (x + stepX, z + stepZ, y + way.Y);
            if (x < 1 || z < 1 || x >= side - 1 || z >= side - 1) return true;
            if (lows[(int)z * side + (int)x] > y + 0.5f) return false;
        }
        return true;
    }
}
