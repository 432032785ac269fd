using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>Two cabins on their cables: while one goes up, the other comes down.</summary>
internal sealed class CableRide : Component
{
    /// <summary>The name of the objects that mark where the cables pass, in order; an object's size is the cables' height above the ground.</summary>
    public const string Stop = "cable stop";

    /// <summary>How high the cables are at a station.</summary>
    public const float StationHeight = 7.4f;
    /// <summary>How far each of the two cables lies from the middle between them.</summary>
    public const float Apart = 2.6f;
    /// <summary>Metres a second, and the seconds for which the cabins stand still after each trip.</summary>
    private const float Speed = 7, Wait = 9;
    private readonly Transform[] cabins = new Transform[2];

    /// <summary>How far along the line each of the <see cref="Stops"/> lies.</summary>
    private float[] distances = [];

    /// <summary>The places through which the cables pass, from one station to the other; the cabins wait only at the two ends.</summary>
    public IReadOnlyList<Vector3> Stops { get; set; } = [];

    protected override void OnWake()
    {
        string[] paints = ["#D8392E", "#F2B01E"];
        for (var i = 0; i < cabins.Length; i++)
        {
            var clay = new Clay().Box(paints[i], new Vector3(0, -4.2f, 0), new Vector3(2.5f, 1.5f, 3.8f))
                .Box("#27333C", new Vector3(0, -3, 0), new Vector3(2.45f, 1, 3.75f))
                .Box(paints[i], new Vector3(0, -2.35f, 0), new Vector3(2.6f, 0.3f, 3.9f))
                .Box("#3F464D", new Vector3(0, -1.1f, 0), new Vector3(0.18f, 2.4f, 0.3f))
                .Box("#3F464D", new Vector3(0, 0.1f, 0), new Vector3(0.35f, 0.3f, 1.8f));
            var mesh = clay.Parts[0].Mesh;
            // Tangents hold the light that falls on each corner: all of the sun's, as nothing shades the cabins up there.
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            cabins[i] = new SceneObject("Cabin", Object).Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh,
                MapMaterials.Find("Plain"))).Transform;
        }
    }

    protected override void OnStart()
    {
        distances = new float[Stops.Count];
        for (var i = 1; i < distances.Length; i++) distances[i] = distances[i - 1] + Vector3.Distance(Stops[i - 1], Stops[i]);
    }

    protected override void OnFrame()
    {
        var (length, trip) = (distances[^1], distances[^1] / Speed + Wait);
        var time = MapClock.Share(trip * 2) * trip * 2;
        var share = Maths.Smooth(Math.Clamp((time % trip - Wait / 2) * Speed / length, 0, 1));
        var up = time < trip ? share : 1 - share;
        for (var i = 0; i < cabins.Length; i++) Put(cabins[i], length * (i == 0 ? up : 1 - up), i * 2 - 1);
    }

    private void Put(Transform cabin, float along, int side)
    {
        var next = 1;
        while (next < distances.Length - 1 && distances[next] < along) next++;
        var (from, to) = (Stops[next - 1], Stops[next]);
        var way = Vector3.Normalize((to - from) with { Y = 0 });
        cabin.Position = Vector3.Lerp(from, to, Maths.Fraction(distances[next - 1], distances[next], along)) + Vector3.Cross(Vector3.UnitY,
            way) * (side * Apart);
        cabin.Rotation = Maths.LookRotation(way);
    }
}
