using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>Finds the way along the roads through places that a design names.</summary>
internal sealed class RouteFinder(RoadNet net)
{
    /// <summary>Metres of road kept before the start line, for a grid of ten cars, and behind the finish, for braking.</summary>
    private const float RoomAtEnds = 60;

    /// <summary>A section, and whether it is driven in the direction in which its distances grow.</summary>
    private readonly record struct Leg(int Section, bool Forward);

    public Course Find(RouteDesign route)
    {
        var places = route.Through.Select(Locate).ToList();
        if (route.Looped) places.Add(places[0]);
        var legs = Join(route, places);
        var spots = new List<Spot>();
        for (var i = 0; i < legs.Count; i++)
        {
            var driven = Driven(legs[i]);
            if (i == 0 || i == legs.Count - 1)
                driven = Clip(driven, i == 0 ? places[0].At : null, i == legs.Count - 1 ? places[^1].At : null, route.Looped ? 0 : RoomAtEnds);
            if (spots.Count > 0) spots.AddRange(Across(spots[^1], driven[0]));
            // Two sections without a junction between them share a spot, which is taken once.
            spots.AddRange(spots.Count > 0 && Vector3.Distance(spots[^1].Place, driven[0].Place) < 0.5f ? driven.Skip(1) : driven);
        }
        if (route.Looped) return new Course(spots, looped: true, 0, 0);
        return new Course(spots, looped: false, Length(0, Nearest(spots, places[0].At)), Length(Nearest(spots, places[^1].At), spots.Count - 1));

        float Length(int from, int to) => Enumerable.Range(from, to - from).Sum(i => Vector3.Distance(spots[i].Place, spots[i + 1].Place));
    }

    /// <summary>The section nearest to a place, and where its nearest spot lies.</summary>
    /// <param name="place">[x, z], or [x, z, height] where one road runs over another.</param>
    private (int Section, Vector3 At) Locate(float[] place)
    {
        var best = (Section: 0, At: Vector3.Zero, Away: float.MaxValue);
        for (var i = 0; i < net.Sections.Count; i++)
            foreach (var spot in net.Sections[i].Spots)
            {
                var away = Vector3.DistanceSquared(spot.Place, new Vector3(place[0], place.Length > 2 ? place[2] : spot.Place.Y, place[1]));
                if (away < best.Away) best = (i, spot.Place, away);
            }
        return (best.Section, best.At);
    }

    /// <summary>The spots of a section in the order in which they are driven.</summary>
    private List<Spot> Driven(Leg leg)
    {
        var spots = net.Sections[leg.Section].Spots;
        return leg.Forward ? [.. spots] : [.. spots.Reverse().Select(spot => spot.Reversed())];
    }

    /// <summary>Finds the shortest way over whole sections, without turning around on the road.</summary>
    private List<Leg> Join(RouteDesign route, List<(int Section, Vector3 At)> places)
    {
        var legs = new List<Leg>();
        for (var i = 0; i + 1 < places.Count; i++)
        {
            var starts = legs.Count > 0 ? [legs[^1]] : new[] { new Leg(places[i].Section, true), new Leg(places[i].Section, false) };
            var way = Search(starts, places[i], places[i + 1]) ?? throw new InvalidDataException($"The route {route.Name} finds no way to place {i + 2}.");
            legs.AddRange(legs.Count > 0 ? way.Skip(1) : way);
        }
        return legs;
    }

    /// <summary>The shortest way from one place to the next; it begins with one of the starts. Null if there is none.</summary>
    private List<Leg>? Search(Leg[] starts, (int Section, Vector3 At) from, (int Section, Vector3 At) to)
    {
        var open = new PriorityQueue<List<Leg>, float>();
        var done = new HashSet<Leg>();
        foreach (var start in starts)
        {
            if (from.Section == to.Section && IsAhead(start, from.At, to.At)) return [start];
            open.Enqueue([start], 0);
        }
        while (open.TryDequeue(out var way, out var length))
        {
            foreach (var next in After(way[^1]))
            {
                if (next.Section == to.Section) return [.. way, next];
                if (done.Add(next)) open.Enqueue([.. way, next], length + net.Sections[next.Section].Spots.Length);
            }
        }
        return null;
    }

    private bool IsAhead(Leg leg, Vector3 from, Vector3 to)
    {
        var spots = Driven(leg);
        return Nearest(spots, from) < Nearest(spots, to);
    }

    private static int Nearest(List<Spot> spots, Vector3 place)
    {
        var best = 0;
        for (var i = 1; i < spots.Count; i++)
            if (Vector3.DistanceSquared(spots[i].Place, place) < Vector3.DistanceSquared(spots[best].Place, place)) best = i;
        return best;
    }

    /// <summary>Where one can drive on from the end of a section.</summary>
    private IEnumerable<Leg> After(Leg leg)
    {
        var section = net.Sections[leg.Section];
        var end = leg.Forward ? section.Spots[^1] : section.Spots[0].Reversed();
        if (section.IsRing) yield return leg;
        foreach (var junction in net.Junctions)
        {
            if (!junction.Arms.Any(arm => Vector3.Distance(arm.End.Place, end.Place) < 0.5f)) continue;
            foreach (var arm in junction.Arms)
                if (Vector3.Distance(arm.End.Place, end.Place) >= 0.5f && StartingAt(arm.End.Place, leg.Section) is { } next) yield return next;
            yield break;
        }
        // At the end of a bridge the same road goes on as another section.
        if (StartingAt(end.Place, leg.Section) is { } same) yield return same;
    }

    /// <summary>The section that leads away from a place; only a ring, or the only road, may follow itself.</summary>
    private Leg? StartingAt(Vector3 place, int except)
    {
        for (var i = 0; i < net.Sections.Count; i++)
        {
            if (i == except && !net.Sections[i].IsRing && net.Sections.Count > 1) continue;
            if (Vector3.Distance(net.Sections[i].Spots[0].Place, place) < 0.5f) return new Leg(i, true);
            if (Vector3.Distance(net.Sections[i].Spots[^1].Place, place) < 0.5f) return new Leg(i, false);
        }
        return null;
    }

    /// <summary>Leaves out what lies before the start and behind the finish, except for a margin in metres.</summary>
    private static List<Spot> Clip(List<Spot> spots, Vector3? from, Vector3? to, float margin)
    {
        var (first, last) = (0, spots.Count - 1);
        if (from is { } start) first = Math.Max(0, Nearest(spots, start) - (int)(margin / RoadNet.Step));
        if (to is { } end) last = Math.Min(last, Nearest(spots, end) + (int)(margin / RoadNet.Step));
        return first < last ? spots[first..(last + 1)] : spots[first..];
    }

    /// <summary>A smooth curve through a junction.</summary>
    private static IEnumerable<Spot> Across(Spot from, Spot to)
    {
        var distance = Vector3.Distance(from.Place, to.Place);
        var pieces = (int)MathF.Round(distance / RoadNet.Step);
        for (var i = 1; i < pieces; i++)
        {
            var t = i / (float)pieces;
            var (a, b) = (from.Place + from.Forward * (distance * 0.4f), to.Place - to.Forward * (distance * 0.4f));
            var s = 1 - t;
            var place = from.Place * (s * s * s) + a * (3 * s * s * t) + b * (3 * s * t * t) + to.Place * (t * t * t);
            var forward = Vector3.Normalize((a - from.Place) * (s * s) + (b - a) * (2 * s * t) + (to.Place - b) * (t * t));
            var turn = MathF.Atan2(from.Forward.Z * to.Forward.X - from.Forward.X * to.Forward.Z, Vector3.Dot(from.Forward, to.Forward));
            // The distance along a road stays 0, as the course counts distances of its own.
            yield return new Spot(place, forward, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, forward)), from.Half + (to.Half - from.Half) * t, turn / distance,
                0);
        }
    }
}
