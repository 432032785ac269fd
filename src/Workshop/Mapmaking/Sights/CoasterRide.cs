using Orvo.Game.Match;
using Orvo.Game.World.Machines;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>The way of a roller coaster in even steps, as seen from where it stands.</summary>
internal static class CoasterTrack
{
    public const float Step = 2;

    /// <summary>Corners as [x, height, z]: up a long hill, down over the street, through a bend that leans, over two humps and home.</summary>
    private static readonly Vector3[] Corners =
    [
        new(-48, 5, -26), new(-51, 9.5f, -6), new(-51, 17, 14), new(-49, 25, 34), new(-38, 31, 47), new(-22, 31, 50), new(-6, 21, 50), new(10, 11, 50),
        new(26, 9.5f, 47), new(37, 15, 35), new(38, 18, 18), new(37, 11, 2), new(38, 9.5f, -12), new(36, 16, -27), new(26, 20, -42), new(9, 14, -51),
        new(-8, 6, -52), new(-22, 10, -52), new(-36, 6.5f, -48), new(-46, 4.5f, -39),
    ];

    public static readonly Vector3[] Points = Space();

    public static Vector3 At(float along, out Vector3 way, out Vector3 up)
    {
        var (i, count) = ((int)MathF.Floor(along / Step), Points.Length);
        var (a, b) = (Points[(i % count + count) % count], Points[((i + 1) % count + count) % count]);
        way = Vector3.Normalize(b - a);
        // It leans into bends.
        var turn = Points[((i + 4) % count + count) % count] + Points[((i - 3) % count + count) % count] - a - b;
        up = Vector3.Normalize(Vector3.UnitY + (turn with { Y = 0 }) * 0.22f);
        return Vector3.Lerp(a, b, along / Step - i);
    }

    private static Vector3[] Space()
    {
        const int Fine = 4000;
        var (path, made) = (new SplinePath(Corners, isClosed: true), new List<Vector3>());
        var (last, walked) = (path.EvaluateByTime(0), Step);
        for (var i = 0; i < Fine; i++)
        {
            var next = path.EvaluateByTime(i / (float)Fine);
            walked += Vector3.Distance(last, next);
            last = next;
            if (walked < Step) continue;
            made.Add(next);
            walked -= Step;
        }
        return [.. made];
    }
}

/// <summary>Its train: slow up the chain, then as fast as it has fallen.</summary>
internal sealed class CoasterRide : Component
{
    public const string Train = "coaster train";
    private const int Cars = 6;
    private const float Apart = 3.1f, Chain = 7, Slowest = 6.5f, Gravity = 9.8f;
    private static readonly string[] Paints = ["#FF4B5C", "#F5BC1E", "#2FC98C", "#2E9BFF", "#A06BFF", "#FF8A3C"];
    private readonly Transform[] cars = new Transform[Cars];
    private float[] times = [];

    protected override void OnWake()
    {
        for (var i = 0; i < Cars; i++)
        {
            var mesh = Car(i).Parts[0].Mesh;
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            cars[i] = new SceneObject("Car", Object).Transform;
            cars[i].Object.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, MapMaterials.Find("Toy"), Shadows.Off));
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

    /// <summary>When the train reaches each point of its way; the last one is the whole round, in hundredths so that all players agree.</summary>
    private static float[] Clocked()
    {
        var points = CoasterTrack.Points;
        var (made, top) = (new float[points.Length + 1], Array.IndexOf(points, points.MaxBy(static point => point.Y)));
        for (var i = 0; i < points.Length; i++)
        {
            var speed = i < top ? Chain : Math.Max(Slowest, MathF.Sqrt(2 * Gravity * 0.8f * (points[top].Y + 2 - points[i].Y)));
            made[i + 1] = made[i] + CoasterTrack.Step / speed;
        }
        made[^1] = MathF.Round(made[^1], 2);
        return made;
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
                // Nobody holds on.
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    clay.Twig(skin, new Vector3(x + side * 0.2f, 1.4f, z), new Vector3(x + side * 0.26f, 2.1f, z + 0.1f), 0.06f, 0.05f);
            }
        }
        return clay;
    }
}
