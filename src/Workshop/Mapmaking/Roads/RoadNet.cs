namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>A part of a road without junctions that is all bridge, all tunnel, or neither; cut every few metres.</summary>
/// <param name="StartsFree">Whether the road itself begins here, without meeting another; "EndsFree" is the same for its end.</param>
internal sealed record RoadSection(RoadCurve Road, Spot[] Spots, bool IsBridge, bool StartsFree, bool EndsFree)
{
    /// <summary>The section closes upon itself: its last cut is its first.</summary>
    public bool IsRing { get; init; }

    /// <summary>The section is a tunnel through the land; its first and last cuts are the mouths.</summary>
    public bool IsTunnel { get; init; }
}

/// <summary>A road as it leaves a junction; its end is seen looking outwards.</summary>
/// <param name="At">How far along the road the middle of the junction lies.</param>
/// <param name="Way">1 where distances along the road grow away from the junction, -1 where they shrink.</param>
internal sealed record Arm(RoadCurve Road, float At, int Way)
{
    /// <summary>Metres from the junction's middle to the first cut of the road.</summary>
    public float Cut { get; set; }
    public Spot End => Way > 0 ? Road.At(At + Cut) : Road.At(At - Cut).Reversed();

    /// <summary>The road's heading at the junction in radians, clockwise from z.</summary>
    public float Heading
    {
        get
        {
            var way = Road.At(At + Way * 8).Place - Road.At(At).Place;
            return MathF.Atan2(way.X, way.Z);
        }
    }
}

/// <summary>The corner between an arm and the next one clockwise: the edge of the asphalt there, and everything beside it.</summary>
internal sealed record Mouth(Arm From, Arm To, Vector3[][] Rows);

internal sealed record Junction(Vector3 Center, Arm[] Arms)
{
    public List<Mouth> Mouths { get; } = [];

    /// <summary>Whether the junction stands on pillars, like the road that it belongs to.</summary>
    public bool IsRaised => Center.Y > RoadCurve.LeastDeck && Arms.Any(arm => arm.Road.Design.Raised);
}

/// <summary>All roads of a map and how they meet.</summary>
internal sealed class RoadNet
{
    /// <summary>Metres between two cuts of a section.</summary>
    public const float Step = 4;

    /// <summary>Roads whose heights differ by more metres run over each other instead of meeting.</summary>
    private const float MostClimb = 2.5f;

    public RoadNet(IEnumerable<RoadDesign> designs)
    {
        Roads = [.. designs.Select(design => new RoadCurve(design))];
        foreach (var (center, arms) in FindMeetings()) Junctions.Add(Open(Flat(center), arms));
        foreach (var junction in Junctions) AddMouths(junction);
        foreach (var road in Roads) DivideAtJunctions(road);
    }

    public IReadOnlyList<RoadCurve> Roads { get; }
    public List<Junction> Junctions { get; } = [];
    public List<RoadSection> Sections { get; } = [];

    /// <summary>The edge of the asphalt, then the outer edge of each strip beside it, on one side of the road.</summary>
    public static Vector3[] SideOf(in Spot spot, int side, Strip[] strips)
    {
        var row = new Vector3[strips.Length + 1];
        row[0] = spot.At(side * spot.Half);
        for (var i = 0; i < strips.Length; i++) row[i + 1] = row[i] + spot.Side * (side * strips[i].Width) + Vector3.UnitY * strips[i].Rise;
        return row;
    }

    public RoadCurve Find(string name) =>
        Roads.FirstOrDefault(road => road.Design.Name == name) ?? throw new InvalidDataException($"There is no road \"{name}\".");

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    /// <summary>Finds where roads cross, and where they end at others. An end close to another road is moved onto it.</summary>
    private List<(Vector3 Center, List<Arm> Arms)> FindMeetings()
    {
        var places = new List<Vector3>();
        foreach (var road in Roads)
        {
            if (!road.Closed)
                foreach (var last in new[] { false, true })
                {
                    var end = road.Points[last ? road.Points.Count - 1 : 0];
                    foreach (var other in Roads)
                    {
                        if (other == road) continue;
                        var at = other.Nearest(Flat(end), out var away);
                        var place = other.At(at).Place;
                        if (away > other.Half + 4 || MathF.Abs(place.Y - end.Y) > MostClimb) continue;
                        road.MoveEnd(last, Flat(place));
                        Add(place);
                        break;
                    }
                }
            foreach (var other in Roads.TakeWhile(other => other != road))
                foreach (var crossing in WhereCross(road, other)) Add(crossing);
        }
        return [.. places.Select(place => (place, ArmsAt(place))).Where(meeting => meeting.Item2.Count > 1)];

        void Add(Vector3 place)
        {
            if (!places.Exists(other => Vector3.Distance(other, place) < 8)) places.Add(place);
        }
    }

    private static IEnumerable<Vector3> WhereCross(RoadCurve a, RoadCurve b)
    {
        for (var i = 1; i <= Pieces(a); i++)
        {
            var (start, end) = (a.Points[i - 1], a.Points[i % a.Points.Count]);
            var (p, way) = (Flat(start), Flat(end) - Flat(start));
            for (var j = 1; j <= Pieces(b); j++)
            {
                var q = Flat(b.Points[j - 1]);
                if (MathF.Abs(q.X - p.X) > 5 || MathF.Abs(q.Y - p.Y) > 5) continue;
                var next = b.Points[j % b.Points.Count];
                var other = Flat(next) - q;
                var cross = way.X * other.Y - way.Y * other.X;
                if (MathF.Abs(cross) < 1e-6f) continue;
                var t = ((q.X - p.X) * other.Y - (q.Y - p.Y) * other.X) / cross;
                var u = ((q.X - p.X) * way.Y - (q.Y - p.Y) * way.X) / cross;
                if (t is >= 0 and < 1 && u is >= 0 and < 1 && MathF.Abs(end.Y - next.Y) < MostClimb)
                    yield return Vector3.Lerp(start, end, t);
            }
        }

        // A closed road also leads from its last point to its first.
        static int Pieces(RoadCurve road) => road.Closed ? road.Points.Count : road.Points.Count - 1;
    }

    private List<Arm> ArmsAt(Vector3 place)
    {
        // A road that goes on for less than this ends at the junction: it has no arm on that side.
        const float Stub = 6;
        var arms = new List<Arm>();
        foreach (var road in Roads)
        {
            var at = road.Nearest(Flat(place), out var away);
            // A road that runs over the others does not meet them.
            if (away > 3 || MathF.Abs(road.At(at).Place.Y - place.Y) > MostClimb * 2) continue;
            if (road.Closed || at > Stub) arms.Add(new Arm(road, at, -1));
            if (road.Closed || at < road.Length - Stub) arms.Add(new Arm(road, at, 1));
        }
        return arms;
    }

    /// <summary>Levels the roads around a junction and finds how far from its centre they no longer overlap.</summary>
    private static Junction Open(Vector2 center, List<Arm> found)
    {
        var arms = found.OrderBy(arm => arm.Heading).ToArray();
        var height = arms.Average(arm => arm.Road.At(arm.At).Place.Y);
        for (var i = 0; i < arms.Length; i++)
        {
            var (arm, next) = (arms[i], arms[(i + 1) % arms.Length]);
            var angle = Maths.Repeat(next.Heading - arm.Heading, MathF.Tau);
            // Only arms at a sharper angle overlap.
            if (angle > 3) continue;
            angle = Math.Max(angle, 0.3f);
            var mouth = Math.Min(arm.Road.Kind.Mouth, next.Road.Kind.Mouth) / MathF.Tan(angle / 2);
            arm.Cut = Math.Max(arm.Cut, (next.Road.Half + arm.Road.Half * MathF.Cos(angle)) / MathF.Sin(angle) + mouth);
            next.Cut = Math.Max(next.Cut, (arm.Road.Half + next.Road.Half * MathF.Cos(angle)) / MathF.Sin(angle) + mouth);
        }
        foreach (var arm in arms) arm.Cut = Math.Clamp(arm.Cut, 4, 60);
        foreach (var arm in arms) arm.Road.Level(arm.At, height, arm.Cut + 4, 36);
        return new Junction(new Vector3(center.X, height, center.Y), arms);
    }

    private static void AddMouths(Junction junction)
    {
        for (var i = 0; i < junction.Arms.Length; i++)
        {
            var (from, to) = (junction.Arms[i], junction.Arms[(i + 1) % junction.Arms.Length]);
            var (a, b) = (from.End, to.End);
            var (start, end) = (SideOf(a, 1, from.Road.Kind.Strips), SideOf(b, -1, to.Road.Kind.Strips));
            var turn = MathF.PI - Maths.Repeat(to.Heading - from.Heading, MathF.Tau);
            var chord = Vector3.Distance(start[0], end[0]);
            // With handles of this length, the curve of the kerb is nearly an arc.
            var handle = chord / 3 / MathF.Pow(MathF.Cos(turn / 4), 2);
            var (bend, unbend) = (start[0] - a.Forward * handle, end[0] - b.Forward * handle);
            var pieces = Math.Max(2, (int)MathF.Round(chord / 2.5f));
            var rows = new Vector3[pieces + 1][];
            for (var piece = 0; piece <= pieces; piece++)
            {
                var t = piece / (float)pieces;
                if (piece == 0) rows[piece] = start;
                else if (piece == pieces) rows[piece] = end;
                else rows[piece] = Beside(Bezier(start[0], bend, unbend, end[0], t), Slope(start[0], bend, unbend, end[0], t), t);
            }
            junction.Mouths.Add(new Mouth(from, to, rows));

            Vector3[] Beside(Vector3 edge, Vector3 way, float t)
            {
                var outwards = -Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
                var row = new Vector3[start.Length];
                row[0] = edge;
                for (var k = 1; k < row.Length; k++)
                {
                    var (one, other) = (from.Road.Kind.Strips[k - 1], to.Road.Kind.Strips[Math.Min(k, to.Road.Kind.Strips.Length) - 1]);
                    row[k] = row[k - 1] + outwards * Maths.LerpFree(one.Width, other.Width, t) + Vector3.UnitY * Maths.LerpFree(one.Rise, other.Rise, t);
                }
                return row;
            }
        }
    }

    private static Vector3 Bezier(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t)
    {
        var s = 1 - t;
        return a * (s * s * s) + b * (3 * s * s * t) + c * (3 * s * t * t) + d * (t * t * t);
    }

    private static Vector3 Slope(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t)
    {
        var s = 1 - t;
        return (b - a) * (s * s) + (c - b) * (2 * s * t) + (d - c) * (t * t);
    }

    /// <summary>Finds the stretches of a road between its junctions, and divides each of them further.</summary>
    private void DivideAtJunctions(RoadCurve road)
    {
        var gaps = Junctions.SelectMany(junction => junction.Arms).Where(arm => arm.Road == road).GroupBy(arm => arm.At)
            .Select(arms => (From: arms.Key - (arms.FirstOrDefault(arm => arm.Way < 0)?.Cut ?? 0),
                To: arms.Key + (arms.FirstOrDefault(arm => arm.Way > 0)?.Cut ?? 0)))
            .OrderBy(gap => gap.From).ToList();
        if (gaps.Count == 0)
        {
            Divide(road, 0, road.Length, startsFree: true, endsFree: true, isRing: road.Closed);
            return;
        }
        if (road.Closed)
        {
            for (var i = 0; i < gaps.Count; i++)
                Divide(road, gaps[i].To, i + 1 < gaps.Count ? gaps[i + 1].From : gaps[0].From + road.Length, startsFree: false, endsFree: false);
            return;
        }
        var start = 0f;
        var startsFree = true;
        foreach (var (from, to) in gaps)
        {
            if (from > start + 1) Divide(road, start, from, startsFree, endsFree: false);
            (start, startsFree) = (to, false);
        }
        if (start < road.Length - 1) Divide(road, start, road.Length, startsFree, endsFree: true);
    }

    /// <summary>Divides a stretch without junctions where bridges and tunnels begin and end, and adds its sections.</summary>
    private void Divide(RoadCurve road, float from, float to, bool startsFree, bool endsFree, bool isRing = false)
    {
        var parts = new List<(float At, bool Bridge, bool Tunnel)> { (from, road.Design.Raised && road.IsOnDeck(from), false) };
        if (road.Design.Raised)
            for (var at = from + Step; at < to - Step; at += Step)
                if (road.IsOnDeck(at) != parts[^1].Bridge) parts.Add((at, !parts[^1].Bridge, false));
        foreach (var (stretch, isTunnel) in road.Bridges.Select(bridge => (bridge, false)).Concat(road.Tunnels.Select(tunnel => (tunnel, true))))
        {
            // It lies in another section. One that reaches into a junction lies in none, and is not built.
            if (stretch.From <= from || stretch.To >= to) continue;
            parts.Add((stretch.From, !isTunnel, isTunnel));
            parts.Add((stretch.To, false, false));
        }
        parts.Sort((a, b) => a.At.CompareTo(b.At));
        for (var i = 0; i < parts.Count; i++)
        {
            var (start, end) = (parts[i].At, i + 1 < parts.Count ? parts[i + 1].At : to);
            var pieces = Math.Max(1, (int)MathF.Round((end - start) / Step));
            var spots = new Spot[pieces + 1];
            for (var piece = 0; piece <= pieces; piece++)
            {
                var at = start + (end - start) * piece / pieces;
                spots[piece] = road.At(at) with { Distance = at, Sky = parts[i].Tunnel ? Tunnels.SkyAt(Math.Min(at - start, end - at)) : 1 };
            }
            var isWhole = isRing && parts.Count == 1;
            Sections.Add(new RoadSection(road, spots, parts[i].Bridge, startsFree && i == 0, endsFree && i == parts.Count - 1)
            {
                IsRing = isWhole,
                IsTunnel = parts[i].Tunnel,
            });
        }
    }
}
