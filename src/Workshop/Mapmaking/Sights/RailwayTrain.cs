using Orvo.Engine.Audio;
using Orvo.Game.World.Machines;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>A goods train that comes out of the rock, passes over the road, and disappears into the rock again.</summary>
internal sealed class RailwayTrain : Component
{
    /// <summary>The name of the objects that mark where the rails come out of the rock.</summary>
    public const string Portal = "railway portal";
    /// <summary>Metres a second; metres from one wagon to the next; a wagon's length.</summary>
    private const float Speed = 11, Apart = 11.4f, Wagon = 10.6f;

    /// <summary>The share of each round in which the train drives; for the rest it waits in the rock.</summary>
    private const float Driving = 0.55f;

    private static readonly string[] Tones = ["#A8452E", "#C98A2E", "#3F6F78", "#A8452E", "#7B5A8C"];
    private readonly List<(MeshRenderer[] Drawn, Transform Place)> parts = [];
    private Vector3 middle;

    /// <summary>Half the length of the track between the portals.</summary>
    private float halfOpen;
    private SoundEmitter rolling = null!;

    public IReadOnlyList<Vector3> Portals { get; set; } = [];

    protected override void OnWake()
    {
        var way = Vector3.Normalize(Portals[1] - Portals[0]);
        (middle, halfOpen) = ((Portals[0] + Portals[1]) / 2, Vector3.Distance(Portals[0], Portals[1]) / 2);
        // How much track the whole train needs to be hidden in the rock on either side.
        var hidden = (Tones.Length + 2) * Apart;
        var line = new SplinePath([Portals[0] - way * hidden, middle, Portals[1] + way * hidden]);
        var length = 2 * (halfOpen + hidden);
        for (var i = 0; i <= Tones.Length; i++)
        {
            var part = new SceneObject(i == 0 ? "Locomotive" : "Wagon", Object);
            parts.Add((Draw(part, i == 0 ? Locomotive() : Goods(i - 1)), part.Transform));
            part.Add<MoveAlongPath>(ride =>
            {
                (ride.splinePath, ride.moveSpeed, ride.positionTimeOffset) = (line, Speed / length * Driving, -i * Apart / length);
                ride.timeRemapCurve = new Curve(new CurveKey(0, 0, 0, 1 / Driving), new CurveKey(Driving, 1, 1 / Driving, 0), new CurveKey(1, 1));
            });
        }
        rolling = parts[Tones.Length / 2].Place.Object.Add<SoundEmitter>(static sound => sound.Event = "event:/World/Train");
    }

    protected override void OnLateFrame()
    {
        var isVisible = false;
        foreach (var (drawn, place) in parts)
        {
            var isOut = Vector3.Distance(place.Position, middle) < halfOpen + Wagon / 2;
            isVisible |= isOut;
            foreach (var piece in drawn) piece.Enabled = isOut;
        }
        if (isVisible == rolling.IsPlaying) return;
        if (isVisible) rolling.Play();
        else rolling.Stop();
    }

    private static MeshRenderer[] Draw(SceneObject part, Clay clay) => [.. clay.Parts.Select(piece =>
    {
        // Tangents hold the light that falls on each corner: all of the sun's, as nothing shades the train up there.
        piece.Mesh.Tangents = new Vector4[piece.Mesh.Positions.Length];
        Array.Fill(piece.Mesh.Tangents, Vector4.UnitX);
        return new SceneObject(piece.Material, part).Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (piece.Mesh, MapMaterials.Find(piece.Material)));
    })];

    private static Clay Locomotive() => Bogies(new Clay()).Box("#20484F", new Vector3(0, 2.3f, 0), new Vector3(2.7f, 2.6f, Wagon))
        .Box("#F2B01E", new Vector3(0, 1.7f, 0), new Vector3(2.8f, 0.4f, Wagon + 0.1f)).Box("#20484F", new Vector3(0, 3.9f, 3), new Vector3(2.6f, 0.9f, 3.6f))
        .Box("#2A2F36", new Vector3(0, 3.75f, -2), new Vector3(1.2f, 0.5f, 4)).Of("Lamps")
        .Box("#FFE2B0", new Vector3(0, 3.8f, 3), new Vector3(2.7f, 0.6f, 2.6f)).Box("#FFF3DC", new Vector3(0, 2.7f, Wagon / 2 + 0.03f), new Vector3(1.4f, 0.4f, 0.1f));

    private static Clay Goods(int number)
    {
        var clay = Bogies(new Clay()).Box("#2A2F36", new Vector3(0, 1, 0), new Vector3(2.5f, 0.2f, Wagon));
        return number % 3 == 1 ? clay.Bar(Tones[number], new Vector3(0, 2.4f, -5), new Vector3(0, 2.4f, 5), 1.35f, 12).Box("#3A2F2A", new Vector3(0, 3.8f, 0), new Vector3(0.7f, 0.3f, 0.7f))
            : clay.Box(Tones[number], new Vector3(0, 2.2f, 0), new Vector3(2.7f, 2.3f, 10.2f)).Box("#3A2F2A", new Vector3(0, 3.4f, 0), new Vector3(2.2f, 0.3f, 9.8f))
                .Box("#2A2F36", new Vector3(0, 2.1f, 0), new Vector3(2.78f, 1.8f, 0.16f));
    }

    private static Clay Bogies(Clay clay)
    {
        foreach (var z in (ReadOnlySpan<float>)[-3.4f, 3.4f])
        {
            clay.Box("#23272E", new Vector3(0, 0.6f, z), new Vector3(1.9f, 0.5f, 2.6f));
            foreach (var wheel in (ReadOnlySpan<float>)[-0.85f, 0.85f])
                clay.Bar("#4A4F57", new Vector3(-0.9f, 0.45f, z + wheel), new Vector3(0.9f, 0.45f, z + wheel), 0.45f, 10);
        }
        return clay;
    }
}
