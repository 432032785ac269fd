/*
 * Builds a turning rim and twelve cabins, then places both in each frame from the map clock. The
 * cabins are siblings of the rim, not its children, so they stay upright while OnFrame moves them
 * round. On gives the circle's points to the rim's mesh and to the cabins alike, which keeps each
 * cabin at the end of a spoke.
 */
using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>A wheel of cabins that turns slowly. It is lit at night and visible from everywhere.</summary>
internal sealed class BigWheel : Component
{
    /// <summary>How high the middle of the wheel lies.</summary>
    public const float Hub = 28;
    private const float Radius = 24;
    private const int Spokes = 24;
    private const float SecondsPerTurn = 120;
    private static readonly string[] Paints = ["#E0562F", "#F2B01E", "#2F7FB8", "#F3EFE4"];
    private readonly Transform[] cabins = new Transform[Spokes / 2];
    private Transform rim = null!;

    protected override void OnWake()
    {
        rim = Add("Rim", Rim()).Transform;
        var cabin = new Clay().Box("#FFFFFF", new Vector3(0, -1.5f, 0), new Vector3(2, 2, 1.9f))
            .Box("#39424C", new Vector3(0, -1.3f, 0), new Vector3(2.06f, 0.8f, 1.96f));
        for (var i = 0; i < cabins.Length; i++)
        {
            var thing = Add("Cabin", cabin);
            // All cabins are built from the same white clay, so only the tint tells them apart.
            thing.Get<MeshRenderer>()!.Tint = Color.Hex(Paints[i % Paints.Length]);
            cabins[i] = thing.Transform;
        }
        OnFrame();
    }

    protected override void OnFrame()
    {
        var turned = MapClock.Share(SecondsPerTurn) * 360;
        // On counts from the top towards +X, so the rim needs the negative angle to keep in step:
        // at turned = 90, cabin 0 is at (24, 28, 0), the end of the first spoke.
        rim.SetLocalPose(new Vector3(0, Hub, 0), Maths.FromAngles(0, 0, -turned));
        for (var i = 0; i < cabins.Length; i++) cabins[i].LocalPosition = new Vector3(0, Hub, 0) + On(i * 360f / cabins.Length + turned);
    }

    private static Vector3 On(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
        return new Vector3(sin * Radius, cos * Radius, 0);
    }

    private static Clay Rim()
    {
        var clay = new Clay();
        for (var i = 0; i < Spokes; i++)
        {
            var (a, b) = (On(i * 360f / Spokes), On((i + 1) * 360f / Spokes));
            // The lamps below switch the material, so each round has to set it back.
            clay.Of("Plain");
            foreach (var z in (ReadOnlySpan<float>)[-1.3f, 1.3f])
            {
                clay.Bar("#E9E4D6", a + Vector3.UnitZ * z, b + Vector3.UnitZ * z, 0.16f, 3);
                if (i % 2 == 0) clay.Bar("#C9C4B8", Vector3.UnitZ * z, a + Vector3.UnitZ * z, 0.07f, 3);
            }
            clay.Of("Lamps").Box(i % 2 == 0 ? "#FF50E8" : "#FFE2A8", a, new Vector3(0.45f, 0.45f, 3.2f))
                .Box("#FF8A3A", (a + b) / 2, new Vector3(0.35f, 0.35f, 3.2f));
        }
        return clay;
    }

    private SceneObject Add(string name, Clay clay)
    {
        var thing = new SceneObject(name, Object);
        foreach (var (material, mesh) in clay.Parts)
        {
            // Tangents hold the light that falls on each corner: all of the sun's, as no house is high enough to shade the wheel.
            mesh.Tangents = new Vector4[mesh.Positions.Length];
            Array.Fill(mesh.Tangents, Vector4.UnitX);
            // The first material's renderer sits on the object itself, where OnWake looks for it
            // to set the tint; others get child objects, which move along.
            var part = material == clay.Parts[0].Material ? thing : new SceneObject(material, thing);
            part.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, MapMaterials.Find(material)));
        }
        return thing;
    }
}
