using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.NPC;

/// <summary>Three heavy balls, one on top of the other. It nods, sways and looks around while it waits for a car.</summary>
public sealed class Snowman : Component
{
    /// <summary>Metres at which a car has hit it.</summary>
    private const float Reach = 1.5f;
    /// <summary>Metres from which it is seen.</summary>
    private const float Sight = 170;
    /// <summary>Metres from the camera within which it nods and sways.</summary>
    private const float Lively = 60;

    /// <summary>Seconds between two movements, and seconds that a movement takes.</summary>
    private const float Rest = 0.5f, Move = 1.6f;

    /// <summary>For each ball the height of its middle above the ground, its radius and its kilograms.</summary>
    private static readonly (float Height, float Radius, float Mass)[] Balls = [(0.42f, 0.62f, 90), (1.24f, 0.46f, 45), (1.88f, 0.33f, 20)];

    /// <summary>For each movement: how far each ball leans and turns at its peak, in degrees.</summary>
    private static readonly Vector3[][] Moves =
    [
        [default, default, new(16, 0, 0)], [default, new(0, 0, 5), new(0, 0, 11)], [default, default, new(0, 55, 0)], [default, new(0, 22, 0), new(-9, 30, 0)],
    ];

    private static readonly Material[] Snow =
        [new Material("Lit"), new Material("Lit") { Name = "Snowman" }.Set("_Smoothness", 0.12f), new Material("Unlit/Color")];

    private readonly List<SceneObject> dynamicParts = [];
    private SphereCollider _destructionTrigger = null!;
    private Action<Snowman>? _collisionEvent;
    private Routine? idle;

    public int Index { get; private set; }
    /// <summary>Seconds from its fall until the balls begin to melt.</summary>
    public float DestroyTime { get; set; } = 4;
    /// <summary>Seconds that they take to melt.</summary>
    public float DissolveTime { get; set; } = 1;
    public bool IsBroken { get; private set; }

    public void Init(int index, Action<Snowman> collision)
    {
        (Index, _collisionEvent) = (index, collision);
        idle = StartRoutine(Idle());
    }

    /// <summary>Breaks the snowman: the balls roll away and melt.</summary>
    public void Break()
    {
        if (IsBroken) return;
        IsBroken = true;
        idle?.Stop();
        _destructionTrigger.Enabled = false;
        Sound.Play("event:/World/BreakPlastic", Transform.Position);
        Puff();
        StartRoutine(Fall());
    }

    /// <summary>Hides a snowman that fell before the player joined the room.</summary>
    public void TakeAway()
    {
        if (!IsBroken) (IsBroken, Object.Active) = (true, false);
    }

    protected override void OnWake()
    {
        _destructionTrigger = Object.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        // The snowman's foot stands in the snow, not on it.
        Put("SnowmanFoot", 0);
        for (var i = 0; i < Balls.Length; i++) dynamicParts.Add(Put("Snowman" + i, Balls[i].Height));

        SceneObject Put(string shape, float height)
        {
            var part = new SceneObject(shape, Object);
            part.Transform.LocalPosition = Vector3.UnitY * height;
            part.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Materials, drawn.Levels) = (Assets.Load<Mesh>("Party/" + shape), Snow, [new DetailLevel(Sight, null)]));
            return part;
        }
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!IsBroken && CarTag.IsLocalPlayerCar(other)) _collisionEvent?.Invoke(this);
    }

    private IEnumerator Idle()
    {
        yield return Wait.Seconds(Draw.Float(0, Move));
        while (true)
        {
            yield return Wait.Seconds(Rest);
            if (Camera.Main is not { } camera || Vector3.Distance(camera.Transform.Position, Transform.Position) > Lively) continue;
            var move = Draw.Of(Moves);
            for (var time = 0f; time < Move; time += Clock.FrameTime)
            {
                for (var i = 0; i < move.Length; i++)
                    if (move[i] != default) dynamicParts[i].Transform.LocalAngles = move[i] * MathF.Sin(time / Move * MathF.PI);
                yield return null;
            }
            foreach (var ball in dynamicParts) ball.Transform.LocalAngles = Vector3.Zero;
        }
    }

    private IEnumerator Fall()
    {
        for (var i = 0; i < dynamicParts.Count; i++)
        {
            var (_, radius, mass) = Balls[i];
            var ball = dynamicParts[i];
            ball.Add<SphereCollider>(shape => (shape.Radius, shape.Surface) = (radius * 0.94f, Surface.Named("Snow")));
            ball.Add<Body>(body => (body.Mass, body.AngularDamping) = (mass, 0.6f)).Push(Vector3.UnitY, PushMode.Impulse);
            yield return null;
        }
        yield return Wait.Seconds(DestroyTime);
        for (var time = 0f; time < DissolveTime; time += Clock.FrameTime)
        {
            foreach (var ball in dynamicParts) ball.Transform.LocalScale = new Vector3(1 - time / DissolveTime);
            yield return null;
        }
        Object.Active = false;
    }

    private void Puff() => new SceneObject("Powder", Object).Add<Particles>(static powder =>
    {
        (powder.Material, powder.Emits, powder.Most) = (new Material("Particles/Smoke"), false, 60);
        (powder.Drag, powder.Gravity) = (0.7f, 0.3f);
        (powder.Life, powder.Speed, powder.Size, powder.Color) = (new Spread(0.6f, 1.4f), new Spread(2, 6), new Spread(0.3f, 0.9f), Color.Hex("#F4F8FD").WithAlpha(0.8f));
        (powder.Shape, powder.ShapeSize, powder.ShapePosition) = (EmitterShape.Sphere, new Vector3(0.6f), Vector3.UnitY * 1.2f);
        powder.ColorOverLife = new Gradient(new(0, Color.White), new(1, Color.White.WithAlpha(0)));
    }).Emit(45);
}
