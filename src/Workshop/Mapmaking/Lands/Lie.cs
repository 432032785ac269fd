namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Wild land whose height follows the roads around it, so that none of them needs a dam or a trench.</summary>
internal sealed class Lie
{
    private const float Grid = 32;

    /// <summary>How far the land goes on beyond the part in which one drives.</summary>
    private const float Beyond = 1100;
    /// <summary>Row by row, <see cref="side"/> in each.</summary>
    private readonly float[] heights;
    private readonly int side;

    public Lie(MapDesign design)
    {
        side = (int)((design.Reach + Beyond) * 2 / Grid);
        heights = new float[side * side];
        var samples = new List<Vector3>();
        foreach (var road in design.Roads)
            for (var i = 0; i + (road.Closed ? 0 : 1) < road.Points.Length; i++)
            {
                // The design gives x, z and the height of each point.
                var (a, b) = (road.Points[i], road.Points[(i + 1) % road.Points.Length]);
                for (var t = 0f; t < 1; t += 0.2f) samples.Add(Vector3.Lerp(new Vector3(a[0], a[2], a[1]), new Vector3(b[0], b[2], b[1]), t));
            }
        Parallel.For(0, heights.Length, i =>
        {
            var place = new Vector2(i % side - side / 2f, i / side - side / 2f) * Grid;
            var (sum, total) = (0f, 0f);
            foreach (var sample in samples)
            {
                // Roads within 30 m count nearly alike, so that the land has no peaks at their points.
                var away = Vector2.DistanceSquared(place, new Vector2(sample.X, sample.Z)) + 900;
                sum += sample.Y / (away * away);
                total += 1 / (away * away);
            }
            heights[i] = sum / total;
        });
    }

    public float At(Vector2 place)
    {
        var (u, v) = (Math.Clamp(place.X / Grid + side / 2f, 0, side - 1.01f), Math.Clamp(place.Y / Grid + side / 2f, 0, side - 1.01f));
        var (column, row) = ((int)u, (int)v);
        (u, v) = (u - column, v - row);
        var at = row * side + column;
        return Maths.LerpFree(Maths.LerpFree(heights[at], heights[at + 1], u), Maths.LerpFree(heights[at + side], heights[at + side + 1], u), v);
    }
}
