using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>
/// Tubes of light along the walls of a night city's tunnels and raised roads. They show drivers the next bend, and change colour along the road, so that
/// drivers feel how far they have come.
/// </summary>
internal sealed class NeonLines(RoadNet net, MeshBook book)
{
    private static readonly Color[] Colors = [Color.Hex("#FF2E93"), Color.Hex("#B07CFF"), Color.Hex("#38E0FF"), Color.Hex("#B07CFF")];

    /// <summary>
    /// A line of light along a wall: its distance from the outer edge of the roadside, its height over the road, and after how many metres it changes
    /// colour.
    /// </summary>
    private readonly record struct Tube(float Off, float Up, float ChangesAfter, Sight Sight);

    private static readonly Tube[] Tunnel = [new(0.12f, 1.28f, 70, Sight.Building), new(0.12f, 2.5f, 70, Sight.Building)];

    // Below the top of the wall, so that the puddles in the streets below need no reflection of it.
    private static readonly Tube[] Skyway = [new(0.33f, 0.66f, 240, Sight.Road)];

    public void Build()
    {
        foreach (var section in net.Sections)
            foreach (var tube in section.IsTunnel ? Tunnel : section.IsBridge ? Skyway : [])
                for (var i = 0; i + 1 < section.Spots.Length; i++)
                    foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Lay(section, i, side, tube);
    }

    private void Lay(RoadSection section, int i, int side, Tube tube)
    {
        const float High = 0.14f;
        var (a, b) = (section.Spots[i], section.Spots[i + 1]);
        var wall = side * (section.Road.Half + section.Road.Kind.SideWidth - tube.Off);
        var (from, to) = (a.Place + a.Side * wall + Vector3.UnitY * tube.Up, b.Place + b.Side * wall + Vector3.UnitY * tube.Up);
        var normal = a.Side * -side;
        var (near, far) = book.At(tube.Sight, "Neon", a.Place);
        foreach (var page in new[] { near, far })
        {
            var (foot, next) = (Corner(page, from, a, 0), Corner(page, to, b, 0));
            var (top, over) = (Corner(page, from, a, High), Corner(page, to, b, High));
            // Clockwise as seen from the road.
            if (side > 0) page.Quad(next, over, top, foot);
            else page.Quad(foot, top, over, next);
        }

        int Corner(MeshPage page, Vector3 place, Spot spot, float higher) =>
            page.Corner(place + Vector3.UnitY * higher, normal, NeonSigns.Brightest, ColorAt(spot.Distance / tube.ChangesAfter));
    }

    private static Color ColorAt(float step)
    {
        var number = (int)step;
        return Color.Lerp(Colors[number % Colors.Length], Colors[(number + 1) % Colors.Length], step - number);
    }
}
