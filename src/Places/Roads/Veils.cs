using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Places.Roads;

/// <summary>What stands on a map and can hide a car, also where cars drive through it: bicycles, boards, hedges, branches.</summary>
internal sealed class Veils(IReadOnlyList<PropStand> stands)
{
    /// <summary>Metres around the place that is looked at, and how far that may move before its surroundings are gathered anew: a car and its camera share them.</summary>
    private const float Reach = 16, Leeway = 7;

    private readonly List<(PropStand Stand, Quaternion Turn, Prop Prop)> near = [];
    private Vector3 middle = new(float.MaxValue);

    public bool AreBetween(Vector3 from, Vector3 to)
    {
        Gather(from);
        foreach (var (stand, turn, prop) in near)
        {
            var (start, end) = (Local(from), Local(to));
            foreach (var (_, mesh) in prop.Near)
                if (mesh.Bounds.IsHit(start, end - start, farthest: 1)) return true;

            Vector3 Local(Vector3 point) => Vector3.Transform(point - stand.Place, turn) / stand.Size;
        }
        return false;
    }

    /// <summary>
    /// How far from the eye a picture has to begin so that it cuts through no fir: half of one would look wrong. A fir at the edge of the picture, or
    /// around the eye itself, does not count.
    /// </summary>
    public float Spare(Transform eye, Vector2 sight, float begin)
    {
        Gather(eye.Position);
        for (var isWhole = false; !isWhole;)
        {
            isWhole = true;
            foreach (var (stand, _, prop) in near)
                if (stand.Kind.EndsWith("fir", StringComparison.Ordinal) && DepthOf(stand, prop, eye, sight) is var (from, to) && from > 0 && from < begin && begin < to)
                    (begin, isWhole) = (from, false);
        }
        return begin;
    }

    /// <summary>From which distance to which a thing reaches, as far as the eye sees it.</summary>
    private static (float From, float To) DepthOf(in PropStand stand, Prop prop, Transform eye, Vector2 sight)
    {
        const float Step = 0.4f;
        var (from, to, radius) = (float.MaxValue, float.MinValue, prop.Radius * stand.Size);
        var height = prop.Near.Max(static part => part.Mesh.Bounds.Max.Y) * stand.Size;
        for (var up = 0f; up < height; up += Step)
        {
            var way = stand.Place + up * Vector3.UnitY - eye.Position;
            var depth = Vector3.Dot(way, eye.Forward);
            var edge = sight * depth;
            if (MathF.Abs(Vector3.Dot(way, eye.Right)) < edge.X && MathF.Abs(Vector3.Dot(way, eye.Up)) < edge.Y)
                (from, to) = (Math.Min(from, depth - radius), Math.Max(to, depth + radius));
        }
        return (from, to);
    }

    private void Gather(Vector3 around)
    {
        if (Vector3.Distance(around, middle) < Leeway) return;
        middle = around;
        near.Clear();
        foreach (var stand in stands)
        {
            if (Vector3.DistanceSquared(stand.Place, around) > 4 * Reach * Reach) continue;
            var prop = stand.Prop;
            // What flies off when a car hits it has a body of its own.
            if (prop.Weight == 0 && Vector3.Distance(stand.Place, around) < Reach + prop.Radius * stand.Size)
                near.Add((stand, Maths.FromAngles(0, -stand.Turn, 0), prop));
        }
    }
}
