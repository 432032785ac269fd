/*
 * Lays glowing strips along both walls of each tunnel section, at two heights. Build goes from
 * spot to spot, and Lay puts one upright quad between two neighbours into the book's pages, the
 * same for near and far.
 */
namespace Orvo.Workshop.Mapmaking;

/// <summary>Tubes of light along the walls of a night city's tunnels; their colour changes on the way, so that one feels how far one has come.</summary>
internal sealed class NeonLines(RoadNet net, MeshBook book)
{
    private static readonly Color[] Colors = [Color.Hex("#FF2E93"), Color.Hex("#B07CFF"), Color.Hex("#38E0FF"), Color.Hex("#B07CFF")];
    private const float ChangesAfter = 70;

    public void Build()
    {
        foreach (var section in net.Sections.Where(section => section.IsTunnel))
            for (var i = 0; i + 1 < section.Spots.Length; i++)
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    foreach (var up in (ReadOnlySpan<float>)[1.28f, 2.5f]) Lay(section, i, side, up);
    }

    private void Lay(RoadSection section, int i, int side, float up)
    {
        const float High = 0.14f, Off = 0.12f;
        var (a, b) = (section.Spots[i], section.Spots[i + 1]);
        var wall = side * (section.Road.Half + section.Road.Kind.SideWidth - Off);
        var (from, to) = (a.Place + a.Side * wall + Vector3.UnitY * up, b.Place + b.Side * wall + Vector3.UnitY * up);
        var normal = a.Side * -side;
        // The page is chosen by the first spot alone, so a quad that crosses into the next square
        // stays whole.
        var (near, far) = book.At(Sight.Building, "Neon", a.Place);
        foreach (var page in new[] { near, far })
        {
            var (foot, next) = (Corner(page, from, a, 0), Corner(page, to, b, 0));
            var (top, over) = (Corner(page, from, a, High), Corner(page, to, b, High));
            // Clockwise as one looks at it from the road.
            if (side > 0) page.Quad(next, over, top, foot);
            else page.Quad(foot, top, over, next);
        }

        int Corner(MeshPage page, Vector3 place, Spot spot, float higher) =>
            page.Corner(place + Vector3.UnitY * higher, normal, NeonSigns.Brightest, ColorAt(spot.Distance));
    }

    private static Color ColorAt(float distance)
    {
        // At 105 metres the step is 1.5: halfway from the second colour to the third. The pattern
        // repeats after 280 metres. The distance must not be negative, as the remainder would then
        // point outside the array.
        var step = distance / ChangesAfter;
        var number = (int)step;
        return Color.Lerp(Colors[number % Colors.Length], Colors[(number + 1) % Colors.Length], step - number);
    }
}
