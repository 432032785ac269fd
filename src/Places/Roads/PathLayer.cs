using Orvo.Game.Match.Routes;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Matches;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Places.Roads;

/// <summary>Lays ways through places that a designer has chosen.</summary>
internal static class PathLayer
{
    /// <summary>Metres beside the asphalt that still belong to the way.</summary>
    private const float Verge = 3;

    /// <summary>Metres from one point of a way over open ground to the next.</summary>
    private const float Step = 4;

    public static CurvePath AlongRoads(RoadNet net, IReadOnlyList<Vector3> places, bool isLooped)
    {
        if (places.Count < 2) throw new InvalidDataException("a way leads through two places at least");
        float[][] through = [.. places.Select(static place => new[] { place.X, place.Z, place.Y })];
        var way = new RouteFinder(net).Find(new RouteDesign { Name = "here", Looped = isLooped, Through = through });
        var spots = way.FromLine.ToList();
        foreach (var place in places)
            if (spots.TrueForAll(spot => Vector3.Distance(spot.Place, place) > spot.Half + Verge))
                throw new InvalidDataException($"no road leads by {place.X:0} {place.Z:0}");
        if (isLooped && Vector3.Dot(spots[0].Forward, spots[^1].Forward) < 0)
            throw new InvalidDataException("a way comes back to its beginning from the other side: lead it through one more place");
        return new CurvePath
        {
            anchorPoints = [.. places],
            curvePoints = [.. spots.Select(static spot => spot.Place)],
            pathWidth = spots.Max(static spot => spot.Half) + Verge,
            length = (int)way.Length,
        };
    }

    /// <summary>Lays a way in one sweep over open ground.</summary>
    /// <param name="isFlown">From one place straight to the next, however high they are.</param>
    public static CurvePath OverGround(IReadOnlyList<Vector3> places, bool isLooped, bool isFlown = false)
    {
        if (places.Count < 2) throw new InvalidDataException("a way leads over two places at least");
        var line = new List<Vector3>();
        for (var i = 0; i < (isLooped ? places.Count : places.Count - 1); i++)
        {
            var (before, from, to, after) = (Place(i - 1), Place(i), Place(i + 1), Place(i + 2));
            var pieces = Math.Max(1, (int)(Vector3.Distance(from, to) / Step));
            for (var piece = 0; piece < pieces; piece++)
            {
                // A Catmull-Rom curve, which passes through every place without a corner.
                var t = piece / (float)pieces;
                var point = from + 0.5f * t * (to - before + t * (2 * before - 5 * from + 4 * to - after + t * (3 * from - before - 3 * to + after)));
                line.Add(isFlown ? point : point with { Y = SceneGround.At(point, point.Y) });
            }
        }
        line.Add(Place(isLooped ? 0 : places.Count - 1));
        return new CurvePath
        {
            anchorPoints = [.. places],
            curvePoints = line,
            length = (int)line.Zip(line.Skip(1), Vector3.Distance).Sum(),
        };

        Vector3 Place(int i) => places[isLooped ? (i + places.Count) % places.Count : Math.Clamp(i, 0, places.Count - 1)];
    }
}
