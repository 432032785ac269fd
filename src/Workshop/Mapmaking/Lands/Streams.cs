namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Mountain water: it cuts gorges into the land, and falls over what it could not cut.</summary>
internal sealed class Streams(MapDesign design)
{
    /// <summary>How steep the sides of a gorge are.</summary>
    private const float Bank = 1.35f;
    private const float Step = 3;

    /// <summary>The depth in metres at which a car can no longer leave a gorge by itself.</summary>
    private const float Ford = 3;

    /// <summary>How deep the gorges lie below the land around them.</summary>
    public float DepthAt(Vector2 place)
    {
        var deepest = 0f;
        foreach (var (away, depth) in Beds(place)) deepest = Math.Max(deepest, depth - Math.Max(0, away) * Bank);
        return deepest;
    }

    /// <summary>Whether a place lies in the bed of a stream between steep sides.</summary>
    public bool IsInGorge(Vector2 place)
    {
        // Asked all the time while cars drive, so it makes no garbage.
        foreach (var stream in design.Land.Streams)
            for (var i = 0; i + 1 < stream.Length; i++)
                if (Bed(place, stream[i], stream[i + 1]) is { Away: < 1, Depth: > Ford }) return true;
        return false;
    }

    /// <summary>For each piece of a stream how far its bed is away, and how deep it lies there.</summary>
    private IEnumerable<(float Away, float Depth)> Beds(Vector2 place)
    {
        foreach (var stream in design.Land.Streams)
            for (var i = 0; i + 1 < stream.Length; i++) yield return Bed(place, stream[i], stream[i + 1]);
    }

    // A point of a stream holds x, z, half its width and the depth of its gorge.
    private (float Away, float Depth) Bed(Vector2 place, float[] a, float[] b)
    {
        var (from, span) = (new Vector2(a[0], a[1]), new Vector2(b[0] - a[0], b[1] - a[1]));
        var along = Math.Clamp(Vector2.Dot(place - from, span) / span.LengthSquared(), 0, 1);
        var rough = 1 + 0.16f * PlaneNoise.Layers(place * 0.05f, 2, design.Seed + 51);
        return (Vector2.Distance(place, from + span * along) * rough - Maths.LerpFree(a[2], b[2], along), Maths.LerpFree(a[3], b[3], along));
    }

    /// <summary>White water along the beds, from the springs down.</summary>
    public void Build(Floor floor, MeshBook book)
    {
        foreach (var stream in design.Land.Streams)
        {
            (Vector3 Left, Vector3 Right)? last = null;
            for (var i = 0; i + 1 < stream.Length; i++)
            {
                var (from, to) = (new Vector2(stream[i][0], stream[i][1]), new Vector2(stream[i + 1][0], stream[i + 1][1]));
                var direction = Vector2.Normalize(to - from);
                for (var along = 0f; along < Vector2.Distance(from, to); along += Step)
                {
                    var half = Maths.LerpFree(stream[i][2], stream[i + 1][2], along / Vector2.Distance(from, to)) * 0.75f;
                    var middle = from + direction * along;
                    if (!floor.At(middle, out var height, out _)) continue;
                    var (left, right) = (EdgeAt(middle - new Vector2(direction.Y, -direction.X) * half), EdgeAt(middle + new Vector2(direction.Y, -direction.X) * half));
                    if (last is { } before) Flow(before.Left, left, right, before.Right);
                    last = (left, right);

                    Vector3 EdgeAt(Vector2 place) => new(place.X, height + 0.35f, place.Y);
                }
            }
        }

        void Flow(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            var page = book.At(Sight.Land, "Stream", a).Near;
            page.Quad(Corner(a), Corner(b), Corner(c), Corner(d));

            int Corner(Vector3 place) => page.Corner(place, Vector3.UnitY, Vector2.Zero, Color.White);
        }
    }
}
