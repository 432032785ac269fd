using Orvo.Game.Match;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>
/// The lights in the air over an arena after dark: halos and shafts at its floodlights, beams that wander over the sky and, in a show, over the
/// floor, and flashes of cameras in the stands. By day there are only the beams of a low sun.
/// </summary>
internal sealed class StadiumLights : Component
{
    /// <summary>The lights are on from this share of the night.</summary>
    private const float Dark = 0.3f;
    private static readonly Material Shine = new("Unlit/Additive") { Name = "Stadium light" };
    private static readonly Lazy<Mesh> Beams = new(MakeBeams);

    private static readonly Lazy<Mesh> Cone = new(MakeCone), Pool = new(() => MakeStar(6.5f, 14)), Flash = new(() => MakeStar(1.5f, 6));
    private static readonly Color[] Show = [Color.Hex("#FF8A3A"), Color.Hex("#3A8CFF"), Color.Hex("#FFE9D0")];

    private readonly List<Transform> beams = [];
    private readonly List<Spot> spots = [];
    private Vector3[] seats = [];
    private Transform? flash;
    private SceneObject? sunbeams;
    private double nextFlash;

    /// <summary>A lamp, the place on the floor around which its light wanders, and what is drawn of it.</summary>
    private readonly record struct Spot(Vector3 Lamp, Vector3 Goal, Color Color, MeshRenderer Cone, Transform Pool);

    public StadiumDesign Design { get; set; } = new();

    protected override void OnStart()
    {
        if (Sky.Current is { SunStrength: > 2, SunHeight: < 40 } low) Draw(sunbeams = new SceneObject("Sunbeams", Object), MakeSunbeams(low));
        if (Sky.Current.Night < Dark) return;
        Draw(new SceneObject("Floodlit air", Object), MakeAir([.. Stadium.Banks(Design)]));
        // The searchlights stand behind the roof, at the corners.
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, 1), (1, -1)])
        {
            var lamp = new SceneObject("Searchlight", Object);
            lamp.Transform.LocalPosition = new Vector3(x * (Design.Half[0] + 8), Design.Height, z * (Design.Half[1] + 8));
            Draw(lamp, Beams.Value);
            beams.Add(lamp.Transform);
        }
        seats = Stadium.Seats(Design, 160);
        flash = Draw(new SceneObject("Flash", Object), Flash.Value).Transform;
        if (!Design.IsShow) return;
        // Spotlights from the rig in the middle and from the roof.
        foreach (var (place, goal) in Stadium.Lamps(Design).Select(static lamp => (lamp.Place, lamp.Place + lamp.Out * 24))
            .Concat(Stadium.Banks(Design).Where(static (_, number) => number % 2 == 0).Select(static bank => (bank.Place - Vector3.UnitY * 2.4f, bank.Place - bank.Out * 34))))
        {
            var (cone, pool) = (new SceneObject("Spotlight", Object), new SceneObject("Pool of light", Object));
            var color = Show[spots.Count % Show.Length];
            Draw(pool, Pool.Value, color);
            pool.Transform.LocalRotation = Maths.FromAngles(-90, 0, 0);
            spots.Add(new Spot(place, goal with { Y = Design.Height + 0.09f }, color, Draw(cone, Cone.Value, color), pool.Transform));
        }
    }

    protected override void OnFrame()
    {
        const float Lean = 16, Swing = 13;
        // The beams of the sun and of the spotlights are hidden at the lowest quality, where lights that overlap would be glaring white.
        var areShown = Quality.Detail > 0;
        sunbeams?.Active = areShown;
        var (up, round) = (MapClock.Share(28.6) * MathF.Tau, MapClock.Share(40.8) * MathF.Tau);
        for (var i = 0; i < beams.Count; i++)
            beams[i].LocalRotation = Maths.FromAngles(Lean + Swing * MathF.Sin(up + i * 1.9f), i * 90 + 40 * MathF.Cos(round + i * 1.33f), 0);
        var (phaseX, phaseZ) = (MapClock.Share(9.2) * MathF.Tau, MapClock.Share(14.6) * MathF.Tau);
        for (var i = 0; i < spots.Count; i++)
        {
            var (lamp, goal, color, cone, pool) = spots[i];
            cone.Object.Active = pool.Object.Active = areShown;
            if (!areShown) continue;
            goal += new Vector3(MathF.Sin(phaseX + i * 0.7f), 0, MathF.Cos(phaseZ + i * 1.1f)) * 13;
            (pool.LocalPosition, cone.Transform.LocalPosition) = (goal, lamp);
            cone.Transform.LocalRotation = Maths.LookRotation(goal - lamp);
            cone.Transform.LocalScale = new Vector3(1, 1, Vector3.Distance(goal, lamp));
            // The beam fades for a camera inside it.
            var eye = (Camera.Main?.Transform.Position ?? Vector3.Zero) - lamp;
            var beam = goal - lamp;
            var nearest = beam * Math.Clamp(Vector3.Dot(eye, beam) / beam.LengthSquared(), 0, 1);
            cone.Tint = color * Math.Clamp(Vector3.Distance(eye, nearest) / 24 - 0.3f, 0, 1);
        }
        // The flash of a camera: after a moment it moves to another seat.
        if (flash is null || Clock.Time < nextFlash) return;
        nextFlash = Clock.Time + 0.05 + 0.2 * Random.Shared.NextDouble();
        var seat = seats[Random.Shared.Next(seats.Length)];
        (flash.LocalPosition, flash.LocalRotation) = (seat, Maths.LookRotation(seat with { Y = 0 }));
    }

    private static MeshRenderer Draw(SceneObject thing, Mesh mesh, Color? tint = null) =>
        thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows, drawn.Tint) = (mesh, Shine, Shadows.Off, tint ?? Color.White));

    private static Mesh MakeAir(IReadOnlyList<(Vector3 Place, Vector3 Out)> banks)
    {
        const int Sides = 12;
        const float Wide = 4.6f, Spread = 10, Long = 34;
        var (page, core, glow, air) = (new MeshPage(), Color.Hex("#B9C4DC"), Color.Hex("#39425C"), Color.Hex("#2A3044"));
        foreach (var (place, outwards) in banks)
        {
            var (right, middle) = (new Vector3(outwards.Z, 0, -outwards.X), place - outwards);
            // A halo around each floodlight, brightest at the lamps.
            for (var side = 0; side < Sides; side++)
            {
                var (a, b) = (Around(side), Around(side + 1));
                page.Triangle(page.Corner(middle, core), page.Corner(middle + a * 0.3f, glow), page.Corner(middle + b * 0.3f, glow));
                page.Quad(page.Corner(middle + a * 0.3f, glow), page.Corner(middle + a, Color.Black), page.Corner(middle + b, Color.Black), page.Corner(middle + b * 0.3f, glow));
            }
            // A shaft of light from the lamps towards the ground, where it fades.
            var end = middle + Vector3.Normalize(new Vector3(-outwards.X, -0.75f, -outwards.Z)) * Long;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                page.Quad(page.Corner(middle, air), page.Corner(middle + right * (side * Wide), Color.Black), page.Corner(end + right * (side * Spread), Color.Black),
                    page.Corner(end, Color.Black));

            Vector3 Around(int side)
            {
                var (sin, cos) = MathF.SinCos(side % Sides * MathF.Tau / Sides);
                return right * (sin * 13) + Vector3.UnitY * (cos * 7.5f);
            }
        }
        return page.ToMesh();
    }

    /// <summary>Beams of a low sun that shines over the roof, seen in the dust over the floor.</summary>
    private Mesh MakeSunbeams(SkyLook sky)
    {
        const int Count = 11;
        const float Apart = 11, Long = 74, Roof = 27;
        var (page, random, light) = (new MeshPage(), new Random(4), Color.Lerp(Color.Black, sky.SunColor, 0.38f));
        var (sin, cos) = MathF.SinCos(sky.SunHeading * Maths.ToRadians);
        var (up, flat) = MathF.SinCos(sky.SunHeight * Maths.ToRadians);
        var (way, aside) = (new Vector3(-sin * flat, -up, -cos * flat), new Vector3(cos, 0, -sin));
        for (var i = 0; i < Count; i++)
        {
            var from = new Vector3(sin * (Design.Half[0] - 4), Design.Height + Roof, cos * (Design.Half[1] - 4)) + aside * ((i - Count / 2) * Apart + random.Next(-4, 5));
            var wide = 1.5f + random.NextSingle() * 3;
            foreach (var across in (ReadOnlySpan<Vector3>)[aside, Vector3.Cross(aside, way)])
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                    page.Quad(page.Corner(from, light), page.Corner(from + across * (side * wide), Color.Black), page.Corner(from + way * Long + across * (side * wide * 1.3f), Color.Black),
                        page.Corner(from + way * Long, Color.Black));
        }
        return page.ToMesh();
    }

    /// <summary>A beam of the length 1 that fades towards its end.</summary>
    private static Mesh MakeCone()
    {
        const float Lens = 0.5f, Wide = 5.5f;
        var (page, root, end) = (new MeshPage(), Color.Hex("#5C5C5C"), Color.Hex("#161616"));
        foreach (var across in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitY])
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                page.Quad(page.Corner(Vector3.Zero, root), page.Corner(across * (side * Lens), Color.Black), page.Corner(Vector3.UnitZ + across * (side * Wide), Color.Black),
                    page.Corner(Vector3.UnitZ, end));
        return page.ToMesh();
    }

    /// <summary>A round light, bright in its middle; its front looks along z.</summary>
    /// <param name="sides">Six for the flash of a camera, more for the pool of a spotlight, which is more evenly bright.</param>
    private static Mesh MakeStar(float radius, int sides)
    {
        var (page, core, glow) = (new MeshPage(), Color.Hex(sides > 6 ? "#7A7A7A" : "#FFFFFF"), Color.Hex(sides > 6 ? "#666666" : "#5A6478"));
        for (var side = 0; side < sides; side++)
        {
            var (a, b) = (Rim(side), Rim(side + 1));
            var inner = sides > 6 ? 0.7f : 0.2f;
            page.Triangle(page.Corner(Vector3.Zero, core), page.Corner(a * inner, glow), page.Corner(b * inner, glow));
            page.Quad(page.Corner(a * inner, glow), page.Corner(a, Color.Black), page.Corner(b, Color.Black), page.Corner(b * inner, glow));
        }
        return page.ToMesh();

        Vector3 Rim(int side)
        {
            var (sin, cos) = MathF.SinCos(side % sides * MathF.Tau / sides);
            return new Vector3(sin, cos, 0) * radius;
        }
    }

    /// <summary>Two beams that part like the legs of a compass.</summary>
    private static Mesh MakeBeams()
    {
        const float Long = 330, Wide = 9, Lens = 1.2f;
        var (page, light) = (new MeshPage(), Color.Hex("#38406A"));
        foreach (var lean in (ReadOnlySpan<float>)[-0.16f, 0.16f])
            foreach (var across in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitZ])
                foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                {
                    var end = new Vector3(lean, 1, 0) * Long;
                    page.Quad(page.Corner(Vector3.Zero, light), page.Corner(across * (side * Lens), Color.Black), page.Corner(end + across * (side * Wide), Color.Black),
                        page.Corner(end, Color.Black));
                }
        return page.ToMesh();
    }
}
