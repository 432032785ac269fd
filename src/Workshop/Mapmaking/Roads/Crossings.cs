namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>Makes junctions of streets readable: crosswalks, stop lines, signals and lamps at their corners.</summary>
internal sealed class Crossings(RoadNet net, MeshBook book, Dresser dresser)
{
    /// <summary>Metres from the junction to the far edge of the stop line.</summary>
    public const float Depth = Stop + StopWidth;

    /// <summary>How high paint lies over the asphalt, and where the stop line begins.</summary>
    private const float Lift = 0.022f, Stop = 4.9f, StopWidth = 0.45f;
    private static readonly Color Paint = Color.Hex("#D9D4C6"), Tiles = Color.Hex("#A8604A");

    public void Build()
    {
        foreach (var junction in net.Junctions)
        {
            var isLarge = IsLarge(junction);
            foreach (var arm in junction.Arms)
                if (HasCrosswalk(junction, arm)) Mark(arm);
            foreach (var mouth in junction.Mouths) Corner(junction, mouth, isLarge);
            if (isLarge && junction.Arms.Any(arm => arm.Road.Kind.Name == "avenue")) Rose(junction.Center);
            if (junction.Arms.Count(arm => arm.Road.Kind.Name == "mile") > 3) Scramble(junction);
        }
    }

    /// <summary>Whether this arm of a junction has a crosswalk.</summary>
    public static bool HasCrosswalk(Junction junction, Arm arm) => IsLarge(junction) && IsStreet(arm);

    private static bool IsLarge(Junction junction) => junction.Arms.Count(static arm => IsStreet(arm)) > 2;

    private static bool IsStreet(Arm arm) => arm.Road.Kind.Name is "street" or "avenue" or "mile" or "town";

    /// <summary>A crosswalk, and the line at which cars stop.</summary>
    private void Mark(Arm arm)
    {
        const float From = 0.9f, To = 3.7f;
        for (var across = 1 - arm.Road.Half + 0.2f; across < arm.Road.Half - 0.6f; across += 1.02f)
        {
            Patch(across - 0.27f, across + 0.27f, From, To, Paint);
            // Avenues are crossed on red tiles.
            if (arm.Road.Kind.Name == "avenue") Patch(across + 0.27f, across + 0.75f, From, To, Tiles, isSeenFar: false);
        }
        // The stop line is on the left here: traffic keeps to the right, and the arm is seen looking out of the junction.
        Patch(-arm.Road.Half + 0.3f, -0.3f, Stop, Depth, Paint);
        if (arm.Road.Kind.Name == "avenue") Arrow(-arm.Road.Half * 0.28f);

        // An arrow that says "straight on" to cars that come to the junction.
        void Arrow(float across)
        {
            Patch(across - 0.09f, across + 0.09f, Stop + 4.4f, Stop + 7.2f, Paint);
            var (tip, foot) = (At(Stop + 2.6f), At(Stop + 4.4f));
            var page = book.At(Sight.Road, "Road", tip.Place).Near;
            page.Triangle(Point(page, tip, across, Paint), Point(page, foot, across - 0.42f, Paint), Point(page, foot, across + 0.42f, Paint));
        }

        void Patch(float left, float right, float from, float to, Color color, bool isSeenFar = true)
        {
            var (a, b) = (At(from), At(to));
            var (near, far) = book.At(Sight.Road, "Road", a.Place);
            foreach (var page in isSeenFar ? [near, far] : new[] { near })
                page.Quad(Point(page, a, left, color), Point(page, b, left, color), Point(page, b, right, color), Point(page, a, right, color));
        }

        Spot At(float away) => arm.Way > 0 ? arm.Road.At(arm.At + arm.Cut + away) : arm.Road.At(arm.At - arm.Cut - away).Reversed();
    }

    private static int Point(MeshPage page, Spot spot, float across, Color color) =>
        page.Corner(spot.At(across) + Vector3.UnitY * Lift, Vector3.UnitY, new Vector2(across, spot.Distance) / 4.5f, color);

    /// <summary>A wheel with eight spokes in the middle of a large crossing: the sign of the city.</summary>
    private void Rose(Vector3 center)
    {
        const float Wide = 3.4f;
        var page = book.At(Sight.Road, "Road", center).Near;
        for (var i = 0; i < 16; i++)
        {
            page.Quad(At(i, Wide - 0.35f, Paint), At(i, Wide, Paint), At(i + 1, Wide, Paint), At(i + 1, Wide - 0.35f, Paint));
            if (i % 2 == 0) page.Quad(At(i, 0.5f, Tiles), At(i - 0.7f, 1.5f, Tiles), At(i, Wide - 0.6f, Tiles), At(i + 0.7f, 1.5f, Tiles));
        }

        int At(float turn, float away, Color color)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau / 16);
            return page.Corner(center + new Vector3(sin * away, Lift, cos * away), Vector3.UnitY, new Vector2(sin, cos) * away / 4.5f, color);
        }
    }

    /// <summary>Stripes for a junction on which people cross in all directions at once, from each corner to every other.</summary>
    private void Scramble(Junction junction)
    {
        const float Half = 2.4f, Stripe = 0.5f, Step = 1.02f;
        foreach (var mouth in junction.Mouths)
        {
            var corner = mouth.Rows[mouth.Rows.Length / 2][0];
            var way = Vector3.Normalize(junction.Center - corner);
            var across = Vector3.Cross(Vector3.UnitY, way);
            // The two crosswalks meet in the middle, so the stripes of each end before it.
            for (var at = 1.2f; at < Vector3.Distance(corner, junction.Center) - Half; at += Step)
            {
                var (near, far) = book.At(Sight.Road, "Road", junction.Center);
                foreach (var page in new[] { near, far })
                    page.Quad(At(page, at, -Half), At(page, at + Stripe, -Half), At(page, at + Stripe, Half), At(page, at, Half));
            }

            int At(MeshPage page, float along, float aside)
            {
                var place = corner + way * along + across * aside;
                return page.Corner(place with { Y = junction.Center.Y + Lift }, Vector3.UnitY, new Vector2(place.X, place.Z) / 4.5f, Paint);
            }
        }
    }

    /// <summary>Sets up a signal or a lamp at a corner.</summary>
    private void Corner(Junction junction, Mouth mouth, bool isLarge)
    {
        var row = mouth.Rows[mouth.Rows.Length / 2];
        if (row.Length < 4 || mouth.From.Road.Kind.IsOpenRoad || mouth.From.Road.Kind.Name == "skyway") return;
        // On the pavement, near the kerb.
        var place = Vector3.Lerp(row[2], row[3], 0.2f);
        var inwards = junction.Center - place;
        // Where the two arms are one straight road, there is no corner for a signal.
        var straight = Maths.Repeat(mouth.To.Heading - mouth.From.Heading, MathF.Tau) > 2.6f;
        if (!dresser.TakeIfFree(new Vector2(place.X, place.Z), 0.6f)) return;
        var turn = MathF.Atan2(inwards.X, inwards.Z) * Maths.ToDegrees;
        book.Stand(isLarge && !straight ? "signal" : "lamp", 0, place, turn);
    }
}
