/*
 * Goes through the junctions of the road net and adds what drivers and walkers read there. Mark
 * paints stripes and a stop line as flat quads into the mesh book, on the streets of larger
 * junctions; Corner stands a signal or a lamp at mouths where the dresser grants the place.
 */
namespace Orvo.Content.Mapmaking;

/// <summary>Makes junctions of streets readable: crosswalks, stop lines, signals and lamps at their corners.</summary>
internal sealed class Crossings(RoadNet net, MeshBook book, Dresser dresser)
{
    private const float Lift = 0.022f;
    private static readonly Color Paint = Color.Hex("#D9D4C6");

    public void Build()
    {
        foreach (var junction in net.Junctions)
        {
            var isLarge = junction.Arms.Count(arm => IsStreet(arm)) > 2;
            foreach (var arm in junction.Arms)
                if (isLarge && IsStreet(arm)) Mark(arm);
            foreach (var mouth in junction.Mouths) Corner(junction, mouth, isLarge);
        }
    }

    private static bool IsStreet(Arm arm) => arm.Road.Kind.Name is "street" or "avenue";

    /// <summary>Stripes for those who walk, and a line for those who wait.</summary>
    private void Mark(Arm arm)
    {
        const float From = 0.9f, To = 3.7f, Stop = 4.9f;
        // With Half = 4 the middles run from -2.8 to 3.32 in steps of 1.02: seven stripes, each
        // 0.54 wide.
        for (var across = 1 - arm.Road.Half + 0.2f; across < arm.Road.Half - 0.6f; across += 1.02f) Patch(across - 0.27f, across + 0.27f, From, To);
        // Traffic keeps to the right: whoever comes to the junction has the middle to the left.
        Patch(-arm.Road.Half + 0.3f, -0.3f, Stop, Stop + 0.45f);

        void Patch(float left, float right, float from, float to)
        {
            var (a, b) = (At(from), At(to));
            var (near, far) = book.At(Sight.Road, "Road", a.Place);
            foreach (var page in new[] { near, far })
                page.Quad(Point(page, a, left), Point(page, b, left), Point(page, b, right), Point(page, a, right));
        }

        // Counts away from the junction whichever way the arm runs; against the road's own
        // direction the spot is reversed, so that left and right keep their meaning.
        Spot At(float away) => arm.Way > 0 ? arm.Road.At(arm.At + arm.Cut + away) : arm.Road.At(arm.At - arm.Cut - away).Reversed();

        static int Point(MeshPage page, Spot spot, float across) => page.Corner(spot.At(across) + Vector3.UnitY * Lift, Vector3.UnitY, new Vector2(across, spot.Distance) / 4.5f, Paint);
    }

    private void Corner(Junction junction, Mouth mouth, bool isLarge)
    {
        var row = mouth.Rows[mouth.Rows.Length / 2];
        if (row.Length < 4 || mouth.From.Road.Kind.Name is "race" or "highway") return;
        var place = Vector3.Lerp(row[2], row[3], 0.2f);
        var inwards = junction.Center - place;
        // The difference is brought into one full turn. A right angle, 1.57, is a corner; 3.14
        // counts as straight and gets a lamp even at a large junction.
        var straight = Maths.Repeat(mouth.To.Heading - mouth.From.Heading, MathF.Tau) > 2.6f;
        if (!dresser.Take(new Vector2(place.X, place.Z), 0.6f)) return;
        var turn = MathF.Atan2(inwards.X, inwards.Z) * Maths.ToDegrees;
        book.Stand(isLarge && !straight ? "signal" : "lamp", 0, place, turn);
    }
}
