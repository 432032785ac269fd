namespace Orvo.Engine;

/// <summary>Smooth random heights that are always the same at the same place, -1 to 1. Stored maps were made with them, so they must never change.</summary>
public static class PlaneNoise
{
    public static float At(Vector2 place, int seed = 0) => Of(place, seed, 0, 0);

    /// <summary>The same for a picture that goes on where it ends: each side is a whole number of waves long.</summary>
    public static float Around(Vector2 place, int columns, int rows, int seed = 0) => Of(place, seed, columns, rows);

    private static float Of(Vector2 place, int seed, int columns, int rows)
    {
        var (x, z) = (MathF.Floor(place.X), MathF.Floor(place.Y));
        var (u, v) = (Fade(place.X - x), Fade(place.Y - z));
        var (column, row) = ((int)x, (int)z);
        var near = Corner(column, row) + (Corner(column + 1, row) - Corner(column, row)) * u;
        var far = Corner(column, row + 1) + (Corner(column + 1, row + 1) - Corner(column, row + 1)) * u;
        return near + (far - near) * v;

        float Corner(int a, int b)
        {
            if (columns > 0) (a, b) = ((a % columns + columns) % columns, (b % rows + rows) % rows);
            var hash = (uint)(a * 374761393 + b * 668265263 + seed * 974634777);
            hash = (hash ^ hash >> 13) * 1274126177;
            return (hash ^ hash >> 16) / (uint.MaxValue / 2f) - 1;
        }

        static float Fade(float t) => t * t * t * (t * (t * 6 - 15) + 10);
    }

    /// <summary>Several sizes of waves, each half as high as the one before.</summary>
    public static float Layers(Vector2 place, int count, int seed = 0)
    {
        var (sum, height, total) = (0f, 1f, 0f);
        for (var i = 0; i < count; i++)
        {
            sum += At(place, seed + i) * height;
            total += height;
            height /= 2;
            // Half as long waves, and turned by 36 degrees, so that the layers' grids do not lie on each other.
            place = new Vector2(place.X * 1.62f - place.Y * 1.18f, place.X * 1.18f + place.Y * 1.62f);
        }
        return sum / total;
    }
}
