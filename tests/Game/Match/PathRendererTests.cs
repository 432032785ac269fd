using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Tests.Game.Match;

/// <summary>The arrows on the road that show a driver his route.</summary>
public sealed class PathRendererTests : FreshGame
{
    private const float Apart = 4;

    private readonly Component car;
    private readonly PathRenderer arrows;

    public PathRendererTests()
    {
        car = new SceneObject("Car").Add<Standing>();
        arrows = new SceneObject("Way").Add<PathRenderer>(arrows => arrows.Car = car);
    }

    private sealed class Standing : Component;

    [Fact]
    public void Arrows_lie_still_on_the_road_round_after_round()
    {
        const float Radius = 60;
        arrows.Show(new BorderSpline([.. Enumerable.Range(0, 94).Select(static i => OnRound(i * Apart / Radius))]), loops: true);
        var phases = new Dictionary<Vector3, float>();
        for (var driven = 0f; driven < 800; driven += 0.7f)
        {
            car.Transform.Position = OnRound(driven / Radius);
            Play();
            var (walked, last) = (arrows.PictureStart, arrows.Points[0]);
            foreach (var point in arrows.Points)
            {
                var phase = (walked += Vector3.Distance(last, last = point)) / arrows.PictureLength;
                phases.TryAdd(point, phase);
                Assert.Equal(0, MathF.IEEERemainder(phase - phases[point], 1), 0.01f);
            }
            // The arrows lead about 100 m ahead.
            Assert.InRange(walked - arrows.PictureStart, 95, 115);
        }

        static Vector3 OnRound(float angle) => new(Radius * MathF.Cos(angle), 0, Radius * MathF.Sin(angle));
    }

    [Fact]
    public void A_driver_who_cuts_a_corner_is_led_on_from_where_he_comes_back()
    {
        arrows.Show(new BorderSpline([.. Enumerable.Range(0, 50).Select(static i => new Vector3(0, 0, i * Apart)), .. Enumerable.Range(0, 50).Select(static i => new Vector3(i * Apart, 0, 200))]),
            loops: false);
        for (var z = 0f; z < 165; z++) Drive(0, z);
        for (var aside = 0f; aside < 35; aside++) Drive(aside, 165 + aside);
        Assert.InRange(arrows.Points[0].X, 30, 40);
        // Beside the road the arrows follow the driver, also when he turns back.
        Drive(25, 190);
        Assert.InRange(arrows.Points[0].X, 20, 30);

        void Drive(float x, float z)
        {
            car.Transform.Position = new Vector3(x, 0, z);
            Play();
        }
    }
}
