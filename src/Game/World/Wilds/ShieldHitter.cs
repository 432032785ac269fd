using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Match;

namespace Orvo.Game.World.Wilds;

/// <summary>A wall of light that keeps cars from falling off an edge. The place lies a metre before it and faces it.</summary>
[OnMaps("barrier of light", GameType.FreeRoam)]
public sealed class ShieldDesign : MapThing
{
    /// <summary>Metres: the height of the wall, and the side of the pattern that repeats on it.</summary>
    private const float High = 2.6f, Cell = 0.55f;

    public float Width = 20;
    public string Color = "#35B4FF";

    protected override void Build(SceneObject thing)
    {
        var wall = new SceneObject("Wall", thing);
        wall.Transform.LocalPosition = new Vector3(0, High / 2, 1);
        wall.Add<BoxCollider>(box => (box.Size, box.Surface) = (new Vector3(Width, High, 0.3f), Surface.Named("Barrier")));
        wall.Add<MeshRenderer>(light =>
        {
            var mesh = Shapes.Quad(Width, High);
            mesh.Uv = [.. mesh.Uv.Select(corner => corner * new Vector2(Width, High) / Cell)];
            (light.Mesh, light.Material, light.Shadows) = (mesh, new Material("Effects/Barrier").Set("_Color", Engine.Color.Hex(Color)), Shadows.Off);
            light.Levels = [new DetailLevel(150, null)];
        });
        wall.Add<ShieldHitter>();
    }
}

/// <summary>Lets a wave of light run from where it is hit.</summary>
public sealed class ShieldHitter : Component
{
    private const float SecondsOfWave = 2, LeastSpeed = 1;
    private static readonly int HitPoint = Material.Id("_HitPoint");

    private Material material = null!;
    private Vector3 point;
    private float age = SecondsOfWave;

    protected override void OnWake() => material = Object.Get<MeshRenderer>()!.Material!;

    protected override void OnContact(in Contact contact)
    {
        if (contact.RelativeSpeed.Length() < LeastSpeed) return;
        (point, age) = (contact.Point, 0);
        Sound.Play("event:/World/Barrier", point);
    }

    protected override void OnFrame()
    {
        if (age >= SecondsOfWave) return;
        age = Math.Min(age + Clock.FrameTime, SecondsOfWave);
        material.Set(HitPoint, new Vector4(point, age));
    }
}
