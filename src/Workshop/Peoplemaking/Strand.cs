namespace Orvo.Workshop.Peoplemaking;

/// <summary>A flat tube along a line, pointed where it has no width: locks of hair, brows, laces.</summary>
internal static class Strand
{
    /// <param name="widths">Half its width at each place of the line.</param>
    /// <param name="flat">Its thickness as a share of its width.</param>
    /// <param name="up">The direction out of the body at a place.</param>
    public static Sheet Make(IReadOnlyList<Vector3> line, IReadOnlyList<float> widths, float flat, Func<Vector3, Vector3> up, int sides = 6)
    {
        var sheet = new Sheet();
        var widest = widths.Max();
        for (var i = 0; i < line.Count; i++)
        {
            var way = Vector3.Normalize(line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]);
            var outwards = up(line[i]);
            outwards = Vector3.Normalize(outwards - way * Vector3.Dot(outwards, way));
            var across = Vector3.Cross(outwards, way);
            for (var side = 0; side < sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
                sheet.Add(line[i] + (across * cos + outwards * (sin * flat)) * widths[i], Vector3.Normalize(across * (cos * flat) + outwards * sin),
                    grain: new Vector2(cos * widest, 0));
            }
        }
        for (var i = 0; i + 1 < line.Count; i++)
            for (var side = 0; side < sides; side++)
            {
                var (a, b) = (i * sides + side, i * sides + (side + 1) % sides);
                sheet.Add(a, b, b + sides, default);
                sheet.Add(a, b + sides, a + sides, default);
            }
        // Both ends are closed.
        for (var side = 1; side + 1 < sides; side++)
        {
            var last = (line.Count - 1) * sides;
            sheet.Add(0, side + 1, side, default);
            sheet.Add(last, last + side, last + side + 1, default);
        }
        return sheet;
    }
}
