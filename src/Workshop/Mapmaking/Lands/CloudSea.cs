/*
 * Fills a mesh book with a floor of cloud and a ring of towers standing in it. Build lays a fine
 * square of floor, then a coarse one around it, then the towers. Both floors take heights and
 * normals from HeightAt, which depends on position alone, so they agree wherever they overlap. One
 * random generator, seeded by the design, runs through all towers in turn, so one more or one
 * fewer draw changes every tower after it.
 */
namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Clouds as far as one sees: a floor of round heaps below everything, and single towers that rise out of it.</summary>
internal sealed class CloudSea(MapDesign design, MeshBook book)
{
    /// <summary>The height of the floor between its heaps.</summary>
    public const float Level = -96;
    // The floor has fine steps up to Near on all sides of the map's middle, and coarse ones from there to Far.
    private const float Near = 420, Far = 1500, FineStep = 13, CoarseStep = 50, HeapSize = 64, HeapHeight = 22;
    private static readonly Color Light = Color.Hex("#DDA9B0"), Deep = Color.Hex("#54519A");

    public void Build()
    {
        Floor(Near, 0, FineStep);
        Floor(Far, Near, CoarseStep);
        var random = new Random(design.Seed);
        var count = (int)design.Land.Number("towers", 24);
        for (var i = 0; i < count; i++)
        {
            // Each tower has its own share of the circle and uses at most 0.7 of it: with 24
            // towers a share is 15 degrees, and at least 4.5 stay free before the next.
            var (sin, cos) = MathF.SinCos((i + random.NextSingle() * 0.7f) / count * MathF.Tau);
            Tower(new Vector3(sin, 0, cos) * (330 + random.NextSingle() * 520), 26 + random.NextSingle() * 30, random);
        }
    }

    /// <summary>Half balls that grow into one another, like cotton.</summary>
    private static float HeightAt(float x, float z)
    {
        var (column, row) = ((int)MathF.Floor(x / HeapSize), (int)MathF.Floor(z / HeapSize));
        var highest = 0f;
        // A half ball can reach past its own cell, so the eight cells around count too.
        for (var i = 0; i < 9; i++)
        {
            var cell = new Vector2(column + i % 3 - 1, row + i / 3 - 1);
            var middle = (cell + new Vector2(0.5f) + new Vector2(PlaneNoise.At(cell * 7.3f, 1), PlaneNoise.At(cell * 7.3f, 2)) * 0.4f) * HeapSize;
            var size = HeapSize * (0.82f + 0.3f * PlaneNoise.At(cell * 5.1f, 3));
            var away = (new Vector2(x, z) - middle).LengthSquared() / (size * size);
            // The highest ball wins instead of a sum, which leaves creases between heaps.
            if (away < 1) highest = Math.Max(highest, MathF.Sqrt(1 - away) * size / HeapSize);
        }
        return Level + HeapHeight * highest + 7 * PlaneNoise.At(new Vector2(x, z) / 260, 5);
    }

    private void Floor(float reach, float hole, float step)
    {
        var count = (int)MathF.Ceiling(reach / step);
        // The coarse floor passes below the rim of the fine one.
        var inside = hole - step * 1.5f;
        for (var row = -count; row < count; row++)
            for (var column = -count; column < count; column++)
            {
                var (x, z) = (column * step, row * step);
                // The coarse floor skips squares whose middle is within 420 - 75 = 345 on both
                // axes, so it starts at 350, under the fine floor's rim at 429. For the fine floor
                // the limit is negative and nothing is skipped.
                if (MathF.Abs(x + step / 2) < inside && MathF.Abs(z + step / 2) < inside) continue;
                var page = book.At(Sight.Land, "Cloud", new Vector3(x, 0, z)).Near;
                page.Quad(Corner(x, z), Corner(x, z + step), Corner(x + step, z + step), Corner(x + step, z));

                int Corner(float x, float z)
                {
                    const float Beside = 4;
                    var height = HeightAt(x, z);
                    // The slope comes from heights 4 to either side, not from the quad, so
                    // neighbouring quads are lit alike at a shared corner.
                    var normal = Vector3.Normalize(new Vector3(HeightAt(x - Beside, z) - HeightAt(x + Beside, z), Beside * 2,
                        HeightAt(x, z - Beside) - HeightAt(x, z + Beside)));
                    return page.Corner(new Vector3(x, hole > 0 && Math.Max(MathF.Abs(x), MathF.Abs(z)) < hole ? height - 3 : height, z), normal, default,
                        Color.Lerp(Deep, Light, (height - Level) / HeapHeight));
                }
            }
    }

    private void Tower(Vector3 foot, float size, Random random)
    {
        var (near, far) = (new Clay().Of("Cloud"), new Clay().Of("Cloud"));
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var radius = size * (i == 0 ? 1 : 0.5f + 0.3f * random.NextSingle());
            var middle = i == 0 ? new Vector3(0, size * 0.5f, 0)
                : new Vector3(sin * size * 0.9f, size * (0.05f + 0.5f * random.NextSingle()), cos * size * 0.9f);
            near.Ball("#DDA9B0", middle, new Vector3(radius, radius * 0.8f, radius), 14);
            // The distant shape keeps the core and three of the six side balls, in the same places
            // but coarser.
            if (i < 4) far.Ball("#DDA9B0", middle, new Vector3(radius, radius * 0.8f, radius), 8);
        }
        // The core's underside lies 0.3 of the size below this point, which sinks larger towers
        // deeper into the floor.
        var pose = Matrix4x4.CreateTranslation(foot + Vector3.UnitY * (Level + 8));
        foreach (var (material, mesh) in near.Parts) book.At(Sight.Building, material, foot).Near.Add(mesh, pose, Color.White);
        foreach (var (material, mesh) in far.Parts) book.At(Sight.Building, material, foot).Far.Add(mesh, pose, Color.White);
    }
}
