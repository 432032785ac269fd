namespace Orvo.Workshop.Mapmaking.Surfaces;

/// <summary>
/// The picture of a high wall of stone: buttresses with gullies between them, beds that broke into blocks, and cracks, lit from above. Where its
/// alpha is high, snow and grass come last: they fill gullies and lie on ledges first.
/// </summary>
internal static class RockFace
{
    /// <summary>How many metres the picture covers.</summary>
    public const float Size = 96;

    private const int Side = 1024, Beds = 19;

    /// <summary>How many metres deep gullies, blocks and cracks are.</summary>
    private const float Gully = 6.5f, Block = 1.2f, Crack = 0.8f;

    public static Texture Make()
    {
        var relief = new float[Side * Side];
        Parallel.For(0, Side, y =>
        {
            for (var x = 0; x < Side; x++) relief[y * Side + x] = Relief(new Vector2(x, y) / Side);
        });
        var pixels = new byte[Side * Side * 4];
        Parallel.For(0, Side, y =>
        {
            for (var x = 0; x < Side; x++)
            {
                var (light, ledge) = (Light(x, y, 1), Light(x, y, 5));
                // Rain washes soot down from the cracks, and rust out of some beds.
                var place = new Vector2(x, y) / Side;
                var streak = Noise(place, 46, 5, 21) * Noise(place, 7, 4, 22);
                var warm = 0.5f + 0.5f * Noise(place, 5, 9, 23);
                var tone = (0.3f + 0.62f * light) * (1 + 0.16f * streak + 0.12f * Noise(place, 9, 11, 24));
                var at = (y * Side + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2]) = (Byte(tone * (0.97f + 0.05f * warm)), Byte(tone * 0.965f), Byte(tone * (0.975f - 0.07f * warm)));
                pixels[at + 3] = Byte(1.06f - 0.95f * ledge + 0.09f * relief[y * Side + x] - 0.25f);
            }
        });
        return new Texture(Side, Side, pixels) { Name = "Rock face" };

        float Height(int x, int y) => relief[(y & Side - 1) * Side + (x & Side - 1)];

        // Light from above and a little from the left. Measured over a wide distance it shows the ledges, over a short one the single stones.
        float Light(int x, int y, int wide)
        {
            var metres = 2 * wide * Size / Side;
            var normal = Vector3.Normalize(new Vector3(Height(x - wide, y) - Height(x + wide, y), Height(x, y + wide) - Height(x, y - wide), metres));
            return Math.Clamp(Vector3.Dot(normal, new Vector3(-0.36f, 0.6f, 0.714f)), 0, 1);
        }

        static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);
    }

    /// <summary>How far the wall stands out at a place of the picture, in metres.</summary>
    private static float Relief(Vector2 place)
    {
        // Bends the lines of the rock, which would look drawn if they were straight.
        var lean = 0.03f * Noise(place, 4, 3, 1) + 0.012f * Noise(place, 13, 11, 2) + 0.003f * Noise(place, 41, 37, 3);
        var sway = 0.05f * Noise(place, 3, 4, 4) + 0.01f * Noise(place, 11, 13, 5) + 0.003f * Noise(place, 37, 43, 6);
        var bent = place + new Vector2(lean, sway);
        var wide = MathF.Abs(Noise(bent, 7, 2, 7));
        var narrow = MathF.Abs(Noise(bent, 17, 6, 8));
        var depth = Gully * MathF.Sqrt(wide) + 0.3f * Gully * MathF.Sqrt(narrow);

        // Beds are of many heights, and each broke at places of its own.
        var layer = bent.Y * Beds + 0.42f * MathF.Sin(bent.Y * MathF.Tau * 3) + 0.2f * MathF.Sin(bent.Y * MathF.Tau * 7 + 1);
        var bed = MathF.Floor(layer);
        var blocks = 5 + (int)(9 * Chance(bed, 0));
        var column = bent.X * blocks + 3 * Chance(bed, 1) + 0.4f * Noise(place, 23, 19, 9);
        var stone = MathF.Floor(column);
        var (up, along) = (layer - bed, column - stone);
        depth += Block * Chance(bed, 2 + (stone % blocks + blocks) % blocks) + 0.7f * Block * Chance(bed, 1);
        var seam = Math.Min(Math.Min(up, 1 - up) * 5, Math.Min(along, 1 - along) * Size / blocks + 0.2f);
        depth -= Crack * (1 - Maths.Smooth(seam / 0.55f)) * (0.5f + 0.5f * Noise(place, 6, 7, 10));
        return depth + 0.9f * Noise(bent, 19, 23, 11) + 0.45f * Noise(bent, 47, 53, 12)
            + 0.22f * Noise(place, 101, 113, 13) + 0.11f * Noise(place, 211, 223, 14);
    }

    private static float Noise(Vector2 place, int columns, int rows, int seed) =>
        PlaneNoise.Around(new Vector2(place.X * columns, place.Y * rows), columns, rows, seed + 300);

    /// <summary>A random number from 0 to 1 that is always the same for a bed and a number.</summary>
    private static float Chance(float bed, float number) => 0.5f + 0.5f * PlaneNoise.At(new Vector2((bed % Beds + Beds) % Beds, number), 77);
}
