using Orvo.Game.Data;
using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>Works out what matches need from the roads: routes with their borders and grids, pickups, lines for bots.</summary>
internal sealed class MatchPlanner(MapDesign design, RoadNet net, Land land)
{
    private const int GridPlaces = 10;
    private const int ArenaPlaces = 16;
    private const int PickupPlaces = 40;
    private const float BotStep = 40;

    /// <summary>Metres a second squared that a careful driver asks of the tyres in a corner.</summary>
    private const float SideGrip = 8;

    public MatchPlan Plan()
    {
        var finder = new RouteFinder(net);
        var plan = new MatchPlan
        {
            Routes = [.. design.Routes.Select(route => Plan(route, finder.Find(route)))],
            Doll = design.Doll is { } doll ? On(doll) : null,
            LightStop = design.LightStop is { } stop ? On(stop) : null,
        };
        if (design.Party is { } party)
            return plan with
            {
                Arena = [.. party.Starts.Select(start => new Stand(On(start[..2]), start[2]))],
                Pickups = [.. party.Pickups.Select(On)],
                Crowns = [.. party.Crowns.Select(On)],
                Bombs = [.. party.Bombs.Select(On)],
                Gears = On(party.Gears),
            };
        Vector3[] pickups = [.. Spread(PickupPlaces, 38).Select((spot, i) => spot.At((i % 3 - 1) * spot.Half * 0.45f))];
        return plan with
        {
            Arena = [.. Spread(ArenaPlaces, 17).Select((spot, i) => StandOn(spot, i % 2 == 0))],
            Pickups = pickups,
            Crowns = pickups,
            Bombs = [.. pickups.Where((_, i) => i % 2 == 0)],
            Gears = pickups[0],
        };
    }

    // [x, z] on the ground, or [x, z, height].
    private Vector3 On(float[] place) => new(place[0], place.Length > 2 ? place[2] : land.HeightAt(new Vector2(place[0], place[1])), place[1]);

    private static Stand StandOn(Spot spot, bool forward)
    {
        var lane = forward ? spot : spot.Reversed();
        // A little ahead of the spot itself, where two pieces of road meet.
        return new Stand(lane.At(lane.Half * 0.45f) + lane.Forward * 1.3f, MathF.Atan2(lane.Forward.X, lane.Forward.Z) * Maths.ToDegrees);
    }

    /// <summary>Places on the roads around the heart of the map, nearest first and well apart.</summary>
    private List<Spot> Spread(int count, float apart)
    {
        var heart = new Vector3(design.Heart[0], 0, design.Heart[1]);
        var found = new List<Spot>();
        foreach (var spot in net.Sections.Where(section => !section.IsBridge && !section.IsTunnel && section.Spots.Length > 6)
            .SelectMany(section => section.Spots[3..^3]).OrderBy(spot => Vector3.DistanceSquared(spot.Place with { Y = 0 }, heart)))
        {
            if (found.Exists(other => Vector3.Distance(other.Place, spot.Place) < apart)) continue;
            found.Add(spot);
            if (found.Count == count) break;
        }
        return found;
    }

    private RoutePlan Plan(RouteDesign route, Course course)
    {
        var spots = course.FromLine.ToList();
        return new RoutePlan
        {
            Left = [.. spots.Select(spot => spot.At(-spot.Half))],
            Right = [.. spots.Select(spot => spot.At(spot.Half))],
            IsLooped = route.Looped,
            Laps = route.Laps,
            Next = route.Next is { } next ? Array.FindIndex(design.Routes, other => other.Name == next) : null,
            Grid = [.. Enumerable.Range(0, GridPlaces).Select(i => course.StandAt(-6 - i * 3.7f, (i % 2 == 0 ? -1 : 1) * spots[0].Half * 0.42f))],
            // A loop ends at its start line: the finish is set just before it.
            Finish = course.StandAt(course.Length - (route.Looped ? 0.5f : 2), 0),
            FinishWidth = spots[0].Half * 2,
            // A route that only leads to a race has no pickups.
            Pickups = route.Next is null ? [.. Pickups(course)] : [],
            DriftPoints = route.Next is null ? [.. DriftPoints(course)] : [],
            Lines = [Line(course, 0), Line(course, -0.32f), Line(course, 0.32f)],
            Brakes = [.. Brakes(course)],
            Blocks = [.. Blocks(spots)],
        };
    }

    private static IEnumerable<PickupPlan> Pickups(Course course)
    {
        Booster.BoosterType[] kinds = [Booster.BoosterType.Nitro50, Booster.BoosterType.SlowdownRandom, Booster.BoosterType.Nitro50,
            Booster.BoosterType.Untouchable, Booster.BoosterType.AntiOverheat];
        var number = 0;
        for (var away = 190f; away < course.Length - 120; away += 270)
            for (var lane = -1; lane <= 1; lane++)
            {
                var spot = course.At(away + lane * 6);
                yield return new PickupPlan(spot.At(lane * spot.Half * 0.55f), kinds[number++ % kinds.Length]);
            }
    }

    /// <summary>Drift points lie where a car slides through a corner: late on the inside, then wide at the exit.</summary>
    private static IEnumerable<PickupPlan> DriftPoints(Course course)
    {
        var next = 60f;
        for (var away = 60f; away < course.Length - 40; away += 4)
        {
            var spot = course.At(away);
            if (away < next || MathF.Abs(spot.Bend) < 0.0065f) continue;
            var inside = MathF.Sign(spot.Bend);
            yield return new PickupPlan(spot.At(inside * spot.Half * 0.45f), Booster.BoosterType.DriftPoint);
            var exit = course.At(away + 26);
            yield return new PickupPlan(exit.At(-inside * exit.Half * 0.3f), MathF.Abs(exit.Bend) > 0.012f ? Booster.BoosterType.DriftPointV2
                : Booster.BoosterType.DriftPoint);
            next = away + 60;
        }
    }

    private static Vector3[] Line(Course course, float across)
    {
        // Bots turn back to the first point shortly before they reach the last one. The line goes on beyond the finish, so that they have crossed it
        // by then.
        const float Beyond = 24;
        var count = course.IsLooped ? (int)(course.Length / BotStep) : (int)MathF.Ceiling((course.Length + Beyond) / BotStep);
        return [.. Enumerable.Range(1, count).Select(i =>
        {
            var spot = course.At(i * BotStep);
            return spot.At(across * spot.Half);
        })];
    }

    private static IEnumerable<BrakePlan> Brakes(Course course)
    {
        // Kilometres an hour from which on nobody has to brake.
        const float Fastest = 150;
        // Metres before the corner at which a careful driver begins to brake.
        const float Lead = 36;
        // He brakes until the corner opens so far that this many times its lowest speed is possible. Who accelerates earlier leaves the road.
        const float Opens = 1.3f;
        for (var away = 20f; away < course.Length; away += 4)
        {
            if (SpeedIn(away) > Fastest) continue;
            var (end, slowest) = (away, Fastest);
            for (; end < course.Length && SpeedIn(end) < Fastest; end += 4) slowest = Math.Min(slowest, SpeedIn(end));
            var (from, to) = (Math.Max(0, away - Lead), end);
            while (SpeedIn(to) > slowest * Opens) to -= 4;
            yield return new BrakePlan(course.StandAt((from + to) / 2, 0), to - from, course.At(away).Half * 2 + 8, MathF.Max(40, MathF.Round(slowest)));
            away = end;
        }

        float SpeedIn(float at) => 3.6f * MathF.Sqrt(SideGrip / Math.Max(1e-5f, MathF.Abs(course.At(at).Bend)));
    }

    /// <summary>Barriers across every arm of a junction that the route does not take.</summary>
    private IEnumerable<BlockPlan> Blocks(List<Spot> spots)
    {
        foreach (var junction in net.Junctions)
        {
            // Streets below a raised road stay open.
            if (!spots.Exists(spot => Vector3.Distance(spot.Place, junction.Center) < 16 && MathF.Abs(spot.Place.Y - junction.Center.Y) < 4)) continue;
            foreach (var arm in junction.Arms)
            {
                var end = arm.End;
                if (spots.Exists(spot => Vector3.Distance(spot.Place, end.Place) < 5)) continue;
                yield return new BlockPlan(new Stand(end.Place + end.Forward * 2, MathF.Atan2(end.Forward.X, end.Forward.Z) * Maths.ToDegrees), end.Half * 2);
            }
        }
    }
}
