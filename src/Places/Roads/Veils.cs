using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Props;

namespace Orvo.Places.Roads;

/// <summary>What stands on a map and can hide a car, also where cars drive through it: bicycles, boards, hedges, branches.</summary>
internal sealed class Veils(IReadOnlyList<PropStand> stands)
{
    /// <summary>Metres around the place that is looked at.</summary>
    private const float Reach = 16;
    /// <summary>Metres that this place may move before its surroundings are gathered anew: a car and its camera share them.</summary>
    private const float Leeway = 7;

    // Turn leads from the world's directions to the thing's own.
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

    /// <summary>What stands around a place, without cones and other loose things. The next question fills the same list anew.</summary>
    public List<(PropStand Stand, Quaternion Turn, Prop Prop)> Around(Vector3 place)
    {
        Gather(place);
        return near;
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
            // Cones and the like are bodies of their own, and may lie elsewhere by now.
            if (prop.Weight == 0 && Vector3.Distance(stand.Place, around) < Reach + prop.Radius * stand.Size)
                near.Add((stand, Maths.FromAngles(0, -stand.Turn, 0), prop));
        }
    }
}
