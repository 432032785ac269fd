using Orvo.Game.Match;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>The train of a roller coaster: slow up the chain, then as fast as it has fallen.</summary>
internal sealed class CoasterRide : Component
{
    public const string Train = "coaster train";
    private const int Cars = 6;

    /// <summary>Metres between the cars.</summary>
    private const float Apart = 3.1f;
    /// <summary>Metres a second on the chain.</summary>
    private const float Chain = 7;
    /// <summary>The lowest speed elsewhere, in metres a second.</summary>
    private const float Slowest = 6.5f;
    private const float Gravity = 9.8f;
    private static readonly string[] Paints = ["#FF4B5C", "#F5BC1E", "#2FC98C", "#2E9BFF", "#A06BFF", "#FF8A3C"];
    private readonly Transform[] cars = new Transform[Cars];
    private float[] times = [];

    protected override void OnWake()
    {
        for (var i = 0; i < Cars; i++)
        {
            cars[i] = new SceneObject("Car", Object).Transform;
            Aloft.Draw(cars[i].Object, Car(i));
        }
        times = Clocked();
        OnFrame();
    }

    protected override void OnFrame()
    {
        var time = MapClock.Share(times[^1]) * times[^1];
        var found = Array.BinarySearch(times, time);
        var i = Math.Clamp(found >= 0 ? found : ~found - 1, 0, times.Length - 2);
        var along = (i + Maths.Fraction(times[i], times[i + 1], time)) * CoasterTrack.Step;
        for (var car = 0; car < Cars; car++)
        {
            var place = CoasterTrack.At(along - car * Apart, out var way, out var up);
            cars[car].SetLocalPose(place + up * 0.25f, Maths.LookRotation(way, up));
        }
    }

    /// <summary>
    /// When the train reaches each point of the track. The last time is that of a whole round, rounded to hundredths so that all players' computers
    /// agree.
    /// </summary>
    private static float[] Clocked()
    {
        var points = CoasterTrack.Points;
        var (arrivals, top) = (new float[points.Length + 1], Array.IndexOf(points, points.MaxBy(static point => point.Y)));
        for (var i = 0; i < points.Length; i++)
        {
            // Friction takes a fifth of the energy that the fall gives.
            var speed = i < top ? Chain : Math.Max(Slowest, MathF.Sqrt(2 * Gravity * 0.8f * (points[top].Y + 2 - points[i].Y)));
            arrivals[i + 1] = arrivals[i] + CoasterTrack.Step / speed;
        }
        arrivals[^1] = MathF.Round(arrivals[^1], 2);
        return arrivals;
    }

    private static Clay Car(int number)
    {
        string[] skins = ["#E3B08A", "#8B5A3C", "#F0C8A6", "#C68A62"];
        var paint = Paints[number];
        var clay = new Clay().Of("Toy").Box(paint, new Vector3(0, 0.55f, 0), new Vector3(1.7f, 0.7f, 2.7f)).Box("#FFF3DF", new Vector3(0, 0.45f, 0), new Vector3(1.76f, 0.2f, 2.74f));
        if (number == 0) clay.Ball(paint, new Vector3(0, 0.55f, 1.4f), new Vector3(0.84f, 0.5f, 1), 10);
        foreach (var z in (ReadOnlySpan<float>)[-0.65f, 0.65f])
        {
            clay.Box("#2A2F36", new Vector3(0, 1.1f, z - 0.35f), new Vector3(1.6f, 0.8f, 0.14f), 0, -8);
            foreach (var x in (ReadOnlySpan<float>)[-0.42f, 0.42f])
            {
                var (skin, shirt) = (skins[(number + (x > 0 ? 1 : 0) + (z > 0 ? 2 : 0)) % 4], Paints[(number + (x > 0 ? 2 : 3) + (z > 0 ? 1 : 0)) % 6]);
                clay.Box(shirt, new Vector3(x, 1.15f, z), new Vector3(0.44f, 0.6f, 0.3f)).Ball(skin, new Vector3(x, 1.68f, z), new Vector3(0.17f, 0.2f, 0.18f), 6)
                    .Ball("#3A2820", new Vector3(x, 1.77f, z - 0.03f), new Vector3(0.18f, 0.15f, 0.19f), 5);
                // The passengers have their arms up.
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    clay.Twig(skin, new Vector3(x + side * 0.2f, 1.4f, z), new Vector3(x + side * 0.26f, 2.1f, z + 0.1f), 0.06f, 0.05f);
            }
        }
        return clay;
    }
}
