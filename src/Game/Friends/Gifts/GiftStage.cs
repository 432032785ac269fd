using Orvo.Engine.Animation;

namespace Orvo.Game.Friends.Gifts;

/// <summary>A present in its paper, far below everything else, with the light and the camera that show it.</summary>
internal sealed class GiftStage : Component
{
    private const float LidHeight = 0.74f, FallHeight = 3.2f;

    // In the order of the shapes' parts: metal, paper and ribbon, light.
    private static readonly Material[] Finishes =
    [
        new Material("Lit") { Name = "Gift metal" }.Set("_Metallic", 0.6f).Set("_Smoothness", 0.7f),
        new Material("Lit") { Name = "Gift paper" }.Set("_Smoothness", 0.42f),
        new Material("Unlit/Color") { Name = "Gift light" },
    ];

    private Transform box = null!, lid = null!;
    private Light inside = null!;

    public Camera Camera { get; private set; } = null!;

    /// <summary>How much the box shakes before it opens: from 0, it stands still, to 1.</summary>
    public float Unrest { get; set; }

    /// <summary>From 0, with its lid on, to 1: the lid is out of sight.</summary>
    public float Opening
    {
        set
        {
            lid.Object.Active = value < 1;
            lid.LocalPosition = new Vector3(value * 0.9f, LidHeight + 2.4f * value, 0);
            lid.LocalAngles = new Vector3(0, 40 * value, -70 * value);
            inside.Strength = 24 * MathF.Min(1, value * 2);
        }
    }

    /// <param name="light">The colour of what is in it.</param>
    public static GiftStage Create(Color light)
    {
        var made = new SceneObject("Gift stage").Add<GiftStage>();
        made.Transform.Position = new Vector3(0, -900, 0);
        made.box = Put(new SceneObject("Box", made.Object), "Box");
        made.lid = Put(new SceneObject("Lid", made.box.Object), "Lid");
        made.inside = made.Lamp(LightKind.Point, new Vector3(0, 1, 0), light, 0, 4);
        made.Lamp(LightKind.Spot, new Vector3(-2.4f, 3.6f, 3), Color.Hex("#FFF1DC"), 26, 9);
        made.Lamp(LightKind.Spot, new Vector3(2.6f, 2.2f, -2.4f), Color.Hex("#7FB4FF"), 40, 9);
        made.Camera = new SceneObject("Camera", made.Object).Add<Camera>(static camera =>
            (camera.Enabled, camera.Clear, camera.BackColor, camera.Near, camera.FieldOfView) = (false, ClearMode.Color, Color.Clear, 0.1f, 32));
        made.Camera.Transform.LocalPosition = new Vector3(0, 2.2f, 5.6f);
        made.Camera.Transform.LookAt(made.Transform.PointToWorld(new Vector3(0, 0.72f, 0)));
        made.Opening = 0;
        return made;

        static Transform Put(SceneObject on, string part) =>
            on.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Materials) = (Assets.Load<Mesh>($"Gifts/{part}"), Finishes)).Transform;
    }

    public Tween Fall() => Run(0.7f, t => box.LocalPosition = new Vector3(0, FallHeight * (1 - Ease.OutBounce(t)), 0));

    public Tween Open() => Run(0.7f, t => Opening = t).With(Ease.OutCubic);

    public Tween Close() => Run(0.45f, t => Opening = 1 - t).With(Ease.InCubic);

    /// <summary>The box ducks, then flies away.</summary>
    public Tween Leave() => Run(0.8f, t =>
    {
        var jump = MathF.Max(0, (t - 0.3f) / 0.7f);
        box.LocalPosition = new Vector3(0, -0.1f * MathF.Sin(MathF.Min(1, t / 0.3f) * MathF.PI) + 4.5f * jump * jump, 0);
        box.LocalScale = new Vector3(1, 1 - 0.14f * MathF.Sin(MathF.Min(1, t / 0.3f) * MathF.PI), 1);
    });

    protected override void OnFrame()
    {
        var time = (float)Clock.RealTime;
        var shake = Unrest * 3 * MathF.Sin(time * 47);
        box.LocalAngles = new Vector3(0, 28 + 8 * MathF.Sin(time * 0.7f) + shake, shake);
        if (Unrest > 0) box.LocalPosition = new Vector3(0, Unrest * 0.06f * MathF.Abs(MathF.Sin(time * 19)), 0);
    }

    private Tween Run(float seconds, Action<float> step) => Tween.Run(seconds, step, this).InRealTime();

    private Light Lamp(LightKind kind, Vector3 place, Color color, float strength, float range)
    {
        var lamp = new SceneObject("Lamp", Object).Add<Light>(light =>
            (light.Kind, light.Color, light.Strength, light.Range, light.Angle) = (kind, color, strength, range, 60));
        lamp.Transform.LocalPosition = place;
        if (kind == LightKind.Spot) lamp.Transform.LookAt(Transform.PointToWorld(new Vector3(0, 0.5f, 0)));
        return lamp;
    }
}
