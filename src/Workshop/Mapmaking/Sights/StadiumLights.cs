using Orvo.Game.Match;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>After dark the air over an arena is full of light: halos and shafts at its floodlights, and beams that wander over the sky.</summary>
internal sealed class StadiumLights : Component
{
    private const float Dark = 0.3f;
    private static readonly Material Shine = new("Unlit/Additive") { Name = "Stadium light" };
    private static readonly Lazy<Mesh> Beams = new(MakeBeams);

    private readonly List<Transform> beams = [];

    public StadiumDesign Design { get; set; } = new();

    protected override void OnStart()
    {
        if (Sky.Current.Night < Dark) return;
        Draw(new SceneObject("Floodlit air", Object), MakeAir([.. Stadium.Banks(Design)]));
        // They stand behind the roof, where the corners are.
        foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (-1, 1), (1, 1), (1, -1)])
        {
            var lamp = new SceneObject("Searchlight", Object);
            lamp.Transform.LocalPosition = new Vector3(x * (Design.Half[0] + 8), Design.Height, z * (Design.Half[1] + 8));
            Draw(lamp, Beams.Value);
            beams.Add(lamp.Transform);
        }
    }

    protected override void OnFrame()
    {
        const float Lean = 16, Swing = 13;
        var (up, round) = (MapClock.Share(28.6) * MathF.Tau, MapClock.Share(40.8) * MathF.Tau);
        for (var i = 0; i < beams.Count; i++)
            beams[i].LocalRotation = Maths.FromAngles(Lean + Swing * MathF.Sin(up + i * 1.9f), i * 90 + 40 * MathF.Cos(round + i * 1.33f), 0);
    }

    private static void Draw(SceneObject thing, Mesh mesh) =>
        thing.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, Shine, Shadows.Off));

    private static Mesh MakeAir(IReadOnlyList<(Vector3 Place, Vector3 Out)> banks)
    {
        const int Sides = 12;
        const float Wide = 4.6f, Spread = 10, Long = 34;
        var (page, core, glow, air) = (new MeshPage(), Color.Hex("#B9C4DC"), Color.Hex("#39425C"), Color.Hex("#2A3044"));
        foreach (var (place, outwards) in banks)
        {
            var (right, middle) = (new Vector3(outwards.Z, 0, -outwards.X), place - outwards);
            // Brightest at the lamps, wider than they are high.
            for (var side = 0; side < Sides; side++)
            {
                var (a, b) = (Around(side), Around(side + 1));
                page.Triangle(Corner(middle, core), Corner(middle + a * 0.3f, glow), Corner(middle + b * 0.3f, glow));
                page.Quad(Corner(middle + a * 0.3f, glow), Corner(middle + a, Color.Black), Corner(middle + b, Color.Black), Corner(middle + b * 0.3f, glow));
            }
            // Towards the ground their light fades.
            var end = middle + Vector3.Normalize(new Vector3(-outwards.X, -0.75f, -outwards.Z)) * Long;
            foreach (var way in (ReadOnlySpan<int>)[-1, 1])
                page.Quad(Corner(middle, air), Corner(middle + right * (way * Wide), Color.Black), Corner(end + right * (way * Spread), Color.Black),
                    Corner(end, Color.Black));

            Vector3 Around(int side)
            {
                var (sin, cos) = MathF.SinCos(side % Sides * MathF.Tau / Sides);
                return right * (sin * 13) + Vector3.UnitY * (cos * 7.5f);
            }
        }
        return page.ToMesh();

        int Corner(Vector3 place, Color color) => page.Corner(place, Vector3.UnitY, Vector2.Zero, color);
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
                    page.Quad(Corner(Vector3.Zero, light), Corner(across * (side * Lens), Color.Black), Corner(end + across * (side * Wide), Color.Black),
                        Corner(end, Color.Black));
                }
        return page.ToMesh();

        int Corner(Vector3 place, Color color) => page.Corner(place, Vector3.UnitY, Vector2.Zero, color);
    }
}
