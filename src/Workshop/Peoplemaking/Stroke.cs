namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// A line that is drawn on a face: a brow, the lashes, the line between the lips. Near by it is a thin strand. From afar a strand would be lost between two
/// pixels, so there the line is a ribbon, which is broader the further away it is seen.
/// </summary>
/// <param name="Near">The strand.</param>
/// <param name="Widths">Half the strand's width at each place of the line.</param>
/// <param name="Light">How bright its colour is.</param>
internal sealed record Stroke(Sheet Near, Vector3[] Line, float[] Widths, Vector3[] Normals, Dye Dye, float Light)
{
    /// <summary>How many pairs of corners a ribbon has, to bend with the face.</summary>
    private const int Pairs = 5;

    public Stroke Mirrored() => new(Near.Mirrored(), [.. Line.Select(Mirror)], Widths, [.. Normals.Select(Mirror)], Dye, Light);

    /// <summary>Pairs of corners on both sides of the line, from one end of the ribbon to the other.</summary>
    /// <param name="more">Metres by which it is broader on either side.</param>
    /// <param name="lift">Metres above the skin, which is flatter in the simpler meshes.</param>
    public IEnumerable<(Vector3 Place, Vector3 Normal)> Ribbon(float more, float lift)
    {
        for (var pair = 0; pair < Pairs; pair++)
        {
            var at = pair * (Line.Length - 1) / (Pairs - 1);
            var way = Line[Math.Min(at + 1, Line.Length - 1)] - Line[Math.Max(at - 1, 0)];
            var (middle, across) = (Line[at] + Normals[at] * lift, Vector3.Normalize(Vector3.Cross(Normals[at], way)) * (Widths[at] + more));
            yield return (middle + across, Normals[at]);
            yield return (middle - across, Normals[at]);
        }
    }

    private static Vector3 Mirror(Vector3 at) => at with { X = -at.X };
}
